// A fight on a grid.
#include "tests/play/tour/Tour.h"

namespace {

const std::string in = "open SLGDemo {}\nuntil text 待命";
constexpr auto why = "it is for developers";

const Tour tour("GridFight", "",
                {
                    {.screen = "SLGDemo", .way = in, .why = why},
                    {.screen = "SLGDemo", .picture = "fire", .way = in + "\ntap 火攻", .why = why},
                });

} // namespace
