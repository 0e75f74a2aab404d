// The two lands of the world map: the painting of each in tiles, its peaks, and the mist that drifts over both.
#include "content/features/worldMap.h"

#include "basic/usrdtsystem/rules/Roads.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/features/land.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

constexpr int tilePixels = 1024, tileMargin = 2; // the margin repeats the neighbours, so that no seam shows
constexpr double worldTile = 2500;
constexpr auto folder = "fight/map/land/";

// clang-format off
Scroll campaign()
{
    return {
        .name = "pve",
        .box = {-4600, -6900, 4 * worldTile, 5 * worldTile},
        //           middle           ground         leaves        woods fields marsh dunes peaks rock
        .regions = {{{-600, 500},    rgb(0xCBCB92), rgb(0x5C9460), 0.55, 0.85, 0.15, 0,    0.75, 0},  // the Han
                    {{2300, -1000},  rgb(0xDDCB8C), rgb(0x7E9A54), 0.3,  1,    0,    0.1,  0.45, 0},  // the plain
                    {{2700, 1900},   rgb(0xC2CC96), rgb(0x4F9468), 0.5,  0.95, 0.6,  0,    0.35, 0},  // the Huai
                    {{100, 3500},    rgb(0xAFC9A2), rgb(0x3C8A6C), 0.75, 0.5,  0.9,  0,    0.8,  0},  // the great river
                    {{1900, -4500},  rgb(0xDEC08A), rgb(0x8E8E52), 0.14, 0.2,  0,    0.75, 0.8,  2},  // the north
                    {{-2300, -1500}, rgb(0xD2BE8E), rgb(0x4A8474), 0.5,  0.45, 0,    0.2,  1.3,  1},  // the passes
                    {{-3200, 2400},  rgb(0xB6C29A), rgb(0x3C7C6C), 0.8,  0.2,  0,    0,    1.3,  1},  // the gorges
                    {{-2300, -4800}, rgb(0xDFC48E), rgb(0x9A8C56), 0.05, 0,    0,    1,    0.75, 2}}, // the desert
        .rivers = {{{{-4500, 0}, {-3300, 250}, {-2650, 1000}, {-1800, 1020}, {-1050, 760}, {-680, 1000}, {-450, 1700},
                     {200, 1800}, {560, 2350}, {430, 2850}, {650, 3420}}, 40, 115},
                   {{{-4600, 3300}, {-3100, 3750}, {-2000, 3650}, {-1300, 3950}, {-600, 3950}, {-150, 3480},
                     {700, 3430}, {1500, 3450}, {2300, 3520}, {3100, 3200}, {3900, 3100}, {4900, 3300}}, 100, 300},
                   {{{-1500, -6900}, {-500, -5700}, {-250, -4700}, {-600, -4000}, {-400, -3350}, {-100, -2950},
                     {700, -2900}, {1500, -3220}, {2300, -3300}, {3100, -3220}, {3900, -3300}, {4900, -3900}}, 90, 200},
                   {{{-4500, -2000}, {-3100, -2250}, {-2000, -2180}, {-1200, -2330}, {-600, -2400}, {-100, -2950}},
                    36, 80},
                   {{{1350, 2330}, {2000, 2130}, {2600, 1900}, {3300, 1800}, {4000, 2000}, {4900, 1750}}, 34, 130},
                   {{{-550, 3980}, {-520, 4250}, {-400, 4550}}, 110, 150}},
        .lakes = {{{-350, 4650}, 700, 300}, {{2500, 3900}, 420, 330}, {{1250, 2380}, 240, 120}},
        .coast = 4350,
    };
}

Scroll sharedWorld()
{
    return {
        .name = "pvp",
        .box = {-2500, -1750, 4 * worldTile, 3 * worldTile},
        .regions = {{{500, 0},     rgb(0xE0BE80), rgb(0x9C8650), 0,    0.05, 0,   1,    0.8, 2},  // desert
                    {{4200, 200},  rgb(0xCDC084), rgb(0x83894E), 0.12, 0.15, 0,   0.45, 0.8, 2},  // steppe
                    {{2500, 2000}, rgb(0xD6BC88), rgb(0x76865A), 0.25, 0.6,  0,   0.4,  1.2, 2},  // the basin
                    {{300, 3300},  rgb(0xB8B08A), rgb(0x4C7468), 0.5,  0.3,  0,   0.1,  1.3, 1},  // ridges
                    {{4500, 3500}, rgb(0xC4BC8E), rgb(0x6A8460), 0.35, 0.4,  0.5, 0.2,  0.9, 1},  // salt marsh
                    {{6600, 1800}, rgb(0xDCB880), rgb(0x9C8650), 0,    0,    0,   1,    1.1, 2}},
        .rivers = {{{{-2400, 1300}, {-900, 1600}, {400, 1480}, {1500, 1520}, {2500, 1470}, {3500, 1540}, {4500, 1480},
                     {5700, 1600}, {6400, 2300}}, 40, 95},
                   {{{1400, 5600}, {1560, 4500}, {2400, 4560}, {3500, 4620}, {4600, 4700}}, 36, 80}},
        .lakes = {{{6450, 2450}, 460, 260}, {{4900, 4750}, 480, 190}},
    };
}
// clang-format on

Scroll settled(Scroll scroll, const Value& rowsByKey, Spot (*spotOf)(const Value& row))
{
    const auto placeOf = [&](const Value& row) { return game::rules::MapPoint{spotOf(row).x, -spotOf(row).y}; };
    for (const auto& [key, row] : rowsByKey.entries()) {
        if (!row["pathTo"].size()) continue;
        scroll.towns.push_back({spotOf(row), row["name"].text(), !row["type"].truthy()});
        for (const rt::Key& other : game::rules::roadsFrom(row)) {
            if (other.text() < key.text()) continue;
            Line& road = scroll.roads.emplace_back();
            for (const auto& [east, north] : game::rules::wayPoints(placeOf(row), placeOf(rowsByKey[other])))
                road.push_back({east, -north});
        }
    }
    return scroll;
}

const std::array<TiledLand, 2>& lands() // by area type
{
    const auto spotOf = [](const Value& row) { return Spot{row["ppX"].number(), -row["ppY"].number()}; };
    static const std::array all{TiledLand(campaign(), worldTile, campaignRowsByKey(), spotOf),
                                TiledLand(sharedWorld(), worldTile, pvpRowsByKey(), spotOf)};
    return all;
}

int tilesOver(double length, double side) { return int(std::lround(length / side)); }

Value layouts()
{
    const Value all = rt::array({lands()[0].layout(), lands()[1].layout()});
    return rt::record({{"lands", all},
                       {"tileMargin", double(tileMargin) / tilePixels},
                       {"peakColumns", peakColumns},
                       {"peakRows", peakRows},
                       {"peakShape", double(peakHeight) / peakWidth}});
}

// Without an outline: drawn clouds mean a hidden city, or the end of the land.
void driftingMist(Canvas& canvas)
{
    const Noise wisps(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x / canvas.width() - 0.5, y / canvas.height() - 0.5) * 2;
        return rgb(0xFBF5E6, 0.6 * smooth(1, 0.2, away) * smooth(-0.35, 0.4, wisps.layers(x / 110, y / 17, 3)));
    });
}

// A sea of cloud around the land, from which far summits rise. It is laid side by side, so its rim is plain.
void beyond(Canvas& canvas)
{
    canvas.use(rgb(0xEFE6D2)); // in which the land ends
    cairo_paint(canvas);
    for (const auto& [x, y, wide, high] : {std::array{190.0, 190.0, 210.0, 120.0}, {470, 350, 230, 130}})
        mountain(canvas, {{x, y}, wide, high, 0.66, 0.75, 0.75});
    for (const auto& [x, y, wide] : {std::array{150.0, 205.0, 230.0},
                                     {300, 230, 150},
                                     {470, 110, 190},
                                     {420, 372, 260},
                                     {566, 356, 130},
                                     {140, 400, 200},
                                     {330, 462, 170}})
        cloudBank(canvas, {x, y}, wide, 0.9);
}

// A dash of the line that shows a march.
void marchDash(Canvas& canvas)
{
    const double wide = canvas.width(), high = canvas.height();
    for (const auto& [x, y] : {Spot{0.12, 0.1}, {0.52, 0.1}, {0.88, 0.5}, {0.52, 0.9}, {0.12, 0.9}, {0.42, 0.5}})
        cairo_line_to(canvas, x * wide, y * high);
    cairo_close_path(canvas);
    canvas.use(palette::vermilion);
    cairo_fill_preserve(canvas);
    canvas.use(palette::paper);
    cairo_set_line_width(canvas, 2.5);
    cairo_stroke(canvas);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {rt::textOf(folder, "peaks.atf"), peakColumns * peakWidth, peakRows * peakHeight, &peakSheet},
        {rt::textOf(folder, "mist.atf"), 448, 128, &driftingMist},
        {rt::textOf(folder, "beyond.atf"), 640, 512, &beyond, {.painting = true}},
        {rt::textOf(folder, "march.atf"), 40, 40, &marchDash},
    };
    for (const TiledLand& land : lands())
        land.addTiles(all);
    return all;
}

} // namespace

TiledLand::TiledLand(Scroll scroll, double side, const Value& rowsByKey, Spot (*spotOf)(const Value& row))
    : painter(settled(std::move(scroll), rowsByKey, spotOf)),
      tileSide(side)
{}

Value TiledLand::layout() const
{
    const Box& box = painter.scroll().box;
    const Value peaks = rt::array();
    for (const Peak& peak : painter.peaks())
        peaks.push(rt::array({int(peak.foot.x), int(-peak.foot.y), int(peak.width), peak.cell}));
    return rt::record({{"tiles", rt::textOf(folder, painter.scroll().name, "/")},
                       {"tileSide", tileSide},
                       {"west", box.x},
                       {"north", -box.y},
                       {"columns", tilesOver(box.width, tileSide)},
                       {"rows", tilesOver(box.height, tileSide)},
                       {"peaks", peaks}});
}

void TiledLand::addTiles(std::vector<Picture>& all) const
{
    const Box& box = painter.scroll().box;
    for (int row = 0; row < tilesOver(box.height, tileSide); ++row)
        for (int column = 0; column < tilesOver(box.width, tileSide); ++column) {
            const Box part = Box{box.x + column * tileSide, box.y + row * tileSide, tileSide, tileSide}.inset(
                -tileSide * tileMargin / (tilePixels - 2 * tileMargin));
            all.push_back({rt::textOf(folder, painter.scroll().name, "/", column, "_", row, ".atf"),
                           tilePixels,
                           tilePixels,
                           [this, part](Canvas& canvas) { painter.paint(canvas, part); },
                           {.painting = true}});
        }
}

extern const Feature worldMap;
const Feature worldMap{.name = "worldMap",
                       .tables = {{"worldMapLand", &layouts}},
                       .pictures = &pictures,
                       .modules = {{"worldMap_pvp", "fight/map/land/pvp/"}}};

} // namespace content
