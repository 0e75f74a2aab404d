// The world that all players share: a basin between two ridges, its seasons, and the limits of its wars.
#include "basic/LocalResPath.h"
#include "content/features/land.h"
#include "content/make/Packages.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using enum game::rules::CityType;
using rt::Value;

// --- The map. Its cities stand in loose rows, and the key of each is its id too.

enum Kind
{
    town,
    pass,
    capital,
    mine,
    forest
};
struct Traits
{
    game::rules::CityType type;
    int level, maxLevel;
    const char* intro;
};
constexpr Traits traits[] = {
    {CITY_ORDINARY, 1, 6, "旗号朝夕而改，百姓照旧种田。"}, {CITY_ORDINARY, 2, 7, "两山夹一道，守军以一当十。"},
    {CITY_ORDINARY, 4, 9, "天下之中，人人都想来坐一坐。"}, {CITY_MINE, 0, 0, "矿脉两三日一换，先到者得。"},
    {CITY_FOREST, 0, 0, "林深物博，去晚了只剩落叶。"},
};

struct Place
{
    const char* name;
    Kind kind = town;
};
constexpr int columns = 6, rows = 5;
// clang-format off
constexpr Place places[rows][columns] = {
    {{"安定"}, {"北地"},        {"萧关", pass},     {"上郡"},          {"铁岭", mine},   {"渔阳"}},
    {{"天水"}, {"扶风"},        {"弘农"},           {"壶关", pass},    {"常山"},         {"平原"}},
    {{"武都"}, {"散关", pass},  {"洛阳", capital},  {"濮阳", capital}, {"泰山", forest}, {"临淄"}},
    {{"梓潼"}, {"巫山", forest}, {"伊阙", pass},     {"彭城"},          {"下邳"},         {"广陵"}},
    {{"成都"}, {"江州"},        {"武陵"},           {"铜陵", mine},    {"濡须", pass},   {"建业"}},
};
// clang-format on

// Chains of places, each as its column and row. In every other season the fords are open too.
constexpr const char* roads[] = {
    "00 10 20 30 31 41 51 50", "00 01 11 21 20", "10 11 12 22 32 31", "01 02 12", "21 22 23 33 32", "02 03 04 14 24 23",
    "51 52 53 43 33",          "43 44 54 53",    "30 40 50",          "41 42 52", "03 13 14",       "24 34 44"};
constexpr const char* fords[] = {"21 31", "24 33", "32 41", "02 11"};

// The seats of the lords who hold it at first. The least lord's comes first: the lesser ones sit beside the cities in
// which newcomers settle, and have two, since a last city only pays tribute. The greatest sit in the middle.
constexpr const char* seats[] = {"14 24", "51 41", "11 21", "52 53", "02 03", "20 30",
                                 "43 44", "12",    "31",    "23",    "22",    "32 33"};

std::string keyOf(int x, int y) { return rt::textOf("cC", x, "_", y); }

template <class Visit>
void eachPlace(Visit visit)
{
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
            visit(x, y, places[y][x], traits[places[y][x].kind]);
}

std::string prizeId(game::rules::CityType type, int period) { return rt::textOf("pvpLianji", type, "_", period); }

void lay(const Value& all, std::span<const char* const> chains)
{
    for (const char* chain : chains) {
        std::string before;
        for (const auto& place : rt::split(chain, " ")) {
            const std::string key = keyOf(place[0] - '0', place[1] - '0');
            if (!before.empty()) joinByRoad(all[before], before, all[key], key);
            before = key;
        }
    }
}

Value cityRecords()
{
    constexpr int spacing = 1000, stray = 190;
    const Value all = rt::record();
    eachPlace([&](int x, int y, const Place& place, const Traits& kind) {
        art::Dice dice(place.name);
        const int east = x * spacing + dice.below(2 * stray) - stray,
                  south = y * spacing + dice.below(2 * stray) - stray;
        const bool isInHills = game::rules::yieldsDropOuts(kind.type); // as in the campaign
        const Value row = rt::record({{"name", place.name},
                                      {"intro", kind.intro},
                                      {"type", kind.type},
                                      {"extType", int(place.kind == pass)},
                                      {"maxLv", kind.maxLevel},
                                      {"ppX", east},
                                      {"ppY", -south},
                                      {"ppZ", 0},
                                      {"scene2d", rt::textOf("cj_", isInHills ? 3 : x)},
                                      {"pathTo", rt::array()}});
        if (kind.type != CITY_ORDINARY) // by the period of the week
            row.set("prizes", rt::array({prizeId(kind.type, 0), prizeId(kind.type, 1), prizeId(kind.type, 2)}));
        all.set(keyOf(x, y), row);
    });
    lay(all, roads);
    return all;
}

Value newCityRecords()
{
    const Value all = cityRecords();
    lay(all, fords);
    return all;
}

Value worldAtFirst()
{
    const Value all = rt::record();
    eachPlace([&](int x, int y, const Place&, const Traits& kind) {
        all.set(keyOf(x, y), rt::record({{"id", keyOf(x, y)}, {"masterId", ""}, {"lv", kind.level}}));
    });
    return all;
}

// --- Rules

Value rewards()
{
    return rt::record({{prizeId(CITY_MINE, 0), package({item("prop4002", 4), money(8000)})},
                       {prizeId(CITY_MINE, 1), package({item("prop1000", 200), money(8000)})},
                       {prizeId(CITY_MINE, 2), package({item("prop4003", 2), money(12000)})},
                       {prizeId(CITY_FOREST, 0), package({item("prop4012", 4), food(8000)})},
                       {prizeId(CITY_FOREST, 1), package({item("prop4022", 4), food(8000)})},
                       {prizeId(CITY_FOREST, 2), package({item("prop4013", 2), food(12000)})},
                       {"pvpJiechu", package({gold(50)})}});
}

Value seatsOfLords()
{
    const Value all = rt::array();
    for (const char* seat : seats) {
        all.push(rt::array());
        for (const auto& place : rt::split(seat, " "))
            all[all.size() - 1].push(keyOf(place[0] - '0', place[1] - '0'));
    }
    return all;
}

// For which newcomers fight when none is free. The last three are the seats of lesser lords, who can lose one: where
// all others are somebody's only city, they bring nothing but tribute.
Value startCities(const char* ofTheSeason)
{
    return rt::array({"cC0_0", ofTheSeason, "cC5_0", "cC0_4", "cC5_4", "cC5_1", "cC5_3", "cC1_4"});
}

Value settings()
{
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    const Value season = rt::record({{"declareWarDayNum", 3},
                                     {"seasonTotalTime", 28 * day},
                                     {"seasonMomentTime", 7 * day},
                                     {"seasonMeleeWarTime", 21 * day},
                                     {"momentMeleeWarTime", 4 * day},
                                     {"momentBanWarTime", 6 * day + 22 * hour},
                                     {"declaredWarStartTime", 7 * hour},
                                     {"declaredWarEndTime", 23 * hour},
                                     {"warStartTime", 8 * hour},
                                     {"warEndTime", day},
                                     {"meleeWarStartTime", 6 * hour},
                                     {"meleeWarEndTime", day}});
    const Value rules =
        rt::record({{"season", season},
                    {"startFightCity", startCities("cC1_0")},
                    {"startFightCity1", startCities("cC0_1")},
                    {"seats", seatsOfLords()}, // the least lord's first
                    {"canFightInCityNum", 1},
                    {"jinru_jinzhan", 10 * minute}, // after he has come
                    {"mianZhanTime", 8 * hour},
                    {"fightKongDayNum", 3},
                    {"warTimeFightNumPlus", 3},
                    {"pveFightToPvpCDTime", 10 * minute},
                    {"pvpFightPropMaxTimes", 5},
                    {"pvpMoveCityCDTime", day},
                    {"pvpTaxScale", 20},
                    {"pvpRoleCityPlus", 0.03},   // what each level adds to the defenders
                    {"checkpointPowerUp", 0.06}, // and to those of a pass
                    {"charmPlus", 0.1},          // and a charm to those of all his cities
                    {"jiechu", "pvpJiechu"},
                    {"lianji", rt::record({{"cdSecTime", 5 * minute}, {"maxUpTimes", 8}, {"upSecTime", 2 * hour}})},
                    {"showRankLen", 100},
                    {"spyMaxTime", 2 * hour}});
    return rt::record({{"pvp", rules}});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    eachPlace([&](int x, int y, const Place& place, const Traits&) {
        all.push_back(cityNamePicture(game::LocalResPath::getPvpCityNamePath(keyOf(x, y)), place.name));
    });
    return all;
}

} // namespace

Value pvpRowsByKey() { return newCityRecords(); }

extern const Feature pvp;
const Feature pvp{.name = "pvp",
                  .tables = {{"pvpCityCon", &cityRecords},
                             {"pvpCityCon_new", &newCityRecords},
                             {"pvpCityData", &worldAtFirst},
                             {"pvpCityData_new", &worldAtFirst},
                             {"consumeCon", &rewards},
                             {"basicPub", &settings}},
                  .pictures = &pictures};

} // namespace content
