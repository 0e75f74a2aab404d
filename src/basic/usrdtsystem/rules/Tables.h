// The configurations as the pure rules read them. The rules are functions over records, these tables and a time, so the
// client, the local server and the content arrive at the same numbers:
//
//     rules::fightPower(clientTables(), general, generalsOfHisOwner, now);
//     rules::fightPower(content.tables(), general, player.generals(), now);
#pragma once

#include "runtime/value/Convert.h"

namespace game::rules {

class Tables
{
public:
    using Source = std::function<rt::Value(const rt::Key& name)>;

    // The rows of generals have a source of their own where "genCon" does not stay in memory.
    explicit Tables(Source tables, Source generals = {}) : tables_(std::move(tables)), generals_(std::move(generals)) {}

    // All give nothing for what is not there.
    rt::Value table(const rt::Key& name) const { return tables_(name); }
    rt::Value settings(const rt::Key& feature) const; // of "basicPub"
    rt::Value general(const rt::Key& genId) const;
    rt::Value item(const rt::Key& propId) const;
    rt::Value good(const rt::Key& goodId) const;

private:
    Source tables_, generals_;
};

// The clamped place of a level in a list by level: below 0 the first, past the end the last. Null for an empty list.
rt::Value atLevel(const rt::Value& list, int level);

// The last place of a rising list whose number is not above the value; 0 when all are.
int reachedLevel(const rt::Value& list, double value);

// A field as an id or as a text: none and "" when it is missing.
rt::Key keyOf(const rt::Value& field);
inline std::string textOrEmpty(const rt::Value& field) { return field.isNothing() ? "" : rt::toText(field); }

// Both ends belong to the range, and -1 leaves one open.
constexpr bool isWithin(int value, int lowest, int highest)
{
    return (lowest == -1 || value >= lowest) && (highest == -1 || value <= highest);
}

// Cut, and held at the ends of 32 bits: an amount that wrapped would turn a high price into a low one.
int saturated(double amount);

} // namespace game::rules
