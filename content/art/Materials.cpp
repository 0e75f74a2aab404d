/*
 * Paints two grounds and one ornament, with chance taken from the canvas's dice. The paper is
 * mixed from two noises and strewn with fibres on a sheet of its own, which then goes onto the
 * canvas. The lacquer lays a plain colour, a pattern of clouds and a gradient over one another
 * under a clip. cloudPath adds lines to the current path without drawing them, which lets lacquer
 * gather its whole pattern for one stroke.
 */
#include "content/art/Materials.h"

#include "content/art/Brush.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

void paper(Canvas& canvas, const Box& box, const Paper& kind)
{
    constexpr double stain = 128, grain = 2;
    // A period counts whole noise cells, so the cells are stretched to fill the tile exactly: a
    // tile of 300 gives int(300 / 128) = 2 cells of 150. A tile below 128 still gets one cell, as
    // 0 would turn the repeat off.
    const int period = kind.tile > 0 ? std::max(int(kind.tile / stain), 1) : 0;
    const int finePeriod = kind.tile > 0 ? std::max(int(kind.tile / grain / 4), 1) : 0;
    // Each noise takes its seed from the canvas's dice, stains first, and the fibres draw from the
    // same dice later; a draw added here changes them all.
    const Noise stains(canvas.dice, period), grains(canvas.dice, finePeriod);
    const double stainCell = period ? double(kind.tile) / period : stain;
    const double grainCell = finePeriod ? double(kind.tile) / finePeriod : grain * 4;

    Canvas sheet(canvas.width(), canvas.height(), "sheet");
    sheet.shade(box, [&](double x, double y) {
        const double cloud = stains.layers(x / stainCell, y / stainCell, 4);
        const double fine = grains.layers(x / grainCell, y / grainCell, 2);
        const double aged = std::clamp(kind.age + cloud * 0.35 * kind.stains, 0.0, 1.0);
        const auto tone = mix(palette::paper, palette::agedPaper, aged);
        const double light = 1 + fine * 0.022 - std::max(cloud - 0.45, 0.0) * 0.12 * kind.stains;
        return Color{tone.red * light, tone.green * light, tone.blue * light, 1};
    });
    std::vector<double> copies{0}; // a tile's fibres cross its seams
    if (kind.tile) copies = {0, double(kind.tile), -double(kind.tile)};
    for (int i = 0; i < int(box.width * box.height / 900); ++i) {
        // A fibre's draws come before the loops over the copies, so the nine strokes of a tile are
        // alike and only shifted.
        const double x = box.x + canvas.dice.unit() * box.width, y = box.y + canvas.dice.unit() * box.height;
        const double angle = canvas.dice.unit() * std::numbers::pi, length = canvas.dice.between(5, 16);
        const double bend = canvas.dice.between(-3, 3);
        const auto tone = canvas.dice.unit() < 0.6 ? rgb(0x8C6B3F, 0.13) : rgb(0xFFFAEC, 0.32);
        for (const double aside : copies)
            for (const double below : copies)
                flick(sheet, {x + aside, y + below},
                      {x + aside + std::cos(angle) * length, y + below + std::sin(angle) * length}, 0.7, tone, bend);
    }
    canvas.put(sheet);
}

void cloudPath(Canvas& canvas, Spot middle, double size)
{
    // Two curls that face each other under a crown, and a tail that flows away.
    const auto curl = [&](double side) {
        const double radius = size * 0.17, x = middle.x + side * size * 0.2, y = middle.y;
        for (int i = 0; i <= 40; ++i) {
            // From 0.5 to 3.4 pi is nearly one and a half turns, while the reach grows from 0.16
            // of the radius to all of it.
            const double turn = i / 40.0, angle = std::numbers::pi * (0.5 + 2.9 * turn);
            const double reach = radius * (0.16 + 0.84 * turn);
            const double px = x - side * std::cos(angle) * reach, py = y + std::sin(angle) * reach;
            if (i)
                cairo_line_to(canvas, px, py);
            else
                cairo_move_to(canvas, px, py);
        }
    };
    curl(-1);
    curl(1);
    // Without a new sub-path a straight line would join the end of the second curl to the arc.
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, middle.x, middle.y - size * 0.2, size * 0.17, std::numbers::pi * 0.93, std::numbers::pi * 2.07);
    cairo_move_to(canvas, middle.x - size * 0.4, middle.y + size * 0.26);
    cairo_curve_to(canvas, middle.x - size * 0.1, middle.y + size * 0.12, middle.x + size * 0.15, middle.y + size * 0.4,
                   middle.x + size * 0.48, middle.y + size * 0.22);
}

void lacquer(Canvas& canvas, const Box& box, const Lacquer& kind)
{
    const Saved saved(canvas);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_clip(canvas);
    canvas.use(mix(palette::lacquer, palette::deepLacquer, kind.depth));
    cairo_paint(canvas);

    if (kind.clouds > 0) {
        canvas.use(palette::lightGold.faded(kind.clouds));
        cairo_set_line_width(canvas, std::max(kind.size / 48, 1.0));
        // Starts one row and column outside the box, since a cloud reaches beyond its middle. Row
        // -1 is shifted as well: -1 % 2 is -1, which counts as true.
        for (int row = -1; row * kind.size / 2 < box.height + kind.size; ++row)
            for (int column = -1; column * kind.size < box.width + kind.size; ++column)
                cloudPath(canvas, {box.x + (column + (row % 2 ? 0.5 : 0)) * kind.size, box.y + row * kind.size / 2},
                          kind.size * 0.86);
        cairo_stroke(canvas);
    }
    if (kind.sheen > 0) {
        auto* light = cairo_pattern_create_linear(box.x, box.y, box.x + box.width * 0.5, box.bottom());
        cairo_pattern_add_color_stop_rgba(light, 0, 1, 0.85, 0.7, 0.07 * kind.sheen);
        cairo_pattern_add_color_stop_rgba(light, 0.5, 1, 0.85, 0.7, 0);
        cairo_pattern_add_color_stop_rgba(light, 1, 0, 0, 0, 0.22 * kind.sheen);
        cairo_set_source(canvas, light);
        cairo_paint(canvas);
        cairo_pattern_destroy(light);
    }
}

} // namespace content::art
