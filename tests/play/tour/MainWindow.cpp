// The map, both bars, the boxes of messages, the marquee and the guide.
#include "tests/play/tour/Tour.h"

namespace {

// The two literals join without a newline between them, since a command and its JSON stand on one
// line.
constexpr auto guide = R"(guide [{"actMode": "worldMap", "module": "KivBottomBar", "key": "back0", "force": 1, )"
                       R"("text": "guide_clickZhangjie"}])";
// The text names 洛阳, and the stop that uses this waits for the same word.
constexpr auto notice = R"(control {"push": {"uid": "@", "number": 99, "values": {"": {"msg": "陆望舒攻克了洛阳"}}}})";

// The empty outs take the place of the default "back", which would otherwise be played on the map,
// where it opens the settings. At WorldNotice the second operand is made a std::string because two
// character pointers cannot be added.
const Tour tour("MainWindow",
                R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 1234567}}})",
                {
                    {.screen = "worldMap", .out = ""},
                    {.screen = "TopBar", .out = ""},
                    {.screen = "BottomBar", .out = ""},
                    {.screen = "GlobalTouchMovie", .way = "tap 200 400", .out = ""},
                    {.screen = "worldMap", .picture = "guide", .way = guide, .out = "follow"},
                    {.screen = "TipMainBtns", .picture = "welfare", .way = "tap GBtnList_atvlist", .out = "tap 20 500"},
                    {.screen = "TipMainBtns", .picture = "offers", .way = "tap GBtnList_tehui", .out = "tap 20 500"},
                    {.screen = "MsgBox", .way = R"(control {"kick": {"uid": "@"}})", .out = "tap MsgBox_0"},
                    {.screen = "WorldNotice", .way = notice + std::string("\nuntil text 洛阳"), .out = ""},
                });

} // namespace
