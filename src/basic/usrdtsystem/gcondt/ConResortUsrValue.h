// Large amounts in short, for counters and icons.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct ConResortUsrValue
{
    // In full below 100,000; then "12.3万" and "1.2亿". Cut, so that it never shows more than there is.
    static std::string getSortedNumTxt(std::int64_t number);
};

} // namespace game
