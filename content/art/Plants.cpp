/*
 * Paints plants and stones by laying strokes over one another from back to front; nothing sorts
 * them by depth except the dabs within a crown, so the order of calls is the picture. The leafy
 * tree and the pine are tables of shares handed to tree, which joins trunk, boughs and crowns;
 * willow keeps the same order by hand, with hanging twigs in place of crowns. Bamboo and grasses
 * are built straight from tapered strokes, the stones from shapes and rocks. Chance comes from the
 * dice of the canvas, so one draw more or less shifts the numbers for what is painted after it.
 */
#include "content/art/Plants.h"

#include "content/art/Ink.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Scatter.h"

#include <numbers>

namespace content::art {

namespace {

constexpr double pi = std::numbers::pi;
constexpr Color bark = rgb(0x6A4C38);

// Zero gives the plain body colour, and the sign picks the side: -0.7 mixes in the shade with a
// weight of 0.7. Values beyond the range are held at its ends; foliage depends on this, since
// place and chance can push its light past 1.
Color toneOf(const Leaves& leaves, double light) // from -1 to 1
{
    return light < 0 ? mix(leaves.body, leaves.shade, std::min(-light, 1.0))
                     : mix(leaves.body, leaves.light, std::min(light, 1.0));
}

// A trunk or a bough: ink, bark within it, and light along its left side.
void wood(Canvas& canvas, const Line& through, double thick, double thin)
{
    const Line line = curve(through, 14);
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    // Paints the whole line once. The width is share of the local thickness plus a fixed more;
    // aside shifts the line sideways by a share of that thickness, so the shift shrinks as the
    // wood tapers.
    const auto pass = [&](const Color& color, double share, double more, double aside) {
        canvas.use(color);
        for (std::size_t i = 1; i < line.size(); ++i) {
            // The power below 1 makes the wood thin quickly near its start and slowly after: from
            // 20 to 5, halfway along, it is already about 10. Since the width changes at each
            // step, each piece is stroked alone, and the round caps close the joints.
            const double width = std::lerp(thick, thin, std::pow(double(i) / double(line.size()), 0.6));
            cairo_set_line_width(canvas, width * share + more);
            cairo_move_to(canvas, line[i - 1].x + aside * width, line[i - 1].y);
            cairo_line_to(canvas, line[i].x + aside * width, line[i].y);
            cairo_stroke(canvas);
        }
    };
    // The ink is 3.5 wider than the bark laid on it next, which leaves a rim of 1.75 on either
    // side.
    pass(palette::ink, 1, 3.5, 0);
    pass(darker(bark, 0.35), 1, 0, 0);
    // At 0.6 of the width and shifted by -0.18, this covers from -0.48 to 0.12, so it stays within
    // the bark's half width of 0.5 and leaves the right side dark.
    pass(bark, 0.6, 0, -0.18);
    pass(lighter(bark, 0.28), 0.2, 0, -0.3);
    // Cracks in the bark, on the first two thirds of the line, where it is thickest. The limit of
    // 14 spares the boughs of tree, which start at 11.
    for (std::size_t i = 2; thick > 14 && i < line.size() * 2 / 3; ++i) {
        const double x = line[i].x + canvas.dice.between(-0.25, 0.25) * thick;
        flick(canvas, {x, line[i].y}, {x + 1, line[i].y - thick * 0.6}, 1.8, palette::ink.faded(0.6), 2);
    }
}

// Dabs from the darkest to the lightest, so that the light lies on top at the upper left. Those of the rim are inked.
void foliage(Canvas& canvas, Spot middle, double wide, double high, const Leaves& leaves, double light, bool needles)
{
    struct Dab
    {
        Spot spot;
        double light, angle;
    };
    auto& dice = canvas.dice;
    const double size = needles ? 13 : 8;
    std::vector<Dab> dabs;
    // The count follows the area, so large and small clouds are equally dense: 100 by 62 gives 886
    // dabs of leaves, and half as many of needles, which are bigger.
    for (int i = 0; i < wide * high / (needles ? 14 : 7); ++i) {
        // The root spreads the dabs evenly over the disc; without it they would crowd in the
        // middle.
        const double angle = dice.unit() * 2 * pi, out = std::sqrt(dice.unit());
        // Five lobes make the rim wavy by 16%. The place of the cloud shifts the wave, so
        // neighbouring clouds differ in outline.
        const double reach = out * (1 + 0.16 * std::sin(angle * 5 + middle.x));
        // As y grows downwards, the cap flattens the underside of the cloud.
        const double x = std::cos(angle) * reach, y = std::min(std::sin(angle) * reach, 0.62);
        const double lit = light - 0.35 * x - 0.95 * y + dice.between(-0.22, 0.22);
        dabs.push_back({{middle.x + x * wide, middle.y + y * high}, lit, dice.between(-1.1, 1.1)});
    }
    std::ranges::sort(dabs, {}, &Dab::light);
    // One dab is a single leaf or a fan of five needles. With bolder above 0 it starts further
    // back, reaches further and is wider, so the same dab drawn again with 0 fits inside it.
    const auto dab = [&](const Dab& one, const Color& color, double bolder) {
        const auto leaf = [&](double angle, double width) {
            // At angle 0 a leaf hangs down, while a needle points up.
            const Spot way{std::sin(angle), needles ? -std::cos(angle) * 0.8 : std::cos(angle)};
            flick(canvas, {one.spot.x - way.x * bolder, one.spot.y - way.y * bolder},
                  {one.spot.x + way.x * (size + bolder) * 1.3, one.spot.y + way.y * (size + bolder)},
                  width + bolder * 1.6, color);
        };
        if (!needles) return leaf(one.angle, size * 0.8);
        for (const double angle : {-1.3, -0.65, 0.0, 0.65, 1.3})
            leaf(angle + one.angle * 0.2, 3);
    };
    // All the ink goes down before any colour. Colour then covers the ink inside the cloud, and it
    // stays visible at the rim and in gaps; inking dab by dab would outline every leaf.
    for (const Dab& one : dabs)
        dab(one, mix(leaves.shade, palette::ink, 0.65), needles ? 1.2 : 2);
    // Rounding gives flat tones in steps of 0.4, as in a print: a light of 0.5 becomes 0.4.
    for (const Dab& one : dabs)
        dab(one, toneOf(leaves, std::round(one.light * 2.5) / 2.5), 0);
}

struct Cloud // of leaves, in shares of the canvas
{
    // The light also decides the depth: tree hangs a cloud below -0.3 behind the wood. The width
    // is measured from the middle to the rim, as a share of the canvas width.
    double x, y, wide, light = 0;
};

// Boughs lead from the trunk to the clouds. The dark clouds hang behind them.
void tree(Canvas& canvas, const Line& trunk, std::span<const Cloud> clouds, const Leaves& leaves, bool needles)
{
    const double width = canvas.width(), height = canvas.height();
    Line stem;
    for (const Spot& share : trunk)
        stem.push_back({share.x * width, share.y * height});
    // Called once for each side of the wood; the comparison puts every cloud in exactly one of the
    // two passes.
    const auto paint = [&](bool behind) {
        for (const auto& [x, y, wide, light] : clouds)
            if (behind == (light < -0.3))
                foliage(canvas, {x * width, y * height}, wide * width, wide * width * (needles ? 0.26 : 0.62), leaves,
                        light, needles);
    };
    paint(true);
    const Line fine = curve(stem);
    for (const Cloud& cloud : clouds) {
        const Spot end{cloud.x * width, cloud.y * height + 6};
        // The further out a cloud is, the lower its bough leaves the trunk. On a canvas 400
        // square, a leafy cloud at 0.17, 0.42 has its end at 174 and its level at 174 + 99 + 10 =
        // 283. The small factor for needles keeps the boughs of a pine nearly flat.
        const double level = end.y + std::abs(end.x - width / 2) * (needles ? 0.12 : 0.75) + 10;
        // Takes the point of the trunk nearest in height, so a level below the foot still gives a
        // root on the trunk.
        const Spot root = std::ranges::min(fine, {}, [&](const Spot& spot) { return std::abs(spot.y - level); });
        wood(canvas, {root, {std::lerp(root.x, end.x, 0.55), std::lerp(root.y, end.y, 0.3) + 9}, end}, 11, 3);
    }
    // The roots spread from the first point of the stem, so a trunk must be listed from its foot
    // upwards. They and the boughs come before the trunk, which hides where they begin.
    for (const double side : {-1.0, 1.0})
        wood(canvas,
             {{stem[0].x, height - 44}, {stem[0].x + side * 14, height - 16}, {stem[0].x + side * 32, height - 5}}, 20,
             5);
    wood(canvas, stem, width * 0.075, 7);
    paint(false);
}

} // namespace

void leafyTree(Canvas& canvas, const Leaves& leaves)
{
    constexpr Cloud clouds[]{{0.62, 0.36, 0.2, -0.75}, {0.36, 0.4, 0.17, -0.7}, {0.76, 0.53, 0.13, -0.55},
                             {0.5, 0.14, 0.16, 0.25},  {0.71, 0.23, 0.14, 0},   {0.29, 0.24, 0.15, 0.3},
                             {0.83, 0.4, 0.11, -0.2},  {0.5, 0.3, 0.13, 0.2},   {0.17, 0.42, 0.12, 0.2},
                             {0.64, 0.45, 0.11, -0.1}, {0.3, 0.55, 0.11, 0}};
    tree(canvas, {{0.5, 0.96}, {0.52, 0.8}, {0.47, 0.62}, {0.52, 0.42}, {0.5, 0.2}}, clouds, leaves, false);
}

void oldPine(Canvas& canvas, const Leaves& needles)
{
    constexpr Cloud clouds[]{{0.62, 0.21, 0.17, -0.6}, {0.4, 0.36, 0.15, -0.65}, {0.66, 0.47, 0.14, -0.6},
                             {0.47, 0.1, 0.17, 0.2},   {0.29, 0.22, 0.16, 0.2},  {0.74, 0.31, 0.18, 0},
                             {0.2, 0.42, 0.15, 0.15},  {0.81, 0.53, 0.13, -0.1}, {0.3, 0.6, 0.11, 0}};
    tree(canvas, {{0.5, 0.96}, {0.47, 0.82}, {0.56, 0.62}, {0.48, 0.4}, {0.54, 0.25}, {0.48, 0.12}}, clouds, needles,
         true);
}

void willow(Canvas& canvas, const Leaves& leaves)
{
    const double width = canvas.width(), height = canvas.height();
    auto& dice = canvas.dice;
    const auto twigs = [&](int count, double light) {
        for (int i = 0; i < count; ++i) {
            // The square of aside lowers the outer twigs by up to a fifth of the height, which
            // rounds the crown.
            const double aside = dice.between(-1, 1), top = height * (dice.between(0.03, 0.3) + 0.2 * aside * aside);
            const double x = width * (0.5 + 0.4 * aside), length = height * dice.between(0.2, 0.42);
            // A twig comes from the side of the middle, bends over at x and then hangs down.
            const Line twig = curve(
                {{x - aside * 56, top + 8}, {x - aside * 16, top + 6}, {x, top + 50}, {x + 12, top + 50 + length}}, 11);
            const Color tone = toneOf(leaves, light - 0.4 * aside + dice.between(-0.3, 0.3));
            // Ink and colour alternate twig by twig, unlike in foliage, so each twig keeps its
            // outline over those before it.
            for (const bool isInk : {true, false})
                for (std::size_t k = 0; k < twig.size(); ++k)
                    flick(canvas, twig[k], {twig[k].x + (k % 2 ? 5 : -5), twig[k].y + 16}, isInk ? 6 : 3.8,
                          isInk ? darker(leaves.shade, 0.3).faded(0.55) : tone);
        }
    };
    twigs(46, -0.7);
    // The fork is also a point of the trunk below, so the two boughs grow out of it.
    const Spot fork{width * 0.47, height * 0.56};
    for (const double x : {0.26, 0.72})
        wood(canvas, {fork, {width * (0.25 + x / 2), height * 0.36}, {width * x, height * 0.22}}, 16, 4);
    wood(canvas, {{width / 2, height - 18}, {width * 0.54, height * 0.78}, fork, {width / 2, height * 0.14}}, 40, 6);
    twigs(50, 0.3);
}

void bamboo(Canvas& canvas, const Leaves& leaves)
{
    const double width = canvas.width(), height = canvas.height();
    auto& dice = canvas.dice;
    constexpr int canes = 11;
    for (int i = 0; i < canes; ++i) {
        // Later canes are lighter and stand in front, from -0.9 up to about 0.37.
        const double light = -0.9 + 1.4 * i / canes, aside = dice.between(-1, 1),
                     tall = height * dice.between(0.62, 0.93);
        // A place on the cane, from 0 at the foot to 1 at the tip. The square bends it outwards:
        // with aside at 1 it goes from 0.64 of the width to 0.8.
        const auto at = [&](double up) {
            return Spot{width * (0.5 + aside * (0.14 + 0.16 * up * up)), height - 4 - tall * up};
        };
        // Ten pieces. The bound is 0.95 because ten sums of 0.1 fall just short of 1, and a bound
        // of 1 would let in an eleventh.
        for (double up = 0; up < 0.95; up += 0.1)
            for (const bool isInk : {true, false}) {
                canvas.use(isInk ? darker(leaves.shade, 0.5) : toneOf(leaves, light + 0.3));
                cairo_set_line_width(canvas, 8 - 5 * up + (isInk ? 2.5 : 0));
                // The colour starts 2.5 higher than the ink, leaving a dark joint between pieces.
                cairo_move_to(canvas, at(up).x, at(up).y - (isInk ? 0 : 2.5));
                cairo_line_to(canvas, at(up + 0.1).x, at(up + 0.1).y);
                cairo_stroke(canvas);
            }
        for (int spray = 0; spray < 17; ++spray) {
            const Spot node = at(dice.between(0.4, 1));
            const double reach = dice.between(-36, 36);
            const Spot root{node.x + reach, node.y - 10};
            const Color tone = toneOf(leaves, light + dice.between(-0.3, 0.4));
            for (const double fan : {-0.6, 0.0, 0.6}) {
                // The shift from the cane also sets the lean, so leaves point away from it: a
                // reach of 18 fans them at -0.1, 0.5 and 1.1.
                const double angle = reach / 36 + fan;
                const Spot tip{root.x + 34 * std::sin(angle), root.y + 30 * std::cos(angle)};
                flick(canvas, root, tip, 8, darker(leaves.shade, 0.45));
                flick(canvas, root, tip, 5.5, tone);
            }
        }
    }
}

void bush(Canvas& canvas, const Leaves& leaves)
{
    const double width = canvas.width(), height = canvas.height();
    // The two darker clouds come first and the lighter ones overlap them. Their height is taken
    // from the canvas width, so a taller canvas does not stretch them.
    for (const auto& [x, y, wide, light] :
         {Cloud{0.55, 0.52, 0.24, -0.25}, {0.74, 0.77, 0.17, -0.25}, {0.27, 0.75, 0.18, 0.15}, {0.5, 0.8, 0.15, 0}})
        foliage(canvas, {x * width, y * height}, wide * width, wide * width * 0.72, leaves, light, false);
}

void grasses(Canvas& canvas, const Leaves& blades, const Color& ears)
{
    const double width = canvas.width(), height = canvas.height();
    auto& dice = canvas.dice;
    constexpr int count = 64;
    for (int i = 0; i < count; ++i) {
        // Outer blades are shorter, down to 0.55 of the middle ones. The 22 kept free at the top
        // leave room for the ears, which rise 15 above the tip.
        const double aside = dice.between(-1, 1),
                     tall = (height - 22) * dice.between(0.45, 1) * (1 - 0.45 * aside * aside);
        const Spot foot{width * (0.5 + 0.27 * aside), height + 4};
        const Spot tip{foot.x + width * (0.11 * aside + dice.between(-0.05, 0.08)), height - tall};
        // The bend grows with the lean, so an upright blade stays straight and the two sides curve
        // in opposite ways.
        const double bend = (foot.x - tip.x) * 0.4;
        flick(canvas, foot, tip, 5.4, darker(blades.shade, 0.3).faded(0.7), bend);
        flick(canvas, foot, tip, 3.4, toneOf(blades, -1 + 1.9 * i / count), bend);
        // One blade in four bears ears, and only if it is tall enough.
        if (i % 4 || tall < height * 0.45) continue;
        for (int k = 0; k < 4; ++k)
            flick(canvas, {tip.x - 1, tip.y + 6}, {tip.x + 4 * k - 2, tip.y - 15 + 3 * k}, 4.5, ears, -3);
    }
}

void boulders(Canvas& canvas, const Color& cover)
{
    constexpr Color stone = rgb(0xA9A391);
    Ink::fit(canvas, canvas.box().inset(2), 1.5, [&](Ink& ink) {
        const auto one = [&](const Ink::Place& place) {
            ink.at(place, [&] {
                ink.shape(
                    "-62,0! -66,-30 -48,-66! -30,-72 -14,-100! 22,-104 44,-80! 50,-50 66,-30! 68,0! 0,4", stone, [&] {
                        ink.flat("=22,-108 14,-66 30,-40 18,6 80,6 80,-108", rgb(0x3A4058, 0.3));
                        ink.flat("=-48,-66 -30,-44 -36,4 -14,4 -16,-50 -28,-72", rgb(0x3A4058, 0.16));
                        // Drawn after the shadows and before the cracks, so the cracks run over
                        // the cover too.
                        ink.flat(ragged("-56,-60 -34,-60 -14,-82 10,-78 30,-84 50,-78 30,-116 -30,-110", 5), cover);
                        for (const char* crack :
                             {"20,-84 14,-66 30,-40 20,-8", "-30,-62 -17,-50 -14,-14", "40,-52 50,-30 46,-6",
                              "-48,-44 -42,-28 -48,-8", "-2,-60 4,-44 0,-26"})
                            ink.line(crack, 1.6, palette::ink.faded(0.7));
                    });
            });
        };
        one({0, 0});
        one({72, 6, 0, 0.55});
        one({-66, 8, 0, 0.36});
    });
}

void crag(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    const Light light{.high = rgb(0x2A6670), .middle = rgb(0x4C7C5C), .low = rgb(0x8E7448), .ink = 1.3};
    // The tallest rock comes first and the lowest last, in front. Their spots lie below the lower
    // edge, by more the taller the rock.
    for (const auto& [x, wide, high] :
         {std::array{0.5, 0.56, 1.0}, {0.3, 0.4, 0.7}, {0.7, 0.4, 0.58}, {0.46, 0.36, 0.36}})
        rock(canvas, {{x * width, height * (1 + 0.2 * high)}, wide * width, height * high * 1.17, 0, 0.42}, light);
    // Works on what is already painted, so it must come last. The change runs over the lowest 6%
    // of the height, from 376 to 400 on a canvas 400 high.
    canvas.thin(canvas.box(), [&](double, double y) { return smooth(height, height * 0.94, y); });
}

} // namespace content::art
