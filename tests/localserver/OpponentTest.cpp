// What the other side of a battle on a small map does.
#include "localserver/Opponent.h"

#include "runtime/value/Json.h"

#include <gtest/gtest.h>

namespace {

using game::rules::Board;
using rt::Value;

// a - b - c - d, and e beside b
const Value tables = rt::json::parse(R"({"basicPub": {"battle": {"bioBat": {"attackStepCost": 1}}}, "smallMap": {"m": {
    "a": {"pathTo": ["b"]}, "b": {"pathTo": ["a", "c", "e"]}, "c": {"pathTo": ["b", "d"]}, "d": {"pathTo": ["c"]},
    "e": {"pathTo": ["b"]}}}})");

struct Rider
{
    const char *place, *side;
    int pow, hp = 100;
    const char* mark = "";
};

std::string goalOf(const std::vector<Rider>& riders) // of the first of them
{
    const Value battle = rt::record({{"mapId", "m"}});
    for (const auto& [place, side, pow, hp, mark] : riders) {
        battle.ensure("gens").set(
            place,
            rt::record({{"cityId", place}, {"masterId", side}, {"pow", pow}, {"hp", hp}, {"maxHp", 100}, {mark, 1}}));
        battle.ensure("citys", place).set("masterId", side);
        battle.ensure("rndCitys").set(place, place != riders[0].place);
    }
    const game::rules::Tables all([](const rt::Key& name) { return tables[name]; });
    return server::opponentsOrder(Board(all, battle), "me").to.text();
}

} // namespace

TEST(Opponent, AttacksWhereHeIsStrongerClosesInOtherwiseAndGuardsHisChief)
{
    const std::tuple<const char*, std::vector<Rider>, const char*> cases[] = {
        {"the weaker", {{"b", "en", 100}, {"a", "me", 150}, {"e", "me", 90}}, "e"},
        {"not the stronger", {{"b", "en", 100}, {"a", "me", 150}}, "b"},
        {"the wounded", {{"b", "en", 100}, {"a", "me", 160, 50}, {"e", "me", 80}}, "a"},
        {"the main general", {{"b", "en", 100}, {"a", "me", 90, 100, "isMain"}, {"e", "me", 80}}, "a"},
        {"nearer", {{"d", "en", 100}, {"a", "me", 500}}, "c"},
        {"the chief holds", {{"d", "en", 100, 100, "isMain"}, {"a", "me", 10}}, "d"},
        {"the guard stays", {{"c", "en", 100, 100, "isGuard"}, {"d", "en", 100, 100, "isMain"}, {"a", "me", 10}}, "c"},
        {"or returns", {{"b", "en", 100, 100, "isGuard"}, {"d", "en", 100, 100, "isMain"}, {"a", "me", 500}}, "c"},
    };
    for (const auto& [what, riders, goal] : cases)
        EXPECT_EQ(goalOf(riders), goal) << what;
}
