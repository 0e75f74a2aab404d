// What travels with the use of an item beside its key and count.
#pragma once

#include "runtime/common.h"

namespace game {

struct CustPropUsing
{
    static rt::Value getExtPmObj(const rt::Key& /*propId*/) { return nullptr; } // no item asks for more
};

} // namespace game
