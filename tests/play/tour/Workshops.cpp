// The courtyard, the furnace and the brewery, and their quiz.
#include "tests/play/tour/Tour.h"

namespace {

const std::string yard = "tap KivBottomBar::back3", furnace = yard + "\ntap DrugWineEntry::cdAniClick",
                  brewery = yard + "\ntap DrugWineEntry::hjAniClick";

// A day's first batch always has a quiz, and time alone ends it. What it wins is a matter of luck, which the server is
// told.
Stop reward(const char* picture, int right, int kind)
{
    return {.screen = "DrugWineReward",
            .picture = picture,
            .way = rt::textOf(R"(control {"clock": "1d", "workshops": {"uid": "@", "quizRight": )", right,
                              R"(, "quizKind": )", kind, "}}\nframes 30\n", brewery,
                              "\nuntil text 开缸酿酒\ntap 开缸酿酒\ntap beginGame")};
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
                    reward("privilege", 4, 1),
                    reward("box", 3, 9),
                });

} // namespace
