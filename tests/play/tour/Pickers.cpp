// The pickers of generals, with a player who has enough of them.
#include "tests/play/tour/Tour.h"

namespace {

Stop opened(const char* screen, const char* picture, const char* param, const char* then = "")
{
    return {.screen = screen,
            .picture = picture,
            .way = rt::textOf("open ", screen, " ", param, "\nframes 15", then),
            .out = "tap 取消",
            .why = "fights and biographies open these"};
}

const Tour
    tour("Pickers", R"(control {"muster": {"uid": "@", "num": 40}})",
         {
             opened("GenReadyFightWindow", "teams",
                    R"({"teamNum": 2, "maxSltNum": 8, "upTxt": "请点选出战的武将", "downTxt": "出战消耗体力 1"})",
                    "\ntap 一键出战\ntap FtTeams::seat0_1"),
             opened("GenReadyFightWindow", "no-team", R"({"teamNum": 1, "maxSltNum": 4})", "\ntap FtTeams::seat0_2"),
             opened("GenReadyFightWindow", "battle", R"({"batId": "", "maxSltNum": 3, "upTxt": "请点选出战的武将"})"),
             {.screen = "GenSltSetting",
              .way = "open GenReadyFightWindow {}\ntap GenReadyFightWindow_set",
              .why = "the roster opens the picker"},
             opened("GenSltWindow", "simple", R"({"topText": "请点选武将", "confirmText": "尚未点选"})"),
         });

} // namespace
