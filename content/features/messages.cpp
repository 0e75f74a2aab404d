// How the game speaks to the player: bubbles and cards, the ring that a tap leaves, and the guide's hand.
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Plates.h"
#include "content/art/Things.h"
#include "content/make/Clips.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

constexpr double turn = 2 * std::numbers::pi;
constexpr Color sheet = palette::paper, sheetEdge = rgb(0x4A3426);

// --- Tables

rt::Value settings()
{
    const rt::Value toChapter = rt::record({{"actMode", "worldMap"},
                                            {"module", "ButtonBase"},
                                            {"key", "GBtnList_juQing_buttonBk"},
                                            {"text", "guide_clickZhangjie"},
                                            {"force", 1}});
    return rt::record({
        {"aide", "g1340"},
        {"WorldNotice", rt::record({{"backMoveFrame", 10}, {"textMoveSpeed", 12}, {"maxNum", 10}})},
        {"guide", rt::record({{"clickZhangjie", rt::array({toChapter})}})},
    });
}

// --- Bubbles and cards. Their middles stretch, so they are plain.

void bubble(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(1.5), 5);
    canvas.use(sheet);
    cairo_fill_preserve(canvas);
    canvas.use(sheetEdge);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

// Its upper part lies on the bubble, and opens the outline there.
void bubbleTip(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height(), outline = 5;
    const auto flanks = [&] {
        cairo_move_to(canvas, 2, outline);
        cairo_line_to(canvas, width / 2, height - 2);
        cairo_line_to(canvas, width - 2, outline);
    };
    canvas.use(sheet);
    flanks();
    cairo_line_to(canvas, width - 2, 0);
    cairo_line_to(canvas, 2, 0);
    cairo_fill(canvas);
    flanks();
    canvas.use(sheetEdge);
    cairo_set_line_width(canvas, 2.4);
    cairo_stroke(canvas);
}

void prize(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 1, [](Ink& ink) { things::chest(ink, 3); });
}

void card(Canvas& canvas)
{
    notchedPath(canvas, canvas.box(), 8);
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
    notchedPath(canvas, canvas.box().inset(3), 8);
    canvas.use(sheet);
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(3), {.notch = 8, .line = 2.4, .gap = 2.5});
}

void tagTip(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(1), 1.4, [](Ink& ink) { ink.metal("|0,0! 24,0! 8,16 0,38!", brass); });
}

void textFade(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        return palette::deepLacquer.faded(smooth(0, canvas.height() * 0.8, y) *
                                          smooth(0, 4, std::min(x, canvas.width() - x)));
    });
}

// --- A tap

void brushRing(Canvas& canvas, const Color& color, double width)
{
    const auto middle = canvas.box().middle();
    Line line;
    for (int i = 0; i <= 48; ++i) {
        const double angle = turn * (0.97 * i / 48 - 0.3), reach = (canvas.width() / 2.0 - 9) * (1 - 0.04 * i / 48);
        line.push_back({middle.x + reach * std::cos(angle), middle.y + reach * std::sin(angle)});
    }
    stroke(canvas, line, {.width = width, .color = color, .dry = 0.35, .swell = 0.25, .tip = 0.35});
}

void inkRing(Canvas& canvas) // with a pale edge, for dark grounds
{
    brushRing(canvas, palette::lightGold.faded(0.7), 13);
    brushRing(canvas, palette::ink, 8);
}

Clip tapRing()
{
    constexpr int frames = 10;
    const std::vector<Pose> spread{
        {0, 50, 50, 0.25, 0.25}, {3, 50, 50, 0.66, 0.66, 0.3}, {frames, 50, 50, 1, 1, 0.6, 0}};
    return {
        .name = "click_anywhere", .width = 100, .height = 100, .frames = frames, .layers = {{"", "ink_ring", spread}}};
}

// --- The guide

void opening(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::cbrt(std::pow(std::abs(x - middle.x), 3) + std::pow(std::abs(y - middle.y), 3));
        return rgb(0, smooth(0.52, 0.95, away / middle.x));
    });
}

void goldRing(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double off = std::abs(std::hypot(x - middle.x, y - middle.y) - middle.x * 0.84);
        const double core = 1 - smooth(2.5, 4, off), halo = 0.6 * std::pow(1 - smooth(0, 14, off), 2);
        return mix(rgb(0xFFB030), rgb(0xFFF4D0), core).faded(std::max(core, halo));
    });
}

// Out of a red sleeve. The forefinger's tip is at the upper left.
void hand(Canvas& canvas)
{
    constexpr Color skin = rgb(0xF6D2AE);
    Ink::fit(canvas, canvas.box().inset(3), 2, [&](Ink& ink) {
        ink.at({0, 0, -38}, [&] {
            ink.skin("-18,-22! 44,-8 48,26 36,56! -14,56! -24,24", skin);
            for (const double finger : {2.0, 1.0, 0.0})
                ink.skin(limb({9 + finger * 16, -24 + finger * 7}, {9 + finger * 15, -2 + finger * 5}, 9.5, 9), skin);
            ink.skin("-20,14! -21,-40 -20,-74 -11,-84 -2,-74 0,-40 1,4!", skin);
            ink.skin(limb({-32, -4}, {-12, 32}, 9, 15), skin);
            ink.shape("-24,48! 46,48! 58,92! 12,98 -34,92!", dye::red, [&] { ink.even("-28,56 50,56", 11, brass); });
        });
    });
}

Clip guideRing()
{
    constexpr int loop = 30;
    return {.name = "guide_ring",
            .width = 160,
            .height = 160,
            .loop = loop,
            .layers = {{"", "guide_ring", {{0, 80, 80, 1, 1, 0, 0.8}, {loop, 80, 80, 1.5, 1.5, 0, 0}}},
                       {"", "guide_ring", {{0, 80, 80}, {8, 80, 80, 0.93, 0.93}, {loop, 80, 80}}}}};
}

Clip guideHand()
{
    constexpr int loop = 30;
    const auto poses = along(loop, 2, [](double share) {
        const double away = 9 - 9 * std::cos(share * turn);
        return Pose{.x = 68 + away * 0.8, .y = 72 + away};
    });
    return {.name = "guide_hand", .width = 150, .height = 164, .loop = loop, .layers = {{"", "guide_hand", poses}}};
}

void nextTag(Canvas& canvas)
{
    plate(canvas, canvas.box(), {palette::vermilion});
    write(canvas, "继续", canvas.box().middle(), {.size = 28, .color = palette::paper, .bold = true, .spacing = 4});
}

Clip nodding()
{
    constexpr int loop = 24;
    const auto poses = along(loop, 2, [](double share) { return Pose{.x = 60, .y = 26 + 3 * std::sin(share * turn)}; });
    return {.name = "word_card_next", .width = 120, .height = 52, .loop = loop, .layers = {{"", "word_next", poses}}};
}

std::vector<Picture> pictures()
{
    return {
        {"word_bubble", 48, 48, &bubble, {.grid = {10, 10, 28, 28}}},
        {"word_bubble_tip", 32, 24, &bubbleTip},
        {"word_bubble_prize", 64, 64, &prize},
        {"word_card", 72, 72, &card, {.grid = {24, 24, 24, 24}}},
        {"word_next", 120, 52, &nextTag},
        {"head_tag_tip", 50, 40, &tagTip},
        {"msgBox_textmask", 64, 64, &textFade},
        {"ink_ring", 100, 100, &inkRing},
        {"guide_opening", 128, 128, &opening},
        {"guide_ring", 190, 190, &goldRing},
        {"guide_hand", 132, 144, &hand},
    };
}

std::vector<Clip> films() { return {tapRing(), guideRing(), guideHand(), nodding()}; }

} // namespace

extern const Feature messages;
const Feature messages{.name = "messages", .tables = {{"basicPub", &settings}}, .pictures = &pictures, .clips = &films};

} // namespace content
