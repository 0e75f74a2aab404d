// How a player's deeds are counted in his main block, by client and server alike: for good, for the day, and for
// missions that count from some moment on. Daily counters begin anew when they are first touched after midnight.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

class Deeds
{
public:
    enum Span
    {
        FOR_GOOD,
        FOR_THE_DAY,
        FOR_BOTH
    };
    using Noted = void (*)(const rt::Value& value, std::span<const rt::Key> path); // hears of what is written

    Deeds(rt::Value block9, const Tables& tables, Calendar calendar, std::int64_t now, Noted noted = nullptr)
        : block_(std::move(block9)),
          tables_(tables),
          calendar_(calendar),
          now_(now),
          noted_(noted)
    {}

    // The table "analyticsType" may decide on the span, whatever the caller says.
    void count(const rt::Key& key, std::int64_t more = 1, int span = FOR_GOOD) const;
    // Spending such an item is a deed too: its id and "Cost".
    static bool isCurrency(std::string_view propId) { return propId == "prop1000" || propId == "prop1001"; }

    std::int64_t total(const rt::Key& key) const;
    void setTotal(const rt::Key& key, std::int64_t count) const;
    std::int64_t today(const rt::Key& key) const;
    void setToday(const rt::Key& key, std::int64_t count) const;

    // --- Missions with a rule in the table "IMSCfg". Each counts one key, as long as its terms hold, and begins anew
    // after its period: from a fixed value, or from the counter behind it.
    std::int64_t ofMission(const rt::Key& id) const;
    void countForMissions(const rt::Key& key, std::int64_t more) const;
    bool hasRule(const rt::Key& id) const { return rule(id).isRecord(); }
    bool isCounting(const rt::Key& id) const;
    void begin(const rt::Key& id) const; // from its start value
    void renewValue(const rt::Key& id) const;
    void renewBounds(const rt::Key& id) const;
    bool isWithinBounds(const rt::Key& id) const;
    void clearIfDone(const rt::Key& id) const;

    bool isInPresentPeriod(std::int64_t ts, std::string_view period) const;

private:
    rt::Value rule(const rt::Key& id) const { return tables_.table("IMSCfg")[id]; }
    void write(const rt::Value& value, std::initializer_list<rt::Key> path) const;
    void checkDay() const;
    bool hasLapsed(const rt::Key& id) const;
    void restart(const rt::Key& id) const;
    std::int64_t startValue(const rt::Key& id) const;
    std::int64_t boundOf(const rt::Key& id, const rt::Value& term) const;

    rt::Value block_;
    const Tables& tables_;
    Calendar calendar_;
    std::int64_t now_;
    Noted noted_;
};

} // namespace game::rules
