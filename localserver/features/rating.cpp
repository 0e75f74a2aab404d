// The monthly rating. A month goes by its first second. The realm's hidden data hold "ratings": {month: {uid: {said:
// {statement: times}}}}, with a record for everybody who has rated or was rated; so last month's list never changes.
#include "basic/usrdtsystem/rules/Rating.h"

#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"
#include "runtime/value/Sort.h"

namespace server {

namespace {

using game::rules::Calendar;
using game::rules::Rating;
using rt::Key;
using rt::Value;

constexpr int thisMonth = 0, lastMonth = -1;

std::int64_t monthStart(const Realm& realm, int later)
{
    return Clock::calendar.startOf(Calendar::MONTH, realm.clock().seconds(), later);
}
Key monthKey(const Realm& realm, int later) { return rt::textOf(monthStart(realm, later)); }

// --- The lists

// Those whom nobody plays pay and rate a little on each day of the month, the first ones most.
Value entryOf(const Player& player, int month, const Value& paid)
{
    Realm& realm = player.realm();
    const std::int64_t start = monthStart(realm, month),
                       until = std::min(realm.clock().seconds(), monthStart(realm, month + 1));
    const int resident = Realm::residentIndex(player.uid());
    const double weight = resident < 0 ? 0 : (3.0 + Clock::calendar.daysBetween(until, start)) / (3 + resident);
    const auto chance = [&](int matter) { return fixedChance(rt::textOf(player.uid(), start, " ", matter)); };

    const Value said = realm.hidden()["ratings"][monthKey(realm, month)][Key(player.uid())]["said"],
                judgeData = rt::record();
    const auto times = [&](int index) {
        return rt::toInt(said[Key(rt::textOf(index))]) + int(weight * std::pow(chance(index), 3));
    };
    for (int index = 0; index < Rating::statements; index += 2)
        judgeData.set(Rating::virtues[index / 2], rt::array({times(index), times(index + 1)}));
    const int pay = rt::toInt(paid[Key(player.uid())]) + 60 * int(weight * (3 + 3 * chance(-1)));
    return rt::record({{"name", player.uid()}, {"pay", pay}, {"judgeData", judgeData}});
}

Value listOf(Realm& realm, const Rating& rating, int month)
{
    const Value paid = rechargesOfDays(realm, Clock::calendar.dayOf(monthStart(realm, month)),
                                       Clock::calendar.dayOf(monthStart(realm, month + 1)) - 1);
    std::vector<Value> entries;
    for (const Player& one : realm.players())
        if (const Value entry = entryOf(one, month, paid);
            entry["pay"].truthy() || realm.hidden()["ratings"][monthKey(realm, month)].has(Key(one.uid())))
            entries.push_back(entry);
    rt::sortBy(entries, [](const Value& entry) { return entry["pay"].number(); }, rt::Order::falling);
    entries.resize(std::min(entries.size(), std::size_t(rt::toInt(rating.settings()["rankNum"]))));

    const Value list = rt::array(std::move(entries));
    for (int place = 0; month == lastMonth && place < std::min(list.size(), rating.settings()["titleRwdIds"].size());
         ++place)
    {
        const int most = Rating::saidMost(list[place]["judgeData"]);
        list[place].set("chengHaoPrize", true);
        list[place].set("chengHao0", Rating::virtues[most / 2]);
        list[place].set("chengHao1", most % 2);
        list[place].set("chengHao2", place);
    }
    return list;
}

// --- What he does

void judge(Player& player, const Rating& rating, const Value& ask)
{
    Realm& realm = player.realm();
    if (!rating.isTodayCanJudge()) refuse("nobody is rated today", "refusal_notYet");
    if (rating.isJudgeToday()) refuse("he has rated today", "refusal_doneToday");
    if (ask["uid"] == player.uid()) refuse("he cannot rate himself");
    const Value list = listOf(realm, rating, thisMonth);
    bool isListed = false;
    for (const Value entry : list.items())
        isListed |= entry["name"] == ask["uid"];
    if (!isListed) refuse("that player is not on the list");

    const Value months = realm.hidden().ensure("ratings"), ratings = months.ensure(monthKey(realm, thisMonth));
    for (const auto& [month, old] : months.entries())
        if (month != monthKey(realm, thisMonth) && month != monthKey(realm, lastMonth)) months.erase(month);
    const Value said = ratings.ensure(Key(ask["uid"].text()), "said");
    const Key statement = rt::textOf(choiceAmong(ask["index"], Rating::statements));
    said.set(statement, rt::toInt(said[statement]) + 1);
    ratings.ensure(Key(player.uid())).set("hasRated", true);
    rating.record().set("judgeMonthTimes", rating.judgeTimes() + 1);
    rating.record().set("judgeTime", rating.player.now);

    const bool isDoubled = player.main().privilege("ydpPingJiaRwdDouble").truthy();
    payOut(player, rolledPackages(realm, rating.settings()["judgeRwdId"], isDoubled ? 2 : 1));
}

// The settings list "rankRwds": [{place: the last that gets it, from 1; rwdId}].
void takePrize(Player& player, const Rating& rating, int type)
{
    if (rating.canStart()) refuse("these are not the results days", "refusal_notYet");
    const Value list = listOf(player.realm(), rating, lastMonth), record = rating.record();
    const int place = rating.placeIn(list);
    if (place < 0) refuse("he is not on the list", "refusal_notEarned");
    if (type == Rating::FOR_PLACE ? rating.isMouthPrize() : rating.isChengHaoPrize())
        refuse("that reward was taken", "refusal_claimed");
    if (type == Rating::FOR_PLACE) {
        record.set("prizeTime", rating.player.now);
        if (!list[place]["chengHaoPrize"].truthy()) record.erase("hasPrizeTime"); // no title waits for him
        for (const Value row : rating.settings()["rankRwds"].items())
            if (place < rt::toInt(row["place"])) return payPrize(player, row["rwdId"]);
        refuse("his place has no reward", "refusal_notEarned");
    }
    if (!list[place]["chengHaoPrize"].truthy()) refuse("his place has no title", "refusal_notEarned");
    record.set("chengHaoPrizeTime", rating.player.now);
    record.set("chengHaoTime", monthStart(player.realm(), 1));
    for (const char* key : {"chengHao0", "chengHao1", "chengHao2"})
        record.set(key, list[place][key]);
    payPrize(player, rating.settings()["titleRwdIds"][place]);
}

// {doType, uid, index, prizeType}: {rank} on rating days, else {lastRank}. The window keeps any answer as its list.
Value act(Player& player, const Value& ask, const Key&)
{
    player.eventRecord(Rating::EVENT);
    const Rating rating(player.standing());
    const int action = choiceAmong(ask["doType"], Rating::PRIZE + 1);
    if (action == Rating::JUDGE) judge(player, rating, ask);
    if (action == Rating::PRIZE) takePrize(player, rating, choiceAmong(ask["prizeType"], Rating::FOR_TITLE + 1));
    if (rating.canStart()) return rt::record({{"rank", listOf(player.realm(), rating, thisMonth)}});
    return rt::record({{"lastRank", listOf(player.realm(), rating, lastMonth)}});
}

// Once a month, so that the red point calls him before he has ever asked for the list.
void second(Player& player)
{
    const std::int64_t month = monthStart(player.realm(), thisMonth);
    if (player.seenMain().event(Rating::EVENT)["month"] == month) return;
    player.eventRecord(Rating::EVENT).set("month", month);
    const Rating rating(player.standing());
    if (rating.placeIn(listOf(player.realm(), rating, lastMonth)) >= 0)
        rating.record().set("hasPrizeTime", rating.player.now);
}

// He was on no list of the month before he came.
void join(Player& player) { player.eventRecord(Rating::EVENT).set("month", monthStart(player.realm(), thisMonth)); }

} // namespace

extern const Feature rating;
const Feature rating{.name = "rating", .join = &join, .second = &second, .events = {{Rating::EVENT, &act}}};

} // namespace server
