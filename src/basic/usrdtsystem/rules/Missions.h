// The missions of one area as one player finds them: what their records say, and whether their terms hold. The server
// starts and closes them by these answers, and the client asks it to when it gets the same.
#pragma once

#include "basic/usrdtsystem/rules/Terms.h"
#include "basic/usrdtsystem/rules/records/MissionRecord.h"

namespace game::rules {

struct MissionChecks;

class Missions
{
public:
    explicit Missions(const Standing& player) : Missions(player, player.main().missions()) {} // of his own world
    Missions(const Standing& player, rt::Value records);

    MissionRecord record(const rt::Key& id) const { return records_[id]; }
    rt::Value config(const rt::Key& id) const { return table_[id]; }
    rt::Value rule(const rt::Key& id) const;
    bool isDaily(const rt::Key& id) const;

    // --- The record. What is missing is 0.
    bool isStarted(const rt::Key& id) const { return record(id).isRunning(); }
    bool isComplete(const rt::Key& id) const;      // finished or closed; a daily one after a start of today
    bool isGuideComplete(const rt::Key& id) const; // the same, but a daily one whenever it was started
    bool isAborted(const rt::Key& id) const { return record(id).isAborted(); }
    bool isSmallRewardTaken(const rt::Key& id) const;
    std::int64_t startTime(const rt::Key& id) const { return record(id).started(); }
    std::int64_t finishTime(const rt::Key& id) const { return record(id).finished(); }
    std::int64_t closeTime(const rt::Key& id) const { return record(id).closed(); }
    int finishTimes(const rt::Key& id) const { return record(id).timesFinished(); }
    rt::Key cityKey(const rt::Key& id) const; // where it is now; none without any

    int runningIn(std::string_view group) const { return countIn(group, &Missions::isStarted); }
    int completeIn(std::string_view group) const { return countIn(group, &Missions::isComplete); }

    // How often the player chose an option in one part of the mission's story.
    static constexpr auto CHOICES = "slt";
    int timesChosen(const rt::Key& id, const rt::Value& partId, const rt::Value& option) const;

    // --- The terms, from "_0" up to the first gap. Without any, a mission shows and may be finished, but neither
    // starts nor closes; without a rule it does not show either.
    bool can(TermKind kind, const rt::Key& id, std::int64_t moment = 0, int depth = 0) const;
    Verdict judgeTerm(const rt::Key& id, const rt::Key& termKey, std::int64_t moment = 0) const;

    // Whether it is due to start or to close.
    bool isDue(const rt::Key& id) const;
    bool isAnyDue(const MissionChecks& checks, const rt::Key& group = {}) const;

    // Nothing that shows in the chapter is left to do.
    bool isChapterDone(const rt::Value& chapter) const;
    static constexpr auto FIRST = "xsyd0";
    bool isOnMainList() const { return isComplete(FIRST) || isStarted(FIRST); }
    // Some cities of his own world wait for a mission, unless the story of the first one has taken their gates' place.
    // Gives the entry {miss, masterId, msg, genId} that keeps this one closed while that general rules it, if any.
    rt::Value closedGate(const rt::Key& cityKey, const rt::Key& lordId) const;
    const char* chapterList() const { return isOnMainList() ? "list" : "list1"; } // in the table "chapterMiss"

    // --- When a started mission ends, or since when it could have been started; 0 unless it is started
    struct Search
    {
        enum
        {
            BEGINNING = -1, // the first second in which the start terms hold
            END = 1         // the last one before the close terms do
        };
        int direction = END;
        std::int64_t from = 0; // 0 is now
        bool isDaily = false;  // it begins with steps of an hour, not of a day
        bool isFinish = false; // the finish terms in place of the close terms
    };
    std::int64_t searchTime(const rt::Key& id, const Search& search) const;

private:
    int countIn(std::string_view group, bool (Missions::*counts)(const rt::Key&) const) const;

    const Standing& player_;
    rt::Value records_, table_;
};

// The same search for a rule by itself, to the edge of the minute; 0 unless its start terms hold now.
std::int64_t searchTime(const Standing& player, const rt::Value& rule, const Missions::Search& search);

// Those of one area that start and close by their terms, in the order of the table.
struct MissionChecks
{
    enum AreaType
    {
        PVE,
        PVP
    };
    MissionChecks(const Tables& tables, int areaType);

    rt::Value defCityObj = rt::record();     // id to its city
    rt::Value ndNtCheck = rt::record();      // id to 1: red points, and what needs no start
    rt::Value gMissIdObj = rt::record();     // id to its group
    rt::Value gIndexObj = rt::record();      // id to its place there
    rt::Value gMissArrObj = rt::record();    // group to its ids, by their places
    rt::Value custCityKeyObj = rt::record(); // key to 1: cities that are not on the map
    rt::Value illegalKeyObj = rt::record();  // key to 1: what the table holds beside missions

    static int areaTypeOf(const rt::Value& config) { return config["areaType"] == 1 ? PVP : PVE; }
    static const char* citiesOf(int areaType) { return areaType == PVP ? "pvpCityData" : "cityData"; }

private:
    void addToGroup(const rt::Key& id, const rt::Value& config);
};

} // namespace game::rules
