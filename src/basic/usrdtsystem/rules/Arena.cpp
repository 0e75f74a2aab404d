#include "basic/usrdtsystem/rules/Arena.h"

#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/CityRecord.h"
#include "runtime/value/Text.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr auto keyHead = "yanwutaiList";
constexpr int challengesADay = 5;
constexpr int firstPlaceOfTier[]{1, 2, 3, 10, 20, 50, 100};
constexpr double usualScales[]{0.5, 0.75, 0.9, 1, 1.1, 1.2, 1.5};

Value listOf(const Tables& tables, const std::string& listType)
{
    return tables.table(keyHead)[keyHead][listType + "List"];
}

Value rowWith(const Value& rows, const Key& field, const Value& wanted)
{
    for (const Value row : rows.items())
        if (row[field] == wanted) return row;
    return {};
}

int warSetting(const Tables& tables, const Key& key, int otherwise)
{
    return rt::toInt(tables.settings("fenghou")[key].orElse(otherwise));
}

} // namespace

// --- Ladders

Ladder Ladder::of(const Value& fields)
{
    Ladder ladder{textOrEmpty(fields["listType"]), rt::toInt(fields["smallType"])};
    if (ladder.isSingle()) ladder.singleGid = textOrEmpty(fields["singleGid"]);
    return ladder;
}

std::optional<Ladder> Ladder::ofKey(std::string_view key)
{
    auto parts = rt::split(key, "_");
    if (parts.size() < 2 || parts[0] != keyHead) return {};
    parts.resize(4);
    return Ladder{parts[1], rt::toInt(Value(parts[2])), parts[1] == SINGLE ? parts[3] : ""};
}

std::string Ladder::key() const
{
    return rt::textOf(keyHead, "_", listType, "_", smallType, isSingle() ? "_" + singleGid : "");
}

Value Ladder::into(const Value& record) const
{
    record.set("listType", listType);
    record.set("smallType", smallType);
    record.set("singleGid", isSingle() ? Value(singleGid) : Value(nullptr));
    return record;
}

Value Ladder::row(const Tables& tables) const
{
    const Value found = rowWith(listOf(tables, listType), "type", nameType());
    return isSingle() ? rowWith(found["ladders"], "gid", singleGid) : found;
}

std::vector<Key> Ladder::generals(const Tables& tables) const
{
    std::vector<Key> ids;
    if (isSingle()) ids.emplace_back(singleGid);
    for (const Value id : row(tables)[isSingle() ? "attachGids" : "gids"].items())
        ids.push_back(keyOf(id));
    return ids;
}

bool Ladder::admits(const Tables& tables, const std::vector<Key>& genIds) const
{
    const auto allowed = generals(tables);
    if (allowed.empty()) return true;
    return std::ranges::all_of(genIds, [&](const Key& id) { return std::ranges::count(allowed, id); }) &&
           (!isSingle() || std::ranges::count(genIds, allowed.front()));
}

std::vector<Ladder> allLadders(const Tables& tables)
{
    std::vector<Ladder> all;
    for (const char* listType : {Ladder::MULTI, Ladder::FIXED})
        for (const Value row : listOf(tables, listType).items())
            all.push_back({listType, rt::toInt(row["type"])});
    for (const Value category : listOf(tables, Ladder::SINGLE).items())
        for (const Value row : category["ladders"].items())
            all.push_back(
                {Ladder::SINGLE, rt::toInt(category["type"]) - Ladder::firstSingleCategory, textOrEmpty(row["gid"])});
    return all;
}

bool mayChallenge(const Tables& tables, int ownPlace, int target)
{
    const int reach = rt::toInt(tables.settings("yanwutai")["maxFightIndex"].orElse(1));
    return ownPlace != noPlace && ownPlace != target && ownPlace - target <= reach;
}

int rewardTierOf(int scorePlace)
{
    return int(
        std::ranges::count_if(firstPlaceOfTier, [&](int first) { return scorePlace < 0 || scorePlace >= first; }));
}

int ArenaRecord::challengesUsed() const
{
    return calendar.isSameDay(rt::toInt64(record["challengeTimesTs"]), now) ? rt::toInt(record["challengeTimes"]) : 0;
}

int ArenaRecord::challengeLimit(int vipLevel) const
{
    return challengesADay + rt::toInt(vipValue(tables, "xywtFightTimesAddNum", vipLevel));
}

bool ArenaRecord::isRewardTaken() const
{
    return record["rewardMark"].truthy() && calendar.isSameDay(rt::toInt64(record["rewardTs"]), now);
}

int ArenaRecord::maxSkillUses() const
{
    return calendar.weeksBetween(now, rt::toInt64(record["maxSkillLastTime"])) ? 0 : rt::toInt(record["maxSkillTime"]);
}

int ArenaRecord::maxSkillLimit() const { return rt::toInt(tables.settings("yanwutai")["maxSkillTime"].orElse(4)); }

// --- The war

// The setting "week" has the state of each day from Monday on; a season begins with each day of signing up.
WarPeriod WarPeriod::at(const Tables& tables, const Calendar& calendar, std::int64_t now)
{
    const Value week = tables.settings("fenghou")["week"];
    const int today = calendar.weekDayIndex(now);
    if (!week[today].isInt()) return {};

    int seasons = 0, begun = 0, first = today, last = today;
    for (int day = 0; day < week.size(); ++day) {
        seasons += week[day] == int(SIGN_UP);
        begun += week[day] == int(SIGN_UP) && day <= today;
    }
    while (first > 0 && week[first - 1] == week[today])
        --first;
    while (week[last + 1] == week[today])
        ++last;
    const auto monday = calendar.startOf(Calendar::WEEK, now);
    return {int(calendar.weekOf(now)) * seasons + begun, rt::toInt(week[today]), monday + first * Calendar::day,
            monday + (last + 1) * Calendar::day};
}

bool hasSignedUp(const Value& warRecord, int version)
{
    return warRecord["version"] == version && warRecord["inList"].truthy();
}

int isWarInSignUp(const Standing& player, const Key&)
{
    return WarPeriod::at(player.tables, player.calendar, player.now).state == WarPeriod::SIGN_UP;
}

int isSignedUpForWar(const Standing& player, const Key&)
{
    return hasSignedUp(player.main()["fenghouDt"], WarPeriod::at(player.tables, player.calendar, player.now).version);
}

int warRounds(const Tables& tables) { return warSetting(tables, "rounds", 10); }

int warOpponents(const Tables& tables)
{
    return std::max(3 * warSetting(tables, "randomChoose", 4) + warSetting(tables, "randomTop", 4), 1);
}

int leastEntrants(const Tables& tables) { return warSetting(tables, "maxBMNum", 20); }

int longestSlogan(const Tables& tables)
{
    const int limit = warSetting(tables, "limitUpLen", 0);
    return limit > 0 ? limit : 11;
}

double warPowerScale(const Tables& tables, int roundsWon)
{
    if (roundsWon < 0) return usualScales[0];
    const Value scales = tables.settings("fenghou")["fightPScale"];
    return scales.size() ? atLevel(scales, roundsWon).number()
                         : usualScales[std::min<std::size_t>(std::size_t(roundsWon), std::size(usualScales) - 1)];
}

bool isWarTeamAlive(const Value& warRecord)
{
    int fallen = 0;
    for (const Value health : warRecord["bloodListObj"].items())
        fallen += rt::toNumber(health) <= 0;
    return fallen < warSeats;
}

WarPrize warPrizeOf(int rank)
{
    if (rank < 0 || rank >= 20) return {"FengHouJoinRed", 0};
    return {"FengHouPMRed", rank >= 10 ? 10 : std::min(rank, 3)};
}

// --- The shared world

Value holdersOf(const Value& cities)
{
    std::map<std::string, int> counts;
    for (const CityRecord city : cities.items())
        if (!city.isFree()) ++counts[city.owner()];
    std::vector<Value> holders;
    for (const auto& [uid, count] : counts)
        holders.push_back(rt::record({{"uid", uid}, {"cityNum", count}}));
    std::ranges::stable_sort(holders, std::greater(), [](const Value& holder) { return holder["cityNum"].number(); });
    return rt::array(std::move(holders));
}

} // namespace game::rules
