// The furnace and the brewery: what their levels allow, what their work costs, their weekly favours, and the courtyard
// that leads to them.
#include "basic/usrdtsystem/rules/Workshops.h"

#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/art/Things.h"
#include "content/make/Loops.h"
#include "content/make/Quests.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
namespace rules = game::rules;

// --- Rules. words/furnace.txt says what each level brings.

struct Level
{
    std::array<int, rules::workshopGrades> batches; // how many sizes each grade has
    double percent;
    int strengthenings, price; // to the next level, and of each
};
constexpr Level levels[rules::topWorkshopLevel + 1]{
    {{2}, 1, 1, 1000},
    {{3}, 1, 2, 1500},
    {{3, 1}, 1, 2, 2500},
    {{3, 2}, 1, 3, 3500},
    {{3, 3}, 0.95, 3, 5000},
    {{3, 3, 1}, 0.95, 4, 6500},
    {{3, 3, 2}, 0.9, 4, 8000},
    {{3, 3, 3}, 0.9, 5, 10000},
    {{3, 3, 3, 1}, 0.9, 6, 12000},
    {{3, 3, 3, 2}, 0.85, 7, 15000},
    {{3, 3, 3, 3}, 0.85, 8, 18000},
    {{3, 3, 3, 3}, 0.8, 0, 0},
};

// Even at the lowest percent and with double output one costs more coins than it sells for.
struct Grade
{
    int coins, grain; // for one jar; a pill takes half the grain and an eighth more coins
    std::array<int, rules::workshopBatches> minutes;
};
constexpr Grade grades[]{{160, 60, {10, 15, 20, 30}},
                         {420, 140, {20, 30, 40, 50}},
                         {1040, 320, {40, 50, 60, 80}},
                         {2320, 700, {60, 80, 100, 120}}};

Value config()
{
    const Value thresholds = rt::array(), rows = rt::array(), coolDowns = rt::array();
    for (const Level& level : levels) {
        if (level.strengthenings) thresholds.push(level.strengthenings);
        const Value row = rt::record({{"percent", level.percent}});
        for (int grade = 0; const int sizes : level.batches) {
            const Value batches = rt::array();
            for (int batch = 0; batch < sizes; ++batch)
                batches.push(batch);
            if (sizes) row.set(rt::textOf("level", grade), batches);
            ++grade;
        }
        rows.push(row);
    }
    for (const Grade& grade : grades) {
        const Value seconds = rt::array();
        for (const int minutes : grade.minutes)
            seconds.push(60 * minutes);
        coolDowns.push(seconds);
    }
    const Value all = rt::record({{"levelNum", thresholds}, {"vipDanNumJiu", 30}, {"coolDowns", coolDowns}});
    for (const rules::Workshop& shop : rules::workshops) {
        all.set(shop.levels, rt::deepCopy(rows));
        all.set(shop.sizes, rt::array({5, 10, 20}));
    }
    return all;
}

Value costs()
{
    const Value all = rt::record();
    const auto& [furnace, brewery] = rules::workshops;
    for (int number = 1; const auto& [coins, grain, minutes] : grades) {
        all.set(rt::textOf(furnace.unitCost, number), package({money(coins + coins / 8), food(grain / 2)}));
        all.set(rt::textOf(brewery.unitCost, number++), package({money(coins), food(grain)}));
    }
    for (const rules::Workshop& shop : rules::workshops)
        for (int level = 0; level < rules::topWorkshopLevel; ++level)
            all.set(rt::textOf(shop.levelCost, level + 1),
                    package({money(levels[level].price), food(levels[level].price / 2)}));
    return all;
}

// They are no events of the calendar: the workshops' own windows tell of them.
Value favours()
{
    const auto on = [](int day, const char* id, const char* name, const char* intro) {
        return quest::favour(day, id, name, intro, "DrugWineEntry");
    };
    const auto& [furnace, brewery] = rules::workshops;
    return quest::missionRows({on(1, furnace.halfPrice, "丹炉半价", "今日强化丹炉，只花一半"),
                               on(2, brewery.doubleOutput, "出酒加倍", "今日酿酒，一坛抵两坛"),
                               on(4, brewery.halfPrice, "酒坊半价", "今日强化酒坊，只花一半"),
                               on(5, furnace.doubleOutput, "出丹加倍", "今日炼丹，一炉抵两炉")},
                              "workshops");
}

// --- The courtyard

constexpr int yardWidth = 1000, yardHeight = 1500, doorWidth = 232, doorHeight = 480;
constexpr Spot moon{720, 330};
constexpr Color tiles = rgb(0x39525E);

void dusk(Canvas& canvas)
{
    const Noise air(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double down = y / 900 + 0.1 * air.layers(x / 320, y / 80, 3);
        return mix(mix(rgb(0x1B2A44), rgb(0x56587A), smooth(0, 0.55, down)), rgb(0xE9A46A), smooth(0.45, 1, down));
    });
    halo(canvas, {moon.x - 330, moon.y - 330, 660, 660}, rgb(0xFFE6B0, 0.6));
    canvas.use(rgb(0xFFF3D2));
    cairo_arc(canvas, moon.x, moon.y, 84, 0, 7);
    cairo_fill(canvas);
    const Light light{.mist = rgb(0xD9A47C), .high = rgb(0x2A4466), .middle = rgb(0x3A5E62), .low = rgb(0x8A6A48)};
    range(canvas, {.room = {-60, 400, yardWidth + 120, 420}, .mountains = 7, .haze = 0.5}, light);
    mist(canvas, {0, 680, yardWidth, 240}, 0.8, light.mist);
    cloudBank(canvas, {560, 410}, 280, 0.7);
    cloudBank(canvas, {170, 250}, 220, 0.35);
    birds(canvas, {300, 380}, 5, 11, 30);
}

void gardenWall(Canvas& canvas)
{
    const Box plaster{0, 1030, yardWidth, 270}, pavement{0, plaster.bottom(), yardWidth, yardHeight - plaster.bottom()};
    paper(canvas, plaster, {.age = 0.8, .stains = 1.6});
    canvas.shade(plaster,
                 [&](double, double y) { return rgb(0x2A2438, 0.72 - 0.3 * smooth(plaster.y, plaster.y + 130, y)); });
    roof(canvas,
         {.eave = {yardWidth / 2.0, plaster.y + 8}, .width = 2400, .height = 56, .ridge = 0.95, .tiles = tiles});

    cairo_rectangle(canvas, 0, pavement.y, yardWidth, pavement.height);
    gradient(canvas, pavement, {{0, rgb(0x5A4A44)}, {1, rgb(0x2A2224)}}, false);
    cairo_fill(canvas);
    for (int i = -9; i <= 9; ++i)
        flick(canvas, {500 + i * 70.0, pavement.y}, {500 + i * 130.0, yardHeight}, 2.6, rgb(0x17110F, 0.7));
    for (const double y : {0.0, 30.0, 74.0, 134.0})
        flick(canvas, {-400, pavement.y + y}, {1400, pavement.y + y}, 3, rgb(0x17110F, 0.7));
}

void courtyard(Canvas& canvas)
{
    dusk(canvas);
    tower(canvas, {{120, 1010}, 250, 3, 0.25, tiles});
    tower(canvas, {{880, 1010}, 230, 1, 0.25, tiles});
    tower(canvas, {{480, 1000}, 430, 4, 0.05, tiles});
    halo(canvas, {180, 620, 600, 420}, rgb(0xFFB45A, 0.3));
    pine(canvas, {950, 1040}, 460, -0.3);
    gardenWall(canvas);
}

void table(Ink& ink, int)
{
    ink.at({-22, -52, 0, 0.72}, [&] { things::fireWine(ink, 3); });
    ink.both([&] { ink.shape("=62,20 80,20 90,76 68,76", darker(coral, 0.45)); });
    ink.metal("=-100,4 100,4 92,28 -92,28", darker(coral, 0.2));
    for (const double x : {48.0, -74.0})
        ink.at({x, 4}, [&] { ink.metal("|0,-34! 24,-34! 16,-14 5,-9! 12,0! 0,0!", brass); });
}

struct Door
{
    const char *clip, *plaque;
    things::Thing thing;
    Color light;
};
constexpr Door doors[]{{"jiudan_danlu", "丹房", &things::cauldron, rgb(0xFF8A3C)},
                       {"jiudan_jiufang", "酒坊", &things::wineJar, rgb(0xFFC860)},
                       {"jiudan_dayanqunchen", "大宴群臣", &table, rgb(0xFFA070)}};

void gatehouse(Canvas& canvas, const Door& door)
{
    const Box opening{36, 150, doorWidth - 72, 296};
    cairo_rectangle(canvas, opening.x, 80, opening.width, opening.bottom() - 80);
    gradient(canvas, opening, {{0, darker(door.light, 0.75)}, {0.55, door.light}, {1, lighter(door.light, 0.6)}},
             false);
    cairo_fill(canvas);
    Ink::draw(canvas, 2.2, [&](Ink& ink) {
        ink.at({doorWidth / 2.0, 0}, [&] {
            ink.both([&] {
                ink.shape("=62,186 82,166 82,446 62,426", rgb(0x6E201C), [&] { // a leaf, swung inwards
                    for (double y = 220; y < 420; y += 44)
                        ink.flat(oval(72, y, 3.2), brass);
                });
                ink.metal("=78,78 100,78 100,446 78,446", rgb(0xA83228));
            });
            ink.shape("=-100,78 100,78 100,106 -100,106", rgb(0x2F5F6A));
            ink.shape("=-104,442 104,442 104,458 -104,458", rgb(0xA39888));
            ink.shape("=-112,458 112,458 112,476 -112,476", rgb(0x857B70));
        });
    });
    roof(canvas, {.eave = {doorWidth / 2.0, 84}, .width = doorWidth - 14, .height = 58, .tiles = tiles});
    const Letters letters{
        .size = std::string_view(door.plaque).size() > 6 ? 40.0 : 52.0, .color = palette::lightGold, .bold = true};
    const Box plaque{20, 100, doorWidth - 40, 76};
    plate(canvas, plaque, {.lacquer = palette::deepLacquer});
    write(canvas, door.plaque, plaque.middle(), letters);
}

// --- In the window

void strip(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(1), 8);
    canvas.use(rgb(0x140D0A, 0.7));
    cairo_fill_preserve(canvas);
    canvas.use(palette::gold.faded(0.45));
    cairo_set_line_width(canvas, 1.5);
    cairo_stroke(canvas);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"jiudan_courtyard", yardWidth, yardHeight, &courtyard, {.painting = true}},
        {"jiudan_light", 128, 128, [](Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFE2A0, 0.9)); }},
        {"jiudan_cloud", 320, 120, [](Canvas& canvas) { cloudBank(canvas, {160, 70}, 260, 0.6); }},
        {"huid", 64, 64, &strip, {.grid = {16, 16, 32, 32}}}};
    for (const Door& door : doors) {
        all.push_back({rt::textOf(door.clip, "_gate"), doorWidth, doorHeight,
                       [&door](Canvas& canvas) { gatehouse(canvas, door); }});
        all.push_back({rt::textOf(door.clip, "_thing"), 170, 190, [&door](Canvas& canvas) {
                           Ink::fit(canvas, canvas.box().inset(6), 2.4, [&](Ink& ink) { door.thing(ink, 1); });
                       }});
    }
    return all;
}

Clip doorway(const Door& door)
{
    constexpr int loop = 90;
    constexpr double middle = doorWidth / 2.0;
    return {.name = door.clip,
            .width = doorWidth,
            .height = doorHeight,
            .loop = loop,
            .layers = {still(rt::textOf(door.clip, "_gate"), middle, doorHeight / 2.0),
                       breathing("jiudan_light", {0, middle, 340, 2.2, 2.6}, loop),
                       hovering(rt::textOf(door.clip, "_thing"), middle, 334, loop)}};
}

std::vector<Clip> clips()
{
    constexpr int loop = 600;
    const Layer cloud{"", "jiudan_cloud", along(loop, 20, [](double share) {
                          return Pose{.x = moon.x + 60 + 110 * std::sin(share * 2 * std::numbers::pi),
                                      .y = moon.y + 30};
                      })};
    const Clip yard{.name = "jiudan_bg",
                    .width = yardWidth,
                    .height = yardHeight,
                    .loop = loop,
                    .layers = {still("jiudan_courtyard", yardWidth / 2.0, yardHeight / 2.0), cloud}};
    const Layer flash{
        "", "jiudan_light", {{0, 200, 60, 0.5, 0.4}, {5, 200, 60, 3.4, 1.3}, {16, 200, 60, 5, 0.3, 0, 0}}};
    return withReviewCopies(
        {yard, doorway(doors[0]), doorway(doors[1])},
        {doorway(doors[2]), {.name = "tishi", .width = 400, .height = 120, .frames = 16, .layers = {flash}}});
}

std::vector<Sound> sounds()
{
    using namespace sound;
    static constexpr Strokes hammer{"sou_jiudanstrengthen",
                                    {{{&sound::wood, 330, 0.2, 0, 1},
                                      {&sound::wood, 392, 0.2, 0.16, 1},
                                      {&drum, 98, 0.6, 0.32, 0.8},
                                      {&bell, 784, 1.2, 0.34, 0.5}}}};
    return {{hammer.name, [] { return play(hammer); }, hammer.kind}};
}

} // namespace

extern const Feature workshops;
const Feature workshops{.name = "workshops",
                        .tables = {{"jfdlCon", &config}, {"consumeCon", &costs}, {"storyConfig1", &favours}},
                        .pictures = &pictures,
                        .clips = &clips,
                        .sounds = &sounds};

} // namespace content
