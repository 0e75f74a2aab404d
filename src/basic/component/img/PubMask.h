// The shapes in which icons are cut. One picture of each serves all of them.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class PubMask
{
public:
    enum Shape
    {
        square,
        circle,
        downCircle, // round below only
        diamond
    };
    // Shows the content only within the shape, which fills this size from the content's origin.
    static void put(rt::Sprite& content, Shape shape, double width, double height);
};

} // namespace game
