// Small numbers as keys, without making their text each time.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct ConIndexKey
{
    static rt::Key getIndexKey(int index); // "9"
    static rt::Key getDataKey(int index);  // "data9"
};

} // namespace game
