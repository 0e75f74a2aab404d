// Plays an animation once, above everything, with its middle on a point of the stage.
//
//     handle_ = AniPlayer::playGlobe(AniPlayer::CLICKANYWHERE, x, y, scale, scale);
#pragma once

#include "runtime/value/Key.h"

namespace game {

class AniPlayer
{
public:
    static constexpr auto CLICKANYWHERE = "click_anywhere";

    using Handle = std::uint32_t; // never 0
    static Handle playGlobe(const rt::Key& kind, double x, double y, double scaleX = 1, double scaleY = 1);
    static void stop(Handle handle); // harmless when it is over
};

} // namespace game
