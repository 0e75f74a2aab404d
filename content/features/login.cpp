// The login screen and the loading screen behind it: a city on the other side of the water, with things that move; and
// the card that a new account leaves among the player's photographs.
#include "content/art/Airs.h"
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/features/cast.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// --- The paintings

// One of those who wait for the player. He rises out of the mist over the water.
void hero(Canvas& canvas, const char* general, Spot top, double wide, bool looksLeft)
{
    // A canvas of his own, so that the fading below touches him alone and not the painting behind.
    Canvas figure(int(wide), int(wide * 1.1), general);
    putHalfBody(figure, generalNamed(general).sitter(), {0, 0, wide, 0});
    // He is gone at 1.08 of his width, just before the canvas ends at 1.1, so no hard edge shows.
    // For a width of 490 the fade runs from 402 to 529.
    figure.thin(figure.box(), [&](double, double y) { return 1 - smooth(wide * 0.82, wide * 1.08, y); });
    const Saved saved(canvas);
    cairo_translate(canvas, top.x, top.y);
    cairo_scale(canvas, looksLeft ? -1 : 1, 1);
    // Put half his width to the left, so that the origin is his middle line and mirroring turns
    // him on the spot.
    canvas.put(figure, -wide / 2);
}

// For any shape; quiet below the middle, where the buttons stand.
void loginGround(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    // Serves both shapes of the painting, 2048 by 1152 and 1080 by 1920. Widths and heights are
    // mostly shares, while mountains and figures have sizes in pixels chosen for each shape.
    const bool upright = height > width;
    const double line = height * (upright ? 0.56 : 0.64); // the foot of the city wall
    sky(canvas, {middle, height * 0.3}, std::min(width, height) * 0.62);
    const double crest = height * (upright ? 0.24 : 0.1);
    // From here on everything is painted from far to near, and each mist hides the foot of what
    // came before it. The first range ends 20 above the foot of the wall, the second 30 below it.
    range(canvas, {.room = {-80, crest, width + 160, line - crest - 20},
                   .mountains = upright ? 7 : 12,
                   .haze = 0.64,
                   .mist = 0.35,
                   .crest = [](double x) { return 0.4 + 0.56 * valley(x, 0.15); }});
    mist(canvas, {0, line - 330, width, 260}, 0.75);
    range(canvas, {.room = {-80, crest, width + 160, line - crest + 30},
                   .mountains = upright ? 6 : 9,
                   .haze = 0.32,
                   .mist = 0.4,
                   .crest = [](double x) { return 0.74 * valley(x, 0.6); }});

    const double reach = upright ? width * 1.12 : width * 0.68, high = upright ? 330 : 300;
    // The city is painted apart because its foot is thinned away, from 34 above the line to 3
    // above it; done on the main canvas, this would eat into the hills too.
    Canvas town(canvas.width(), canvas.height(), "town");
    city(town, {middle - reach / 2, line - high, reach, high}, 0.1);
    town.thin({0, line - 60, width, 80}, [&](double, double y) { return 1 - smooth(line - 34, line - 3, y); });
    canvas.put(town);
    for (const double side : {-1.0, 1.0}) // where the wall meets the hills
        mountain(canvas, {{middle + side * reach * 0.54, line + 50}, 330, 210, 0.16, 0.75, 0.3});
    mist(canvas, {0, line - 60, width, 190}, 0.9);
    ripples(canvas, {width * 0.1, line + 100, width * 0.8, height - line - 130}, upright ? 60 : 50, 0.22);

    // The rocks have a canvas of their own so that groundAt finds their outline and not the hills
    // or the city behind. Both mountains must be on it before the tree and the poles are placed.
    Canvas rocks(canvas.width(), canvas.height(), "login rocks");
    const double low = upright ? 0.72 : 1;
    mountain(rocks, {{width * 0.03, height + 70}, 860 * low, upright ? 660.0 : 540.0, 0, 0.8, 0.12});
    mountain(rocks, {{width * 0.98, height + 70}, 840 * low, upright ? 720.0 : 440.0, 0, 0.75, 0.12});
    const double tree = width * (upright ? 0.07 : 0.1);
    // The 22 added sets the root into the rock, so that no gap shows on a slope; the poles get 5
    // for the same reason.
    pine(rocks, {tree, groundAt(rocks, tree) + 22}, 460, 0.24);
    std::vector<Spot> poles;
    // All places are found before the first banner is drawn, so that the ground is measured on
    // bare rock and not on a neighbour's cloth.
    for (int i = 0; i < (upright ? 2 : 3); ++i) {
        const double x = width - 50 - i * (upright ? 75.0 : 105.0);
        poles.push_back({x, groundAt(rocks, x) + 5});
    }
    for (const auto& pole : poles)
        banner(rocks, {pole, 210, -0.9, &pole == &poles.back() ? "朱" : ""});
    canvas.put(rocks);

    const double wide = upright ? 490 : 570, top = height * (upright ? 0.568 : 0.49);
    const double apart = width * (upright ? 0.29 : 0.268);
    hero(canvas, "g1115", {middle - apart, top}, wide, false);
    hero(canvas, "g1301", {middle + apart, top}, wide, true);
    // Must come after both heroes: it begins at 0.8 of their width, where they start to fade, and
    // covers the place where they end.
    mist(canvas, {0, top + wide * 0.8, width, wide * 0.5}, 0.5);
}

// The client writes white lines from (290, 1065) on.
void accountCard(Canvas& canvas)
{
    const double width = canvas.width(), middle = width / 2;
    const Spot sun{middle, 300};
    sky(canvas, sun, 420);
    // The seal is 330 wide and starts 165 left of and above the sun's place, so it sits in the
    // centre of the glow and is itself the sun.
    seal(canvas, {sun.x - 165, sun.y - 165, 330, 330}, "朱印/山河", {.round = true, .wear = 0.4});
    range(canvas, {.room = {-60, 430, width + 120, 330}, .mountains = 6, .haze = 0.6, .crest = [](double x) {
                       return 0.35 + 0.6 * valley(x, 0.1);
                   }});
    mist(canvas, {0, 640, width, 200}, 0.95);
    // The feet of both mountains, at 1010, lie behind the plate, which begins at 960 and is
    // painted later.
    mountain(canvas, {{60, 1010}, 520, 330, 0, 0.8, 0.15});
    mountain(canvas, {{760, 1010}, 460, 250, 0, 0.8, 0.15});
    boat(canvas, {middle + 10, 850}, 70);
    birds(canvas, {560, 170}, 5, 13, 36);

    const Box plate{36, 960, width - 72, 284};
    // The clip for the lacquer must be lifted again before the frame is drawn, or the outer half
    // of its lines could be cut.
    cairo_save(canvas);
    notchedPath(canvas, plate, 16);
    cairo_clip(canvas);
    lacquer(canvas, plate, {.depth = 0.6, .clouds = 0.05, .size = 96});
    cairo_restore(canvas);
    goldFrame(canvas, plate, {.notch = 16, .line = 3, .gap = 4});
    write(canvas, "山河名籍", {middle, 1012}, {.size = 40, .color = palette::lightGold, .bold = true, .spacing = 14});
    goldRule(canvas, {110, 1046}, {width - 110, 1046}, 1.5);
    // Ends at 220, well to the left of the client's first letters.
    seal(canvas, {100, 1082, 120, 120}, "执此/为凭", {.wear = 0.3, .ground = palette::paper});
}

// --- What moves over the ground

void logo(Canvas& canvas) { emblem(canvas, canvas.box().middle(), canvas.width()); } // the sun

void cloud(Canvas& canvas) { cloudBank(canvas, {canvas.width() / 2.0, canvas.height() * 0.55}, 380, 0.92); }
void ferry(Canvas& canvas) { boat(canvas, canvas.box().middle(), 64); }
void flock(Canvas& canvas) { birds(canvas, {30, 50}, 5, 15, 40); }

// Times of poses are counted in these frames, 30 to the second.
constexpr int loop = 3600; // two minutes
// Both the size of the picture and the divisor for its scale in ground; the two must agree, or the
// sun would change its size.
constexpr int logoSide = 480;

// Swings to and fro, so that a loop has no seam.
std::vector<Pose> drift(Spot middle, Spot reach, double rounds, double late, double scale = 1)
{
    std::vector<Pose> poses;
    constexpr int steps = 48;
    for (int i = 0; i <= steps; ++i) {
        // The last pose equals the first only if rounds is a whole number. Late is a share of a
        // round and sets where the swing starts, so that two clouds do not move in step.
        const double angle = (rounds * i / steps + late) * 2 * std::numbers::pi;
        // Multiplied as a double, so the division loses nothing: the 49 poses lie 75 frames apart.
        // The height goes through two rounds for each one sideways, so a boat rocks twice while it
        // swings once.
        poses.push_back({double(loop) * i / steps, middle.x + reach.x * std::sin(angle),
                         middle.y + reach.y * std::cos(2 * angle), scale, scale});
    }
    return poses;
}

// Places are shares of the painting, from its middle.
Clip ground(const char* name, int width, int height)
{
    const bool upright = height > width;
    const auto at = [&](double x, double y) { return Spot{x * width, y * height}; };
    // The scale that brings the 480 pixels of the picture to emblemSize times the height. The edge
    // lies 0.12 of the width outside the painting: at 1080 that is about 130, half the width of
    // the birds' picture.
    const double sun = emblemSize * height / logoSide, edge = 0.62 * width;
    // The birds cross in the first 45 hundredths of the loop, 1620 frames, and then wait outside
    // on the right. Their jump back to the left happens between two places out of sight.
    const std::vector<Pose> flight{{0, -edge, -0.3 * height, 1, 1},
                                   {loop * 0.45, edge, -0.4 * height, 0.8, 0.8},
                                   {loop, edge, -0.4 * height, 0.8, 0.8}};
    // The scene layer stands in the middle of the painting, so the places of its own layers count
    // from there; that is why 0.5 is taken from emblemY. The names of pictures must match those in
    // pictures().
    return {.name = name,
            .width = width,
            .height = height,
            .loop = loop,
            .layers = {
                {"", name, {{0, width / 2.0, height / 2.0}}, {}},
                {"scene",
                 "",
                 {{0, width / 2.0, height / 2.0}},
                 {{"logo", "login_logo", {{0, 0, (emblemY - 0.5) * height, sun, sun}}},
                  {"", "login_cloud", drift(at(upright ? -0.3 : -0.23, upright ? -0.13 : -0.14), {70, 0}, 1, 0)},
                  {"", "login_cloud", drift(at(upright ? 0.32 : 0.27, upright ? -0.09 : -0.1), {50, 0}, 1, 0.4, 0.84)},
                  {"", "login_birds", flight},
                  {"", "login_boat", drift(at(upright ? 0 : -0.09, upright ? 0.11 : 0.135), {46, 2}, 1, 0.2)}}}}};
}

// Names and sizes are the same as those of the two paintings in pictures(), and must be changed in
// both places.
std::vector<Clip> clips() { return {ground("pc_login_back0", 2048, 1152), ground("login_back0", 1080, 1920)}; }

// --- The loading bar. The fill is stretched; it leaves the frame's lines free.

void strip(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double, double y) {
        return palette::deepLacquer.faded(smooth(0, canvas.height() * 0.34, y) * 0.9);
    });
}

void frame(Canvas& canvas)
{
    // Half of the line, 1 pixel, falls outside the path; the inset of 1.5 keeps it on the canvas.
    const auto box = canvas.box().inset(1.5);
    notchedPath(canvas, box, 4);
    canvas.use(rgb(0x120B08));
    // Keeps the path for the golden stroke, which a plain fill would have cleared.
    cairo_fill_preserve(canvas);
    useGold(canvas, box);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

void fill(Canvas& canvas)
{
    const double height = canvas.height();
    // Leaves 5 rows empty above and below, so 14 of 24 are filled. The colour changes with the
    // height only, so stretching the picture sideways leaves no trace.
    canvas.shade({0, 5, double(canvas.width()), height - 10}, [&](double, double y) {
        const double down = (y - 5) / (height - 10);
        // Both halves meet in the same vermilion at 0.4, so there is no step between them.
        return down < 0.4 ? mix(rgb(0xE8694E), palette::vermilion, down / 0.4)
                          : mix(palette::vermilion, palette::darkVermilion, (down - 0.4) / 0.6);
    });
}

void light(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Measured in half widths and half heights: 1 at the middle of each side, about 1.41 in
        // the corners.
        const double away = std::hypot((x - middle.x) / middle.x, (y - middle.y) / middle.y);
        return mix(rgb(0xFFFFFF), palette::lightGold, std::min(away * 3, 1.0))
            .faded(std::pow(std::max(1 - away, 0.0), 2));
    });
}

// --- The letter of passage.

void letter(Canvas& canvas)
{
    // The margin of 6 makes room for the shadow, which reaches 3 past the sheet at the sides, 2
    // above and 6 below, just to the edge of the canvas.
    const Box box = canvas.box().inset(6), ruled = box.inset(14);
    canvas.use(rgb(0x000000, 0.3));
    cairo_rectangle(canvas, 3, 4, box.width + 6, box.height + 8);
    cairo_fill(canvas);
    paper(canvas, box, {.age = 0.3, .stains = 0.7});
    canvas.shade(box, [&](double x, double y) {
        // The distance to the nearest side, so the browning follows all four edges alike and is
        // gone 30 pixels in.
        const double edge = std::min({x - box.x, y - box.y, box.right() - x, box.bottom() - y});
        return rgb(0xB8986A, 0.5 * (1 - smooth(-6, 30, edge)));
    });
    canvas.use(palette::darkVermilion.faded(0.8));
    // A thick line and a thin one 6 within it. They lie 20 and 26 from the edge of the canvas,
    // inside the 48 that the grid keeps from being stretched.
    for (const auto& [inset, line] : {std::pair(0.0, 3.0), std::pair(6.0, 1.0)}) {
        notchedPath(canvas, ruled.inset(inset), 12);
        cairo_set_line_width(canvas, line);
        cairo_stroke(canvas);
    }
}

void stamp(Canvas& canvas) { seal(canvas, canvas.box().inset(3), "通关/文牒", {.wear = 0.5}); }

void blank(Canvas& canvas) // to write on
{
    // The line to write on is 3 high and lies in the lowest 8 rows, outside the middle of the
    // grid, so it stays thin when the field grows taller.
    canvas.shade(canvas.box(),
                 [&](double, double y) { return y > canvas.height() - 3 ? rgb(0x6B4A2E) : rgb(0xFFFBEF, 0.6); });
}

void downArrow(Canvas& canvas)
{
    for (const double x : {5.0, 57.0})
        flick(canvas, {x, 3}, {31 + (31 - x) * 0.1, 34}, 8, rgb(0x4A3222));
}

std::vector<Picture> pictures()
{
    // Each painter gets a canvas of the size given here. A grid is the part in the middle that may
    // be stretched, as x, y, width and height: for the frame 10 + 100 + 10 makes 120, and 10 + 4 +
    // 10 makes 24.
    return {
        {"login_logo", logoSide, logoSide, &logo},
        {"login_cloud", 400, 150, &cloud},
        {"login_boat", 150, 110, &ferry},
        {"login_birds", 260, 130, &flock},
        {"pc_login_back0", 2048, 1152, &loginGround, {.painting = true}},
        {"login_back0", 1080, 1920, &loginGround, {.painting = true}},
        {"fk_card9_grid", 640, 480, &letter, {.grid = {48, 48, 544, 384}}},
        {"login_stamp", 84, 84, &stamp},
        {"login_field", 24, 24, &blank, {.grid = {8, 8, 8, 8}}},
        {"login_down_arrow", 62, 36, &downArrow},
        {"progress_back", 16, 250, &strip},
        {"progress_frame", 120, 24, &frame, {.grid = {10, 10, 100, 4}}},
        {"progress_bar", 8, 24, &fill},
        {"progress_light", 72, 72, &light},
        {"singleFiles/account.png", 800, 1280, &accountCard, {.painting = true}},
    };
}

} // namespace

extern const Feature login;
const Feature login{.name = "login", .pictures = &pictures, .clips = &clips};

} // namespace content
