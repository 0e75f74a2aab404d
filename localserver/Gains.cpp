#include "localserver/Gains.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"

namespace server {

using rt::Value;

// --- Packages

Value rolledPackage(const Realm& realm, const Value& id)
{
    const Value row = realm.content().table("consumeCon")[id];
    return row.isRecord() ? game::rollPackage(row["package"]) : rt::array();
}

Value rolledPackages(const Realm& realm, const Value& id, int times)
{
    Value all = rt::array();
    for (int i = 0; i < times; ++i)
        all = game::GRwdCost::getMixedParam(all, rolledPackage(realm, id));
    return all;
}

Value packageOf(const game::rules::Tables& tables, const rt::Key& id)
{
    const Value row = tables.table("consumeCon")[id];
    if (!row.isRecord()) refuse("no such list: " + id.text());
    return game::rollPackage(row["package"]);
}

// --- Giving and showing

void handOut(Player& player, const Value& goods)
{
    player.give(goods);
    showGain(player, goods);
}

void payOut(Player& player, const Value& rewards)
{
    player.give(rewards);
    showGain(player, rewards, true);
}

void payPrize(Player& player, const Value& packageId) { payOut(player, rolledPackage(player.realm(), packageId)); }

void showGain(Player& player, const Value& given, bool isSealed)
{
    if (!given.size()) return;
    const Value gain = rt::record({{"rwdArr", given}, {"fly", 1}});
    if (isSealed) gain.set("sealed", 1);
    player.signal(game::NetCCmdType::DO_GUIDE_MISS_ACTION, rt::record({{"objArr", rt::array({gain})}}));
}

Value giveWhatFits(Player& player, const Value& goods)
{
    const Value given = rt::array();
    for (const Value part : goods.items()) {
        const auto held = [&] { return rt::toInt(player.main()[part["id"]]); };
        const int before = held();
        player.give(part, Caps::hold);
        const Value fitting = rt::deepCopy(part);
        if (part["type"] == int(game::GRwdCost::TYPE_WEALTH)) fitting.set("num", held() - before);
        if (rt::toInt(fitting["num"]) > 0) given.push(fitting);
    }
    return given;
}

} // namespace server
