// Wealth in heaps, for the pictures of recharges and treasures.
#pragma once

#include "content/art/Canvas.h"

namespace content::art {

// A pyramid of so many rows of one thing, each of that size, standing on the middle of its foot.
inline void heap(Canvas& canvas, void (*thing)(Canvas&, const Box&), Spot foot, int rows, double size)
{
    for (int row = rows - 1; row >= 0; --row)
        for (int count = rows - row, i = 0; i < count; ++i) {
            const double x = foot.x + (i - (count - 1) / 2.0) * 0.74 * size + canvas.dice.between(-0.04, 0.04) * size;
            thing(canvas, {x - size / 2, foot.y - 0.85 * size - row * 0.36 * size, size, size});
        }
}

} // namespace content::art
