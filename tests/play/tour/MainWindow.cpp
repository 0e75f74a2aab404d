// The map, both bars, the boxes of messages, the marquee and the guide.
#include "tests/play/tour/Tour.h"

namespace {

constexpr auto guide = R"(guide [{"actMode": "worldMap", "module": "KivBottomBar", "key": "back0", "force": 1, )"
                       R"("text": "guide_clickZhangjie"}])";
constexpr auto notice = R"(control {"push": {"uid": "@", "number": 99, "values": {"": {"msg": "陆望舒攻克了洛阳"}}}})";

const Tour tour("MainWindow",
                R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 1234567}}})",
                {
                    {.screen = "worldMap", .out = ""},
                    {.screen = "TopBar", .out = ""},
                    {.screen = "BottomBar", .out = ""},
                    {.screen = "GlobalTouchMovie", .way = "tap 200 400", .out = ""},
                    {.screen = "worldMap", .picture = "guide", .way = guide, .out = "follow"},
                    {.screen = "MsgBoxV1",
                     .way = R"(open MsgBoxV1 {"msg": "主公，仓中粮草将满。再不扩建，新收的粮食便要白白流失了。"})",
                     .out = "tap MsgBox_0",
                     .why = "the windows that ask with it are still to come"},
                    {.screen = "MiniMsgBox",
                     .way = R"(open MiniMsgBox {"msg": "末将已到城下，听候主公调遣。", "genId": "g1080"})",
                     .out = "tap 20 400",
                     .why = "it tells of marches, which begin on the world map"},
                    {.screen = "MovingMsgBox",
                     .way = R"(open MovingMsgBox {"msg": "驾！", "startCity": "cC4_5", "endCity": "cC3_6"})",
                     .out = "",
                     .why = "stories ride with it"},
                    {.screen = "TipMainBtns",
                     .way = R"(open TipMainBtns {"type": 0, "gx": 660, "gy": 260})",
                     .out = "tap 20 500",
                     .why = "its two buttons show once one of their offers is there"},
                    {.screen = "MsgBox", .way = R"(control {"kick": {"uid": "@"}})", .out = "tap MsgBox_0"},
                    {.screen = "WorldNotice", .way = notice + std::string("\nuntil text 洛阳"), .out = ""},
                });

} // namespace
