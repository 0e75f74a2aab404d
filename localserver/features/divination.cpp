// The divination: gold for who comes back, copper for the poor, and boxes for cities taken.
#include "basic/usrdtsystem/rules/DailyRewards.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"

namespace server {

namespace {

using game::GRwdCost;
using game::rules::Divination;
using game::rules::keyOf;
using rt::Key;
using rt::Value;

// It is ready at the first full hour that is at least an hour away. What lapsed is added to it, but not handed on
// again.
void divine(Player& player, const Divination& now)
{
    using game::rules::Calendar;
    if (now.goldState() != Divination::IDLE) refuse("a divination is under way", "refusal_notYet");
    const Value record = player.eventRecord(Divination::EVENT);
    const int lapsed = record["lastLingqu"].truthy() ? 0 : rt::toInt(record["ownAmount"]);
    player.deeds().setTotal(Divination::AMOUNT, now.gold() + lapsed);
    record.set("ownAmount", now.gold());
    record.set("lastZhanbu", now.player.now);
    record.set("normalRewardTime", Clock::calendar.startOf(Calendar::HOUR, now.player.now - 1) + 2 * Calendar::hour);
    record.set("lastLingqu", false);
}

void claimGold(Player& player, const Divination& now)
{
    if (now.goldState() != Divination::CLAIMABLE) refuse("no gold is waiting", "refusal_nothingWaits");
    const int amount = int(player.deeds().total(Divination::AMOUNT));
    now.record.set("lastLingqu", true);
    addTo(now.record, "totalRewardNum", amount);
    payOut(player, GRwdCost::addUMoneyToParam(amount));
}

void beg(Player& player, const Divination& now)
{
    if (now.reliefState() != Divination::IDLE) refuse("he may not beg now", "refusal_noBegging");
    const Value record = player.eventRecord(Divination::EVENT);
    record.set("tongqianStartTime", now.player.now);
    record.set("isTongqianLingqu", false);
}

void claimCopper(Player& player, const Divination& now)
{
    if (now.copperState() != Divination::CLAIMABLE) refuse("no copper is waiting", "refusal_nothingWaits");
    now.record.set("isTongqianLingqu", true);
    addTo(now.record, "totalRewardNumTongqian", now.copper());
    player.countToday(Divination::RELIEFS);
    payOut(player, GRwdCost::addGMoneyToParam(now.copper()));
}

// The terms of its mission hold the tests. The window hears only of the event's record.
void claimBox(Player& player, const Divination& now, const Value& index)
{
    showGain(player, completeMission(player, keyOf(now.settings["vipTaskIdArr"][wholeNumber(index)])), true);
    addTo(player.eventRecord(Divination::EVENT), "vipLingquTimes");
}

void claimExtraBox(Player& player, const Divination& now)
{
    const game::rules::Missions missions(now.player, player.main().ensure("mission"));
    for (const Value id : now.settings["vipTaskIdArr"].items())
        if (!missions.isComplete(keyOf(id))) refuse("other boxes come first", "refusal_notEarned");
    if (now.cities() < now.citiesForExtraBox()) refuse("he has not taken enough cities", "refusal_notEarned");
    addTo(player.eventRecord(Divination::EVENT), "yuwaiVipLingquTimes");
    payPrize(player, now.settings["yuwaiVipRewardBagId"]);
}

// {doType, index}
Value act(Player& player, const Value& ask, const Key&)
{
    const Divination now(player.standing());
    switch (wholeNumber(ask["doType"])) {
    case Divination::DIVINE: divine(player, now); break;
    case Divination::CLAIM_GOLD: claimGold(player, now); break;
    case Divination::CLAIM_BOX: claimBox(player, now, ask["index"]); break;
    case Divination::BEG: beg(player, now); break;
    case Divination::CLAIM_COPPER: claimCopper(player, now); break;
    case Divination::CLAIM_EXTRA_BOX: claimExtraBox(player, now); break;
    default: refuse("no such action of the divination");
    }
    return {};
}

} // namespace

extern const Feature divination;
const Feature divination{.name = "divination", .events = {{Divination::EVENT, &act}}};

} // namespace server
