/*
 * Reads rows of the configurations through the given sources, and turns single fields into levels,
 * keys and amounts that stay in range. An entry that is not a record does not pass as a row.
 */
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key basicPub{"basicPub"}, genCon{"genCon"}, propCon{"propCon"}, goodCon{"goodCon"};

// Beside its rows a table holds its version.
Value rowOrNull(const Value& entry) { return entry.isRecord() ? entry : nullptr; }

} // namespace

Value Tables::settings(const Key& feature) const { return table(basicPub)[feature]; }

Value Tables::general(const Key& genId) const { return rowOrNull(generals_ ? generals_(genId) : table(genCon)[genId]); }

Value Tables::item(const Key& propId) const { return rowOrNull(table(propCon)[propId]); }

Value Tables::good(const Key& goodId) const { return rowOrNull(table(goodCon)[goodId]); }

Value atLevel(const Value& list, int level)
{
    // Without the max an empty list would give clamp an upper end of -1, below its lower one.
    return list[std::clamp(level, 0, std::max(list.size() - 1, 0))].orElse(nullptr);
}

int reachedLevel(const Value& list, double value)
{
    int low = 0, high = list.size();
    // The answer stays from low up to, but not including, high. For the list 0, 100, 300 and the
    // value 150, low moves to 1, high to 2, and the result is 1.
    while (low < high - 1) {
        const int middle = (low + high) / 2;
        (rt::toNumber(list[middle]) <= value ? low : high) = middle;
    }
    return low;
}

Key keyOf(const Value& field)
{
    if (field.isText()) return field.text();
    return field.isNothing() ? Key() : Key(rt::toText(field));
}

int saturated(double amount)
{
    using Limits = std::numeric_limits<int>;
    // The clamp works on 64 bits, before the value is narrowed: 3000000000 becomes 2147483647.
    return int(std::clamp<std::int64_t>(rt::toInt64(amount), Limits::min(), Limits::max()));
}

} // namespace game::rules
