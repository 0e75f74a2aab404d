// A battle on its small map.
#include "tests/play/tour/Tour.h"

namespace {

const std::string in = "open SLGBattle {\"battleId\": \"drill1\"}\nuntil text 原地待命\n";
const std::string leave = "back\nuntil screen MsgBoxV1\ntap 确定";
const std::string out = "back\nuntil screen SLGBattle\n" + leave;
constexpr auto why = "the biographies lead here";

const Tour
    tour("Battle", R"(control {"battle": {"uid": "@", "batId": "drill1"}})",
         {
             {.screen = "SLGBattle", .way = in, .out = leave, .why = why},
             {.screen = "SLGFtTeamDetail", .way = in + "tap CirIconBase::GenCIconBtn_g1010", .out = out, .why = why},
             {.screen = "SLGBatFinalWindow", .way = in + "tap GBtnList_zhanguoBtn", .out = out, .why = why},
             {.screen = "SLGBatResult",
              .way = in + "tap GBtnList_escBtn\ntap 撤军认输\ntap 确定\nuntil text 确定撤军\nrest\ntap 确定",
              .out = "back\nuntil screen SLGBatFinalWindow\ntap 确定",
              .why = why},
         });

} // namespace
