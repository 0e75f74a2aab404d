// What happens on the world map: the markers over its cities, its labels and bar, its celebrations and its sounds.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Symbols.h"
#include "content/effect/Effect.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Score.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Settings

// How a realm of up to so many cities stands in the world.
struct Standing
{
    int cities;
    const char *key, *words;
};
constexpr Standing standings[] = {{2, "piananyiyu", "偏安一隅"},       {5, "zhanlutoujiao", "崭露头角"},
                                  {15, "gejuyifang", "割据一方"},      {22, "zuodingzhongyuan", "坐定中原"},
                                  {28, "yinmachangjiang", "饮马长江"}, {35, "weijiahainei", "威加海内"},
                                  {36, "tianxiaguiyi", "天下归一"}};

Value settings()
{
    const Value steps = rt::array();
    for (const Standing& standing : standings)
        steps.push(rt::record({{"cityNum", standing.cities},
                               {"big", rt::textOf(standing.key, "_b")},
                               {"small", rt::textOf(standing.key, "_s")}}));
    const Value toTax = rt::record({{"actMode", "worldMap"},
                                    {"module", "SLG3DMouse"},
                                    {"key", "SLG3DMouse"},
                                    {"cityKey", "cC4_5"},
                                    {"text", "guide_getTax"},
                                    {"force", 1}});
    return rt::record({{"pveCityGetDo", steps},
                       {"guide", rt::record({{"getMoveCityNum", 2}, {"getTax", rt::array({toTax})}})},
                       {"march", rt::record({{"money", 60}, {"moneyPerLevel", 40}, {"foodShare", 0.8}})}});
}

// By the colour of a mission: the main line comes before side stories, and these before what comes every day.
Value priorities()
{
    return rt::record(
        {{"btnciricon_gth", rt::record({{"liZiShowPower", rt::array({1, 8, 2, 3, 6, 5, 4, 2, 3, 0, 10})}})}});
}

// --- Markers. Each has a shape of its own, and a place beside the flag and the mission tag.

std::vector<effect::Effect> markers()
{
    using namespace effect;
    using enum Sprite;
    constexpr std::uint32_t silver = 0x9AA4A8;

    constexpr Spot atTheGate{165, 70}, above{0, 400}, aboveLeft{-165, 330}; // to the right, and up
    const auto hanging = [](const char* name, Sprite sprite, std::uint32_t color, Spot at, Playing playing) {
        const Details shape{.size = 130, .height = at.y, .ahead = at.x, .life = 0};
        const Details gleam{.count = 2,
                            .size = 70,
                            .grows = {1, 0.3},
                            .radius = 70,
                            .reach = 60,
                            .height = at.y,
                            .ahead = at.x,
                            .life = 1.2};
        playing.loops = true;
        return Effect{name, {{sign, sprite, {color}, shape}, {rising, glint, {gold}, gleam}}, playing};
    };
    const auto flight = [](const char* name, Sprite sprite, std::uint32_t color, double reach) {
        return Effect{
            name,
            {{fountain,
              sprite,
              {color},
              {.count = 14, .size = 60, .radius = 90, .reach = reach, .height = 120, .during = 0.2, .life = 0.9}}}};
    };

    // clang-format off
    std::vector<Effect> all{
        hanging("qmlz7", coin, gold, atTheGate, {.scale = 8, .lift = 200}),         // tax is due
        hanging("qmlz155", wisp, sky, atTheGate, {.scale = 2, .lift = 200}),        // war souls are
        hanging("qmlz226", juzi, 0xE8DCC0, above, {.scale = 6, .lift = 250}),     // the prize of a resource city
        hanging("qmlz154", shield, water, aboveLeft, {.scale = 4, .lift = 60}),    // a truce
        hanging("qmlz3", swords, fire, above, {.scale = 3, .lift = 130})       // a fight
            .with({rising, cloud, {soot}, {.count = 4, .size = 150, .grows = {0.5, 1}, .radius = 110, .reach = 220,
                                           .height = 80, .life = 1.8, .alpha = 0.65}})
            .with({pillar, flame, {fire, fire, ember}, {.count = 5, .size = 150, .grows = {0.35, 1}, .radius = 120,
                                                        .life = 0.7}}),
        {"qmlz201", // it may be attacked
         {{sign, chevron, {vermilion}, {.count = 2, .size = 130, .reach = -110, .height = 370, .life = 1.1,
                                        .tilt = 180}}},
         {.loops = true, .scale = 5, .lift = 125}},
        {"qmlz76", // the army sets out from here
         {{sign, chevron, {gold}, {.count = 3, .size = 130, .reach = 160, .height = 280, .life = 0.9}}},
         {.loops = true, .scale = 1.6}},
        {"qmlz40", // it may be chosen
         {{ring, circle, {vermilion}, {.size = 640, .life = 0, .turns = -0.25}},
          {ring, circle, {gold}, {.size = 700, .grows = {0.6, 1}, .life = 1.3, .alpha = 0.8}}},
         {.loops = true, .scale = 3}},
        {"qmlz244", // it was taken
         {{ring, seal, {gold}, {.size = 900, .grows = {0.3, 1}, .life = 1.8, .turns = 0.15}},
          {sign, rays, {gold}, {.size = 800, .grows = {0.4, 1}, .height = 160, .life = 0.8}},
          {fountain, petal, {vermilion, rose}, {.count = 36, .size = 52, .radius = 150, .reach = 900, .during = 0.6,
                                                .life = 1.5}},
          {fountain, flake, {gold}, {.count = 30, .size = 36, .radius = 120, .reach = 1000, .during = 0.5,
                                     .life = 1.5}}},
         {.scale = 5, .lift = 200}},
        {"qmlz15", // behind a rider
         {{trail, cloud, {sand}, {.count = 12, .size = 150, .grows = {0.4, 1}, .radius = 30, .reach = 40, .height = 30,
                                  .life = 0.6, .alpha = 0.85}}},
         {.loops = true}},
        {"map_smoke", // of the hearths of the player's cities
         {{rising, cloud, {0xF3EDE0, 0xC9C6C0}, {.count = 7, .size = 150, .grows = {0.3, 1.2}, .radius = 130, .reach = 560,
                                               .height = 120, .life = 4, .alpha = 0.7}}},
         {.loops = true}},
        common("dust").named("qmlz2").times(2.4), // where he arrives
        {"qmlz96", {{ring, circle, {ink}, {.size = 600, .grows = {0.4, 1}, .life = 0.4, .alpha = 0.6}}}}, // a tap
        // Taxes are collected. In the arena a horse lands under the first, and the last blow falls with the second.
        flight("qmlz254", coin, gold, 600)
            .with({pillar, cloud, {sand}, {.count = 7, .size = 70, .grows = {0.3, 1}, .radius = 70, .life = 0.7, .alpha = 0.8}}),
        flight("qmlz255", wisp, sky, 500)
            .with({sign, rays, {sky}, {.size = 260, .grows = {0.4, 1}, .height = 80, .life = 0.45}}),
    };
    // clang-format on

    const std::pair<const char*, std::uint32_t> missions[] = {
        {"qmlz5", silver}, {"qmlz147", plum}, {"qmlz148", effect::jade}, {"qmlz130", sky},  {"qmlz95", water},
        {"qmlz149", rose}, {"qmlz150", fire}, {"qmlz151", earth},        {"qmlz152", sand}, {"qmlz182", vermilion}};
    for (const auto& [name, color] : missions)
        all.push_back(hanging(name, scroll, color, aboveLeft, {.scale = 5, .lift = 1}));
    return all;
}

// --- Pictures

void plate(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(2), 5);
    canvas.use(palette::paper);
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink.faded(0.85));
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

void bar(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(1), 8);
    canvas.use(palette::deepLacquer.faded(0.88));
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(2), {.notch = 8, .line = 1.5, .gap = 2});
}

// A hand scroll, rolled out between two rods.
void banner(Canvas& canvas)
{
    const Box sheet{26, 16, canvas.width() - 52.0, canvas.height() - 20.0};
    paper(canvas, sheet);
    Canvas hills(int(sheet.width), int(sheet.height), "banner hills");
    range(hills, {.room = {-40, 60, sheet.width + 80, sheet.height - 40}, .mountains = 7, .haze = 0.65});
    canvas.put(hills, sheet.x, sheet.y);
    for (const double y : {sheet.y, sheet.bottom() - 12}) {
        canvas.use(palette::darkVermilion);
        cairo_rectangle(canvas, sheet.x, y, sheet.width, 12);
        cairo_fill(canvas);
    }
    goldFrame(canvas, sheet.inset(14));
    for (const double x : {4.0, sheet.right() - 2}) {
        const Box rod{x, 1, 24, canvas.height() - 2.0};
        cairo_rectangle(canvas, rod.x + 4, rod.y, rod.width - 8, rod.height);
        useGold(canvas, rod);
        cairo_fill(canvas);
        lacquer(canvas, {rod.x, 12, rod.width, canvas.height() - 24.0}, {.clouds = 0});
    }
}

void standingWords(Canvas& canvas, const char* words)
{
    write(canvas, words, canvas.box().middle(), {.size = canvas.height() * 0.86, .bold = true, .rough = 1, .dry = 0.1});
}

void countStamp(Canvas& canvas)
{
    const Box box = canvas.box().inset(3);
    seal(canvas, box, "", {.wear = 0.25});
    write(canvas, "城", {box.middle().x, box.y + box.height * 0.77},
          {.size = 36, .color = palette::paper, .bold = true});
}

void unitedLand(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    paper(canvas, canvas.box());
    canvas.use(palette::vermilion.faded(0.9));
    cairo_arc(canvas, width - 520, height * 0.3, 70, 0, 7);
    cairo_fill(canvas);
    for (const auto& [top, haze] : {std::pair{0.22, 0.65}, {0.42, 0.3}, {0.62, 0.0}})
        range(canvas, {.room = {-80, height * top, width + 160, height * 0.46}, .mountains = 11, .haze = haze});
    birds(canvas, {width - 760, height * 0.2}, 7, 16, 150);
}

void unitedWords(Canvas& canvas)
{
    const Letters letters{.size = 112, .bold = true, .upright = true, .rough = 1.2};
    lettersPath(canvas, "天下一统", canvas.box().middle(), letters);
    canvas.use(palette::paper.faded(0.9));
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(canvas, 16);
    cairo_stroke(canvas);
    write(canvas, "天下一统", canvas.box().middle(), letters);
}

constexpr int filmWidth = 1760, filmHeight = 720;

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"map_plate", 48, 40, &plate, {.grid = {12, 12, 24, 16}}},
        {"map_bar", 64, 52, &bar, {.grid = {18, 18, 28, 16}}},
        {"map_generals", 40, 40, [](Canvas& canvas) { swords(canvas, canvas.box()); }},
        {"dtx_di", 680, 190, &banner},
        {"dtx_stamp", 116, 116, &countStamp},
        {"29087_778773017", 340, 92, with(&standingWords, standings[0].words)},
        {"tianxia_land", filmWidth + 200, filmHeight, &unitedLand, {.painting = true}},
        {"tianxia_words", 150, 500, &unitedWords},
        {"tianxia_seal", 120, 120,
         [](Canvas& canvas) { seal(canvas, canvas.box().inset(3), "朱印/山河", {.ground = palette::paper}); }},
    };
    for (const Standing& standing : standings) {
        all.push_back({rt::textOf(standing.key, "_b"), 340, 92, with(&standingWords, standing.words)});
        all.push_back({rt::textOf(standing.key, "_s"), 170, 46, with(&standingWords, standing.words)});
    }
    return all;
}

std::vector<Pose> stamped(double frame, double x, double y)
{
    return {{0, x, y, 2.4, 2.4, 0, 0}, {frame, x, y, 2.4, 2.4, 0, 0}, {frame + 6, x, y, 0.96, 0.96}, {frame + 9, x, y}};
}

// The second one is seen from its right edge, so all that matters stands there.
std::vector<Clip> films()
{
    constexpr double middle = filmHeight / 2.0, words = filmWidth - 202;
    return {
        {.name = "detianxia",
         .width = 540,
         .height = 190,
         .frames = 160,
         .layers = {{"", "29087_778773017", {{0, 130, 104, 1, 1, 0, 0}, {10, 170, 104}}},
                    {"", "dtx_stamp", stamped(10, 425, 104)},
                    {"shuzi", "", stamped(10, 425, 86), {}, 75, 53}}},
        {.name = "tianxia_get",
         .width = filmWidth,
         .height = filmHeight,
         .frames = 170,
         .layers = {{"", "tianxia_land", {{0, filmWidth / 2.0 + 100, middle}, {170, filmWidth / 2.0 - 100, middle}}},
                    {"",
                     "tianxia_words",
                     {{0, words, 250, 1, 1, 0, 0}, {25, words, 250, 1, 1, 0, 0}, {55, words, 290}}},
                    {"", "tianxia_seal", stamped(70, words, 610)}}},
    };
}

// --- Sounds

using namespace sound;

// A walk through the country, in three verses of sixteen bars over open strings: the flute leads, then a fiddle, and
// last the flute again, higher, over running strings.
// clang-format off
constexpr Part walk[]{
    {&flute, "0 0 0 0 | 0 0 0 (56) | 1' - 6 5 | 3 - - (23) | 5 - (65) 3 | 2 - - - | 0 0 0 0 | 0 0 0 (35) |"
             "6 - 1' (2'1') | 6 - 5 - | 3 (56) 3 2 | 1 - - - | 0 0 0 0 | 2 (35) 2 6, | 1 - - - | 0 0 0 0 |"
             "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (35) 6 5 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (12) 3 2 |"
             "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (56) 1' 6 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
             "3 - 5 6 | 1' - 2' (1'6) | 5 - (65) 3 | 5 - - (61') | 2' - 3' (2'1') | 6 - 1' 2' | 3' - (2'1') 6 | 1' - - - |"
             "6 - (1'6) 5 | 3 (56) 5 - | 2 (35)(32) 1 | 2 - - - | 3 (53) 2 1 | 6, - 1 2 | 1 - - - | 0 0 0 0", 0.45, 0.25, 0, 1},
    {.instrument = &fiddle,
     .notes = "3 - 5 6 | 1'/ - (61') 5 | 6/ - (53) 2 | 3 - - - | 2 - 3 5 | 6/ (56) 3 - | 2 (32) 1 6, | 5, - - - |"
              "6, - 1 2 | 3/ (53) 2 - | 1 (23) 5/ (65) | 3 - - - | 5/ (65) 3 2 | 1 - (21) 6, | 2 (35)(32) 1 | 6, - - -",
     .volume = 0.42, .side = 0.1, .octave = 1, .from = 64},
    {&zither, "1, 5, (12) 3 | 5, 2 5 - | 6,, 3, 6, 1 | 1, 5, 3 - | 3, 6, 1 3 | 5,, 2, 5, 6, | (23)(53) 2 1 | 6, 5, 2 - |"
              "6,, 3, 6, 3 | 1, 5, 1 2 | 6,, 3, 5, 6, | 1, 5, 1 - | (56)(53) 2 3 | 2, 6, 5,, 2, | 1, 5, (12) 3 | 1 - 5, (6,5,) |"
              "6,, 3, 1 3, | 1, 5, 1 5, | 2, 6, 2 6, | 6,, 3, 6, 3, | 5,, 2, 5, 2, | 6,, 3, 6, 3, | 2, 6, 1 3, | 5,, 2, 5, - |"
              "6,, 3, 6, 5, | 6,, 3, 6, 3, | 1, 5, 1 5, | 6,, 3, 6, - | 1, 5, 1 5, | 1, 5, 6, 3, | 2, 6, 1 6, | 6,, 3, 6, - |"
              "(6,,3,)(6,1) 3 1 | (1,5,)(12) 5, 6, | (1,5,)(12) 3 5, | (5,,2,)(5,6,) 2 5, | (5,,2,)(5,6,) 6, 5, | (6,,3,)(6,1) 3 6, | (6,,3,)(6,1) 6, 3 | (1,5,)(12) 3 5, |"
              "(6,,3,)(6,1) 3 1 | (6,,3,)(6,1) 3 6, | (2,6,)(23) 5 6, | (5,,2,)(5,6,) 2 5, | 1, 5, 5, 1 | 6,, 3, 6, 5, | 1, 5, (12) 3 | 1 - 5, (6,5,)", 0.5, -0.25, 1.8, 1},
    {&bell, "1 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 5 - - - | 0 0 0 0 | 0 0 0 0 |"
            "6 - - - | 0 0 0 0 | 0 0 0 0 | 1 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
            "3 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 5 - - - |"
            "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 3 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 6 - - - |"
            "3 - - - | 0 0 0 0 | 0 0 0 0 | 5 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 1 - - - |"
            "6 - - - | 0 0 0 0 | 0 0 0 0 | 2 - - - | 0 0 0 0 | 0 0 0 0 | 1 - - - | 0 0 0 0", 0.08, 0.5, 4, 1},
};
// clang-format on

// One note, struck at these moments.
Tape beaten(Wave (*instrument)(Dice&, double, double), double pitch, double seconds, std::vector<double> moments)
{
    Tape tape(moments.back() + seconds + 0.1);
    Dice dice("beaten");
    for (const double moment : moments) {
        const Wave note = instrument(dice, pitch * dice.between(0.92, 1.08), seconds);
        tape.add(note, moment, dice.between(0.7, 1));
    }
    return tape;
}

Tape hooves()
{
    std::vector<double> moments;
    for (int leap = 0; leap < 9; ++leap)
        for (const double hoof : {0.0, 0.07, 0.15})
            moments.push_back(leap * 0.34 + hoof);
    return beaten(&wood, 300, 0.08, moments);
}

std::vector<Sound> sounds()
{
    static constexpr Score tune{
        .name = "map_music", .tonic = 174.6, .beat = 0.9, .beats = 192, .parts = walk, .room = 0.6};
    return {{"map_music", [] { return play(tune); }, sound::Kind::music},
            {"map_hooves", &hooves, sound::Kind::faint},
            {"map_drum", [] { return beaten(&warDrum, 78, 0.6, {0, 0.36, 0.72, 0.9, 1.08}); }, sound::Kind::ceremony},
            {"map_gong", [] { return beaten(&gong, 110, 3.2, {0}); }, sound::Kind::ceremony}};
}

} // namespace

extern const Feature conquest;
const Feature conquest{.name = "conquest",
                       .tables = {{"basicPub", &settings}, {"fight", &priorities}},
                       .pictures = &pictures,
                       .clips = &films,
                       .sounds = &sounds,
                       .effects = &markers};

} // namespace content
