// The seven stars, and the generals who were born under them.
#pragma once

#include <string_view>

namespace content {

bool hasStar(std::string_view genId);

} // namespace content
