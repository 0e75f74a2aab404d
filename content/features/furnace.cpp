// The halls in which pills and wine are made: a fire burns under the furnace, and steam rises from the vats.
#include "content/art/Brush.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/make/Clips.h"
#include "content/make/Loops.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::lightGold, palette::ink;

// Paints two workshop halls as still pictures and lays moving flames, smoke, sparks and steam over
// them in looping clips. The pictures are drawn back to front on a canvas of the shared width and
// height; the clips then refer to them by name, so a name in pictures() and in a Layer must agree.
// Fixed spots such as hearth, windowAt, vats and vatHeight tie the two together: the painted
// furnace or vat and whatever rises from it are placed from the same numbers. Titles and a panel
// are made alongside, and the Feature at the end hands out pictures, clips and settings.
constexpr double turn = 2 * std::numbers::pi;
constexpr int width = 1350, height = 1000;
constexpr Spot hearth{915, 905}; // where the fire burns
// Scales the drawn furnace and also sets how high the smoke starts in scene(), so the smoke stays
// at the lid when this changes.
constexpr double size = 0.86;    // of the furnace
constexpr double window = 318;   // its radius
constexpr Spot windowAt{790, 395};

// --- What one sees through the round window

void evening(Canvas& canvas)
{
    // Only the width is read and used for both directions, so the canvas must be square, as
    // roundWindow makes it.
    paper(canvas, canvas.box(), {.age = 0.4, .stains = 0.3});
    const double side = canvas.width();
    const Spot moon{side * 0.68, side * 0.27};
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - moon.x, y - moon.y) / side;
        const auto dusk = mix(rgb(0x35506B), rgb(0xE9A866), smooth(0.1, 0.78, y / side));
        // The sky is a wash over the paper and thins out around the moon: its cover is 0.82 - 0.5
        // = 0.32 at the moon's centre and 0.82 from 0.32 of the side outward, so the pale paper
        // shows as a glow.
        return dusk.faded(0.82 - 0.5 * (1 - smooth(0, 0.32, away)));
    });
    canvas.use(rgb(0xFFF3D2));
    cairo_arc(canvas, moon.x, moon.y, side * 0.075, 0, turn);
    cairo_fill(canvas);
    const Light light{.mist = rgb(0xE3B584), .high = rgb(0x2A4E6E), .middle = rgb(0x3D6A66), .low = rgb(0x9A7648)};
    range(canvas, {.room = {-40, side * 0.3, side + 80, side * 0.5}, .mountains = 6, .haze = 0.55}, light);
    mist(canvas, {0, side * 0.6, side, side * 0.25}, 0.8, light.mist);
    // The nearer range dips where the far one should be seen. The crest function gives 0.35 at x =
    // 0.45 but about 0.82 at the left end and 0.92 at the right.
    range(canvas,
          {.room = {-40, side * 0.48, side + 80, side * 0.5},
           .mountains = 5,
           .haze = 0.2,
           .crest = [](double x) { return 0.35 + 0.65 * std::abs(x - 0.45) * 1.6; }},
          light);
    mist(canvas, {0, side * 0.76, side, side * 0.2}, 0.8, light.mist);
    cloudBank(canvas, {side * 0.4, side * 0.36}, side * 0.3, 0.8);
    pine(canvas, {side * 0.16, side * 0.97}, side * 0.5, 0.3);
    birds(canvas, {side * 0.3, side * 0.2}, 4, 9, 24);
}

// Paints the view on a canvas of its own, puts it through a round clip, then covers the cut edge
// with rings. The clip must end with its block, or it would cut off the rings, which lie almost
// wholly outside the radius.
void roundWindow(Canvas& canvas)
{
    const int side = int(window * 2);
    Canvas view(side, side, "evening behind the hall");
    evening(view);
    {
        const Saved saved(canvas);
        cairo_arc(canvas, windowAt.x, windowAt.y, window, 0, turn);
        cairo_clip(canvas);
        canvas.put(view, windowAt.x - window, windowAt.y - window);
        canvas.use(ink.faded(0.35)); // the wall is thick: its shadow falls on the view
        cairo_set_line_width(canvas, 26);
        // The ring is shifted right and down, so its inner edge, at radius 311, comes about 14
        // inside that at the upper left, near 297, and shows there. At the lower right it lies
        // near 325, beyond the clip at 318, and nothing is seen: the light seems to come from the
        // upper left.
        cairo_arc(canvas, windowAt.x + 8, windowAt.y + 12, window + 6, 0, turn);
        cairo_stroke(canvas);
    }
    const Box around{windowAt.x - window, windowAt.y - window, 2 * window, 2 * window};
    // The dark ring comes first since the gold lines lie on it. It is 30 wide around radius 331
    // and so reaches from 316 to 346, two units over the edge of the view, which hides the seam.
    for (const auto& [reach, thick, isGold] : {std::tuple{window + 13, 30.0, false},
                                               {window + 27, 3.5, true},
                                               {window + 1, 3.0, true},
                                               {window + 13, 1.4, true}})
    {
        cairo_arc(canvas, windowAt.x, windowAt.y, reach, 0, turn);
        if (isGold)
            useGold(canvas, around, 0.95);
        else
            canvas.use(rgb(0x4A1F18));
        cairo_set_line_width(canvas, thick);
        cairo_stroke(canvas);
    }
}

// --- The hall

void pillar(Canvas& canvas, double x, double wide)
{
    // x is the middle of the shaft. The shaft ends at 850, below the floor line at 838, and the
    // stone from 822 to 862 hides that end, so both must move together with the floor.
    const Box box{x - wide / 2, 0, wide, 850};
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    gradient(
        canvas, box,
        {{0, rgb(0x3A100E)}, {0.3, rgb(0xA83228)}, {0.42, rgb(0xC4503C)}, {0.6, rgb(0x8C2620)}, {1, rgb(0x2A0B0A)}});
    cairo_fill(canvas);
    for (const double y : {108.0, 760.0}) {
        const Box band{box.x - 3, y, wide + 6, 30};
        cairo_rectangle(canvas, band.x, band.y, band.width, band.height);
        useGold(canvas, band);
        cairo_fill_preserve(canvas);
        canvas.use(ink.faded(0.8));
        cairo_set_line_width(canvas, 2);
        cairo_stroke(canvas);
    }
    const Box foot{box.x - 16, 822, wide + 32, 40}; // on a stone
    cairo_rectangle(canvas, foot.x, foot.y, foot.width, foot.height);
    gradient(canvas, foot, {{0, rgb(0x4A4540)}, {0.35, rgb(0x9A9082)}, {1, rgb(0x2C2926)}});
    cairo_fill(canvas);
}

// The clouds, nine of them from x = 75 to 1275, are gathered into one path and stroked once.
void beam(Canvas& canvas)
{
    const Box box{0, 0, width, 92};
    cairo_rectangle(canvas, 0, 0, width, box.height);
    gradient(canvas, box, {{0, rgb(0x1E3A44)}, {0.7, rgb(0x2F5F6A)}, {1, rgb(0x14262C)}}, false);
    cairo_fill(canvas);
    canvas.use(lightGold.faded(0.5));
    cairo_set_line_width(canvas, 2.4);
    for (double x = 75; x < width; x += 150)
        cloudPath(canvas, {x, 48}, 70);
    cairo_stroke(canvas);
    // The rule runs from -675 to 2025, far past both sides of the picture, so that its ends are
    // never seen.
    goldRule(canvas, {-width * 0.5, 92}, {width * 1.5, 92}, 5);
}

// The parameter hides the constant of the same name. It is the point the boards fan out from and
// the light is centred near; the brewery, which has no furnace, passes a spot of its own.
void floor(Canvas& canvas, const Spot& hearth)
{
    const double line = 838;
    cairo_rectangle(canvas, 0, line, width, height - line);
    gradient(canvas, {0, line, width, height - line}, {{0, rgb(0x2A1A14)}, {0.5, rgb(0x4A2E20)}, {1, rgb(0x2E1C14)}},
             false);
    cairo_fill(canvas);
    // Each board edge is 62 from the next at the back and 150 at the front, which gives the
    // perspective. The lines run past the sides of the picture, where they are cut off.
    for (int i = -14; i <= 14; ++i) // boards run toward the viewer
        flick(canvas, {hearth.x + i * 62.0, line}, {hearth.x + i * 150.0, double(height)}, 2.4, rgb(0x120A07, 0.75));
    canvas.shade({0, line - 4, width, height - line + 4}, [&](double x, double y) { // the fire shines on it
        // An ellipse 430 by 90 in half-axes, centred 24 below the given point. For y = 905 it ends
        // at 905 + 24 - 90 = 839, just under the floor line at 838, so no light spills onto the
        // wall. The coordinates are those of the canvas, not of the shaded box.
        const double away = std::hypot((x - hearth.x) / 430, (y - hearth.y - 24) / 90);
        return rgb(0xFF9A3C, 0.5 * std::pow(1 - smooth(0, 1, away), 1.5));
    });
}

// --- The furnace: a bronze vessel on three legs, over burning logs

void logs(Canvas& canvas)
{
    // Offsets are from the hearth in canvas units, not in the scaled units of furnace(). Each log
    // is finished before the next, so later ones cross over earlier ones.
    for (const auto& [fromX, fromY, toX, toY] :
         {std::tuple{-96.0, 34.0, 70.0, 14.0}, {100.0, 36.0, -66.0, 12.0}, {-70.0, 44.0, 82.0, 42.0}})
    {
        const Spot from{hearth.x + fromX, hearth.y + fromY}, to{hearth.x + toX, hearth.y + toY};
        cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
        // The same line is stroked three times, ever thinner: 26 and then 20 leaves an ink outline
        // of 3 on either side, and 5 leaves a glowing core.
        for (const auto& [thick, color] : {std::pair{26.0, ink}, {20.0, rgb(0x4A2A1C)}, {5.0, rgb(0xE8702A)}}) {
            cairo_move_to(canvas, from.x, from.y);
            cairo_line_to(canvas, to.x, to.y);
            canvas.use(color);
            cairo_set_line_width(canvas, thick);
            cairo_stroke(canvas);
        }
    }
    // The line cap is state of the canvas and nothing here saves it, so it is set back by hand for
    // whatever is drawn next.
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_BUTT);
}

// Only sets the source; the caller fills or strokes. The colours run from left to right, so just x
// and width of the box matter, and legs and handles pass a height of 1.
void bronze(Canvas& canvas, const Box& box)
{
    gradient(canvas, box,
             {{0, rgb(0x1E2A26)},
              {0.2, rgb(0x4E6B58)},
              {0.38, rgb(0xC2A968)},
              {0.5, rgb(0x7E8B62)},
              {0.78, rgb(0x35463C)},
              {1, rgb(0x141C19)}});
}

// The fill has to keep the path for the outline, and the stroke then uses it up, so each part
// needs a new path before the next call.
void cast(Canvas& canvas, const Box& light, double line = 5) // fills and inks the present path
{
    bronze(canvas, light);
    cairo_fill_preserve(canvas);
    canvas.use(ink);
    cairo_set_line_width(canvas, line);
    cairo_stroke(canvas);
}

// Draws around the hearth as origin, with up being negative y, and everything including line
// widths shrinks by size. Parts go from back to front: the belly covers the tops of the legs, and
// the rim covers where belly and handles meet. The saved state is restored at the end, since
// logs() counts on plain canvas coordinates.
void furnace(Canvas& canvas)
{
    const Saved saved(canvas);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_translate(canvas, hearth.x, hearth.y);
    cairo_scale(canvas, size, size);
    // Belly, rim and lid share this box for their bronze, so that the highlight falls at the same
    // x on all three and they look like one vessel.
    const Box whole{-165, -420, 330, 420};

    for (const double side : {-1.0, 0.0, 1.0}) { // legs, swung out below
        // The middle leg ends at -14 and the outer two at 34, so it looks farther away. On the
        // canvas that is about 893 against 934.
        const double x = side * 108, lean = side * 26, drop = side == 0 ? -14 : 34;
        cairo_move_to(canvas, x - 22, -130);
        cairo_curve_to(canvas, x - 26, -70, x + lean - 14, -40, x + lean - 24, drop);
        cairo_line_to(canvas, x + lean + 24, drop);
        cairo_curve_to(canvas, x + lean + 14, -40, x + 26, -70, x + 22, -130);
        cairo_close_path(canvas);
        cast(canvas, {x - 34, 0, 68, 1});
    }
    for (const double side : {-1.0, 1.0}) { // handles stand up beside the lid
        cairo_move_to(canvas, side * 132, -262);
        cairo_curve_to(canvas, side * 176, -280, side * 192, -350, side * 152, -356);
        cairo_curve_to(canvas, side * 132, -356, side * 136, -318, side * 112, -300);
        cairo_set_line_width(canvas, 28);
        canvas.use(ink);
        // The handle is an open curve, not an outline. A stroke of 28 in ink under one of 18 in
        // bronze gives it a rim of 5 on each side, and the path must be kept between the two.
        cairo_stroke_preserve(canvas);
        cairo_set_line_width(canvas, 18);
        bronze(canvas, {side * 150 - 40, 0, 80, 1});
        cairo_stroke(canvas);
    }
    cairo_move_to(canvas, -150, -262); // the belly
    cairo_curve_to(canvas, -186, -190, -150, -92, -60, -74);
    cairo_line_to(canvas, 60, -74);
    cairo_curve_to(canvas, 150, -92, 186, -190, 150, -262);
    cairo_close_path(canvas);
    cast(canvas, whole);
    {
        const Saved inside(canvas); // a band of clouds around it
        canvas.use(lightGold.faded(0.6));
        cairo_set_line_width(canvas, 3);
        for (const double x : {-112.0, -38.0, 38.0, 112.0})
            cloudPath(canvas, {x, -180}, 58);
        cairo_stroke(canvas);
        for (const double y : {-218.0, -140.0}) {
            cairo_move_to(canvas, -163, y);
            cairo_curve_to(canvas, -80, y + 14, 80, y + 14, 163, y);
            useGold(canvas, whole, 0.75);
            cairo_set_line_width(canvas, 4);
            cairo_stroke(canvas);
        }
    }
    cairo_rectangle(canvas, -164, -284, 328, 26); // the rim
    cast(canvas, whole);
    cairo_move_to(canvas, -140, -286); // the lid
    cairo_curve_to(canvas, -128, -356, -60, -372, -34, -378);
    cairo_line_to(canvas, 34, -378);
    cairo_curve_to(canvas, 60, -372, 128, -356, 140, -286);
    cairo_close_path(canvas);
    cast(canvas, whole);
    for (const double x : {-84.0, -42.0, 0.0, 42.0, 84.0}) { // holes that glow
        // The scale is undone before the stroke. The path keeps its oval shape, but the ink line
        // stays 3.5 wide all around instead of being stretched with it. Holes shrink and sink
        // toward the sides to follow the round lid: at x = 84 the half-width is 6.48 rather than
        // 9, and the middle is 6.72 lower.
        cairo_save(canvas);
        cairo_translate(canvas, x, -318 + std::abs(x) * 0.08);
        cairo_scale(canvas, 9 - std::abs(x) * 0.03, 15);
        cairo_arc(canvas, 0, 0, 1, 0, turn);
        cairo_restore(canvas);
        canvas.use(rgb(0xFFB452));
        cairo_fill_preserve(canvas);
        canvas.use(ink);
        cairo_set_line_width(canvas, 3.5);
        cairo_stroke(canvas);
    }
    cairo_arc(canvas, 0, -392, 20, 0, turn);
    useGold(canvas, {-20, -412, 40, 40});
    cairo_fill_preserve(canvas);
    canvas.use(ink);
    cairo_set_line_width(canvas, 4.5);
    cairo_stroke(canvas);
}

// The order is the depth of the room. The warm and dark wash goes on before the window, so it
// tints the wall but not the evening view; the pillars stand in front of the beam; and the logs
// come after the furnace, so they lie before its legs.
void hall(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.42, .clouds = 0.06, .size = 150, .sheen = 0.5});
    canvas.shade({0, 0, width, 840}, [&](double x, double y) { // warm from below, dark in the corners
        // Beyond 900 from the hearth, with height counted 1.1 times, the wash is at its darkest.
        // The upper left corner, at about 1.5, is well past that.
        const double away = std::hypot(x - hearth.x, (y - hearth.y) * 1.1) / 900;
        return mix(rgb(0xD9783A, 0.34), rgb(0x0C0605, 0.62), smooth(0.1, 1, away));
    });
    roundWindow(canvas);
    beam(canvas);
    floor(canvas, hearth);
    pillar(canvas, 118, 92);
    pillar(canvas, 1290, 92);
    furnace(canvas);
    logs(canvas);
}

// --- What moves

void flame(Canvas& canvas) // a tongue that stands on the lower edge
{
    const double wide = canvas.width(), high = canvas.height();
    const Noise flicker(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        // up is 0 at the foot and 1 at the tip. The sway grows with it, so the foot stays in place
        // while the upper part bends, first right and then left.
        const double up = 1 - y / high, sway = 0.1 * std::sin(up * 5) * up;
        // Half the width of the tongue, as a share of the canvas. The square root puts the widest
        // place low, at a quarter of the height, where it is 0.48. The added 0.02 keeps it above
        // zero at both ends, because the next line divides by it.
        const double half = 0.46 * std::pow(std::sin(std::numbers::pi * std::pow(up, 0.5)), 0.9) + 0.02;
        const double away = std::abs(x / wide - 0.5 - sway) / half + 0.12 * flicker.layers(x / 14, y / 26, 2);
        const auto tone =
            mix(mix(rgb(0xFFF6C8), rgb(0xFFB53A), smooth(0.05, 0.5, away)), rgb(0xE2481E), smooth(0.45, 1, away));
        // Noise makes the side edges ragged, while the second factor fades the tip to nothing
        // before the canvas ends.
        return tone.faded((1 - smooth(0.72, 1.02, away)) * smooth(1, 0.82, up));
    });
}

void shine(Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFA64A, 0.55)); }

void puff(Canvas& canvas) // smoke that curls
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        // Gone at 0.95 of the half-width, so the square edge of the picture cannot show when it is
        // enlarged.
        return rgb(0xF3E2C4, 0.6 * (1 - smooth(0.2, 0.95, away)));
    });
    canvas.use(rgb(0xFFF4DC, 0.75));
    cairo_set_line_width(canvas, 2.6);
    cloudPath(canvas, middle, canvas.width() * 0.62);
    cairo_stroke(canvas);
}

void spark(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        return mix(rgb(0xFFF8D8), rgb(0xFF8A2A), smooth(0, 0.6, away)).faded(1 - smooth(0.15, 1, away));
    });
}

// Layers are stacked in the order they are pushed, the hall lowest. Each motion has to give the
// same picture at share 0 and 1 or the loop would jump: waves therefore use whole numbers of
// beats, and things that rise start over while their alpha is 0.
Clip scene()
{
    constexpr int loop = 180;
    std::vector<Layer> layers{{"", "liandan_hall", {{0, width / 2.0, height / 2.0}}}};
    layers.push_back({"", "liandan_shine", along(loop, 6, [](double share) {
                          const double beat = std::sin(share * 9 * turn) * 0.5 + std::sin(share * 4 * turn + 1) * 0.5;
                          return Pose{
                              .x = hearth.x, .y = hearth.y - 30, .scaleX = 5, .scaleY = 3, .alpha = 0.72 + 0.2 * beat};
                      })});
    // In this loop size is the flame's own and hides the furnace constant; the smoke further down
    // uses the constant again. late shifts each flame by a part of a turn, and beats differ, so
    // they do not flicker in step.
    for (const auto& [x, size, beats, late] : {std::tuple{-74.0, 0.72, 11, 0.1},
                                               {66.0, 0.78, 13, 0.6},
                                               {-34.0, 0.95, 12, 0.35},
                                               {30.0, 1.0, 10, 0.8},
                                               {-2.0, 1.12, 14, 0.0}})
    {
        layers.push_back({"", "liandan_flame", along(loop, 3, [=](double share) {
                              const double beat = std::sin((share * beats + late) * turn),
                                           tall = size * (0.9 + 0.16 * beat);
                              // A pose places the middle of a picture. Half of the flame's 130 is
                              // 65, so the foot stays at hearth.y + 22 = 927 however tall it is. A
                              // change to the picture's height needs a change here.
                              return Pose{.x = hearth.x + x,
                                          .y = hearth.y + 22 - 65 * tall,
                                          .scaleX = size * (1 - 0.08 * beat),
                                          .scaleY = tall,
                                          .rotation = 0.05 * std::sin((share * 7 + late) * turn)};
                          })});
    }
    for (int i = 0; i < 5; ++i) // smoke from the lid
        layers.push_back({"", "liandan_puff", along(loop, 6, [i](double share) {
                              // Each puff is a fifth of the loop ahead of the one before, and fmod
                              // sends it back to the start when it reaches the top.
                              const double way = std::fmod(share + i / 5.0, 1.0);
                              return Pose{.x = hearth.x + 40 * std::sin(way * 5 + i * 1.7) * way +
                                               (i % 2 ? 26 : -26) * way,
                                          .y = hearth.y - 385 * size - 420 * way,
                                          .scaleX = 0.35 + 1.5 * way,
                                          .scaleY = 0.35 + 1.3 * way,
                                          .rotation = (i % 2 ? 0.5 : -0.5) * way,
                                          .alpha = std::min(way * 7, 1.0) * std::pow(1 - way, 1.3) * 0.85};
                          })});
    for (int i = 0; i < 8; ++i)
        layers.push_back({"", "liandan_spark", along(loop, 4, [i](double share) {
                              // Odd sparks rise twice in a loop and even ones once. The factor
                              // must stay whole, or a spark would be elsewhere at the end of the
                              // loop than at its start.
                              const double way = std::fmod(share * (1 + i % 2) + i / 8.0, 1.0);
                              return Pose{.x = hearth.x + (i - 3.5) * 34 + 30 * std::sin(way * 9 + i),
                                          .y = hearth.y - 20 - (180 + 40 * (i % 3)) * way,
                                          .scaleX = 1 - 0.5 * way,
                                          .scaleY = 1 - 0.5 * way,
                                          .alpha = std::min(way * 8, 1.0) * (1 - way)};
                          })});
    return {.name = "liandan", .width = width, .height = height, .loop = loop, .layers = layers, .cut = true};
}

// --- The brewery

struct Vat
{
    // The middle of the bottom edge on the canvas; the vat is drawn upward from it, at its scale.
    Spot foot;
    double scale;
};
// From back to front. The farther vat is drawn first, since the nearer one overlaps it slightly at
// the left.
constexpr Vat vats[]{{{745, 905}, 0.84}, {{430, 965}, 1.08}};
// Unscaled, and the same as the height of the rim drawn in vat(). The steam starts from it, so
// both must change together.
constexpr double vatHeight = 290;
constexpr Box lattice{250, 190, 470, 400};

void morning(Canvas& canvas)
{
    const double wide = canvas.width(), high = canvas.height();
    paper(canvas, canvas.box(), {.age = 0.2, .stains = 0.3});
    halo(canvas, {wide * 0.35, -high * 0.2, wide * 0.8, high * 0.9}, rgb(0xFFB070, 0.7));
    range(canvas, {.room = {-40, high * 0.18, wide + 80, high * 0.5}, .mountains = 5, .haze = 0.5});
    mist(canvas, {0, high * 0.5, wide, high * 0.25}, 0.8);
    ripples(canvas, {0, high * 0.7, wide, high * 0.3}, 26);
    boat(canvas, {wide * 0.68, high * 0.76}, 80);
    pine(canvas, {wide * 0.1, high}, high * 0.7, 0.35);
    birds(canvas, {wide * 0.55, high * 0.16}, 4, 9, 24);
}

// The view has exactly the size of the lattice and needs no clip. The outer frame, 26 wide and
// centred 10 outside, reaches 3 inward over its edge.
void latticeWindow(Canvas& canvas)
{
    Canvas view(int(lattice.width), int(lattice.height), "morning behind the brewery");
    morning(view);
    canvas.put(view, lattice.x, lattice.y);
    canvas.use(rgb(0x4A1F18));
    for (const auto& [inset, line] : {std::pair{-10.0, 26.0}, {30.0, 7.0}}) {
        notchedPath(canvas, lattice.inset(inset), inset > 0 ? 34 : 0);
        cairo_set_line_width(canvas, line);
        cairo_stroke(canvas);
    }
    // The bars are 30 long because the inner frame is inset by 30, so they bridge the gap. They
    // use the colour set for the frames and are filled together, so that colour must not change in
    // between.
    for (const double share : {0.25, 0.5, 0.75}) { // short bars hold the inner frame
        for (const double y : {lattice.y, lattice.bottom() - 30})
            cairo_rectangle(canvas, lattice.x + lattice.width * share - 3, y, 6, 30);
        for (const double x : {lattice.x, lattice.right() - 30})
            cairo_rectangle(canvas, x, lattice.y + lattice.height * share - 3, 30, 6);
    }
    cairo_fill(canvas);
    goldFrame(canvas, lattice.inset(-24), {.notch = 8, .line = 3, .gap = 19});
}

// foot is where the jar stands: its lowest point is 78 below the drawing's origin, which is raised
// by 78 * scale to match. kind picks glaze and cover and must not be negative, since it indexes
// the glazes by its remainder. Kind 21, for example, takes the second glaze and a red cover.
void jar(Ink& pen, Spot foot, double scale, int kind)
{
    constexpr Color glazes[]{rgb(0x7A4A2C), rgb(0x4F6B5C), rgb(0x3C2A26), rgb(0xA9743E)};
    pen.at({foot.x, foot.y - 78 * scale, 0, scale}, [&] {
        pen.metal("|0,-54! 26,-54! 30,-40 60,-14 60,34 38,76! 0,78", glazes[kind % 4]);
        pen.shape("=0,-12 30,18 0,48 -30,18", rgb(0xB8382C), [&] { pen.write("酒", 0, 18, 30, ink); });
        pen.shape("|0,-76 24,-71 30,-54! 42,-36! 18,-41! 0,-33!", kind % 3 ? rgb(0xC9B48A) : rgb(0xB8382C));
        pen.cord("-30,-54 0,-50 30,-54", 5, wood);
    });
}

// Posts come first, then each board and the jars on it. The shade comes last so that it darkens
// the jars too, from nothing at 770 to half at 1250 and beyond.
void shelves(Canvas& canvas)
{
    constexpr double left = 790, right = 1250;
    Ink::draw(canvas, 2.4, [&](Ink& pen) {
        const auto board = [&](double x, double y, double wide, double high) {
            pen.shape({{{x, y}, {x + wide, y}, {x + wide, y + high}, {x, y + high}}, true}, rgb(0x5A3622));
        };
        board(left, 130, 20, 720);
        board(right - 20, 130, 20, 720);
        for (int row = 0; row < 4; ++row) {
            // Boards lie at 300, 470, 640 and 810. The largest jar is about 132 tall, which fits
            // the 152 free between two boards.
            const double y = 300 + 170 * row;
            board(left - 14, y, right - left + 28, 18);
            for (int i = 0; i < 4; ++i)
                jar(pen, {left + 74 + 104 * i, y + 2}, 0.76 + 0.05 * ((i + row) % 3), i + 3 * row + i * row);
        }
    });
    canvas.shade({left - 20, 100, 560, 745}, [&](double x, double) { // far from the window
        return rgb(0x120A07, 0.5 * smooth(left - 20, right, x));
    });
}

// Works in units of its own with the foot as origin, scaled by the vat. Hoops go over the staves,
// then the rim and the wine over both, and the ripples last.
void vat(Ink& pen, const Vat& at)
{
    pen.at({at.foot.x, at.foot.y, 0, at.scale}, [&] {
        pen.shape("|0,-290 170,-290! 172,-200 142,-22! 80,-4 0,0", rgb(0xB07E48), [&] {
            for (int stave = -4; stave <= 4; ++stave)
                pen.line(Line{{stave * 38.0 + 8, -290}, {stave * 38.0 + 8, -180}, {stave * 31.0 + 6, 0}}, 3, hide);
        });
        pen.cord("-173,-246 -90,-220 0,-213 90,-220 173,-246", 17, rgb(0x5E7448));
        pen.cord("-152,-72 -80,-50 0,-44 80,-50 152,-72", 17, rgb(0x5E7448));
        pen.shape("=0,-196 62,-134 0,-72 -62,-134", coral, [&] { pen.write("酿", 0, -134, 66, ink); });
        pen.shape(oval(0, -290, 174, 42), rgb(0xC89A5E));
        pen.tile(oval(0, -288, 152, 31), rgb(0xF0D28A));
        for (const auto& [x, y, reach] : {std::tuple{-50.0, -290.0, 46.0}, {56.0, -284.0, 34.0}})
            pen.even(Line{{x - reach, y}, {x, y + 8}, {x + reach, y}}, 2.5, rgb(0xFFF6DC));
    });
}

// The dark halos are laid on the floor before any vat is inked, so neither vat is darkened by the
// other's shadow.
void brewery(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.3, .clouds = 0.06, .size = 150, .sheen = 0.5});
    halo(canvas, {-250, -250, 1500, 1400}, rgb(0xE9B070, 0.4));
    latticeWindow(canvas);
    beam(canvas);
    floor(canvas, {560, 905});
    shelves(canvas);
    pillar(canvas, 60, 92);
    pillar(canvas, 1300, 92);
    for (const Vat& one : vats)
        halo(canvas, {one.foot.x - 260, one.foot.y - 70, 560, 130}, rgb(0x000000, 0.9));
    Ink::draw(canvas, 3.6, [](Ink& pen) {
        vat(pen, vats[0]);
        // The lower end sits at y = 660, in the wine of the farther vat, so it has to be drawn
        // after that vat. These are canvas units and do not follow vats.
        pen.cord("770,660 850,500", 12, wood); // the paddle
        vat(pen, vats[1]);
        jar(pen, {170, 960}, 1.15, 1);
        jar(pen, {660, 992}, 0.9, 0);
        jar(pen, {775, 996}, 0.7, 2);
    });
}

void steam(Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFF8EA, 0.8)); }

Clip breweryScene()
{
    constexpr int loop = 210, puffs = 6;
    std::vector<Layer> layers{{"", "niangjiu_hall", {{0, width / 2.0, height / 2.0}}}};
    // The motion keeps a reference to the vat, which holds because it points into the constant
    // array, while i is copied since it changes with the loop.
    for (const Vat& one : vats)
        for (int i = 0; i < puffs; ++i)
            layers.push_back({"", i % 2 ? "liandan_puff" : "niangjiu_steam", along(loop, 6, [&one, i](double share) {
                                  // The scale doubles as a small offset in time, 0.14 against 0.18
                                  // of the loop, so that the two vats do not steam in step.
                                  const double way = std::fmod(share + (i + one.scale) / puffs, 1.0);
                                  const double grown = (0.6 + 1.1 * way) * (i % 2 ? 1 : 1.9);
                                  return Pose{.x = one.foot.x + (i % 3 - 1) * 70 + 50 * way * std::sin(way * 4 + i),
                                              .y = one.foot.y - vatHeight * one.scale - 14 - 360 * way,
                                              .scaleX = grown,
                                              .scaleY = grown * 0.85,
                                              .alpha = std::min(way * 6, 1.0) * (1 - way) * 0.9};
                              })});
    return {.name = "niangjiu", .width = width, .height = height, .loop = loop, .layers = layers, .cut = true};
}

// --- The titles

Draw title(const char* words, const char* sealed)
{
    // Copies the two pointers, not the texts, so the strings must outlive the picture. The
    // literals passed in pictures() do.
    return [=](Canvas& canvas) {
        const double wide = canvas.width();
        gildedLetters(canvas, words, {wide / 2, 158}, {.size = 142, .bold = true, .upright = true, .spacing = -4});
        seal(canvas, {wide / 2 - 27, 318, 54, 54}, sealed, {.wear = 0.2, .ground = palette::paper});
    };
}

// scene is the stem of the names: it must have a picture ending in _title, and the clip itself
// ends in _zi. The size of 170 by 380 is that of the title pictures, which hover 3 up and down
// around the middle.
Clip writing(const std::string& scene)
{
    constexpr int loop = 120;
    const auto hover =
        along(loop, 8, [](double share) { return Pose{.x = 85, .y = 190 + 3 * std::sin(share * turn)}; });
    std::vector<Layer> layers{{"", scene + "_title", hover}};
    for (int i = 0; i < 4; ++i) // sparks that have found their way up here
        layers.push_back({"", "liandan_spark", along(loop, 4, [i](double share) {
                              const double way = std::fmod(share + i / 4.0, 1.0);
                              return Pose{.x = 30 + 38.0 * i + 10 * std::sin(way * 8 + i),
                                          .y = 360 - 330 * way,
                                          .scaleX = 0.7,
                                          .scaleY = 0.7,
                                          .alpha = std::min(way * 5, 1.0) * (1 - way)};
                          })});
    return {.name = scene + "_zi", .width = 170, .height = 380, .loop = loop, .layers = layers};
}

// --- The panel under a scene

void panel(Canvas& canvas)
{
    const auto box = canvas.box();
    canvas.shade(box, [&](double, double y) { return mix(rgb(0x35251E), rgb(0x241812), smooth(0, box.height, y)); });
    goldFrame(canvas, {box.x + 4, box.y + 4, box.width - 8, box.height - 8}, {.notch = 14, .line = 3, .gap = 4});
    canvas.use(rgb(0x000000, 0.4)); // it throws a shadow on its own edge
    cairo_rectangle(canvas, 0, 0, box.width, 3);
    cairo_fill(canvas);
}

// Sizes here are relied on elsewhere: the halls fill their clips, and the flame's height is built
// into its motion.
std::vector<Picture> pictures()
{
    return {
        {"liandan_hall", width, height, &hall, {.painting = true}},
        {"liandan_flame", 90, 130, &flame},
        {"liandan_shine", 160, 160, &shine},
        {"liandan_puff", 130, 130, &puff},
        {"liandan_spark", 18, 18, &spark},
        {"liandan_title", 170, 380, title("炼丹", "丹")},
        {"niangjiu_hall", width, height, &brewery, {.painting = true}},
        {"niangjiu_steam", 130, 130, &steam},
        {"niangjiu_title", 170, 380, title("酿酒", "酒")},
        {"tck_01", 160, 160, &panel, {.grid = {48, 48, 64, 64}}},
    };
}

std::vector<Clip> clips()
{
    // Both lists name the two crafts in the same order, scenes first and writings second.
    return withReviewCopies({scene(), breweryScene()}, {writing("liandan"), writing("niangjiu")});
}

// Who stands before the scene, and on which side: 1 is the right one. Without fanzhuan he is mirrored.
rt::Value settings()
{
    // One number settles all three fields: side 0 gives left 0 with zi and fanzhuan 1, and side 1
    // the reverse, so the writing is always put opposite the figure.
    const auto stands = [](const char* general, int side) {
        return rt::record({{"gid", general}, {"left", side}, {"zi", 1 - side}, {"fanzhuan", 1 - side}});
    };
    return rt::record(
        {{"jiudanzhaoxianRoleZiAni", rt::record({{"liandan", stands("g1263", 0)}, {"niangjiu", stands("g1202", 1)}})}});
}

} // namespace

// A const at namespace scope is private to its source unless declared extern first; without this
// line other sources could not link to it.
extern const Feature furnace;
const Feature furnace{.name = "furnace", .tables = {{"basicPub", &settings}}, .pictures = &pictures, .clips = &clips};

} // namespace content
