/*
 * Counts, finds, adds and removes the items of a bag. change() asks stackingOf() how an id is
 * heaped and hands over to changeTime(), add() or remove(), while changeAt() alters one record by
 * its key. New records come from insert(), which takes a free key from newKey(). Where `changed`
 * is a record, the same change goes there too, so writing to `items` past these methods would
 * leave the two out of step. The methods are const because they alter the records behind the
 * members, not the members themselves.
 */
#include "basic/usrdtsystem/rules/Bag.h"

#include "basic/usrdtsystem/rules/Equipment.h"
#include "runtime/value/Random.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// newKey() picks among p0 to p99999, so insert() fails once all of these are taken.
constexpr int keyCount = 100'000;
constexpr std::string_view alwaysByTime[] = {"prop1033", "prop1034", "prop1035", "prop1036"};

const Key idKey{"id"}, numKey{"num"}, dataKey{"data"}, lvKey{"lv"}, totalCost{"totalCost"};
const Key startTimeStamp{"startTimeStamp"}, endTimeStamp{"endTimeStamp"};

// A missing level is compared as 0, but any other field that is wanted and not held fails the
// match. Without wanted fields everything matches.
bool hasAllOf(const Value& data, const Value& extras)
{
    for (const auto& [field, wanted] : extras.entries()) {
        const Value held = field == lvKey ? data[field].orElse(0) : data[field];
        if (held.isNothing() || !rt::looseEquals(held, wanted)) return false;
    }
    return true;
}

} // namespace

// The end second itself is still valid, and an item without an end does not run out.
bool hasRunOut(const Value& item, std::int64_t now)
{
    const Value end = item[dataKey][endTimeStamp];
    return end.truthy() && now > rt::toInt64(end);
}

bool isItemLegal(const Tables& tables, const Value& item, std::int64_t now)
{
    return !tables.item(keyOf(item[idKey])).isNothing() && !hasRunOut(item, now);
}

bool isTooEarly(const Value& item, std::int64_t now) { return now < rt::toInt64(item[dataKey][startTimeStamp]); }

// The first check that fails gives the answer, so an item that is both unusable and too early is
// reported as unusable. A num below 1 gets the same answer as one above what is held.
UseState useState(const Tables& tables, const Value& item, int num, std::int64_t now)
{
    if (item.isNothing()) return USE_RST_NOT_EXIST;
    if (!isItemLegal(tables, item, now)) return USE_RST_DATA_INLEGAL;
    if (!tables.item(keyOf(item[idKey]))["canuse"].truthy()) return USE_RST_CANT_USE;
    if (isTooEarly(item, now)) return USE_RST_TOO_EARLY;
    return num < 1 || num > rt::toInt(item[numKey]) ? USE_RST_NUM_NOT_ENOUGH : USE_RST_LEGAL;
}

bool isSameExtras(const Value& one, const Value& other)
{
    if (one.isNothing() || other.isNothing()) return one.isNothing() && other.isNothing();
    // Extras with a totalCost equal nothing, not even themselves. So add() opens a new record for
    // them each time, and remove() passes them by; only changeAt() reaches them by key.
    if (one[totalCost].truthy() || other[totalCost].truthy()) return false;
    return rt::toInt(one[lvKey]) == rt::toInt(other[lvKey]) &&
           rt::looseEquals(one[startTimeStamp], other[startTimeStamp]) &&
           rt::looseEquals(one[endTimeStamp], other[endTimeStamp]);
}

bool isItemEqual(const Value& item, const Key& id, const Value& extras)
{
    return item[idKey] == id.text() && isSameExtras(item[dataKey], extras);
}

Stacking stackingOf(const Tables& tables, const Key& id)
{
    const Value row = tables.item(id);
    // Equipment is settled first, so neither the list above nor a stackType of 1 can make it stack
    // by time.
    if (isEquipment(row)) return Stacking::never;
    const bool isByTime = std::ranges::count(alwaysByTime, id.text()) || rt::toInt(row["stackType"]) == 1;
    return isByTime ? Stacking::byTime : Stacking::byCount;
}

// --- Finding

int Bag::count(const Key& id, const Value& extras) const
{
    if (tables.item(id).isNothing()) return 0;
    // The sum is a double because several heaps together can pass the range of int.
    double sum = 0;
    for (const auto& [key, item] : items.entries())
        if (item[idKey] == id.text() && !hasRunOut(item, now) && hasAllOf(item[dataKey], extras))
            sum += rt::toInt(item[numKey]);
    return saturated(sum);
}

Key Bag::firstKey(const Key& id) const
{
    for (const auto& [key, item] : items.entries())
        if (item[idKey] == id.text() && isItemLegal(tables, item, now)) return key;
    return {};
}

Key Bag::equalKey(const Key& id, const Value& extras) const
{
    for (const auto& [key, item] : items.entries())
        if (isItemEqual(item, id, extras)) return key;
    return {};
}

// From a number drawn at random on to the next free one.
Key Bag::newKey() const
{
    // If 99999 is drawn and taken, p0 is tried next. After one full round the empty key tells that
    // nothing is free.
    const int first = rt::randomIndex(keyCount);
    for (int i = 0; i < keyCount; ++i)
        if (Key key("p" + std::to_string((first + i) % keyCount)); !items.has(key)) return key;
    return {};
}

// --- Changing

int Bag::change(const Key& id, int offset, const Value& extras) const
{
    if (offset == 0) return 0;
    if (stackingOf(tables, id) == Stacking::byTime) return changeTime(id, offset);
    // The offset is negated as a double, because the lowest int has no positive counterpart in its
    // own type.
    return offset > 0 ? add(id, offset, extras) : -remove(id, saturated(-double(offset)), extras);
}

int Bag::changeAt(const Key& key, int offset) const
{
    const Value item = items[key];
    if (offset == 0 || !item.isRecord()) return 0;
    // What comes back is the change that took effect: with 3 held, an offset of -5 erases the
    // record and gives -3.
    const int old = rt::toInt(item[numKey]), num = saturated(double(old) + offset);
    if (num <= 0) {
        erase(key);
        return -old;
    }
    item.set(numKey, num);
    if (changed.isRecord()) changed.ensure(key).set(numKey, num);
    return num - old;
}

// Units become seconds: with a stackingTime of 3600, an offset of 2 moves the end by 7200. A
// record that has run out is not prolonged, since firstKey() skips it; a new one starts from now
// instead. With no valid record, a negative offset changes nothing and gives 0.
int Bag::changeTime(const Key& id, int offset) const
{
    const std::int64_t span = std::int64_t(rt::toInt(tables.item(id)["stackingTime"])) * offset;
    const Key key = firstKey(id);
    if (!key) return offset > 0 && insert(id, 1, rt::record({{endTimeStamp, now + span}})) ? offset : 0;

    const Value data = items[key].ensure(dataKey);
    const std::int64_t end = rt::toInt64(data[endTimeStamp].orFalsy(now)) + span;
    data.set(endTimeStamp, end);
    // An end equal to now is kept, in line with hasRunOut(). The full offset is returned even if
    // less time than that was left.
    if (now > end)
        erase(key);
    else if (changed.isRecord())
        changed.ensure(key, dataKey).set(endTimeStamp, end);
    return offset;
}

int Bag::add(const Key& id, int amount, const Value& extras) const
{
    // Each piece takes a key of its own, so a bag that fills up midway gives back fewer than asked
    // for.
    if (stackingOf(tables, id) == Stacking::never) {
        int added = 0;
        while (added < amount && insert(id, 1, extras))
            ++added;
        return added;
    }
    if (const Key key = equalKey(id, extras)) return changeAt(key, amount);
    return insert(id, amount, extras) ? amount : 0;
}

int Bag::remove(const Key& id, int amount, const Value& extras) const
{
    int left = amount;
    // Several records may be equal, so the rest is carried on: taking 5 from heaps of 3 and 4
    // brings `left` from 5 to 2 to 0 and leaves 2 in the second heap.
    for (const auto& [key, item] : items.entries())
        if (left > 0 && isItemEqual(item, id, extras)) left += changeAt(key, -left);
    return amount - left;
}

bool Bag::insert(const Key& id, int num, const Value& extras) const
{
    const Key key = newKey();
    if (!key) return false;
    const Value item = rt::record({{idKey, id}, {numKey, num}});
    // Copied, so that the new record does not share its data with the caller's extras or with the
    // other records add() makes from them.
    if (!extras.isNothing()) item.set(dataKey, rt::deepCopy(extras));
    items.set(key, item);
    if (changed.isRecord()) changed.set(key, rt::deepCopy(item));
    return true;
}

void Bag::erase(const Key& key) const
{
    items.erase(key);
    if (changed.isRecord()) changed.erase(key);
}

int changePieces(const Value& pieces, const Key& genId, int offset)
{
    // Pieces cannot go below 0: with 3 held, an offset of -5 gives -3.
    const int old = rt::toInt(pieces[genId]), num = std::max(0, saturated(double(old) + offset));
    pieces.set(genId, num ? Value(num) : Value());
    return num - old;
}

} // namespace game::rules
