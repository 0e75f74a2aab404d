// What rewards a player for coming back: the roll call with its cards, the divination, and privileges for diligence.
#include "basic/usrdtsystem/rules/DailyRewards.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/PlayDays.h"
#include "localserver/features/recharge.h"

namespace server {

namespace {

using game::GRwdCost;
using game::rules::Divination;
using game::rules::keyOf;
using game::rules::RollCall;
using rt::Key;
using rt::Value;

Value recordOf(const Player& player, const Key& event) { return player.block(9).ensure("atvList", event); }
void countUp(const Value& record, const Key& key, int more = 1)
{
    record.set(key, game::rules::saturated(rt::finiteOr(record[key], 0) + more));
}
int wholeNumber(const Value& asked) { return asked.isInt() ? rt::toInt(asked) : -1; }

Value multiplied(const Value& rewards, int times)
{
    for (const Value reward : rewards.items())
        reward.set("num", rt::toInt(reward["num"]) * times);
    return times ? rewards : rt::array();
}

// --- The roll call

void startTraining(Player& player, const RollCall& call, const Value& id)
{
    if (call.running().isRecord()) refuse("a training is running");
    if (!call.trainingOf(id).isRecord()) refuse("there is no such training");
    const Value record = recordOf(player, RollCall::EVENT);
    record.set("curTrain", id);
    record.set("startTime", player.realm().clock().seconds());
    record.set("trainArr", rt::array(std::vector<Value>(std::size_t(call.trainingOf(id)["arr"].size()), 0)));
}

void completeTraining(Player& player, const RollCall& call)
{
    payOut(player, multiplied(rolledPackage(player.realm(), call.settings["comRwdId"]), call.signedDays()));
    countUp(call.record.ensure("comHistory"), keyOf(call.record["curTrain"]));
    for (const Key field : {"curTrain", "startTime", "trainArr"})
        call.record.erase(field);
}

void signDay(Player& player, const RollCall& call, const Value& data)
{
    const int day = wholeNumber(data["dayIndex"]);
    if (!call.running().isRecord() || data["trainId"] != call.record["curTrain"])
        refuse("that training is not running");
    if (day < 0 || day > std::min(call.today, call.days())) refuse("that day has not come");
    if (day == call.days()) return completeTraining(player, call);
    if (call.isSigned(day)) refuse("that day is signed");
    const Value plan = call.settings["planRwdIds"][wholeNumber(data["planIndex"])];
    if (!plan.truthy()) refuse("there is no such plan");

    if (day < call.today) player.pay(GRwdCost::addUMoneyToParam(rt::toInt(call.settings["signCost"])));
    call.record["trainArr"].set(day, 1);
    payOut(player, multiplied(rolledPackage(player.realm(), plan),
                              player.block(9)["privilege"]["dmRwdDouble"].truthy() ? 2 : 1));
}

// {actType, data}
Value rollCall(Player& player, const Value& ask, const Key&)
{
    const RollCall call(player.standing());
    const Value data = ask["data"];
    switch (wholeNumber(ask["actType"])) {
    case RollCall::START: startTraining(player, call, data["trainId"]); break;
    case RollCall::SIGN: signDay(player, call, data); break;
    case RollCall::CARD:
        if (std::ranges::none_of(RollCall::cards, [&](const auto& card) { return data["missId"] == card.missId; }))
            refuse("there is no such card");
        showGain(player, completeMission(player, keyOf(data["missId"])), true);
        break;
    default: refuse("no such action of the roll call");
    }
    return {};
}

// --- The divination

// It is ready at the first full hour that is at least an hour away. What lapsed is added to it, but not handed on
// again.
void divine(Player& player, const Divination& now)
{
    using game::rules::Calendar;
    if (now.goldState() != Divination::IDLE) refuse("a divination is under way");
    const Value record = recordOf(player, Divination::EVENT);
    const int lapsed = record["lastLingqu"].truthy() ? 0 : rt::toInt(record["ownAmount"]);
    player.deeds().setTotal(Divination::AMOUNT, now.gold() + lapsed);
    record.set("ownAmount", now.gold());
    record.set("lastZhanbu", now.player.now);
    record.set("normalRewardTime", Clock::calendar.startOf(Calendar::HOUR, now.player.now - 1) + 2 * Calendar::hour);
    record.set("lastLingqu", false);
}

void claimGold(Player& player, const Divination& now)
{
    if (now.goldState() != Divination::CLAIMABLE) refuse("no gold is waiting");
    const int amount = int(player.deeds().total(Divination::AMOUNT));
    now.record.set("lastLingqu", true);
    countUp(now.record, "totalRewardNum", amount);
    payOut(player, GRwdCost::addUMoneyToParam(amount));
}

void beg(Player& player, const Divination& now)
{
    if (now.reliefState() != Divination::IDLE) refuse("he may not beg now");
    const Value record = recordOf(player, Divination::EVENT);
    record.set("tongqianStartTime", now.player.now);
    record.set("isTongqianLingqu", false);
}

void claimCopper(Player& player, const Divination& now)
{
    if (now.copperState() != Divination::CLAIMABLE) refuse("no copper is waiting");
    now.record.set("isTongqianLingqu", true);
    countUp(now.record, "totalRewardNumTongqian", now.copper());
    player.countToday(Divination::RELIEFS);
    payOut(player, GRwdCost::addGMoneyToParam(now.copper()));
}

// The terms of its mission hold the tests. The window hears only of the event's record.
void claimBox(Player& player, const Divination& now, const Value& index)
{
    showGain(player, completeMission(player, keyOf(now.settings["vipTaskIdArr"][wholeNumber(index)])), true);
    countUp(recordOf(player, Divination::EVENT), "vipLingquTimes");
}

void claimExtraBox(Player& player, const Divination& now)
{
    const game::rules::Missions missions(now.player, player.block(9).ensure("mission"));
    for (const Value id : now.settings["vipTaskIdArr"].items())
        if (!missions.isComplete(keyOf(id))) refuse("other boxes come first");
    if (now.extraBoxesTaken() >= now.setting("yuwaiVipRewardMax")) refuse("there are no more boxes");
    if (now.cities() < now.citiesForExtraBox()) refuse("he has not taken enough cities");
    countUp(recordOf(player, Divination::EVENT), "yuwaiVipLingquTimes");
    payOut(player, rolledPackage(player.realm(), now.settings["yuwaiVipRewardBagId"]));
}

// {doType, index}
Value divination(Player& player, const Value& ask, const Key&)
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

// --- Privileges

constexpr auto privileges = "HuoyueTequan";

// {actType 0, key, level}: whichever level above his own he asks for, the next one opens.
Value openPrivilege(Player& player, const Value& ask, const Key&)
{
    const auto& tables = player.realm().content().tables();
    const Value entry = tables.settings("privilege")[ask["key"]], held = player.block(9).ensure("privilege");
    const int level = wholeNumber(ask["level"]);
    if (ask["actType"] != 0 || level <= rt::toInt(held[ask["key"]]) || level > rt::toInt(entry["times"]))
        refuse("that level is not to be opened");
    player.pay(GRwdCost::addPropToParam(tables.settings("atvList")[privileges]["costPropId"].text(),
                                        rt::toInt(entry["prize"])));
    countUp(held, keyOf(ask["key"]));
    return {};
}

} // namespace

extern const Feature dailyRewards;
const Feature dailyRewards{
    .name = "dailyRewards",
    .second = [](Player& player) { countDayOfPlay(player); },
    .events = {{RollCall::EVENT, &rollCall}, {Divination::EVENT, &divination}, {privileges, &openPrivilege}}};

} // namespace server
