// The client can tell beforehand what a reward or a cost will do to the bag: both sides stack by one rule.
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UPropList.h"
#include "tests/play/data/InGame.h"

#include <set>

using namespace game;
using rt::Value;

namespace {

using Stacking = InGame;

// Keys are drawn at random, and the two clocks may stand some seconds apart.
std::multiset<std::string> contentsOf(const Value& pack)
{
    std::multiset<std::string> all;
    for (const auto& [key, item] : pack.entries()) {
        const Value end = item["data"]["endTimeStamp"];
        const double hours = (end.number() - double(now())) / 3600;
        all.insert(rt::textOf(item["id"], " x", item["num"], " lv", item["data"]["lv"], " ",
                              end.truthy() ? std::lround(hours) : 0));
    }
    return all;
}

} // namespace

TEST_F(Stacking, ClientAndServerComeToTheSameBag)
{
    constexpr auto wine = "prop1011", sword = "prop20213", card = "prop1035";
    const std::tuple<const char*, int, const char*> steps[] = {
        {wine, 3, "null"},  {wine, 4, "null"},   {wine, 2, R"({"lv":1})"}, {wine, -5, "null"}, {wine, -2, "null"},
        {sword, 3, "null"}, {sword, -2, "null"}, {card, 1, "null"},        {card, 2, "null"},  {card, -1, "null"},
    };
    auto& bag = UPropList::instance();
    for (const auto& [id, offset, extras] : steps) {
        const Value expected = rt::deepCopy(bag.getPropList());
        ASSERT_EQ(UPropList::changePropPack(expected, id, offset, rt::json::parse(extras)), offset);
        control(rt::textOf(offset > 0 ? R"({"give":{"rewards":)" : R"({"take":{"costs":)", R"([{"type":3,"id":")", id,
                           R"(","num":)", std::abs(offset), R"(,"data":)", extras, R"(}],"uid":"@"}})"));
        EXPECT_EQ(contentsOf(bag.getPropList()), contentsOf(expected)) << id << " " << offset;
    }

    EXPECT_EQ(bag.getPropNum(card), 1);
    moveClock("181d");
    EXPECT_EQ(bag.getPropNum(card), 0) << "two seasons have run out";
}
