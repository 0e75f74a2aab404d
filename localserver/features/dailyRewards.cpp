// What rewards a player for coming back: the roll call with its cards, and privileges for diligence.
#include "basic/usrdtsystem/rules/DailyRewards.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/PlayDays.h"

namespace server {

namespace {

using game::GRwdCost;
using game::rules::keyOf;
using game::rules::RollCall;
using rt::Key;
using rt::Value;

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
    const Value record = player.eventRecord(RollCall::EVENT);
    record.set("curTrain", id);
    record.set("startTime", player.now());
    record.set("trainArr", rt::array(std::vector<Value>(std::size_t(call.trainingOf(id)["arr"].size()), 0)));
}

void completeTraining(Player& player, const RollCall& call)
{
    payOut(player, multiplied(rolledPackage(player.realm(), call.settings["comRwdId"]), call.signedDays()));
    addTo(call.record.ensure("comHistory"), keyOf(call.record["curTrain"]));
    for (const Key field : {"curTrain", "startTime", "trainArr"})
        call.record.erase(field);
}

void signDay(Player& player, const RollCall& call, const Value& data)
{
    const int day = wholeNumber(data["dayIndex"]);
    if (!call.running().isRecord() || data["trainId"] != call.record["curTrain"])
        refuse("that training is not running");
    if (day < 0 || day > std::min(call.today, call.days())) refuse("that day has not come", "refusal_notYet");
    if (day == call.days()) return completeTraining(player, call);
    if (call.isSigned(day)) refuse("that day is signed", "refusal_claimed");
    const Value plan = call.settings["planRwdIds"][wholeNumber(data["planIndex"])];
    if (!plan.truthy()) refuse("there is no such plan");

    if (day < call.today) player.pay(GRwdCost::addUMoneyToParam(rt::toInt(call.settings["signCost"])));
    call.record["trainArr"].set(day, 1);
    payOut(player,
           multiplied(rolledPackage(player.realm(), plan), player.main().privilege("dmRwdDouble").truthy() ? 2 : 1));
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

// --- Privileges

constexpr auto privileges = "HuoyueTequan";

// {actType 0, key, level}: whichever level above his own he asks for, the next one opens.
Value openPrivilege(Player& player, const Value& ask, const Key&)
{
    const auto& tables = player.tables();
    const Value entry = tables.settings("privilege")[ask["key"]], held = player.main().ensure("privilege");
    const int level = wholeNumber(ask["level"]);
    if (ask["actType"] != 0 || level <= rt::toInt(held[ask["key"]]) || level > rt::toInt(entry["times"]))
        refuse("that level is not to be opened", "refusal_topLevel");
    player.pay(GRwdCost::addPropToParam(tables.settings("atvList")[privileges]["costPropId"].text(),
                                        rt::toInt(entry["prize"])));
    addTo(held, keyOf(ask["key"]));
    return {};
}

} // namespace

extern const Feature dailyRewards;
const Feature dailyRewards{.name = "dailyRewards",
                           .second = [](Player& player) { countTimeOfPlay(player); },
                           .events = {{RollCall::EVENT, &rollCall}, {privileges, &openPrivilege}}};

} // namespace server
