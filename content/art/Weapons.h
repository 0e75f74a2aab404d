// What generals hold, in their portraits and as items.
#pragma once

#include "content/art/Ink.h"
#include "content/art/Looks.h"

namespace content::art {

struct Make
{
    int quality = 0;
    Color accent = palette::vermilion;
    double above = 60, below = 110; // how much of a shaft lies on either side of the hand
    double hangs = 20;              // the direction of its tassel, in degrees from the grip's
    bool isOld = false;             // of bronze, or of darkened feathers
};

// Upright, with the hand at the origin.
void held(Ink& ink, Held what, const Make& make);

} // namespace content::art
