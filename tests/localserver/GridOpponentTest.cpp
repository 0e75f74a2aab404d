// How the server's side plays a fight on a grid.
#include "localserver/GridOpponent.h"

#include "runtime/value/Json.h"

#include <gtest/gtest.h>

namespace {

using game::SLGFtObj;
using game::rules::GridFight;
using rt::Value;

struct Member
{
    int cell, hp = 1000;
};

Value fightOf(const std::vector<Member>& acting, const std::vector<Member>& others, int seed = 1)
{
    const Value fight = rt::json::parse(R"({"teamOrders": [0, 1], "nowTeamNum": 2, "skills": ["huogong", "kanghuo"]})");
    for (int t = 0; const auto& team : {acting, others}) {
        const Value now = fight.ensure("nowTeams", SLGFtObj::getTKey(t));
        now.set("memNum", int(team.size()));
        for (int m = 0; const auto& [cell, hp] : team)
            now.set(
                SLGFtObj::getMKey(m++),
                rt::record(
                    {{"cell", cell}, {"hp", hp}, {"agi", 40}, {"str", 140}, {"dfs", 100}, {"ats", 200}, {"adf", 100}}));
        const Value start = rt::deepCopy(now);
        for (std::size_t m = 0; m < team.size(); ++m)
            start[SLGFtObj::getMKey(int(m))].set("hp", 1000);
        fight.ensure("startTeams").set(SLGFtObj::getTKey(t++), start);
    }
    fight.set("seed", seed);
    return fight;
}

} // namespace

TEST(GridOpponent, StrikesTheWeakestClosesInAndBurnsThoseWhoStandTogether)
{
    const GridFight choice(fightOf({{42}}, {{32, 900}, {52, 100}}));
    const auto blow = server::bestOrder(choice);
    EXPECT_EQ(blow.deed, GridFight::STRIKE);
    EXPECT_EQ(blow.target, 52);

    const auto walk = server::bestOrder(GridFight(fightOf({{40}}, {{49}})));
    EXPECT_EQ(walk.deed, GridFight::REST);
    EXPECT_LT(GridFight::distance(walk.cell, 49), 7);

    const auto fire = server::bestOrder(GridFight(fightOf({{40}}, {{46}, {47}, {56}, {36}})));
    EXPECT_EQ(fire.deed, GridFight::FIRE);
}

TEST(GridOpponent, TwoOfItsKindComeToAnEndAndTheirOrdersPlayTheSameFightAgain)
{
    for (int seed = 0; seed < 8; ++seed) {
        const Value record = fightOf({{41}, {51}, {21}, {71}}, {{58}, {48}, {78}, {28}}, seed),
                    again = rt::deepCopy(record);
        GridFight fight(record), replay(again);
        for (int left = 200; left && fight.winner() < 0; --left)
            fight.play(server::bestOrder(fight));
        EXPECT_GE(fight.winner(), 0);
        for (int i = 0; i < fight.orders(); ++i)
            replay.play(GridFight::orderOf(record["orders"][rt::textOf(i)]));
        EXPECT_TRUE(rt::deepEquals(record, again));
        EXPECT_LT(fight.round(), GridFight::rounds - 1) << "somebody has fallen";
    }
}
