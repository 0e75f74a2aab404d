// The deep update that server pushes and configuration changes go through, and its inverse.
#pragma once

#include "runtime/value/Value.h"

namespace rt {

// Changes the old tree in place and returns it. Records change member by member, and null erases one; arrays change
// place by place and take the new length, and null leaves what stands there. What has no like counterpart is replaced.
Value merge(const Value& old, const Value& change, bool* changed = nullptr);

// The change that leads from one tree to the other: changed members only, null for removed ones, arrays whole, with
// null for what a record inside them lost. For trees without null, merge(from, difference(from, to)) equals the second.
Value difference(const Value& from, const Value& to);

// What no merge can do: empties the places of the first tree's arrays that are empty in the second. Whether there was
// one.
bool emptyPlaces(const Value& from, const Value& to);

} // namespace rt
