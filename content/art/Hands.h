// Hands, about 110 long, drawn upright from a wrist at 0,26. They are left hands that show their palm, so their thumb
// lies on the left.
#pragma once

#include "content/art/Ink.h"

namespace content::art {

enum class Gesture
{
    rests,
    onHip,
    clenches,
    offers,
    points, // with two fingers, as with a sword
    blooms  // thumb and middle finger meet, as dancers hold them
};
void hand(Ink& ink, Gesture gesture, const Color& skin);

// A hand around a shaft that stands on the origin; its wrist lies on the right. With care: the first finger along it.
void grip(Ink& ink, const Color& skin, bool withCare);

} // namespace content::art
