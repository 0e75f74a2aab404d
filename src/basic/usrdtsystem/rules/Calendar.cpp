/*
 * Finds where a day, week, month, year or hour begins in the server's time zone. Years and months
 * go through reading(), whose fields are local time, so the offset is taken off again; the others
 * are plain arithmetic on seconds.
 */
#include "basic/usrdtsystem/rules/Calendar.h"

namespace game::rules {

namespace {

using enum Calendar::Period;

constexpr struct
{
    std::string_view name;
    Calendar::Period period;
    int later;
} boundaries[] = {
    {"yearS", YEAR, 0}, {"yearE", YEAR, 1}, {"monthS", MONTH, 0}, {"monthE", MONTH, 1},
    {"weekS", WEEK, 0}, {"weekE", WEEK, 1}, {"dayS", DAY, 0},     {"dayE", DAY, 1},
};

} // namespace

// Adding 7 keeps the dividend above 0. If the 1st is a Wednesday, it gives (0 - 2 + 7) / 7 = 0,
// and Monday the 6th gives (5 - 0 + 7) / 7 = 1.
int Calendar::monthWeekIndex(std::int64_t ts) const { return (reading(ts).day() - 1 - weekDayIndex(ts) + 7) / 7; }

std::int64_t Calendar::startOf(Period period, std::int64_t ts, int later) const
{
    const rt::UtcDate date = reading(ts);
    switch (period) {
    case YEAR: return rt::UtcDate::of(date.year() + later, 0).ms / 1000 - offset;
    case MONTH: return rt::UtcDate::of(date.year(), date.month() + later).ms / 1000 - offset;
    case WEEK: return startOfDay(ts) + (7 * later - weekDayIndex(ts)) * day;
    case DAY: return startOfDay(ts) + later * day;
    // Taken from the local second of the day, so that hours also begin rightly where the offset is
    // not a whole number of hours.
    case HOUR: return ts - secondOfDay(ts) % hour + later * hour;
    }
    return ts;
}

std::int64_t Calendar::boundary(std::string_view name, std::int64_t ts) const
{
    for (const auto& known : boundaries)
        if (known.name == name) return startOf(known.period, ts, known.later);
    return 0;
}

} // namespace game::rules
