// Calls a function that was kept together with its arguments.
#pragma once

#include "runtime/value/ClassInfo.h"

namespace game::world {

struct CallFunction
{
    static rt::Value CallWithMultiParamaters(const rt::Function& function, const rt::Arguments& arguments = {})
    {
        return function ? function(arguments) : rt::Value();
    }
};

} // namespace game::world
