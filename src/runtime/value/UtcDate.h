// A moment in UTC as calendar fields. The game adds its server's offset itself; the machine's time zone is never asked.
#pragma once

#include "runtime/prelude.h"

namespace rt {

struct UtcDate
{
    std::int64_t ms = 0; // since 1970, negative before

    // Months are 0 to 11. Whatever is out of range carries over: month 12 is next January, day 0 the day before the
    // first.
    static UtcDate of(std::int64_t year, std::int64_t month, std::int64_t day = 1, std::int64_t hour = 0,
                      std::int64_t minute = 0, std::int64_t second = 0, std::int64_t ms = 0);

    int year() const;
    int month() const;
    int day() const;
    int weekday() const; // 0 is Sunday
    int hour() const;
    int minute() const;
    int second() const;
    int millisecond() const;

    auto operator<=>(const UtcDate&) const = default;
};

} // namespace rt
