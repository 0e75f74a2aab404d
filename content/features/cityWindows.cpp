// The windows of a city: its view from before the gate, in five sizes, what a new name costs, and the day on which a
// rise costs half.
#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "content/art/Brush.h"
#include "content/art/Glow.h"
#include "content/art/Landscape.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/make/Quests.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;

// Paints the view of a city in five sizes and two store pictures, and supplies the two small
// tables that the feature hands on. Each view takes its measurements from one row of prospects.
// prospect() lays it down from the far hills to the near trees, so what is painted later covers
// what came before. Its helpers share middle and wallFoot, which tie houses, road and fields to
// the same gate.
struct Prospect
{
    double wallWidth, wallHeight;
    double gateTower; // its width
    // storeys belongs to the gate tower, but houses() reads it too: above one, the common houses
    // get slate roofs whatever the city's tiles are.
    int storeys, rowsOfHouses;
    bool hasCornerTowers, hasPalace;
    Color tiles;
};
constexpr Color thatch = rgb(0x8C7443), slate = rgb(0x3F5A63), glazed = rgb(0xB4832E);
// The index of a row is the size that prospect() takes, without a check, and pictures() makes one
// view for each row.
constexpr Prospect prospects[]{{300, 34, 84, 1, 1, false, false, thatch},
                               {390, 44, 104, 1, 2, false, false, slate},
                               {470, 52, 116, 2, 2, true, false, slate},
                               {560, 58, 128, 2, 3, true, true, slate},
                               {680, 66, 140, 2, 3, true, true, glazed}};

// A wide stage shows only the middle half of the picture's height.
constexpr double middle = 300, wallFoot = 400;

void houses(Canvas& canvas, const Prospect& city)
{
    const double reach = city.wallWidth / 2 - 30;
    // The back row comes first so that nearer houses cover it. Each row further back starts 19
    // further in on both sides, stands 15 higher, and is narrower and hazier: row 2 has a haze of
    // 0.38.
    for (int row = city.rowsOfHouses - 1; row >= 0; --row)
        for (double x = -reach + 19 * row; x < reach - 19 * row; x += canvas.dice.between(44, 66)) {
            // The front row stands 6 to 14 below the top of the wall, which is painted later and
            // hides its feet.
            const Spot foot{middle + x, wallFoot - city.wallHeight + 10 - 15 * row + canvas.dice.between(-4, 4)};
            const double width = canvas.dice.between(42, 60) - 4 * row, haze = 0.1 + 0.14 * row;
            if (canvas.dice.below(4) == 0)
                pine(canvas, foot, width, 0, haze);
            else
                tower(canvas, {foot, width, 1, haze, city.storeys > 1 ? slate : city.tiles});
        }
}

void road(Canvas& canvas)
{
    const double depth = canvas.height() - wallFoot;
    canvas.shade({0, wallFoot - 6, double(canvas.width()), depth + 6}, [&](double x, double y) {
        // Runs from 0 at the foot of the wall to 1 at the bottom edge; the clamp covers the 6
        // pixels that are shaded above the foot.
        const double near = std::max(y - wallFoot, 0.0) / depth;
        // Distance from the winding middle of the road, in half-widths that grow from 18 at the
        // gate to 128 at the bottom. Up to 0.75 the tone is all road, from 1 on it is all field.
        const double beside = std::abs(x - middle - 60 * std::sin(near * 4) * near) / (18 + 110 * near);
        const Color field = mix(rgb(0xB4B183), rgb(0x7C8B5A), near);
        return mix(rgb(0xE9D7AE), field, std::clamp(beside * 4 - 3, 0.0, 1.0)).faded(0.85);
    });
    for (int i = 0; i < 170; ++i) {
        const double near = canvas.dice.unit(), side = i % 2 ? 1 : -1;
        const Spot root{middle + side * (50 + 150 * near + canvas.dice.between(0, 300)), wallFoot + 8 + near * depth};
        for (const double lean : {-1.0, 0.2, 1.2})
            flick(canvas, root, {root.x + lean * (2 + 3 * near), root.y - 4 - 8 * near}, 1 + near,
                  palette::ink.faded(0.35));
    }
}

// Plots to both sides of the road, narrower toward the gate, with cottages and trees between them.
void farmland(Canvas& canvas)
{
    plots(canvas, {.vanishing = {middle, wallFoot - 50},
                   .rows = {wallFoot + 12, wallFoot + 32, wallFoot + 64, wallFoot + 112, wallFoot + 190},
                   .columns = {{-610, -480, -365, -270, -200}, {115, 200, 300, 420, 560}}});
    // The first entry alone spells out its type; the list's element type is deduced from it and
    // the others convert to it.
    for (const auto& [x, y, size] :
         {std::array{66.0, 452.0, 40.0}, {104, 458, 34}, {512, 446, 38}, {470, 498, 56}, {150, 530, 66}})
    {
        tower(canvas, {{x, y}, size, 1, 0.05, thatch});
        pine(canvas, {x + size * 0.75, y + 3}, size * 0.95, 0.05);
    }
}

void prospect(Canvas& canvas, int size)
{
    const Prospect& city = prospects[size];
    const double top = wallFoot - city.wallHeight, half = city.wallWidth / 2;
    sky(canvas, {130, 170}, 260);
    range(canvas, {.room = {-60, 70, 760, 270}, .mountains = 6, .haze = 0.7});
    range(canvas, {.room = {-80, 160, 800, 240}, .mountains = 5, .haze = 0.35, .crest = [](double x) {
                       return valley(x, 0.5);
                   }});
    birds(canvas, {170, 190}, 5, 9, 70);
    // Only sizes 3 and 4 have a palace, so it gets 2 or 3 storeys. It must come before the houses,
    // which stand in front of it.
    if (city.hasPalace) tower(canvas, {{middle - 135, top - 26}, 130, size - 1, 0.3, city.tiles});
    houses(canvas, city);
    road(canvas);
    farmland(canvas);

    for (const double side : {-1.0, 1.0}) {
        // One banner on each side for sizes 0 and 1, two for 2 and 3, three for 4.
        for (int i = 0; i <= size / 2; ++i)
            banner(canvas,
                   {.foot = {middle + side * (city.gateTower * 0.66 + 46 * i), top + 6}, .height = 58.0 + 4 * size});
        // The cap of 255 matters only for the widest wall, where half - 30 is 310 and the tower
        // would be cut by the picture's right edge.
        if (city.hasCornerTowers)
            tower(canvas, {{middle + side * std::min(half - 30, 255.0), top + 6}, 70, 1 + size / 4, 0, city.tiles});
    }
    tower(canvas, {{middle, top + 6}, city.gateTower, city.storeys, 0, city.tiles});
    // The wall follows the towers because their feet reach 6 below its top.
    wall(canvas, {.box = {middle - half, top, city.wallWidth, city.wallHeight}, .gate = city.wallHeight * 0.62});

    // A larger city has more travellers, each lower in the picture and larger than the one before:
    // the first stands at (294, 426) with 22, the fifth at (330, 494) with 34.
    for (int i = 0; i <= size; ++i)
        traveller(canvas, {middle + (i % 2 ? 26 : -6) + 9.0 * i, wallFoot + 26 + 17.0 * i}, 22.0 + 3 * i,
                  i % 2 ? palette::azurite : palette::darkVermilion);
    pine(canvas, {34, 560}, 210, 0.15);
    pine(canvas, {612, 586}, 150, -0.1);
}

// A store's house, and before it what it holds.
void store(Canvas& canvas, things::Thing thing, int grade, Color tiles)
{
    halo(canvas, canvas.box(), palette::gold.faded(0.4));
    tower(canvas, {.foot = {140, 138}, .width = 150, .storeys = 1, .tiles = tiles});
    // The small middle thing is last because it overlaps the left one and stands before it.
    for (const Box& box : {Box{14, 84, 72, 72}, {196, 90, 66, 66}, {64, 102, 58, 58}})
        Ink::fit(canvas, box, 1.2, [&](Ink& ink) { thing(ink, grade); });
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"store_coffer", 280, 164, with(&store, &things::chest, 1, rgb(0x3F5A63))},
                             {"store_barn", 280, 164, with(&store, &things::sack, 1, rgb(0xB8964E))}};
    for (int size = 0; size < int(std::size(prospects)); ++size)
        all.push_back({game::LocalResPath::getCityIconPath(rt::textOf("city_", size + 1)),
                       640,
                       596,
                       with(&prospect, size),
                       {.painting = true}});
    return all;
}

rt::Value costs() { return rt::record({{"pvpcity_gaiming", package({gold(100)})}}); }

rt::Value halfPriceDay()
{
    constexpr int wednesday = 3;
    auto day = quest::favour(wednesday, game::rules::halfPriceMission.data(), "筑城半价", "今日升级城池，只花一半",
                             "worldMap");
    // This has to happen before the return, which copies day into the list it passes on.
    day.start.push_back(quest::after("m1005")); // the prologue
    return quest::missionRows({day}, "cities");
}

} // namespace

// A const at namespace scope is private to its file unless it was first declared extern, so this
// declaration lets other files link to it.
extern const Feature cityWindows;
const Feature cityWindows{
    .name = "cityWindows", .tables = {{"consumeCon", &costs}, {"storyConfig1", &halfPriceDay}}, .pictures = &pictures};

} // namespace content
