// The rules of fights on a grid.
#include "basic/usrdtsystem/rules/GridFight.h"
#include "runtime/value/Json.h"

using game::SLGFtObj;
using game::rules::GridFight;
using rt::Value;
using enum GridFight::Deed;
using Who = GridFight::Who;

namespace {

struct Member
{
    int cell, hp = 1000, agi = 20;
};

// All are equally strong, so that a blow takes a fifth of 1000 and fire an eighth.
Value fightOf(const std::vector<Member>& own, const std::vector<Member>& foes, int seed = 7)
{
    const Value fight = rt::json::parse(R"({"teamOrders": [0, 1], "nowTeamNum": 2, "skills": ["huogong", "kanghuo"]})");
    for (int t = 0; const auto& team : {own, foes}) {
        const Value now = fight.ensure("nowTeams", SLGFtObj::getTKey(t)),
                    start = fight.ensure("startTeams", SLGFtObj::getTKey(t++));
        now.set("memNum", int(team.size()));
        for (int m = 0; const auto& [cell, hp, agi] : team) {
            const Value member = now.ensure(SLGFtObj::getMKey(m));
            for (const char* name : {"str", "dfs", "ats", "adf"})
                member.set(name, 100);
            member.set("cell", cell);
            member.set("hp", hp);
            member.set("agi", agi);
            start.ensure(SLGFtObj::getMKey(m++)).set("hp", 1000);
        }
    }
    fight.set("seed", seed);
    return fight;
}

} // namespace

TEST(GridFight, TheBoardIsTheSameFromEitherSide)
{
    for (int cell = 0; cell < GridFight::cells; ++cell)
        EXPECT_EQ(GridFight::groundOf(cell), GridFight::groundOf(GridFight::cells - 1 - cell)) << cell;
}

// ....w.....   row 4: his cell is 42, the wood 44
TEST(GridFight, HeWalksAroundOthersAndSlowerThroughWoods)
{
    const GridFight slow(fightOf({{42, 1000, 10}}, {{99, 1000, 60}}));
    EXPECT_EQ(slow.wayTo({0, 0}, 44), (std::vector{42, 43, 44})); // three steps
    EXPECT_TRUE(slow.wayTo({0, 0}, 45).empty());
    EXPECT_EQ(slow.wayTo({0, 0}, 42), std::vector{42});
    EXPECT_EQ(GridFight(fightOf({{42, 1000, 100}}, {{99, 1000, 600}})).reach({0, 0}), slow.reach({0, 0}))
        << "he is as slow beside the others when all have trained";
    EXPECT_TRUE(GridFight(fightOf({{61}}, {{99}})).wayTo({0, 0}, 62).empty()); // water

    const GridFight barred(fightOf({{42, 1000, 60}}, {{43}}));
    EXPECT_TRUE(barred.wayTo({0, 0}, 43).empty());
    EXPECT_EQ(barred.wayTo({0, 0}, 53).size(), 3u);
}

TEST(GridFight, NeighboursAndGroundDecideWhatABlowTakes)
{
    const GridFight open(fightOf({{42}, {51}, {0}}, {{52}}));
    EXPECT_EQ(open.blow({0, 0}, {1, 0}, 52), 250); // another stands beside him
    EXPECT_EQ(open.blow({1, 0}, {0, 0}, 42), 200);
    EXPECT_EQ(open.answer({1, 0}, {0, 0}, 44), 75); // in the wood

    const Value record = fightOf({{42}}, {{52}});
    GridFight fight(record);
    const auto events = fight.play({0, 42, STRIKE, 52});
    ASSERT_EQ(events.size(), 2u);
    EXPECT_NEAR(events[0].harm, 200, 20);
    EXPECT_EQ(fight.health({1, 0}), 1000 - events[0].harm);
    EXPECT_NEAR(events[1].harm, 100, 10);
    EXPECT_EQ(fight.health({0, 0}), 1000 - events[1].harm);
    EXPECT_EQ(fight.turnOf(), 1);
}

TEST(GridFight, OrdersAgainstTheRulesChangeNothing)
{
    const Value record = fightOf({{42}, {41}, {0, 0}}, {{52}, {99}});
    GridFight fight(record);
    fight.play({0, 42});
    const Value before = rt::deepCopy(record);
    const std::pair<const char*, GridFight::Order> cases[]{
        {"he has acted", {0, 42}},
        {"he has fallen", {2, 0}},
        {"there is none", {3, 0}},
        {"nor there", {-1, 0}},
        {"too far", {1, 49}},
        {"off the board", {1, 100}},
        {"onto another", {1, 42}},
        {"his friend", {1, 41, STRIKE, 42}},
        {"nobody", {1, 41, STRIKE, 40}},
        {"across a corner", {1, 41, STRIKE, 52}},
        {"no cell", {1, 41, STRIKE, -5}},
        {"fire too far", {1, 41, FIRE, 45}},
        {"fire off the board", {1, 41, FIRE, 1000}},
        {"no deed", {1, 41, GridFight::Deed(9)}},
    };
    for (const auto& [why, order] : cases) {
        EXPECT_TRUE(fight.play(order).empty()) << why;
        EXPECT_TRUE(rt::deepEquals(record, before)) << why;
    }
}

TEST(GridFight, FireSpreadsThroughWoodsAndBurnsUntilItsTeamIsNext)
{
    const Value record = fightOf({{42}, {41}}, {{43}, {44}, {99}});
    GridFight fight(record);
    EXPECT_EQ(fight.flames(72), (std::vector{72, 71, 73, 82, 61, 83, 84})) << "it has no way into water";
    EXPECT_EQ(fight.flames(44), (std::vector{44, 34, 43, 45, 54, 24, 55, 23, 13})) << "from wood to wood";

    fight.play({0, 42, FIRE, 44});
    EXPECT_NEAR(fight.health({1, 0}), 880, 12);
    EXPECT_NEAR(fight.health({1, 1}), 880, 12);
    EXPECT_EQ(fight.health({0, 0}), 1000);
    EXPECT_FALSE(fight.allows({1, 41, FIRE, 52}) && fight.hasSkill({0, 0}, FIRE));
    fight.play({1, 41});

    fight.play({0, 43, GUARD}); // him and his friend
    const int guarded = fight.health({1, 1});
    fight.play({1, 44});
    EXPECT_EQ(fight.health({1, 1}), guarded);
    fight.play({2, 99});
    EXPECT_EQ(fight.round(), 1);
    EXPECT_EQ(fight.burnOn(43, {0, 0}), 0) << "it is out";
    EXPECT_FALSE(fight.hasSkill({0, 0}, FIRE));
    EXPECT_TRUE(fight.hasSkill({0, 1}, FIRE));
}

TEST(GridFight, AnOrderCostsTheAnswerAndTheFireInWhichHeStands)
{
    GridFight fight(fightOf({{42}, {99}}, {{52}, {82, 10}}));
    EXPECT_EQ(fight.costOf({0, 42}), 0);
    EXPECT_EQ(fight.costOf({0, 42, STRIKE, 52}), 100);
    EXPECT_EQ(fight.costOf({0, 42, FIRE, 52}), 120) << "the flames reach him";
    EXPECT_EQ(fight.costOf({0, 42, FIRE, 53}), 0);
    EXPECT_EQ(fight.costOf({0, 81, STRIKE, 82}), 0) << "the fallen does not strike back";

    fight.play({0, 42});
    fight.play({1, 99});
    fight.play({0, 52, FIRE, 42});
    fight.play({1, 82});
    EXPECT_EQ(fight.costOf({0, 42, STRIKE, 52}), 220);
}

TEST(GridFight, ItEndsWithTheLastOfATeamOrWithTheLastRound)
{
    GridFight fall(fightOf({{42}}, {{52, 10}}));
    EXPECT_EQ(fall.play({0, 42, STRIKE, 52}).size(), 1u) << "the fallen does not strike back";
    EXPECT_EQ(fall.winner(), 0);
    EXPECT_FALSE(fall.allows({0, 42}));

    for (const auto& [own, winner] : {std::pair(1000, 1), {999, 1}, {1001, 0}}) {
        GridFight wait(fightOf({{0, own}}, {{99}}));
        for (int turn = 0; turn < 2 * GridFight::rounds; ++turn) {
            EXPECT_EQ(wait.winner(), -1);
            wait.play({0, wait.turnOf() ? 99 : 0});
        }
        EXPECT_EQ(wait.winner(), winner) << own;
    }
}
