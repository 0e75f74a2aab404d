// A root of a screen's 2D content, which tells whose it is.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class SecMainSprite final : public rt::Sprite
{
public:
    explicit SecMainSprite(const rt::Key& tag) : tag(tag) {}

    const rt::Key tag; // the name of the screen

    static inline rt::Key currentTag; // of the current screen, for widgets: they stand below the screens' manager
};

} // namespace game
