// Small sums that several screens share.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Bytes.h"

namespace game {

class MathUtils
{
public:
    static constexpr bool IsInArea(int px, int py, int x, int y, int w, int h) // edges included
    {
        return px >= x && py >= y && std::int64_t(px) - x <= w && std::int64_t(py) - y <= h;
    }

    static constexpr int log2(int value) // 0 for everything that is no power of two
    {
        return value > 0 && std::has_single_bit(unsigned(value)) ? std::countr_zero(unsigned(value)) : 0;
    }

    static std::optional<rt::Point> getPngSize(rt::ByteView bytes); // from the header alone
};

} // namespace game
