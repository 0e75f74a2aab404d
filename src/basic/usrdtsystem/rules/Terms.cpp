/*
 * Judges single terms of the mission tables and whole rules made of them for one player. ruleHolds
 * takes the keys of one kind in turn, builds a Term from each row and asks judge, which runs holds
 * and turns a thrown error into FAILED. holds finds the term's mode by name in a table of function
 * pointers, and the chosen function reads mainPar, extPar and handleData in its own way.
 * Parameters that must be lists pass through listIn, which throws, so a malformed term ends as
 * FAILED rather than NO. Terms can wait for one another, so a depth travels with them and breaks a
 * ring.
 */
#include "basic/usrdtsystem/rules/Terms.h"

#include "basic/usrdtsystem/CalendarUtils.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/records/PlayRecord.h"
#include "utils/Log.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key handleMode{"handleMode"}, mainPar{"mainPar"}, extPar{"extPar"}, handleData{"handleData"}, missId{"missId"};

bool counterHolds(const Standing& player, const Term& term);
bool inDayWindow(const Standing& player, const Term& term);
bool onWeekDay(const Standing& player, const Term& term);
bool onDate(const Standing& player, const Term& term);
bool onMonthAndDay(const Standing& player, const Term& term);
bool inCycle(const Standing& player, const Term& term);
// The roster is a template argument so that each instance is a plain function and fits the table
// below. mainPar is the general's id, extPar the 1 or 0 expected of him.
template <const Roster& roster>
bool inRoster(const Standing& player, const Term& term)
{
    return roster.holds(player, rt::toText(term.mainPar), rt::toInt(term.extPar));
}

constexpr Roster composed{Roster::EVER, Roster::COMPOSED}, composedToday{Roster::TODAY, Roster::COMPOSED};
constexpr Roster dismissed{Roster::EVER, Roster::DISMISSED}, dismissedToday{Roster::TODAY, Roster::DISMISSED};

// Searched from the top by holds(). Modes with the same function differ in name only; a new mode
// needs its row here, or its terms count as not holding.
constexpr struct
{
    std::string_view name;
    bool (*holds)(const Standing& player, const Term& term);
} modes[] = {
    {"dataComp", &pathHolds},
    {"storyComp", &pathHolds},
    {"cityOwnComp", &pathHolds},
    {"IMSComp", &counterHolds},
    {"nowTimeComp", &inDayWindow},
    {"weekJudge", &onWeekDay},
    {"dateJudge", &onDate},
    {"monthAndDateJudge", &onMonthAndDay},
    {"rndPeriodJudge", &inCycle},
    {"genComp", &inRoster<composed>},
    {"genCompToday", &inRoster<composedToday>},
    {"genDestory", &inRoster<dismissed>},
    {"genDestoryToday", &inRoster<dismissedToday>},
};

// The comparison is loose because the wanted value may be a number, such as a week day, or text,
// such as a general's id.
bool isListed(const Value& list, const Value& wanted)
{
    for (int i = 0; i < list.size(); ++i)
        if (rt::looseEquals(list[i], wanted)) return true;
    return false;
}

// extPar carries the sign and mainPar the target: with "<" and 500, a value of 499 holds and 500
// does not.
bool reaches(double value, const Term& term) { return compare(value, term.extPar.text(), rt::toInt(term.mainPar)); }

bool counterHolds(const Standing& player, const Term& term)
{
    return reaches(double(player.deeds().ofMission(term.missId)), term);
}

// [from, to] in seconds of the day, opened so many minutes early. One that runs backwards holds from the earlier second
// to the end of the day.
bool inDayWindow(const Standing& player, const Term& term)
{
    const Value window = listIn(term.mainPar);
    const double from = rt::toNumber(window[0]), to = rt::toNumber(window[1]);
    // An extPar that is no finite number means no lead. With [36000, 43200] and an extPar of 10,
    // the window holds from 35400 to 43200, both included.
    const double lead = rt::finiteOr(term.extPar, 0) * Calendar::minute;
    const auto second = double(player.calendar.secondOfDay(term.moment));
    return from < to ? second >= from - lead && second <= to : second >= to - lead && second <= from + Calendar::day;
}

bool onWeekDay(const Standing& player, const Term& term)
{
    return isOnWeekDay(player.calendar, term.mainPar, term.moment);
}

bool onDate(const Standing& player, const Term& term)
{
    return isOnDate(player.calendar, term.mainPar, rt::toInt(term.extPar), term.moment);
}

int dateValue(const Calendar& calendar, int dateType, std::int64_t ts)
{
    // An unknown date type yields a value that no real month or day has, so the lists of dates do
    // not match it.
    constexpr int noDate = -100;
    switch (dateType) {
    case LUNAR_MONTH: return CalendarUtils::GetYLDate(ts).month;
    case LUNAR_DAY: return CalendarUtils::GetYLDate(ts).day;
    case MONTH: return calendar.reading(ts).month() + 1;
    case DAY_OF_MONTH: return calendar.reading(ts).day();
    default: return noDate;
    }
}

// [month, day, month, day, ...], of the lunar calendar unless extPar is 0.
bool onMonthAndDay(const Standing& player, const Term& term)
{
    const Value pairs = listIn(term.mainPar);
    // A month without its day spoils the whole list, and the term gives NO instead of throwing.
    // [1, 1, 5, 5] means the first day of month 1 or the fifth of month 5.
    if (pairs.size() % 2) return false;
    const bool isLunar = rt::toInt(term.extPar) != 0;
    const int month = dateValue(player.calendar, isLunar ? LUNAR_MONTH : MONTH, term.moment);
    const int day = dateValue(player.calendar, isLunar ? LUNAR_DAY : DAY_OF_MONTH, term.moment);
    for (int i = 0; i < pairs.size(); i += 2)
        if (rt::toInt(pairs[i]) == month && rt::toInt(pairs[i + 1]) == day) return true;
    return false;
}

// [on, off] in seconds, again and again from the player's registration.
bool inCycle(const Standing& player, const Term& term)
{
    const Value cycle = listIn(term.mainPar);
    const double on = rt::toNumber(cycle[0]), length = on + rt::toNumber(cycle[1]);
    // fmod by 0 has no result, and a missing or unreadable number makes the length NaN; both end
    // here as not holding.
    if (!std::isfinite(length) || length == 0) return false;
    const auto since = term.moment - PlayRecord::of(player.block(4)).registered();
    // With [3600, 7200] the length is 10800: 25000 seconds after registration leave 3400, which is
    // within the on part, while 30000 leave 8400, which is not.
    return std::trunc(std::fmod(double(since), length)) < on;
}

bool isDailyCounter(const Value& path)
{
    // Matches paths of the form ["9", "any", "day", x]. They are no real way through block 9;
    // pathHolds takes x to the deeds of today instead.
    return path.size() == 4 && rt::looseEquals(path[0], "9") && path[1] == "any" && path[2] == "day";
}

Value walk(Value node, const Value& path, int from)
{
    for (int i = from; i < path.size(); ++i) {
        // Tested before each step but not after the last, so a final 0 or empty text comes back as
        // it is, while a falsy value on the way gives undefined. With no steps left the node
        // itself is returned.
        if (!node.truthy()) return {};
        node = node[path[i]];
    }
    return node;
}

std::vector<Key> keysOf(Key (*key)(int))
{
    std::vector<Key> keys;
    for (int i = 0; i < ConMissionBase::TERM_NUM; ++i)
        keys.push_back(key(i));
    return keys;
}

} // namespace

std::span<const Key> termKeys(TermKind kind)
{
    // The order must be that of TermKind, whose number is the index. The lists are built at the
    // first call and live on, so the returned spans stay valid.
    static const std::vector<Key> keys[] = {keysOf(&ConMissionBase::startTerms), keysOf(&ConMissionBase::closeTerms),
                                            keysOf(&ConMissionBase::finishTerms), keysOf(&ConMissionBase::showTerms)};
    return keys[int(kind)];
}

Term Term::of(const Value& row, const Key& mission, std::int64_t moment, int depth)
{
    // The rules:: is needed: inside Term the bare names would mean its fields and not the keys.
    // The values follow the order in which the fields are declared.
    return {row[rules::handleMode],
            row[rules::mainPar],
            row[rules::extPar],
            row[rules::handleData],
            mission,
            moment,
            depth};
}

// A term may name the mission that it is about.
Term Term::ofOwnMission(const Value& row, const Key& mission, std::int64_t moment, int depth)
{
    const Value own = row[rules::missId];
    return of(row, own.truthy() ? Key(rt::toText(own)) : mission, moment, depth);
}

// --- Judging

Verdict judge(const Standing& player, const Term& term)
{
    bool isEndless = false;
    const auto verdict = [&] {
        try {
            return holds(player, term) ? YES : NO;
        } catch (const EndlessTerms&) {
            // Noted in a flag because EndlessTerms is an rt::Error too, and rt::attempt would make
            // an ordinary FAILED of it.
            isEndless = true;
            return FAILED;
        }
    };
    const Verdict result = rt::attempt(verdict, FAILED);
    // A term that another waits for passes the error on, so that the whole ring fails. At depth 0
    // nobody waits, and the caller gets FAILED.
    if (isEndless && term.depth > 0) throw EndlessTerms();
    return result;
}

bool holds(const Standing& player, Term term)
{
    constexpr int deepest = 16;
    // Depths 0 to 16 are judged, 17 throws. This stops a ring only if whoever judges a term on
    // behalf of another hands on a greater depth.
    if (term.depth > deepest) throw EndlessTerms();
    // The term is taken by value so that this can be filled in; the modes then need not know that
    // 0 is now.
    if (term.moment == 0) term.moment = player.now;
    for (const auto& mode : modes)
        if (term.handleMode == mode.name) return mode.holds(player, term);
    return false;
}

bool ruleHolds(const Standing& player, const Value& rule, TermKind kind, std::int64_t moment, const Key& mission)
{
    if (!rule.truthy()) return true;
    bool hasTerm = false;
    for (const Key& key : termKeys(kind)) {
        if (!rule.has(key)) continue;
        // FAILED counts like NO here, and the first such term ends the search. The terms start at
        // depth 0, so EndlessTerms does not leave judge, and a missId in the row is not looked at.
        if (judge(player, Term::of(rule[key], mission, moment)) != YES) return false;
        hasTerm = true;
    }
    return hasTerm || kind == TermKind::FINISH;
}

// --- What the modes are made of

bool compare(double value, std::string_view sign, double target)
{
    if (sign == ">=") return value >= target;
    if (sign == "==") return value == target;
    if (sign == "<=") return value <= target;
    if (sign == "!=") return value != target;
    if (sign == ">") return value > target;
    return sign == "<" && value < target;
}

// A path begins with the number of a block. What the player has never had counts as 0.
bool pathHolds(const Standing& player, const Term& term)
{
    if (term.handleData.isNothing()) {
        if (Log::run) Log::print("UMissionCondition", "当前条件有问题" + term.missId.text());
        return false;
    }
    const Value path = listIn(term.handleData);
    // Must come before the last line, which takes path[0] for the number of a block.
    if (path[0] == "fun") return functionHolds(player, term);
    if (isDailyCounter(path)) return reaches(double(player.deeds().today(rt::toText(path[3]))), term);
    // The block is already chosen by path[0], so the walk starts at 1: ["9", "food"] reads the
    // field food of block 9.
    return reaches(rt::toInt(walk(player.block(Key(rt::toText(path[0])).index()), path, 1)), term);
}

Value valueByPath(const Value& root, const Value& path)
{
    // Starts at 0, as here the path has no block number in front. An empty path gives the root.
    return root.truthy() && path.isArray() ? walk(root, path, 0) : Value();
}

Value listIn(const Value& parameter)
{
    if (!parameter.isArray()) throw rt::Error("a term lacks its list");
    return parameter;
}

std::string_view pieceOf(std::string_view packed, int index)
{
    // Each round drops one piece and its colon: of "cC4_5:3", index 0 is "cC4_5", 1 is "3" and 2
    // is empty. The result points into packed, whose text must outlive it.
    for (; index > 0; --index) {
        const auto colon = packed.find(':');
        if (colon == packed.npos) return {};
        packed.remove_prefix(colon + 1);
    }
    return packed.substr(0, packed.find(':'));
}

bool isOnWeekDay(const Calendar& calendar, const Value& days, std::int64_t ts)
{
    // The calendar counts from 0 and the tables from 1, so Saturday, index 5, is found in [6, 7].
    return isListed(listIn(days), calendar.weekDayIndex(ts) + 1);
}

bool isOnDate(const Calendar& calendar, const Value& dates, int dateType, std::int64_t ts)
{
    return isListed(listIn(dates), dateValue(calendar, dateType, ts));
}

bool Roster::holds(const Standing& player, std::string_view genId, int expected) const
{
    const Value lists = player.main()[record];
    // Without the record the answer is false, whether 1 or 0 is expected.
    if (!lists.truthy()) return false;
    // The list of today carries the time it belongs to. One from another day is treated as empty,
    // so nobody is on it and an expected 0 holds.
    const bool counts = record != TODAY || player.isToday(rt::toInt64(lists["ts"]));
    return expected == int(counts && isListed(lists[list], genId));
}

} // namespace game::rules
