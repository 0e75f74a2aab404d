// The lucky draw: its prizes, and the lantern fair behind its window.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

constexpr auto drawId = "1";
constexpr int width = EventLook::width;

struct Prize
{
    const char *name, *item;
    int num, total; // the total is that of the whole server for a week
    double chance;  // in percent, with each move and each draw
};
constexpr Prize prizes[]{{"头彩", "prop1084", 5, 1, 0.2},
                         {"二彩", "prop1023", 3, 3, 0.5},
                         {"三彩", "prop1011", 5, 10, 1},
                         {"四彩", "prop1016", 5, 30, 8},
                         {"末彩", "prop1319", 1, 80, 50}}; // whoever plays at each of its three days wins something

std::string idOf(const Prize& prize) { return rt::textOf("limitDecPrize", &prize - prizes); }

Value draws()
{
    const Value list = rt::array();
    for (const Prize& prize : prizes)
        list.push(rt::record(
            {{"name", prize.name}, {"rwdId", idOf(prize)}, {"total", prize.total}, {"chance", prize.chance}}));
    return rt::record(
        {{drawId,
          rt::record({{"title", "灯市彩头"}, {"missId", rt::textOf("limitDec_", drawId)}, {"rwdList", list}})}});
}

Value packages()
{
    const Value all = rt::record();
    for (const Prize& prize : prizes)
        all.set(idOf(prize), package({item(prize.item, prize.num)}));
    return all;
}

// --- Pictures

constexpr double afterTitle = 230; // where the first one may hang

void lanterns(Canvas& canvas, double top, double sag, int count, double scale)
{
    Line rope;
    for (int i = 0; i <= count; ++i) {
        const double share = double(i) / count;
        rope.push_back({width * share, top + sag * 4 * share * (1 - share)});
        if (rope.back().x < afterTitle) continue;
        halo(canvas, {rope.back().x - 130 * scale, rope.back().y - 70 * scale, 260 * scale, 260 * scale},
             rgb(0xFF9A4A, 0.6));
    }
    Ink::draw(canvas, 2 * scale, [&](Ink& ink) {
        ink.even(rope, 2, palette::ink);
        for (int i = 0; const Spot& hook : rope) {
            if (hook.x < afterTitle) continue;
            ink.at({hook.x, hook.y, 0, scale}, [&] {
                tassel(ink, {0, 98, 0, 0.6}, coral);
                ink.shape("|=0,10 18,10 18,100 0,100", brass);
                ink.skin(oval(0, 55, 42, 38), i++ % 2 ? rgb(0xFFB648) : rgb(0xF0583A),
                         [&] { ink.both([&] { ink.line("8,18 22,55 8,92", 2, palette::darkVermilion); }); });
            });
        }
    });
}

void fair(Canvas& canvas)
{
    canvas.shade(canvas.box(), [](double, double y) { return mix(rgb(0x2A1838), rgb(0xC8643C), smooth(0, 700, y)); });
    const Light dusk{.mist = rgb(0xB8644A), .high = rgb(0x3A2A4E), .middle = rgb(0x4A3A52), .low = rgb(0x6A4440)};
    range(canvas, {.room = {-60, 300, width + 120, 330}, .mountains = 8, .haze = 0.5}, dusk);
    city(canvas, {-40, 470, width + 80, 340}, 0.1);
    canvas.shade(canvas.box(), [](double, double y) { return rgb(0x2A1020, 0.5 * smooth(420, 560, y)); });
    lanterns(canvas, 270, 90, 13, 0.55);
    lanterns(canvas, 90, 110, 7, 0.95);
}

void slip(Canvas& canvas)
{
    paper(canvas, canvas.box().inset(1), {.age = 0.1, .stains = 0.2});
    goldFrame(canvas, canvas.box().inset(2), {.notch = 6});
}

constexpr EventLook look{"limitDec", "鸿运当头", &fair};

Value settings()
{
    return rt::record({{"atvList", rt::record({{look.name, rt::record({{drawId, look.settings()}})}})}});
}

Value places() { return rt::record({{drawId, look.places()}}); }

std::vector<Picture> pictures()
{
    std::vector<Picture> all = look.pictures();
    all.push_back({"limitDec_slip", 400, 132, &slip, {.grid = {16, 16, 368, 100}}});
    return all;
}

} // namespace

extern const Feature luckyDraw;
const Feature luckyDraw{.name = "luckyDraw",
                        .tables = {{"limitDecimation", &draws},
                                   {"consumeCon", &packages},
                                   {"basicPub", &settings},
                                   {"atvImgCoord", &places}},
                        .pictures = &pictures};

} // namespace content
