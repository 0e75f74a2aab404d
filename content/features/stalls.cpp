// The shops whose offers change, with what they sell and ask: the poet's terrace, the angler's boxes and the pond.
#include "basic/usrdtsystem/rules/TwinShops.h"
#include "content/art/Landscape.h"
#include "content/art/Looks.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/features/cast.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
namespace twins = game::rules::twins;

// --- Paintings. Their subject is on the right, since the general stands on the left.

constexpr double width = EventLook::width, height = EventLook::height;

void night(Canvas& canvas, Spot moon, const Color& above, const Color& below)
{
    canvas.shade(canvas.box(), [&](double, double y) { return mix(above, below, smooth(0, 560, y)); });
    halo(canvas, {moon.x - 260, moon.y - 260, 520, 520}, rgb(0xFFF0C8, 0.55));
    canvas.use(rgb(0xFFF5DA));
    cairo_arc(canvas, moon.x, moon.y, 74, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
}

void terrace(Canvas& canvas)
{
    night(canvas, {800, 330}, rgb(0x1C2848), rgb(0x6A7C9C));
    const Light dusk{.mist = rgb(0x7686A4), .high = rgb(0x22345A), .middle = rgb(0x2E4A62), .low = rgb(0x46586C)};
    range(canvas, {.room = {-60, 380, width + 120, 260}, .mountains = 8, .haze = 0.45}, dusk);
    ripples(canvas, {0, 620, width, 60}, 40);
    birds(canvas, {730, 290}, 4, 13, 46); // crows that fly south
    tower(canvas, {.foot = {1110, 690}, .width = 330, .storeys = 2});
    Ink::draw(canvas, 2.6, [](Ink& ink) {
        constexpr Color stone = rgb(0xD6D2C6);
        ink.shape("=-10,716 1290,716 1290,820 -10,820", rgb(0x8A8890));
        ink.cord("-10,640 1290,640", 16, stone);
        ink.cord("-10,706 1290,706", 20, stone);
        for (double x = 40; x < width; x += 150)
            ink.at({x, 0}, [&] {
                cloudCurl(ink, {75, 674, 0, 1.1}, stone);
                ink.shape("|0,590 11,600 8,614! 14,618! 14,720! 0,720!", stone);
            });
        ink.at({880, 740}, [&] { // wine, and a poem that is not finished
            ink.both([&] { ink.shape("=120,10 146,10 156,66 124,66", hide); });
            ink.shape("|=0,-26 150,-26 180,6 180,22 0,22", dye::wine);
            ink.shape("=-30,-20 130,-20 146,4 -24,4", ivory, [&] {
                for (int x = 14; const auto* word : {"对", "酒", "当", "歌"})
                    ink.write(word, std::exchange(x, x + 28), -8, 20, palette::ink);
            });
            ink.at({-100, -70, 0, 0.8}, [&] { things::wineJar(ink, 1); });
        });
    });
}

void angler(Canvas& canvas)
{
    sky(canvas, {1000, 260}, 700);
    range(canvas, {.room = {-60, 150, width + 120, 380}, .mountains = 7, .haze = 0.55});
    range(canvas, {.room = {-80, 300, 760, 290}, .mountains = 4, .haze = 0.25});
    canvas.shade({0, 540, width, height - 540},
                 [](double, double y) { return rgb(0x6A9CA4, 0.65 * smooth(540, 720, y)); });
    ripples(canvas, {0, 600, width, 200}, 70);
    pine(canvas, {1210, 720}, 470, -0.25);
    rock(canvas, {.foot = {1060, 850}, .width = 520, .height = 190, .steep = 0.25});
    Ink::draw(canvas, 2.6, [](Ink& ink) {
        ink.at({1000, 690}, [&] { // he sits with his face to the water
            constexpr Color straw = rgb(0xC9A660), skin = rgb(0xECC8A0);
            ink.even("-290,-244 -290,20", 1.6, palette::ink);
            ink.even("-290,20 -290,44", 4, steel); // a hook that is straight
            ink.lock("-20,-50 -150,-176 -292,-246", 9, wood);
            ink.shape("-96,6! -90,-30 -50,-52 50,-40 70,8!", dye::navy);
            ink.shape(ragged("-34,-140 26,-146 62,-90 84,-8 10,-14 -44,-60", 12), straw, [&] {
                for (const char* stalk : {"0,-130 14,-30", "20,-130 48,-30", "-20,-120 -20,-50"})
                    ink.line(stalk, 2, hide);
            });
            ink.cord("-10,-104 -30,-70 -52,-78", 22, dye::navy);
            ink.skin(oval(-56, -82, 11), skin);
            ink.skin(oval(-16, -156, 25, 27), skin, [&] { ink.line("-36,-156 -26,-154", 2.4); });
            ink.lock("-28,-140 -38,-116 -36,-90", 24, ivory);
            ink.shape("-84,-158! -8,-222! 62,-166! -10,-168", straw, [&] { ink.line("-8,-220 -22,-168", 2, hide); });
        });
        ink.at({1130, 690, 0, 0.6}, [&] { things::chest(ink, 3); });
        for (const double reach : {26, 52})
            ink.line(Line{{710 - reach, 744}, {710, 744 + reach / 5}, {710 + reach, 744}}, 2, ivory);
    });
}

void pond(Canvas& canvas)
{
    constexpr int shore = 500;
    Canvas bank(int(width), shore, "the bank of the pond");
    night(bank, {760, 270}, rgb(0x1E4450), rgb(0x9CC0B4));
    const Light pale{.mist = rgb(0xA4C4B8), .high = rgb(0x1F4A56), .middle = rgb(0x34665C), .low = rgb(0x5E806C)};
    range(bank, {.room = {-60, 290, width + 120, 230}, .mountains = 7, .haze = 0.35}, pale);
    pine(bank, {1170, shore + 4}, 300, -0.15, 0.1);
    tower(bank, {.foot = {990, shore}, .width = 230, .storeys = 1});
    canvas.put(bank);
    {
        const Saved saved(canvas); // all of it once more, upside down
        cairo_translate(canvas, 0, 2 * shore);
        cairo_scale(canvas, 1, -1);
        canvas.put(bank);
    }
    canvas.shade({0, shore, width, height - shore}, [](double x, double y) {
        return rgb(0x1C4A54, 0.3 + 0.08 * std::sin(y * 0.7 + 2 * std::sin(x / 90)));
    });
    Ink::draw(canvas, 2.2, [](Ink& ink) {
        for (const Spot& leaf : {Spot{1090, 730}, {960, 772}, {1190, 780}, {620, 640}, {140, 760}})
            ink.at({leaf.x, leaf.y, 0, leaf.y / 740},
                   [&] { ink.shape("0,0! 40,-18 0,-24 -62,-12 -56,14 10,22 62,2!", dye::green); });
        for (const double turn : {-64, 64, -32, 32, 0})
            ink.at({1060, 716, turn},
                   [&] { ink.shape("|0,-62! 18,-30 0,0!", lighter(dye::rose, 0.5 - std::abs(turn) / 160)); });
    });
}

constexpr EventLook poet{"weiwuyouyou", "魏武悠悠", &terrace}, boxes{twins::boxes.type, "太公执杆", &angler},
    mirror{twins::pieces.type, "水镜鉴坛", &pond};

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (const EventLook& look : {poet, boxes, mirror})
        look.addPictures(all);
    return all;
}

Value places()
{
    return rt::record({{poet.name, poet.places()}, {boxes.name, boxes.places()}, {mirror.name, mirror.places()}});
}

// --- Offers and prices

Value pieceOfAny(int num, const std::function<bool(const General&)>& suits)
{
    std::vector<std::pair<int, Value>> all;
    for (const General& general : cast())
        if (!general.isKing && !general.isInNoPool() && suits(general))
            all.emplace_back(12 / (1 + general.quality), piece(general.id, num));
    return package({oneOf(all)});
}

Value anyItem(std::initializer_list<std::pair<const char*, int>> heaps)
{
    std::vector<std::pair<int, Value>> all;
    for (const auto& [id, num] : heaps)
        all.emplace_back(1, item(id, num));
    return package({oneOf(all)});
}

constexpr struct
{
    const char* key;
    int firstPrice; // in gold; it rises by half of that with each purchase
} slots[]{{"zhenxuan", 60}, {"xiuse", 40}, {"other", 30}};
constexpr int purchases = 3;

Value packages()
{
    const Value all =
        rt::record({{"wwyy_zhenxuan",
                     pieceOfAny(2, [](const General& one) { return one.quality >= 3 && one.sex == General::man; })},
                    {"wwyy_xiuse",
                     pieceOfAny(2, [](const General& one) { return one.quality >= 2 && one.sex == General::woman; })},
                    {"wwyy_other", anyItem({{"prop1018", 1},
                                            {"prop1011", 1},
                                            {"prop1015", 1},
                                            {"prop1049", 3}, // no furnace makes these two
                                            {"prop1070", 2},
                                            {"prop4003", 3},
                                            {"prop4013", 3},
                                            {"prop4023", 3},
                                            {"prop1083", 1}})},
                    {"wwyy_refresh", package({money(800)})}});
    for (const auto& [key, price] : slots)
        for (int bought = 0; bought < purchases; ++bought)
            all.set(rt::textOf("wwyy_", key, bought), package({gold(price + bought * price / 2)}));

    const std::pair<Value, Value> boxRows[twins::rows]{
        {money(600), anyItem({{"prop1008", 3}, {"prop1012", 3}, {"prop1063", 2}, {"prop1009", 2}})},
        {food(1200), anyItem({{"prop4001", 8}, {"prop4011", 8}, {"prop4021", 8}, {"prop4002", 4}})},
        {money(2000), anyItem({{"prop1009", 3}, {"prop1013", 3}, {"prop1041", 2}, {"prop1081", 3}})},
        {gold(15), anyItem({{"prop1016", 3}, {"prop1010", 2}, {"prop1014", 2}, {"prop1302", 3}})},
        {gold(35), anyItem({{"prop1082", 3}, {"prop1020", 2}, {"prop4003", 4}, {"prop1023", 1}})},
        {gold(70), anyItem({{"prop1023", 1}, {"prop1018", 2}, {"prop1083", 3}, {"prop1084", 1}})}};
    const Value piecePrices[twins::rows]{money(500), food(700), money(2500), gold(12), gold(30), gold(30)};
    for (int row = 0; row < twins::rows; ++row) {
        all.set(rt::textOf("tgzg_cost", row), package({boxRows[row].first}));
        all.set(rt::textOf("tgzg_rwd", row), boxRows[row].second);
        all.set(rt::textOf("sjjt_cost", row), package({piecePrices[row]}));
        all.set(rt::textOf("sjjt_rwd", row),
                pieceOfAny(1, [&](const General& one) { return one.quality == 1 + row / 2; }));
    }
    return all;
}

Value numbered(const std::string& prefix, int count)
{
    const Value ids = rt::array();
    for (int i = 0; i < count; ++i)
        ids.push(rt::textOf(prefix, i));
    return ids;
}

Value settings()
{
    const Value generalShop = poet.settings(), both = rt::record();
    for (const auto& [key, price] : slots)
        generalShop.set(key, rt::record({{"offerId", rt::textOf("wwyy_", key)},
                                         {"refCostID", "wwyy_refresh"},
                                         {"buyCostIDArr", numbered(rt::textOf("wwyy_", key), purchases)}}));
    for (const EventLook& look : {boxes, mirror}) {
        const Value shop = look.settings();
        shop.set("costArr", numbered(rt::textOf(look.name, "_cost"), twins::rows));
        shop.set("rwdArr", numbered(rt::textOf(look.name, "_rwd"), twins::rows));
        both.set(look.name, shop);
    }
    return rt::record({{"atvList", rt::record({{poet.name, generalShop}, {twins::EVENT, both}})}});
}

} // namespace

extern const Feature stalls;
const Feature stalls{.name = "stalls",
                     .tables = {{"consumeCon", &packages}, {"basicPub", &settings}, {"atvImgCoord", &places}},
                     .pictures = &pictures};

} // namespace content
