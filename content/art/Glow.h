// Light in pictures: gradients, halos, rays, and titles that shine.
#pragma once

#include "content/art/Lettering.h"

namespace content::art {

// Becomes the paint for the present path: from left to right, or else downwards.
void gradient(Canvas& canvas, const Box& box, std::initializer_list<std::pair<double, Color>> stops,
              bool across = true);

void halo(Canvas& canvas, const Box& box, const Color& color); // an oval that fades towards the box
void rays(Canvas& canvas, const Color& color);                 // from the middle, all round

// Pale characters within gold within ink, to be read on any picture.
void gildedLetters(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters,
                   const Color& fill = palette::paper);

} // namespace content::art
