// What the player looks at while something loads: an army on the march under changing skies, as films and as a
// picture; and the scroll and the sparks before a fight.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/effect/Effect.h"
#include "content/make/Films.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// Paints an army on the march for seven looping films and one still picture, besides three bands
// of interface and two effects. Each row of weathers colours one film: land paints sky, mountains
// and ground without regard to time, and march lays the columns, their dust and the weather over
// it for a given second. Both read columns, so that the feet stand on the edges of the hills.
// Whatever moves depends on the share of the loop gone by and makes whole rounds in it, so that
// the end leads back to the beginning.
constexpr double loopSeconds = 3, turn = 2 * std::numbers::pi;

enum Falling
{
    nothing,
    rain,
    snow,
    leaves
};

struct Weather
{
    const char* film;
    // Above is the colour at the top of the sky, and haze the one it fades into lower down. The
    // haze also tints the mist, the dust and the far columns. A sun of 0 means none, so a black
    // one cannot be asked for.
    std::uint32_t above, haze, sun; // the sun may be the moon, or none
    std::uint32_t summits, slopes;
    Falling falling = nothing;
};
// The order matters for the first row alone: films makes it the wide film, and stillMarch takes
// its colours. A new weather belongs after it.
constexpr Weather weathers[]{
    {"h_jiazai.mp4", 0xD9A56C, 0xF2DFB8, 0xC2452D, 0x2F6688, 0x4C7F68},
    {"jiazai.mp4", 0xD8A58E, 0xF4E2C6, 0xC2452D, 0x2F6688, 0x4C7F68},          // dawn
    {"jiazai1.mp4", 0x9DBDC0, 0xF0E8D0, 0xFFF6DA, 0x2F6688, 0x4C7F68},         // noon
    {"jiazai2.mp4", 0x9A4632, 0xE8B778, 0xFBE3A8, 0x5A3A48, 0x8A5A3A, leaves}, // an evening in autumn
    {"jiazai3.mp4", 0x1C2740, 0x7F8DA3, 0xF3E7CF, 0x22324E, 0x34485A},         // night
    {"jiazai4.mp4", 0x66757A, 0xC9CDC0, 0, 0x33525E, 0x46665A, rain},
    {"jiazai5.mp4", 0x8E99A6, 0xE6E6E2, 0, 0xF4F4F2, 0xA9B4BC, snow},
};

// From far to near. Places are shares of the height; a man is so many hundredths of the shorter side high.
struct Column
{
    // Haze is the share of the haze colour mixed into ink and silk: 0.55 makes the far column
    // pale, 0 leaves the near one at full strength. With a shorter side of 576, the men are about
    // 24, 46 and 86 pixels high.
    double line, man, haze;
};
// The order is also the order of painting, so nearer men cover farther ones. land uses the same
// lines for its three hills, so a changed line moves ground and feet together.
constexpr Column columns[]{{0.665, 4.2, 0.55}, {0.755, 8, 0.28}, {0.885, 15, 0}};

// One company. In a loop each takes the place of the one before it.
enum Marcher
{
    spearman,
    bearer,
    rider
};
struct Place
{
    Marcher who;
    double x; // in heights of a man
};
constexpr Place company[]{{spearman, 0},    {spearman, 0.42}, {spearman, 0.84},
                          {spearman, 1.26}, {bearer, 1.8},    {rider, 2.9}};
// The length must exceed the last place, 2.9, by enough to part the rider from the next company;
// here 1.2 heights are left. The paces must be a whole number, or the legs would jump where the
// loop closes.
constexpr double companyLength = 4.1, paces = 4; // of each leg in a loop

// --- The land

void hill(Canvas& canvas, double line, const Color& top, const Color& bottom)
{
    const Noise grain(canvas.dice);
    const double height = canvas.height();
    // Begins 8 above the line, because the noise lifts the edge in places and the box would
    // otherwise cut it off flat.
    canvas.shade({0, line - 8, double(canvas.width()), height - line + 8}, [&](double x, double y) {
        const double depth = y - line + 2.5 * grain.layers(x / 46, 0, 3);
        // The noise is sampled far more finely down than across, which draws it out into long
        // level streaks.
        const double streaks = 0.14 * grain.layers(x / 150, y / 7, 3);
        // The colour runs from top to bottom within a tenth of the canvas height, and the clamp
        // holds the share in range where the streaks push it out. The fade over two pixels of
        // depth softens the edge.
        return mix(top, bottom, std::clamp(depth / (height * 0.1) + streaks, 0.0, 1.0)).faded(smooth(-3, -1, depth));
    });
}

void land(Canvas& canvas, const Weather& weather)
{
    const double width = canvas.width(), height = canvas.height(), side = std::min(width, height);
    const Color haze = rgb(weather.haze);
    const Light light{.mist = haze, .high = rgb(weather.summits), .middle = rgb(weather.slopes)};
    paper(canvas, canvas.box());
    const Spot sun{width * 0.66, height * 0.2};
    canvas.shade(canvas.box(), [&](double x, double y) {
        const Color sky = mix(rgb(weather.above), haze, smooth(0, height * 0.55, y)).faded(0.92);
        // Without this a weather with no sun would get a black disc, since 0 is also a colour.
        if (!weather.sun) return sky;
        const double away = std::hypot(x - sun.x, y - sun.y) / (side * 0.1);
        // Distance is counted in radii of the disc. The first term is the disc with a soft rim,
        // the second its glow: at the rim 0.25 / 1.3 gives 0.19, two radii out 0.25 / 4.3 gives
        // 0.06. The larger wins, so the glow does not dim the disc.
        return mix(sky, rgb(weather.sun), std::max(1 - smooth(0.97, 1.02, away), 0.25 / (away * away + 0.3)));
    });

    const int peaks = width > height ? 8 : 5;
    const double foot = height * columns[0].line;
    const auto crest = [](double x) { return 0.45 + 0.55 * valley(x - 0.14, 0.2); };
    // Mountains, mist, nearer mountains, mist, then the hills: each layer hides the foot of the
    // one before, so the order cannot be changed. This range ends at 0.605 of the height, under
    // the mist that follows, which reaches down to 0.625.
    range(canvas,
          {.room = {-60, height * 0.14, width + 120, foot - height * 0.2},
           .mountains = peaks,
           .haze = 0.62,
           .crest = crest},
          light);
    mist(canvas, {0, foot - height * 0.24, width, height * 0.2}, 0.7, haze);
    // One mountain fewer in the same width spaces this row differently from the one behind. It
    // ends just at the foot line, which the next mist covers.
    range(canvas,
          {.room = {-60, height * 0.34, width + 120, foot - height * 0.34},
           .mountains = peaks - 1,
           .haze = 0.3,
           .mist = 0.35,
           .crest = crest},
          light);
    mist(canvas, {0, foot - height * 0.09, width, height * 0.13}, 0.85, haze);

    const Color soil = weather.falling == snow ? rgb(0x9AA4AE) : mix(rgb(0x8A6E44), rgb(weather.slopes), 0.35);
    // The farther the hill, the more haze in its soil: 0.55, then 0.25, then none. The last one
    // goes down to plain ink, which stillMarch relies on to carry the picture on below it.
    hill(canvas, foot, mix(soil, haze, 0.55), haze);
    hill(canvas, height * columns[1].line, mix(soil, haze, 0.25), mix(soil, haze, 0.8));
    hill(canvas, height * columns[2].line, mix(palette::ink, soil, 0.3), palette::ink);
}

// --- The army. Each figure stands at the origin, is 1 high, and looks to the right.

struct Stride
{
    // Where the figure is in its step; a full turn brings both legs round once. Unlike time it
    // differs from man to man, so the ranks do not step as one.
    double pace; // radians
    double time; // 0 to 1 over the loop
    Color ink, silk;
};

void limb(Canvas& canvas, std::initializer_list<Spot> joints, double width)
{
    // With no current point cairo_line_to acts as a move, so the first joint starts the line. This
    // needs an empty path on entry, which the stroke at the end leaves for the next caller.
    for (const Spot& joint : joints)
        cairo_line_to(canvas, joint.x, joint.y);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

void blot(Canvas& canvas, std::initializer_list<Spot> corners)
{
    for (const Spot& corner : corners)
        cairo_line_to(canvas, corner.x, corner.y);
    cairo_close_path(canvas);
    // The stroke round the filled shape thickens it by 0.015 on each side and, with the round
    // joins set in march, takes the sharpness off its corners.
    cairo_set_line_width(canvas, 0.03);
    cairo_fill_preserve(canvas);
    cairo_stroke(canvas);
}

void leg(Canvas& canvas, Spot hip, double pace, double reach, double width)
{
    // The foot swings forward while the cosine is positive, and only then is it lifted; on the way
    // back it stays on the ground. With a reach of 0.19 it is about 0.086 up at pace 0 and down
    // again, 0.19 ahead, a quarter turn later. Up is negative.
    const double lift = std::max(std::cos(pace), 0.0) * reach * 0.45, ahead = std::sin(pace) * reach;
    // The knee lies halfway down from the hip and is pushed forward and up by the lift, so that
    // the leg bends as it swings and is nearly straight when it stands.
    limb(canvas, {hip, {hip.x + ahead * 0.6 + lift, hip.y / 2 - lift * 0.6}, {hip.x + ahead, -lift}}, width);
}

void trunk(Canvas& canvas, const Stride& now)
{
    canvas.use(now.ink);
    blot(canvas, {{-0.08, -0.78},
                  {0.1, -0.78},
                  {0.12, -0.66},
                  {0.07, -0.54},
                  {0.14, -0.3},
                  {-0.14, -0.3},
                  {-0.07, -0.54},
                  {-0.11, -0.68}});
    cairo_arc(canvas, 0.025, -0.865, 0.066, 0, turn);
    cairo_fill(canvas);
    blot(canvas, {{0.02, -0.98}, {0.11, -0.89}, {-0.04, -0.88}, {-0.09, -0.81}, {-0.05, -0.93}}); // the helmet
    limb(canvas, {{0.03, -0.72}, {0.11, -0.58}, {0.22, -0.64}}, 0.06);
    canvas.use(now.silk);
    limb(canvas, {{0.02, -1}, {-0.02, -1.05}, {-0.09, -1.02}}, 0.04);
    limb(canvas, {{-0.075, -0.53}, {0.075, -0.53}}, 0.035);
}

void flag(Canvas& canvas, const Stride& now)
{
    constexpr int steps = 14;
    constexpr double length = 0.95, top = -2.08, high = 0.52;
    const auto edge = [&](int step, double down) {
        // Time is subtracted, so the waves run from the pole to the loose end, four to a loop. A
        // whole number is needed here too.
        const double out = double(step) / steps, wave = std::sin(out * 6.5 - now.time * 4 * turn + down);
        // The wave is multiplied by the distance from the pole, so the cloth stays fast there and
        // flaps most at its end. There it also hangs lower and is narrower by three tenths.
        cairo_line_to(canvas, 0.26 - out * length, top + down * high * (1 - 0.3 * out) + out * (0.16 + 0.09 * wave));
    };
    // The outline is one path: out along the upper edge, down the toothed end, back along the
    // lower edge. Another order would make it cross itself.
    for (int i = 0; i <= steps; ++i)
        edge(i, 0);
    for (int i = 1; i < 8; ++i) // its end is toothed
        edge(steps - i % 2 * 2, i / 8.0);
    for (int i = steps; i >= 0; --i)
        edge(i, 1);
    cairo_close_path(canvas);
    canvas.use(now.silk);
    cairo_fill_preserve(canvas);
    canvas.use(now.ink);
    cairo_set_line_width(canvas, 0.014);
    cairo_stroke(canvas);
    limb(canvas, {{0.21, -0.35}, {0.27, top - 0.14}}, 0.026);
}

void spear(Canvas& canvas, const Stride& now)
{
    const double tip = 0.34 + 0.03 * std::sin(now.pace);
    canvas.use(now.ink);
    limb(canvas, {{0.17, -0.22}, {tip, -1.5}}, 0.02);
    blot(canvas, {{tip - 0.005, -1.5}, {tip + 0.02, -1.63}, {tip + 0.012, -1.5}});
    canvas.use(now.silk);
    limb(canvas, {{tip, -1.45}, {tip - 0.06, -1.38}}, 0.04);
}

void horse(Canvas& canvas, const Stride& now)
{
    // The head nods twice in a pace, the tail swings once. Only the points of neck and head take
    // the nod, so the body stays level.
    const double nod = 0.025 * std::sin(2 * now.pace), swish = 0.04 * std::sin(now.pace);
    canvas.use(now.ink);
    // The legs of each pair are half a turn apart, and the hind pair runs 0.4 of a turn ahead of
    // the fore pair, so that no two feet land together.
    for (const double late : {0.0, turn / 2}) {
        leg(canvas, {0.3, -0.56}, now.pace + late, 0.2, 0.058);
        leg(canvas, {-0.38, -0.56}, now.pace + late + turn * 0.4, 0.18, 0.064);
    }
    blot(canvas, {{-0.5, -0.68},
                  {-0.42, -0.79},
                  {-0.24, -0.81},
                  {0, -0.76},
                  {0.2, -0.82},
                  {0.36, -1.02 + nod},
                  {0.5, -1.12 + nod},
                  {0.53, -1.18 + nod},
                  {0.58, -1.08 + nod},
                  {0.72, -0.87 + nod},
                  {0.66, -0.83 + nod},
                  {0.51, -0.93 + nod},
                  {0.43, -0.66},
                  {0.34, -0.48},
                  {0.02, -0.47},
                  {-0.24, -0.52},
                  {-0.36, -0.42},
                  {-0.47, -0.5}});
    blot(canvas, {{-0.48, -0.75}, {-0.62, -0.72}, {-0.76 + swish, -0.36}, {-0.63, -0.5}, {-0.58, -0.67}});
}

void marcher(Canvas& canvas, Marcher who, const Stride& now)
{
    if (who == rider) {
        horse(canvas, now);
        // Lifts the rider so that the hem of his trunk, at -0.3, comes to -0.72, just inside the
        // horse's back. The shift is not undone here: march must keep a Saved around each figure.
        cairo_translate(canvas, -0.04, -0.42);
        const double flap = 0.05 * std::sin(now.time * 4 * turn);
        canvas.use(now.silk);
        // The corners at the neck do not move; the others rise and sink against each other, which
        // makes the cloak billow.
        blot(canvas,
             {{-0.04, -0.78}, {-0.28, -0.68 - flap}, {-0.54, -0.56 + flap}, {-0.4, -0.42 + flap / 2}, {-0.12, -0.38}});
    } else {
        canvas.use(now.ink);
        for (const double late : {0.0, turn / 2})
            leg(canvas, {0, -0.4}, now.pace + late, 0.19, 0.075);
    }
    // Comes after the legs, so the body bobs while the feet keep to the ground. It is highest when
    // the legs pass each other and lowest when they are spread, twice in a pace.
    cairo_translate(canvas, 0, -0.014 * std::cos(2 * now.pace));
    trunk(canvas, now);
    who == bearer ? flag(canvas, now) : spear(canvas, now);
}

void dust(Canvas& canvas, double y, double man, double time, const Color& color)
{
    for (double x = -man; x < canvas.width() + man; x += man * 0.9) {
        // Each puff has its own age, drawn from the dice, and starts anew when it passes 1. Puffs
        // hold their course from frame to frame only if the dice begin alike each time, so the
        // number of draws must not depend on time.
        const double age = std::fmod(time + canvas.dice.unit(), 1), radius = man * (0.35 + 0.55 * age);
        const Spot at{x - age * man * 0.7, y - age * man * 0.3};
        cairo_pattern_t* puff = cairo_pattern_create_radial(at.x, at.y, 0, at.x, at.y, radius);
        // The sine is 0 at both ends of a puff's life, so its leap back to the start is not seen.
        cairo_pattern_add_color_stop_rgba(puff, 0, color.red, color.green, color.blue, 0.4 * std::sin(age * turn / 2));
        cairo_pattern_add_color_stop_rgba(puff, 1, color.red, color.green, color.blue, 0);
        cairo_set_source(canvas, puff);
        cairo_arc(canvas, at.x, at.y, radius, 0, turn);
        cairo_fill(canvas);
        // The context holds its own reference to the pattern, so this releases only ours; without
        // it every puff in every frame would leak.
        cairo_pattern_destroy(puff);
    }
}

// Each falls a part of the way and fades, so that slow ones have no seam either.
void fall(Canvas& canvas, Falling what, double time)
{
    for (int i = 0; i < (what == leaves ? 36 : 220); ++i) {
        const double left = canvas.dice.unit(), top = canvas.dice.unit(), late = canvas.dice.unit();
        // Rain lives six short lives in a loop and the others one, again whole numbers. Over the
        // same 260 pixels that makes rain six times as fast as snow.
        const double age = std::fmod(time * (what == rain ? 6 : 1) + late, 1), size = 1 + 2 * canvas.dice.unit();
        // A life carries it 90 to the left and 260 down. The extra 90 in width makes up for the
        // drift, so that the right edge does not run empty.
        const Spot at{left * (canvas.width() + 90) - age * 90, top * canvas.height() + (age - 0.5) * 260};
        const double alpha = std::sin(age * turn / 2), sway = std::sin((age * 2 + late) * turn);
        if (what == rain) {
            // The streak leans 11 to 32, nearly the same as the path of 90 to 260, so each drop
            // seems to fly along its own line.
            flick(canvas, at, {at.x - 11, at.y + 32}, 1.3, rgb(0xF0F0E8, alpha * 0.6));
        } else if (what == leaves) {
            flick(canvas, at, {at.x + 11 * sway, at.y + 8}, size + 3, palette::cinnabar.faded(alpha));
        } else {
            canvas.use(rgb(0xFFFFFF, alpha));
            cairo_arc(canvas, at.x + 7 * sway, at.y, size, 0, turn);
            cairo_fill(canvas);
        }
    }
}

void march(Canvas& canvas, const Weather& weather, double seconds)
{
    const double time = seconds / loopSeconds;
    const Color haze = rgb(weather.haze);
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    for (const Column& column : columns) {
        const double man = std::min(canvas.width(), canvas.height()) * column.man / 100;
        const double y = canvas.height() * column.line, length = companyLength * man;
        dust(canvas, y - man * 0.1, man, time, haze);
        // Over a loop the start moves from two lengths left of the canvas to one, so a company is
        // waiting outside whenever one walks in, and every company ends where the next one began.
        for (double begin = (time - 2) * length; begin < canvas.width() + length; begin += length)
            for (const auto& [who, x] : company) {
                const Saved saved(canvas);
                cairo_translate(canvas, begin + x * man, y);
                cairo_scale(canvas, man, man);
                // The pace shifts by 0.3 of a turn for each height of a man along the company: a
                // spearman 0.42 farther on is about an eighth of a turn ahead. The scale makes one
                // unit a man's height.
                marcher(canvas, who,
                        {(time * paces + x * 0.3) * turn, time, mix(palette::ink, haze, column.haze),
                         mix(palette::vermilion, haze, column.haze)});
            }
    }
    // Comes last, so it falls in front of all three columns.
    if (weather.falling != nothing) fall(canvas, weather.falling, time);
}

Files films()
{
    std::vector<Film> all;
    for (const Weather& weather : weathers) {
        // Compares addresses, so the loop must go by reference; a copy would equal no element, and
        // no film would be wide.
        const bool isWide = &weather == weathers;
        all.push_back({weather.film, isWide ? 1024 : 576, isWide ? 576 : 1024, loopSeconds,
                       [&weather](Canvas& canvas) { land(canvas, weather); },
                       [&weather](Canvas& canvas, double seconds) { march(canvas, weather, seconds); }});
    }
    return makeFilms(all);
}

// --- Pictures

// A wide stage shows its middle third only, so that is where the army passes.
void stillMarch(Canvas& canvas)
{
    // At 1200 by 1920 the band is 675 high and starts at 622.
    const int width = canvas.width(), band = width * 9 / 16, top = (canvas.height() - band) / 2;
    Canvas middle(width, band, "still march");
    land(middle, weathers[0]);
    march(middle, weathers[0], 1);
    // Must be painted before the band is put on it. Above, the colour reaches that of the band's
    // sky just at its upper edge; below, ink continues the nearest hill.
    canvas.shade(canvas.box(), [&](double, double y) {
        return y < top + band / 2 ? mix(rgb(0x7A4636), rgb(weathers[0].above), smooth(0, top, y)) : palette::ink;
    });
    // Fades in the first 60 rows of the band, so that its paper and sky show no seam against the
    // plain colour.
    middle.thin({0, 0, double(width), 60}, [](double, double y) { return smooth(0, 60, y); });
    canvas.put(middle, 0, top);
    const double centre = width / 2.0;
    cloudBank(canvas, {centre - 300, top * 0.86}, 520, 0.5);
    cloudBank(canvas, {centre + 340, top * 0.6}, 440, 0.35);
    write(canvas, "兵贵神速", {centre, top * 0.42},
          {.size = 130, .color = palette::paper, .bold = true, .spacing = 24, .rough = 1.6, .dry = 0.2});
    seal(canvas, {centre - 60, top + band + 90.0, 120, 120}, "朱印/山河", {.wear = 0.3, .ground = palette::paper});
}

// Lacquer along the upper edge of the stage, closed by a golden line.
void topBand(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.8, .clouds = 0.06, .size = 48});
    const double y = canvas.height() - 3;
    // Both ends lie 200 outside the canvas, so the line crosses the whole stage without a visible
    // end.
    goldRule(canvas, {-200, y}, {canvas.width() + 200.0, y}, 3);
    diamond(canvas, {canvas.width() / 2.0, y - 6}, 8);
}

// It is as high as the bar and its texts need on a tall stage, and fades so that it is no burden on a wide one.
void bottomBand(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.8, .clouds = 0.06, .size = 48});
    canvas.thin(canvas.box(), [&](double, double y) { return smooth(0, canvas.height() * 0.5, y); });
}

// The client shifts it to the right, and writes from a fifth of its width on: the seal hangs over its left end.
void orderOfBattle(Canvas& canvas)
{
    // Leaves 40 free on the left and 138 on the right.
    const Box plate{40, 110, canvas.width() - 178.0, 210};
    {
        // The clip keeps the lacquer within the notched corners. It has to end with this block, or
        // it would cut the frame and the part of the seal that hangs out on the left. The notch
        // must equal that of the frame below.
        const Saved saved(canvas);
        notchedPath(canvas, plate, 18);
        cairo_clip(canvas);
        lacquer(canvas, plate, {.depth = 0.65, .size = 96});
    }
    goldFrame(canvas, plate, {.notch = 18, .line = 3, .gap = 5});
    seal(canvas, {4, 140, 150, 150}, "战", {.wear = 0.25, .ground = palette::paper});
}

std::vector<Picture> pictures()
{
    return {
        {"textures/progress/0.atf", 1200, 1920, &stillMarch, {.painting = true}},
        {"loading_up", 1200, 130, &topBand},
        {"loading_down", 1200, 340, &bottomBand},
        {"loading_mid", 920, 430, &orderOfBattle},
    };
}

// They are seen from straight above.
std::vector<effect::Effect> effects()
{
    using namespace effect;
    // Each effect is a ring with a burst over it; the second is brief and bright, with rays and
    // sparks, the first slower, with flakes.
    return {
        {"qmlz195",
         {{ring, Sprite::circle, {vermilion}, {.size = 620, .grows = {0.3, 1}, .life = 0.7, .turns = 0.4}},
          {burst, Sprite::flake, {gold}, {.count = 40, .size = 22, .radius = 120, .reach = 560, .life = 0.9}}}},
        {"qmlz194",
         {{ring, Sprite::rays, {gold}, {.size = 1000, .grows = {0.4, 1}, .life = 0.45, .isLight = true}},
          {burst, Sprite::spark, {gold, fire}, {.count = 36, .size = 70, .radius = 80, .reach = 640, .life = 0.55}}}},
    };
}

} // namespace

// A const at namespace scope is visible in its own file only unless it is first declared extern,
// so this line lets other files link to it.
extern const Feature loading;
const Feature loading{.name = "loading", .pictures = &pictures, .effects = &effects, .files = &films};

} // namespace content
