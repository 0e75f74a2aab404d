// The boxes in which people speak: in a story, at a city, and on the road.
#include "tests/play/tour/Tour.h"

namespace {

const std::string errand = "tap GBtnList_cityMissions\ntap 福利\ntap ShowMissList_bindPhone\n";

// With his third city the stories of the prologue that he has not heard begin by themselves.
Stop afterConquests(const char* screen)
{
    return {.screen = screen,
            .way = rt::textOf(R"(control {"conquer": {"uid": "@", "num": 2}})", "\nuntil screen ", screen, " 1500"),
            .out = "hear\ntap Chapter_prize", // until he has taken that, the chapter comes back
            .isFleeting = std::string_view(screen) == "MovingMsgBox"};
}

const Tour boxes("Boxes", R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006", "m1007"]}})",
                 {
                     {.screen = "MsgBoxV1", .way = errand},
                     {.screen = "BindEmailWin", .picture = "errand", .way = errand + "rest\ntap MsgBox_1"},
                     afterConquests("MiniMsgBox"),
                 });

const Tour ride("Messenger", R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006", "m1007", "m1003"]}})",
                {afterConquests("MovingMsgBox")});

} // namespace
