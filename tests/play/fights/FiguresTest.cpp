// Figures and battlefields as the fight's own screen shows them.
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "tests/play/fights/FullBattle.h"

namespace {

using namespace game;
using rt::Value;

// Pictures of the stage at half their size, row by row.
class Sheet
{
public:
    Sheet(int columns, int rows) : columns_(columns), sheet_(columns * width_, rows * height_, 0xFF000000) {}
    void add(const rt::Driver& driver)
    {
        sheet_.draw(*driver.picture(), 0.5, 0.5, count_ % columns_ * width_, count_ / columns_ * height_);
        ++count_;
    }
    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/fights");
        std::ofstream("build/pictures/fights/" + name + ".png", std::ios::binary)
            << rt::textIn(rt::encodePng(sheet_, rt::Packing::quick));
    }

private:
    const int width_ = rt::Stage::instance().width() / 2, height_ = rt::Stage::instance().height() / 2, columns_;
    rt::Bitmap sheet_;
    int count_ = 0;
};

// A clip that were longer or shorter than the table says would push the rest of every list out of step.
TEST(FightFigures, EveryWeaponHasEveryActionOnFootAndMounted)
{
    const auto battle = rt::make<FullBattle>();
    const Value lengths = ConFightBase::instance().getValByKey("actionFrameLen");
    for (const bool isMounted : {false, true}) {
        battle->meet("cj_2", [&](const Value& fight) {
            for (int kind = 0; const Value team : fight["startTeam"].items())
                for (const Value role : team["member"].items())
                    role.set("mainWpnPropId", rt::textOf("prop20", kind++ % 5, "11"));
            for (const char* teams : {"startTeam", "nowTeam"})
                for (const Value team : fight[teams].items())
                    for (const Value role : team["member"].items())
                        role.set("fightingHorse", isMounted);
        });
        battle->driver.step(25);
        const std::string seat = isMounted ? "mounted" : "foot";
        battle->save("rest-" + seat);
        for (const int team : {0, 1}) {
            for (const auto& role : Battle::stage().getExistFigherByTeam(team)) {
                EXPECT_EQ(role->carried.weaponList().size(), 1u);
                EXPECT_EQ(role->lifeBarExtY() > 220, isMounted);
                const auto knee = Battle::stage().project(role->position() + rt::scene::Vec3(0, 60, 0));
                EXPECT_EQ(Battle::stage().getMouseRole(knee.x, knee.y, false, true), role) << seat << role->pos;
                for (const auto& [action, frames] : lengths.entries())
                    EXPECT_EQ(role->GetActionFrameLength(action.text() + (isMounted ? GenBase::HORSEOVER : "")),
                              frames.number())
                        << action.text();
                role->PlayAction("atk", {.angle = double(role->angle()), .forcePlay = true, .times = 0});
            }
        }
        battle->driver.step(rt::toInt(ConFightBase::instance().getValByKey("blowFrame")["atk"]) + 1);
        battle->save("blow-" + seat);
        battle->giveUp();
    }
}

TEST(FightFigures, AFamousSpearmanLungesOnlyWithASpear)
{
    const auto battle = rt::make<Battle>();
    for (const char* weapon : {"prop20111", "prop20011"})
        battle->act(rt::textOf(R"(control {"veteran": {"uid": "@", "id": "g1115", "with": {"mainWpn": {"id": ")",
                               weapon, R"(", "num": 1}}}})"));
    battle->fight(rt::textOf(R"("team": {"roleArr": ["r4", "r5"]}, )", Battle::bandits));
    std::vector<std::string> blows;
    for (const auto& role : Battle::stage().getExistFigherByTeam(0)) {
        role->PlayAction("atk", {.forcePlay = true, .times = 0});
        blows.push_back(role->action());
    }
    EXPECT_EQ(blows, (std::vector<std::string>{"lunge", "atk"}));
}

using FightFields = testing::TestWithParam<bool>;

TEST_P(FightFields, EachCanBeFoughtOnAndLeft)
{
    const bool isWide = GetParam();
    const auto battle = isWide ? rt::make<FullBattle>() : rt::make<FullBattle>(540, 960);
    Sheet sheet(isWide ? 2 : 6, isWide ? 3 : 1);
    for (int i = 0; i < 6; ++i) {
        battle->meet(rt::textOf("cj_", i));
        EXPECT_TRUE(FightData::fightSceneUrl().ends_with(rt::textOf(isWide ? "/h_" : "/", "cj_", i, "/data")));
        battle->driver.step(50);
        sheet.add(battle->driver);
        battle->giveUp();
    }
    sheet.save(isWide ? "fields-wide" : "fields-tall");
}

INSTANTIATE_TEST_SUITE_P(Both, FightFields, testing::Bool());

} // namespace
