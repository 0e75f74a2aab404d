// Standard JSON.
#pragma once

#include "runtime/value/Value.h"

namespace rt::json {

constexpr int maxDepth = 512;

// Errors name the position and the kind of fault, never the text: it may hold names and tokens.
Value parse(std::string_view text);

// Compact. Undefined, handlers, objects and bytes are left out of records and null in arrays.
std::string write(const Value& value);
void appendText(std::string& json, std::string_view text); // quoted and escaped

} // namespace rt::json
