// The axis along which something scrolls.
#pragma once

namespace game {

struct ScrollType
{
    static constexpr int VERTICAL = 1, HORIZONTAL = 2;
};

} // namespace game
