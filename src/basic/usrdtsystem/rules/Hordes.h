// The two events that are fought in the action levels, on foot and on horseback.
//
//     record: {dayNum, startTime, hasOpenFight, fightNum, oneMaxKill, lastMouthKill, prizeId, prizeTime}
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"
#include "basic/usrdtsystem/rules/Missions.h"

namespace game::rules {

struct Horde : EventRecord
{
    static constexpr auto ON_FOOT = "huangjinwushuang", ON_HORSE = "horsewushuang";
    static constexpr std::string_view MISSIDOVER = "_prize";
    static constexpr auto ANALYTICKEY = "hjws_totleKillNum"; // all kills on foot
    enum Action
    {
        RANK,
        START,
        OVER,
        PRIZE
    };

    Horde(const Standing& player, const rt::Key& event, const rt::Key& missId)
        : EventRecord(player, event),
          missId(missId)
    {}

    bool isOnHorse() const { return event.text() == ON_HORSE; }
    rt::Key MISSIONID() const { return isOnHorse() ? "hhws" : "hjws"; } // its counter has the present period's kills
    rt::Key missIdEx() const                                            // the mission in which the fighting is done
    {
        std::string id = missId.text();
        const auto at = id.find(MISSIDOVER);
        return at == id.npos ? id : id.erase(at, MISSIDOVER.size());
    }

    int fightTimes() const { return countOfToday("dayNum", "startTime"); }
    int maxFightTimes() const { return rt::toInt(settings()["maxDayTimes"]); }
    // Until a fight of today has a result, the next start begins it anew. So it is still left.
    bool hasOpenFight() const { return record()["hasOpenFight"].truthy() && isToday("startTime"); }
    int fightsLeft() const { return maxFightTimes() - fightTimes() + hasOpenFight(); }

    int fightNum() const { return rt::toInt(record()["fightNum"]); } // of all days, those that have a result
    rt::Value level() const                                          // of the open or the next fight: they take turns
    {
        const rt::Value levels = settings()["levels"];
        return levels[fightNum() % std::max(levels.size(), 1)];
    }

    std::int64_t totleMouthNum() const { return player.deeds().ofMission(MISSIONID()); }
    std::int64_t totleAllKill() const { return isOnHorse() ? totleMouthNum() : player.deeds().total(ANALYTICKEY); }
    int lastMouthKill() const { return rt::toInt(record()["lastMouthKill"]); }
    int oneMaxKill() const // a rider's is of the present run
    {
        const rt::Value started = record()["startTime"];
        const bool isOld =
            isOnHorse() && started.truthy() && rt::toInt64(started) < Missions(player).startTime(missIdEx());
        return isOld ? 0 : rt::toInt(record()["oneMaxKill"]);
    }

    // --- The prize. The settings list "prizes": [{killNum, rwdId}], the least first.
    bool isPrizeTime() const
    {
        return isOnHorse() ? missIdEx() != missId : settings()["prizeDay"] == player.calendar.weekDayIndex(player.now);
    }
    bool isMouthPrize() const { return record()["prizeId"].truthy(); }
    bool isGetPrizeToday() const { return isToday("prizeTime"); }
    int prizesReached(std::int64_t kills) const
    {
        int count = 0;
        for (const rt::Value prize : settings()["prizes"].items())
            count += kills >= rt::toInt64(prize["killNum"]);
        return count;
    }

    const rt::Key missId;
};

} // namespace game::rules
