/*
 * Places a moment in a season by the seconds that have passed since its start. Their remainder
 * within a period gives the day and the phase, and the hours of the day then decide whether war
 * may be declared or fought. Apart from the length of a period, the limits are read from the
 * settings when a question is asked.
 */
#include "basic/usrdtsystem/rules/Season.h"

#include "runtime/value/Convert.h"

namespace game::rules {

namespace {

// A unit counts as soon as it is under way: exactly one gives 1, a second more gives 2, and 0
// stays 0.
int begun(std::int64_t seconds, std::int64_t unit)
{
    return unit ? rt::toInt(std::ceil(double(seconds) / double(unit))) : 0;
}

} // namespace

// settings_ has to stay the first member, since setting() already reads it for period_.
Season::Season(const rt::Value& pvpSettings, const rt::Value& record, std::int64_t now, const Calendar& calendar)
    : settings_(pvpSettings["season"]),
      start_(rt::toInt64(record["periodStartTs"])),
      passed_(now - start_),
      period_(std::max<std::int64_t>(setting("seasonMomentTime"), 0)),
      secondOfDay_(calendar.secondOfDay(now))
{}

int Season::periodIndex() const { return start_ && passed_ >= 0 ? periodsPassed() : -1; }
int Season::dayIndex() const { return periodIndex() < 0 ? -1 : int(inPeriod() / Calendar::day); }

int Season::periodNumber() const { return begun(passed_, period_); }
int Season::dayNumber() const { return begun(inPeriod(), Calendar::day); }
int Season::seasonDayNumber() const { return begun(passed_, Calendar::day); }
// On the fifth day of a seven-day period this gives 2, and on the last day 0.
int Season::daysToPrize() const { return begun(period_, Calendar::day) - dayNumber(); }

int Season::periodsPassed() const { return period_ ? int(passed_ / period_) : -1; }

Season::State Season::state() const
{
    if (!period_ || passed_ > setting("seasonTotalTime")) return OUT;
    const bool isLate = passed_ > setting("seasonMeleeWarTime");
    // Late in the season this overrides the limited phase; past momentBanWarTime periodState
    // decides again.
    return isLate && inPeriod() <= setting("momentBanWarTime") ? NO_LIMIT_FIGHT : periodState();
}

Season::State Season::periodState() const
{
    if (!period_) return OUT;
    if (inPeriod() <= setting("momentMeleeWarTime")) return FIGHT;
    return inPeriod() <= setting("momentBanWarTime") ? NO_LIMIT_FIGHT : REWARD;
}

bool Season::canDeclareWar() const
{
    return state() != REWARD && isBetween("declaredWarStartTime", "declaredWarEndTime");
}

int Season::secondsToDeclareWar() const { return int(setting("declaredWarStartTime") - secondOfDay_); }

bool Season::canFight() const
{
    const State now = state();
    if (now == NO_LIMIT_FIGHT) return isBetween("meleeWarStartTime", "meleeWarEndTime");
    return now == FIGHT && isBetween("warStartTime", "warEndTime");
}

std::int64_t Season::setting(const char* name) const { return rt::toInt64(settings_[name]); }

bool Season::isBetween(const char* first, const char* last) const
{
    // Both ends belong to the window.
    return secondOfDay_ >= setting(first) && secondOfDay_ <= setting(last);
}

} // namespace game::rules
