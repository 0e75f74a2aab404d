// The rules of generals: how they grow and rise, and whom they marry.
#include "content/features/cast.h"
#include "content/features/garrisons.h"
#include "content/features/stars.h"
#include "content/features/training.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using rt::Value;

template <class Items>
Value listOf(const Items& items)
{
    return rt::array({items.begin(), items.end()});
}

Value records()
{
    const Value all = rt::record();
    for (const General& general : cast()) {
        const auto [cmd, frc, iq, agi] = general.limits();
        all.set(general.id, rt::record({{"xing", general.xing},
                                        {"ming", general.ming},
                                        {"zi", general.zi},
                                        {"intro", general.intro},
                                        {"sex", general.sex},
                                        {"ageType", general.age},
                                        {"quality", general.quality},
                                        {"roleType", general.kind},
                                        {"kingSign", int(hasStar(general.id))},
                                        {"inNoPool", int(general.isInNoPool())},
                                        {"isFriend", int(isFriend(general.id))},
                                        {"isLord", int(general.isKing)},
                                        {"cmdLmt", cmd},
                                        {"frcLmt", frc},
                                        {"iqLmt", iq},
                                        {"agiLmt", agi},
                                        {"iconId", general.iconId()},
                                        {"modelId", modelOf(general)},
                                        {"skillLmtList", skillListsOf(general)},
                                        {"w0TypeList", listOf(general.weaponTypes())}}));
    }
    return all;
}

constexpr int topLevel = 36; // with all that can be added to the servers' own

// --- Attributes. What a fight needs follows from the four that a general trains.

Value attribute(const char* name, const char* shortName, int initial,
                std::initializer_list<std::pair<rt::Key, Value>> from = {})
{
    const Value row = rt::record({{"name", name}, {"name_s", shortName}, {"showType", 0}, {"initVal", initial}});
    if (from.size()) row.set("valCalc", rt::record(from));
    return row;
}

Value attributes()
{
    return rt::record({
        {"cmd", attribute("统率", "统", 20)},
        {"frc", attribute("武力", "武", 20)},
        {"iq", attribute("智谋", "智", 20)},
        {"agi", attribute("敏捷", "敏", 20)},
        {"str", attribute("攻击", "攻", 0, {{"frc", 3}, {"cmd", 1}})},
        {"dfs", attribute("防御", "防", 0, {{"cmd", 2}, {"frc", 1}})},
        {"ats", attribute("谋略", "谋", 0, {{"iq", 3}, {"cmd", 1}})},
        {"adf", attribute("镇定", "镇", 0, {{"iq", 2}, {"cmd", 1}})},
        {"dex", attribute("命中", "中", 0)}, // added to a chance, so only equipment gives these two
        {"agl", attribute("闪避", "闪", 0)},
        {"hp", attribute("兵力", "兵", 1000)},
    });
}

// --- Assistants

using Shares = std::initializer_list<std::pair<rt::Key, double>>;

// One set of shares for each bias of the chief.
Value assistant(const char* name, const char* shortName, std::initializer_list<Shares> biases)
{
    const Value row = rt::record({{"name", name}, {"name_s", shortName}});
    for (int bias = 0; const Shares& shares : biases) {
        const Value gains = row.ensure(bias++ ? rt::textOf("cheifStAdd", bias - 1) : "cheifStAdd");
        for (const auto& [key, scale] : shares)
            gains.set(key, rt::record({{"scale", scale}}));
    }
    return row;
}

Value assistants()
{
    return rt::record({
        {"asst0", assistant("副将", "副", {{{"cmd", 0.2}, {"frc", 0.1}}})},
        {"asst1", assistant("偏将", "偏", {Shares{{"frc", 0.2}}})},
        {"asst2", assistant("裨将", "裨", {Shares{{"iq", 0.15}}})},
        {"asst3", assistant("牙将", "牙", {Shares{{"agi", 0.15}}})},
        {"asst10",
         assistant("正室", "妻",
                   {{{"cmd", 0.1}, {"iq", 0.1}}, {{"cmd", 0.1}, {"frc", 0.1}}, {{"cmd", 0.1}, {"agi", 0.1}}})},
        {"asst11",
         assistant("侧室", "妾",
                   {{{"agi", 0.1}, {"iq", 0.05}}, {{"agi", 0.1}, {"frc", 0.05}}, {{"frc", 0.075}, {"iq", 0.075}}})},
    });
}

// Kinds: what warriors may put there, and what scholars may. Without them everybody may use every kind.
Value cell(int extType, const char* name, const char* shortName, std::initializer_list<std::vector<int>> kinds = {})
{
    const Value rule =
        rt::record({{"extType", extType}, {"name", name}, {"name_s", shortName}, {"fm", int(extType <= 1)}});
    if (kinds.size()) rule.set("roleType", rt::array({listOf(kinds.begin()[0]), listOf(kinds.begin()[1])}));
    return rule;
}

Value general()
{
    const Value experience = rt::array(), gradeCosts = rt::array();
    for (int level = 0; level <= topLevel; ++level)
        experience.push(experienceFor(level));
    for (int grade = 0; grade < 15; ++grade)
        gradeCosts.push(rt::record({{"userMoney", grade < 5 ? 0 : 20 * (grade - 4)}}));
    return rt::record({
        {"qltNameArr", rt::array({"良材", "英材", "俊材", "名将", "神将"})},
        {"sex", rt::array({"男", "女"})},
        {"roleType", rt::array({"武将", "文臣"})},
        {"genTotalExpArr", experience},
        {"genUpLvStatusPts", 10},
        {"mh", rt::record({{"maxTimes", 5}, {"extLvsPerTimes", 2}})},
        {"status", attributes()},
        {"asst", assistants()},
        {"cellEqu", rt::record({{"mainWpn", cell(0, "主兵", "主", {{0, 1, 2, 3}, {2, 4}})},
                                {"extWpn", cell(1, "副兵", "副")},
                                {"cloth", cell(2, "衣甲", "甲", {{0, 1}, {1}})},
                                {"horse", cell(3, "坐骑", "骑")},
                                {"percious", cell(4, "珍宝", "宝")},
                                {"sword", cell(5, "佩剑", "剑")}})},
        {"grade", rt::record({{"toGradeExtCost", gradeCosts}})},
        {"periodNameArr", rt::array({"萌动", "成长", "顿悟", "成熟"})},
        {"periodStatusLmtArr", rt::array({200, 350, 500, 1000})},
        {"periodCheckStKeyArr", rt::array({"cmd", "frc", "iq", "agi"})},
    });
}

// --- Offices: ten levels, each with two titles for either kind

constexpr const char* offices[2][10][2] = {
    {{"伍长", "什长"},
     {"屯长", "队率"},
     {"军候", "军司马"},
     {"校尉", "都尉"},
     {"中郎将", "偏将军"},
     {"牙门将", "裨将军"},
     {"平东将军", "平西将军"},
     {"安北将军", "安南将军"},
     {"车骑将军", "骠骑将军"},
     {"大将军", "太尉"}},
    {{"书佐", "门吏"},
     {"主簿", "功曹"},
     {"县丞", "县令"},
     {"从事", "别驾"},
     {"太守", "国相"},
     {"刺史", "州牧"},
     {"侍郎", "中丞"},
     {"尚书", "侍中"},
     {"司空", "司徒"},
     {"丞相", "太傅"}},
};
constexpr int officeLevels = int(std::size(offices[0]));

Value settings()
{
    const Value titles = rt::array(), service = rt::array(), health = rt::array(), costs = rt::array();
    for (const auto& kind : offices) {
        const Value levels = rt::array();
        for (const auto& [one, other] : kind)
            levels.push(rt::array({one, other}));
        titles.push(levels);
    }
    for (int level = 0; level < officeLevels; ++level) {
        service.push(100 * level * level);
        health.push(troopsAtPost(level));
        costs.push(rt::textOf("office", level));
    }
    return rt::record({{"general", general()},
                       {"genPiece", rt::record({{"cmpQltCostPieceNumArr", rt::array({10, 20, 40, 60, 80})},
                                                {"superPiecePropIdArr", rt::array({"prop1080", "prop1081", "prop1082",
                                                                                   "prop1083", "prop1084"})}})},
                       {"govLvTotalSrvPtArr", service},
                       {"govLvGenHpTopLmtArr", health},
                       {"govNameCfgArr", titles},
                       {"setGovPstLvCostArr", costs}});
}

Value officeCosts()
{
    const Value all = rt::record();
    for (int level = 0; level < officeLevels; ++level)
        all.set(rt::textOf("office", level), package({money(500 * (level + 1) * (level + 1))}));
    return all;
}

// --- What a star general adds to the others: a twentieth of his own. (theirs + a) b + (his + c) d + e

Value bonuses()
{
    const Value change = rt::record(
        {{"keyArr", rt::array({"cmd", "frc", "iq", "agi"})}, {"abcde", rt::array({0, 1, 0, 0.05, 0})}, {"addType", 0}});
    return rt::record({{"jiangxingV1", rt::record({{"chgs", rt::array({change})}})}});
}

// --- Marriages

Value wanted()
{
    return rt::record(
        {{"g1280", rt::record({{"wifeId", rt::array({"g1340", "g1374"})}})},
         {"g1055", rt::record({{"wifeId", rt::array({"g1374", "g1224"})}, {"qieId", rt::array({"g1014"})}})}});
}
Value refused() { return rt::record({{"g1224", rt::record({{"noMarryArr", rt::array({"g1381", "g1134"})}})}}); }
Value faithful() { return rt::record({{"g1340", rt::record({{"wifeId", rt::array({"g1280"})}})}}); }

} // namespace

extern const Feature generals;
const Feature generals{.name = "generals",
                       .tables = {{"genCon", &records},
                                  {"basicPub", &settings},
                                  {"consumeCon", &officeCosts},
                                  {"genAddInfo", &bonuses},
                                  {"marryInfo", &wanted},
                                  {"noMarryInfo", &refused},
                                  {"marryOnly", &faithful}}};

} // namespace content
