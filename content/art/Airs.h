// Light and air over a painting, and what stands in many of them.
#pragma once

#include "content/art/Figure.h"
#include "content/art/Glow.h"
#include "content/art/Lettering.h"

namespace content::art {

void gleam(Canvas& canvas, Color color);                                   // a round light that fills the canvas
void halo(Canvas& canvas, Spot middle, double radius, const Color& color); // the same anywhere
void veil(Canvas& canvas, const Box& box, const Color& top, const Color& bottom);
void wisp(Canvas& canvas, Color color); // of cloud or smoke; it fills the canvas
void starfield(Canvas& canvas, const Box& box, int stars);
void paving(Canvas& canvas, const Box& box); // flagstones that run away from the eye

void tablet(Canvas& canvas, const Box& box, std::string_view text, double size); // of lacquer; upright if it is high

// His half body, as wide as the box, from its top down.
void putHalfBody(Canvas& canvas, const Sitter& sitter, const Box& box);

} // namespace content::art
