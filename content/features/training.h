// The lists of skills with which a general is born.
#pragma once

#include "content/features/cast.h"
#include "runtime/value/Value.h"

namespace content {

rt::Value skillListsOf(const General& general); // one to four by his quality, each of six slots; "" is an empty one
std::vector<std::string_view> skillPoolOf(int kind, int slot); // what a general of that kind may have there

} // namespace content
