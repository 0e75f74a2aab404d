// The courtyard, the furnace and the brewery, and their quiz.
#include "tests/play/tour/Tour.h"

namespace {

const std::string yard = "tap KivBottomBar::back3", furnace = yard + "\ntap DrugWineEntry::cdAniClick",
                  brewery = yard + "\ntap DrugWineEntry::hjAniClick";

Stop reward(const char* picture, int grade, int kind)
{
    return {.screen = "DrugWineReward",
            .picture = picture,
            .way = rt::textOf(R"(open DrugWineReward {"wineDrugType": "wine", "rightType": )", grade,
                              R"(, "rewardType": )", kind, "}"),
            .why = "what a quiz wins is a matter of luck"};
}

const Tour tour("Workshops", R"(control {"workshops": {"uid": "@", "exp": 6}})",
                {
                    {.screen = "DrugWineEntry", .way = yard},
                    {.screen = "DrugWineBox2", .picture = "furnace", .way = furnace},
                    {.screen = "DrugWineBox2", .picture = "brewery", .way = brewery},
                    {.screen = "DrugWineLevelUp", .way = brewery + "\ntap 强化酒坊", .out = "tap 取消"},
                    {.screen = "DrugWineGame", .picture = "intro", .way = furnace + "\ntap 开炉炼丹\nframes 60"},
                    {.screen = "DrugWineGame",
                     .picture = "quiz",
                     .way = brewery + "\ntap 开缸酿酒\ntap beginGame\ntap DrugWineGameItem_0::option0\n"
                                      "tap DrugWineGameItem_1::option1"},
                    {.screen = "DrugWineBox2", .picture = "cooling", .way = brewery},
                    reward("privilege", 0, 1),
                    reward("box", 1, 3),
                });

} // namespace
