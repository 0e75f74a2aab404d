// The two lands, and what lies over them.
#include "tests/play/tour/Tour.h"

namespace {

std::string attack(const char* city, const char* from)
{
    return rt::textOf("city ", city, "\ntap 攻打\nuntil screen ChoseCity\ncity ", from,
                      "\ntap 一键出战\nuntil text 员武将出征\ntap 确定\n");
}

const Tour tour("WorldMap",
                R"(control {"conquer": {"uid": "@", "num": 3}, "finish": {"uid": "@", "missIds": ["m1203", "m1204"]}})"
                "\nuntil screen RewardListBox\nframes 60\nback\nrest",
                {
                    {.screen = "worldMap", .picture = "campaign", .way = "frames 10", .out = ""},
                    {.screen = "worldMap", .picture = "ring", .way = "city cC4_4\nuntil text 采掠", .out = ""},
                    {.screen = "ChoseCity", .way = "city cC5_6\ntap 攻打"},
                    {.screen = "WittingFight",
                     .way = R"(control {"fault": {"where": 12, "kind": "silence", "times": 1}})"
                            "\n" +
                            attack("cC3_6", "cC4_6"),
                     .out = ""},
                    {.screen = "worldMap",
                     .picture = "shared",
                     .way = "tap GBtnList_pvpArea\nuntil text 调兵\nframes 10",
                     .out = "tap GBtnList_pveArea"},
                });

const Tour united("Union", R"(control {"conquer": {"uid": "@", "num": 34}, "drill": {"uid": "@"}})",
                  {
                      {.screen = "ShowAni",
                       .way = attack("cC2_2", "cC2_3") +
                              "until screen FightShowA 3000\ntap FightUI_auto\nuntil screen FightResult 20000\n"
                              "tap FightResult_reward_get_SureBtn\nuntil screen RewardListBox 900\nrest\nback\nuntil "
                              "screen ShowAni\nframes 42",
                       .out = ""},
                  });

} // namespace
