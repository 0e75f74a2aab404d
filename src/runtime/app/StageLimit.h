// How small a stage may be. A smaller window shows its whole picture, scaled down.
#pragma once

namespace rt {

struct StageLimit
{
    static inline int leastSide = 0; // the shorter one, in stage pixels; set before the window opens
};

} // namespace rt
