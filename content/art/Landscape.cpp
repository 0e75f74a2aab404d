/*
 * Paints the pieces of a landscape onto a canvas, later strokes over earlier ones. range plans its
 * peaks and hands each to mountain, which piles up many rocks, and rock works out its outline row
 * by row before it colors pixel by pixel. Mist, clouds, pines, groves, birds, ripples and a boat
 * stand beside that chain. Much of it varies by canvas.dice, so the number and order of the rolls
 * decide the picture: one roll more or less changes what is drawn after it.
 */
#include "content/art/Landscape.h"

#include "content/art/Brush.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

// First come the left and right edge of every pixel row, then a color per pixel from these edges
// and two noises. v runs from 0 at the summit to 1 at the foot.
void rock(Canvas& canvas, const Rock& rock, const Light& light)
{
    const Noise shape(canvas.dice), stone(canvas.dice);
    const int rows = int(rock.height) + 1;
    struct Row
    {
        double left, right, middle, half;
    };
    std::vector<Row> outline;
    const double reach = rock.width / 2, lean = canvas.dice.between(-0.16, 0.16);
    for (int row = 0; row < rows; ++row) {
        const double v = double(row) / rock.height, away = 3.4 * v * rock.height / rock.width;
        // steep bends the flank: 1 gives a straight slope, less a rounded one, more a hollow one.
        // The second term is full after 1/22 of the height and keeps the summit from ending in a
        // needle. For a width of 200, steep 1 and v 0.5, half is 100 * (0.48 + 0.05) = 53.
        const double half = reach * (0.96 * std::pow(v, rock.steep) + 0.05 * std::min(v * 22, 1.0));
        // Lean and wander shrink with 1 - v, so the foot stays where it was asked for.
        const double middle =
            rock.foot.x + lean * rock.width * (1 - v) + shape.at(away * 0.6, 3) * reach * 0.12 * (1 - v);
        // Each side reads its own strip of the noise, at -7 and 7, so the flanks differ; half a
        // pixel always remains.
        const auto rough = [&](double side) {
            return std::max(half * (1 + shape.layers(away * 1.3, side * 7, 5) * 0.38), 0.5);
        };
        outline.push_back({middle - rough(-1), middle + rough(1), middle, std::max(half, 1.0)});
    }

    const double top = rock.foot.y - rock.height, unit = std::max(rock.width, 40.0);
    const Box box{rock.foot.x - rock.width, top, rock.width * 2, rock.height};
    const double line = std::clamp(unit / 130, 0.7, 2.0) * (1 - rock.haze * 0.4);
    canvas.shade(box, [&](double x, double y) {
        const auto& row = outline[std::size_t(std::clamp(int(y - top), 0, rows - 1))];
        const double inside = std::min(x - row.left, row.right - x);
        if (inside < -0.5) return Color{0, 0, 0, 0};
        const double v = (y - top) / rock.height;
        // A soft edge of one pixel, and a foot that thins out from 0.68 of the way down, so that
        // rocks melt into what is behind them.
        const double cover = std::clamp(inside + 0.5, 0.0, 1.0) * (1 - smooth(0.68, 0.98, v));
        // Mist takes its share of what haze leaves: haze 0.3 and mist 0.5 give 0.3 + 0.5 * 0.7 =
        // 0.65.
        const double lost = std::min(rock.haze + smooth(rock.mistFrom, rock.mistTo, y) * (1 - rock.haze), 1.0);
        // Where only mist would show, the noise below need not be worked out.
        if (lost > 0.995) return light.mist.faded(cover);

        // Folds run down from the summit and fan out. Cut faces turn to the light, which comes from the upper left.
        const double u = (x - row.middle) / row.half, down = v * rock.height / unit;
        const double bent = u * 1.9 + stone.at(x / unit * 4, y / unit * 4) * 0.35;
        const double folds = stone.ridges(bent + 11, down * 0.9, 2);
        // u is positive to the right, so that side turns away from the light and gets the higher
        // shade.
        const double face = stone.at(bent * 1.3 + 31, down * 1.1) + u * 0.75;
        const double shade = smooth(-0.05, 0.28, face) * 0.6 + smooth(0.1, 1.2, face) * 0.4;
        const double fine = stone.ridges(bent * 4.2, down * 3.2, 1);

        const double tone = v + stone.at(x / unit * 2.5 + 9, y / unit * 2.5) * 0.16;
        auto color = mix(light.high, light.middle, smooth(0.02, 0.5, tone));
        color = mix(color, light.low, smooth(0.42, 0.95, tone));
        color = mix(color, palette::paper, 0.34 * (1 - shade) * smooth(0, 0.35, v));
        // Falls from 1 near the summit to 0.25 at the foot, so the ink fades downwards.
        const double depth = 1 - smooth(0.25, 1, v) * 0.75;
        double ink =
            shade * 0.3 * depth + smooth(0.8, 0.97, folds) * 0.5 * depth + smooth(0.82, 0.98, fine) * 0.22 * depth;
        const double edge = line * (0.7 + 0.9 * smooth(-0.5, 0.7, stone.at(x / 31, y / 31)) + (u > 0 ? 0.5 : 0));
        // The larger of the two is taken, not the sum, so that folds do not blacken the outline
        // where they meet it.
        ink = std::max(ink, (1 - smooth(edge * 0.6, edge + 0.9, inside)) * (0.45 + 0.5 * depth));
        color = mix(color, palette::ink, std::min(ink * light.ink, 0.92));
        return mix(color, light.mist, lost).faded(cover);
    });
}

// One main rock of full height and eleven lower ones, which alternate between left and right and
// have more room to stand aside the lower they are.
void mountain(Canvas& canvas, const Mountain& mountain, const Light& light)
{
    auto& dice = canvas.dice;
    const double width = mountain.width, height = mountain.height, base = mountain.foot.y;
    struct Piece
    {
        double aside, level, width, height; // level: its summit, as a share of the mountain
    };
    std::vector<Piece> pieces{{0, 1, 0.62, 1}};
    const int count = 11;
    for (int i = 0; i < count; ++i) {
        const double level = 0.9 - 0.72 * (i + dice.between(0, 0.9)) / count;
        // At level 0.5 and steep 1 the room is 0.5 * 0.5 + 0.05 = 0.3 of the width.
        const double room = std::pow(1 - level, mountain.steep) * 0.5 + 0.05, side = i % 2 ? 1 : -1;
        pieces.push_back(
            {side * room * dice.between(0.45, 1.05), level, dice.between(0.2, 0.36), dice.between(0.34, 0.55)});
    }
    // High summits first, so that the lower ones are painted over them.
    std::ranges::stable_sort(pieces, std::greater{}, &Piece::level);
    for (const auto& piece : pieces) {
        // No rock reaches below the foot of the mountain: with the summit at 0.3 and a height of
        // 0.5, only 0.3 remains.
        const double top = base - piece.level * height, deep = std::min(piece.height * height, piece.level * height);
        // The mist is given in canvas rows and is the same for all pieces, so it lies level across
        // the mountain: height 500 and mist 0.4 start it 200 pixels above the foot and make it
        // full at 24.
        rock(canvas,
             {{mountain.foot.x + piece.aside * width, top + deep},
              piece.width * width,
              deep,
              mountain.haze,
              mountain.steep * dice.between(0.75, 1.1),
              base - height * mountain.mist,
              base - height * mountain.mist * 0.12},
             light);
    }
}

void range(Canvas& canvas, const Range& range, const Light& light)
{
    struct Planned
    {
        double at, height;
    };
    std::vector<Planned> plan;
    for (int i = 0; i < range.mountains; ++i) {
        // Each mountain stays within its own slot: of five, the first stands between 0.04 and 0.16
        // of the width.
        const double at = (i + 0.5 + canvas.dice.between(-0.3, 0.3)) / range.mountains;
        plan.push_back({at, range.crest(at) * canvas.dice.between(0.72, 1)});
    }
    std::ranges::stable_sort(plan, std::greater{}, &Planned::height); // low ones stand in front
    const double share = range.room.width / range.mountains;
    for (const auto& [at, height] : plan) {
        if (height <= 0.03) continue;
        const double high = range.room.height * height;
        const double width = std::max(share * range.width, high * 0.6) * canvas.dice.between(0.85, 1.15);
        mountain(canvas,
                 {{range.room.x + at * range.room.width, range.room.bottom()},
                  width,
                  high,
                  range.haze,
                  range.steep * canvas.dice.between(0.85, 1.15),
                  range.mist},
                 light);
    }
}

void mist(Canvas& canvas, const Box& box, double strength, const Color& color)
{
    const Noise cloud(canvas.dice);
    const double unit = box.height * 1.5;
    canvas.shade(box, [&](double x, double y) {
        const double v = (y - box.y) / box.height, u = (x - box.x) / box.width;
        // Nothing at the upper and lower edge of the box, full in the middle, so no straight edge
        // shows.
        const double body = std::sin(std::clamp(v, 0.0, 1.0) * std::numbers::pi);
        const double drift = cloud.layers(x / unit / 2.2, y / unit * 1.6, 4);
        const double ends = smooth(0, 0.08, u) * smooth(1, 0.92, u);
        // Mist as wide as the canvas keeps its strength to both ends; a shorter bank fades over 8
        // percent at each.
        const double full = box.x <= 0 && box.right() >= canvas.width() ? 1 : ends;
        return color.faded(std::clamp(body * (0.85 + drift * 0.9), 0.0, 1.0) * strength * full);
    });
}

void cloudBank(Canvas& canvas, Spot middle, double width, double alpha)
{
    const double high = width * 0.13, left = middle.x - width / 2, thin = std::max(width / 330, 0.9);
    const auto white = rgb(0xFBF2DC), line = rgb(0x9A7A4A);
    constexpr std::array<std::array<double, 2>, 7> heads{
        {{0.27, 0.42}, {0.73, 0.4}, {0.35, 0.6}, {0.65, 0.62}, {0.43, 0.82}, {0.58, 0.86}, {0.505, 1}}};
    // Everything is painted opaque in a group and made thin once at the end; otherwise overlapping
    // heads would show through each other.
    cairo_push_group(canvas);
    // Tails drift out to both sides; the heads swell above them.
    for (const auto& [y, from, to, thick] :
         {std::array{0.02, 0.0, 0.6, 0.09}, {-0.05, 0.42, 1.0, 0.1}, {0.16, 0.2, 0.84, 0.08}})
    {
        const Spot begin{left + from * width, middle.y + y * high}, end{left + to * width, middle.y + y * high};
        // The same stroke in the line color, a little thicker, leaves a rim around the white.
        flick(canvas, begin, end, thick * high + thin, line, -high * 0.05);
        flick(canvas, begin, end, thick * high, white, -high * 0.05);
    }
    cairo_save(canvas);
    cairo_rectangle(canvas, left, middle.y - 2 * high, width, 2 * high);
    cairo_clip(canvas);
    cairo_set_line_width(canvas, thin);
    for (const auto& [along, size] : heads) {
        const double reach = size * high * 0.62;
        const Spot head{left + along * width, middle.y - reach * 0.55};
        cairo_new_sub_path(canvas);
        cairo_arc(canvas, head.x, head.y, reach, 0, 2 * std::numbers::pi);
        canvas.use(white);
        cairo_fill_preserve(canvas);
        canvas.use(line);
        cairo_stroke(canvas);
        const double side = along < 0.5 ? 1 : -1; // the curl inside turns outward
        for (int i = 0; i <= 34; ++i) {
            // The curl winds inwards from 0.78 to 0.16 of the radius in a little over one turn.
            const double t = i / 34.0, angle = std::numbers::pi * (1.25 + 2.1 * t), out = reach * (0.78 - 0.62 * t);
            cairo_line_to(canvas, head.x + side * std::cos(angle) * out, head.y + std::sin(angle) * out);
        }
        cairo_stroke(canvas);
    }
    cairo_restore(canvas);
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
}

namespace {

// A cloud of needles: fans that stand close, darker below, over a wash that the printer set a little aside.
void needles(Canvas& canvas, Spot middle, double wide, double height, double haze)
{
    const auto mistColor = Light().mist;
    const double high = wide * 0.36, thin = std::max(height / 480, 0.55);
    const auto wash = mix(rgb(0x3D6B4C), mistColor, haze);
    // At least 3 fans, so that fans - 1 below is never 0. A width of 100 gives a high of 36 and
    // 100 / 15.12, so 6 fans.
    const int fans = std::max(int(wide / std::max(high * 0.42, 2.0)), 3);
    for (int layer = 0; layer < 2; ++layer) {
        for (int i = 0; i < fans; ++i) {
            const double t = 2.0 * i / (fans - 1) - 1, arch = std::sqrt(std::max(1 - t * t, 0.0));
            const Spot root{middle.x + t * wide * 0.86, middle.y - arch * high * (layer ? 0.15 : 0.45) + high * 0.25};
            const double reach = high * (0.75 + 0.45 * arch) * canvas.dice.between(0.85, 1.15);
            // Scaling turns the circle into an ellipse. The path outlives the restore, and the
            // fill comes after it.
            cairo_save(canvas);
            cairo_translate(canvas, root.x + reach * 0.12, root.y - reach * 0.22);
            cairo_scale(canvas, reach * 0.8, reach * 0.55);
            cairo_arc(canvas, 0, 0, 1, 0, 2 * std::numbers::pi);
            cairo_restore(canvas);
            canvas.use((layer ? mix(wash, palette::ink, 0.16 * (1 - haze)) : wash).faded(0.72));
            cairo_fill(canvas);
            const int count = height > 150 ? 17 : 11;
            for (int j = 0; j < count; ++j) {
                // From 1.02 to 1.98 of pi: with y growing downwards this is the upper half, so the
                // needles point up and outwards.
                const double angle =
                    std::numbers::pi * (1.02 + 0.96 * j / (count - 1)) + canvas.dice.between(-0.1, 0.1);
                const double out = reach * canvas.dice.between(0.72, 1.08);
                const auto tone = mix(j % 4 == 0 ? rgb(0x7E9A5E) : rgb(0x1F2E22), mistColor, haze);
                flick(canvas, root, {root.x + std::cos(angle) * out, root.y + std::sin(angle) * out * 0.8}, thin,
                      tone.faded(0.85));
            }
        }
    }
}

} // namespace

void pine(Canvas& canvas, Spot foot, double height, double lean, double haze)
{
    const auto ink = mix(palette::ink, Light().mist, haze), bark = mix(rgb(0x5A4332), Light().mist, haze);
    const double phase = canvas.dice.between(0, 1.5);
    const auto at = [&](double share) {
        // Taking away sin(phase) makes the bend 0 at the foot, whatever the phase.
        const double bend = std::sin(share * 6.5 + phase) - std::sin(phase);
        return Spot{foot.x + (lean * share + bend * 0.055) * height, foot.y - share * height * 0.93};
    };
    Line trunk, lit;
    for (int i = 0; i <= 8; ++i) {
        trunk.push_back(at(i / 8.0));
        lit.push_back({at(i / 8.0).x - height * 0.008 * (1 - i / 8.0), at(i / 8.0).y});
    }
    const double thick = height * 0.062;
    stroke(canvas,
           curve({{foot.x - thick * 1.1, foot.y + thick * 0.4}, {foot.x - thick * 0.2, foot.y - thick}, at(0.12)}),
           {thick * 0.5, ink, 0, 0.75, 0.2, 0.6});
    stroke(canvas,
           curve({{foot.x + thick * 1.2, foot.y + thick * 0.3}, {foot.x + thick * 0.3, foot.y - thick}, at(0.12)}),
           {thick * 0.5, ink, 0, 0.75, 0.2, 0.6});
    stroke(canvas, curve(trunk), {thick, ink, 0, 0.02, 0.22, height / 260});
    // Thinner and shifted left, towards the light, so a dark rim is left on the right.
    stroke(canvas, curve(lit), {thick * 0.62, bark, 0.15, 0.02, 0.1, height / 260});
    for (int i = 0; i < int(height / 9); ++i) { // scales of the bark
        const auto spot = at(canvas.dice.between(0.02, 0.75));
        const double size = thick * canvas.dice.between(0.1, 0.22),
                     x = spot.x + thick * canvas.dice.between(-0.3, 0.25);
        flick(canvas, {x - size, spot.y}, {x + size, spot.y + size * 0.4}, std::max(height / 500, 0.5), ink.faded(0.8),
              size * 0.8);
    }

    struct Bough
    {
        double share, side, reach;
    };
    const std::array<Bough, 7> boughs{{{0.42, -1, 0.36},
                                       {0.5, 1, 0.42},
                                       {0.6, -1, 0.3},
                                       {0.68, 1, 0.25},
                                       {0.76, -1, 0.25},
                                       {0.85, 1, 0.2},
                                       {0.92, -1, 0.13}}};
    for (const auto& bough : boughs) {
        // A trunk that leans left gets its boughs mirrored, so the one with the longest reach in
        // the table stays on the side of the lean.
        const double side = lean < 0 ? -bough.side : bough.side;
        const double reach = bough.reach * height * canvas.dice.between(0.85, 1.2);
        const Spot root = at(bough.share),
                   end{root.x + side * reach, root.y - height * canvas.dice.between(-0.01, 0.035)};
        // Lower than the root, so the bough sags before it reaches its end.
        const Spot elbow{std::lerp(root.x, end.x, 0.5), root.y + height * 0.022};
        stroke(canvas, curve({root, elbow, end}), {height * 0.02, ink, 0.1, 0.05, 0.35, height / 320});
        // For a height of 300 and a reach of 108 there are 3 pads, at 0.38, 0.69 and 1 of the
        // bough. A single pad is treated apart, as pads - 1 would be 0.
        const int pads = reach > height * 0.2 ? 3 : reach > height * 0.1 ? 2 : 1;
        for (int i = 0; i < pads; ++i) {
            const double along = pads == 1 ? 0.8 : 0.38 + 0.62 * i / (pads - 1);
            const double drop = i % 2 ? 0.022 : -0.012;
            needles(canvas, {std::lerp(root.x, end.x, along), std::lerp(root.y, end.y, along) + height * drop},
                    height * 0.088 * canvas.dice.between(0.85, 1.2), height, haze);
        }
    }
    needles(canvas, at(1), height * 0.085, height, haze);
}

void grove(Canvas& canvas, const Box& box, int trees, double haze)
{
    for (int i = 0; i < trees; ++i) {
        const Spot foot{box.x + canvas.dice.unit() * box.width, box.y + canvas.dice.unit() * box.height};
        const double size = canvas.dice.between(7, 15);
        const auto ink = mix(palette::ink, Light().mist, haze), leaf = mix(rgb(0x4A7355), Light().mist, haze);
        flick(canvas, foot, {foot.x + canvas.dice.between(-2, 2), foot.y - size}, 0.9, ink);
        for (int j = 0; j < 7; ++j) {
            const Spot dot{foot.x + canvas.dice.between(-0.42, 0.42) * size,
                           foot.y - size * canvas.dice.between(0.5, 1.15)};
            flick(canvas, {dot.x - size * 0.17, dot.y}, {dot.x + size * 0.17, dot.y + 0.5}, size * 0.1,
                  (j % 3 ? leaf : ink).faded(0.85));
        }
    }
}

// A wedge with its leader to the left: bird 0 is in front, 1 and 2 are in row 1, 3 and 4 in row 2.
// Odd ones fly below, even ones above.
void birds(Canvas& canvas, Spot first, int count, double size, double spread)
{
    for (int i = 0; i < count; ++i) {
        const double row = std::ceil(i / 2.0), side = i % 2 ? 1 : -1;
        const Spot middle{first.x + row * spread * (side > 0 ? 0.9 : 1.05) + canvas.dice.between(-3, 3),
                          first.y + side * row * spread * 0.36 + canvas.dice.between(-3, 3)};
        const double lift = size * canvas.dice.between(0.2, 0.5);
        flick(canvas, {middle.x - size, middle.y - lift}, middle, size * 0.07, palette::ink.faded(0.85), -size * 0.22);
        flick(canvas, middle, {middle.x + size, middle.y - lift}, size * 0.07, palette::ink.faded(0.85), -size * 0.22);
    }
}

void ripples(Canvas& canvas, const Box& box, int count, double alpha)
{
    for (int i = 0; i < count; ++i) {
        // v is 0 at the far edge and 1 at the near one, where ripples are longer and thicker,
        // which gives the water depth.
        const double v = canvas.dice.unit(), y = box.y + v * box.height;
        const double length = canvas.dice.between(20, 110) * (0.4 + v), x = box.x + canvas.dice.unit() * box.width;
        const double slant = canvas.dice.between(-1, 1), strength = canvas.dice.between(0.4, 1);
        flick(canvas, {x, y}, {x + length, y + slant}, 0.5 + v * 0.7, palette::ink.faded(alpha * strength),
              canvas.dice.between(-2, 2));
    }
}

void boat(Canvas& canvas, Spot middle, double size)
{
    const auto at = [&](double x, double y) { return Spot{middle.x + x * size, middle.y + y * size}; };
    // Only traces the path, along the upper rim and back under the keel; the fill closes it.
    const auto hull = [&] {
        cairo_move_to(canvas, at(-0.55, -0.1).x, at(0, -0.1).y);
        cairo_curve_to(canvas, at(-0.3, 0).x, at(0, 0.07).y, at(0.3, 0).x, at(0, 0.07).y, at(0.58, 0).x,
                       at(0, -0.14).y);
        cairo_curve_to(canvas, at(0.35, 0).x, at(0, 0.2).y, at(-0.35, 0).x, at(0, 0.2).y, at(-0.55, 0).x,
                       at(0, -0.1).y);
    };
    hull();
    canvas.use(rgb(0x4A3426));
    cairo_fill(canvas);
    cairo_move_to(canvas, at(-0.18, 0).x, at(0, 0.03).y); // the mat roof
    cairo_curve_to(canvas, at(-0.17, 0).x, at(0, -0.2).y, at(0.2, 0).x, at(0, -0.2).y, at(0.22, 0).x, at(0, 0.03).y);
    canvas.use(rgb(0xA98B5A));
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, std::max(size / 50, 0.8));
    // The path is not closed, so no line crosses where the roof meets the hull.
    cairo_stroke(canvas);
    flick(canvas, at(0.4, 0), at(0.36, -0.3), size * 0.045, palette::ink); // the boatman and his pole
    flick(canvas, at(0.27, -0.24), at(0.47, -0.24), size * 0.03, rgb(0xA98B5A));
    flick(canvas, at(0.62, -0.42), at(0.48, 0.3), size * 0.012, palette::ink);
    flick(canvas, at(-0.6, 0.2), at(0.65, 0.2), size * 0.02, palette::ink.faded(0.3));
}

} // namespace content::art
