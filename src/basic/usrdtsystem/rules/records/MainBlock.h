// A player's main block, "9" of his own area: what he is worth, his missions, counters and privileges, and what each
// event keeps of him.
#pragma once

#include "basic/usrdtsystem/rules/records/MissionRecord.h"

namespace game::rules {

// Wealth.h tells how much fits in, and what his VIP points are worth.
class Purse : public Record
{
public:
    using Record::Record;

    int gameMoney() const { return number("gameMoney"); }
    int food() const { return number("food"); }
    int vipPoints() const { return number("vipIntegral"); }

    // --- Gold has an ordinary and a recharged part, and the recharged one pays first.
    int gold() const { return saturated(double(number(ORDINARY)) + number(RECHARGED)); }
    bool spendGold(int amount) const // false, and nothing changes, when he has less
    {
        if (amount > gold()) return false;
        const int held = number(RECHARGED), first = std::min(held, amount);
        if (first) set(RECHARGED, held - first);
        if (first < amount) set(ORDINARY, number(ORDINARY) - (amount - first));
        return true;
    }

private:
    static inline const rt::Key ORDINARY{"userMoney"}, RECHARGED{"userMoneyReal"};
};

class MainBlock : public Purse
{
public:
    using Purse::Purse;

    // --- The missions of his own world by id; rules/Missions.h tells what follows from their records
    rt::Value missions() const { return its()[MISSIONS]; }
    MissionRecord mission(const rt::Key& id) const { return missions()[id]; }
    bool runs(const rt::Key& id) const { return mission(id).isRunning(); }
    MissionRecord ensureMission(const rt::Key& id) const { return ensure(MISSIONS, id); }

    rt::Value event(const rt::Key& name) const { return its()[EVENTS][name]; }
    rt::Value ensureEvent(const rt::Key& name) const { return ensure(EVENTS, name); }

    rt::Value privilege(const rt::Key& name) const { return its()["privilege"][name]; }
    rt::Value guildId() const { return its()["gang"]["id"]; }
    rt::Key king() const { return keyOf(its()["masterGen"]["genKey"]); } // the general whom he has made himself

private:
    static inline const rt::Key MISSIONS{"mission"}, EVENTS{"atvList"};
};

} // namespace game::rules
