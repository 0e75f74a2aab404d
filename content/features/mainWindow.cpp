// The main window: the player's city, the two bars, and what lies on them.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/make/Clips.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// --- The paintings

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

// Before the gate of the player's city.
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

// --- The bar and the heads

constexpr double turn = 2 * std::numbers::pi;

// A beam of lacquer as wide as the stage, with two gold lines along the edge that faces the map.
void beam(Canvas& canvas, bool isFoot)
{
    const double height = canvas.height();
    canvas.shade(canvas.box(), [&](double, double y) {
        const double fromEdge = isFoot ? y : height - y;
        if (fromEdge < 3) return fromEdge > 1 && fromEdge < 2 ? palette::lightGold : palette::gold;
        const Color ground =
            mix(mix(palette::lacquer, palette::cream, 0.07), rgb(0x1E1410), smooth(0, 0.9, y / height));
        return mix(ground, palette::gold, fromEdge > 5 && fromEdge < 6 ? 0.55 : 0);
    });
}

// On the part of the lower beam that the buttons leave free.
void footClouds(Canvas& canvas)
{
    for (int i = 0; i < 4; ++i) {
        cloudPath(canvas, {(i + 0.5) * canvas.width() / 4, canvas.height() * (i % 2 ? 0.62 : 0.44)}, 72);
        canvas.use(palette::gold.faded(0.16));
        cairo_set_line_width(canvas, 2.4);
        cairo_stroke(canvas);
    }
}

// It runs out from under a button, and fades at its far end.
void chapterBar(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double edge = std::min(y, height - y);
        return mix(palette::gold, palette::deepLacquer.faded(0.88), smooth(1.5, 2.5, edge))
            .faded(smooth(width, width * 0.8, x));
    });
}

// Its pointer is on the right edge, 15 wide, with the tip 44 from the top.
void offersPanel(Canvas& canvas)
{
    const Box body{1, 1, canvas.width() - 17.0, canvas.height() - 2.0};
    notchedPath(canvas, body, 8);
    canvas.use(palette::deepLacquer.faded(0.96));
    cairo_fill(canvas);
    goldFrame(canvas, body, {.notch = 8});
    cairo_move_to(canvas, body.right() - 1, 33);
    cairo_line_to(canvas, canvas.width(), 44);
    cairo_line_to(canvas, body.right() - 1, 55);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
}

void sheen(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double off = (x - canvas.width() / 2.0 + (y - canvas.height() / 2.0) * 0.4) / 15;
        return palette::lightGold.faded(0.55 * std::exp(-off * off));
    });
}

// Light passes over the chapter's bar, now and then.
std::vector<Clip> films()
{
    const std::vector<Pose> pass{{0, 70, 32, 1, 1, 0, 0}, {6, 120, 32}, {26, 340, 32}, {34, 420, 32, 1, 1, 0, 0}};
    return {{.name = "juqing", .width = 460, .height = 64, .loop = 120, .layers = {{"", "chapter_sheen", pass}}}};
}

// The head stands in the ring; its picture lies below.
void ring(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 3;
    const auto circle = [&](double radius, double width, const Color& color) {
        cairo_arc(canvas, middle.x, middle.y, radius, 0, turn);
        canvas.use(color);
        cairo_set_line_width(canvas, width);
        cairo_stroke(canvas);
    };
    circle(reach - 4, 12, palette::deepLacquer);
    for (const auto& [radius, width] : {std::pair{reach - 0.5, 3.5}, {reach - 9.5, 2.0}}) {
        cairo_arc(canvas, middle.x, middle.y, radius, 0, turn);
        useGold(canvas, canvas.box());
        cairo_set_line_width(canvas, width);
        cairo_stroke(canvas);
    }
    for (int i = 0; i < 4; ++i) {
        const double angle = turn * (i + 0.5) / 4;
        diamond(canvas, {middle.x + (reach - 5) * std::cos(angle), middle.y + (reach - 5) * std::sin(angle)}, 12);
    }
}

// --- Tables

rt::Value settings() { return rt::record({{"chatroom", rt::record({{"showChatRoom", 1}})}}); }

// No mission stands before them: a new player has all five.
rt::Value locks()
{
    constexpr std::pair<const char*, const char*> modules[]{{"dianjiang", "点将台"},
                                                            {"zhaoxian", "招贤馆"},
                                                            {"jiudan", "酒坊与丹房"},
                                                            {"jiangqi", "将器库"},
                                                            {"banghui", "帮会"}};
    const rt::Value all = rt::record();
    for (const auto& [module, name] : modules)
        all.set(module,
                rt::record({{"storyId", rt::array()}, {"tips", rt::textOf(name, "尚未开启，请主公先推进剧情")}}));
    return all;
}

std::vector<Picture> pictures()
{
    return {
        {"main_ground_h", 2048, 1152, &realmGround, {.painting = true}},
        {"main_ground_v", 1080, 1920, &realmGround, {.painting = true}},
        {"back3", 16, 60, with(&beam, false), {.grid = {4, 2, 8, 50}}},
        {"main_foot", 16, 100, with(&beam, true), {.grid = {4, 8, 8, 90}}},
        {"main_foot_clouds", 480, 120, &footClouds},
        {"main_ring", 150, 150, &ring},
        {"renwu_di_3", 300, 64, &chapterBar},
        {"chapter_sheen", 90, 64, &sheen},
        {"icon_di", 96, 84, &offersPanel, {.grid = {20, 58, 40, 4}}},
    };
}

} // namespace

extern const Feature mainWindow;
const Feature mainWindow{.name = "mainWindow",
                         .tables = {{"basicPub", &settings}, {"moduleOpening", &locks}},
                         .pictures = &pictures,
                         .clips = &films};

} // namespace content
