/*
 * Answers from a player's records and the mission table whether a mission is running, complete or
 * due, and searches through time for the moment at which its terms change. The records tell what
 * has happened, the terms of a mission's rule are judged one after another against the player's
 * standing, and isDue joins the two. The search moves a moment in ever finer steps and puts the
 * same terms to it again. MissionChecks sorts the table for one area when it is made, and isAnyDue
 * goes through what it has sorted.
 */
#include "basic/usrdtsystem/rules/Missions.h"

#include "basic/usrdtsystem/gcondt/ConMissionBase.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key ruleObj{"ruleObj"}, finishType{"finishType"}, groupKey{"group"}, city{"city"};

// The search goes as far as it can in steps of each size. So it may step over a window that is shorter than a step.
constexpr std::int64_t stepTimeArr[] = {86400, 28800, 14400, 3600, 1800, 900, 300, 60, 30, 10, 1};
// The limit counts anew for each size, so the search ends even where the terms never change.
constexpr int firstDailyStep = 3, mostSteps = 201;

// Goes on while the next step does not cross the change, then tries the next smaller size from
// there. If the close terms hold from 100000 seconds ahead, it takes one step of 86400, three of
// 3600, one each of 1800, 900, 60 and 30, and nine of 1. That makes 99999, the last second before.
template <class Holds>
std::int64_t stepThrough(std::int64_t time, const Missions::Search& search, Holds holds)
{
    using Search = Missions::Search;
    if (search.direction != Search::END && search.direction != Search::BEGINNING) return time;
    const bool isEnd = search.direction == Search::END;
    const TermKind kind = !isEnd ? TermKind::START : search.isFinish ? TermKind::FINISH : TermKind::CLOSE;
    for (const std::int64_t size : std::span(stepTimeArr).subspan(search.isDaily ? firstDailyStep : 0)) {
        const std::int64_t step = size * search.direction;
        // Towards the end it walks while the terms do not hold, towards the beginning while they
        // do.
        for (int i = 0; i < mostSteps && holds(kind, time + step) != isEnd; ++i)
            time += step;
    }
    return time;
}

} // namespace

// The standing is kept by reference, so it must outlive this object.
Missions::Missions(const Standing& player, Value records)
    : player_(player),
      records_(std::move(records)),
      table_(player.tables.table("storyConfigMerge"))
{}

Value Missions::rule(const Key& id) const { return config(id)[ruleObj]; }

bool Missions::isDaily(const Key& id) const
{
    return config(id)[finishType] == int(ConMissionBase::FINISH_TYPE_ONCE_EVERYDAY);
}

// --- The record

Value Missions::closedGate(const Key& cityKey, const Key& lordId) const
{
    // The first entry that still applies is given, those of "msgs" before those of "msgs1". One
    // without a masterId applies whoever rules the city.
    const Value gate = player_.tables.settings("canFightCity")[cityKey];
    if (isOnMainList()) return {};
    for (const char* list : {"msgs", "msgs1"})
        for (const Value entry : gate[list].items())
            if (entry["miss"].truthy() && !isComplete(keyOf(entry["miss"])) &&
                (!entry["masterId"].truthy() || keyOf(entry["masterId"]) == lordId))
                return entry;
    return {};
}

bool Missions::isComplete(const Key& id) const
{
    const MissionRecord held = record(id);
    if (!isDaily(id)) return held.hasEverEnded();
    // An end that lies before the latest start does not count, so a daily mission that is started
    // anew is open again.
    const std::int64_t start = held.started();
    return start && player_.isToday(start) && std::max(held.closed(), held.finished()) >= start;
}

bool Missions::isGuideComplete(const Key& id) const
{
    // Here the day of the end decides. A daily mission started before midnight and closed after it
    // is complete here, but not for isComplete.
    return isDaily(id) ? player_.isToday(closeTime(id)) || player_.isToday(finishTime(id)) : isComplete(id);
}

bool Missions::isSmallRewardTaken(const Key& id) const
{
    const Value taken = player_.main()["guideMiss"][id];
    return rt::toInt(taken["g"]) >= 1 && (!isDaily(id) || player_.isToday(rt::toInt64(taken["gLastTimeStamp"])));
}

Key Missions::cityKey(const Key& id) const
{
    // The city in the record goes before the one in the table.
    const Value key = record(id).city().orFalsy(config(id)[city]);
    return key.truthy() ? Key(rt::toText(key)) : Key();
}

int Missions::countIn(std::string_view group, bool (Missions::*counts)(const Key&) const) const
{
    int count = 0;
    // Goes through the records and not the table, so a mission without a record is not counted.
    for (const auto& [id, held] : records_.entries())
        count += config(id)[groupKey] == group && (this->*counts)(id);
    return count;
}

int Missions::timesChosen(const Key& id, const Value& partId, const Value& option) const
{
    return rt::toInt(record(id)[CHOICES][rt::toText(partId)][rt::toText(option)]);
}

// --- The terms

bool Missions::can(TermKind kind, const Key& id, std::int64_t moment, int depth) const
{
    const Value terms = rule(id);
    if (!terms.truthy()) return kind == TermKind::FINISH;
    bool hasTerm = false;
    for (const Key& key : termKeys(kind)) {
        const Value term = terms[key];
        if (!term.truthy()) break;
        // Any verdict other than YES refuses at once, and later terms are not asked.
        if (judge(player_, Term::ofOwnMission(term, id, moment, depth)) != YES) return false;
        hasTerm = true;
    }
    return hasTerm || kind == TermKind::FINISH || kind == TermKind::SHOW;
}

Verdict Missions::judgeTerm(const Key& id, const Key& termKey, std::int64_t moment) const
{
    const Value term = rule(id)[termKey];
    // A missing term is a NO here, while in can() it merely ends the list.
    return term.truthy() ? judge(player_, Term::ofOwnMission(term, id, moment)) : NO;
}

bool Missions::isDue(const Key& id) const
{
    // A complete mission is not due even if its start terms hold. A daily one can be due again the
    // next day, when it no longer counts as complete.
    return !isComplete(id) && can(isStarted(id) ? TermKind::CLOSE : TermKind::START, id);
}

bool Missions::isAnyDue(const MissionChecks& checks, const Key& group) const
{
    // Only missions with a home city are in this list, so one without a home is not asked, even if
    // it has a group.
    for (const auto& [id, home] : checks.defCityObj.entries())
        if ((!group || checks.gMissIdObj[id] == group.text()) && isDue(id)) return true;
    return false;
}

bool Missions::isChapterDone(const Value& chapter) const
{
    for (const Value row : chapter["missList"].items())
        for (const Value key : row["missKeys"].items())
            if (const Key id = rt::toText(key); !isComplete(id) && can(TermKind::SHOW, id)) return false;
    return true;
}

// --- The search through time

std::int64_t Missions::searchTime(const Key& id, const Search& search) const
{
    if (!isStarted(id)) return 0;
    return stepThrough(search.from ? search.from : player_.now, search,
                       [&](TermKind kind, std::int64_t moment) { return can(kind, id, moment); });
}

std::int64_t searchTime(const Standing& player, const Value& rule, const Missions::Search& search)
{
    if (!ruleHolds(player, rule, TermKind::START)) return 0;
    const std::int64_t time =
        stepThrough(search.from ? search.from : player.now, search,
                    [&](TermKind kind, std::int64_t moment) { return ruleHolds(player, rule, kind, moment); });
    // Cuts off the seconds of the minute. From 12:34:20 the end becomes 12:34:59 and the beginning
    // 12:34:01.
    const std::int64_t minute = time - player.calendar.secondOfDay(time) % Calendar::minute;
    if (search.direction == Missions::Search::END) return minute + Calendar::minute - 1;
    return search.direction == Missions::Search::BEGINNING ? minute + 1 : time;
}

// --- Which missions are looked after

MissionChecks::MissionChecks(const Tables& tables, int areaType)
{
    const Value cities = tables.table(citiesOf(areaType));
    const std::string withoutStart = ConMissionBase::needNotStartCityKey(tables.settings("mission"));
    for (const auto& [id, config] : tables.table("storyConfigMerge").entries()) {
        // This comes before the question of the area, so such keys are noted for both areas.
        if (!config.isRecord()) {
            illegalKeyObj.set(id, 1);
        } else if (areaTypeOf(config) != areaType) {
            continue;
        } else if (config["type"] == int(ConMissionBase::MTYPE_RED_PROMPT) || config[city] == withoutStart) {
            // These enter neither defCityObj nor a group, so isAnyDue passes them by.
            ndNtCheck.set(id, 1);
        } else {
            const Value home = config[city];
            if (home.truthy()) defCityObj.set(id, home);
            if (home.truthy() && !cities[home].truthy()) custCityKeyObj.set(rt::toText(home), 1);
            if (config[groupKey].truthy()) addToGroup(id, config);
        }
    }
}

void MissionChecks::addToGroup(const Key& id, const Value& config)
{
    const Key group = rt::toText(config[groupKey]);
    const int index = rt::toInt(config["groupIndex"]);
    gMissIdObj.set(id, group);
    gIndexObj.set(id, index);
    if (!gMissArrObj.has(group)) gMissArrObj.set(group, rt::array());
    const Value ids = gMissArrObj[group];
    int place = ids.size();
    // Looks for the place from the back and stops at an equal index, so missions with the same
    // index keep the order of the table. With 1 and 3 held, a 2 goes between them.
    while (place > 0 && gIndexObj[ids[place - 1]].number() > index)
        --place;
    ids.insert(place, id);
}

} // namespace game::rules
