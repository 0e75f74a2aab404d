// Colours times factors plus offsets; the offsets count in 255ths.
#pragma once

#include "runtime/prelude.h"

namespace rt::scene {

struct ColorTransform
{
    std::array<double, 4> factors{1, 1, 1, 1}, offsets{0, 0, 0, 0}; // red, green, blue, alpha
    bool operator==(const ColorTransform&) const = default;
};

} // namespace rt::scene
