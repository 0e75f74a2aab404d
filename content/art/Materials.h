// Paper and lacquer: the two grounds of everything.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

struct Paper
{
    double age = 0.35; // 0 fresh, 1 old
    double stains = 1;
    int tile = 0; // above 0: repeats without a seam every so many pixels
};
void paper(Canvas& canvas, const Box& box, const Paper& kind = {});

// The clip cuts both. Clouds are the faint pattern; 0 leaves them out.
struct Lacquer
{
    double depth = 0.5; // 0 light, 1 dark
    double clouds = 0.07;
    double size = 64; // of one cloud; a ground of whole multiples of it has no seam
    double sheen = 1; // light from the upper left
};
void lacquer(Canvas& canvas, const Box& box, const Lacquer& kind = {});

// A curled cloud as a line drawing, to stroke or fill by the caller.
void cloudPath(Canvas& canvas, Spot middle, double size);

} // namespace content::art
