// The boxes in which people speak: in a story, at a city, and on the road.
#include "tests/play/tour/Tour.h"

namespace {

const std::string conquests = R"(control {"conquer": {"uid": "@", "num": 2}})";
const std::string errand = "tap GBtnList_cityMissions\ntap 福利\ntap ShowMissList_bindPhone\n";
const std::string march = "tap KivBottomBar::back1\ntap 全部\ntap 调动\ntap KivMltUiItem::icon_g1001\ntap 确定\n"
                          "until screen ChoseCity\ncity cC4_6\nuntil text 移驻樊城\nrest\ntap 确定";

const Tour boxes("Boxes", "",
                 {
                     {.screen = "MsgBoxV1", .way = errand},
                     {.screen = "BindEmailWin", .picture = "errand", .way = errand + "rest\ntap MsgBox_1"},
                     {.screen = "MiniMsgBox", .way = conquests + "\nframes 30\nhome\n" + march, .out = "home"},
                 });

// With his third city the last story of the prologue begins by itself.
const Tour ride("Messenger", R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006", "m1007", "m1003"]}})",
                {{.screen = "MovingMsgBox",
                  .way = conquests + "\nuntil screen MovingMsgBox 1500",
                  .out = "hear\ntap Chapter_prize", // until he has taken that, the chapter comes back
                  .isFleeting = true}});

} // namespace
