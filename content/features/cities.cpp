// The player's own world: twelve cities and their roads, what they yield, trade and cost, and who talks there.
#include "content/make/Feature.h"
#include "content/make/Packages.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using rt::Value;

struct City
{
    int x, y;
    const char *name, *lord; // "user0" is the player; "" nobody
    int level, element;
    const char* intro;

    std::string key() const { return rt::textOf("cC", x, "_", y); }
    std::string id() const { return rt::textOf("c10", x, y); }
};
constexpr City places[] = {
    {4, 5, "新野", "user0", 0, 0, "地狭民淳，白水绕城，是起家的好地方。"},
    {4, 6, "樊城", "uG1001", 1, 2, "与襄水相依，舟楫往来不绝。"},
    {3, 5, "邓县", "uG1001", 0, 4, "田多于户，年年有余粮。"},
    {3, 6, "襄阳", "uG1001", 3, 2, "城坚水深，自古难攻。"},
    {5, 5, "舞阴", "", 0, 0, "无主之城，旧旗犹在。"},
    {5, 4, "宛城", "", 1, 1, "冶铁之乡，夜里炉火映红半城。"},
    {6, 4, "叶县", "uG1002", 2, 0, "南北要冲，驿马日夜不歇。"},
    {7, 5, "许昌", "uG1002", 4, 3, "宫阙连云，号令四方。"},
    {5, 3, "鲁阳", "uG1002", 1, 4, "山中小城，易守难寻。"},
    {5, 6, "安众", "", 1, 0, "湖泽环绕，鱼米自足。"},
    {6, 7, "汝南", "uG1003", 3, 1, "名士辈出，一评动天下。"},
    {7, 7, "谯郡", "uG1003", 4, 3, "盐铁之利，养得精兵十万。"},
};

// Pairs of places in the list above.
constexpr std::pair<int, int> roads[] = {{0, 1}, {0, 2}, {0, 4}, {1, 3}, {2, 3},  {4, 5},   {4, 9}, {5, 6},
                                         {5, 8}, {6, 7}, {8, 6}, {1, 9}, {9, 10}, {10, 11}, {7, 11}};

Value roadsFrom(const City& from)
{
    const Value all = rt::array();
    for (const auto& [one, other] : roads) {
        if (&places[one] == &from) all.push(places[other].key());
        if (&places[other] == &from) all.push(places[one].key());
    }
    return all;
}

Value cityRecords()
{
    constexpr int spacing = 400; // on the map
    const Value all = rt::record();
    for (const City& city : places) {
        const Value record = rt::record({{"name", city.name},
                                         {"intro", city.intro},
                                         {"type", 0},
                                         {"extType", 0},
                                         {"ppX", (city.x - places[0].x) * spacing},
                                         {"ppY", 0},
                                         {"ppZ", (city.y - places[0].y) * spacing},
                                         {"scene2d", rt::textOf("scene", city.level)},
                                         {"pathTo", roadsFrom(city)}});
        if (city.element) record.set("element", city.element);
        all.set(city.id(), record);
    }
    return all;
}

Value worldAtFirst()
{
    const Value all = rt::record();
    for (const City& city : places)
        all.set(city.key(), rt::record({{"id", city.id()}, {"masterId", city.lord}, {"lv", city.level}}));
    return all;
}

// --- Each lord's people speak of the city when the player is near, and of the way when he is far.

struct Talk
{
    const char *lord, *near, *away;
};
constexpr Talk talks[] = {
    {"uG1001", "韩公有令，来者先卸甲。|城头的箭，可不认得客人。", "再往前，就是韩公的地界了。"},
    {"uG1002", "公孙将军的马，正缺人喂。|想进城？先问问我手里的刀。", "北风一起，叶县的骑兵就到。"},
    {"uG1003", "田公说了，买卖可以谈，城不卖。|盐价又涨了，你们别打仗才好。", "汝南的先生们，已在议论你了。"},
};

Value masterTalk()
{
    const auto lines = [](std::string_view all) {
        const Value list = rt::array();
        for (const auto& line : rt::split(all, "|"))
            list.push(line);
        return list;
    };
    const Value all = rt::record();
    for (const City& city : places)
        for (const auto& [lord, near, away] : talks)
            if (std::string_view(city.lord) == lord)
                all.set(city.key(), rt::record({{lord, rt::record({{"near", lines(near)}, {"away", lines(away)}})}}));
    return all;
}

// --- Trade: what a city sells, and what it asks for

Value trade()
{
    enum
    {
        sells,
        buys
    };
    const auto market = [](std::initializer_list<std::pair<const char*, int>> goods) {
        const Value all = rt::record();
        for (const auto& [id, direction] : goods)
            all.set(id, rt::record({{"prizeType", direction}}));
        return all;
    };
    return rt::record({{places[0].key(), market({{"prop5002", sells}, {"prop5001", buys}, {"prop5005", buys}})},
                       {places[5].key(), market({{"prop5005", sells}, {"prop5002", buys}})},
                       {places[7].key(), market({{"prop5003", buys}, {"prop5006", sells}})},
                       {places[11].key(), market({{"prop5001", sells}, {"prop5004", sells}, {"prop5006", buys}})}});
}

// --- The small map on which the battles of biographies are fought: a camp, two passes, a stronghold

Value smallMap()
{
    const auto place = [](int x, int y, std::initializer_list<const char*> to) {
        const Value paths = rt::array();
        for (const char* key : to)
            paths.push(key);
        return rt::record({{"x", x}, {"y", y}, {"pathTo", paths}});
    };
    return rt::record({{"cC0_0", place(0, 0, {"cC1_0", "cC0_1"})},
                       {"cC1_0", place(1, 0, {"cC0_0", "cC1_1"})},
                       {"cC0_1", place(0, 1, {"cC0_0", "cC1_1"})},
                       {"cC1_1", place(1, 1, {"cC1_0", "cC0_1"})}});
}
Value smallMaps() { return rt::record({{"map0", smallMap()}}); }

// --- Levels of cities, of the treasury and of the granary

constexpr int topCityLevel = 9, topStoreLevel = 10;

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
    return all;
}

Value cityRules()
{
    const Value levels = rt::array(), pvpLevels = rt::array(), attackable = rt::array();
    for (int level = 0; level <= topCityLevel; ++level) {
        const Value tax = rt::record({{"gameMoney", 400 + 300 * level}, {"food", 300 + 250 * level}});
        levels.push(rt::record({{"tax", tax}, {"genNumLmt", 5 + level}, {"pveCityNum", level}}));
        pvpLevels.push(rt::record({{"genNumLmt", 8 + 2 * level}}));
    }
    for (const City& city : places)
        if (std::string_view(city.lord).starts_with("uG")) attackable.push(city.key());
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
         {"maxPveCity", std::size(places)},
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
    for (const City& city : places)
        if (std::string_view(city.lord).starts_with("uG"))
            won.set("winPve_" + city.id(), rt::record({{"wenji", rt::textOf("拔", city.name, "，四方震动。")}}));
    for (const auto& [number, tip] :
         {std::pair(3, "得三城，可开商路。"), {6, "得六城，四邻来使。"}, {12, "得十二城，天下归一。"}})
        tips.push(rt::record({{"cityNum", number}, {"tip", tip}}));
    const Value battle = rt::record({{"batRndNumLmt", 20},
                                     {"ftRndNumLmt", 10},
                                     {"extLmtPtTimesLmt", 3},
                                     {"enemyEatExtLmtPts", 0},
                                     {"moveStepLmt", 3},
                                     {"attackStepCost", 1}});
    return rt::record({{"city", cityRules()},
                       {"coffer", store("gameMoneyLmtArr", "cofferLv")},
                       {"barn", store("foodLmtArr", "barnLv")},
                       {"battle", rt::record({{"defMap", smallMap()}, {"bioBat", battle}})},
                       {"fightResultTip", won},
                       {"pveCityGetTip", rt::record({{"tips", tips}})}});
}

} // namespace

extern const Feature cities;
const Feature cities{.name = "cities",
                     .tables = {{"cityCon", &cityRecords},
                                {"cityData", &worldAtFirst},
                                {"cityMasterTalk", &masterTalk},
                                {"worldTrade", &trade},
                                {"smallMap", &smallMaps},
                                {"consumeCon", &costs},
                                {"basicPub", &settings}}};

} // namespace content
