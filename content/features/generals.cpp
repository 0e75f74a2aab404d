// The generals: who they are, how they grow and rise, whom they marry, and the king whom a player makes himself.
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "content/features/equipment.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using rt::Value;

enum Kind
{
    warrior, // a general
    scholar  // a secretary
};
constexpr int woman = game::ConGenBase::SEX_FEMALE;

struct General
{
    const char *id, *xing, *ming, *zi;
    int sex, age; // 0 young, 1 in his prime, 2 old
    int quality;
    Kind kind;
    int cmd, frc, iq, agi; // the most he can reach
    std::array<const char*, 3> skills;
    const char* intro;
    bool king = false;
};
constexpr General people[] = {
    // Those whom a lord begins with
    {"g1001", "周", "平", "", 0, 0, 0, warrior, 46, 52, 30, 40, {"sk11000"}, "乡勇出身，肯吃苦。"},
    {"g1002", "李", "禾", "", 0, 1, 0, scholar, 42, 28, 54, 38, {"sk12003"}, "识得几个字，管得住一仓粮。"},
    {"g1003", "王", "舟", "", 0, 0, 0, warrior, 40, 48, 34, 56, {"sk11012"}, "水边长大，船上跑得比岸上快。"},

    // The lords of the land
    {"g1010",
     "韩",
     "彻",
     "元启",
     0,
     2,
     2,
     warrior,
     78,
     70,
     66,
     58,
     {"sk11000", "sk11019"},
     "据河而守，二十年不曾失一渡。",
     true},
    {"g1011",
     "公孙",
     "岳",
     "镇之",
     0,
     1,
     3,
     warrior,
     88,
     84,
     70,
     66,
     {"sk11012", "sk11025"},
     "马上取地，案前分田。",
     true},
    {"g1012",
     "田",
     "弘",
     "叔达",
     0,
     2,
     3,
     scholar,
     80,
     52,
     92,
     60,
     {"sk12003", "sk12008"},
     "以盐铁养兵，以笑脸待客。",
     true},
    {"g1013", "宋", "岩", "", 0, 1, 1, warrior, 60, 64, 42, 50, {"sk11002"}, "把守关隘，站着也能睡。"},
    {"g1014", "冯", "笛", "", woman, 0, 1, scholar, 50, 36, 68, 62, {"sk12020"}, "笛声一起，行军的步子就齐了。"},
    {"g1015", "孟", "野", "", 0, 0, 1, warrior, 52, 70, 36, 58, {"sk11035"}, "猎户之子，林中无敌。"},

    // Those who come when they are called
    {"g1000", "陆", "衡", "子平", 0, 1, 2, warrior, 76, 72, 60, 62, {"sk11000", "sk11034"}, "守关十年，未失一门。"},
    {"g1055",
     "高",
     "烈",
     "伯炎",
     0,
     1,
     4,
     warrior,
     92,
     100,
     64,
     84,
     {"sk11025", "sk11019", "sk12004"},
     "冲阵必先，披创不退。"},
    {"g1080", "沈", "砚", "文渊", 0, 2, 3, scholar, 82, 48, 94, 64, {"sk12008", "sk12020"}, "不出帷帐，而知敌之所往。"},
    {"g1115", "顾", "昭", "明远", 0, 0, 3, warrior, 80, 86, 70, 88, {"sk11012", "sk11035"}, "少年提枪，雪夜破营。"},
    {"g1122", "叶", "岚", "静姝", woman, 1, 2, scholar, 58, 40, 80, 66, {"sk12033"}, "采药入山，识得三军之病。"},
    {"g1134",
     "霍",
     "铮",
     "季刚",
     0,
     1,
     3,
     warrior,
     84,
     90,
     56,
     70,
     {"sk11002", "sk11063"},
     "骂阵三日，敌将自己走了出来。"},
    {"g1224", "白", "鸢", "", woman, 0, 3, warrior, 70, 82, 74, 92, {"sk11012", "sk11034"}, "百步之外，一箭断缰。"},
    {"g1263", "葛", "微", "丹丘", 0, 2, 2, scholar, 50, 38, 84, 48, {"sk12033"}, "炉火一生，丹成酒熟。"},
    {"g1280",
     "秦",
     "朔",
     "长庚",
     0,
     1,
     4,
     warrior,
     98,
     94,
     80,
     82,
     {"sk11019", "sk11063", "sk12004"},
     "起于行伍，终有四方。",
     true},
    {"g1340",
     "苏",
     "婉",
     "令仪",
     woman,
     0,
     4,
     scholar,
     86,
     54,
     100,
     78,
     {"sk12008", "sk12003", "sk12020"},
     "掌军书，为主公剖析利害。"},
    {"g1342", "范", "归", "守拙", 0, 2, 2, scholar, 66, 34, 82, 44, {"sk12003"}, "三朝老吏，话少而准。"},
    {"g1352", "赵", "骁", "伯勇", 0, 0, 3, warrior, 78, 92, 52, 80, {"sk11035", "sk11002"}, "酒量不大，胆量不小。"},
    {"g1373", "裴", "然", "成章", 0, 1, 3, scholar, 72, 46, 90, 70, {"sk12020", "sk12003"}, "檄文一出，城头先乱。"},
    {"g1374", "姜", "离", "", woman, 0, 3, warrior, 76, 84, 72, 86, {"sk11025", "sk12004"}, "家传双刀，只教女儿。"},
    {"g1381", "蒙", "啸", "狂澜", 0, 1, 4, warrior, 84, 98, 48, 76, {"sk11063", "sk11025"}, "怒则披发，六军辟易。"},
};

// Pictures are one's own; bodies are shared by those of one build.
const char* modelOf(const General& general)
{
    if (general.sex == woman) return general.kind == scholar ? "gm1061" : "gm1060";
    return general.kind == scholar ? "gm1001" : "gm1000";
}

Value records()
{
    const Value all = rt::record();
    for (const General& general : people) {
        const Value skills = rt::array();
        for (const char* skill : general.skills)
            if (skill) skills.push(skill);
        const bool fights = general.kind == warrior;
        all.set(general.id, rt::record({{"xing", general.xing},
                                        {"ming", general.ming},
                                        {"zi", general.zi},
                                        {"intro", general.intro},
                                        {"sex", general.sex},
                                        {"ageType", general.age},
                                        {"quality", general.quality},
                                        {"roleType", general.kind},
                                        {"kingSign", int(general.king)},
                                        {"cmdLmt", general.cmd},
                                        {"frcLmt", general.frc},
                                        {"iqLmt", general.iq},
                                        {"agiLmt", general.agi},
                                        {"iconId", rt::textOf("gh", std::string_view(general.id).substr(1))},
                                        {"modelId", modelOf(general)},
                                        {"skillLmtList", rt::array({skills})},
                                        {"w0TypeList", fights ? rt::array({0, 1, 2, 3}) : rt::array({2, 4})}}));
    }
    return all;
}

const General& named(std::string_view id) { return *std::ranges::find(people, id, &General::id); }

// --- The lords' generals as the world begins. A lord's own is called like him.

struct Post
{
    const char *key, *general, *lord, *city;
    int level;
};
constexpr Post posts[] = {
    {"uG1001", "g1010", "uG1001", "cC4_6", 6},  {"gL1001", "g1013", "uG1001", "cC4_6", 4},
    {"gL1002", "g1014", "uG1001", "cC3_5", 3},  {"uG1002", "g1011", "uG1002", "cC6_4", 12},
    {"gL1003", "g1015", "uG1002", "cC6_4", 9},  {"gL1004", "g1134", "uG1002", "cC7_5", 10},
    {"uG1003", "g1012", "uG1003", "cC6_7", 15}, {"gL1005", "g1373", "uG1003", "cC6_7", 12},
    {"gL1006", "g1352", "uG1003", "cC7_7", 13},
};

constexpr int topLevel = 36; // with all that can be added to the servers' own
int experienceFor(int level) { return 60 * level * level + 40 * level; }

Value lordsGenerals()
{
    const Value all = rt::record();
    for (const auto& [key, id, lord, city, level] : posts) {
        const General& general = named(id);
        const auto grown = [&](int most) { return 20 + (most - 20) * level / 20; };
        const Value skills = rt::record();
        for (const char* skill : general.skills)
            if (skill) skills.set(skill, rt::record({{"lv", 1 + level / 4}}));
        all.set(key, rt::record({{"id", id},
                                 {"masterId", lord},
                                 {"cityId", city},
                                 {"exp", experienceFor(level)},
                                 {"cmd", grown(general.cmd)},
                                 {"frc", grown(general.frc)},
                                 {"iq", grown(general.iq)},
                                 {"agi", grown(general.agi)},
                                 {"skillList", rt::array({rt::array({general.skills[0]})})},
                                 {"skillDtList", skills}}));
    }
    return all;
}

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
        {"dex", attribute("命中", "中", 0, {{"agi", 1}})},
        {"agl", attribute("闪避", "闪", 0, {{"agi", 1}})},
        {"hp", attribute("兵力", "兵", 1000)},
    });
}

// --- Assistants

Value assistant(const char* name, const char* shortName, std::initializer_list<std::pair<rt::Key, double>> scales)
{
    const Value gains = rt::record();
    for (const auto& [key, scale] : scales)
        gains.set(key, rt::record({{"scale", scale}}));
    return rt::record({{"name", name}, {"name_s", shortName}, {"cheifStAdd", gains}});
}

Value assistants()
{
    return rt::record({{"asst0", assistant("副将", "副", {{"cmd", 0.2}, {"frc", 0.1}})},
                       {"asst1", assistant("偏将", "偏", {{"frc", 0.2}})},
                       {"asst2", assistant("裨将", "裨", {{"iq", 0.15}})},
                       {"asst3", assistant("牙将", "牙", {{"agi", 0.15}})},
                       {"asst10", assistant("正室", "妻", {{"cmd", 0.1}, {"iq", 0.1}})},
                       {"asst11", assistant("侧室", "妾", {{"agi", 0.1}})}});
}

Value cell(int extType, const char* name, const char* shortName)
{
    return rt::record({{"extType", extType}, {"name", name}, {"name_s", shortName}, {"fm", int(extType <= 2)}});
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
        {"genUpLvStatusPts", 3},
        {"mh", rt::record({{"maxTimes", 5}, {"extLvsPerTimes", 2}})},
        {"status", attributes()},
        {"asst", assistants()},
        {"cellEqu", rt::record({{"mainWpn", cell(0, "主兵", "主")},
                                {"extWpn", cell(1, "副兵", "副")},
                                {"cloth", cell(2, "衣甲", "甲")},
                                {"horse", cell(3, "坐骑", "骑")},
                                {"percious", cell(4, "珍宝", "宝")}})},
        {"grade", rt::record({{"toGradeExtCost", gradeCosts}})},
        {"periodNameArr", rt::array({"萌动", "成长", "顿悟", "成熟"})},
        {"periodStatusLmtArr", rt::array({40, 60, 80, 100})},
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
        health.push(1000 + 600 * level);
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

// --- The player's own king

Value looks(std::vector<Value> weapons, std::vector<Value> heads)
{
    return rt::record({{"wuqi", rt::array(std::move(weapons))}, {"head", rt::array(std::move(heads))}});
}

Value ambition(const char* name, std::array<const char*, 4> tips)
{
    const Value row = rt::record({{"name", name}});
    for (std::size_t i = 0; i < tips.size(); ++i)
        row.set(rt::textOf("tip", i), tips[i]);
    return row;
}

Value wizard()
{
    const Value weapons = rt::array(), heads = rt::record();
    for (const auto& kind : equipmentKinds)
        if (kind.extType == 0) weapons.push(rt::array({equipmentId(kind, 0), equipmentId(kind, 1)}));
    constexpr std::pair<const char*, const char*> bodies[] = {
        {"gh2001", "gm1000"}, {"gh2002", "gm1000"}, {"gh2003", "gm1060"}, {"gh2004", "gm1060"},
        {"gh2005", "gm1001"}, {"gh2006", "gm1001"}, {"gh2007", "gm1061"}, {"gh2008", "gm1061"}};
    for (const auto& [head, model] : bodies)
        heads.set(head, rt::record({{"modle", model}}));
    const auto first = [](int extType) {
        const auto& kind = *std::ranges::find(equipmentKinds, extType, &EquipmentKind::extType);
        return rt::array({equipmentId(kind, 0), equipmentId(kind, 1)});
    };
    return rt::record({
        {"title0", "立身"},
        {"title1", "立志"},
        {"title2", "立传"},
        {"wu",
         rt::record({{"nan", looks({0, 1, 3}, {"gh2001", "gh2002"})}, {"nv", looks({0, 2}, {"gh2003", "gh2004"})}})},
        {"wen",
         rt::record({{"nan", looks({2, 4}, {"gh2005", "gh2006"})}, {"nv", looks({2, 4}, {"gh2007", "gh2008"})}})},
        {"wuqi", weapons},
        {"gongnu", rt::array({first(1), first(1)})},
        {"kaijia", rt::array({first(2), first(2)})},
        {"zuoqi", rt::array({first(3)})},
        {"head", heads},
        {"sumPointMin", 2400},
        {"sumPointMax", 2700},
        {"randomNum", 20},
        {"yewang",
         rt::array(
             {ambition("问鼎",
                       {"天下大势，舍我其谁。", "先取近城，再图远地。", "兵贵精，不贵多。", "得一将胜得一城。"}),
              ambition("安民", {"仓廪实，则四境安。", "税轻三分，人多十里。", "守城胜过攻城。", "百姓记得谁修的桥。"}),
              ambition("求贤", {"帐下有人，何愁无地。", "一纸招贤，千里来投。", "用人不疑。", "酒要与知己喝。"})})},
        {"chusheng", rt::array({"寒门", "将门", "书香门第", "商贾之家"})},
        {"diming", rt::array({"河东", "江左", "陇西", "辽东", "蜀中"})},
        {"xingge", rt::array({"沉稳寡言", "豪爽好酒", "机敏多智", "嫉恶如仇"})},
        {"shiji", rt::array({"单骑入营，说降三千", "散尽家财，募得乡勇", "夜渡寒江，火烧连营", "一封书信，退兵十里"})},
        {"chuohao", rt::array({"卧虎", "飞燕", "铁壁", "银枪", "玄机"})},
    });
}

} // namespace

extern const Feature generals;
const Feature generals{.name = "generals",
                       .tables = {{"genCon", &records},
                                  {"genData", &lordsGenerals},
                                  {"basicPub", &settings},
                                  {"consumeCon", &officeCosts},
                                  {"genAddInfo", &bonuses},
                                  {"marryInfo", &wanted},
                                  {"noMarryInfo", &refused},
                                  {"marryOnly", &faithful},
                                  {"createGen", &wizard}}};

} // namespace content
