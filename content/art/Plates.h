// What a player presses: plates for words, tokens for signs. Both are lacquer in a gold frame whose corners are joined
// like woodwork.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

struct Plate
{
    Color lacquer = palette::vermilion;
    double notch = 8;    // how far the corners step in
    bool isIdle = false; // cannot be pressed now: the gold has no shine
};
void plate(Canvas& canvas, const Box& box, const Plate& kind = {});

// A sign in brush strokes of gold, on a square. Strokes are separated by ";", each a smooth line through its points in
// a square of 24; "=" before one keeps its corners, "@" fills it, "o x,y r" is a ring.
//
//     "o 10,10 6; 15,15 21,21"    a lens
void sign(Canvas& canvas, const Box& box, std::string_view strokes, const Color& color = palette::lightGold);

} // namespace content::art
