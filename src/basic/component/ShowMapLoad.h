// The sign that a map is being made ready, in the middle of the stage. There is one at a time.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

struct ShowMapLoad
{
    static constexpr auto NAME = "ShowMapLoad";

    static void show(rt::Sprite& parent);
    static void hide(); // harmless when it is not shown
    static bool isShown();
};

} // namespace game
