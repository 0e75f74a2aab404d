// What stops the build: content that the client could not hold or would misread.
#pragma once

#include "runtime/value/Value.h"

namespace content {

void checkTable(std::string_view name, const rt::Value& table); // throws and names the place

} // namespace content
