// What texts, arrays, records, numbers and functions can do in scripts. Positions in texts count UTF-16 units.
#pragma once

#include "script/Slots.h"

namespace game::script {

using Builtin = rt::Value (*)(const rt::Value& self, Values arguments);

// Calls a method that values of this kind have; false when they have none of this name.
bool callBuiltin(const rt::Value& self, const rt::Key& name, Values arguments, rt::Value& result);

} // namespace game::script
