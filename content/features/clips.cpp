// The small animations that all screens share: marks that call the player, and two signs for when there is nothing to
// do but wait.
#include "content/make/Clips.h"
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/make/Loops.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::gold, palette::lightGold, palette::ink;

// Paints nine small pictures and sets them in motion as five looping clips. A clip lists layers
// from back to front, and each layer names its picture by a string that has to match an entry in
// pictures(). Its poses are either written out by frame or computed through along() from the share
// of the loop that has passed. Motion repeats without a jump because a loop ends in the pose it
// began with, or changes places while nothing can be seen.
constexpr double turn = 2 * std::numbers::pi;

// --- There is more: an arrowhead that nods downwards. Screens turn it to the side.

void arrowhead(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    // Draws the outline moved inwards by about inset. The corners move by different amounts
    // because the edges slant: on 64 by 40 with inset 3, the upper left corner lies at (3, 5.7)
    // and the lower point at (32, 36.1).
    const auto path = [&](double inset) {
        cairo_move_to(canvas, inset, height * 0.12 + inset * 0.3);
        cairo_line_to(canvas, width / 2, height * 0.5 + inset * 0.2);
        cairo_line_to(canvas, width - inset, height * 0.12 + inset * 0.3);
        cairo_line_to(canvas, width * 0.84 - inset * 0.2, height * 0.52);
        cairo_line_to(canvas, width / 2, height - inset * 1.3);
        cairo_line_to(canvas, width * 0.16 + inset * 0.2, height * 0.52);
        cairo_close_path(canvas);
    };
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_MITER);
    path(3);
    canvas.use(palette::deepLacquer);
    cairo_set_line_width(canvas, 5);
    // The dark line is stroked first and its path kept; the gold then covers the inner half of it
    // and leaves an edge of 2.5 outside.
    cairo_stroke_preserve(canvas);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
}

Clip arrow()
{
    constexpr int loop = 36;
    // late delays the nod by a share of the loop. The mark swings 4 up and down around y and is
    // brightest at its lowest: with alpha 0.35 it runs from 0.35 at the top to 1 at the bottom. A
    // sine over a whole turn brings the end back to the start.
    const auto nod = [](double late, double y, double alpha) {
        return along(loop, 3, [=](double share) {
            const double beat = std::sin((share - late) * turn);
            return Pose{.x = 36, .y = y + 4 * beat, .alpha = alpha + (1 - alpha) * 0.5 * (1 + beat)};
        });
    };
    // The second arrowhead hangs 24 lower and follows about 5 of the 36 frames later, so the nod
    // seems to run downwards through both.
    return {.name = "arrow",
            .width = 72,
            .height = 72,
            .loop = loop,
            .layers = {{"", "arrowhead", nod(0, 22, 0.35)}, {"", "arrowhead", nod(0.14, 46, 0.75)}}};
}

// --- Look here: a red drop with a stroke and a dot. It stands with its middle on the corner of a button.

void callingDrop(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    // The margin of 3 leaves room for the shadow, which is moved by up to 2. Shadow, gold and red
    // are filled in this order, and the smaller red disc leaves a gold rim of 3.5.
    const double reach = canvas.width() / 2.0 - 3;
    canvas.use(rgb(0x000000, 0.4));
    cairo_arc(canvas, middle.x + 1, middle.y + 2, reach, 0, turn);
    cairo_fill(canvas);
    cairo_arc(canvas, middle.x, middle.y, reach, 0, turn);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    canvas.use(palette::vermilion);
    cairo_arc(canvas, middle.x, middle.y, reach - 3.5, 0, turn);
    cairo_fill(canvas);
    const double side = canvas.width();
    // The stroke is an outline in shares of the side, broad above and narrowing to its foot at
    // 0.6; the dot below it is a separate fill.
    cairo_move_to(canvas, side * 0.42, side * 0.2);
    cairo_curve_to(canvas, side * 0.46, side * 0.17, side * 0.56, side * 0.17, side * 0.59, side * 0.21);
    cairo_curve_to(canvas, side * 0.57, side * 0.36, side * 0.54, side * 0.48, side * 0.52, side * 0.6);
    cairo_line_to(canvas, side * 0.48, side * 0.6);
    cairo_curve_to(canvas, side * 0.47, side * 0.48, side * 0.43, side * 0.36, side * 0.42, side * 0.2);
    canvas.use(palette::paper);
    cairo_fill(canvas);
    cairo_arc(canvas, side * 0.5, side * 0.72, side * 0.068, 0, turn);
    cairo_fill(canvas);
}

// A pose written out gives frame, x, y, the two scales, rotation and alpha. The mark stretches in
// the air and flattens as it lands. All motion ends at frame 20 in the pose of frame 0, so it
// stands still for the other 55 frames of the loop.
Clip callingMark()
{
    // It hops twice and rests; the player may have other things to do.
    const std::vector<Pose> hop{{0, 0, 0},
                                {4, 0, -7, 0.94, 1.1},
                                {8, 0, 0, 1.1, 0.9},
                                {11, 0, -4, 0.97, 1.05, -0.12},
                                {14, 0, 0, 1.04, 0.96, 0.1},
                                {17, 0, 0, 1, 1, -0.05},
                                {20, 0, 0}};
    return {.name = "btnciricon_gth", .width = 56, .height = 56, .loop = 75, .layers = {{"", "calling_drop", hop}}};
}

// --- An office waits for him: a crown. On a card it is as small as a letter, and pale while he still lacks something,
// so it is one bright shape within a dark edge.

void crown(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    // Shares of width and height, from the lower left over the three points to the lower right;
    // closing the path draws the base. The outermost corners keep just under 4 pixels from the
    // picture's edges, enough for the 3.5 by which the dark line reaches outwards.
    constexpr Spot corners[]{{0.16, 0.92}, {0.06, 0.26}, {0.29, 0.52}, {0.5, 0.08},
                             {0.71, 0.52}, {0.94, 0.26}, {0.84, 0.92}};
    // With no current point, cairo takes the first line as a move, so the path has to be empty
    // here.
    for (const Spot& corner : corners)
        cairo_line_to(canvas, corner.x * width, corner.y * height);
    cairo_close_path(canvas);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(canvas, 7);
    canvas.use(ink);
    cairo_stroke_preserve(canvas);
    canvas.use(rgb(0xFFDF70));
    cairo_fill(canvas);
    canvas.use(palette::vermilion);
    cairo_rectangle(canvas, 0.18 * width, 0.7 * height, 0.64 * width, 0.1 * height);
    cairo_fill(canvas);
}

void glint(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0;
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Both distances run from 0 in the middle to 1 at the edge. The square roots leave a star
        // with four thin rays: at a quarter out along an axis it is at full strength, at a quarter
        // out in both directions it is 0. The halo adds a weak round light, at most 0.25.
        const double dx = std::abs(x - middle.x) / reach, dy = std::abs(y - middle.y) / reach;
        const double star = std::clamp(1 - std::sqrt(dx) - std::sqrt(dy), 0.0, 1.0) * 3;
        const double halo = std::clamp(1 - std::hypot(dx, dy), 0.0, 1.0) * 0.5;
        return mix(lightGold, rgb(0xFFFFFF), std::min(star, 1.0)).faded(std::min(star + halo * halo, 1.0));
    });
}

Clip promotionMark()
{
    constexpr int loop = 60;
    // The tilt runs one radian ahead of the rise and fall, so the crown rocks and does not merely
    // bob.
    const auto sway = along(loop, 4, [](double share) {
        const double beat = std::sin(share * turn);
        return Pose{.y = 2 * beat, .rotation = 0.05 * std::sin(share * turn + 1)};
    });
    // The glint opens from frame 10 to 18 and closes by 28, turning all the while. At the other
    // frames its scale is 0, which hides it whatever its alpha says; the pose at 60 holds that
    // until the loop ends.
    const Layer shine{"",
                      "glint",
                      {{0, 14, -10, 0, 0, 0, 0},
                       {10, 14, -10, 0, 0, 0, 1},
                       {18, 14, -10, 1, 1, 0.6},
                       {28, 14, -10, 0, 0, 1.2, 1},
                       {60, 14, -10, 0, 0, 1.2, 0}}};
    return {
        .name = "genhead_fengguan", .width = 64, .height = 48, .loop = loop, .layers = {{"", "crown", sway, {shine}}}};
}

// --- There is nothing here: a scroll that nobody has written on yet, and petals that the wind brings.

void emptyScroll(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height(), roller = 26;
    // The sheet fills the space between the two rollers: on 480 by 260 it starts at (26, 22) and
    // measures 428 by 212.
    const Box sheet{roller, 22, width - 2 * roller, height - 48};
    canvas.use(rgb(0x000000, 0.3));
    cairo_rectangle(canvas, sheet.x, sheet.y + 6, sheet.width, sheet.height);
    cairo_fill(canvas);

    Canvas painting(int(sheet.width), int(sheet.height), "a quiet lake"); // mist keeps to no clip
    const double wide = sheet.width, foot = sheet.height - 8;
    paper(painting, painting.box(), {.age = 0.45, .stains = 0.8});
    // Listed from the farthest, which is palest, to the nearest, since each is painted over the
    // one before.
    const Mountain mountains[]{{.foot = {wide * 0.6, foot}, .width = 130, .height = 46, .haze = 0.82, .mist = 0.7},
                               {.foot = {wide * 0.77, foot}, .width = 190, .height = 100, .haze = 0.7, .mist = 0.7},
                               {.foot = {wide * 0.92, foot}, .width = 150, .height = 66, .haze = 0.45, .mist = 0.7}};
    for (const auto& one : mountains)
        mountain(painting, one);
    ripples(painting, {16, foot - 24, wide * 0.5, 22}, 8, 0.25);
    boat(painting, {wide * 0.22, foot - 20}, 34);
    painting.use(palette::darkGold.faded(0.55));
    for (const double y : {7.0, sheet.height - 7}) {
        cairo_rectangle(painting, 0, y - 0.75, wide, 1.5);
        cairo_fill(painting);
    }
    // The finished painting goes down before the words, which are written on the outer canvas and
    // so lie on top of it.
    canvas.put(painting, sheet.x, sheet.y);
    write(canvas, "空空如也", {width * 0.5, height * 0.4},
          {.size = 46, .color = ink.faded(0.82), .spacing = 12, .rough = 0.8, .dry = 0.25});
    for (const double x : {0.0, width - roller}) { // the rollers, with gilt knobs
        canvas.shade({x + 3, 12, roller - 6, height - 24}, [&](double px, double) {
            // A squared sine is 0 at both sides of the roller and 1 along its middle, which makes
            // the flat strip look round.
            const double round = std::sin((px - x - 3) / (roller - 6) * std::numbers::pi);
            return mix(rgb(0x2A120D), rgb(0x8A3A2A), round * round);
        });
        // Each knob is 16 high and overlaps the end of its roller by 6, so no gap shows between
        // them.
        for (const double y : {2.0, height - 18}) {
            cairo_rectangle(canvas, x + 6, y, roller - 12, 16);
            useGold(canvas, {x, y, roller, 16});
            cairo_fill(canvas);
        }
    }
}

void petal(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    cairo_move_to(canvas, width * 0.08, height * 0.6);
    cairo_curve_to(canvas, width * 0.2, height * 0.05, width * 0.75, height * 0.05, width * 0.94, height * 0.4);
    cairo_curve_to(canvas, width * 0.8, height * 0.95, width * 0.3, height, width * 0.08, height * 0.6);
    canvas.use(rgb(0xD98C86));
    cairo_fill_preserve(canvas);
    canvas.use(rgb(0x9A3F3C, 0.8));
    cairo_set_line_width(canvas, 1);
    cairo_stroke(canvas);
    flick(canvas, {width * 0.14, height * 0.58}, {width * 0.7, height * 0.42}, 1.6, rgb(0xFFFFFF, 0.5), 2);
}

Clip nothing()
{
    constexpr int loop = 240;
    struct Fall
    {
        // late is how far along its way a petal already is when the loop starts, as a share from 0
        // to 1.
        double late, fromX, toX, size;
    };
    // Poses place the middle of a picture: (240, 130) is the centre of this stage and the scroll
    // fills it. It is the first layer, so the petals fall in front of it.
    std::vector<Layer> layers{{"", "empty_scroll", {{0, 240, 130}}}};
    for (const auto& [late, fromX, toX, size] : {Fall{0, 150, 300, 1}, {0.36, 250, 410, 0.75}, {0.7, 60, 190, 0.85}}) {
        const auto fall = [=](double share) {
            // Each petal falls once in a loop and then jumps back to the top. Alpha is 0 at both
            // ends, rising over the first eighth and sinking over the last fifth, which hides the
            // jump. With late 0.36 and share 0.7, way is 0.06, so y is 41.4 and alpha 0.48. The
            // sway makes three swings on the way down, and the height shrinks to 0.3 and back four
            // times, as if the petal turned over.
            const double way = std::fmod(share + late, 1.0), sway = std::sin(way * 3 * turn);
            return Pose{.x = fromX + (toX - fromX) * way + 14 * sway,
                        .y = 30 + 190 * way,
                        .scaleX = size,
                        .scaleY = size * (0.65 + 0.35 * std::cos(way * 4 * turn)),
                        .rotation = 1.2 * sway,
                        .alpha = std::min({way * 8, (1 - way) * 5, 1.0})};
        };
        layers.push_back({"", "petal", along(loop, 6, fall)});
    }
    return {.name = "nothing", .width = 480, .height = 260, .loop = loop, .layers = layers};
}

// --- Wait: the brush draws its circle over a darkened stage. It covers a screen of any shape.

void dusk(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Measured in half-widths, so the shade is darkest in the middle, behind the circle, and
        // even from 0.7 outwards.
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        return palette::deepLacquer.faded(0.72 - 0.3 * smooth(0.1, 0.7, away));
    });
}

void brushCircle(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 16;
    Line line;
    for (int i = 0; i <= 60; ++i) {
        // The stroke starts at the top, a quarter turn before angle 0, and runs clockwise for nine
        // tenths of a turn. Its radius shrinks by 5 percent on the way, from 59 to about 56 on a
        // picture of 150, so the ends do not meet.
        const double angle = turn * (0.9 * i / 60 - 0.25), wide = reach * (1 - 0.05 * i / 60.0);
        line.push_back({middle.x + wide * std::cos(angle), middle.y + wide * std::sin(angle)});
    }
    stroke(canvas, line, {.width = 20, .color = lightGold, .dry = 0.55, .swell = 0.2, .tip = 0.3, .shake = 1});
}

void waitSeal(Canvas& canvas) { seal(canvas, canvas.box().inset(2), "候", {.wear = 0.25, .ground = palette::paper}); }

Clip waiting()
{
    constexpr int loop = 54, side = 1000;
    constexpr double middle = side / 2;
    // The dusk is painted at 250 and scaled by 4 to fill the stage of 1000. The circle makes
    // exactly one turn in a loop, so its end matches its start, while the seal stays upright.
    return {.name = "jiazaizhong",
            .width = side,
            .height = side,
            .loop = loop,
            .layers = {{"", "dusk", {{0, middle, middle, 4, 4}}},
                       {"", "brush_circle", {{0, middle, middle}, {loop, middle, middle, 1, 1, turn}}},
                       {"", "wait_seal", {{0, middle, middle}}}}};
}

std::vector<Picture> pictures()
{
    // The names here are the ones that the clips' layers ask for; if one is changed, it must
    // change in both places.
    return {
        {"arrowhead", 64, 40, &arrowhead}, {"calling_drop", 56, 56, &callingDrop},   {"crown", 64, 48, &crown},
        {"glint", 36, 36, &glint},         {"empty_scroll", 480, 260, &emptyScroll}, {"petal", 22, 16, &petal},
        {"dusk", 250, 250, &dusk},         {"brush_circle", 150, 150, &brushCircle}, {"wait_seal", 54, 54, &waitSeal},
    };
}

std::vector<Clip> films()
{
    return withReviewCopies({waiting()}, {arrow(), callingMark(), promotionMark(), nothing()});
}

} // namespace

// Needed because a const at namespace scope would otherwise be visible in this file alone.
extern const Feature clips;
const Feature clips{.name = "clips", .pictures = &pictures, .clips = &films};

} // namespace content
