// Portraits of players: head and shoulders before the sun.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

void lord(Canvas& canvas); // on a square, and still whole in the circle within it

} // namespace content::art
