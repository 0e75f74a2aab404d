// The small maps on which the battles of biographies are fought: their places and paintings, the limits of play, and
// the marks and bars of the window.
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Plates.h"
#include "content/features/land.h"
#include "content/features/worldMap.h"
#include "content/make/Packages.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using rt::Value;

constexpr double tileSide = 3200;
constexpr Box whole{-tileSide, -tileSide, 2 * tileSide, 2 * tileSide};

struct Place
{
    const char *name, *kind; // the kind chooses its model
    int east, south;
    const char* roads;           // to places before it, by their names
    const char* bonus = nullptr; // the attribute whose limit it raises
};

// The player begins on the first places; the enemy's chief holds the last, and his guard the one before.
struct Board
{
    const char* battlefield;
    std::vector<Place> places;
    std::vector<Region> regions;
    std::vector<River> rivers = {};
    std::vector<Lake> lakes = {};
};

// clang-format off
const std::vector<Board>& all()
{
    static const std::vector<Board> boards{
        {"cj_0", // a river with two fords
         {{"中军", "camp", -1650, 0, ""},              {"北营", "camp", -950, -620, "中军"},
          {"南营", "camp", -900, 640, "中军"},         {"上渡", "ford", -50, -560, "北营", "agi"},
          {"下渡", "ford", 50, 560, "南营"},           {"桑林", "grove", 900, 720, "下渡", "iq"},
          {"前寨", "camp", 850, -420, "上渡 桑林"},    {"白水城", "fort", 1750, 100, "前寨 桑林"}},
         {{{-1200, 0}, rgb(0xCBCB92), rgb(0x5C9460), 0.55, 0.9, 0.2, 0, 0.8, 0},
          {{1400, 0}, rgb(0xD6CB8E), rgb(0x6C965A), 0.5, 0.8, 0.1, 0, 0.9, 0}},
         {{{{500, -3200}, {150, -1700}, {-50, -560}, {120, 0}, {50, 560}, {-250, 1600}, {100, 3200}}, 110, 190}}},

        {"cj_3", // a gorge, and a goat track round its pass
         {{"中军", "camp", -1700, 250, ""},            {"谷口", "camp", -850, 0, "中军"},
          {"溪营", "camp", -900, 820, "中军"},         {"樵径", "ford", -1150, -780, "谷口"},
          {"古祠", "grove", -100, -850, "樵径", "iq"}, {"石梁", "ford", 100, 780, "溪营", "frc"},
          {"一线关", "pass", 50, 0, "谷口"},           {"后坡", "camp", 1050, 700, "石梁 一线关"},
          {"望楼", "camp", 950, -520, "古祠 一线关"},  {"青岩寨", "lair", 1800, 0, "望楼 后坡"}},
         {{{0, 0}, rgb(0xB9C29A), rgb(0x3C7C6C), 0.5, 0.15, 0, 0, 1.5, 1}},
         {{{{-3200, 1700}, {-1500, 1400}, {-400, 1250}, {100, 800}, {600, 1250}, {1700, 1500}, {3200, 1300}}, 50, 110}}},

        {"cj_5", // open fields, where many roads cross
         {{"中军", "camp", -1750, 0, ""},              {"左军", "camp", -1200, -780, "中军"},
          {"右军", "camp", -1200, 780, "中军"},        {"前军", "camp", -850, 0, "中军 左军 右军"},
          {"麦陇", "ford", -200, -800, "左军"},        {"粮屯", "camp", -150, 820, "右军", "cmd"},
          {"十字坡", "ford", 50, 0, "前军 麦陇 粮屯"}, {"枣园", "grove", 800, -820, "麦陇", "agi"},
          {"南门营", "camp", 850, 820, "粮屯"},        {"瓮城", "pass", 950, 0, "十字坡 枣园 南门营"},
          {"平皋城", "fort", 1850, -150, "瓮城 枣园"}},
         {{{0, 0}, rgb(0xDDCB8C), rgb(0x7E9A54), 0.35, 1, 0, 0.1, 0.45, 0},
          {{0, -2200}, rgb(0xCBCB92), rgb(0x5C9460), 0.6, 0.4, 0, 0, 1.1, 0}}},

        {"cj_2", // two ways round a lake
         {{"水寨", "camp", -1750, 50, ""},              {"北堤", "camp", -1150, -680, "水寨"},
          {"南堤", "camp", -1100, 760, "水寨"},         {"芦荡", "ford", -300, -900, "北堤"},
          {"渔村", "camp", -200, 950, "南堤", "frc"},   {"湖心亭", "grove", -100, 0, "芦荡 渔村", "iq"},
          {"长桥", "ford", 700, 850, "渔村"},           {"烽台", "pass", 650, -820, "芦荡"},
          {"船坞", "camp", 1000, 0, "长桥 烽台"},       {"临波城", "fort", 1850, 300, "船坞 长桥"}},
         {{{0, 0}, rgb(0xAFC9A2), rgb(0x3C8A6C), 0.6, 0.5, 0.95, 0, 0.6, 0}},
         {{{{-600, -3200}, {0, -1800}, {200, -900}, {380, -200}, {380, 500}, {700, 900}, {1200, 1900}, {900, 3200}}, 120, 220}},
         {{{-950, 20}, 300, 260}, {{400, 60}, 200, 330}, {{-1300, 1750}, 800, 330}}},

        {"cj_4", // the steppe, wide and without cover
         {{"中军", "camp", -1800, 0, ""},                {"北哨", "camp", -1350, -820, "中军"},
          {"南哨", "camp", -1300, 830, "中军"},          {"辕门", "camp", -900, 0, "中军"},
          {"枯河", "ford", -450, -850, "北哨 辕门"},     {"甘泉", "grove", -400, 860, "南哨 辕门", "cmd"},
          {"敖包", "ford", 50, 0, "枯河 甘泉", "frc"},   {"马场", "camp", 500, -870, "枯河", "agi"},
          {"沙窝", "ford", 550, 870, "甘泉"},            {"右帐", "camp", 1450, 800, "沙窝"},
          {"左帐", "camp", 950, -50, "敖包 马场 沙窝"},  {"王庭", "fort", 1800, -350, "左帐 右帐"}},
         {{{-1200, 0}, rgb(0xCDC084), rgb(0x83894E), 0.15, 0.1, 0, 0.5, 0.8, 2},
          {{1200, 0}, rgb(0xE0BE80), rgb(0x9C8650), 0.02, 0, 0, 1, 0.9, 2}},
         {}, {{{-500, 1400}, 330, 150}}},

        {"cj_1", // the passes before a capital
         {{"中军", "camp", -1850, 0, ""},                 {"北营", "camp", -1650, -880, "中军"},
          {"南营", "camp", -1600, 900, "中军"},           {"先锋营", "camp", -1000, 0, "中军"},
          {"栈道", "ford", -800, -880, "北营"},           {"柳渡", "ford", -700, 900, "南营 先锋营"},
          {"武库", "camp", 50, -900, "栈道", "frc"},      {"学宫", "grove", 200, 920, "柳渡", "iq"},
          {"函关", "pass", -100, 0, "先锋营 栈道"},       {"校场", "camp", 1100, 880, "学宫", "cmd"},
          {"北阙", "pass", 950, -860, "武库"},            {"灞桥", "ford", 800, 20, "函关 校场 北阙"},
          {"禁营", "camp", 1850, -700, "北阙 灞桥"},      {"皇城", "fort", 1750, 200, "灞桥 禁营 校场"}},
         {{{-1200, 0}, rgb(0xD2BE8E), rgb(0x4A8474), 0.5, 0.3, 0, 0.2, 1.4, 1},
          {{1500, 0}, rgb(0xD8C890), rgb(0x6C965A), 0.4, 0.9, 0, 0, 0.8, 1}},
         {{{{-1300, 3200}, {-900, 1700}, {-700, 900}, {-200, 480}, {500, 420}, {800, 20}, {1350, -400}, {1500, -1500},
            {2200, -3200}}, 130, 70}}},
    };
    return boards;
}
// clang-format on

// --- Tables

std::string idOf(const Board& board) { return rt::textOf("map", &board - all().data()); }

Value placesOf(const Board& board)
{
    const auto keyOf = [&](const Place& place) { return rt::textOf("p", &place - board.places.data()); };
    const Value rows = rt::record();
    for (const Place& place : board.places) {
        const bool isStronghold = &place == &board.places.back() && place.kind == std::string_view("fort");
        const Value row = rt::record({{"name", place.name},
                                      {"kind", place.kind},
                                      {"x", place.east},
                                      {"y", place.south},
                                      {"scene", isStronghold ? "cj_1" : board.battlefield},
                                      {"pathTo", rt::array()}});
        if (place.bonus) row.set("bonus", place.bonus);
        rows.set(keyOf(place), row);
        for (const auto& name : rt::split(place.roads, " ")) {
            if (name.empty()) continue;
            const auto other = std::ranges::find(board.places, name, &Place::name);
            if (other == board.places.end()) throw rt::Error("there is no place " + name);
            joinByRoad(row, keyOf(place), rows[keyOf(*other)], keyOf(*other));
        }
    }
    return rows;
}

Value smallMaps()
{
    const Value maps = rt::record();
    for (const Board& board : all())
        maps.set(idOf(board), placesOf(board));
    return maps;
}

Value settings()
{
    const Value limits = rt::record({{"batRndNumLmt", 20},
                                     {"ftRndNumLmt", 10},
                                     {"extLmtPtTimesLmt", 3},
                                     {"extLmtPts", 2},
                                     {"enemyEatExtLmtPts", 0},
                                     {"moveStepLmt", 3},
                                     {"attackStepCost", 1}});
    return rt::record(
        {{"battle", rt::record({{"defMap", placesOf(all()[0])}, {"bioBat", limits}, {"fightRwd", "battleFight"}})}});
}

// Less than the entry, for all the fights of a battle that is then given up.
Value rewards() { return rt::record({{"battleFight", package({money(250), food(120)})}}); }

// Two that belong to no biography: one that a new player's generals just have the power for, and one far beyond them.
Value drills()
{
    const auto drill = [](const char* name, const char* map, int level, std::vector<Value> enemies) {
        return rt::record({{"name", name},
                           {"map", rt::record({{"id", map}})},
                           {"fixedGen", rt::array({"g1001", "g1002", "g1003"})},
                           {"enemies", rt::array(std::move(enemies))},
                           {"enemyLv", level}});
    };
    return rt::record(
        {{"bioBat", rt::record({{"drill1", drill("白水演兵", "map0", 2, {"g1010", "g1004", "g1005"})},
                                {"drill2", drill("叩关演兵", "map5", 12,
                                                 {"g1280", "g1017", "g1016", "g1012", "g1011", "g1010"})}})}});
}

// --- Paintings

const std::vector<TiledLand>& lands()
{
    static const auto painted = [] {
        std::vector<TiledLand> made;
        for (const Board& board : all())
            made.emplace_back(Scroll{.name = idOf(board),
                                     .box = whole,
                                     .regions = board.regions,
                                     .rivers = board.rivers,
                                     .lakes = board.lakes,
                                     .nameOffset = Spot{-395, -70}}, // the head of who stands there hangs lower
                              tileSide, placesOf(board),
                              [](const Value& row) { return Spot{row["x"].number(), row["y"].number()}; });
        return made;
    }();
    return painted;
}

Value layouts()
{
    const Value byId = rt::record();
    for (const TiledLand& land : lands())
        byId.set(land.painter.scroll().name, land.layout());
    return rt::record({{"boards", byId}});
}

// --- Marks and bars

// What lights up under a place: a wash within a rim that is open at four points.
void ring(Canvas& canvas, Color color)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        const double closed = smooth(0.1, 0.17, std::abs(std::cos(2 * std::atan2(y - middle.y, x - middle.x))));
        const auto line = [&](double at, double half) { return smooth(half + 0.02, half, std::abs(away - at)); };
        const double wash = 0.5 * smooth(0.2, 0.9, away) * smooth(0.9, 0.87, away), rim = line(0.9, 0.035) * closed;
        const double edge = line(0.9, 0.06) * closed;
        return mix(color, palette::paper, edge * (1 - rim)).faded(std::max({wash, edge, 0.8 * line(0.76, 0.004)}));
    });
}

void titlePlate(Canvas& canvas)
{
    plate(canvas, canvas.box().inset(2), {.lacquer = palette::darkVermilion, .notch = 12});
}
void roundPlate(Canvas& canvas) { plate(canvas, canvas.box().inset(2), {.lacquer = palette::lacquer}); }

void veil(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) {
        return palette::deepLacquer.faded(0.85 * smooth(1, 0.6, std::abs(2 * x / canvas.width() - 1)));
    });
}

// Silk in a side's colour, which fades towards the title.
void wing(Canvas& canvas, Color silk, bool isRight)
{
    const Box box = canvas.box();
    const auto inwards = [&](double x) { return isRight ? 1 - x / box.width : x / box.width; };
    lacquer(canvas, box);
    canvas.shade(box, [&](double x, double) { return silk.faded(0.85 * smooth(1, 0, inwards(x))); });
    for (const double y : {2.0, box.height - 2})
        goldRule(canvas, {-box.width, y}, {2 * box.width, y}, 3);
    canvas.thin(box, [&](double x, double) { return smooth(1, 0.62, inwards(x)); });
}

std::vector<Picture> pictures()
{
    constexpr int side = 192;
    std::vector<Picture> made{
        {"lzdi_biaotidi", 300, 66, &titlePlate},
        {"pvp_down_bar", 500, 56, &roundPlate},
        {"battle_main", 52, 52,
         [](Canvas& canvas) { seal(canvas, canvas.box().inset(2), "帅", {.wear = 0, .ground = palette::paper}); }},
        {"battle_wing0", 340, 76, with(&wing, palette::vermilion, false)},
        {"battle_wing1", 340, 76, with(&wing, palette::azurite, true)},
        {"fightResultBack0", 256, 8, &veil},
        {"fight/map/land/acting.atf", side, side, with(&ring, rgb(0xE0A626))},
        {"fight/map/land/ride.atf", side, side, with(&ring, rgb(0x2F9A5C))},
        {"fight/map/land/join.atf", side, side, with(&ring, rgb(0x2E86C8))},
        {"fight/map/land/attack.atf", side, side, with(&ring, rgb(0xD0302A))},
    };
    for (const TiledLand& land : lands())
        land.addTiles(made);
    return made;
}

} // namespace

extern const Feature boards;
const Feature boards{.name = "boards",
                     .tables = {{"smallMap", &smallMaps},
                                {"basicPub", &settings},
                                {"consumeCon", &rewards},
                                {"biography", &drills},
                                {"worldMapLand", &layouts}},
                     .pictures = &pictures};

} // namespace content
