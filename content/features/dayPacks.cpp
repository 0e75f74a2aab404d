// The nine packs of every day: what they hold, their tabs, and their pictures, in which their things lie on a table of
// gifts between lanterns.
#include "basic/usrdtsystem/rules/DayPacks.h"

#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/itemIcons.h"
#include "content/make/Loops.h"
#include "content/make/Packages.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using namespace art::things;
namespace packs = game::rules::packs;
using rt::Value;

// --- What they hold

constexpr int wine = 3, pills = 3, ingotsOfGold = 10, arrows = 2, tickets = 1;

// One piece of equipment of these kinds, plain or a little better.
Value anyOf(int extType, int equType = -1)
{
    std::vector<std::pair<int, Value>> all;
    for (const EquipmentKind& kind : equipmentKinds)
        for (int quality = 0; quality < 2; ++quality)
            if (kind.extType == extType && (equType < 0 || kind.equType == equType))
                all.emplace_back(1, item(equipmentId(kind, quality)));
    return package({oneOf(all)});
}

Value rewards()
{
    const Value all =
        rt::record({{"batianle_yipingmeijiu", package({item("prop1008", wine)})},
                    {"batianle_yipingdanyao", package({item("prop1012", pills)})},
                    {"batianle_ruanjinlibao", package({gold(ingotsOfGold)})},
                    {"batianle_yuandonglingbao", package({item("prop1302", arrows), item("prop1319", tickets)})},
                    {"batianle_skilllibao", package({item("prop1020"), item("prop1018")})},
                    {"batianle_gong", anyOf(1, 0)},
                    {"batianle_nu", anyOf(1, 1)},
                    {"batianle_wufang", anyOf(2, 0)},
                    {"batianle_wenfang", anyOf(2, 1)},
                    {"batianle_wuqi", anyOf(0)},
                    {"batianle_mapi", anyOf(3)}});
    const Value extras[packs::days]{item("prop1041"),    item("prop1063", 3), item("prop1009"), item("prop1013"),
                                    item("prop1081", 2), item("prop1016", 3), item("prop1023"), item("prop1082")};
    for (int day = 1; day <= packs::days; ++day)
        all.set(packs::rewardOfDay(day), package({money(600 + 200 * day), food(400 + 200 * day), extras[day - 1]}));
    return all;
}

Value settings()
{
    const Value ids = rt::array(), all = rt::record({{packs::DAILY, rt::record()}});
    for (const General& general : cast())
        if (general.quality == 1 && !general.isKing) ids.push(general.id);
    all.set(packs::PIECES, rt::record({{"maxLQNum", 5}, {"genIds", ids}}));
    for (const char* key : {"yipingmeijiu", "yipingdanyao", "ruanjinlibao", "yuandonglingbao", "skilllibao"})
        all.set(key, rt::record({{"rewardId", rt::textOf("batianle_", key)}}));
    for (const std::string_view key : {packs::GEAR, packs::ARMS})
        for (const bool isCivil : {false, true})
            for (const auto& choice : packs::choicesOf(key, isCivil))
                all.ensure(key).set(choice.list, rt::textOf("batianle_", choice.list));
    return rt::record({{packs::SETTINGS, all}});
}

// --- Pictures

void giftBox(Ink& ink, int)
{
    ink.shape("=-58,-14 58,-14 54,62 -54,62", dye::red, [&] { brocade(ink, {-60, -14, 120, 80}, 30, brass); });
    ink.shape("=-66,-40 66,-40 66,-10 -66,-10", lighter(dye::red, 0.12));
    ink.metal("=-11,-40 11,-40 11,62 -11,62", brass);
    ink.both([&] { ink.metal("0,-42! 22,-74 48,-70 44,-48", brass); });
    ink.gem(0, -42, 10, jadeGreen);
}
void tokens(Ink& ink, int)
{
    ink.at({-38, 6, -16}, [&] { charm(ink, 0, "良"); });
    ink.at({38, 6, 16}, [&] { charm(ink, 2, "俊"); });
    charm(ink, 1, "英");
}
void ticket(Ink& ink, int grade) { letter(ink, grade, "博"); }
void primer(Ink& ink, int grade) { book(ink, grade, "兵法"); }
void insight(Ink& ink, int grade) { letter(ink, grade, "悟"); }
void glaive(Ink& ink, int grade)
{
    ink.at({0, 0, 40}, [&] { held(ink, Held::glaive, {grade, accentOf(grade), 0, 96, -112, false}); });
}

constexpr int width = 676, tallest = 560, markRow = 112, iconSide = 92, markSide = 56;

struct Gift
{
    Thing draw = nullptr;
    int grade = 0;
};
const struct Pack
{
    const char *picture, *title;
    int height; // of its animation: what has icons beneath it is lower
    Color silk;
    Gift first, second = {};
    std::string gives = {}; // where nothing else tells it
    int foot = 0;           // of its picture, which a row of marks covers
} allPacks[]{
    {"btl_meirilibao", "日日有礼", 350, rgb(0x9A2622), {&giftBox}, {&cash}, "", markRow},
    {"btl_zixuansuipian", "良将任选", 240, rgb(0x24507E), {&tokens}},
    {"btl_yipinmeijiu", "一品美酒", 560, rgb(0x8A3A1E), {&wineJar}, {}, rt::textOf("一品酒 ×", wine)},
    {"btl_yipindanyao", "一品丹药", 560, rgb(0x245E48), {&pill}, {}, rt::textOf("一品丹 ×", pills)},
    {"btl_ruanjinlibao", "元宝礼包", 560, rgb(0x8E2230), {&ingots, 2}, {}, rt::textOf("元宝 ×", ingotsOfGold)},
    {"btl_yuandonglingbao",
     "博戏礼包",
     560,
     rgb(0x54307A),
     {&commandArrow},
     {&ticket, 1},
     rt::textOf("令箭 ×", arrows, "   六博帖 ×", tickets)},
    {"btl_jinenglibao", "温故知新", 300, rgb(0x1F5A62), {&primer, 3}, {&insight, 2}},
    {"btl_gongnufangju", "披坚执锐", 300, rgb(0x3C4660), {&armour, 1}, {&crossbow, 1}},
    {"btl_wuqimapi", "宝马良刃", 300, rgb(0x7A4A1A), {&horse, 1}, {&glaive, 1}},
};

void put(Canvas& canvas, const Gift& gift, const Box& box, double weight = 3)
{
    Ink::fit(canvas, box, weight, [&](Ink& ink) { gift.draw(ink, gift.grade); });
}

// The tall ones have title and things one above the other, the low ones side by side.
Box stageOf(const Pack& pack)
{
    const double room = pack.height - pack.foot;
    return pack.height == tallest ? Box{88, 150, 500, 270} : Box{350, 24, 300, room - 56};
}

void lantern(Canvas& canvas, Spot hook, double scale)
{
    halo(canvas, {hook.x - 120 * scale, hook.y - 30 * scale, 240 * scale, 240 * scale}, rgb(0xFFB060, 0.5));
    Ink::draw(canvas, 2.2 * scale, [&](Ink& ink) {
        ink.at({hook.x, hook.y, 0, scale}, [&] {
            ink.even("0,-60 0,44", 3, palette::ink);
            tassel(ink, {0, 132, 0, 0.7}, brass);
            ink.metal("|=0,42 18,42 18,134 0,134", brass);
            ink.skin(oval(0, 88, 46, 39), rgb(0xF0583A), [&] { ink.write("乐", 0, 88, 44, palette::lightGold); });
        });
    });
}

void painting(Canvas& canvas, const Pack* pack)
{
    const Box all = canvas.box(), stage = stageOf(*pack);
    const bool isTall = pack->height == tallest;
    canvas.shade(all, [&](double x, double y) {
        const double away = std::hypot(x - stage.middle().x, y - stage.middle().y) / 480;
        return mix(lighter(pack->silk, 0.22), darker(pack->silk, 0.6), std::min(away, 1.0));
    });
    canvas.use(palette::lightGold.faded(0.12));
    cairo_set_line_width(canvas, 2);
    for (int row = 0; row * 70 < all.height + 70; ++row)
        for (double x = row % 2 * 60; x < all.width + 60; x += 120)
            cloudPath(canvas, {x, row * 70.0 + 20}, 62);
    cairo_stroke(canvas);
    halo(canvas, stage.inset(-70), rgb(0xFFE2A0, 0.75));

    Ink::draw(canvas, 2.6, [&](Ink& ink) { // the table, and its cloth
        ink.at({stage.middle().x, stage.bottom() - 10, 0, stage.width / 500}, [&] {
            ink.both([&] { ink.shape("170,20! 206,20! 214,70 236,96! 196,96! 182,66", hide); });
            ink.shape("|0,-16! 216,-16! 250,12! 250,32! 0,32!", darker(dye::wine, 0.25));
            ink.even("-250,13 250,13", 3, brass);
            ink.shape("|0,-16! 110,-16! 126,12! 116,62! 0,84!", dye::yellow,
                      [&] { cloudCurl(ink, {0, 44, 0, 1}, dye::red); });
        });
    });
    const double share = pack->second.draw ? 0.56 : 1;
    if (pack->second.draw)
        put(canvas, pack->second,
            {stage.x + stage.width * 0.5, stage.y + stage.height * 0.2, stage.width * 0.48, stage.height * 0.8});
    put(canvas, pack->first, {stage.x, stage.y, stage.width * share, stage.height});

    if (isTall) {
        for (const double x : {62.0, width - 62.0})
            lantern(canvas, {x, 14}, 0.95);
        const Box band{0, all.height - 66, all.width, 66};
        canvas.shade(band, [](double, double) { return palette::deepLacquer.faded(0.85); });
        goldRule(canvas, {0, band.y}, {all.width, band.y}, 3);
        write(canvas, "每日可领  " + pack->gives, band.middle(),
              {.size = 34, .color = palette::lightGold, .bold = true});
    }
    gildedLetters(canvas, pack->title, isTall ? Spot{width / 2.0, 78} : Spot{180, stage.middle().y + 6},
                  {.size = isTall ? 84.0 : 70.0, .bold = true});
}

void tab(Canvas& canvas, const Pack* pack, bool isChosen)
{
    const Box box = canvas.box().inset(5);
    if (isChosen) halo(canvas, canvas.box().inset(-10), palette::lightGold);
    notchedPath(canvas, box, 10);
    canvas.use(isChosen ? palette::vermilion : darker(pack->silk, 0.45));
    cairo_fill(canvas);
    goldFrame(canvas, box, {.line = isChosen ? 2.6 : 1.4, .alpha = isChosen ? 1 : 0.5});
    put(canvas, pack->first, box.inset(9), 1.5);
}

void dayMark(Canvas& canvas, Color ground)
{
    cairo_arc(canvas, markSide / 2.0, markSide / 2.0, markSide / 2.0 - 3, 0, 2 * std::numbers::pi);
    canvas.use(ground);
    cairo_fill_preserve(canvas);
    gild(canvas, 3);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"btl_iconOptions", 128, 132,
         [](Canvas& canvas) { lacquer(canvas, canvas.box(), {.depth = 1, .clouds = 0, .sheen = 0}); }},
        {"btl_day", markSide, markSide, with(&dayMark, palette::lacquer)},
        {"btl_day_today", markSide, markSide, with(&dayMark, palette::lightGold)},
        {"btl_day_past", markSide, markSide,
         [](Canvas& canvas) {
             seal(canvas, canvas.box().inset(4), "过", {.round = true, .wear = 0.3, .ground = palette::paper});
         }},
        {"btl_halo", 2 * markSide, 2 * markSide, [](Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFD870)); }},
        {"btl_sparkle", 48, 48,
         [](Canvas& canvas) { Ink::fit(canvas, canvas.box().inset(2), 0.1, [](Ink& ink) { sparkle(ink, {}); }); }}};
    for (const Pack& pack : allPacks) {
        all.push_back({pack.picture, iconSide, iconSide, with(&tab, &pack, false)});
        all.push_back({rt::textOf(pack.picture, "_x"), iconSide, iconSide, with(&tab, &pack, true)});
        all.push_back(
            {rt::textOf(pack.picture, "_table"), width, pack.height, with(&painting, &pack), {.painting = true}});
    }
    return all;
}

std::vector<Clip> clips()
{
    constexpr int loop = 60;
    std::vector<Clip> all{{.name = "btl_day_glow",
                           .width = 2 * markSide,
                           .height = 2 * markSide,
                           .loop = loop,
                           .layers = {breathing("btl_halo", {.x = markSide, .y = markSide}, loop)}}};
    for (const Pack& pack : allPacks) {
        Clip clip{
            .name = rt::textOf(pack.picture, "_bg"), .width = width, .height = pack.height, .loop = loop, .cut = true};
        clip.layers.push_back(still(rt::textOf(pack.picture, "_table"), width / 2.0, pack.height / 2.0));
        const Box stage = stageOf(pack);
        for (int i = 0; const Spot spot : {Spot{0.16, 0.2}, {0.84, 0.12}, {0.1, 0.72}, {0.92, 0.6}}) {
            clip.layers.push_back({"", "btl_sparkle", along(loop, 3, [&, phase = i++ * 0.27](double share) {
                                       const double size = std::abs(std::sin((share + phase) * std::numbers::pi));
                                       return Pose{.x = stage.x + spot.x * stage.width,
                                                   .y = stage.y + spot.y * stage.height,
                                                   .scaleX = size,
                                                   .scaleY = size};
                                   })});
        }
        all.push_back(clip);
    }
    return all;
}

} // namespace

extern const Feature dayPacks;
const Feature dayPacks{.name = "dayPacks",
                       .tables = {{"consumeCon", &rewards}, {"basicPub", &settings}},
                       .pictures = &pictures,
                       .clips = &clips};

} // namespace content
