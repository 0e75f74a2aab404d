// For paintings of a land that are made in parts: what lies on a border comes out the same on both sides of it.
#pragma once

#include "content/art/Canvas.h"

namespace content::art {

// Washes have no fine detail, so they are worked out coarsely and spread over the part.
template <class ColorAt>
void spread(Canvas& canvas, const Box& part, ColorAt colorAt)
{
    constexpr double grain = 18;
    const double left = (std::floor(part.x / grain) - 1) * grain, top = (std::floor(part.y / grain) - 1) * grain;
    Canvas coarse(int(part.width / grain) + 4, int(part.height / grain) + 4, "wash");
    coarse.shade(coarse.box(), [&](double x, double y) { return colorAt(Spot{left + x * grain, top + y * grain}); });

    const Saved saved(canvas);
    cairo_translate(canvas, left, top);
    cairo_scale(canvas, grain, grain);
    canvas.put(coarse, 0, 0, 1, true);
}

// Once for each cell of a grid over the part, from north to south, with chance that belongs to the cell.
template <class Visit>
void scatter(const Box& part, double cell, std::string_view seed, Visit visit)
{
    const Box around = part.inset(-260);
    for (int row = int(std::floor(around.y / cell)); row * cell < around.bottom(); ++row)
        for (int column = int(std::floor(around.x / cell)); column * cell < around.right(); ++column) {
            Dice dice(std::string(seed) + std::to_string(column) + "," + std::to_string(row));
            dice.next();
            const double x = (column + dice.unit()) * cell, y = (row + dice.unit()) * cell;
            visit(Spot{x, y}, dice);
        }
}

inline void ellipse(Canvas& canvas, Spot middle, double wide, double high) // adds it to the path
{
    const Saved saved(canvas);
    cairo_translate(canvas, middle.x, middle.y);
    cairo_scale(canvas, wide, high);
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, 0, 0, 1, 0, 6.283185307179586);
}

} // namespace content::art
