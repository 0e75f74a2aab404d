// The two weekly rankings of recharges, with their prizes. Their days stand in the calendar.
#include "basic/usrdtsystem/rules/PayRanking.h"

#include "content/art/Gold.h"
#include "content/art/Heaps.h"
#include "content/art/Landscape.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Symbols.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"
#include "content/make/With.h"
#include "runtime/value/Merge.h"

namespace content {

namespace {

using namespace art;
namespace rules = game::rules::payRanking;
using rt::Value;

// --- Pictures

// A golden list on a palace wall.
void postedList(Canvas& canvas, const Color& plaster, const char* heading, std::initializer_list<const char*> names)
{
    constexpr double width = EventLook::width;
    sky(canvas, {880, 240}, 700);
    range(canvas, {.room = {-60, 150, width + 120, 280}, .mountains = 8, .haze = 0.55});
    Ink::draw(canvas, 2.6, [&](Ink& ink) {
        ink.shape("=-10,380 1290,380 1290,750 -10,750", plaster);
        ink.shape("=-10,740 1290,740 1290,820 -10,820", rgb(0xA8A294));
        ink.shape("=600,430 1150,430 1150,690 600,690", rgb(0xF2CC62), [&] {
            for (int i = 0; i < 2; ++i)
                ink.write(std::string_view(heading).substr(3 * std::size_t(i), 3), 1080, 520 + 84 * i, 76,
                          palette::darkVermilion);
            for (double x = 996; const char* name : names) {
                ink.write(name, x, 560, 44, palette::ink);
                x -= 57;
            }
        });
        for (const double x : {596.0, 1154.0})
            ink.cord(Line{{x, 414}, {x, 706}}, 20, hide);
    });
    for (double x = 60; x < width + 200; x += 400)
        roof(canvas, {.eave = {x, 392}, .width = 520, .height = 56, .ridge = 0.86, .tiles = rgb(0xB88A30)});
    heap(canvas, &ingot, {880, 800}, 3, 84);
}

void guildWall(Canvas& canvas)
{
    postedList(canvas, rgb(0xA03A2E), "义榜",
               {"青崖剑社", "铁衣营", "听涛阁", "长风镖局", "赤霞门", "白鹭洲", "云台义军"});
}
void playerWall(Canvas& canvas)
{
    postedList(canvas, rgb(0x3E5C7C), "金榜", {"沈望舒", "陆鸣", "谢临川", "顾长风", "秦越", "白芷", "萧远山"});
}

constexpr struct Edition
{
    EventLook look; // its name is that of its mission
    const char* general;
    bool hasGuilds;
} editions[]{{{"payGuilds", "众志成城", &guildWall}, "g1201", true},
             {{"payPlayers", "金榜题名", &playerWall}, "g1202", false}};

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (const Edition& edition : editions)
        edition.look.addPictures(all);
    return all;
}

// --- Prizes

struct Heap
{
    const char* prop;
    int num;
};
constexpr struct
{
    int lastPlace, gold;
    Heap choices[3];
} tiers[]{{1, 500, {{"prop1084", 1}, {"prop20314", 1}, {"prop23014", 1}}},
          {2, 300, {{"prop1083", 2}, {"prop22013", 1}, {"prop1018", 6}}},
          {3, 200, {{"prop1082", 3}, {"prop1011", 4}, {"prop1015", 4}}},
          {6, 100, {{"prop1081", 3}, {"prop1010", 4}, {"prop1014", 4}}},
          {10, 50, {{"prop1023", 2}, {"prop1009", 5}, {"prop1013", 5}}}};
constexpr int guildPlaces = 3, guildPrizes = rules::FOR_THE_SECOND + 1;

std::string guildPrize(int place, int whose) { return rt::textOf("payAtv_guild", place, "_", whose); }

Value packages()
{
    const Value all =
        rt::record({{rules::redrawCostOf(0), package({gold(50)})}, {rules::redrawCostOf(3), package({gold(20)})}});
    for (int tier = 0; const auto& row : tiers) {
        std::vector<std::pair<int, Value>> choices;
        for (const auto& [prop, num] : row.choices)
            choices.emplace_back(1, item(prop, num));
        all.set(rt::textOf("payAtv_tier", tier), package({oneOf(choices)}));
        all.set(rt::textOf("payAtv_sure", tier++), package({gold(row.gold)}));
    }
    for (int place = 0; place < guildPlaces; ++place) {
        const int worth = guildPlaces - place;
        const std::vector<Value> prizes[guildPrizes]{{money(5000 * worth), item("prop1001", 30 * worth)},
                                                     {gold(100 * worth), item("prop1082", worth)},
                                                     {item("prop1081", worth)},
                                                     {item("prop1018", 2 * worth)},
                                                     {item("prop1018", worth)}};
        for (int whose = 0; whose < guildPrizes; ++whose)
            all.set(guildPrize(place, whose), package(prizes[whose]));
    }
    return all;
}

Value configOf(const Edition& edition)
{
    const Value config = edition.look.settings(), places = rt::array(), ids = rt::array(), sure = rt::array(),
                forGuilds = rt::array();
    for (const auto& tier : tiers) {
        ids.push(rt::textOf("payAtv_tier", places.size()));
        sure.push(rt::textOf("payAtv_sure", places.size()));
        places.push(tier.lastPlace);
    }
    rt::merge(config, rt::record({{"showOverTime", true},
                                  {"gangRank", edition.hasGuilds},
                                  {"refreshRank", 60},
                                  {"prizeIndex", places},
                                  {"prizeId", ids},
                                  {"mustGet", sure}}));
    if (!edition.hasGuilds) return config;
    for (int place = 0; place < guildPlaces; ++place) {
        forGuilds.push(rt::array());
        for (int whose = 0; whose < guildPrizes; ++whose)
            forGuilds[place].push(guildPrize(place, whose));
    }
    return rt::merge(config, rt::record({{"score", 10},
                                         {"showPeizeList", forGuilds},
                                         {"exPercent", rt::array({5, 3, 2})},
                                         {"getAllPrizePay", rt::array({3000, 2000, 1000})}}));
}

Value settings()
{
    const Value all = rt::record();
    for (const Edition& edition : editions) {
        all.ensure("PayAtvType")
            .set(edition.general, rt::record({{"type0", edition.look.name}, {"staticId", edition.look.name}}));
        all.set(edition.look.name, configOf(edition));
    }
    return rt::record({{"atvList", all}});
}

template <Value (*rowOf)(const Edition&)>
Value byEdition()
{
    const Value all = rt::record();
    for (const Edition& edition : editions)
        all.set(edition.look.name, rowOf(edition));
    return all;
}

Value placesOf(const Edition& edition) { return edition.look.places(); }

// What he recharges while its mission runs.
Value counterOf(const Edition&)
{
    return rt::record(
        {{"key", "payTotal"}, {"keyType", "normal"}, {"valUpdateType", "week"}, {"initValue", 0}, {"doneClear", 1}});
}

} // namespace

extern const Feature payRanking;
const Feature payRanking{.name = "payRanking",
                         .tables = {{"consumeCon", &packages},
                                    {"basicPub", &settings},
                                    {"atvImgCoord", &byEdition<placesOf>},
                                    {"IMSCfg", &byEdition<counterOf>}},
                         .pictures = &pictures};

} // namespace content
