// The days, weeks, months and years of a server's time zone, for client and server alike. A time stamp is a whole
// number of seconds since 1970 in UTC; weeks begin on Monday.
#pragma once

#include "runtime/value/UtcDate.h"

namespace game::rules {

struct Calendar
{
    static constexpr std::int64_t minute = 60, hour = 3600, day = 86400;

    std::int64_t offset = 8 * hour; // east of UTC

    // --- Days and weeks by their numbers, which count from those of 1 January 1970
    std::int64_t dayOf(std::int64_t ts) const { return floorOf(ts + offset, day); }
    std::int64_t weekOf(std::int64_t ts) const { return floorOf(dayOf(ts) + firstWeekDay, 7); }
    std::int64_t startOfDay(std::int64_t ts) const { return dayOf(ts) * day - offset; }
    std::int64_t secondOfDay(std::int64_t ts) const { return ts - startOfDay(ts); }
    int weekDayIndex(std::int64_t ts) const { return int(dayOf(ts) + firstWeekDay - weekOf(ts) * 7); } // 0 is Monday
    bool isSameDay(std::int64_t one, std::int64_t other) const { return dayOf(one) == dayOf(other); }

    // Midnights and Mondays that lie between two stamps; below 0 when the first is the earlier one.
    int daysBetween(std::int64_t ts, std::int64_t past) const { return int(dayOf(ts) - dayOf(past)); }
    int weeksBetween(std::int64_t ts, std::int64_t past) const { return int(weekOf(ts) - weekOf(past)); }

    // --- Dates
    rt::UtcDate reading(std::int64_t ts) const { return {(ts + offset) * 1000}; } // its fields are the wall clock's
    int monthWeekIndex(std::int64_t ts) const; // Mondays from the first of the month to this day

    // --- Any period. The end of one is the start of the next.
    enum Period
    {
        DAY,
        WEEK,
        MONTH,
        YEAR,
        HOUR
    };
    std::int64_t startOf(Period period, std::int64_t ts, int later = 0) const;
    bool isSame(Period period, std::int64_t one, std::int64_t other) const
    {
        return startOf(period, one) == startOf(period, other);
    }
    std::int64_t boundary(std::string_view name, std::int64_t ts) const; // "dayS", "weekE" and so on; 0 for another

private:
    static constexpr int firstWeekDay = 3; // 1970 began on a Thursday
    static std::int64_t floorOf(std::int64_t number, std::int64_t unit) { return number / unit - (number % unit < 0); }
};

} // namespace game::rules
