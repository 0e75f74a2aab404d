// The other side of the example of a window with states: each request is answered by an act in "stateModZL".
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "localserver/Acts.h"
#include "localserver/Feature.h"

namespace server {

namespace {

using rt::Value;

enum Request
{
    start,
    silence, // lets the window's wait run out
    toFirst,
    toBeginning,
    toSecond
};
enum Step
{
    box,
    tip,
    rewards,
    newTurn,
    moved
};

Value saying(Step kind, const char* words) { return actStep(kind, rt::record({{"msg", words}})); }

// Real, but too small and too rare to be worth coming for.
Value gift(Player& player)
{
    if (player.today("stateExampleGift")) return saying(tip, "今日的赏钱已经领过");
    const Value coins = game::GRwdCost::addGMoneyToParam(10);
    player.countToday("stateExampleGift");
    player.give(coins);
    return actStep(rewards, rt::record({{"rwdArr", coins}, {"title", "赏钱"}}));
}

// {type}
void answer(Player& player, const Value& ask)
{
    const auto goTo = [&](int stage, const std::vector<Value>& steps) {
        const Value record = player.main().ensure("stateModZL");
        record.set("state", 1);
        record.set("stage", stage);
        writeAct(player, record, steps);
    };
    switch (wholeNumber(ask["type"])) {
    case start: return goTo(0, {actStep(newTurn), saying(tip, "演示开始")});
    case silence: return;
    case toFirst: return goTo(1, {saying(box, "已到第一步"), actStep(moved)});
    case toBeginning: return goTo(0, {saying(tip, "已回到开头")});
    case toSecond: return goTo(2, {gift(player), actStep(newTurn)});
    default: refuse("no such request");
    }
}

} // namespace

extern const Feature stateExample;
const Feature stateExample{.name = "stateExample", .commands = {{game::NetCCmdType::DO_STATE_MOD_ZL_YANSHI, &answer}}};

} // namespace server
