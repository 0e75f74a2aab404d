// An action level, into which no event leads yet, and the training ground.
#include "tests/play/tour/Tour.h"

namespace {

// Leads from the paused fight back to the map. The second tap has to wait until its button's text
// is there, and 14 frames more.
constexpr auto giveUp = "tap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营";

// "result" plays the first steps of giveUp within its way, since its picture is of what follows
// them; only the last tap remains for out.
const Tour
    tour("Levels", "",
         {
             {.screen = "ARPGFight", .picture = "pause", .way = "level village\nframes 100\nback", .out = giveUp},
             {.screen = "ARPGFight",
              .picture = "result",
              .way = "level ride\nframes 30\nback\ntap 放弃\nuntil text 收兵回营\nframes 14",
              .out = "tap 收兵回营"},
             {.screen = "Teaching",
              .way = "tap GBtnList_juQing\nframes 90\ntap Chapter_go_m1001\ntap CirIconBase::GenCIconBtn_m1001\nrest\n"
                     "tap MsgBox_0\nhear\nframes 30\nhome\ntap GBtnList_zhandoujiaoxue"},
         });

} // namespace
