#include "content/art/Scenes.h"

#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"

#include <numbers>

namespace content::art {

namespace {

// Paper with light around a sun and a little dusk above.
void sky(Canvas& canvas, Spot sun, double reach)
{
    paper(canvas, canvas.box(), {.age = 0.28, .stains = 0.45});
    const Noise air(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - sun.x, (y - sun.y) * 1.25) / reach + air.layers(x / 500, y / 170, 3) * 0.16;
        if (away < 1) return rgb(0xFFF6DC, (1 - away) * 0.75);
        return rgb(0xB98A5A, smooth(1, 3.2, away) * 0.32);
    });
}

double valley(double x, double open) { return smooth(open, 1, std::abs(x - 0.5) * 2); }

// Rocks in front stand on a sheet of their own, so that trees and banners find the ground under them.
double groundAt(const Canvas& rocks, double x)
{
    int y = 0;
    while (y < rocks.height() && rocks.coverAt(int(x), y) < 0.9)
        ++y;
    return y;
}

// Fills the path and draws around it.
void fillOutlined(Canvas& canvas, const Color& color, double line)
{
    canvas.use(color);
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, line);
    cairo_stroke(canvas);
}

// Someone on his way, in a long coat and with a hat against the sun.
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
    shape({{-0.21, 0.74}, {0, 0.96}, {0.21, 0.74}}, rgb(0xD9B876));
}

// What lies before a gate: the moat with its bridge, and meadows through which the road comes up from the left.
struct Approach
{
    Spot gate; // the middle of its threshold
    double width, depth;
    double moat = depth * 0.3, bank = 16; // the moat's breadth, and the strip between it and the wall

    double share(double y) const { return (y - gate.y) / depth; }
    double shore() const { return gate.y + bank + moat; }
    double bottom() const { return gate.y + depth; }
    double half(double y) const { return 62 + 105 * share(y); } // of the road
    double middle(double y) const
    {
        const double past = std::max((y - shore()) / (depth - bank - moat), 0.0);
        return gate.x - std::min(width * 0.2, depth) * std::pow(past, 1.6);
    }
    bool isRoad(Spot spot, double margin) const { return std::abs(spot.x - middle(spot.y)) < half(spot.y) + margin; }
};

void ground(Canvas& canvas, const Approach& way)
{
    const Noise wash(canvas.dice);
    const double top = way.gate.y + way.bank, shore = way.shore();
    canvas.shade({0, way.gate.y, way.width, way.depth}, [&](double x, double y) {
        const double drift = wash.layers(x / 620, y / 46, 2), wander = wash.at(x / 46, y / 24) * 5;
        const double green = smooth(shore - 10, way.bottom(), y) * 0.9 + drift * 0.22;
        auto color = mix(rgb(0xCFC793), rgb(0x93A877), std::clamp(green, 0.0, 1.0));
        color = mix(rgb(0x6E6B50), color, smooth(-6, 22, y - way.gate.y)); // the wall's shadow
        const double water = smooth(top - 1, top + 1, y) * (1 - smooth(shore - 1, shore + 1, y + wander * 0.5));
        const double deep = smooth(top, shore, y);
        color = mix(color, mix(rgb(0x4F7F86), rgb(0xA9C4B8), deep * 0.8 + drift * 0.3), water);
        const double beside = std::abs(x - way.middle(y)) - way.half(y) + (y > shore ? wander : 0);
        color = mix(color, rgb(0xB99A66), (1 - smooth(0, 9, beside)) * 0.5);
        return mix(color, rgb(0xEAD9B2), 1 - smooth(-3, 2, beside));
    });
    for (const double y : {top, shore})
        for (const double side : {-1.0, 1.0}) // not over the bridge
            flick(canvas, {way.gate.x + side * way.half(y), y}, {way.gate.x + side * way.width, y}, 2.4,
                  palette::ink.faded(0.7));
    ripples(canvas, {0, top + 10, way.width, way.moat - 16}, int(way.width / 22), 0.5);
}

void bridge(Canvas& canvas, const Approach& way)
{
    const double top = way.gate.y + 2, shore = way.shore() + 8;
    for (const double side : {-1.0, 1.0}) {
        const auto at = [&](double y, double up) { return Spot{way.gate.x + side * way.half(y), y - up}; };
        cairo_new_path(canvas); // the slabs between the posts
        for (const auto& corner : {at(top, 4), at(top, 19), at(shore, 27), at(shore, 6)})
            cairo_line_to(canvas, corner.x, corner.y);
        cairo_close_path(canvas);
        canvas.use(rgb(0xC9BEA3));
        cairo_set_line_width(canvas, 5);
        cairo_fill_preserve(canvas);
        cairo_stroke(canvas);
        for (int i = 0; i <= 5; ++i) {
            const double y = top + (shore - top) * std::pow(i / 5.0, 1.15), tall = 27 + 9 * i / 5.0;
            const Box post{at(y, 0).x - 5, y - tall, 10, tall};
            cairo_rectangle(canvas, post.x, post.y, post.width, post.height);
            fillOutlined(canvas, rgb(0xE4DAC2), 1.3);
            cairo_arc(canvas, post.middle().x, post.y - 3, 5.5, 0, 2 * std::numbers::pi);
            fillOutlined(canvas, palette::vermilion, 1.3);
        }
    }
}

void grass(Canvas& canvas, const Approach& way)
{
    for (int i = 0; i < 90; ++i) { // in tufts
        const Spot tuft{canvas.dice.unit() * way.width, canvas.dice.between(way.shore() + 22, way.bottom())};
        const double size = 9 + 13 * way.share(tuft.y);
        if (way.isRoad(tuft, size * 2)) continue;
        for (int blade = -3; blade <= 3; ++blade)
            flick(canvas, {tuft.x + blade * size * 0.16, tuft.y},
                  {tuft.x + blade * size * 0.36, tuft.y - size * (1.1 - std::abs(blade) * 0.17)}, size * 0.1,
                  rgb(0x44643F, 0.8), blade * 0.6);
    }
}

void traffic(Canvas& canvas, const Approach& way)
{
    for (int i = 0; i < 40; ++i) { // ruts
        const double y = canvas.dice.between(way.gate.y + 10, way.bottom()), half = 8 + 30 * way.share(y);
        const double x = way.middle(y) + canvas.dice.between(-0.75, 0.75) * way.half(y);
        flick(canvas, {x - half, y}, {x + half, y + 1}, 1.6, rgb(0x8A6A42, 0.3));
    }
    constexpr std::array coats{0x35617F, 0x8A3A2E, 0x5C6B3C, 0x6B4A2E};
    for (int i = 0; i < 7; ++i) {
        const double share = 0.08 + 0.84 * (i + canvas.dice.between(0, 0.5)) / 7, y = way.gate.y + share * way.depth;
        traveller(canvas, {way.middle(y) + canvas.dice.between(-0.6, 0.6) * way.half(y), y}, 30 + 24 * share,
                  rgb(std::uint32_t(coats[std::size_t(i) % coats.size()])));
    }
}

void approach(Canvas& canvas, Spot gate)
{
    const Approach way{gate, double(canvas.width()), canvas.height() - gate.y};
    ground(canvas, way);
    bridge(canvas, way);
    boat(canvas, {way.width * 0.2, gate.y + way.bank + way.moat * 0.55}, 84);
    grass(canvas, way);
    traffic(canvas, way);
}

} // namespace

void splash(Canvas& canvas)
{
    const double width = canvas.width(), middle = width / 2;
    const Spot sun{middle, canvas.height() * emblemY};
    sky(canvas, sun, 620);
    emblem(canvas, sun, canvas.height() * emblemSize);

    range(canvas, {.room = {-60, 330, width + 120, 400}, .mountains = 11, .haze = 0.66, .crest = [](double x) {
                       return 0.3 + 0.7 * valley(x, 0.1);
                   }});
    mist(canvas, {0, 560, width, 220}, 0.9);
    range(canvas,
          {.room = {-60, 330, width + 120, 540}, .mountains = 9, .haze = 0.3, .mist = 0.55, .crest = [](double x) {
               return 0.12 + 0.85 * valley(x, 0.3);
           }});
    mist(canvas, {0, 720, width, 240}, 0.95);
    cloudBank(canvas, {770, 500}, 290, 0.9);
    cloudBank(canvas, {1660, 560}, 400, 0.9);
    for (int i = 0; i < 30; ++i) { // the sun on the water
        const double y = canvas.dice.between(890, 1080), far = (y - 890) / 190;
        const double half = canvas.dice.between(12, 85) * (1 - far * 0.55), x = middle + canvas.dice.between(-40, 40);
        flick(canvas, {x - half, y}, {x + half, y + 1}, 2, palette::vermilion.faded(0.34 * (1 - far * 0.7)));
    }
    ripples(canvas, {600, 930, 1100, 150}, 46);
    boat(canvas, {middle - 150, 950}, 92);
    birds(canvas, {middle + 330, 210}, 7, 17, 46);

    Canvas rocks(canvas.width(), canvas.height(), "splash rocks");
    mountain(rocks, {{230, 1190}, 900, 560, 0, 0.8, 0.2});
    pine(rocks, {400, groundAt(rocks, 400) + 20}, 410, 0.22);
    pine(rocks, {150, groundAt(rocks, 150) + 4}, 190, -0.15);
    mountain(rocks, {{2010, 1230}, 980, 420, 0, 0.7, 0.2});
    pine(rocks, {2150, 850}, 230, 0.15);
    wall(rocks, {{1720, 840, 620, 260}});
    tower(rocks, {{1930, 838}, 270, 3});
    banner(rocks, {{1752, 838}, 160, -1, "朱"});
    mountain(rocks, {{1700, 1200}, 330, 250, 0, 0.75, 0.15});
    mountain(rocks, {{2190, 1200}, 560, 330, 0, 0.75, 0.15});
    mountain(rocks, {{1930, 1210}, 420, 220, 0, 0.75, 0.15});
    canvas.put(rocks);
}

void loginGround(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const bool upright = height > width;
    const double line = height * (upright ? 0.56 : 0.64); // the foot of the city wall
    sky(canvas, {middle, height * 0.3}, std::min(width, height) * 0.62);
    const double crest = height * (upright ? 0.24 : 0.1);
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
    Canvas town(canvas.width(), canvas.height(), "town");
    city(town, {middle - reach / 2, line - high, reach, high}, 0.1);
    town.thin({0, line - 60, width, 80}, [&](double, double y) { return 1 - smooth(line - 34, line - 3, y); });
    canvas.put(town);
    for (const double side : {-1.0, 1.0}) // where the wall meets the hills
        mountain(canvas, {{middle + side * reach * 0.54, line + 50}, 330, 210, 0.16, 0.75, 0.3});
    mist(canvas, {0, line - 60, width, 190}, 0.9);
    ripples(canvas, {width * 0.1, line + 100, width * 0.8, height - line - 130}, upright ? 60 : 50, 0.22);

    Canvas rocks(canvas.width(), canvas.height(), "login rocks");
    const double low = upright ? 0.72 : 1;
    mountain(rocks, {{width * 0.03, height + 70}, 860 * low, upright ? 660.0 : 540.0, 0, 0.8, 0.12});
    mountain(rocks, {{width * 0.98, height + 70}, 840 * low, upright ? 720.0 : 440.0, 0, 0.75, 0.12});
    const double tree = width * (upright ? 0.07 : 0.1);
    pine(rocks, {tree, groundAt(rocks, tree) + 22}, 460, 0.24);
    std::vector<Spot> poles;
    for (int i = 0; i < (upright ? 2 : 3); ++i) {
        const double x = width - 50 - i * (upright ? 75.0 : 105.0);
        poles.push_back({x, groundAt(rocks, x) + 5});
    }
    for (const auto& pole : poles)
        banner(rocks, {pole, 210, -0.9, &pole == &poles.back() ? "朱" : ""});
    canvas.put(rocks);
}

void realmGround(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const bool upright = height > width;
    const double line = height * (upright ? 0.68 : 0.73); // the foot of the wall
    const Spot sun{width * (upright ? 0.74 : 0.76), height * 0.2};
    sky(canvas, sun, std::min(width, height) * 0.7);
    canvas.use(palette::vermilion.faded(0.9));
    cairo_arc(canvas, sun.x, sun.y, std::min(width, height) * 0.075, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    const double crest = height * 0.14;
    range(canvas, {.room = {-80, crest, width + 160, line - crest - 120},
                   .mountains = upright ? 6 : 10,
                   .haze = 0.6,
                   .mist = 0.35,
                   .crest = [](double x) { return 0.5 + 0.5 * valley(x, 0.1); }});
    mist(canvas, {0, line - 520, width, 340}, 0.8);
    range(canvas, {.room = {-80, crest, width + 160, line - crest - 40},
                   .mountains = upright ? 5 : 8,
                   .haze = 0.25,
                   .mist = 0.4,
                   .crest = [](double x) { return 0.25 + 0.6 * valley(x, 0.45); }});

    Canvas town(canvas.width(), canvas.height(), "realm town");
    city(town, {-120, line - 430, width + 240, 400}, 0.12);
    canvas.put(town);
    mist(canvas, {0, line - 190, width, 170}, 0.55);
    wall(canvas, {{-60, line - 150, width + 120, 190}, 0, 150});
    const double keep = upright ? 400 : 470, away = width * (upright ? 0.45 : 0.37);
    tower(canvas, {{middle, line - 148}, keep, 3});
    for (const double side : {-1.0, 1.0}) {
        tower(canvas, {{middle + side * away, line - 148}, upright ? 170.0 : 230.0, 2});
        if (upright) continue;
        for (const double out : {80.0, 188.0}) // from the eave's tip; the wind blows to the right on both sides
            banner(canvas, {{middle + side * (keep * 0.71 + out) - 46, line - 146}, 168, 1, out < 100 ? "朱" : ""});
    }
    approach(canvas, {middle, line + 40});

    Canvas rocks(canvas.width(), canvas.height(), "realm rocks");
    const double low = upright ? 0.7 : 1;
    mountain(rocks, {{0, height + 90}, 700 * low, 330, 0, 0.75, 0.12});
    mountain(rocks, {{width, height + 90}, 720 * low, 300, 0, 0.75, 0.12});
    const double tree = width * (upright ? 0.94 : 0.975);
    pine(rocks, {tree, groundAt(rocks, tree) + 14}, upright ? 330 : 250, -0.2);
    canvas.put(rocks);
}

void accountCard(Canvas& canvas)
{
    const double width = canvas.width(), middle = width / 2;
    const Spot sun{middle, 300};
    sky(canvas, sun, 420);
    seal(canvas, {sun.x - 165, sun.y - 165, 330, 330}, "朱印/山河", {.round = true, .wear = 0.4});
    range(canvas, {.room = {-60, 430, width + 120, 330}, .mountains = 6, .haze = 0.6, .crest = [](double x) {
                       return 0.35 + 0.6 * valley(x, 0.1);
                   }});
    mist(canvas, {0, 640, width, 200}, 0.95);
    mountain(canvas, {{60, 1010}, 520, 330, 0, 0.8, 0.15});
    mountain(canvas, {{760, 1010}, 460, 250, 0, 0.8, 0.15});
    boat(canvas, {middle + 10, 850}, 70);
    birds(canvas, {560, 170}, 5, 13, 36);

    const Box plate{36, 960, width - 72, 284};
    cairo_save(canvas);
    notchedPath(canvas, plate, 16);
    cairo_clip(canvas);
    lacquer(canvas, plate, {.depth = 0.6, .clouds = 0.05, .size = 96});
    cairo_restore(canvas);
    goldFrame(canvas, plate, {.notch = 16, .line = 3, .gap = 4});
    write(canvas, "山河名籍", {middle, 1012}, {.size = 40, .color = palette::lightGold, .bold = true, .spacing = 14});
    goldRule(canvas, {110, 1046}, {width - 110, 1046}, 1.5);
    seal(canvas, {100, 1082, 120, 120}, "执此/为凭", {.wear = 0.3, .ground = palette::paper});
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

void smallScene(Canvas& canvas, const Box& box)
{
    const Saved saved(canvas);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_clip(canvas);
    canvas.use(palette::paper);
    cairo_paint(canvas);
    const double side = std::min(box.width, box.height);
    canvas.use(palette::vermilion);
    cairo_arc(canvas, box.x + box.width * 0.68, box.y + box.height * 0.3, side * 0.13, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    const auto hill = [&](double middle, double reach, double top, const Color& color) {
        const double x = box.x + middle * box.width, half = reach * side;
        cairo_move_to(canvas, x - half, box.bottom());
        cairo_curve_to(canvas, x - half * 0.4, box.bottom() - side * top * 0.4, x - half * 0.25,
                       box.bottom() - side * top, x, box.bottom() - side * top);
        cairo_curve_to(canvas, x + half * 0.3, box.bottom() - side * top, x + half * 0.35,
                       box.bottom() - side * top * 0.35, x + half, box.bottom());
        canvas.use(color);
        cairo_fill(canvas);
    };
    hill(0.62, 0.7, 0.42, rgb(0x9DB7AC));
    hill(0.28, 0.62, 0.62, rgb(0x4C7F68));
    hill(0.9, 0.5, 0.3, rgb(0x2F6688));
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, 3);
    cairo_stroke(canvas);
}

} // namespace content::art
