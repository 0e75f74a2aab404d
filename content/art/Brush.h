// The ink brush: strokes that swell, thin out and run dry.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

using Line = std::vector<Spot>;

Line curve(const Line& through, int steps = 12); // a smooth line through the points

struct Brush
{
    double width = 3;
    Color color = palette::ink;
    double dry = 0.25;   // how much of the stroke's end lacks ink, 0 to 1
    double swell = 0.35; // where along the stroke it is widest
    double tip = 0.15;   // width at both ends, as a share
    double shake = 0.5;  // how much the hand trembles, in pixels
};
void stroke(Canvas& canvas, const Line& line, const Brush& brush);

// Only the line, for many small ones: widest in the middle, without bristles.
void flick(Canvas& canvas, Spot from, Spot to, double width, const Color& color, double bend = 0);

} // namespace content::art
