// How long the machine has slept since the first question, in milliseconds. App::now() leaves this time out, since
// nothing moved and nothing was due in it; but the clocks of others went on.
#pragma once

#include "runtime/prelude.h"

namespace rt {

class Slumber
{
public:
    static std::int64_t ms();
    static void add(std::int64_t ms) { added_ += ms; } // for tests: as if it had slept

private:
    static inline std::int64_t added_ = 0;
};

} // namespace rt
