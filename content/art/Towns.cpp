#include "content/art/Towns.h"

#include "content/art/Brush.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"

namespace content::art {

namespace {

constexpr double middle = townWidth / 2.0, foot = townHeight - 26;
constexpr Color slate = rgb(0x3F5A63), thatch = rgb(0xA88648), glazed = rgb(0xC8952E), earth = rgb(0xCDB381);

struct Plan
{
    double width, wallHeight;
    int gateStoreys, cornerStoreys, hallStoreys; // 0: none
    int banners;
    Color roofs, towers;
};
// clang-format off
constexpr Plan plans[] = {
    {104, 15, 0, 0, 0, 0, thatch, thatch},
    {116, 19, 1, 0, 0, 0, thatch, thatch},
    {128, 22, 1, 0, 0, 1, slate, slate},
    {140, 24, 1, 0, 1, 1, slate, slate},
    {150, 26, 1, 1, 1, 1, slate, slate},
    {160, 28, 1, 1, 2, 2, slate, slate},
    {168, 30, 2, 1, 2, 2, slate, slate},
    {176, 32, 2, 2, 2, 2, slate, rgb(0x3E7B5F)},
    {184, 33, 2, 2, 3, 2, slate, rgb(0x3E7B5F)},
    {190, 34, 2, 2, 3, 2, rgb(0x3E7B5F), glazed},
};
// clang-format on

void fillAndOutline(Canvas& canvas, const Line& corners, const Color& color, double line = 1.2)
{
    for (const Spot corner : corners)
        cairo_line_to(canvas, corner.x, corner.y);
    cairo_close_path(canvas);
    canvas.use(color);
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, line);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_stroke(canvas);
}

// A wash with a ragged rim, and the road that leads to the viewer.
void ground(Canvas& canvas, double width, double depth, const Color& color)
{
    const Noise rim(canvas.dice);
    const Spot centre{middle, foot - depth / 2 + 4};
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double out = std::hypot((x - centre.x) / (width / 2), (y - centre.y) / (depth / 2 + 18));
        return color.faded(0.8 * smooth(0.96, 0.84, out + 0.08 * rim.layers(x / 22, y / 10, 3)));
    });
    stroke(canvas, curve({{middle, foot - 4}, {middle - 4, foot + 9}, {middle + 8, foot + 20}}),
           {.width = 12, .color = palette::agedPaper, .dry = 0.3, .swell = 0.7, .tip = 0.6});
}

void house(Canvas& canvas, Spot at, double width, const Color& tiles)
{
    const double half = width * 0.36, top = at.y - width * 0.3;
    fillAndOutline(canvas, {{at.x - half, at.y}, {at.x - half, top}, {at.x + half, top}, {at.x + half, at.y}},
                   palette::paper, 0.9);
    flick(canvas, {at.x, at.y}, {at.x, top}, width * 0.09, palette::ink);
    roof(canvas, {{at.x, top + 1}, width, width * 0.3, 0.55, tiles});
}

void houses(Canvas& canvas, const Plan& plan, double y, double room)
{
    const int count = int(room / 30);
    for (int i = 0; i < count; ++i) {
        const double x = middle + (i - (count - 1) / 2.0) * room / count + canvas.dice.between(-3, 3);
        const double stray = canvas.dice.between(-3, 3);
        house(canvas, {x, y + stray}, canvas.dice.between(24, 30), plan.roofs);
    }
}

void cornerTowers(Canvas& canvas, const Plan& plan, double half, double y, double width)
{
    if (!plan.cornerStoreys) return;
    for (const double side : {-1, 1})
        tower(canvas, {{middle + side * (half - 6), y}, width, plan.cornerStoreys, 0, plan.towers});
}

// The walls to either side, of which one sees the walk and the inner face.
void sideWalls(Canvas& canvas, double nearHalf, double farHalf, double farFoot, double height)
{
    for (const double side : {-1, 1}) {
        const Spot near{middle + side * nearHalf, foot - height}, far{middle + side * farHalf, farFoot - height * 0.7};
        const double walk = side * 7;
        fillAndOutline(canvas,
                       {{near.x - walk, near.y}, {far.x - walk, far.y}, {far.x - walk, farFoot}, {near.x - walk, foot}},
                       rgb(side < 0 ? 0x6F685B : 0x9A917F));
        fillAndOutline(canvas, {near, far, {far.x - walk, far.y}, {near.x - walk, near.y}}, rgb(0xC4B9A1));
    }
}

} // namespace

// From the far wall to the near one.
void town(Canvas& canvas, int level)
{
    const Plan& plan = plans[std::min(std::size_t(level), std::size(plans) - 1)];
    const double half = plan.width / 2, farHalf = half * 0.8, depth = 34 + plan.width * 0.2, farFoot = foot - depth;
    const double top = foot - plan.wallHeight, farTop = farFoot - plan.wallHeight * 0.7;
    ground(canvas, std::min(plan.width * 1.25 + 44, double(townWidth)), depth, rgb(0x93A26E));
    for (const auto& [side, size] : {std::pair(0.42, 0.8), {-0.38, 1.0}})
        rock(canvas, {{middle + side * (half + 16), farFoot + 8},
                      (70 + half * 0.6) * size,
                      (104 - half * 0.1) * size,
                      0.25,
                      0.55});
    wall(canvas, {{middle - farHalf, farTop, 2 * farHalf, farFoot - farTop}, 0.12});
    fillAndOutline(
        canvas,
        {{middle - farHalf, farFoot}, {middle + farHalf, farFoot}, {middle + half, foot}, {middle - half, foot}},
        earth);
    sideWalls(canvas, half, farHalf, farFoot, plan.wallHeight);
    cornerTowers(canvas, plan, farHalf, farTop + 2, 19);

    houses(canvas, plan, farFoot + 10, 2 * farHalf - 16);
    if (plan.hallStoreys)
        tower(canvas, {{middle, farFoot + 6}, 34 + plan.width * 0.15, plan.hallStoreys, 0, plan.towers});
    houses(canvas, plan, top - 4, 2 * half - 26);
    for (int i = 0; i < plan.banners; ++i)
        banner(canvas, {{middle + (i ? -1 : 1) * half * 0.52, top}, 34 + plan.width * 0.12, i ? -0.8 : 0.8});

    wall(canvas, {{middle - half, top, plan.width, plan.wallHeight}, 0, plan.wallHeight * 0.62});
    cornerTowers(canvas, plan, half, top + 1, 24);
    if (plan.gateStoreys)
        tower(canvas, {{middle, top + 1}, 14 + plan.width * 0.16, plan.gateStoreys, 0, plan.towers});
    else
        roof(canvas, {{middle, top + 1}, 36, 11, 0.55, plan.towers});
    if (level < 4) pine(canvas, {middle - half - 13, foot + 2}, 58, -0.15);
}

void mine(Canvas& canvas)
{
    const Light ore{.high = rgb(0x55626B), .middle = rgb(0x8A7A5C), .low = rgb(0xB8935A)};
    ground(canvas, townWidth, 50, rgb(0xB8A070));
    for (const Rock& each : {Rock{{middle + 44, foot - 14}, 96, 112}, Rock{{middle - 48, foot - 10}, 92, 92},
                             Rock{{middle, foot - 2}, 136, 152}})
        rock(canvas, each, ore);

    // The mouth with its timbers, and ore before it.
    fillAndOutline(canvas,
                   {{middle - 20, foot}, {middle - 17, foot - 42}, {middle + 17, foot - 42}, {middle + 20, foot}},
                   rgb(0x1C120E));
    for (const double side : {-1, 1}) {
        const double x = middle + side * 21;
        fillAndOutline(
            canvas,
            {{x - 4 + side * 2, foot + 1}, {x - 4, foot - 44}, {x + 4, foot - 44}, {x + 4 + side * 2, foot + 1}},
            rgb(0x9A5F34));
    }
    roof(canvas, {{middle, foot - 41}, 76, 15, 0.6, thatch});
    for (const Spot at : {Spot{58, -8}, {47, 3}, {68, 4}, {-46, 5}, {57, 9}}) {
        const double x = middle + at.x, y = foot + at.y;
        fillAndOutline(canvas, {{x - 10, y + 3}, {x - 7, y - 8}, {x + 3, y - 11}, {x + 10, y - 3}, {x + 7, y + 4}},
                       glazed);
        flick(canvas, {x - 6, y - 5}, {x + 3, y - 8}, 2, palette::lightGold);
    }
}

void forest(Canvas& canvas)
{
    ground(canvas, townWidth, 60, rgb(0x7E9A68));
    rock(canvas, {{middle + 14, foot - 26}, 160, 92, 0.15, 0.4});
    for (const auto& [x, y, height] : {std::tuple(-26.0, -34.0, 122.0), {40, -28, 112}, {-62, -10, 96}, {66, -4, 84}})
        pine(canvas, {middle + x, foot + y}, height, x / 500);
    house(canvas, {middle, foot - 2}, 58, thatch);
    for (const Spot at : {Spot{-46, 8}, {-34, 9}, {-40, -1}}) { // logs, from their ends
        cairo_arc(canvas, middle + at.x, foot + at.y, 6, 0, 7);
        fillAndOutline(canvas, {}, rgb(0xD9B273));
        flick(canvas, {middle + at.x - 2, foot + at.y}, {middle + at.x + 2, foot + at.y}, 1.4, rgb(0x7A5A24), 2);
    }
}

// A terrace with a red mat, a drum under its pavilion, and banners of two sides.
void drillGround(Canvas& canvas)
{
    constexpr double half = 82, farHalf = 60, top = foot - 22, back = top - 40;
    ground(canvas, townWidth, 60, rgb(0xB8A070));
    tower(canvas, {{middle, back + 2}, 62, 2});
    fillAndOutline(canvas,
                   {{middle - farHalf, back}, {middle + farHalf, back}, {middle + half, top}, {middle - half, top}},
                   rgb(0xC4B9A1));
    fillAndOutline(canvas,
                   {{middle - 44, back + 7}, {middle + 44, back + 7}, {middle + 58, top - 6}, {middle - 58, top - 6}},
                   palette::vermilion);
    {
        const Saved saved(canvas);
        cairo_translate(canvas, middle, back + 20);
        cairo_scale(canvas, 1, 0.34);
        cairo_arc(canvas, 0, 0, 27, 0, 7);
        canvas.use(palette::lightGold);
        cairo_set_line_width(canvas, 4);
        cairo_stroke(canvas);
    }
    fillAndOutline(canvas,
                   {{middle - half, top}, {middle + half, top}, {middle + half + 2, foot}, {middle - half - 2, foot}},
                   rgb(0x8C8474));
    for (int step = 0; step < 4; ++step) {
        const double y = top + step * 6.5, reach = 18 + step * 2.5;
        fillAndOutline(canvas,
                       {{middle - reach, y}, {middle + reach, y}, {middle + reach, y + 6.5}, {middle - reach, y + 6.5}},
                       palette::agedPaper, 0.9);
    }
    banner(canvas, {{middle - half + 8, top - 2}, 96, -0.7, "", palette::azurite});
    banner(canvas, {{middle + half - 8, top - 2}, 96, 0.7});
}

} // namespace content::art
