// The clock of the shared world at one moment, for client and server alike. A season has several periods, and each of
// them a phase of limited fights, one of free fights and one of rewards. Late in the season all fights are free.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "runtime/value/Value.h"

namespace game::rules {

class Season
{
public:
    enum State
    {
        FIGHT,
        NO_LIMIT_FIGHT,
        REWARD,
        OUT // over
    };

    // The general settings "pvp", and "pvpPeriodObj" under "basic" of the area.
    Season(const rt::Value& pvpSettings, const rt::Value& record, std::int64_t now, const Calendar& calendar = {});

    std::int64_t start() const { return start_; }                            // 0 while it is unknown
    std::int64_t end() const { return start_ + setting("seasonTotalTime"); } // its last second

    // --- From 0; -1 before the start and without one
    int periodIndex() const;
    int dayIndex() const; // within the period

    // --- From 1, as the player counts
    int periodNumber() const;
    int dayNumber() const; // within the period
    int seasonDayNumber() const;
    int daysToPrize() const;

    int periodsPassed() const; // whatever the start
    State state() const;
    State periodState() const; // by the place within the period alone

    // --- The hours of the day
    bool canDeclareWar() const;
    int secondsToDeclareWar() const; // below 0 once the hour has come
    bool canFight() const;

private:
    std::int64_t setting(const char* name) const;
    std::int64_t inPeriod() const { return period_ ? passed_ % period_ : 0; }
    bool isBetween(const char* first, const char* last) const;

    rt::Value settings_;
    std::int64_t start_, passed_, period_, secondOfDay_;
};

} // namespace game::rules
