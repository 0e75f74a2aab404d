/*
 * Paints the pieces that a larger picture is put together from: a sky, a figure, fields, a bough
 * in flower, a print. The painting functions draw straight onto the canvas they are handed; two
 * others only compute, one a height for a place across the picture, the other where a sheet of
 * rocks begins. Chance comes from the canvas's own dice, so a throw added or dropped shifts what
 * is thrown after it.
 */
#include "content/art/Scenes.h"

#include "content/art/Brush.h"
#include "content/art/Lettering.h"
#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"

namespace content::art {

void sky(Canvas& canvas, Spot sun, double reach)
{
    paper(canvas, canvas.box(), {.age = 0.28, .stains = 0.45});
    const Noise air(canvas.dice);
    // Both washes are clear where away is 1, the light fading out and the dusk fading in, so they
    // meet without an edge.
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - sun.x, (y - sun.y) * 1.25) / reach + air.layers(x / 500, y / 170, 3) * 0.16;
        if (away < 1) return rgb(0xFFF6DC, (1 - away) * 0.75);
        return rgb(0xB98A5A, smooth(1, 3.2, away) * 0.32);
    });
}

// With open at 0.4 it is 0 from x 0.3 to 0.7 and climbs to 1 at x 0 and x 1.
double valley(double x, double open) { return smooth(open, 1, std::abs(x - 0.5) * 2); }

double groundAt(const Canvas& rocks, double x)
{
    int y = 0;
    // Walks down from the top to the first nearly opaque pixel, past soft edges; a column without
    // one gives the sheet's height.
    while (y < rocks.height() && rocks.coverAt(int(x), y) < 0.9)
        ++y;
    return y;
}

void fillOutlined(Canvas& canvas, const Color& color, double line)
{
    canvas.use(color);
    // Keeps the path for the outline; the stroke then clears it, so the next shape starts afresh.
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, line);
    cairo_stroke(canvas);
}

void traveller(Canvas& canvas, Spot foot, double size, const Color& coat)
{
    const auto shape = [&](std::initializer_list<Spot> corners, const Color& color) { // in shares of his size
        for (const auto& corner : corners)
            cairo_line_to(canvas, foot.x + corner.x * size, foot.y - corner.y * size);
        cairo_close_path(canvas);
        fillOutlined(canvas, color, std::max(size / 34, 0.9));
    };
    flick(canvas, {foot.x - size * 0.25, foot.y}, {foot.x + size * 0.4, foot.y}, size * 0.07, palette::ink.faded(0.25));
    shape({{-0.17, 0.02}, {-0.09, 0.66}, {0.09, 0.66}, {0.17, 0.02}}, coat);
    shape({{-0.07, 0.64}, {-0.07, 0.78}, {0.07, 0.78}, {0.07, 0.64}}, rgb(0xE8C49A));
    // Comes last, so that its brim at 0.74 covers the top of the head, which reaches 0.78.
    shape({{-0.21, 0.74}, {0, 0.96}, {0.21, 0.74}}, rgb(0xD9B876));
}

void emblem(Canvas& canvas, Spot middle, double size)
{
    constexpr int side = 480;
    Canvas print(side, side, "emblem");
    seal(print, print.box().inset(10), "朱印/山河", {.round = true, .wear = 0.4, .ground = palette::paper});
    const Saved saved(canvas);
    cairo_translate(canvas, middle.x - size / 2, middle.y - size / 2);
    cairo_scale(canvas, size / side, size / side);
    canvas.put(print);
}

void plots(Canvas& canvas, const Plots& land)
{
    constexpr Color crops[]{rgb(0x93AD5E), rgb(0xD9BC62), rgb(0xA9C9C2), rgb(0x7E9C58),
                            rgb(0xC2A76C)}; // one is flooded
    const auto& [vanishing, rows, columns] = land;
    // Columns run toward the vanishing point: with that at y 400 on a canvas 1000 high, column 100
    // lies 100 aside at the foot and 50 at y 700.
    const auto at = [&](double column, double y) {
        return Spot{vanishing.x + column * (y - vanishing.y) / (canvas.height() - vanishing.y), y};
    };
    for (std::size_t row = 0; row + 1 < rows.size(); ++row)
        for (const auto& block : columns)
            for (std::size_t i = 0; i + 1 < block.size(); ++i) {
                if (canvas.dice.below(5) == 0) continue; // lies fallow
                // Nearer rows are parted by wider paths: 4 below the first row, 5 below the
                // second.
                const double top = rows[row] + 1.5, bottom = rows[row + 1] - 2.5 - double(row);
                const double from = block[i] + 7, to = block[i + 1] - 7;
                const Color crop = crops[canvas.dice.below(5)];
                for (const Spot& corner : {at(from, top), at(to, top), at(to, bottom), at(from, bottom)})
                    cairo_line_to(canvas, corner.x, corner.y);
                canvas.use(crop.faded(0.75));
                cairo_fill(canvas);
                for (double x = from + 9; x < to - 4; x += 13)
                    flick(canvas, at(x, top), at(x, bottom), 0.8 + 0.3 * double(row), palette::ink.faded(0.2));
                stroke(canvas, {at(from, bottom), at((from + to) / 2, bottom + 1), at(to, bottom)},
                       {.width = 1 + 0.4 * double(row), .color = palette::ink.faded(0.5), .dry = 0.1});
            }
}

void peachBough(Canvas& canvas, const Line& bough, double girth)
{
    const Line line = curve(bough);
    stroke(canvas, line, {.width = girth, .color = rgb(0x4A3028), .swell = 0.05, .tip = 0.25, .shake = 2});
    // Flowers wait here until the last twig is drawn, so that no twig crosses them.
    std::vector<Spot> flowers;
    for (std::size_t i = 3; i < line.size(); i += 3) {
        const Spot tip{line[i].x + canvas.dice.between(-70, 30), line[i].y + canvas.dice.between(-70, 70)};
        flick(canvas, line[i], tip, 4, rgb(0x4A3028), 8);
        flowers.insert(flowers.end(), {tip, {(tip.x + line[i].x) / 2 + 8, (tip.y + line[i].y) / 2}});
    }
    Ink::draw(canvas, 0.9, [&](Ink& ink) {
        for (int i = 0; const Spot& at : flowers)
            ++i, blossom(ink, {at.x, at.y, 31.0 * i, 0.45 + 0.1 * (i % 3)}, lighter(dye::rose, 0.2 * (i % 4)));
    });
}

} // namespace content::art
