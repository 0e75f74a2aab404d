// The auction: a dozen lots that take turns around the clock, and the hall in which one of them stands under a lamp.
#include "basic/usrdtsystem/rules/Auction.h"

#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/features/equipment.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

constexpr auto host = "g1101";
constexpr int roundTime = 1800, rounds = 48;

constexpr bool inGold = true;
constexpr struct
{
    const char *name, *id; // of an item, or of a general for his pieces
    int num, worth;        // a multiple of 20
    bool isInGold = false;
} lots[]{
    {"三品酒", "prop1010", 4, 6000},          {"招贤令", "prop1023", 2, 200, inGold},
    {"百炼钢", "prop4003", 6, 8000},          {"名将符", "prop1083", 5, 160, inGold},
    {"三品丹", "prop1014", 4, 6000},          {"百炼剑", "prop20213", 1, 12000},
    {"兵法残卷", "prop1018", 3, 120, inGold}, {"晋阶令", "prop1016", 10, 8000},
    {"白鸢碎片", "g1224", 6, 180, inGold},    {"云锦", "prop4023", 6, 8000},
    {"雪龙马", "prop23014", 1, 300, inGold},  {"俊材符", "prop1082", 5, 10000},
};

constexpr const char* tips[]{"出价被人超过，钱会如数退还。", "最后一分钟，别家多半已经收手。",
                             "匿名出价，旁人只看得到半截编号。", "拍得的东西在书信里，记得去取。",
                             "各家心里都有个价，过了便不再跟。"};

// --- The hall

void hall(Canvas& canvas)
{
    constexpr Spot stand{900, 640};
    lacquer(canvas, canvas.box(), {.depth = 0.9, .clouds = 0.1, .size = 128});
    Ink::draw(canvas, 2.6, [&](Ink& ink) {
        ink.shape("=-10,690 1290,690 1290,820 -10,820", darker(hide, 0.35));
        for (int leaf = 0; leaf < 5; ++leaf) // a folding screen
            ink.at({660.0 + 120 * leaf, leaf % 2 * 10.0}, [&] {
                ink.shape("|=0,250 60,250 60,690 0,690", dye::wine);
                ink.tile("|=0,266 46,266 46,610 0,610", darker(dye::teal, 0.2 + 0.15 * (leaf % 2)));
                for (const double y : {340, 440, 540})
                    cloudCurl(ink, {0, y, 0, 1.1}, brass);
            });
        for (const double x : {110, 520})
            ink.at({x, 0}, [&] { ink.metal("|=0,-10 34,-10 34,700 0,700", darker(dye::red, 0.25)); });
        for (double x = 80; x < EventLook::width; x += 160)
            ink.at({x, 0}, [&] {
                ink.shape("|0,-20! 84,-20! 80,50! 0,104", dye::wine, [&] { ink.even("-80,40 0,92 80,40", 5, brass); });
                tassel(ink, {80, 48, 0, 0.9}, brass);
            });
    });
    canvas.shade(canvas.box(), [&](double x, double y) { // dusk, but for the lamp's cone
        const double beside = std::abs(x - stand.x) - (y - 250) * 0.42,
                     lit = (1 - smooth(10, 70, beside)) * smooth(290, 340, y);
        return mix(rgb(0x0E0608, 0.5), rgb(0xFFDC96, 0.42), lit);
    });
    halo(canvas, {stand.x - 190, 120, 380, 380}, rgb(0xFFD080, 0.8));
    Ink::draw(canvas, 2.8, [&](Ink& ink) {
        ink.at({stand.x, 0}, [&] {
            ink.even("0,90 0,262", 4, brass);
            ink.skin("|0,270 44,272! 54,304 40,338! 0,342", rgb(0xFFE9A8));
            ink.metal("|0,246 22,258 74,268! 60,280! 0,280", brass);
        });
        ink.at({stand.x, stand.y}, [&] {
            ink.both([&] { ink.shape("64,10! 96,10! 104,70 84,110 108,134! 70,134! 74,76", hide); });
            ink.shape("|=0,-14 104,-14 124,8 124,26 0,26", hide);
            ink.shape("|0,-14! 70,-14! 84,8! 74,60! 0,84!", dye::red, [&] { ink.write("宝", 0, 42, 44, brass); });
            ink.at({0, -112, 0, 1.35}, [&] { things::vase(ink, 0); });
            sparkle(ink, {78, -170, 0, 0.7});
        });
        ink.at({1110, 700}, [&] { // the gong
            ink.cord("=-66,90 -66,-90 66,-90 66,90", 12, dye::wine);
            ink.both([&] { ink.even("24,-86 18,-50", 3, coral); });
            ink.metal(oval(0, -8, 50), brass, [&] { ink.tile(oval(0, -8, 20), lighter(brass, 0.3)); });
        });
    });
}
constexpr EventLook look{"jingbao", "竞宝会", &hall};

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    look.addPictures(all);
    return all;
}

sound::Tape gong()
{
    Dice dice("auction_gong");
    sound::Tape tape(1.4);
    tape.add(sound::gong(dice, 311, 1.4), 0); // a small one, held in the hand
    return tape;
}
std::vector<Sound> sounds() { return {{"auction_gong", &gong}}; }

// --- Tables

std::string packageOf(std::size_t lot) { return rt::textOf("auction_lot", lot); }

Value packages()
{
    const Value all = rt::record();
    for (std::size_t index = 0; const auto& lot : lots)
        all.set(packageOf(index++), package({lot.id[0] == 'g' ? piece(lot.id, lot.num) : item(lot.id, lot.num)}));
    return all;
}

Value settings()
{
    const Value sales = rt::array(), names = rt::array(), currencies = rt::array(), steps = rt::array();
    for (std::size_t round = 0; round < rounds; ++round) {
        const std::size_t index = round % std::size(lots);
        const auto& lot = lots[index];
        sales.push(rt::record({{"rwdId", packageOf(index)}, {"worth", lot.worth}, {"opening", lot.worth * 2 / 5}}));
        names.push(rt::textOf(lot.name, " ×", lot.num));
        currencies.push(lot.isInGold ? "userMoney" : "gameMoney");
        steps.push(rt::array({lot.worth / 20, lot.worth / 10, lot.worth / 4}));
    }
    const Value auction = rt::record({{"atvName", look.name},
                                      {"stTime", 0},
                                      {"edTime", 24},
                                      {"roundTime", roundTime},
                                      {"saleArr", sales},
                                      {"salePropName", names},
                                      {"priceTypeArr", currencies},
                                      {"bidPriceArr", steps},
                                      {"tipArr", rt::array(std::vector<Value>(std::begin(tips), std::end(tips)))},
                                      {"reReqInterval", 30},
                                      {"turnTfInterval", 6},
                                      {"pushTime", 900}});
    for (const Value shown = look.settings(); const auto& [key, value] : shown.entries())
        auction.set(key, value);
    return rt::record({{"atvList", rt::record({{game::rules::Auction::EVENT, rt::record({{host, auction}})}})}});
}

Value places() { return rt::record({{look.name, look.places()}}); }

Value reminder()
{
    const Value line = rt::record({{"text", "竞宝会还有十分钟落槌，主公出过价的那一件，可别叫人抢了去。"}});
    return rt::record({{game::rules::Auction::EVENT, rt::record({{host, rt::array({line})}})}});
}

} // namespace

extern const Feature auction;
const Feature auction{
    .name = "auction",
    .tables = {{"consumeCon", &packages}, {"basicPub", &settings}, {"atvImgCoord", &places}, {"talkText", &reminder}},
    .pictures = &pictures,
    .sounds = &sounds};

} // namespace content
