// The player's own world: its cities and roads, who defends them, what they yield and cost, and who talks there.
#include "basic/LocalResPath.h"
#include "content/art/Towns.h"
#include "content/features/garrisons.h"
#include "content/features/land.h"
#include "content/make/Packages.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using rt::Value;

const City& named(std::string_view name)
{
    const auto found = std::ranges::find(land(), name, &City::name);
    if (found == land().end()) throw rt::Error(rt::textOf("there is no city ", name));
    return *found;
}

// A lord is met at his gate, and everybody else where his city lies.
const char* battlefieldOf(const City& city)
{
    constexpr std::pair<const char*, std::string_view> places[] = {
        {"cj_2", "安众 寿春 竟陵 江夏 巴丘 河东"},                // at the water
        {"cj_3", "舞阴 上庸 鲁阳 弋阳 夷陵 潼关 武关 汉中 陈仓"}, // in the hills, where bandits live, too
        {"cj_4", "虎牢 河内 邺城 晋阳 雁门"},                     // in the snow
        {"cj_5", "宛城 江陵"},                                    // whose nights are famous
    };
    if (game::rules::yieldsDropOuts(city.type)) return "cj_3";
    if (const Lord* lord = city.holder(); lord && std::string_view(lord->seat) == city.name) return "cj_1";
    for (const auto& [field, cities] : places)
        if (cities.find(city.name) != cities.npos) return field;
    return "cj_0";
}

Value cityRecords()
{
    const Value all = rt::record();
    for (const City& city : land()) {
        const Value row = rt::record({{"name", city.name},
                                      {"intro", city.intro},
                                      {"type", city.type},
                                      {"extType", 0},
                                      {"ppX", city.east},
                                      {"ppY", -city.south},
                                      {"ppZ", 0},
                                      {"scene2d", battlefieldOf(city)},
                                      {"pathTo", rt::array()}});
        if (city.element) row.set("element", city.element);
        if (const int power = expectedAt(city)) row.set("expected", power);
        if (const Value militia = militiaOf(city); militia.isRecord()) row.set("militia", militia);
        addRow(all, city.id(), row);
        for (const auto& name : rt::split(city.roads, " "))
            if (!name.empty()) joinByRoad(row, city.key(), all[named(name).id()], named(name).key());
    }
    return all;
}

Value worldAtFirst()
{
    constexpr int firstFarLord = 5; // from him on their cities lie under cloud until a neighbour falls
    const Value all = rt::record();
    for (const City& city : land()) {
        const char* owner = city.holder() ? city.holder()->uid : city.lord == City::player ? "user0" : "";
        const Value record = rt::record({{"id", city.id()}, {"masterId", owner}, {"lv", city.level}});
        if (city.lord == City::hidden || city.lord >= firstFarLord) record.set("hide", 1);
        all.set(city.key(), record);
    }
    return all;
}

Value masterTalk()
{
    const auto lines = [](std::string_view all) {
        const auto list = rt::split(all, "|");
        return rt::array({list.begin(), list.end()});
    };
    const Value all = rt::record();
    for (const City& city : land())
        if (const Lord* lord = city.holder())
            all.ensure(city.key())
                .set(lord->uid, rt::record({{"near", lines(lord->near)}, {"away", lines(lord->away)}}));
    return all;
}

// --- Levels of cities, of the treasury and of the granary

constexpr int topCityLevel = 9, topStoreLevel = 12;

Value costIds(const char* prefix, int count)
{
    const Value ids = rt::array();
    for (int level = 0; level < count; ++level)
        ids.push(rt::textOf(prefix, level));
    return ids;
}

Value costs()
{
    const Value all = rt::record();
    for (int level = 0; level < topCityLevel; ++level)
        all.set(rt::textOf("cityLv", level), package({money(1000 << level), food(600 << level)}));
    for (int level = 0; level < topStoreLevel; ++level) {
        all.set(rt::textOf("cofferLv", level), package({money(800 << level)}));
        all.set(rt::textOf("barnLv", level), package({food(800 << level)}));
    }
    const std::pair<const char*, Value> dropOuts[] = {
        {"铜山", package({money(3000), item("prop4001", 2), sometimes(20, item("prop4002"))})},
        {"云梦泽", package({food(6000), item("prop4021", 3), sometimes(25, item("prop4022"))})},
        {"太行", package({food(12000), item("prop4012", 2), sometimes(20, item("prop4013"))})},
        {"解池", package({money(20000), item("prop4002", 3), sometimes(25, item("prop4003"))})}};
    for (const auto& [name, reward] : dropOuts)
        all.set("shanshen" + named(name).id(), reward);
    return all;
}

Value cityRules()
{
    const Value levels = rt::array(), pvpLevels = rt::array(), attackable = rt::array();
    for (int level = 0; level <= topCityLevel; ++level) {
        const int growth = 4 + 2 * level + level * level / 2; // fifteenfold at the top, nearly as the garrisons
        const Value tax = rt::record({{"gameMoney", 100 * growth}, {"food", 80 * growth}});
        levels.push(rt::record({{"tax", tax}, {"genNumLmt", 5 + level}, {"pveCityNum", level * (level + 1) / 3}}));
        pvpLevels.push(rt::record({{"genNumLmt", 8 + 2 * level}}));
    }
    for (const City& city : land())
        if (city.canBeOwned() && city.lord != City::player) attackable.push(city.key());
    return rt::record(
        {{"spyDuration", 2},
         {"spyCostCfg",
          rt::record({{"gameMoneyMultiCityLv", 200}, {"userMoneyMultiCityLv", 0}, {"foodMultiCityLv", 100}})},
         {"spyNormalSuccessRate", 0.6},
         {"taxCdTime", 14400},
         {"cityLvCfgArr", levels},
         {"PvpcityLvCfgArr", pvpLevels},
         {"upLvCostArr", costIds("cityLv", topCityLevel)},
         {"bizTaxGameMoneyScaleEx", 0.2},
         {"agricTaxFoodScaleEx", 0.2},
         {"attackList", attackable},
         {"maxPveCity", attackable.size() + 1}, // with his first
         {"pvpCityName", rt::record({{"first", rt::array({"长", "安", "临", "平", "高", "武", "永", "南"})},
                                     {"second", rt::array({"乐", "阳", "宁", "陵", "川", "丘", "山"})},
                                     {"third", rt::array({"郡", "城", "关", "寨"})}})}});
}

Value store(const char* limit, const char* costs)
{
    const Value limits = rt::array();
    for (int level = 0; level <= topStoreLevel; ++level)
        limits.push(50000 * (level + 1) * (level + 2) / 2);
    return rt::record({{limit, limits},
                       {"tqExtLmt", 50000},
                       {"topLv", topStoreLevel},
                       {"upLvCostArr", costIds(costs, topStoreLevel)}});
}

// --- What a growing realm is told

Value settings()
{
    const Value won = rt::record(), tips = rt::array();
    for (const City& city : land()) // of lesser ones the adviser says nothing: she stands before the winners
        if (const Lord* lord = city.holder(); lord && std::string_view(lord->seat) == city.name)
            won.set("winPve_" + city.key(), rt::record({{"wenji", rt::textOf("拔", city.name, "，四方震动。")},
                                                        {"sign", "城"},
                                                        {"cause", rt::textOf(city.name, "已归主公")},
                                                        {"cure", "委任司市与司农，赋税更为丰厚。"}}));
    for (const auto& [number, tip] : {std::pair(3, "得三城，可登演武台。"),
                                      {6, "得六城，四邻来使。"},
                                      {16, "得十六城，坐定中原。"},
                                      {23, "得二十三城，饮马长江。"},
                                      {29, "得二十九城，塞北来朝。"},
                                      {36, "得三十六城，天下归一。"}})
        tips.push(rt::record({{"cityNum", number}, {"tip", tip}}));
    return rt::record({{"city", cityRules()},
                       {"cityLockTimeOut", 30}, // minutes after which a silent fight no longer holds its city

                       {"coffer", store("gameMoneyLmtArr", "cofferLv")},
                       {"barn", store("foodLmtArr", "barnLv")},
                       {"fightResultTip", won},
                       {"pveCityGetTip", rt::record({{"tips", tips}})}});
}

// --- Pictures

std::vector<Picture> pictures()
{
    using game::LocalResPath;
    const auto icon = [](std::string_view id, Draw draw) {
        return Picture{LocalResPath::getCityIconPath(id), art::townWidth, art::townHeight, std::move(draw)};
    };
    std::vector<Picture> all{icon("t1", &art::mine), icon("t2", &art::forest), icon("t3", &art::drillGround)};
    for (int level = 0; level <= topCityLevel; ++level)
        all.push_back(icon(rt::textOf("lv", level), [level](art::Canvas& canvas) { art::town(canvas, level); }));
    for (const City& city : land())
        all.push_back(cityNamePicture(LocalResPath::getCityNamePath(city.id()), city.name));
    return all;
}

} // namespace

Value campaignRowsByKey()
{
    const Value rows = cityRecords(), byKey = rt::record();
    for (const City& city : land())
        byKey.set(city.key(), rows[city.id()]);
    return byKey;
}

extern const Feature cities;
const Feature cities{.name = "cities",
                     .tables = {{"cityCon", &cityRecords},
                                {"cityData", &worldAtFirst},
                                {"genData", &garrisons},
                                {"cityMasterTalk", &masterTalk},
                                {"consumeCon", &costs},
                                {"basicPub", &settings}},
                     .pictures = &pictures};

} // namespace content
