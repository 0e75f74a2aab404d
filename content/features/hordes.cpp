// The horde events: which levels they play, what their kills bring, and their paintings.
#include "basic/usrdtsystem/rules/Hordes.h"

#include "content/art/Airs.h"
#include "content/art/Bystanders.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/features/levels.h"
#include "content/make/EventLook.h"
#include "content/make/Quests.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using game::rules::Horde;
using rt::Value;

// --- Paintings

constexpr double width = EventLook::width, height = EventLook::height;

void cottage(Ink& ink, const Ink::Place& place, bool burns)
{
    ink.at(place, [&] {
        for (int i = 0; burns && i < 4; ++i)
            flame(ink, {-66.0 + 44 * i, -116, 10, i % 2 ? 2.3 : 1.6}, i % 2 ? dye::orange : coral);
        ink.shape("=-90,-78 90,-78 90,0 -90,0", rgb(0xC2A478), [&] {
            const Color inside = burns ? rgb(0xFFB340) : hide;
            ink.tile("=-18,-58 18,-58 18,0 -18,0", inside);
            ink.both([&] { ink.tile("=44,-56 72,-56 72,-30 44,-30", inside); });
        });
        ink.shape("|0,-142 70,-140! 120,-72! 0,-68", rgb(0x94703A), [&] {
            for (double x = -100; x <= 100; x += 14)
                ink.line(Line{{x * 0.62, -134}, {x, -76}}, 1.5, hide);
        });
        if (burns) flame(ink, {50, -84, 12, 1.2}, dye::yellow);
    });
}

// Heads in yellow scarves, and what they carry.
void mob(Canvas& canvas, double from, double to, double y, double scale)
{
    Ink::draw(canvas, 2, [&](Ink& ink) {
        Dice dice(rt::textOf("mob", y));
        for (double x = from; x < to; x += 62 * scale) {
            const double rise = dice.between(-10, 10), lean = dice.between(-34, 10);
            ink.at({x, y + rise, 0, scale}, [&] {
                ink.cord(Line{{28, 40}, {28 + lean, -112}}, 4, wood);
                ink.at({28 + lean, -112, lean * 0.37}, [&] { ink.metal("|=0,-36 7,-8 0,4", steel); });
                ink.shape("|0,-4 30,6 40,110! 0,110!", mix(dye::brown, dye::black, dice.unit()));
                ink.skin(oval(0, -22, 17, 20), rgb(0xD09A68));
                ink.line("-12,-20 -5,-17", 3);
                ink.line("2,-17 9,-20", 3);
                ink.ribbon("14,-32 32,-34 44,-20", 8, dye::yellow);
                ink.shape("-19,-26! -14,-42 2,-47 16,-40 19,-26! 0,-29", dye::yellow);
            });
        }
    });
}

struct Hour
{
    Color above, below;
    Light light;
    bool burns;
};
const Hour noon{rgb(0xA8C4CC), rgb(0xF0E3C8), {}, false};
const Hour dusk{rgb(0x3A2430), rgb(0xE8883A), {rgb(0xB8683C), rgb(0x3C2A3A), rgb(0x54343A), rgb(0x74483A)}, true};
const Hour midnight{rgb(0x101830), rgb(0x584868), {rgb(0x484868), rgb(0x182440), rgb(0x243450), rgb(0x383C50)}, true};

void villageAt(Canvas& canvas, const Hour& hour)
{
    veil(canvas, {0, 0, width, 560}, hour.above, hour.below);
    veil(canvas, {0, 560, width, height - 560}, hour.below, darker(hour.light.low, 0.4));
    range(canvas, {.room = {-60, 270, width + 120, 290}, .mountains = 8, .haze = 0.4}, hour.light);
    const Noise air(canvas.dice);
    if (hour.burns) {
        canvas.shade({0, 0, width, 560}, [&](double x, double y) { // smoke, which the wind takes to the right
            const double plumes = air.layers((x + y * 0.7) / 170, y / 260, 4);
            return rgb(0x241A1E, 0.75 * smooth(0, 0.45, plumes) * smooth(560, 330, y));
        });
        halo(canvas, Spot{800, 520}, 460, rgb(0xFFB040, 0.7));
    }
    Ink::draw(canvas, 2.4, [&](Ink& ink) {
        cottage(ink, {250, 610, 0, 0.9}, false);
        cottage(ink, {1120, 560, 0, 0.95}, hour.burns);
        cottage(ink, {590, 570, 0, 1}, hour.burns);
        cottage(ink, {880, 570, 0, 1.2}, hour.burns);
    });
    for (const auto& [x, high, sign] : {std::tuple{690.0, 250.0, "天"}, {990.0, 300.0, "黄"}, {420.0, 260.0, "地"}})
        banner(canvas, {.foot = {x, 740}, .height = high, .sign = sign, .silk = dye::yellow});
    mob(canvas, 330, width + 40, 716, 0.85);
    mob(canvas, 420, width + 40, 786, 1.15);
    for (int i = 0; hour.burns && i < 70; ++i) {
        const Spot spark{canvas.dice.between(380, width), canvas.dice.between(120, 620)};
        flick(canvas, spark, {spark.x + 8, spark.y - 9}, 3.4, rgb(0xFFD070));
    }
}

void burningVillage(Canvas& canvas) { villageAt(canvas, dusk); }
void villageByDay(Canvas& canvas) { villageAt(canvas, noon); }
void villageByNight(Canvas& canvas) { villageAt(canvas, midnight); }

void riderInDust(Canvas& canvas)
{
    constexpr Color dust = rgb(0xE6C48C);
    veil(canvas, canvas.box(), rgb(0xD8945A), rgb(0xFAE6B8));
    halo(canvas, Spot{900, 370}, 420, rgb(0xFFF4D0, 0.9));
    canvas.use(rgb(0xD8502E, 0.9));
    cairo_arc(canvas, 900, 370, 130, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    range(canvas, {.room = {-60, 400, width + 120, 240}, .mountains = 7, .haze = 0.4, .steep = 0.45},
          {dust, rgb(0x8A5A48), rgb(0xA87850), rgb(0xC8A068)});
    veil(canvas, {0, 610, width, height - 610}, dust, rgb(0x9A6C3C));
    for (const double x : {130.0, 260.0, 380.0})
        banner(canvas, {.foot = {x, 680}, .height = 200, .wind = -1, .silk = dye::yellow, .haze = 0.4});
    const Noise air(canvas.dice);
    canvas.shade({0, 440, 900, height - 440}, [&](double x, double y) {
        const double top = 500 + x * 0.24 + 90 * air.layers(x / 90, y / 90, 4);
        return mix(rgb(0xFFF0D0), dust, smooth(0, 120, y - top))
            .faded(0.9 * smooth(0, 30, y - top) * smooth(900, 600, x) * smooth(808, 730, y));
    });
    halo(canvas, Box{660, 738, 420, 50}, rgb(0x4A3020, 0.5));
    for (int i = 0; i < 26; ++i) {
        const Spot from{canvas.dice.between(300, 1150), canvas.dice.between(720, 800)};
        flick(canvas, from, {from.x + canvas.dice.between(60, 190), from.y}, 3, rgb(0x6B4530, 0.5));
    }
    Ink::draw(canvas, 2.8, [](Ink& ink) { ink.at({860, 766, -3, 0.8}, [&] { rider(ink, dye::white, dye::red); }); });
}

constexpr EventLook onFoot{Horde::ON_FOOT, "黄巾无双", &burningVillage},
    onHorse{Horde::ON_HORSE, "日行千里", &riderInDust};

// --- Levels. The ride brings new foes for as long as it lasts.

struct Level
{
    const char *event, *url, *name;
    int (*mostKills)();
    void (*paint)(Canvas& canvas);
};
constexpr Level levels[]{
    {Horde::ON_FOOT, "village", "青石村", &villageFoes, &villageByDay},
    {Horde::ON_FOOT, "nightRaid", "夜袭贼营", &nightRaidFoes, &villageByNight},
    {Horde::ON_HORSE, "ride", "单骑突围", [] { return 600; }, &riderInDust},
};

// The part of a painting where its subject is, in a frame.
void vignette(Canvas& canvas, void (*paint)(Canvas&))
{
    constexpr Box part{400, 230, 770, 578};
    Canvas whole(EventLook::width, EventLook::height, "vignette");
    paint(whole);
    {
        const Saved saved(canvas);
        cairo_scale(canvas, canvas.width() / part.width, canvas.height() / part.height);
        canvas.put(whole, -part.x, -part.y);
    }
    goldFrame(canvas, canvas.box().inset(3), {.notch = 8, .line = 2, .gap = 3});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (const Level& level : levels)
        all.push_back({rt::textOf("hjws_level_", level.url), 360, 270, with(&vignette, level.paint)});
    onFoot.addPictures(all);
    onHorse.addPictures(all);
    return all;
}

// --- Prizes: for a week on foot, and for a day on horseback

struct Tier
{
    int kills;
    double worth;
};
constexpr Tier ofAWeek[]{{50, 1},     {150, 1.5}, {300, 2},    {500, 2.5}, {800, 3},
                         {1200, 3.5}, {1600, 4},  {2200, 4.5}, {3000, 5}},
    ofADay[]{{1, 1}, {30, 1.2}, {60, 1.4}, {100, 1.7}, {150, 2}, {250, 2.5}, {400, 3}, {550, 3.5}, {700, 4}, {1000, 5}};

// A prize may wait for weeks in a realm, so what its id stands for never changes: other tiers get other ids.
std::string prizeId(const EventLook& event, const Tier& tier) { return rt::textOf(event.name, "_kills", tier.kills); }

Value footPrize(double worth)
{
    return package({money(int(3000 * worth)), gold(int(20 * worth)), item("prop1016", int(2 * worth))});
}
Value horsePrize(double worth)
{
    return package({food(int(1500 * worth)), gold(int(5 * worth)), item("prop1009", int(worth))});
}

Value packages()
{
    const Value all = rt::record();
    for (const Tier& tier : ofAWeek)
        all.set(prizeId(onFoot, tier), footPrize(tier.worth));
    for (const Tier& tier : ofADay)
        all.set(prizeId(onHorse, tier), horsePrize(tier.worth));
    for (int former = 0; former < 10; ++former) { // which still wait in older realms
        const double worth = std::min(former + 1, 5);
        all.set(rt::textOf(onFoot.name, "_prize", former), footPrize(worth));
        all.set(rt::textOf(onHorse.name, "_prize", former), horsePrize(worth));
    }
    return all;
}

Value settingsOf(const EventLook& event, std::span<const Tier> tiers)
{
    const Value played = rt::array(), prizes = rt::array();
    for (const Level& level : levels)
        if (std::string_view(level.event) == event.name)
            played.push(rt::record({{"url", level.url}, {"name", level.name}, {"mostKills", level.mostKills()}}));
    for (const Tier& tier : tiers)
        prizes.push(rt::record({{"killNum", tier.kills}, {"rwdId", prizeId(event, tier)}}));
    return event.settingsWith(
        {{"maxDayTimes", 5}, {"killsPerSecond", 4}, {"rankNum", 20}, {"levels", played}, {"prizes", prizes}});
}

// The horse event is open on the prize day, so that a level can be entered on every day.
Value footSettings()
{
    const Value all = settingsOf(onFoot, ofAWeek);
    all["atvList"][onFoot.name].set("prizeDay", 0);
    return all;
}

Value horseSettings()
{
    const Value all = settingsOf(onHorse, ofADay);
    all["atvList"][onHorse.name].set( // the help names them
        "fixedGen", rt::array({"g1001", "g1037", "g1352", "g1103", "g1102", "g1000", "g1115", "g1302"}));
    return all;
}

// By the ids of their missions in the calendar.
Value counting()
{
    return rt::record({{"hjws", quest::counterRule(Horde::ANALYTICKEY, "week")},
                       {"hhws", quest::counterRule("hhws_killNum", "day")}});
}

Value places() { return rt::record({{onFoot.name, onFoot.places()}, {onHorse.name, onHorse.places()}}); }

} // namespace

extern const Feature hordes;
const Feature hordes{.name = "hordes",
                     .tables = {{"basicPub", &footSettings},
                                {"basicPub", &horseSettings},
                                {"atvImgCoord", &places},
                                {"IMSCfg", &counting},
                                {"consumeCon", &packages}},
                     .pictures = &pictures};

} // namespace content
