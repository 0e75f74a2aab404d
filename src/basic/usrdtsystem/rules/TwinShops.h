// The two daily shops that share one window: six closed boxes, and six pieces of generals.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "runtime/value/Convert.h"

namespace game::rules::twins {

inline constexpr auto EVENT = "tgzgsjjt";
inline constexpr int rows = 6;

enum Act
{
    HOST,
    STATE,
    BUY
};

struct Shop
{
    const char *type, *counts; // its entry in settings and record, and where that counts the purchases
    int limit;                 // of each good in a day

    int bought(const rt::Value& record, int index) const { return rt::toInt(record[counts][index]); }
    bool isSoldOut(const rt::Value& record, int index, const Calendar& calendar, std::int64_t now) const
    {
        return calendar.isSameDay(rt::toInt64(record["time"]), now) && bought(record, index) >= limit;
    }
};
inline constexpr Shop boxes{"tgzg", "buyTimeArr", 1}, pieces{"sjjt", "buyTimesArr", 5};

inline const Shop* shopOfHost(std::string_view genId) // none for any other general
{
    return genId == "g1080" || genId == "g1122" ? &boxes : genId == "g1373" ? &pieces : nullptr;
}

} // namespace game::rules::twins
