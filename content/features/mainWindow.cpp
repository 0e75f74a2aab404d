// The main window: the player's city, the two bars, and what lies on them.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Scenes.h"
#include "content/make/Clips.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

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
        gild(canvas, width);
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
