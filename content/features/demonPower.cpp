// Demon power: what its slots hold, and the altar with its talismans.
#include "content/art/Airs.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Things.h"
#include "content/features/cast.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Slots. A gold general is made of 60 pieces, one of the highest quality of 80.

constexpr struct
{
    int threshold, quality, pieces;
} slots[]{{0, 3, 50}, {120, 3, 60}, {260, 4, 30}, {420, 4, 40}, {600, 4, 50}, {800, 4, 60}};

constexpr auto finalReward = "tpysPrize";

// --- The altar

constexpr double width = EventLook::width, height = EventLook::height;

void talisman(Ink& ink, const Ink::Place& place, const char* word)
{
    ink.at(place, [&] {
        ink.glow(0, 0, 110, rgb(0xFFD060, 0.55));
        ink.shape("-24,-66! 24,-66! 27,0 22,68! -26,68! -21,0", dye::yellow, [&] {
            ink.write("敕", 0, -42, 30, palette::darkVermilion);
            ink.write(word, 1, -8, 32, palette::darkVermilion);
            ink.line("-12,16 12,20 -12,30 12,36 -10,46 2,50 0,62", 3.4, palette::vermilion);
        });
    });
}

void altar(Canvas& canvas)
{
    constexpr Spot fire{830, 470};
    constexpr Color stone = rgb(0x77728A), spirit = rgb(0x6FE0C0);
    const Noise air(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) { // the clouds wind around the fire
        const double away = std::hypot(x - fire.x, (y - fire.y + 120) * 1.5),
                     angle = std::atan2(y - fire.y + 120, x - fire.x) + away / 260;
        const double cloud = air.layers(4 + std::cos(angle) * away / 240, 4 + std::sin(angle) * away / 240, 4);
        return mix(mix(rgb(0x4A8A88), rgb(0x1A1430), smooth(40, 620, away)), rgb(0x6A4A8C),
                   0.7 * smooth(-0.05, 0.5, cloud));
    });
    const Light gloom{.mist = rgb(0x4A4468), .high = rgb(0x1C1C38), .middle = rgb(0x242C48), .low = rgb(0x34344C)};
    range(canvas, {.room = {-60, 440, width + 120, 330}, .mountains = 8, .haze = 0.25}, gloom);
    veil(canvas, {0, 700, width, height - 700}, gloom.mist.faded(0), gloom.high);
    halo(canvas, fire, 330, spirit.faded(0.6));
    banner(canvas, {.foot = {520, 780}, .height = 400, .wind = -1, .silk = dye::ochre});
    banner(canvas, {.foot = {1130, 780}, .height = 400, .silk = dye::ochre});
    Ink::draw(canvas, 2.6, [&](Ink& ink) {
        for (int step = 2; step >= 0; --step)
            ink.at({fire.x, 764.0 - 46 * step}, [&] {
                const double half = 330 - 74 * step;
                ink.shape(Path(Line{{-half, 0}, {half, 0}, {half, 50}, {-half, 50}}, true), lighter(stone, 0.1 * step),
                          [&] {
                              for (double x = 45 - half; x < half; x += 85)
                                  cloudCurl(ink, {x, 26, 0, 0.7}, darker(stone, 0.4));
                          });
                ink.both([&] {
                    ink.shape(limb({half - 30, -6}, {half - 30, -40}, 6, 6), coral);
                    flame(ink, {half - 30, -46, 0, 0.4}, dye::yellow);
                });
            });
        for (const auto& [x, scale] : {std::pair{-44.0, 1.9}, {44.0, 2.1}, {0.0, 3.2}})
            flame(ink, {fire.x + x, 540, x / 5, scale}, spirit);
        ink.at({fire.x, 584, 0, 1.1}, [&] { things::cauldron(ink, 2); });
        constexpr const char* words[]{"风", "雷", "水", "火", "山", "泽"};
        for (int i = 0; i < 6; ++i) {
            const double angle = (i - 2.5) * 0.56;
            talisman(ink, {fire.x + 240 * std::sin(angle), 560 - 250 * std::cos(angle), (i - 2.5) * 9, 0.95}, words[i]);
        }
    });
}

constexpr EventLook look{"taipingyaoshu", "太平妖术", &altar};

Value settings()
{
    const Value thresholds = rt::array(), rows = rt::array();
    for (const auto& [threshold, quality, pieces] : slots) {
        const Value generals = rt::array();
        for (const General& general : cast())
            if (general.quality == quality && !general.isKing && !general.isInNoPool()) generals.push(general.id);
        thresholds.push(threshold);
        rows.push(rt::record({{"generals", generals}, {"pieces", pieces}}));
    }
    return look.settingsWith({{"yaoLiArr", thresholds},
                              {"slots", rows},
                              {"qltYaoLiArr", rt::array({15, 30, 0, 200})}, // that an offering adds
                              {"refreshNum", 3},
                              {"rwdId", finalReward}});
}

Value packages() { return rt::record({{finalReward, package({piece("g1300", 80), item("prop1084", 10), gold(200)})}}); }

} // namespace

extern const Feature demonPower;
const Feature demonPower{
    .name = "demonPower",
    .tables = {{"basicPub", &settings}, {"atvImgCoord", [] { return look.placesRow(); }}, {"consumeCon", &packages}},
    .pictures = [] { return look.pictures(); }};

} // namespace content
