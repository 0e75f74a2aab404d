// The players: what their VIP levels grant, whom they know, where they meet, and what may not be said.
#include "content/make/Feature.h"
#include "content/make/Packages.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using rt::Value;

// --- VIP levels. A privilege begins with a value and grows by a step every so many levels; a right comes at a level.

constexpr int vipLevels = 20;
constexpr int pointsFor[vipLevels] = {0,    10,    50,    100,   300,   600,   1000,  2000,  3500,   5000,
                                      8000, 12000, 18000, 26000, 36000, 50000, 70000, 95000, 130000, 180000};

struct Privilege
{
    const char* key;
    int weight; // higher ones are listed first; those without a text in words/people.txt not at all
    int first, step, every = 1;
};
constexpr Privilege privileges[] = {
    {"genNum", 90, 30, 5},
    {"warehouseMaxLvNum", 88, 4, 1, 2},
    {"makeWineTimes", 80, 5, 1, 2},
    {"makePelletTimes", 79, 5, 1, 2},
    {"luckyDrawDayTimes", 78, 3, 1, 2},
    {"synTimesAddNum", 76, 0, 1, 2},
    {"liezhuanDayTimes", 74, 3, 1, 3},
    {"bioExtStepNum", 73, 0, 1, 4},
    {"xywtFightTimesAddNum", 72, 0, 1, 3},
    {"skillStudyNum", 70, 5, 1, 2},
    {"sGenTLAddNum", 68, 0, 2},
    {"useLingJianNum", 66, 1, 1, 4},
    {"jpsxBuHuo", 60, 0, 1, 4},
    {"tujianActiveNum", 58, 5, 1, 2},
    {"resReTimesAddNum", 56, 0, 1, 4},
    {"friendsLimitAddNum", 50, 0, 5},
    {"gangDonationTimesAddNum", 48, 0, 1, 3},
    {"spyTimeDelay", 46, 0, 1, 3},
    {"pvpRaidTimes", 40, 2, 1, 3},
    {"pvpMoveCapTimes", 39, 1, 1, 5},
    {"pvpHelpFriendAddNum", 38, 0, 1, 3},
    {"pvpDayFtNum", 37, 5, 1, 2},
    {"pvpCallHelpAddNum", 36, 0, 1, 4},
    {"sVoucherZhaoXianNum", 34, 1, 1, 3},
    {"pvpSeizeDesCityCDTime", 0, 7200, -300},
    {"kingSubordinate0", 20, 0, 1, 9},
    {"kingSubordinate1", 19, 0, 1, 9},
    {"kingSubordinate2", 18, 0, 1, 9},
    {"kingSubordinate3", 17, 0, 1, 9},
};
struct Right
{
    const char* key;
    int weight, from; // the first level that has it
};
constexpr Right rights[] = {{"spyMustSucceed", 99, 8},
                            {"showEnemyPoint", 98, 4},
                            {"creatGangLim", 97, 2},
                            {"clearMenTimeDisLim", 96, 6},
                            {"drinkDisLim", 95, 10}};

template <class At>
Value byLevel(int weight, const At& at)
{
    const Value data = rt::array();
    for (int level = 0; level < vipLevels; ++level)
        data.push(at(level));
    return rt::record({{"weight", weight}, {"data", data}});
}

Value vip()
{
    const Value all = rt::record({{"vipIntegral", byLevel(0, [](int level) { return pointsFor[level]; })}});
    for (const auto& [key, weight, first, step, every] : privileges)
        all.set(key, byLevel(weight, [&](int level) { return first + level / every * step; }));
    for (const auto& [key, weight, from] : rights)
        all.set(key, byLevel(weight, [&](int level) { return int(level >= from); }));
    all.set("fightAniSpeed", byLevel(94, [](int level) { return level >= 5 ? 3 : level >= 1 ? 2 : 1; }));
    return all;
}

Value gifts()
{
    const Value all = rt::record();
    for (int level = 0; level < vipLevels; ++level)
        all.set(rt::textOf("vip", level),
                package({money(1000 * (level + 1)), food(1000 * (level + 1)), item("prop1023", 1 + level / 3)}));
    return all;
}

// --- Friends, and the worlds that all share

Value settings()
{
    constexpr int hour = 3600, day = 24 * hour;
    const Value freeGifts = rt::array();
    for (int level = 0; level < vipLevels; ++level)
        freeGifts.push(rt::textOf("vip", level));
    const auto list = [](int most, int lasts) { return rt::record({{"numLmt", most}, {"dur", lasts}}); };
    const Value season = rt::record({{"declareWarDayNum", 3},
                                     {"seasonTotalTime", 28 * day},
                                     {"seasonMomentTime", 7 * day},
                                     {"seasonMeleeWarTime", 21 * day},
                                     {"momentMeleeWarTime", 4 * day},
                                     {"momentBanWarTime", 6 * day},
                                     {"declaredWarStartTime", 10 * hour},
                                     {"declaredWarEndTime", 18 * hour},
                                     {"warStartTime", 19 * hour},
                                     {"warEndTime", 22 * hour},
                                     {"meleeWarStartTime", 12 * hour},
                                     {"meleeWarEndTime", 22 * hour}});
    return rt::record(
        {{"vip", rt::record({{"rmbCoef", 10}, {"vipFreeRwd", freeGifts}})},
         {"social", rt::record({{"friend", list(30, 0)}, {"black", list(50, 0)}, {"ask", list(20, 7 * day)}})},
         {"pvp", rt::record({{"season", season},
                             {"startFightCity", rt::array({"cC0_0"})},
                             {"startFightCity1", rt::array({"cC0_0"})},
                             {"canFightInCityNum", 3},
                             {"fightKongDayNum", 3},
                             {"pveFightToPvpCDTime", 600},
                             {"pvpFightPropMaxTimes", 5},
                             {"pvpMoveCityCDTime", day},
                             {"pvpTaxScale", 0.1},
                             {"showRankLen", 100},
                             {"spyMaxTime", 2 * hour}})}});
}

// --- Servers that became one: the first of a group is the one that stayed

Value servers() { return rt::record({{"servers", rt::array({rt::record({{"id", rt::array({2, 3})}})})}}); }

// --- What the channel's own settings are changed to from here; so far nothing

Value channels() { return rt::record({{"vermilion", rt::record()}}); }

// --- Words that chat replaces, by their length

Value badWords()
{
    constexpr std::string_view words[] = {"外挂", "代练", "私服", "代充", "刷元宝", "卖账号", "低价元宝"};
    std::vector<Value> byLength;
    for (const auto word : words) {
        const auto length = std::size_t(rt::unitCount(word));
        while (byLength.size() <= length)
            byLength.push_back(rt::record());
        byLength[length].set(word, "");
    }
    return rt::record({{"data", rt::array(std::move(byLength))}});
}

// --- Lines that generals speak. A line may be meant for some of them only.

struct Line
{
    const char *module, *group, *text;
    int sex = -1, roleType = -1;
};
constexpr Line lines[] = {
    {"oneself", "oneself", "末将", 0, 0},
    {"oneself", "oneself", "下官", 0, 1},
    {"oneself", "oneself", "妾身", 1},
    {"CityTax", "0", "各城税赋已经备齐，请主公查收。"},
    {"CityTax", "0", "仓门都快关不上了，主公快来。"},
    {"DrugWine", "0", "酒香已出窖，丹炉也凉了。"},
    {"LiveTask", "0", "军中有新的差事，只等主公一句话。"},
    {"XiuXing", "0", "修行期满，[oneself]特来复命。"},
    {"GenTask", "0", "[oneself]这就出发。"},
    {"GenTaskCom", "0", "差事已了，[oneself]回来了。"},
    {"genMoveCom", "0", "[oneself]已到[targetCity]，城中无事。"},
    {"genMoveFail", "0", "道路不通，[oneself]仍在[sourceCity]。"},
};

Value talk()
{
    const Value all = rt::record();
    for (const auto& [module, group, text, sex, roleType] : lines) {
        const Value line = rt::record({{"text", text}}), holes = rt::array();
        for (const char* hole : {"[oneself]", "[sourceCity]", "[targetCity]"})
            if (std::string_view(text).find(hole) != std::string_view::npos) holes.push(hole);
        if (holes.size()) line.set("repArr", holes);
        if (sex >= 0) line.set("sex", sex);
        if (roleType >= 0) line.set("roleType", roleType);
        const Value groups = all.ensure(module);
        if (!groups.has(group)) groups.set(group, rt::array());
        groups[group].push(line);
    }
    return all;
}

} // namespace

extern const Feature people;
const Feature people{.name = "people",
                     .tables = {{"vipInfo", &vip},
                                {"consumeCon", &gifts},
                                {"basicPub", &settings},
                                {"allServer", &servers},
                                {"packInfo", &channels},
                                {"keywords", &badWords},
                                {"talkText", &talk}}};

} // namespace content
