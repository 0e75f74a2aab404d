// What stands at the end of a row of keys. An absent key ends the row.
#pragma once

#include "runtime/value/Value.h"

namespace game {

// Null when something on the way is missing or a key is ""; a value on the way that is false, 0 or "" is the answer.
rt::Value valueAt(const rt::Value& root, std::span<const rt::Key> path);

// Makes a record wherever there is nothing truthy on the way. The value "dltKey" deletes the last key.
void setValueAt(const rt::Value& root, const rt::Value& value, std::span<const rt::Key> path);

} // namespace game
