// A copy of a tree that shares nothing with it. A tree that holds itself cannot be copied so; ObjectUtils::deepCopy
// can.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Copyer
{
public:
    static rt::Value copy(const rt::Value& item) { return rt::deepCopy(item); }
};

} // namespace game
