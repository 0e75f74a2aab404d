// The Chinese calendar: months begin with the new moon, and a leap month keeps the years in step with the sun.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct LunarDate
{
    int year = 0;  // that of the Gregorian year in which it began
    int month = 0; // 1 to 12; a leap month is the one that it follows, negative
    int day = 0;   // 1 to 30

    bool operator==(const LunarDate&) const = default;
};

struct CalendarUtils
{
    // The day that it is in China, wherever the server stands. From 1900 to 2100; all 0 outside.
    static LunarDate GetYLDate(std::int64_t timeStamp);
};

} // namespace game
