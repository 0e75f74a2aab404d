// The players: what their VIP levels grant, whom they know, where they meet, and what may not be said.
#include "content/make/Feature.h"
#include "content/make/Packages.h"
#include "content/make/Traditional.h"
#include "runtime/value/Json.h"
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
    {"synTimesAddNum", 76, 10, 1, 2},
    {"liezhuanDayTimes", 74, 3, 1, 3},
    {"bioExtStepNum", 73, 0, 1, 4},
    {"xywtFightTimesAddNum", 72, 0, 1, 3},
    {"skillStudyNum", 70, 1, 1, 7},
    {"sGenTLAddNum", 68, 0, 2},
    {"useLingJianNum", 66, 10, 2, 2},
    {"jpsxBuHuo", 60, 20, 2},
    {"tujianActiveNum", 58, 5, 1, 2},
    {"freeCdNum", 57, 1, 1, 2},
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
    {"sGMoneyZhaoXianNum", 33, 0, 1, 2},
    {"sUMoneyZhaoXianNum", 32, 0, 1, 4},
    {"pvpSeizeDesCityCDTime", 0, 120, -5}, // minutes
    {"kingSubordinate2", 18, 0, 1, 9},
    {"kingSubordinate3", 17, 0, 1, 9},
};
struct Right
{
    const char* key;
    int weight, from; // the first level that has it
};
constexpr Right rights[] = {{"spyMustSucceed", 99, 8},     {"showEnemyPoint", 98, 4},   {"creatGangLim", 97, 0},
                            {"clearMenTimeDisLim", 96, 6}, {"drinkDisLim", 95, 10},     {"makePelletMaxLim", 94, 5},
                            {"makeWineMaxLim", 93, 3},     {"kingSubordinate0", 20, 9}, {"kingSubordinate1", 19, 9}};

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

// Every three levels the token that calls a general is a better one, and so are wine and pills in turn.
Value gifts()
{
    constexpr const char* tokens[]{"prop1023", "prop1081", "prop1082", "prop1083", "prop1084"};
    constexpr const char* wines[]{"prop1008", "prop1009", "prop1010", "prop1011"};
    constexpr const char* pills[]{"prop1012", "prop1013", "prop1014", "prop1015"};
    const Value all = rt::record();
    for (int level = 0; level < vipLevels; ++level) {
        const int token = std::min(level / 3, 4);
        all.set(rt::textOf("vip", level),
                package({money(2000 + 1000 * level * level), item(tokens[token], 1 + level - 3 * token),
                         item((level % 2 ? wines : pills)[std::min(level / 3, 3)], 3 + level),
                         item(level < 8 ? "prop1016" : "prop1018", 1 + level)}));
    }
    return all;
}

// --- Friends

Value settings()
{
    constexpr int day = 24 * 3600;
    const Value freeGifts = rt::array();
    for (int level = 0; level < vipLevels; ++level)
        freeGifts.push(rt::textOf("vip", level));
    const auto list = [](int most, int lasts) { return rt::record({{"numLmt", most}, {"dur", lasts}}); };
    return rt::record(
        {{"vip", rt::record({{"rmbCoef", 10}, {"vipFreeRwd", freeGifts}})},
         {"social", rt::record({{"friend", list(30, 0)}, {"black", list(50, 0)}, {"ask", list(20, 7 * day)}})}});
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
        for (const std::string& form : {std::string(word), inTraditional(std::string(word))})
            byLength[length].set(form, "");
    }
    return rt::record({{"data", rt::array(std::move(byLength))}});
}

// The review build gets no tables from a server, and reads the words from a file.
Files files()
{
    const std::string text = rt::json::write(badWords());
    return {{"cfgs/keywords.cfg", {rt::Bytes(text.begin(), text.end())}}};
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
    {"CityTax", "0", "各城赋税已经备齐，请主公查收。"},
    {"CityTax", "0", "仓门都快关不上了，主公快来。"},
    {"PvpCityTax", "0", "前线城池的赋税到了，迟了只怕便宜别人。"},
    {"DrugWine", "0", "酒香已经出窖，主公再不来，将军们就自己动手了。"},
    {"DrugWine", "1", "丹炉已凉，请主公开炉验丹。"},
    {"DrugWine", "2", "酒香已出窖，丹炉也凉了。"},
    {"LiveTask", "0", "军中有新的差事，只等主公一句话。"},
    {"LiveTask", "0_0", "新的一周，诸将已在帐外候命。"},
    {"LiveTask", "0_1", "掌灯了，今日的军务还有几件未批。"},
    {"LiveTask", "1_0", "日正当中，校场上只差主公一人。"},
    {"LiveTask", "1_1", "夜巡已毕，今日的赏赐还未领呢。"},
    {"LiveTask", "2_0", "午膳备好了，军报也备好了。"},
    {"LiveTask", "2_1", "月上城头，正好清点一日所得。"},
    {"LiveTask", "3_0", "邻国今日没闲着，主公也别闲着。"},
    {"LiveTask", "3_1", "更鼓已响，再迟，今日的差事就作废了。"},
    {"LiveTask", "4_0", "再忙半日便是休沐，主公先把差事了了吧。"},
    {"LiveTask", "4_1", "将士们温好了酒，等主公来论功。"},
    {"LiveTask", "5_0", "今日天气正好，宜出兵。"},
    {"LiveTask", "5_1", "夜还长，主公可愿再下一城？"},
    {"LiveTask", "6_0", "休沐之日，敌人可不休。"},
    {"LiveTask", "6_1", "一周将尽，[oneself]把账册理好了，请主公过目。"},
    {"JpsxRwd", "0", "卦象已成，请主公来收今日的彩头。"},
    {"YearCard_Rwd", "0", "年卡今日的俸禄还未领取。"},
    {"SeasonCard_Rwd", "0", "季卡今日的俸禄还未领取。"},
    {"MonthCard_Rwd", "0", "月卡今日的俸禄还未领取。"},
    {"DianMao_Rwd", "0", "[planName]今日还未点卯，过了子时再补，便要花元宝了。"},
    {"DianMao_Rwd", "1", "[planName]已经期满，请主公来领犒赏。"},
    {"Gang_Deactive", "0", "帮主已有[num]日未曾露面，帮中人心浮动。"},
    {"XiuXing", "0", "修行期满，[oneself]特来复命。"},
    {"GenTask", "0", "差事在身"}, // one group for each of a general's four tasks
    {"GenTask", "1", "差事在身"},
    {"GenTask", "2", "差事在身"},
    {"GenTask", "3", "差事在身"},
    {"GenTaskCom", "0", "差事已了"},
    {"GenTaskCom", "1", "差事已了"},
    {"GenTaskCom", "2", "差事已了"},
    {"GenTaskCom", "3", "差事已了"},
    {"GenDetail", "Executing", "[oneself]正在[taskName]，事了便回，请主公宽心。"},
    {"GenDetail", "Executing", "[taskName]一事急不得，容[oneself]再用些时辰。"},
    {"GenDetail", "Complete", "[taskName]已毕，[oneself]特来复命。"},
    {"GenDetail", "Complete", "幸不辱命！此番[taskName]，还带回些东西。"},
    {"genMoveCom", "0", "[oneself]已到[targetCity]。"},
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
                                {"talkText", &talk}},
                     .files = &files};

} // namespace content
