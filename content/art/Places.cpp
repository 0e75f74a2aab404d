/*
 * Draws buildings, walls and banners as vector shapes, and composes a whole town from them. Each
 * takes a haze that pulls its colours toward the mist, which is how distance is shown. tower sets
 * a roof on each storey, and city calls tower, roof and wall from the farthest row to the gate,
 * since nearer things simply paint over farther ones. Walls and the city draw chance from the
 * canvas's dice, so the order of the draws decides the picture. Most shapes are filled with the
 * path kept, then outlined from that same path.
 */
#include "content/art/Places.h"

#include "content/art/Brush.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

namespace {

Color hazy(const Color& color, double haze) { return mix(color, Light().mist, haze); }

// A colour that falls from light above to dark below.
void fillFalling(Canvas& canvas, double top, double bottom, const Color& light, const Color& dark)
{
    // The gradient runs between two heights in the canvas's coordinates and not over the shape, so
    // callers pass the shape's own top and bottom.
    auto* fall = cairo_pattern_create_linear(0, top, 0, bottom);
    cairo_pattern_add_color_stop_rgb(fall, 0, light.red, light.green, light.blue);
    cairo_pattern_add_color_stop_rgb(fall, 1, dark.red, dark.green, dark.blue);
    cairo_set_source(canvas, fall);
    // The canvas holds its own reference to the source, so the pattern can be let go before the
    // fill.
    cairo_pattern_destroy(fall);
    // Fills whatever path the caller has built and keeps it for the outline. The gradient stays
    // the source, so a caller sets its ink before the stroke.
    cairo_fill_preserve(canvas);
}

} // namespace

void roof(Canvas& canvas, const Roof& roof)
{
    // The eave point is the middle of the lower edge; the corners are lifted by 0.3 of the height
    // above it. For a height of 100 they lie 30 up, while the bow before them is pulled to 10.5,
    // which gives the upward sweep.
    const double half = roof.width / 2, lift = roof.height * 0.3, ridge = half * roof.ridge, x = roof.eave.x,
                 y = roof.eave.y;
    const auto ink = hazy(palette::ink, roof.haze), tiles = hazy(roof.tiles, roof.haze);
    const double thin = std::max(roof.width / 240, 0.7);

    // Down from the ridge in a hollow bow, then up again at the corners.
    const auto slope = [&](double side) {
        cairo_curve_to(canvas, x + side * (ridge + half * 0.1), y - roof.height * 0.5, x + side * half * 0.72,
                       y - lift * 0.35, x + side * half, y - lift);
    };
    cairo_new_path(canvas);
    cairo_move_to(canvas, x + ridge, y - roof.height);
    slope(1);
    // Along the eave to the middle and on to the left corner; the two curves mirror each other.
    cairo_curve_to(canvas, x + half * 0.78, y + lift * 0.05, x + half * 0.5, y, x, y);
    cairo_curve_to(canvas, x - half * 0.5, y, x - half * 0.78, y + lift * 0.05, x - half, y - lift);
    // The left slope is the right one run backwards, with its control points in reverse order,
    // because the path climbs here. A change to slope has to be made here too, or the roof turns
    // lopsided.
    cairo_curve_to(canvas, x - half * 0.72, y - lift * 0.35, x - ridge - half * 0.1, y - roof.height * 0.5, x - ridge,
                   y - roof.height);
    cairo_close_path(canvas);
    fillFalling(canvas, y - roof.height, y, mix(tiles, palette::paper, 0.2), mix(tiles, ink, 0.35));
    canvas.use(ink);
    cairo_set_line_width(canvas, thin * 1.6);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    // Stroking clears the path, so a copy is kept to clip the tile lines; it is freed after that.
    auto* outline = cairo_copy_path(canvas);
    cairo_stroke(canvas);

    {
        const Saved saved(canvas);
        cairo_append_path(canvas, outline);
        cairo_clip(canvas);
        // One line for about 7 of width, and no fewer than 9 spaces: a roof 140 wide gets 20
        // spaces and 21 lines.
        const int rows = std::max(int(roof.width / 7), 9);
        canvas.use(ink.faded(0.55));
        cairo_set_line_width(canvas, thin * 0.8);
        for (int i = 0; i <= rows; ++i) {
            // Runs from -1 at the left to 1 at the right. Scaling it by the ridge above and by
            // nearly the half width below makes the lines spread like the slopes.
            const double t = 2.0 * i / rows - 1;
            cairo_move_to(canvas, x + t * ridge, y - roof.height);
            // Ends 2 below the eave, so that the clip and not the line's end forms the lower edge.
            cairo_curve_to(canvas, x + t * (ridge + half * 0.12), y - roof.height * 0.5, x + t * half * 0.8,
                           y - lift * 0.6, x + t * half * 0.97, y + 2);
        }
        // One stroke for the lot keeps the half clear ink even where the lines crowd together at
        // the ridge.
        cairo_stroke(canvas);
    }
    cairo_path_destroy(outline);

    // The ridge with its two beaked ends, and the gilt edge of the eave.
    canvas.use(ink);
    cairo_set_line_width(canvas, std::max(roof.height * 0.1, 1.4));
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    cairo_move_to(canvas, x - ridge, y - roof.height);
    cairo_line_to(canvas, x + ridge, y - roof.height);
    cairo_stroke(canvas);
    for (const double side : {-1.0, 1.0}) {
        const Spot end{x + side * ridge, y - roof.height};
        // The bend changes its sign with the side, as the offsets do, so the two ends mirror each
        // other. The first stroke rises from the ridge, the second beyond the corner of the eave.
        flick(canvas, {end.x - side * roof.height * 0.06, end.y + roof.height * 0.05},
              {end.x + side * roof.height * 0.05, end.y - roof.height * 0.3}, roof.height * 0.055, ink,
              -side * roof.height * 0.12);
        flick(canvas, {x + side * half * 0.9, y - lift * 0.75}, {x + side * half * 1.035, y - lift * 1.55}, thin * 1.4,
              ink, side * lift * 0.2);
    }
    canvas.use(hazy(palette::gold, roof.haze));
    cairo_set_line_width(canvas, thin * 1.3);
    cairo_move_to(canvas, x - half * 0.97, y - lift * 0.86);
    // Follows the eave's curve a little lower, by 1.5 thin lines in the middle, so the gold shows
    // beneath the dark outline.
    cairo_curve_to(canvas, x - half * 0.76, y + lift * 0.12, x - half * 0.5, y + thin * 1.5, x, y + thin * 1.5);
    cairo_curve_to(canvas, x + half * 0.5, y + thin * 1.5, x + half * 0.76, y + lift * 0.12, x + half * 0.97,
                   y - lift * 0.86);
    cairo_stroke(canvas);
}

double tower(Canvas& canvas, const Tower& tower)
{
    const auto ink = hazy(palette::ink, tower.haze), red = hazy(rgb(0xA3362C), tower.haze);
    const auto dark = hazy(rgb(0x2B1B16), tower.haze), glow = hazy(rgb(0xF2C66E), tower.haze);
    const auto gold = hazy(palette::gold, tower.haze);
    double y = tower.foot.y, width = tower.width;
    for (int storey = 0; storey < tower.storeys; ++storey) {
        const bool last = storey + 1 == tower.storeys;
        const double height = width * 0.26, left = tower.foot.x - width / 2, top = y - height;
        cairo_rectangle(canvas, left, top, width, height);
        canvas.use(dark);
        cairo_fill(canvas);

        // Lit lattice between red columns, a rail before them and brackets above.
        const int bays = 7;
        const double bay = width / bays;
        // A window takes the middle 0.6 of its bay. The fourth of seven is the brightest and
        // solid; the rest let the dark wall through a little.
        for (int i = 0; i < bays; ++i) {
            const Box window{left + i * bay + bay * 0.2, top + height * 0.3, bay * 0.6, height * 0.42};
            canvas.use(i == bays / 2 ? mix(glow, rgb(0xFFF1C8), 0.5) : glow.faded(0.85));
            cairo_rectangle(canvas, window.x, window.y, window.width, window.height);
            cairo_fill(canvas);
            canvas.use(dark);
            cairo_set_line_width(canvas, std::max(width / 420, 0.5));
            for (int j = 1; j < 4; ++j) {
                cairo_move_to(canvas, window.x + window.width * j / 4, window.y);
                cairo_line_to(canvas, window.x + window.width * j / 4, window.bottom());
            }
            cairo_move_to(canvas, window.x, window.y + window.height * 0.4);
            cairo_line_to(canvas, window.right(), window.y + window.height * 0.4);
            cairo_stroke(canvas);
        }
        for (int i = 0; i <= bays; ++i) {
            const double column = left + i * bay, thick = std::max(width * 0.018, 1.6);
            cairo_rectangle(canvas, column - thick / 2, top, thick, height);
            // Columns darken from left to right, up to 0.35 ink at the eighth, which rounds the
            // storey as if lit from the left.
            canvas.use(mix(red, ink, i * 0.05));
            cairo_fill(canvas);
        }
        canvas.use(red);
        cairo_rectangle(canvas, left - width * 0.03, y - height * 0.2, width * 1.06, height * 0.07);
        cairo_rectangle(canvas, left - width * 0.03, y - height * 0.05, width * 1.06, height * 0.05);
        // The posts are spread over 1.055 of the width while the rails take 1.06; the small rest
        // gives the last post room to end with the rails.
        for (int i = 0; i <= bays * 3; ++i)
            cairo_rectangle(canvas, left - width * 0.03 + i * width * 1.055 / (bays * 3), y - height * 0.2,
                            std::max(width / 240, 0.7), height * 0.2);
        cairo_fill(canvas);
        for (int i = 0; i < bays * 4; ++i) {
            canvas.use(i % 2 ? hazy(rgb(0x3F7F76), tower.haze) : gold);
            // Each block takes 0.7 of its share and begins 0.15 into it, so the gaps to both sides
            // are equal.
            cairo_rectangle(canvas, left + (i + 0.15) * width / (bays * 4), top + height * 0.02,
                            width / (bays * 4) * 0.7, height * 0.12);
            cairo_fill(canvas);
        }
        const double roofHeight = width * (last ? 0.24 : 0.15);
        roof(canvas, {{tower.foot.x, top + height * 0.04},
                      width * 1.42,
                      roofHeight,
                      last ? 0.46 : 0.62,
                      tower.tiles,
                      tower.haze});
        // The next storey begins 0.8 up the roof and is painted later, so it hides the ridge and
        // seems to rise out of the roof. The last roof counts in full.
        y = top - roofHeight * (last ? 1 : 0.8);
        width *= 0.74;
    }
    return tower.foot.y - y;
}

void wall(Canvas& canvas, const Wall& wall)
{
    const auto& box = wall.box;
    const auto ink = hazy(palette::ink, wall.haze), stone = hazy(rgb(0x8C8474), wall.haze);
    // The merlons rise above the box and the foot leans out beyond its sides, so a wall takes more
    // room than its box. Courses are a thirteenth of the height, but no less than 3.
    const double merlon = box.height * 0.11, lean = box.height * 0.05, course = std::max(box.height / 13, 3.0);
    cairo_move_to(canvas, box.x, box.y);
    cairo_line_to(canvas, box.right(), box.y);
    cairo_line_to(canvas, box.right() + lean, box.bottom());
    cairo_line_to(canvas, box.x - lean, box.bottom());
    cairo_close_path(canvas);
    fillFalling(canvas, box.y, box.bottom(), mix(stone, palette::paper, 0.28), mix(stone, ink, 0.3));
    auto* outline = cairo_copy_path(canvas);
    // The fill kept its path; it is dropped here, and the copy is added again for the clip and
    // later for the edge.
    cairo_new_path(canvas);
    {
        const Saved saved(canvas);
        cairo_append_path(canvas, outline);
        cairo_clip(canvas);
        cairo_set_line_width(canvas, 0.8);
        bool odd = false;
        for (double y = box.y; y < box.bottom(); y += course, odd = !odd) {
            canvas.use(ink.faded(0.3));
            cairo_move_to(canvas, box.x - lean, y);
            cairo_line_to(canvas, box.right() + lean, y);
            cairo_stroke(canvas);
            // Stones are 2.2 courses long and odd rows start 1.1 in, half a stone, so the upright
            // joints do not line up.
            for (double x = box.x - lean + (odd ? course * 1.1 : 0); x < box.right() + lean; x += course * 2.2) {
                // About one stone in five is tinted, darker or lighter with equal chance. The
                // number of draws depends on the wall's size, so resizing a wall also changes what
                // is drawn from the same dice after it.
                if (canvas.dice.unit() < 0.22) {
                    canvas.use(canvas.dice.unit() < 0.5 ? ink.faded(0.12) : palette::paper.faded(0.16));
                    cairo_rectangle(canvas, x, y, course * 2.2, course);
                    cairo_fill(canvas);
                }
                canvas.use(ink.faded(0.22));
                cairo_move_to(canvas, x, y);
                cairo_line_to(canvas, x, y + course);
                cairo_stroke(canvas);
            }
        }
    }
    // The edge is stroked after the clip is gone, so its full width shows and it covers the ends
    // of the joints. The path now holds the outline, so the copy can be freed.
    cairo_append_path(canvas, outline);
    cairo_path_destroy(outline);
    canvas.use(ink);
    cairo_set_line_width(canvas, std::max(box.height / 110, 1.0));
    cairo_stroke(canvas);

    // Gaps are 0.55 of a merlon: with a height of 100 they are 11 wide and start 17.05 apart. One
    // that would end more than 1 beyond the right side is left out.
    for (double x = box.x; x + merlon <= box.right() + 1; x += merlon * 1.55) {
        // One unit higher than it rises, so that it sinks into the wall and leaves no seam.
        cairo_rectangle(canvas, x, box.y - merlon, merlon, merlon + 1);
        fillFalling(canvas, box.y - merlon, box.y, mix(stone, palette::paper, 0.38), mix(stone, palette::paper, 0.12));
        canvas.use(ink);
        cairo_set_line_width(canvas, std::max(box.height / 150, 0.8));
        cairo_stroke(canvas);
    }
    if (wall.gate <= 0) return;
    const double half = wall.gate / 2, middle = box.middle().x, spring = box.bottom() - box.height * 0.42;
    // The wider stone frame comes first and the dark opening over it, which leaves a rim of 0.16
    // of the half width.
    for (const bool inner : {false, true}) {
        const double reach = inner ? half : half * 1.16;
        cairo_move_to(canvas, middle - reach, box.bottom());
        cairo_line_to(canvas, middle - reach, spring);
        // From pi to 2 pi Cairo's arc runs over the top, as y points down. It starts where the
        // left upright ends, so the two join without an extra line.
        cairo_arc(canvas, middle, spring, reach, std::numbers::pi, 2 * std::numbers::pi);
        cairo_line_to(canvas, middle + reach, box.bottom());
        cairo_close_path(canvas);
        canvas.use(inner ? hazy(rgb(0x2A1712), wall.haze) : mix(stone, palette::paper, 0.35));
        cairo_fill_preserve(canvas);
        canvas.use(ink);
        cairo_set_line_width(canvas, 1.2);
        cairo_stroke(canvas);
    }
}

void city(Canvas& canvas, const Box& box, double haze)
{
    auto& dice = canvas.dice;
    // The wall takes the lowest fifth of the box; houses, towers and the gate are placed from its
    // top edge.
    const double high = box.height * 0.2, line = box.bottom() - high; // the top of the wall
    const double middle = box.middle().x;
    // Drawn once before the rows, so all of them climb the same hills and differ only in how far
    // up they stand.
    const double hills[]{dice.between(0, 6), dice.between(0, 6)}; // the town climbs them
    for (int row = 0; row < 5; ++row) {
        // far falls from 1 for the first row to 0 for the last. Houses grow from 0.12 to 0.26 of
        // the box's height meanwhile, and the added haze drops from 0.4 to nothing.
        const double far = 1 - row / 4.0, dim = std::min(haze + far * 0.4, 1.0),
                     size = box.height * (0.26 - far * 0.14);
        const auto ground = [&](double x) {
            const double along = (x - middle) / box.width;
            const double swell = 0.5 + 0.3 * std::sin(along * 9 + hills[0]) + 0.2 * std::sin(along * 21 + hills[1]);
            // The hills are highest around the middle: the bracket gives 1 there and 0.45 at the
            // sides. In the nearest row far is 0, so its ground is level and lies just below the
            // wall's top, which hides the feet of the houses.
            return line + high * 0.1 - far * box.height * (0.12 + 0.3 * swell * (1 - 2.2 * along * along));
        };
        for (double x = box.x + size * dice.between(0.5, 1); x < box.right() - size * 0.5;) {
            const double y = ground(x), width = size * dice.between(0.8, 1.4);
            const double kind = dice.unit();
            // x moves on before any of the exits below, so a skipped plot still takes its room and
            // the loop comes to an end. From here on, the plot lies to the left of x.
            x += width * dice.between(0.75, 1.15);
            // Tested after the draws for this plot, so a house left out does not shift the chance
            // of the next ones. 0.42 of the height stays just within the gate's half width of
            // 0.45.
            if (std::abs(x - width - middle) < box.height * 0.42 && row == 4) continue; // the gate tower stands there
            if (kind < 0.28) {                                                          // a garden between the houses
                grove(canvas, {x - width * 1.3, y - size * 0.5, width * 1.1, size * 0.55}, 4, dim);
                continue;
            }
            // Of all plots, 28 in 100 are gardens and 7 are towers, of which 3 have three storeys;
            // the other 65 become houses.
            if (kind > 0.93) {
                tower(canvas, {{x - width * 0.5, y + high * 0.2}, size * 0.9, kind > 0.97 ? 3 : 2, dim});
                continue;
            }
            const double at = x - width * 0.5, lift = size * dice.between(0.3, 0.42);
            canvas.use(hazy(dice.unit() < 0.22 ? rgb(0x8E3A2E) : rgb(0xD8C7A2), dim));
            // The walls go down past the ground by half the city wall's height, so that slopes
            // between neighbours leave no gap; nearer rows or the wall cover the rest.
            cairo_rectangle(canvas, at - width * 0.36, y - lift, width * 0.72, lift + high * 0.5);
            cairo_fill(canvas);
            canvas.use(hazy(palette::ink, dim).faded(0.75));
            for (int i = 0; i < 3; ++i)
                cairo_rectangle(canvas, at + (i - 1) * width * 0.22 - width * 0.05, y - lift * 0.7, width * 0.1,
                                lift * 0.4);
            cairo_fill(canvas);
            // The values in braces are worked out from left to right, so the ridge is drawn before
            // the colour. In the brackets of a plain call that order would not be fixed.
            roof(canvas, {{at, y - lift},
                          width,
                          size * 0.34,
                          dice.between(0.5, 0.7),
                          dice.unit() < 0.15 ? rgb(0x8A6A2E) : rgb(0x4A6069),
                          dim});
        }
        // Laid after its row, so it veils this row and those behind it but not the nearer ones;
        // the farthest row gets four such veils and the nearest adds none.
        mist(canvas, {box.x, line - box.height * 0.5, box.width, box.height * 0.5}, 0.1 * far);
    }
    // These two stand behind the wall and so have to be painted before it; a little more haze sets
    // them back.
    tower(canvas, {{box.x + box.width * 0.2, line - box.height * 0.1}, box.height * 0.3, 3, haze + 0.14});
    tower(canvas, {{box.x + box.width * 0.79, line - box.height * 0.07}, box.height * 0.34, 2, haze + 0.14});
    wall(canvas, {{box.x, line, box.width, high}, haze});
    // Painted after the wall, with their feet just above its top edge, so they seem to stand on
    // it.
    for (const double at : {0.035, 0.965})
        tower(canvas, {{box.x + at * box.width, line - high * 0.06}, box.height * 0.2, 1, haze});
    const double gate = box.height * 0.9;
    // Its top is 0.28 higher than the long wall's and its height is 1.28 of it, so both end on the
    // same ground line.
    wall(canvas, {{middle - gate / 2, line - high * 0.28, gate, high * 1.28}, haze, high * 0.75});
    // In a box 100 high the wall's top is at 20 and the tower's foot at 26. Being 56 wide with two
    // storeys, it rises another 42, to 68.
    tower(canvas, {{middle, line - high * 0.3}, box.height * 0.56, 2, haze});
}

void banner(Canvas& canvas, const Banner& banner)
{
    const double height = banner.height, x = banner.foot.x, top = banner.foot.y - height;
    const auto ink = hazy(palette::ink, banner.haze), silk = hazy(banner.silk, banner.haze);
    canvas.use(ink);
    cairo_set_line_width(canvas, std::max(height / 60, 1.2));
    cairo_move_to(canvas, x, banner.foot.y);
    cairo_line_to(canvas, x, top);
    cairo_stroke(canvas);
    flick(canvas, {x, top + height * 0.01}, {x, top - height * 0.1}, height * 0.016, hazy(palette::gold, banner.haze));

    const double length = height * 0.52 * banner.wind, deep = height * 0.5;
    // Maps a place on the cloth to the canvas: share runs from 0 at the pole to 1 at the free
    // edge, down from the upper to the lower edge. The sway grows with share, so the cloth stays
    // fixed at the pole. Its phase depends on x, so banners side by side do not wave in step.
    const auto wave = [&](double share, double down) {
        const double sway = std::sin(share * 5.5 + x * 0.7) * height * 0.035 * share;
        return Spot{x + length * share, top + height * 0.03 + down * deep * (1 - share * 0.12) + sway};
    };
    cairo_new_path(canvas);
    // Goes out along the upper edge; after the tongues a second loop comes back along the lower
    // one. The first cairo_line_to acts as a move, as the path is new.
    for (int i = 0; i <= 20; ++i)
        cairo_line_to(canvas, wave(i / 20.0, 0).x, wave(i / 20.0, 0).y);
    const int flames = 4; // the free edge is cut into tongues
    for (int i = 0; i < flames; ++i) {
        // Tips reach beyond the edge at 1.16 and notches cut back to 0.93. The last notch has down
        // = 1, so it meets the lower edge, where the way back begins.
        const auto tip = wave(1.16, (i + 0.6) / flames), notch = wave(0.93, (i + 1.0) / flames);
        cairo_line_to(canvas, tip.x, tip.y);
        cairo_line_to(canvas, notch.x, notch.y);
    }
    for (int i = 19; i >= 0; --i)
        cairo_line_to(canvas, wave(i / 20.0, 1).x, wave(i / 20.0, 1).y);
    cairo_close_path(canvas);
    auto* folds = cairo_pattern_create_linear(x, 0, x + length, 0);
    for (int i = 0; i <= 8; ++i) {
        // The cosine has the same phase as the sine in wave, so light and shade follow the slope
        // of the folds. A change to 5.5 or 0.7 has to be made in both places.
        const double light = std::cos(i / 8.0 * 5.5 + x * 0.7);
        const auto tone = light > 0 ? mix(silk, palette::cream, light * 0.2) : mix(silk, ink, -light * 0.3);
        cairo_pattern_add_color_stop_rgb(folds, i / 8.0, tone.red, tone.green, tone.blue);
    }
    cairo_set_source(canvas, folds);
    cairo_pattern_destroy(folds);
    cairo_fill_preserve(canvas);
    canvas.use(ink);
    cairo_set_line_width(canvas, std::max(height / 130, 0.8));
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_stroke(canvas);
    if (!banner.sign.empty())
        write(canvas, banner.sign, wave(0.48, 0.5),
              {.size = deep * 0.62, .color = hazy(palette::paper, banner.haze), .bold = true, .rough = height / 300});
}

} // namespace content::art
