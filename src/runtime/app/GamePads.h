// Game pads: devices with buttons that report a value each. None is supported yet; the game then listens to keys and
// touches only.
#pragma once

namespace rt {

struct GamePads
{
    static constexpr bool areSupported() { return false; }
};

} // namespace rt
