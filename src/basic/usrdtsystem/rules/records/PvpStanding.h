// How a player stands in the shared world: "pvpData" and "pvpNewData" of his block 4.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class PvpStanding : public Record // the whole block
{
public:
    using Record::Record;

    enum State
    {
        NEVER_ENTERED,
        OUTSIDE,
        AT_WAR // he holds a city
    };
    int state() const { return rt::toInt(there()["pvpState"]); }
    bool isAtWar() const { return state() == AT_WAR; }
    std::int64_t atWarSince() const { return rt::toInt64(there()["pvpStateTS"]); }
    int cities() const { return rt::toInt(there()["cityNum"]); }
    int generals() const { return rt::toInt(there()["genNum"]); }
    void setForces(int cities, int generals) const
    {
        const rt::Value record = ensure(THERE);
        record.set("pvpState", int(cities ? AT_WAR : OUTSIDE));
        record.set("cityNum", cities);
        record.set("genNum", generals);
    }
    void setAtWarSince(std::int64_t ts) const { ensure(THERE).set("pvpStateTS", ts); }

    // --- His attacks: how many on the day of the last one, and when that was
    struct Count
    {
        int times;
        std::int64_t last;
    };
    Count attacks() const
    {
        const rt::Value count = there()["fightTimes"];
        return {rt::toInt(count["fightTimes"]), rt::toInt64(count["fightTimeTs"])};
    }
    Count attacksOnEmpty() const
    {
        return {rt::toInt(counts()["fightCityKNum"]), rt::toInt64(counts()["fightCityKTs"])};
    }
    std::int64_t lastAttackFromOutside() const { return rt::toInt64(counts()["fightPveToPvpTs"]); }
    void setAttacks(const Count& count) const
    {
        ensure(THERE).set("fightTimes", rt::record({{"fightTimes", count.times}, {"fightTimeTs", count.last}}));
    }
    void setAttacksOnEmpty(const Count& count) const
    {
        ensure(COUNTS).set("fightCityKNum", count.times);
        ensure(COUNTS).set("fightCityKTs", count.last);
    }
    void setLastAttackFromOutside(std::int64_t ts) const { ensure(COUNTS).set("fightPveToPvpTs", ts); }

    bool hasUnreadLog() const { return counts()[UNREAD].truthy(); } // the war log has news for him
    void setUnreadLog(bool isUnread) const { ensure(COUNTS).set(UNREAD, int(isUnread)); }

private:
    rt::Value there() const { return its()[THERE]; }
    rt::Value counts() const { return its()[COUNTS]; }
    static inline const rt::Key THERE{"pvpData"}, COUNTS{"pvpNewData"}, UNREAD{"unreadLog"};
};

} // namespace game::rules
