#include "localserver/Stock.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"

namespace server {

using game::GRwdCost;
using rt::Key;
using rt::Value;
namespace rules = game::rules;

namespace {

const Key gameMoney{GRwdCost::ID_GAME_MONEY}, food{GRwdCost::ID_FOOD}, gold{GRwdCost::ID_USER_MONEY},
    rechargedGold{GRwdCost::ID_USER_MONEY_REAL}, vipPoints{GRwdCost::ID_VIPINTERGRAL};

bool isWealth(const Key& id)
{
    return std::ranges::count(std::array{gameMoney, food, gold, rechargedGold, vipPoints}, id);
}

} // namespace

void Stock::add(const rules::ThingRecord& reward, Caps caps) const
{
    const int amount = rules::saturated(std::abs(rt::finiteOr(reward["num"], 0))), type = reward.type();
    const Key id = reward.id();
    if (type == GRwdCost::TYPE_PROP && tables.item(id).isRecord())
        bag().change(id, amount, reward.extras());
    else if (type == GRwdCost::TYPE_GEN_PIECE)
        rules::changePieces(things.ensure("genPieces"), id, amount);
    else if (type == GRwdCost::TYPE_WEALTH && isWealth(id))
        addWealth(id, amount, caps);
    else
        throw rt::Error(rt::textOf("nobody can hold ", reward["type"], " ", id));
}

bool Stock::take(const rules::ThingRecord& cost) const
{
    const int amount = rules::saturated(rt::finiteOr(cost["num"], 0));
    const Key id = cost.id();
    if (amount < 0) return false;
    switch (cost.type()) {
    case GRwdCost::TYPE_PROP: return takeItems(id, amount, cost.extras());
    case GRwdCost::TYPE_GEN_PIECE: return rules::changePieces(things.ensure("genPieces"), id, -amount) == -amount;
    case GRwdCost::TYPE_WEALTH: return takeWealth(id, amount);
    default: return false;
    }
}

void Stock::addWealth(const Key& id, int amount, Caps caps) const
{
    const int held = rt::toInt(main[id]);
    int most = std::numeric_limits<int>::max();
    if (caps == Caps::hold && id == gameMoney) most = rules::gameMoneyCap(tables, main);
    if (caps == Caps::hold && id == food) most = rules::foodCap(tables, main);
    main.set(id, std::max(held, std::min(rules::saturated(double(held) + amount), most)));
}

// Counted first, as the client does: the bag would give up any amount of what stacks by time, and what has run out.
bool Stock::takeItems(const Key& id, int amount, const Value& extras) const
{
    return bag().count(id) >= amount && bag().change(id, -amount, extras) == -amount;
}

bool Stock::takeWealth(const Key& id, int amount) const
{
    if (id == gold) return main.spendGold(amount);
    if (id == rechargedGold || !isWealth(id) || rt::toInt(main[id]) < amount) return false;
    main.set(id, rt::toInt(main[id]) - amount);
    return true;
}

} // namespace server
