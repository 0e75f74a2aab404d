// What the rules of one event read: its settings, and one player's record of it. Both may be missing.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

struct EventRecord
{
    EventRecord(const Standing& player, const rt::Key& event) : player(player), event(event) {}

    rt::Value settings() const { return player.tables.settings("atvList")[event]; }
    rt::Value record() const { return player.main().event(event); }

    // Of a time stamp in the record; false without it.
    bool isIn(Calendar::Period period, const rt::Key& stamp) const
    {
        return record()[stamp].truthy() && player.calendar.isSame(period, rt::toInt64(record()[stamp]), player.now);
    }
    bool isToday(const rt::Key& stamp) const { return isIn(Calendar::DAY, stamp); }
    int countOfToday(const rt::Key& count, const rt::Key& stamp) const
    {
        return isToday(stamp) ? rt::toInt(record()[count]) : 0;
    }

    const Standing player;
    const rt::Key event;
};

// Of the tiers in "atvRwd": the first whose number is above the value; nothing above all.
inline rt::Value tierAbove(const rt::Value& tiers, double value)
{
    for (const rt::Value tier : tiers.items())
        if (rt::toNumber(tier["num"]) > value) return tier;
    return {};
}

inline rt::Value tierFor(const rt::Value& tiers, double value) // the same, and above all the last
{
    return tierAbove(tiers, value).orElse(tiers[tiers.size() - 1]);
}

} // namespace game::rules
