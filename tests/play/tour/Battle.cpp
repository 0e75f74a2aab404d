// A battle on its small map.
#include "tests/play/tour/Tour.h"

namespace {

const std::string in = "tap GBtnList_biography\nuntil text 原地待命\n"; // which leads back into a running battle
const std::string leave = "back\nuntil screen MsgBoxV1\ntap 确定";
const std::string out = "back\nuntil screen SLGBattle\n" + leave;

const Tour tour("Battle", R"(control {"battle": {"uid": "@", "batId": "drill1"}})",
                {
                    {.screen = "SLGBattle", .way = in, .out = leave},
                    {.screen = "SLGFtTeamDetail", .way = in + "tap CirIconBase::GenCIconBtn_g1010", .out = out},
                    {.screen = "SLGBatFinalWindow", .way = in + "tap GBtnList_zhanguoBtn", .out = out},
                    {.screen = "SLGBatResult",
                     .way = in + "tap GBtnList_escBtn\ntap 撤军认输\ntap 确定\nuntil text 确定撤军\nrest\ntap 确定",
                     .out = "back\nuntil screen SLGBatFinalWindow\ntap 确定"},
                });

} // namespace
