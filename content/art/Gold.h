// Gold: thin double lines with corners cut like joinery, never rounded. More gold means more worth.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

// Paints the present path or clip with gold that is lit from the upper left of the box.
void useGold(Canvas& canvas, const Box& box, double alpha = 1);
void gild(Canvas& canvas, double width, double alpha = 1); // draws the path so wide, lit over the whole canvas

struct Frame
{
    double notch = 10; // how far the corners step in
    double line = 2;   // the outer line; the inner one is half as thick
    double gap = 3;
    double alpha = 1;
};
void notchedPath(Canvas& canvas, const Box& box, double notch);
void goldFrame(Canvas& canvas, const Box& box, const Frame& frame = {});

void goldRule(Canvas& canvas, Spot from, Spot to, double width); // a line that thins out at both ends
void diamond(Canvas& canvas, Spot middle, double size);          // a gold rhombus with a dark heart

} // namespace content::art
