/*
 * Applies a change to a tree in place, and works out the change between two trees. Merging
 * descends through Merger, where each member is either replaced or, if both sides are arrays or
 * both records, merged deeper; one flag gathers whether anything changed. Differences go down
 * through pairs of records and leave the rest to whole, which writes out everything that must
 * arrive. Nulls in arrays are passed over by the merge, so emptyPlaces handles them separately.
 */
#include "runtime/value/Merge.h"

#include "runtime/value/Convert.h"

namespace rt {

namespace {

bool isTree(const Value& value) { return value.isArray() || value.isRecord(); }

struct Merger
{
    bool changed = false;

    void record(const Value& old, const Value& change)
    {
        for (const auto& [key, value] : change.entries()) {
            if (value.isNothing()) {
                // Counts as a change without a look at whether the key was there.
                changed = true;
                old.erase(key);
            } else {
                member(old, key, value);
            }
        }
    }

    void array(const Value& old, const Value& change)
    {
        const int length = change.size();
        // Old [1, 2, 3] with the change [null, 5] becomes [1, 5]: the first place is skipped, the
        // second set, and the resize drops the third.
        for (int i = 0; i < length; ++i)
            if (const Value value = change[i]; !value.isNothing()) member(old, i, value);
        if (length == old.size()) return;
        changed = true;
        old.resize(length);
    }

    template <class Place>
    void member(const Value& container, const Place& place, const Value& value)
    {
        const Value old = container[place];
        if (!isTree(value) || !isTree(old) || old.isArray() != value.isArray()) {
            // Only the flag depends on the comparison; the new value is set even where both are
            // equal.
            if (!looseEquals(old, value)) changed = true;
            container.set(place, value);
        } else if (value.isArray()) {
            array(old, value);
        } else {
            record(old, value);
        }
    }
};

// The new array as it must arrive: merged place by place, a record in it would keep what it lost.
Value wholeArray(const Value& from, const Value& to);

// Unlike a difference, this keeps unchanged members: from {a: 1, b: 2} to {a: 1} gives {a: 1, b:
// null}.
Value whole(const Value& from, const Value& to)
{
    if (from.isArray() && to.isArray()) return wholeArray(from, to);
    if (!from.isRecord() || !to.isRecord()) return to;
    const Value change = record();
    for (const auto& [key, value] : to.entries())
        change.set(key, whole(from[key], value));
    for (const auto& [key, value] : from.entries())
        if (!to.has(key)) change.set(key, nullptr);
    return change;
}

Value wholeArray(const Value& from, const Value& to)
{
    const Value change = array();
    for (int i = 0; i < to.size(); ++i)
        change.push(whole(from[i], to[i]));
    return change;
}

} // namespace

Value merge(const Value& old, const Value& change, bool* changed)
{
    Merger merger;
    Value result = old;
    // Here the old tree stays untouched and the change itself is the result, so callers must go on
    // with what is returned.
    if (!old.truthy() || !change.truthy() || old.isArray() != change.isArray() || !isTree(old) || !isTree(change)) {
        merger.changed = true;
        result = change;
    } else if (old.isArray()) {
        merger.array(old, change);
    } else {
        merger.record(old, change);
    }
    if (changed) *changed = merger.changed;
    return result;
}

Value difference(const Value& from, const Value& to)
{
    if (!from.isRecord() || !to.isRecord()) return whole(from, to);
    const Value change = record();
    for (const auto& [key, value] : to.entries()) {
        const Value old = from[key];
        if (deepEquals(old, value)) continue;
        // From {a: 1, b: {c: 1, d: 2}} to {a: 1, b: {c: 3}} gives {b: {c: 3, d: null}}: a is equal
        // and left out, b is a record on both sides and goes deeper.
        change.set(key, old.isRecord() && value.isRecord() ? difference(old, value) : whole(old, value));
    }
    for (const auto& [key, value] : from.entries())
        if (!to.has(key)) change.set(key, nullptr);
    return change;
}

bool emptyPlaces(const Value& from, const Value& to)
{
    bool found = false;
    if (from.isRecord() && to.isRecord()) {
        // No short cut with || here: each member must be visited, since the call also empties
        // places.
        for (const auto& [key, value] : to.entries())
            found |= emptyPlaces(from[key], value);
    } else if (from.isArray() && to.isArray()) {
        // Only places that both arrays have are looked at; lengths are left alone.
        for (int i = 0; i < std::min(from.size(), to.size()); ++i) {
            const bool isEmptied = to[i].isNothing() && !from[i].isNothing();
            if (isEmptied) from.set(i, to[i]);
            found |= isEmptied || emptyPlaces(from[i], to[i]);
        }
    }
    return found;
}

} // namespace rt
