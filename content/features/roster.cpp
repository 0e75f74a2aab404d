// The roster and the pickers: the parade ground on which teams are drawn up, and the marks of the hall of cards.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Plates.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

constexpr double turn = 2 * std::numbers::pi;

void fill(Canvas& canvas, const Line& corners, const Color& color)
{
    // Drops whatever path is left over, so the first cairo_line_to merely sets the starting point.
    // The fill closes the outline, and the corners need not repeat the first.
    cairo_new_path(canvas);
    for (const Spot& corner : corners)
        cairo_line_to(canvas, corner.x, corner.y);
    canvas.use(color);
    cairo_fill(canvas);
}

void fillBox(Canvas& canvas, const Box& box, const Color& color)
{
    fill(canvas, {{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}}, color);
}

void fillDisc(Canvas& canvas, Spot middle, double radius, const Color& color)
{
    // Without a new path cairo would draw a line from the last point to the start of the arc, and
    // the fill would take it in.
    cairo_new_path(canvas);
    cairo_arc(canvas, middle.x, middle.y, radius, 0, turn);
    canvas.use(color);
    cairo_fill(canvas);
}

// --- The parade ground. Its top fifth and its foot lie under bars.

void banner(Canvas& canvas, Spot foot, double height, double side, const Color& cloth)
{
    // The width carries the sign of `side`, so -1 flies the banner to the left. With a height of
    // 78 the cloth reaches about 33 pixels from the pole.
    const double top = foot.y - height, wide = 0.42 * height * side;
    const Line upper = curve({{foot.x, top + 4}, {foot.x + 0.5 * wide, top + 6}, {foot.x + wide, top + 0.26 * height}});
    Line flag = upper;
    // The lower edge starts where the upper one ended and runs back to the pole at half height, so
    // the two curves make one outline in order. Cloth, outline, pole and knob are then laid over
    // each other.
    for (const Spot& spot :
         curve({upper.back(), {foot.x + 0.45 * wide, top + 0.36 * height}, {foot.x, top + height / 2}}))
        flag.push_back(spot);
    fill(canvas, flag, cloth);
    stroke(canvas, flag, {.width = 1.6, .dry = 0.1, .shake = 0.3});
    stroke(canvas, curve({foot, {foot.x, foot.y - height / 2}, {foot.x, top - 5}}),
           {.width = 2.6, .dry = 0, .tip = 0.7});
    fillDisc(canvas, {foot.x, top - 5}, 2.6, palette::gold);
}

void paradeGround(Canvas& canvas)
{
    // In pixels from the top, not a share of the height. Mountains, yard, palisade and banners are
    // all placed from it, so they move together.
    constexpr double horizon = 196;
    const double width = canvas.width(), height = canvas.height();
    paper(canvas, canvas.box());
    // The mountains reach down to 204, eight pixels past the horizon. The yard is laid over their
    // feet, so no gap shows between them.
    range(canvas, {.room = {-40, 92, width + 80, horizon - 84}, .mountains = 9, .haze = 0.35, .mist = 0.4});

    const Box yard{0, horizon, width, height - horizon};
    canvas.shade(yard, [&](double, double y) {
        return mix(rgb(0xD5BC8B), rgb(0x6E5233), (y - horizon) / yard.height).faded(0.85);
    });
    const Color joint = palette::ink.faded(0.16);
    // Nineteen joints, 42 pixels apart at the horizon and 130 at the foot, which makes the ground
    // seem to come towards the viewer.
    for (int i = -9; i <= 9; ++i)
        flick(canvas, {width / 2 + i * 42, horizon}, {width / 2 + i * 130, height}, 1.6, joint);
    // Each distance is 1.55 times the last: 12, 18.6, 28.8 and so on to about 258, within the
    // yard's 274. The start must be above 0, or the loop would not end.
    for (double below = 12; below < yard.height; below *= 1.55)
        flick(canvas, {-60, horizon + below}, {width + 60, horizon + below}, 1.8, joint);

    for (double x = 3; x < width; x += 9) { // the palisade
        const double tall = canvas.dice.between(15, 20);
        flick(canvas, {x, horizon + 3}, {x, horizon - tall}, 5, rgb(0x5E4128));
    }
    stroke(canvas, curve({{-10, horizon - 4}, {width / 2, horizon - 5}, {width + 10, horizon - 4}}),
           {.width = 2, .dry = 0, .tip = 0.8});
    // Poles stand 178, 240 and 302 from the middle. On a width of 720 the outermost cloth ends
    // about 25 pixels from the edge.
    for (const double side : {-1.0, 1.0})
        for (int i = 0; i < 3; ++i)
            banner(canvas, {width / 2 + side * (178 + 62 * i), horizon + 4}, 78, side,
                   i % 2 ? palette::azurite : palette::vermilion);
}

void seatMat(Canvas& canvas, const char* row)
{
    const Box mat = canvas.box().inset(3);
    notchedPath(canvas, mat, 10);
    canvas.use(palette::deepLacquer.faded(0.82)); // the front row lies before the mountains
    cairo_fill(canvas);
    goldFrame(canvas, mat, {.alpha = 0.85});
    write(canvas, row, mat.middle(), {.size = 58, .color = palette::lightGold.faded(0.8), .rough = 0.6, .dry = 0.2});
}

void dais(Canvas& canvas)
{
    const Box all = canvas.box();
    // From the lowest and widest tier upwards. Tiers are 16 high and 17 apart, so the ink borders
    // meet, and the lowest ends at 112, just the height of the picture.
    for (int step = 2; step >= 0; --step) {
        const double inset = 78 - 17 * step;
        const Box tier{inset, 62 + 17.0 * step, all.width - 2 * inset, 16};
        fillBox(canvas, tier.inset(-1), palette::ink);
        fillBox(canvas, tier, mix(palette::darkVermilion, palette::lacquer, step / 2.5));
        fillBox(canvas, {tier.x, tier.y, tier.width, 2.5}, palette::gold);
    }
    // The disc takes the full height and is drawn last, over the middle of the steps.
    const double radius = all.height / 2;
    fillDisc(canvas, all.middle(), radius, palette::gold);
    fillDisc(canvas, all.middle(), radius - 3, palette::deepLacquer);
    write(canvas, "帅", all.middle(), {.size = 56, .color = palette::gold.faded(0.6), .rough = 0.6, .dry = 0.2});
}

void slip(Canvas& canvas, Color color)
{
    canvas.shade(canvas.box(), [&](double x, double) {
        // Opacity climbs over 14 pixels from either side: half at 7, the full 0.92 from 14
        // inwards.
        return color.faded(0.92 * std::min(1.0, std::min(x, canvas.width() - x) / 14));
    });
}

void shadow(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Dividing by the half width and half height turns the circle into an ellipse that fits
        // the box. The shadow is an even 0.55 out to 0.45 of the way and fades to nothing at the
        // rim; the clamp keeps the corners from going below 0.
        return palette::ink.faded(std::clamp(1 - std::hypot(x / middle.x - 1, y / middle.y - 1), 0.0, 0.55));
    });
}

void token(Canvas& canvas, Color color, const char* strokes)
{
    const Box all = canvas.box();
    // The gold rim stays two pixels wide at any size, while the margin round the sign grows with
    // the token: 5.7 pixels at 40, 7.4 at 52.
    fillDisc(canvas, all.middle(), all.width / 2, palette::gold);
    fillDisc(canvas, all.middle(), all.width / 2 - 2, color);
    sign(canvas, all.inset(all.width / 7), strokes);
}

// --- The plan of a battle, and the card that was tapped

void plan(Canvas& canvas)
{
    paper(canvas, canvas.box(), {.age = 0.6});
    // Ends at 220 of the 320 pixels, so the lower part of the sheet stays bare paper.
    range(canvas, {.room = {30, 90, canvas.width() - 60.0, 130}, .mountains = 4, .haze = 0.7});
    goldFrame(canvas, canvas.box().inset(3));
}

void chosenBack(Canvas& canvas)
{
    const Box all = canvas.box().inset(1);
    notchedPath(canvas, all, 10);
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
    goldFrame(canvas, all.inset(1), {.line = 2.5});
}

std::vector<Picture> pictures()
{
    // GenChosenBack has a grid because it is stretched: 24 pixels stay on each side of a middle of
    // 32, together 80. Its notches must keep within those 24, or they would be stretched too.
    return {
        {"gobattle_bk0", 720, 470, &paradeGround, {.painting = true}},
        {"team_seat_front", 128, 128, with(&seatMat, "前")},
        {"team_seat_back", 128, 128, with(&seatMat, "后")},
        {"starbase", 290, 112, &dais},
        {"genname_bk", 112, 26, with(&slip, palette::deepLacquer)},
        {"tjzl", 126, 30, with(&slip, palette::darkVermilion)},
        {"team_shadow", 120, 40, &shadow},
        {"team_raised", 40, 40, with(&token, palette::pine, "@=12,3 21,13 15,13 15,21 9,21 9,13 3,13")},
        {"team_lowered", 40, 40, with(&token, palette::cinnabar, "@=12,21 21,11 15,11 15,3 9,3 9,11 3,11")},
        {"miniBattle_plan", 346, 320, &plan},
        {"miniBattle_place", 52, 52, with(&token, palette::lacquer, "=7,22 7,3; @=7,3 20,8 7,13")},
        {"pvp_location", 36, 36, with(&token, palette::vermilion, "o 12,9 5; =7,12 12,22 17,12")},
        {"GenChosenBack", 80, 80, &chosenBack, {.grid = {24, 24, 32, 32}}},
    };
}

// The picker of a formation reads scale and alpha from this.
std::vector<Clip> clips()
{
    // Swells past full size at frame 5 and settles at 7. The last pose leaves its scale and alpha
    // to the defaults. Frames count from 0, hence the 8 below.
    const std::vector<Pose> growing{{.frame = 0, .scaleX = 0.1, .scaleY = 0.1, .alpha = 0.2},
                                    {.frame = 3, .scaleX = 0.85, .scaleY = 0.85},
                                    {.frame = 5, .scaleX = 1.03, .scaleY = 1.03},
                                    {.frame = 7}};
    return {{.name = "ani_fadeIn",
             .width = 100,
             .height = 100,
             .frames = 8,
             .layers = {{.name = "move", .picture = "", .poses = growing, .width = 100, .height = 100}}}};
}

rt::Value locks()
{
    return rt::record(
        {{"genYanMie", rt::record({{"storyId", rt::array()}, {"tips", "遣散尚未开启，请主公先推进剧情"}})}});
}

} // namespace

// Gives the constant after it external linkage, which a const at namespace scope otherwise lacks.
extern const Feature roster;
const Feature roster{.name = "roster", .tables = {{"moduleOpening", &locks}}, .pictures = &pictures, .clips = &clips};

} // namespace content
