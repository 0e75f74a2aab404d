// The two lands, and what lies over them.
#include "tests/play/tour/Tour.h"

namespace {

const Tour tour("WorldMap", R"(control {"conquer": {"uid": "@", "num": 3}})",
                {
                    {.screen = "worldMap", .picture = "campaign", .way = "frames 10", .out = ""},
                    {.screen = "worldMap", .picture = "ring", .way = "city cC4_4\nuntil text 采掠", .out = ""},
                    {.screen = "ChoseCity", .way = "city cC5_6\ntap 攻打"},
                    {.screen = "WittingFight",
                     .way = "open WittingFight",
                     .out = "",
                     .why = "a fight that starts closes it at once"},
                    {.screen = "ShowAni",
                     .way = "open ShowAni {\"aniKey\": \"tianxia_get\"}\nframes 42",
                     .out = "",
                     .why = "only the last conquest brings it"},
                    {.screen = "worldMap",
                     .picture = "shared",
                     .way = "tap GBtnList_pvpArea\nuntil text 调兵\nframes 10",
                     .out = "tap GBtnList_pveArea"},
                });

} // namespace
