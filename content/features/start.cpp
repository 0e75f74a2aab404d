// What is seen before anything is loaded: the splash, and the dialogs that ask how the game should stand on the screen.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/art/Scenes.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// In the title bar, and among the desktop's programs.
void icon(Canvas& canvas) { seal(canvas, canvas.box(), "朱", {.round = true, .wear = 0, .ground = palette::paper}); }

// --- The paintings

// A phone shows only its middle third.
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

// A landscape of a few strokes, as on a fan.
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

// --- The dialogs stand on a dark panel, 626 wide. What carries words exists in both scripts.

constexpr double cardWidth = 132, cardHeight = 132;

// A scroll of the chosen shape on a small table.
Draw shape(double width, double height)
{
    return [=](Canvas& canvas) {
        const auto box = canvas.box();
        cairo_save(canvas);
        notchedPath(canvas, box.inset(1), 8);
        cairo_clip(canvas);
        lacquer(canvas, box, {.depth = 0.2, .clouds = 0});
        cairo_restore(canvas);
        goldFrame(canvas, box, {.notch = 8, .line = 1.5, .gap = 2.5});
        const auto middle = box.middle();
        const Box screen{middle.x - width / 2, middle.y - height / 2, width, height};
        canvas.use(rgb(0x000000, 0.4));
        cairo_rectangle(canvas, screen.x + 2, screen.y + 3, width, height);
        cairo_fill(canvas);
        smallScene(canvas, screen);
    };
}

void tick(Canvas& canvas)
{
    seal(canvas, canvas.box().inset(2), "定", {.wear = 0.25, .letters = 1, .ground = palette::paper});
}

Draw caption(std::string text, double size, Color color = palette::lightGold)
{
    return [=](Canvas& canvas) { write(canvas, text, canvas.box().middle(), {.size = size, .color = color}); };
}

Draw heading(std::string text)
{
    return [=](Canvas& canvas) {
        const auto middle = canvas.box().middle();
        const Letters letters{.size = 38, .color = palette::lightGold, .bold = true, .spacing = 6, .rough = 0.5};
        const double half = widthOf(text, letters) / 2 + 16;
        write(canvas, text, middle, letters);
        for (const double side : {-1.0, 1.0}) {
            goldRule(canvas, {middle.x + side * (half - 60), middle.y}, {middle.x + side * (half + 90), middle.y}, 1.5);
            diamond(canvas, {middle.x + side * half, middle.y}, 11);
        }
        cairo_save(canvas); // the rules pass behind the words
        cairo_set_operator(canvas, CAIRO_OPERATOR_DEST_OUT);
        cairo_rectangle(canvas, middle.x - half + 7, 0, 2 * half - 14, canvas.height());
        cairo_fill(canvas);
        cairo_restore(canvas);
        write(canvas, text, middle, letters);
    };
}

Draw button(std::string text, bool main)
{
    return [=](Canvas& canvas) {
        plate(canvas, canvas.box(), {main ? palette::vermilion : palette::lacquer});
        write(canvas, text, canvas.box().middle(), {.size = 28, .color = palette::paper, .bold = true, .spacing = 4});
    };
}

struct Script
{
    const char *folder, *style, *resolution, *landscape, *portrait, *confirm, *usual;
    std::array<const char*, 4> sizes;
};
constexpr Script scripts[]{
    {.folder = "start/simplified/",
     .style = "画面方向",
     .resolution = "窗口大小",
     .landscape = "横卷",
     .portrait = "立轴",
     .confirm = "确定",
     .usual = "照旧",
     .sizes = {"全屏", "标准", "较小", "最小"}},
    {.folder = "start/traditional/",
     .style = "畫面方向",
     .resolution = "視窗大小",
     .landscape = "橫卷",
     .portrait = "立軸",
     .confirm = "確定",
     .usual = "照舊",
     .sizes = {"全螢幕", "標準", "較小", "最小"}},
};

std::vector<Picture> pictures()
{
    const Look file{.shipped = true};
    const int card = int(cardWidth);
    std::vector<Picture> all{
        {"icon.png", 128, 128, &icon, file},
        {"kivqmr_loading.jpg", 2272, 1136, &splash, {.painting = true, .shipped = true}},
        {"start/landscape.png", 200, 150, shape(150, 84), file},
        {"start/portrait.png", 200, 150, shape(66, 116), file},
        {"start/tick.png", 44, 44, &tick, file},
    };
    constexpr std::array sizes{1.0, 0.86, 0.68, 0.52};
    for (std::size_t i = 0; i < sizes.size(); ++i)
        all.push_back({"start/size" + std::to_string(i) + ".png", card, int(cardHeight),
                       shape(104 * sizes[i], 68 * sizes[i]), file});
    for (const auto& script : scripts) {
        const std::string folder(script.folder);
        all.push_back({folder + "titleStyle.png", 460, 60, heading(script.style), file});
        all.push_back({folder + "titleSize.png", 460, 60, heading(script.resolution), file});
        all.push_back({folder + "landscape.png", 200, 38, caption(script.landscape, 26), file});
        all.push_back({folder + "portrait.png", 200, 38, caption(script.portrait, 26), file});
        for (std::size_t i = 0; i < script.sizes.size(); ++i)
            all.push_back({folder + "size" + std::to_string(i) + ".png", card, 34, caption(script.sizes[i], 24), file});
        all.push_back({folder + "confirm.png", 200, 60, button(script.confirm, true), file});
        all.push_back({folder + "defaults.png", 200, 60, button(script.usual, false), file});
    }
    return all;
}

// What the servers have to say about a channel after it was given out: each key takes the place of the one in its
// config.obj, with its value in Base64.
rt::Value packInfo() { return rt::record({{"vermilion", rt::record()}, {"kiv_self_all", rt::record()}}); }

} // namespace

extern const Feature start;
const Feature start{.name = "start", .tables = {{"packInfo", &packInfo}}, .pictures = &pictures};

} // namespace content
