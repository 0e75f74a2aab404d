// What stops the build: content that the client could not hold or would misread.
#pragma once

#include "runtime/value/Value.h"

namespace content {

void checkTable(std::string_view name, const rt::Value& table); // throws and names the place

// That whatever one table names stands in another, and that the client's stores take every record. Tables that are not
// there are not missed.
void checkTogether(const std::map<std::string, rt::Value>& tables);

} // namespace content
