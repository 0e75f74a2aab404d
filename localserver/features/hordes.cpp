// The two horde events. The fight is played by the client, so its count of kills is believed only as far as the level
// and the time allow. His hidden data hold, under the event's name: {seen: {level}, kills: {period}}.
#include "basic/usrdtsystem/rules/Hordes.h"

#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"
#include "runtime/value/Sort.h"

namespace server {

namespace {

using game::rules::Calendar;
using game::rules::Horde;
using rt::Key;
using rt::Value;

// Kills on foot are summed up by the week, and those of a rider by the day. A period goes by its first second.
Calendar::Period periodOf(const Key& event) { return event.text() == Horde::ON_HORSE ? Calendar::DAY : Calendar::WEEK; }
std::int64_t periodStart(const Player& player, const Key& event, int later = 0)
{
    return Clock::calendar.startOf(periodOf(event), player.now(), later);
}

// --- The ranking

// Those whom nobody plays have fought as well as they usually do, the first ones best.
int killsOfResident(const Player& player, const Horde& horde, std::int64_t period)
{
    const Value prizes = horde.settings()["prizes"];
    const double length = double(Clock::calendar.startOf(periodOf(horde.event), period, 1) - period);
    const double passed = std::min(0.2 + double(horde.player.now - period) / length, 1.0);
    const double zeal = 0.6 + 0.8 * fixedChance(rt::textOf(player.uid(), horde.event, period));
    return int(prizes[prizes.size() - 1]["killNum"].number() * passed * zeal * 4 /
               (4 + Realm::residentIndex(player.uid())));
}

// On a prize day it is that of the period for which the prize is given.
Value ranking(Player& player, const Horde& horde)
{
    const std::int64_t period = periodStart(player, horde.event, horde.isPrizeTime() ? -1 : 0);
    std::vector<Value> rows;
    for (const Player& one : player.realm().players()) {
        const int kills = Realm::isResident(one.uid())
                              ? killsOfResident(one, horde, period)
                              : rt::toInt(one.hidden()[horde.event]["kills"][Key(rt::textOf(period))]);
        if (kills > 0) rows.push_back(rt::record({{"uid", one.uid()}, {"killNum", kills}}));
    }
    rt::sortBy(rows, [](const Value& row) { return row["killNum"].number(); }, rt::Order::falling);
    const auto own = std::ranges::find_if(rows, [&](const Value& row) { return row["uid"] == player.uid(); });
    const bool isListed = own != rows.end();
    const Value answer =
        rt::record({{"place", isListed ? int(own - rows.begin()) : -1}, {"killNum", isListed ? (*own)["killNum"] : 0}});
    rows.resize(std::min(rows.size(), std::size_t(rt::toInt(horde.settings()["rankNum"]))));
    answer.set("rank", rt::array(std::move(rows)));
    return answer;
}

// --- Fights

// Its answer may be lost, and a client may be closed in the level. So only the first start of a fight counts.
Value start(Player& player, const Horde& horde, const Value& record)
{
    if (horde.isPrizeTime()) refuse("there is no fighting on the prize day", "refusal_notYet");
    if (horde.fightsLeft() <= 0) refuse("no fight is left today", "refusal_doneToday");
    const Key url = horde.level()["url"].text();
    record.set("oneMaxKill", horde.oneMaxKill());
    if (!horde.hasOpenFight()) record.set("dayNum", horde.fightTimes() + 1);
    record.set("startTime", horde.player.now);
    record.set("hasOpenFight", 1);
    return rt::record({{"url", url}, {"everIn", player.hidden()[horde.event]["seen"].has(url)}});
}

// A client whose connection was lost tells its last result again, since it may not have come.
void end(Player& player, const Horde& horde, const Value& record, const Value& told)
{
    const int fight = horde.fightNum();
    if (!record["hasOpenFight"].truthy()) refuse("no fight was started");
    if (rt::toInt(told["fightNum"].orElse(fight)) != fight) refuse("that fight has counted");
    const Value secret = player.hidden().ensure(horde.event), level = horde.level();
    const std::int64_t started = rt::toInt64(record["startTime"]);
    secret.ensure("seen").set(level["url"].text(), 1);
    record.erase("hasOpenFight");
    record.set("fightNum", fight + 1);
    const auto seconds = std::max<std::int64_t>(horde.player.now - started, 0); // a clock is set back
    const double most =
        std::min(level["mostKills"].number(), double(seconds) * horde.settings()["killsPerSecond"].number());
    const int kills = std::clamp(rt::toInt(told["killNum"]), 0, int(most));

    // A ride over midnight belongs to the run in which it began, which is reckoned up once more.
    const std::int64_t present = periodStart(player, horde.event);
    const std::int64_t period = horde.isOnHorse() ? Clock::calendar.startOf(Calendar::DAY, started) : present;
    const Key periodKey = rt::textOf(period);
    secret.ensure("kills").set(periodKey, rt::toInt(secret["kills"][periodKey]) + kills);
    if (period < present) {
        const std::int64_t end = Clock::calendar.startOf(Calendar::DAY, period, 1);
        if (rt::toInt64(record["prizeTime"]) >= end) return; // he has had that run's prize
        record.set("reckonedPeriod", period - 1);
        record.erase("reckonTime");
        return;
    }
    record.set("oneMaxKill", std::max(horde.oneMaxKill(), kills));
    player.count(horde.isOnHorse() ? "hhws_killNum" : Horde::ANALYTICKEY, kills);
    settleMissions(player);
}

// --- Prizes

// Once in each period, the last one is reckoned up. A prize that he has not fetched waits until he earns the next.
void reckon(Player& player, const Key& event)
{
    const Value seen = player.seenMain().event(event);
    const std::int64_t present = periodStart(player, event);
    if (!seen["startTime"].truthy() || seen["reckonTime"] == present) return;
    const Horde horde(player.standing(), event, {});
    const Value record = horde.record(), kills = player.hidden()[event]["kills"];
    record.set("reckonTime", present);
    if (!horde.isMouthPrize()) record.set("lastMouthKill", 0);
    for (const auto& [key, count] : kills.entries()) {
        const std::int64_t period = rt::toInt64(Value(key.text()));
        const int reached = horde.prizesReached(rt::toInt(count));
        if (period < present && period > rt::toInt64(record["reckonedPeriod"])) {
            if (reached || !horde.isMouthPrize()) record.set("lastMouthKill", count);
            if (reached) record.set("prizeId", horde.settings()["prizes"][reached - 1]["rwdId"]);
            record.set("reckonedPeriod", period);
        }
        if (period < rt::toInt64(record["reckonedPeriod"])) kills.erase(key); // no ride can add to it any more
    }
}

void second(Player& player)
{
    for (const char* event : {Horde::ON_FOOT, Horde::ON_HORSE})
        reckon(player, event);
}

void takePrize(Player& player, const Horde& horde, const Value& record)
{
    if (!horde.isPrizeTime()) refuse("it is not the prize day", "refusal_notYet");
    if (!horde.isMouthPrize()) refuse("he has no prize to claim", "refusal_nothingWaits");
    const Value prize = record["prizeId"];
    record.erase("prizeId");
    record.set("prizeTime", horde.player.now);
    payPrize(player, prize);
}

// {doType, killNum, fightNum}: {rank, place, killNum} for the ranking, {url, everIn} for a start
Value act(Player& player, const Key& event, const Value& ask, const Key& missId)
{
    reckon(player, event);
    const Value record = player.eventRecord(event);
    const Horde horde(player.standing(), event, missId);
    switch (choiceAmong(ask["doType"], Horde::PRIZE + 1)) {
    case Horde::RANK: return ranking(player, horde);
    case Horde::START: return start(player, horde, record);
    case Horde::OVER:
        end(player, horde, record, ask);
        reckon(player, event);
        return {};
    default: takePrize(player, horde, record); return {};
    }
}

Value onFoot(Player& player, const Value& ask, const Key& missId) { return act(player, Horde::ON_FOOT, ask, missId); }
Value onHorse(Player& player, const Value& ask, const Key& missId) { return act(player, Horde::ON_HORSE, ask, missId); }

bool isResult(const Value& ask) { return ask["doType"] == int(Horde::OVER); }

} // namespace

extern const Feature hordes;
const Feature hordes{.name = "hordes",
                     .second = &second,
                     .events = {{.name = Horde::ON_FOOT, .act = &onFoot, .mayComeLate = &isResult},
                                {.name = Horde::ON_HORSE, .act = &onHorse, .mayComeLate = &isResult}}};

} // namespace server
