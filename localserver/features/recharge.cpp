// Recharges, the gifts of the VIP levels, and the rewards for having recharged so much.
#include "localserver/features/recharge.h"

#include "basic/ApplicationConfigure.h"
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/EventRecord.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/PlayDays.h"

namespace server {

namespace {

namespace rules = game::rules::recharge;
using game::GRwdCost;
using game::rules::keyOf;
using rt::Key;
using rt::Value;

constexpr int daysRemembered = 100;

Value wealth(const char* id, int num)
{
    return rt::record({{"type", int(GRwdCost::TYPE_WEALTH)}, {"id", id}, {"num", num}});
}

// As far as his client has told of itself; the rest is the same in every client that may log in.
rules::Buyer buyerOf(const Player& player)
{
    using Build = game::ApplicationConfigure;
    const Value play = playOf(player);
    return {rt::record({{"game", Build::GAME_TYPE},
                        {"source", play["clientSource"]},
                        {"ver", Build::CLIENT_VER},
                        {"server", rt::textOf(player.realm().id())},
                        {"plantform", play["clientSystem"]}}),
            player.main()["any"]};
}

// {week_0, week_1}: what he has done in this week and in the last.
Value weeksOf(const Player& player)
{
    const Value counts = player.main().ensure("anyPrd");
    const std::int64_t now = player.now();
    if (const int passed = Clock::calendar.weeksBetween(now, rt::toInt64(counts["weekTimeStamp_0"]))) {
        counts.set("week_1", passed == 1 ? rt::deepCopy(counts.ensure("week_0")) : rt::record());
        counts.set("week_0", rt::record());
        counts.set("weekTimeStamp_0", now);
    }
    return counts;
}

void noteInLedger(const Player& player, int amount, std::int64_t time)
{
    const Value ledger = player.realm().hidden().ensure("recharges");
    const std::int64_t day = Clock::calendar.dayOf(time);
    for (const auto& [key, sums] : ledger.entries())
        if (key.index() < day - daysRemembered) ledger.erase(key);
    addTo(ledger.ensure(rt::textOf(day)), player.uid(), amount);
}

// With each of a day's first recharges; nothing with a later one.
Value copperTreasure(Player& player)
{
    const Value settings = player.tables().settings(rules::TREASURE);
    if (player.today(rules::TREASURES_TODAY) >= rules::treasuresADay(settings)) return {};
    player.countToday(rules::TREASURES_TODAY);
    const int stage = rules::treasureStage(settings, playOf(player).days());
    return wealth(GRwdCost::ID_GAME_MONEY, rt::toInt(settings["baocangCopper"][stage]));
}

// --- Command 84

Value lifetimeTier(const Player& player, const Value& tiers, int tier)
{
    const auto deeds = player.deeds();
    if (tier != deeds.total(rules::TIERS_TAKEN)) refuse("that tier is not the next one");
    if (!(double(deeds.total(rules::TOTAL)) >= rt::toNumber(tiers["allpayArr"][tier])))
        refuse("he has not recharged so much", "refusal_notEarned");
    deeds.setTotal(rules::TIERS_TAKEN, tier + 1);
    return tiers["allpayPackIdArr"][tier];
}

Value weeklyTier(const Player& player, const Value& tiers, int tier)
{
    const game::rules::Standing now = player.standing();
    const auto deeds = player.deeds();
    const auto isTaken = [&](int one) {
        return !now.calendar.weeksBetween(now.now, deeds.total(rules::weeklyStampOf(one)));
    };
    if (tier < 0 || isTaken(tier) || (tier && !isTaken(tier - 1))) refuse("that tier is not the next one");
    if (!(rt::finiteOr(weeksOf(player)["week_1"][rules::TOTAL], 0) >= rt::toNumber(tiers["weekpayArr"][tier])))
        refuse("he has not recharged so much", "refusal_notEarned");
    deeds.setTotal(rules::weeklyStampOf(tier), now.now);
    deeds.setTotal(rules::WEEKLY_CLAIMS, deeds.total(rules::WEEKLY_CLAIMS) + 1);
    const int age = rules::ageOnSunday(now.calendar.daysBetween(now.now, now.home.realCreateTime),
                                       now.calendar.weekDayIndex(now.now));
    const Value ids = game::rules::tierFor(now.tables.table("atvRwd")[rules::WEEKLY_REWARDS], age)["rwdId"];
    return ids[tier % std::max(ids.size(), 1)];
}

void takeTier(Player& player, const Value& kind, const Value& asked)
{
    if (kind != int(rules::LIFETIME) && kind != int(rules::WEEKLY)) refuse("there are no such tiers");
    const Value tiers = player.tables().settings(rules::TIERS);
    const auto take = kind == int(rules::LIFETIME) ? &lifetimeTier : &weeklyTier;
    payPrize(player, take(player, tiers, wholeNumber(asked)));
}

void takeGift(Player& player, const Value& level)
{
    if (!level.isInt() || rt::toInt(level) < 1 || rt::toInt(level) > player.vipLevel())
        refuse("he has not reached that level", "refusal_notEarned");
    const Key counter = rules::giftOf(rt::toInt(level));
    if (player.deeds().total(counter) > 0) refuse("that gift was taken", "refusal_claimed");
    player.deeds().setTotal(counter, 1);
    payPrize(player, player.tables().settings("vip")["vipFreeRwd"][rt::toInt(level)]);
}

void act(Player& player, const Value& ask)
{
    switch (wholeNumber(ask["type"])) {
    case rules::VIP_GIFT: return takeGift(player, ask["level"]);
    case rules::TIER: return takeTier(player, ask["lingquType"], ask["zhouType"]);
    case rules::SHOW_VIP: return player.main().set("showVip", ask["showVip"].truthy());
    case rules::RECHARGE:
        if (!player.realm().content().table("srvdiff")[rules::PRETENDED].truthy())
            refuse("there is no recharging here", "refusal_noRecharge");
        return showGain(player, recharge(player, keyOf(ask["key"])), true);
    default: refuse(rt::textOf("no such request about recharging: ", ask["type"]));
    }
}

// {uid, key}
void pretend(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    recharge(player, keyOf(ask["key"]));
}

} // namespace

Value recharge(Player& player, const Key& itemKey, std::int64_t time)
{
    Realm& realm = player.realm();
    const Value item = realm.content().table(rules::ITEMS)[itemKey];
    if (!buyerOf(player).isOffered(item)) refuse(rt::textOf(itemKey, " is not offered to him"));
    if (!time) time = realm.clock().seconds();
    if (!Realm::isResident(player.uid())) settleMissions(player); // those that count it have to be running

    const auto deeds = player.deeds();
    const Key times = rules::timesOf(itemKey);
    const int amount = rules::amountOf(realm.content().tables(), item),
              bonus = rules::bonusOf(item, deeds.total(times));
    deeds.setTotal(times, deeds.total(times) + 1);
    deeds.setTotal("lastPayTimeStamp", time);
    player.count(rules::TOTAL, amount);
    addTo(weeksOf(player).ensure("week_0"), rules::TOTAL, amount);
    noteInLedger(player, amount, time);
    for (const auto& [stock, more] :
         {std::pair{"userMoneyReal", amount}, {"vipIntegral", amount}, {"userMoney", bonus}})
        addTo(player.main(), stock, more);

    const Value extras = rolledPackage(realm, item["rwdId"]),
                gains = rt::array({wealth(GRwdCost::ID_USER_MONEY, amount + bonus)});
    if (const Value copper = copperTreasure(player); copper.truthy()) extras.push(copper);
    player.give(extras);
    for (const Value extra : extras.items())
        gains.push(extra);
    return gains;
}

Value rechargesOfDays(const Realm& realm, std::int64_t firstDay, std::int64_t lastDay)
{
    const Value sums = rt::record(), ledger = realm.peek("hiddenall")["recharges"];
    for (std::int64_t day = firstDay; day <= lastDay; ++day)
        for (const auto& [uid, amount] : ledger[Key(rt::textOf(day))].entries())
            addTo(sums, uid, amount.number());
    return sums;
}

extern const Feature recharging;
const Feature recharging{
    .name = "recharging", .commands = {{game::NetCCmdType::VIP, &act}}, .verbs = {{"recharge", &pretend}}};

} // namespace server
