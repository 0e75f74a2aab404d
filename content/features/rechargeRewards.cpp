// What recharging brings besides gold: a general the first time, tiers of rewards, and a treasure of copper.
#include "basic/usrdtsystem/rules/RechargeRewards.h"

#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Heaps.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/make/Claims.h"
#include "content/make/Packages.h"
#include "content/make/Quests.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using namespace quest;
namespace rules = game::rules::recharge;
using rt::Value;

// --- The first recharge

constexpr auto firstGeneral = "g1134";

Quests claims()
{
    return {{.id = "shouchong",
             .name = "首充之礼",
             .speaker = firstGeneral,
             .kind = Quest::side,
             .city = "cC100_100",
             .finish = {term("dataComp", 0, ">", "9 any payTotal")},
             .reward = {thing(game::GRwdCost::TYPE_GENERAL, firstGeneral, 1), item("prop20112"), item("prop1009", 5),
                        money(10000)},
             .action = game::ConMissionBase::ACTION_TYPE_RUN_MODULE,
             .actionData = "ShouChong"}};
}

Value missions() { return sealed(missionRows(claims(), "recharge")); }

// --- Tiers

constexpr struct
{
    int total;
    const char *best, *wine, *pill;
} tiers[]{{60, "prop1023", "prop1008", "prop1012"},     {300, "prop1081", "prop1009", "prop1013"},
          {1000, "prop23012", "prop1009", "prop1013"},  {2000, "prop1082", "prop1010", "prop1014"},
          {5000, "prop22013", "prop1010", "prop1014"},  {10000, "prop1083", "prop1010", "prop1014"},
          {20000, "prop23014", "prop1011", "prop1015"}, {35000, "prop20314", "prop1011", "prop1015"},
          {60000, "prop1084", "prop1011", "prop1049"},  {100000, "prop20215", "prop1053", "prop1070"}};
constexpr int weeklyTotals[]{300, 1280, 3280};

std::string rewardOf(int tier) { return rt::textOf("leichong", tier); }

Value packages()
{
    const Value all = rewardRows(claims());
    for (int tier = 0; const auto& [total, best, wine, pill] : tiers) {
        all.set(rewardOf(tier),
                package({item(best), item(wine, 3 + tier), item(pill, 3 + tier), money(3000 + 5 * total)}));
        ++tier;
    }
    return all;
}

// --- The copper treasure

constexpr int width = 680, firstHeight = 420, treasureHeight = 560, treasuresADay = 5;

void jar(Canvas& canvas)
{
    heap(canvas, &coins, {340, 252}, 2, 104);
    Ink::draw(canvas, 3, [](Ink& ink) {
        ink.at({340, 310}, [&] {
            ink.metal("|0,-70! 66,-70! 60,-52! 108,-10 104,56 62,112! 0,112!", rgb(0x5A7C78), [&] {
                ink.shape("|=0,-34 52,24 0,82", palette::vermilion, [&] { ink.write("满", 0, 24, 48, palette::ink); });
            });
            ink.cord("-72,-68 0,-60 72,-68", 16, rgb(0x6E928C));
        });
    });
    heap(canvas, &coins, {196, 428}, 1, 90);
    heap(canvas, &coins, {492, 430}, 2, 66);
}

void chest(Canvas& canvas)
{
    Ink::fit(canvas, {180, 140, 320, 280}, 3, [](Ink& ink) { things::chest(ink, 1); });
    for (const double x : {120.0, 560.0})
        heap(canvas, &coins, {x, 430}, 3, 66);
}

void vault(Canvas& canvas)
{
    Ink::draw(canvas, 3, [](Ink& ink) {
        ink.at({340, 420}, [&] {
            ink.shape("|=0,-226 226,-226 226,0 0,0", rgb(0x77726C));
            ink.flat("|=0,-204 130,-204 130,0 0,0", rgb(0xF2C466));
            ink.both([&] {
                ink.shape("=130,-204 204,-222 204,14 130,0", palette::vermilion);
                for (int row = 0; row < 5; ++row)
                    for (const double x : {152.0, 182.0})
                        ink.gem(x, -180.0 + 40 * row, 6, brass);
            });
        });
    });
    roof(canvas, {.eave = {340, 198}, .width = 560, .height = 62});
    heap(canvas, &coins, {340, 432}, 6, 66);
    for (const double x : {84.0, 596.0})
        heap(canvas, &coins, {x, 436}, 3, 54);
}

constexpr struct Treasure
{
    const char* name;
    int afterDay, copper;
    void (*draw)(Canvas&);
} treasures[]{{"一瓮铜钱", 0, 10000, &jar}, {"满箱铜钱", 7, 30000, &chest}, {"一库铜钱", 30, 80000, &vault}};

void treasureRoom(Canvas& canvas, const Treasure* treasure)
{
    lacquer(canvas, canvas.box(), {.depth = 0.85, .clouds = 0.09});
    halo(canvas, {20, 60, 640, 460}, rgb(0xFFB850, 0.55));
    canvas.shade({0, 410, width, 150},
                 [](double, double y) { return palette::ink.faded(std::min((y - 410) / 50, 0.75)); });
    treasure->draw(canvas);
    gildedLetters(canvas, treasure->name, {340, 98}, {.size = 54, .bold = true});
    write(canvas, rt::textOf("每日前", treasuresADay, "次充值，各赠铜钱", treasure->copper), {340, 466},
          {.size = 34, .color = palette::lightGold});
    write(canvas, "今日已得", {110, 520}, {.size = 32, .color = palette::cream});
}

std::string clipOf(std::size_t stage) { return rt::textOf("baocang_stage", stage); }

Value settings()
{
    const Value totals = rt::array(), ids = rt::array(), gaps = rt::array(), clips = rt::array(), copper = rt::array();
    for (const auto& tier : tiers) {
        ids.push(rewardOf(totals.size()));
        totals.push(tier.total);
    }
    for (const Treasure& treasure : treasures) {
        clips.push(clipOf(std::size_t(gaps.size())));
        gaps.push(treasure.afterDay);
        copper.push(treasure.copper);
    }
    const Value weekly = rt::array(std::vector<Value>(std::begin(weeklyTotals), std::end(weeklyTotals)));
    return rt::record(
        {{"shouchong",
          rt::record(
              {{"taskId", "shouchong"}, {"rwdId_show", missions()["shouchong"]["rewardId"]}, {"genId", firstGeneral}})},
         {rules::TIERS, rt::record({{"allpayArr", totals}, {"allpayPackIdArr", ids}, {"weekpayArr", weekly}})},
         {rules::TREASURE, rt::record({{"baocangGaps", gaps},
                                       {"baocangAnis", clips},
                                       {"baocangCopper", copper},
                                       {"baocangMax", treasuresADay}})}});
}

// --- Banners

void gateAtSunrise(Canvas& canvas)
{
    sky(canvas, {470, 150}, 420);
    const Light warm{.high = rgb(0x9A4A36), .middle = rgb(0xB8803F), .low = rgb(0xC9A66A)};
    range(canvas, {.room = {-40, 130, width + 80, 240}, .mountains = 7, .haze = 0.45}, warm);
    city(canvas, {250, 270, 480, 150}, 0.1);
    for (const double x : {24.0, 60.0})
        banner(canvas, {.foot = {x, firstHeight - 24}, .height = 356 - x, .sign = ""});
}

// The general's picture ends above the banner's edge, and the wall at its side: clouds stand before that.
void firstWords(Canvas& canvas)
{
    for (const auto& [x, up] : {std::pair(60.0, 14.0), {200, 14}, {330, 14}, {0, -8}, {130, -8}, {265, -8}, {400, -8}})
        cloudBank(canvas, {x, firstHeight - up}, 260);
    write(canvas, "首充得名将", {512, 84}, {.size = 58, .color = palette::darkVermilion, .bold = true});
    write(canvas, "不拘多少 霍铮来投", {520, 160}, {.size = 32, .color = palette::ink});
}

void shelves(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.6, .clouds = 0.1});
    halo(canvas, {340, -40, 420, 340}, rgb(0xFFC860, 0.5));
    for (int rows = 1; rows <= 3; ++rows)
        heap(canvas, &ingot, {370.0 + rows * (26 + 21 * rows), 184}, rows + rows / 3, 54);
    gildedLetters(canvas, "积土成山", {190, 74}, {.size = 66, .bold = true});
    write(canvas, "充值累计到数，另有厚赠", {190, 144}, {.size = 28, .color = palette::cream});
    goldRule(canvas, {-60, 188}, {780, 188}, 3);
}

void heading(Canvas& canvas, const char* words)
{
    const Letters letters{.size = 36, .color = palette::lightGold, .bold = true};
    write(canvas, words, {widthOf(words, letters) / 2 + 2, 25}, letters);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"shouchong_gate", width, firstHeight, &gateAtSunrise, {.painting = true}},
        {"shouchong_words", width, firstHeight, &firstWords},
        {"leichong_shelves", 720, 190, &shelves, {.painting = true}},
        {"ljcz_leiji", 220, 50, with(&heading, "累计充值")},
        {"ljcz_shangzhou", 220, 50, with(&heading, "上周充值")},
        {"ljcz_benzjou", 220, 50, with(&heading, "本周充值")},
        {"cz_heisejianbian", 8, 40,
         [](Canvas& canvas) {
             canvas.shade(canvas.box(), [](double, double y) { return palette::ink.faded(y / 50); });
         }},
        {"treasure_light", 240, 240, [](Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFE8A0, 0.3)); }}};
    for (std::size_t stage = 0; stage < std::size(treasures); ++stage)
        all.push_back({clipOf(stage) + "_room",
                       width,
                       treasureHeight,
                       with(&treasureRoom, &treasures[stage]),
                       {.painting = true}});
    return all;
}

std::vector<Clip> clips()
{
    std::vector<Clip> all{lit("shouchong_bg", "shouchong_gate", width, firstHeight, "treasure_light", {470, 150}),
                          lit("leichong_gg0", "leichong_shelves", 720, 190, "treasure_light", {600, 120}),
                          {.name = "shouchong_zi",
                           .width = width,
                           .height = firstHeight,
                           .loop = 1,
                           .layers = {still("shouchong_words", width / 2.0, firstHeight / 2.0)}}};
    for (std::size_t stage = 0; stage < std::size(treasures); ++stage)
        all.push_back(lit(clipOf(stage), clipOf(stage) + "_room", width, treasureHeight, "treasure_light", {340, 270}));
    return all;
}

} // namespace

extern const Feature rechargeRewards;
const Feature rechargeRewards{
    .name = "rechargeRewards",
    .tables = {{"storyConfig1", &missions}, {"consumeCon", &packages}, {"basicPub", &settings}},
    .pictures = &pictures,
    .clips = &clips};

} // namespace content
