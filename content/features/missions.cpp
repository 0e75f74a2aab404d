// Missions, the stories that they tell, and the path of a newcomer. There is one mission for each kind of term, so that
// every kind can be played.
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using rt::Value;
using Rules = game::ConMissionBase;

// --- When a mission begins. A path ends in a number of the player's data, or names a question after "fun".

Value term(const char* mode, const Value& main, const Value& more = {}, std::string_view path = {})
{
    const Value row = rt::record({{"handleMode", mode}, {"mainPar", main}});
    if (!more.isNothing()) row.set("extPar", more);
    if (path.empty()) return row;
    const Value steps = rt::array();
    for (const auto& step : rt::split(path, " "))
        steps.push(step);
    row.set("handleData", steps);
    return row;
}
Value list(std::vector<Value> numbers) { return rt::array(std::move(numbers)); }

struct Mission
{
    const char *id, *city, *speaker, *title;
    const char* lines; // what is said, each in a window of its own; the last one ends the mission
    Rules::FinishType ends;
    Value (*begins)();
    int money, food;
    const char* gift = "";
};

constexpr auto once = Rules::FINISH_TYPE_ONLY_ONCE, daily = Rules::FINISH_TYPE_ONCE_EVERYDAY;
constexpr const char *home = "cC4_5", *anywhere = "randomCity";

// --- The way of a lord

const Mission chapters[] = {
    {"m1001", home, "g1340", "初到新野", "主公，白水绕城，民心可用。|先安顿百姓，再看舆图。", once,
     [] { return term("dataComp", 0, ">=", "9 vipIntegral"); }, 2000, 2000, "prop1008"},
    {"m1002", home, "g1340", "第一道军令", "城中粮册我已核过，缺口不大。|请主公点将，出城一试。", once,
     [] { return term("storyComp", "m1001", 1, "fun missionComplete"); }, 1500, 1000, "prop1023"},
    {"m1003", home, "g1000", "三城之主", "三城在手，进可攻，退可守。|接下来，该有一条商路了。", once,
     [] { return term("cityOwnComp", 3, ">=", "fun ownCityNumFun"); }, 5000, 5000, "prop1016"},
    {"m1004", home, "g1080", "故人来投", "听说陆衡已在帐下？|有他守关，主公可以安睡了。", once,
     [] { return term("genComp", "g1000", 1); }, 3000, 0, "prop1018"},
    {"m1005", home, "g1342", "去留由人", "周平还在营中，甚好。|旧人不散，新人才来。", once,
     [] { return term("genDestory", "g1001", 0); }, 1000, 1000},
    {"m1006", anywhere, "g1263", "千金散尽", "近来花销不小啊，主公。|花在刀刃上，便不算花。", once,
     [] { return term("IMSComp", 100, ">="); }, 0, 0, "prop1316"},
};

// --- What returns with the days

const Mission errands[] = {
    {"m2001", home, "g1342", "晨昏点卯", "点卯的时辰到了，人都齐了。|今日的军务，一件件来。", daily,
     [] {
         return term("nowTimeComp", list({36000, 79200}), 30);
     },
     800, 800},
    {"m2002", anywhere, "g1014", "闲日市集", "今日休沐，城里比打仗还热闹。|主公也去走走吧，我替你看营。", daily,
     [] {
         return term("weekJudge", list({6, 7}));
     },
     1200, 0, "prop1009"},
    {"m2003", home, "g1012", "朔望盘库", "初一十五，例行盘库。|账目清楚，兵就不会饿着。", daily,
     [] {
         return term("dateJudge", list({1, 15}), 3);
     },
     0, 2500},
    {"m2004", home, "g1122", "佳节", "城头挂了灯，巡夜的都多看了两眼。|今夜不谈兵事，只饮一杯。", daily,
     [] {
         return term("monthAndDateJudge", list({1, 1, 8, 15}), 1);
     },
     3000, 3000, "prop1011"},
    {"m2005", anywhere, "g1015", "林中有鹿", "林子里有动静，是鹿，不是敌。|晚上加菜。", daily,
     [] {
         return term("rndPeriodJudge", list({3600, 7200}));
     },
     0, 600},
    {"m2006", home, "g1003", "无人远行", "今日没有新面孔进营。|旧兵练一练，也是新兵。", daily,
     [] { return term("genCompToday", "g1001", 0); }, 500, 500},
    {"m2007", home, "g1002", "无人离去", "今日名册上一个也没少。|粮也够，心也齐。", daily,
     [] { return term("genDestoryToday", "g1001", 0); }, 500, 500},
};

std::string storyOf(const Mission& mission) { return rt::textOf("st", std::string_view(mission.id).substr(1)); }
std::string rewardOf(const Mission& mission) { return rt::textOf("miss_", mission.id); }

Value missionRows(std::span<const Mission> missions, Rules::MissionType type, const char* group)
{
    const Value all = rt::record();
    for (std::size_t i = 0; i < missions.size(); ++i) {
        const Mission& mission = missions[i];
        all.set(mission.id, rt::record({{"city", mission.city},
                                        {"areaType", 0},
                                        {"type", type},
                                        {"group", group},
                                        {"groupIndex", i},
                                        {"finishType", mission.ends},
                                        {"actionType", Rules::ACTION_TYPE_STORY},
                                        {"actionData", storyOf(mission)},
                                        {"ruleObj", rt::record({{Rules::startTerms(0), mission.begins()}})},
                                        {"rewardId", rewardOf(mission)},
                                        {"genIcon", mission.speaker},
                                        {"genName", mission.title}}));
    }
    return all;
}
Value chapterRows() { return missionRows(chapters, Rules::MTYPE_MAIN_QUESTS, "chapters"); }
Value errandRows() { return missionRows(errands, Rules::MTYPE_DAY_MISSION, "errands"); }

// --- Stories. A list of where to go holds the next step, or how the story ends.

Value storyRows(std::span<const Mission> missions)
{
    constexpr int message = 0, confirmOnly = 0, complete = -2;
    const Value all = rt::record();
    for (const Mission& mission : missions) {
        const auto lines = rt::split(mission.lines, "|");
        const Value steps = rt::record();
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const int next = i + 1 < lines.size() ? int(i + 1) : complete;
            steps.set(rt::textOf("s", i), rt::record({{"type", message},
                                                      {"cancelBut", confirmOnly},
                                                      {"sName", mission.title},
                                                      {"sIcon", mission.speaker},
                                                      {"sText", lines[i]},
                                                      {"gotoIndex", rt::array({next})}}));
        }
        all.set(storyOf(mission), steps);
    }
    return all;
}
Value chapterStories() { return storyRows(chapters); }

// One of them asks something.
Value errandStories()
{
    const Value all = storyRows(errands), last = all["st2002"]["s1"];
    last.set("gotoIndex", rt::array({-2, -800}));
    last.set("gotoPar", rt::array({"market"}));
    return all;
}
Value questions()
{
    return rt::record(
        {{"market", rt::record({{"selItem", rt::array({"买一坛酒", "听一段书", "看一场杂耍", "早些回营"})},
                                {"selItemId", rt::array({"wine", "tale", "show", "back"})},
                                {"minSelNum", 1},
                                {"maxSelNum", 2},
                                {"autoWrap", 1}})}});
}

Value merges()
{
    const auto merge = [](const char* one, const char* other) {
        return rt::record({{"mergeList", rt::array({one, other})}});
    };
    return rt::record({{"storyConfigMerge", merge("storyConfig0", "storyConfig1")},
                       {"storyListMerge", merge("storyList0", "storyList1")}});
}

Value rewards()
{
    const Value all = rt::record();
    for (const auto missions : {std::span<const Mission>(chapters), std::span<const Mission>(errands)})
        for (const Mission& mission : missions) {
            std::vector<Value> things;
            if (mission.money) things.push_back(money(mission.money));
            if (mission.food) things.push_back(food(mission.food));
            if (*mission.gift) things.push_back(item(mission.gift));
            all.set(rewardOf(mission), package(std::move(things)));
        }
    return all;
}

// --- The list that newcomers follow, and the mission that counts what is spent

Value guide()
{
    enum
    {
        normal,
        gift
    };
    const Value all = rt::record();
    for (const Mission& mission : chapters)
        all.set(mission.id, rt::record({{"type", *mission.gift ? gift : normal},
                                        {"showName", mission.title},
                                        {"reward", *mission.gift ? 1 : 0}}));
    return all;
}

Value counting()
{
    return rt::record({{"m1006", rt::record({{"key", "userMoneyCost"},
                                             {"initValue", 0},
                                             {"keyType", "normal"},
                                             {"valUpdateType", "none"},
                                             {"doneClear", 1}})}});
}
Value counters() { return rt::record({{"userMoneyCost", rt::record({{"type", 2}})}}); }

Value settings()
{
    const Value screens = rt::record({{"worldMap", 1}, {"cityMain", 1}});
    return rt::record({{"mission", rt::record({{"rfPveMissModKeys", screens}})}});
}

} // namespace

extern const Feature missions;
const Feature missions{.name = "missions",
                       .tables = {{"storyConfig0", &chapterRows},
                                  {"storyConfig1", &errandRows},
                                  {"storyList0", &chapterStories},
                                  {"storyList1", &errandStories},
                                  {"mergeConfig", &merges},
                                  {"selItemInfo", &questions},
                                  {"consumeCon", &rewards},
                                  {"missStoryId", &guide},
                                  {"IMSCfg", &counting},
                                  {"analyticsType", &counters},
                                  {"basicPub", &settings}}};

} // namespace content
