// Copying and merging whole trees.
#pragma once

#include "runtime/value/Amf3.h"
#include "runtime/value/Merge.h"

namespace game {

class ObjectUtils
{
public:
    static rt::Value deepCopy(const rt::Value& value) { return rt::amf3::copy(value); }

    // Into what is there: records and arrays member by member, everything else in place of the old value.
    static void copyTo(const rt::Value& sObj, const rt::Value& gObj);

    // rt::merge. Afterwards the flag says whether it changed anything, until the next call.
    static rt::Value update(const rt::Value& oldData, const rt::Value& updateData)
    {
        return rt::merge(oldData, updateData, &changed);
    }
    static inline bool changed = false;
};

} // namespace game
