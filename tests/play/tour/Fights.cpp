// A fight: the controls with their lists and panels, a turn, and the result of a victory and of a defeat.
#include "tests/play/tour/Tour.h"

namespace {

std::string against(const char* enemies, const char* city = "cC4_6")
{
    return rt::textOf(R"(control {"fight": {"uid": "@", "city": ")", city, R"(", "turn": 0, "enemy": {"member": [)",
                      enemies, "]}}}\njoin\nuntil text 技能点\nframes 40\n");
}
const std::string bandits = against(R"({"id": "kou0_0"}, {"id": "kou1_0"}, {"id": "kou2_0"})");
const std::string giveUp = "tap FightUI_escape\nuntil screen MsgBoxV1\nrest\ntap MsgBox_1\nuntil screen FightResult\n";
const std::string leave = "tap FightResult_reward_get_SureBtn", retreat = giveUp + leave;

const Tour
    tour("Fights", "",
         {
             {.screen = "FightShowA",
              .picture = "conquest",
              .way = "city cC4_6\ntap 攻打\ntap 一键出战\nuntil text 员武将出征\ntap 确定\nuntil screen FightShowA "
                     "3000\nuntil text 技能点",
              .out = retreat},
             {.screen = "FightShowA", .way = bandits, .out = retreat},
             {.screen = "FightShowA", .picture = "skills", .way = bandits + "tap FightGenIcon::g1001", .out = retreat},
             {.screen = "FightShowA", .picture = "order", .way = bandits + "tap switchBtn", .out = retreat},
             {.screen = "FightShowA", .picture = "settings", .way = bandits + "tap FightUI_set", .out = retreat},
             {.screen = "GenFightDetail", .way = bandits + "fighter 1", .out = "back\n" + retreat},
             {.screen = "FightResult",
              .picture = "defeat",
              .way = against(R"({"id": "kou0_0"})", "cC6_7") + giveUp, // far too strong a city: he is told so
              .out = leave + "\nuntil screen worldMap"},
             {.screen = "FightResult",
              .way = against(R"({"id": "kou5_0"})") + "tap FightUI_auto\nuntil screen FightResult 6000",
              .out = leave + "\nuntil screen worldMap"},
         });

} // namespace
