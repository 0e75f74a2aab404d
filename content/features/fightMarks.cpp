// What marks fighters on a battlefield: their bars, the places that they may take, and what they shoot.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Ink.h"
#include "content/art/Lettering.h"
#include "content/art/Ornaments.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using std::numbers::pi;

// --- Bars

void barPath(Canvas& canvas, const Box& box) // pointed at both ends
{
    const double point = box.height * 0.4, middle = box.middle().y;
    for (const Spot corner : {Spot{box.x, middle},
                              {box.x + point, box.y},
                              {box.right() - point, box.y},
                              {box.right(), middle},
                              {box.right() - point, box.bottom()},
                              {box.x + point, box.bottom()}})
        cairo_line_to(canvas, corner.x, corner.y);
    cairo_close_path(canvas);
}

void barBack(Canvas& canvas)
{
    barPath(canvas, canvas.box());
    canvas.use(palette::ink.faded(0.92));
    cairo_fill(canvas);
}

void barRim(Canvas& canvas)
{
    barPath(canvas, canvas.box().inset(2));
    gild(canvas, 1.6);
}

void barFill(Canvas& canvas, Color color)
{
    const Box box = canvas.box();
    barPath(canvas, box);
    cairo_clip(canvas);
    for (const auto& [top, shade] : {std::pair{0.0, lighter(color, 0.4)}, {0.3, color}, {0.75, darker(color, 0.22)}}) {
        canvas.use(shade);
        cairo_rectangle(canvas, 0, box.height * top, box.width, box.height);
        cairo_fill(canvas);
    }
}

// --- Places: a ring in four strokes, with a point in each gap

void place(Canvas& canvas, Color color, double wash)
{
    const auto at = [](double radius, double turn) {
        return Spot{128 + radius * std::cos(turn), 128 + radius * std::sin(turn)};
    };
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double out = std::hypot(x - 128, y - 128) / 82;
        return color.faded(out < 1 ? wash * (0.35 + 0.65 * out * out) : 0);
    });
    for (int quarter = 0; quarter < 4; ++quarter) {
        const double from = quarter * pi / 2;
        Line arc;
        for (int i = 0; i <= 16; ++i)
            arc.push_back(at(82, from + 0.2 + (pi / 2 - 0.4) * i / 16));
        stroke(canvas, arc, {.width = 17, .dry = 0, .tip = 0.5});
        stroke(canvas, arc, {.width = 11, .color = color, .dry = 0.1, .tip = 0.5});
        diamond(canvas, at(82, from), 11);
    }
}

// --- Missiles, which point to the right

void trail(Canvas& canvas, const Color& color, double head, double width)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double along = x / head, across = std::abs(y - 32) / (width * (0.15 + along));
        return along < 1 && across < 1 ? lighter(color, 0.6 * (1 - across)).faded(along * (1 - across * across))
                                       : Color{0, 0, 0, 0};
    });
}

void arrow(Canvas& canvas)
{
    trail(canvas, palette::paper, 190, 13);
    Ink::draw(canvas, 1.8, [](Ink& ink) {
        ink.cord("112,32 228,32", 6, art::wood);
        ink.shape("=108,18 134,21 148,32 134,43 108,46 118,32", palette::vermilion);
        ink.metal("=218,20 252,32 218,44 225,32", art::steel);
    });
}

// One that flies to the left is seen from behind, so its word is one that can be read mirrored.
void paperSign(Canvas& canvas, Color color, const char* word)
{
    trail(canvas, color, 215, 27);
    Ink::draw(canvas, 1.8, [&](Ink& ink) {
        ink.shape("=156,13 232,13 251,32 232,51 156,51 166,32", rgb(0xF1D878));
        ink.write(word, 212, 32, 32, darker(color, 0.25));
        ink.line("172,22 186,27 172,36 188,43", 3, palette::vermilion);
    });
}

std::vector<Picture> pictures()
{
    return {
        {"iconbk_battle_hpBar", 124, 20, &barBack},
        {"iconbk_battle_hpRim", 124, 20, &barRim},
        {"icon_battle_hpBar", 114, 12, with(&barFill, rgb(0xD8412F))},
        {"icon_battle_hpBar2", 114, 12, with(&barFill, rgb(0x4FAE62))},
        {"icon_battle_hpLost", 114, 12, with(&barFill, palette::lightGold)},

        {"fight/texture/placeOpen.atf", 256, 256, with(&place, palette::paper, 0.25)},
        {"fight/texture/placeChosen.atf", 256, 256, with(&place, rgb(0x62C878), 0.6)},
        {"fight/texture/placeHeld.atf", 256, 256, with(&place, rgb(0xF2BE45), 0.45)},

        {"fight/texture/missileArrow.atf", 256, 64, &arrow},
        {"fight/texture/missileSign0.atf", 256, 64, with(&paperSign, palette::plum, "文")},
        {"fight/texture/missileSign1.atf", 256, 64, with(&paperSign, rgb(0xE8602C), "火")},
        {"fight/texture/missileSign2.atf", 256, 64, with(&paperSign, rgb(0x3C8FD0), "水")},
        {"fight/texture/missileSign3.atf", 256, 64, with(&paperSign, rgb(0x9A6BE0), "雷")},
        {"fight/texture/missileSign4.atf", 256, 64, with(&paperSign, rgb(0xA87A3C), "土")},
    };
}

} // namespace

extern const Feature fightMarks;
const Feature fightMarks{.name = "fightMarks", .pictures = &pictures};

} // namespace content
