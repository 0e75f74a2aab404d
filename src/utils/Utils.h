// Calls that data describe, so that a button in a table can say what it does:
//
//     {callType: 1, clasType: 4, clas: "Shop", getKey: "instance", fun: "sell", args: ["tea", 2]}
//
//     callType  1 call the method `fun` with `args`, 2 read the attribute `attri`, 3 write `value` to it
//     clasType  whose: 1 the class `clas` itself, 2 a new object of it, 3 and 4 what its static method or attribute
//               `getKey` gives, 5 and 6 what the call or the reading described in `getCfg` gives
//
// Only what a class lists in its ClassInfo can be reached. A static attribute is a static method of that name, called
// with nothing to read it and with the new value to write it.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Utils
{
public:
    static inline const rt::Key NAME{"Utils"};

    // Null for whatever cannot be done. Calls among the arguments are done first, and their results take their places
    // in the description.
    static rt::Value executeCall(const rt::Value& cfg);
};

} // namespace game
