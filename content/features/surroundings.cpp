// What lies around the screens that are one column in the middle of a wide stage. Each painting leaves its middle calm.
#include "content/art/Emblems.h"
#include "content/art/Figure.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/features/cast.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

constexpr int width = 1600, height = 900;
constexpr double line = 2.2;

void fill(Canvas& canvas, const Box& box, std::initializer_list<std::pair<double, Color>> stops)
{
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    gradient(canvas, box, stops, false);
    cairo_fill(canvas);
}

void shadeMiddle(Canvas& canvas, double reach, double strength) // the column's shadow
{
    canvas.shade(canvas.box(), [&](double x, double) {
        return rgb(0x140C09, strength * smooth(reach + 150, reach - 40, std::abs(x - width / 2.0)));
    });
}

// --- The study, in which pages are read

void moonWindow(Canvas& canvas, Spot middle, double radius)
{
    const int side = int(2 * radius);
    Canvas view(side, side, "view");
    sky(view, {0.6 * side, 0.3 * side}, side);
    range(view, {.room = {-30, 0.25 * side, side + 60.0, 0.6 * side}, .mountains = 4, .haze = 0.5});
    mountain(view, {.foot = {0.25 * side, 1.1 * side}, .width = 0.9 * side, .height = 0.62 * side, .mist = 0.2});
    birds(view, {0.55 * side, 0.2 * side}, 3, 9, 24);
    const auto ring = [&](double by) { cairo_arc(canvas, middle.x, middle.y, radius + by, 0, 2 * std::numbers::pi); };
    {
        const Saved saved(canvas);
        ring(0);
        cairo_clip(canvas);
        canvas.put(view, middle.x - radius, middle.y - radius);
    }
    for (const auto& [by, thick, color] :
         {std::tuple{6.0, 22.0, palette::ink}, {6, 16, palette::darkVermilion}, {-2, 2, palette::gold}})
    {
        ring(by);
        canvas.use(color);
        cairo_set_line_width(canvas, thick);
        cairo_stroke(canvas);
    }
}

void desk(Canvas& canvas, double top)
{
    const Noise grain(canvas.dice);
    canvas.shade({0, top, width, height - top}, [&](double x, double y) {
        const Color tone = mix(rgb(0x4A2A1A), rgb(0x80502E), smooth(top, top + 200, y));
        return darker(tone, 0.3 * grain.ridges(x / 700, y / 16, 2));
    });
    fill(canvas, {0, top - 50, width, 50}, {{0, rgb(0, 0)}, {1, rgb(0, 0.5)}});
    goldRule(canvas, {-width, top}, {2 * width, top}, 2);
}

void stand(Canvas& canvas, const Box& box, const std::function<void(Ink&)>& thing)
{
    halo(canvas, {box.x - 10, box.bottom() - 34, box.width + 40, 54}, rgb(0, 0.7));
    Ink::fit(canvas, box, line, thing);
}

void lantern(Canvas& canvas, Spot middle)
{
    Ink::draw(canvas, line, [&](Ink& ink) {
        ink.at({middle.x, middle.y}, [&] {
            ink.even("0,-200 0,-70", 3, brass);
            tassel(ink, {0, 66, 0, 0.9}, palette::vermilion);
            ink.shape(oval(0, 0, 56, 68), rgb(0xF6C878), [&] {
                for (const double rib : {16, 38})
                    ink.both([&] { ink.even(Line{{0.4 * rib, -68}, {rib, 0}, {0.4 * rib, 68}}, 1.5, bronze); });
            });
            for (const double y : {-66, 66})
                ink.cord(Line{{-24, y}, {24, y}}, 10, hide);
        });
    });
}

void plumTwigs(Canvas& canvas, Spot mouth)
{
    const Line twigs[]{{{0, 0}, {-16, -70}, {-70, -110}, {-96, -170}, {-160, -200}},
                       {{0, 0}, {14, -80}, {52, -130}, {60, -210}},
                       {{14, -80}, {66, -84}, {112, -124}},
                       {{-40, -92}, {-100, -84}, {-140, -108}}};
    Ink::draw(canvas, 1.2, [&](Ink& ink) {
        ink.at({mouth.x, mouth.y}, [&] {
            for (const Line& twig : twigs)
                ink.lock(Path(twig, true), 9, wood);
            for (const Line& twig : twigs)
                for (double turn = 0; const Spot spot : std::span(twig).subspan(1)) {
                    blossom(ink, {spot.x + 6, spot.y - 6, turn += 25, 0.42}, rgb(0xF4C4C8));
                    ink.gem(spot.x - 14, spot.y + 16, 5, coral);
                }
        });
    });
}

void books(Ink& ink)
{
    for (const auto& [x, y, cover] :
         {std::tuple{0.0, 0.0, palette::azurite}, {10, -26, hide}, {-4, -52, palette::azurite}})
        ink.at({x, y}, [&, color = cover] {
            ink.shape("=-90,0 60,0 96,-36 96,-14 60,22 -90,22", ivory, [&] {
                for (const double page : {7, 14})
                    ink.even(Path({{-90, page}, {60, page}, {96, page - 36}}, true), 1, bronze);
            });
            ink.shape("=-90,0 60,0 96,-36 -54,-36", color, [&] { ink.flat("=-44,-8 -20,-8 0,-30 -24,-30", ivory); });
        });
}

void brushPot(Ink& ink)
{
    for (const double lean : {-13, 2, 15})
        ink.at({lean, -40, lean}, [&] {
            ink.cord("0,0 0,-110", 7, bronze);
            ink.shape("|0,-160! 8,-128 5,-110! 0,-110!", lean < 0 ? ivory : iron);
        });
    ink.shape("=-34,-84 34,-84 36,0 -36,0", rgb(0xB9A05A), [&] {
        for (const double joint : {-72, -14})
            ink.even(Line{{-40, joint}, {0, joint + 3}, {40, joint}}, 3, wood);
        ink.write("墨", 0, -43, 34, hide);
    });
}

void inkStone(Ink& ink)
{
    ink.shape("=-80,0 56,0 84,-38 84,-22 56,16 -80,16", darker(iron, 0.5));
    ink.shape("=-80,0 56,0 84,-38 -52,-38", darker(iron, 0.25), [&] { ink.flat(oval(4, -19, 48, 12), palette::ink); });
}

void study(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.3, .clouds = 0.06, .size = 150});
    moonWindow(canvas, {176, 270}, 140);
    desk(canvas, 600);
    halo(canvas, {1130, -80, 600, 620}, rgb(0xF2A648, 0.4));
    lantern(canvas, {1420, 150});
    plumTwigs(canvas, {1465, 530});
    stand(canvas, {1400, 500, 130, 190}, [](Ink& ink) { things::vase(ink, 1); });
    stand(canvas, {1290, 650, 120, 120}, &emblems::jadeSeal);
    stand(canvas, {20, 560, 200, 130}, &books);
    stand(canvas, {220, 500, 100, 200}, &brushPot);
    stand(canvas, {90, 706, 170, 70}, &inkStone);
    shadeMiddle(canvas, 380, 0.4);
    stand(canvas, {590, 632, 150, 112}, &books); // what a short page leaves free on a tall stage
    stand(canvas, {765, 684, 150, 62}, &inkStone);
    stand(canvas, {940, 622, 68, 122}, &brushPot);
}

// --- The court of the player's palace

void paving(Canvas& canvas, double top, const Color& far, const Color& near)
{
    fill(canvas, {0, top, width, height - top}, {{0, far}, {1, near}});
    const Color joint = palette::ink.faded(0.22);
    for (double step = 12, y = top + step; y < height; y += step *= 1.35)
        flick(canvas, {-width, y}, {2 * width, y}, 1.4, joint);
    for (double x = -1000; x <= 1000; x += 80)
        flick(canvas, {width / 2 + x, top}, {width / 2 + 2.2 * x, height + 40}, 1.6, joint);
}

void court(Canvas& canvas)
{
    sky(canvas, {330, 330}, 800);
    range(canvas, {.room = {-60, 230, width + 120, 420}, .mountains = 10, .haze = 0.5});
    cloudBank(canvas, {470, 300}, 300);
    cloudBank(canvas, {1420, 270}, 260);
    birds(canvas, {1130, 290}, 5, 12, 36);
    paving(canvas, 690, rgb(0xD8C39A), rgb(0xA98C62));
    for (const double side : {-1, 1})
        tower(canvas, {.foot = {width / 2 + side * 520, 604}, .width = 290, .storeys = 2});
    wall(canvas, {.box = {-10, 590, width + 20, 104}});
    for (const double side : {-1, 1}) {
        banner(canvas, {.foot = {width / 2 + side * 310, 770}, .height = 270, .wind = side, .sign = "朱"});
        pine(canvas, {width / 2 + side * 745, 815}, 400, -0.12 * side);
        stand(canvas, {width / 2 + side * 510 - 60, 676, 120, 120}, [](Ink& ink) { things::cauldron(ink, 2); });
    }
    {
        const Saved saved(canvas); // evening, so that the paper before it is the lightest
        cairo_set_operator(canvas, CAIRO_OPERATOR_MULTIPLY);
        fill(canvas, canvas.box(), {{0.15, rgb(0x6C6690)}, {0.55, rgb(0xF0B488)}, {1, rgb(0x8C7068)}});
    }
    shadeMiddle(canvas, 190, 0.6);
}

// --- The mountain on which bosses are hunted

void huntingGround(Canvas& canvas, const char* hunted)
{
    const Light dusk{.mist = rgb(0xB9603C), .high = rgb(0x33202E), .middle = rgb(0x552C34), .low = rgb(0x7A3C30)};
    const Light night{.mist = rgb(0x2A1614), .high = rgb(0x241820), .middle = rgb(0x33201F), .low = rgb(0x3B2420)};
    fill(canvas, canvas.box(), {{0, rgb(0x2A1626)}, {0.35, rgb(0x8E3A2C)}, {0.62, rgb(0xE0904A)}, {1, dusk.mist}});
    halo(canvas, {1080, 60, 620, 560}, rgb(0xFFC870, 0.6));
    Canvas giant(490, 560, "giant");
    halfBody(giant, generalNamed(hunted).sitter());
    giant.thin(giant.box(), [](double, double y) { return smooth(560, 430, y); });
    canvas.put(giant, 1130, 90, 0.85);
    range(canvas, {.room = {-60, 440, width + 120, 340}, .mountains = 10, .haze = 0.35}, dusk);
    fill(canvas, {0, 640, width, height - 640}, {{0, night.mist.faded(0)}, {0.5, night.mist}, {1, night.mist}});
    for (const double side : {-1, 1}) {
        for (int i = 0; i < 3; ++i)
            banner(canvas, {.foot = {width / 2 + side * (450 + 105 * i), 790},
                            .height = 200.0 + 36 * i,
                            .wind = side,
                            .sign = i == 1 ? "讨" : ""});
        range(canvas, {.room = {side < 0 ? -60.0 : 1100, 690, 560, 230}, .mountains = 3, .haze = 0}, night);
    }
    gildedLetters(canvas, "讨伐战榜", {220, 290}, {.size = 88, .bold = true, .upright = true});
    seal(canvas, {290, 400, 60, 60}, "功", {.ground = palette::paper});
    shadeMiddle(canvas, 330, 0.55);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"textures/scenery/study.jpg", width, height, &study},
                             {"textures/scenery/court.jpg", width, height, &court}};
    for (const char* hunted : {"g1901", "g1902", "g1903"})
        all.push_back({rt::textOf("textures/scenery/huntingGround_", hunted, ".jpg"), width, height,
                       [hunted](Canvas& canvas) { huntingGround(canvas, hunted); }});
    return all;
}

} // namespace

extern const Feature surroundings;
const Feature surroundings{.name = "surroundings", .pictures = &pictures};

} // namespace content
