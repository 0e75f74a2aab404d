// A player's purse and bag: what is in them at first, and the removal of what cannot be.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "localserver/Feature.h"
#include "localserver/features/generals.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Key;
using rt::Value;

struct Gift
{
    const char* id;
    int num;
};
constexpr Gift purse[] = {{"gameMoney", 20000}, {"food", 20000}, {"userMoney", 500}};
constexpr Gift bag[] = {
    {"prop1000", 100}, {"prop1001", 100}, {"prop1008", 5},  {"prop1012", 5},
    {"prop1023", 1},   {"prop4001", 10},  {"prop1033", 1},  // which lasts a day
    {"prop21011", 1},  {"prop22011", 1},  {"prop23011", 1}, // a bow, armour and a horse to hand out
};

void join(Player& player)
{
    const auto give = [&](int type, const Gift& gift) {
        player.give(rt::record({{"type", type}, {"id", gift.id}, {"num", gift.num}}));
    };
    for (const Gift& gift : purse)
        give(GRwdCost::TYPE_WEALTH, gift);
    for (const Gift& gift : bag)
        if (player.tables().item(gift.id).isRecord()) give(GRwdCost::TYPE_PROP, gift);
}

// {propKey}, or {type 1, genArea, genKey} for what a general wears. The client only points at them: with half its
// tables it would take real property for illegal.
void removeIllegal(Player& player, const Value& ask)
{
    const bool isWorn = ask["type"] == 1;
    const Value holder = isWorn ? ownGeneral(player, ask) : player.block(3).ensure("props");
    const std::vector<Key> keys = isWorn ? std::vector(rules::equipmentCells.begin(), rules::equipmentCells.end())
                                         : std::vector{rules::keyOf(ask["propKey"])};
    const Realm& realm = player.realm();
    const int held = holder.size();
    for (const Key& key : keys)
        if (holder.has(key) && !rules::isItemLegal(realm.content().tables(), holder[key], realm.clock().seconds()))
            holder.erase(key);
    if (holder.size() == held) refuse("nothing is wrong with this item");
}

} // namespace

extern const Feature items;
const Feature items{
    .name = "items", .join = &join, .commands = {{game::NetCCmdType::DEL_ERROR_PROP_KEY, &removeIllegal}}};

} // namespace server
