// The storehouse behind the items button, with its chest and its shelf of broken seals; and the forge's hearth.
#include "content/art/Airs.h"
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using namespace art;

constexpr Color timber = rgb(0x5A3A26), darkTimber = rgb(0x3A251B), daylight = rgb(0xFFE9B0), ember = rgb(0xFF8A2A);

Path plank(const Box& box)
{
    return {Line{{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}}, true};
}

void put(Canvas& canvas, const Box& box, things::Thing thing, int grade)
{
    Ink::fit(canvas, box, 1.6, [=](Ink& ink) { thing(ink, grade); });
}

void lean(Ink& ink, Held what, const Ink::Place& place, int quality)
{
    ink.at(place, [&] { held(ink, what, {quality, things::accentOf(quality), 110, 130}); });
}

// --- The storehouse. Its top is cut off on wide screens, and its floor is left to the two entries.

void latticeWindow(Ink& ink, Spot middle, double radius)
{
    ink.shape(oval(middle.x, middle.y, radius + 14), timber);
    ink.flat(oval(middle.x, middle.y, radius), daylight);
    ink.inside(oval(middle.x, middle.y, radius), [&] {
        ink.at({middle.x, middle.y}, [&] {
            ink.flat("-130,130! -130,50 -70,10 -30,50 30,-10 80,40 130,20 130,130!", rgb(0x9DB8A0, 0.8));
            for (double at = -105; at <= 105; at += 42) {
                ink.even(Line{{at, -radius}, {at, radius}}, 5, darkTimber);
                ink.even(Line{{-radius, at}, {radius, at}}, 5, darkTimber);
            }
        });
    });
}

void timberFrame(Ink& ink)
{
    for (double x = -10; x < 720; x += 60)
        ink.shape(plank({x, -10, 22, 150}), darkTimber);
    for (const double x : {-14, 196, 494, 702})
        ink.shape(plank({x, 130, 32, 740}), darker(palette::darkVermilion, 0.25));
    for (const double y : {120, 236})
        ink.shape(plank({-10, y, 740, 34}), timber);
    for (const double x : {18, 526})
        for (const double y : {430, 570, 710})
            ink.shape(plank({x, y, 178, 14}), lighter(timber, 0.15));
    ink.shape(plank({-10, 846, 740, 26}), timber);
}

void storehouse(Canvas& canvas)
{
    using namespace things;
    constexpr std::pair<Thing, int> wares[]{{&wineJar, 1},  {&wineJar, 3},   {&bolt, 1},     {&bolt, 2},
                                            {&cauldron, 0}, {&teaBasket, 0}, {&sack, 1},     {&sack, 0},
                                            {&artOfWar, 2}, {&herbs, 0},     {&ironBars, 1}, {&fireWine, 2},
                                            {&logs, 0},     {&logs, 1},      {&sack, 1},     {&cash, 0}};
    lacquer(canvas, canvas.box(), {.depth = 0.35, .clouds = 0.04});
    paving(canvas, {0, 868, 720, 412});
    veil(canvas, {0, 868, 720, 412}, palette::deepLacquer.faded(0.75), palette::deepLacquer.faded(0.45));
    Ink::draw(canvas, 2, [](Ink& ink) {
        timberFrame(ink);
        latticeWindow(ink, {361, 440}, 104);
        lean(ink, Held::spear, {286, 740, -4, 0.8}, 1);
        lean(ink, Held::halberd, {361, 740, 0, 0.8}, 3);
        lean(ink, Held::glaive, {436, 740, 4, 0.8}, 2);
        ink.shape(plank({240, 760, 242, 14}), timber);
    });
    for (int i = 0; const auto& [thing, grade] : wares) {
        put(canvas, {(i % 4 < 2 ? 24.0 : 532.0) + i % 2 * 84, 350.0 + i / 4 * 140 - i / 12 * 4, 82, 82}, thing, grade);
        ++i;
    }
    tablet(canvas, {246, 160, 230, 84}, "将器库", 50);
    halo(canvas, {361, 470}, 380, daylight.faded(0.22));
    veil(canvas, {0, 520, 720, 350}, palette::ink.faded(0), palette::ink.faded(0.6)); // so that the entries stand out
    veil(canvas, {0, 870, 720, 410}, palette::ink.faded(0.6), palette::ink.faded(0));
    veil(canvas, {0, 0, 720, 200}, palette::ink.faded(0.7), palette::ink.faded(0));
}

void seal(Ink& ink, const Ink::Place& place, const Color& stone, const char* word)
{
    ink.at(place, [&] {
        ink.shape("-12,-26! -14,-40 0,-48 14,-40 12,-26!", lighter(stone, 0.15));
        ink.shape("=-26,-26 4,-26 -2,-12 8,-2 0,10 6,24 -26,24", stone,
                  [&] { ink.write(word, 0, 0, 34, palette::paper); });
        ink.at({10, 2, 10}, [&] {
            ink.shape("=4,-26 26,-26 26,24 6,24 0,10 8,-2 -2,-12", darker(stone, 0.12),
                      [&] { ink.write(word, 0, 0, 34, palette::paper); });
        });
    });
}

void sealShelf(Canvas& canvas)
{
    Ink::draw(canvas, 2.2, [](Ink& ink) {
        ink.shape(plank({34, 40, 232, 280}), darkTimber);
        for (const double x : {24, 260})
            ink.shape(plank({x, 30, 16, 304}), palette::darkVermilion);
        for (const double y : {126, 218, 308})
            ink.shape(plank({20, y, 260, 12}), lighter(timber, 0.2));
        ink.metal("4,14! 40,24 150,24 260,24 296,14! 284,42! 16,42!", brass);
        seal(ink, {92, 100}, palette::cinnabar, "帅");
        seal(ink, {198, 100}, palette::amber, "侯");
        seal(ink, {146, 192}, palette::plum, "将");
        seal(ink, {74, 198, 0, 0.72}, palette::azurite, "尉");
        seal(ink, {218, 198, 0, 0.72}, palette::pine, "吏");
        seal(ink, {96, 282}, palette::pine, "都");
        seal(ink, {196, 282}, palette::azurite, "督");
    });
    tablet(canvas, {40, 338, 220, 66}, "武将碎片", 38);
}

void treasureChest(Canvas& canvas)
{
    Ink::draw(canvas, 2.2, [](Ink& ink) {
        ink.shape("40,190! 34,100 60,66! 240,66! 266,100 260,190!", palette::darkVermilion,
                  [&] { ink.flat("=56,190 54,92 246,92 244,190", darker(palette::darkVermilion, 0.5)); });
        ink.glow(150, 170, 120, daylight.faded(0.7));
        ink.at({206, 176, 24, 0.9}, [&] { held(ink, Held::sword, {3}); });
    });
    put(canvas, {44, 116, 96, 100}, &things::wineJar, 2);
    put(canvas, {108, 138, 96, 84}, &things::ingots, 1);
    put(canvas, {178, 152, 76, 70}, &things::bolt, 2);
    Ink::draw(canvas, 2.2, [](Ink& ink) {
        ink.shape("=24,200 276,200 268,322 32,322", palette::vermilion, [&] {
            for (const double x : {96, 204})
                cloudCurl(ink, {x, 280, 0, 0.8}, palette::gold);
        });
        for (const Box& band : {Box{20, 196, 260, 16}, {26, 316, 248, 16}, {44, 212, 14, 104}, {242, 212, 14, 104}})
            ink.metal(plank(band), brass);
        beastFace(ink, {150, 238, 0, 0.9}, brass);
    });
    tablet(canvas, {40, 338, 220, 66}, "行囊", 38);
}

// --- The forge

void furnace(Ink& ink)
{
    ink.shape("=-46,-260 46,-260 62,-150 -62,-150", rgb(0x4A3830));
    ink.shape("|0,-170! 84,-170! 128,-90 140,110! 0,110!", rgb(0x62463A), [&] {
        for (int row = 0; row < 10; ++row) {
            const double y = -170 + 28 * row;
            ink.even(Line{{-150, y}, {150, y}}, 1.6, darkTimber);
            for (double x = -150 + row % 2 * 24; x < 150; x += 48)
                ink.even(Line{{x, y}, {x, y + 28}}, 1.6, darkTimber);
        }
    });
    ink.metal(plank({-98, -178, 196, 18}), bronze);
    beastFace(ink, {0, -118}, bronze);
    ink.metal("|0,-74 66,-46 88,20 88,84! 0,84!", bronze);
    ink.shape("|0,-60 56,-36 74,20 74,84! 0,84!", rgb(0xD8481C), [&] {
        for (const double x : {-42, 42, 0})
            flame(ink, {x, 88, x / 6, x ? 1.3 : 2}, x ? dye::orange : dye::yellow);
    });
    ink.shape(plank({-156, 84, 312, 30}), rgb(0x4A3830));
}

void hearth(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.95});
    paving(canvas, {0, 420, 800, 85});
    veil(canvas, {0, 420, 800, 85}, palette::ink.faded(0.85), palette::ink.faded(0.6));
    halo(canvas, {290, 360}, 360, ember.faded(0.45));
    Ink::draw(canvas, 2, [](Ink& ink) {
        lean(ink, Held::glaive, {86, 360, -5, 0.8}, 2);
        lean(ink, Held::spear, {126, 360, 3, 0.8}, 1);
        ink.at({290, 340}, [&] { furnace(ink); });
    });
    Ink::fit(canvas, {392, 376, 136, 124}, 2, &emblems::anvil);
    put(canvas, {84, 424, 96, 72}, &things::ironBars, 2);
    halo(canvas, {290, 390}, 150, daylight.faded(0.4));
    for (int i = 0; i < 36; ++i) {
        const double x = canvas.dice.between(170, 420), y = canvas.dice.between(190, 400);
        halo(canvas, {x, y}, canvas.dice.between(2, 5), daylight);
    }
}

// A bench of the first tab stands on a round of lacquer of its own.
void bench(Canvas& canvas, void (*draw)(Ink&))
{
    Ink::draw(canvas, 2, [](Ink& ink) {
        ink.metal(oval(80, 80, 74), palette::gold);
        ink.flat(oval(80, 80, 69), palette::deepLacquer);
    });
    halo(canvas, {80, 80}, 70, ember.faded(0.55));
    Ink::fit(canvas, {26, 16, 108, 108}, 2, draw);
}

void brokenBlade(Ink& ink)
{
    ink.at({-16, 20, 32}, [&] {
        ink.metal("=-14,0 -14,-52 -4,-40 4,-58 14,-44 14,0", steel);
        ink.cord("0,8 0,54", 14, hide);
        ink.metal(plank({-32, -2, 64, 12}), brass);
    });
    ink.at({34, -40, 58}, [&] { ink.metal("=-14,0 -14,-44 0,-68 14,-44 14,8 4,-6 -4,12", steel); });
    sparkle(ink, {-14, -52, 0, 0.5});
}

void arrow(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 1.4,
             [](Ink& ink) { ink.metal("=-12,-18 12,-18 12,-2 28,-2 0,22 -28,-2 -12,-2", brass); });
}

std::vector<Picture> pictures()
{
    const auto icon = [](const char* name, void (*draw)(Ink&)) {
        return Picture{rt::textOf("textures/forge/", name, ".atf"), 160, 160, with(&bench, draw)};
    };
    return {{"storehouse_room", 720, 1280, &storehouse, {.painting = true}},
            {"storehouse_seals", 300, 410, &sealShelf},
            {"storehouse_chest", 300, 410, &treasureChest},
            {"storehouse_light", 64, 64, with(&gleam, daylight)},
            {"arrow_down", 56, 42, &arrow},
            {"textures/forge/hearth.atf", 800, 505, &hearth, {.painting = true}},
            icon("forging", &emblems::anvil),
            icon("breaking", &brokenBlade),
            icon("refining", [](Ink& ink) { things::ironBars(ink, 2); }),
            icon("studying", [](Ink& ink) { things::hangingScroll(ink, 2, "谱"); })};
}

// Nobody is to be seen in them, so a review build shows the same.
std::vector<Clip> clips()
{
    std::vector<Layer> room{standing("storehouse_room", {360, 640})};
    for (int i = 0; i < 9; ++i) // dust in the window's light
        room.push_back(drifting("storehouse_light", {250.0 + 28 * i, 430}, {170.0 + 48 * i, 800}, 0.14, i * 0.37));
    std::vector<Clip> all;
    for (const std::string prefix : {"", "replace_"}) {
        all.push_back(stirring(prefix + "shangdian_bg", 720, 1280, room));
        all.push_back(
            stirring(prefix + "shangdian_suipian", 300, 410,
                     {standing("storehouse_seals", {150, 205}), pulsing("storehouse_light", {112, 78}, 0.4, 3),
                      pulsing("storehouse_light", {166, 170}, 0.4, 2, 0.5)}));
        all.push_back(stirring(prefix + "shangdian_beibao", 300, 410,
                               {standing("storehouse_chest", {150, 205}),
                                drifting("storehouse_light", {130, 180}, {116, 60}, 0.3, 0, 2),
                                drifting("storehouse_light", {176, 180}, {190, 70}, 0.25, 0.5, 2)}));
    }
    return all;
}

// Three blows on the anvil, and the hiss of the quench.
std::vector<Sound> sounds()
{
    static constexpr sound::Strokes blows{"sou_duanzao",
                                          {{{&sound::bell, 1480, 0.3, 0, 0.8},
                                            {&sound::bell, 1560, 0.3, 0.26, 0.85},
                                            {&sound::bell, 1400, 0.6, 0.52, 1},
                                            {&sound::drum, 110, 0.2, 0.52, 0.5},
                                            {&sound::grains, 9000, 0.9, 0.9, 0.7}}}};
    return {{blows.name, [] { return sound::play(blows); }, blows.kind}};
}

} // namespace

extern const Feature storehouse;
const Feature storehouse{.name = "storehouse", .pictures = &pictures, .clips = &clips, .sounds = &sounds};

} // namespace content
