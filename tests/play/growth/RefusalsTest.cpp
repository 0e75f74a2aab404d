// What the server refuses of a general's growth, and what a leader's star does in a fight.
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "sections/createcustgeneral/data/SkillChangeManager.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "tests/play/data/InGame.h"
#include "tests/play/growth/Ways.h"

namespace {

using namespace game;
using rt::Value;

struct GrowthRefusals : InGame
{
    GrowthRefusals() { prepare(ways::wealthy); }

    void prepare(const std::string& lines) // of control
    {
        for (const std::string& line : rt::split(lines, "\n"))
            if (!line.empty()) control(line.substr(line.find('{')));
    }

    struct Case
    {
        std::string ask, why = ""; // no reason: it is done
    };
    void expect(int command, const std::vector<Case>& cases)
    {
        for (const auto& [ask, why] : cases) {
            const int before = log("refusal").size();
            NetworkBasic::putCommand(UserData::pveKey(), command,
                                     rt::json::parse(rt::replaceAll(ask, "@", UserData::uid())));
            sync();
            const std::string said = rt::json::write(log("refusal").slice(before));
            EXPECT_TRUE(why.empty() ? said == "[]" : said.find(why) != said.npos) << ask << " " << said;
        }
    }
    static std::string about(const char* genKey, std::string_view more)
    {
        return rt::textOf(R"({"genArea":"qmPve@","genKey":")", genKey, "\",", more, "}");
    }
    static Value generals() { return UGenList::instance().getOwnerObj(UserData::pveKey(), "uR" + UserData::uid()); }
};

} // namespace

TEST_F(GrowthRefusals, RecruitingKeepsToVipLevelPurseAndPlaces)
{
    expect(30, {{R"({"act":1})", "refusal_vip"}, {R"({"act":5})", "no choice"}, {R"({"act":2})"}});
    control(
        rt::textOf(R"({"give":{"uid":"@","rewards":[{"type":301,"id":"g1004","num":)", 30 - generals().size(), "}]}}"));
    expect(30, {{R"({"act":0})", "rosterFull"}});
    EXPECT_EQ(generals().size(), 30);
}

TEST_F(GrowthRefusals, OnlyAKingWhomTheWizardCanMakeIsAccepted)
{
    const auto request = [](const std::function<void(const Value&)>& cheat) {
        CreateGenData data;
        data.skillList = SkillChangeManager::instance().createSkillList(0);
        data.skillDtList = SkillChangeManager::instance().createSkillDtList(data.skillList);
        const Value ask = rt::record(
            {{"general", data.genObj()}, {"yeWang", 0}, {"equip", rt::record()}, {"xiaoYan", 2200}, {"extNum", 0}});
        cheat(ask);
        return rt::json::write(ask);
    };
    expect(207,
           {{request([](const Value& ask) { ask["general"]["cfg"].set("iconId", "gh2003"); }), "looks"},
            {request([](const Value& ask) { ask["general"]["cfg"].set("frcLmt", 999); }), "points"},
            {request([](const Value& ask) { ask["general"].set("frc", 500); }), "points"},
            {request([](const Value& ask) { ask.set("xiaoYan", 2201); }), "points"},
            {request([](const Value& ask) { ask["general"]["skillList"][3].set(1, "sk12010"); }), "skills"}, // of women
            {request([](const Value& ask) {
                 ask["general"]["skillDtList"][ask["general"]["skillList"][0][0]].set("lv", 12);
             }),
             "skills"},
            {request([](const Value& ask) { ask["general"]["cfg"].set("w0TypeList", rt::array({4})); }), "weapons"},
            {request([](const Value& ask) { ask["equip"].ensure("mainWpn").set("id", "prop20215"); }), "piece"},
            {request([](const Value& ask) {
                ask["general"].set("grade", 9);
                ask["general"]["cfg"].set("kingSign", 1);
                ask["general"]["cfg"].set("intro", "<#ff0000>");
            })},
            {request([](const Value&) {}), "he has a king"}});
    const Value king = generals()["k1"];
    EXPECT_TRUE(king["grade"] == 0 && king["cfg"]["kingSign"].isUndefined() && king["cfg"]["intro"] == "＜#ff0000>");
}

TEST_F(GrowthRefusals, StarsGoStepByStepAndChangeTheSeatsOfTheirTeam)
{
    prepare(ways::veteran("g1280") + ways::veteran("g1010"));
    const auto member = [](int seat) { return rules::roleOfGeneral(clientTables(), generals(), "r5", 0, "r4", seat); };
    const Value unlit = member(2);
    expect(95, {{about("r1", R"("act":0)"), "no star"},
                {about("r4", R"("act":2)"), "not lit"},
                {about("r4", R"("act":1)"), "not begun"},
                {about("r4", R"("act":0)")},
                {about("r5", R"("act":0)"), "otherStar"},
                {about("r4", R"("act":1)"), "not over"}});
    moveClock("+1h");
    expect(95, {{about("r4", R"("act":1)")},
                {about("r4", R"("act":0)"), "it is lit"},
                {about("r4", R"("act":3)"), "too low"}});
    EXPECT_GT(member(2)["str"].number(), unlit["str"].number());
    EXPECT_LT(member(2)["adf"].number(), unlit["adf"].number());
    EXPECT_EQ(member(1)["adf"], unlit["adf"]);

    const Value first = member(2);
    expect(95, std::vector<Case>(7, {about("r4", R"("act":2)")}));
    expect(95, {{about("r4", R"("act":3)")}});
    moveClock("+1d");
    expect(95, {{about("r4", R"("act":4)")}, {about("r4", R"("act":3)"), "it is cleared"}});
    EXPECT_GT(member(2)["str"].number(), first["str"].number());
    EXPECT_EQ(member(2)["adf"], unlit["adf"]);
}

TEST_F(GrowthRefusals, ATransformationKeepsItsOfferAndAllItsRules)
{
    while (KuangHuaMoHuaManager::instance().getCurShiQi() != 1)
        moveClock("+1d");
    const auto offer = [] { return mainBlock()["khmoData"]["kuanghuaGenIdList"].join(" "); };
    expect(132, {{R"({"type":0,"kmType":1})"}});
    const std::string first = offer();
    expect(132, {{R"({"type":1,"kmType":1})"}});
    const std::string offered = offer(), id = offered.substr(0, 5);
    for (const std::string& other : rt::split(offered, " "))
        EXPECT_EQ(first.find(other), first.npos) << "he has paid for others";
    expect(132, std::vector<Case>(4, {R"({"type":0,"kmType":1})"}));
    EXPECT_EQ(offer(), offered);

    prepare(ways::veteran(id) + ways::veteran(id) + ways::veteran(id, R"({"frc":1})") +
            ways::veteran(id, R"({"exp":0})") + ways::berserkers());
    const rt::Key weapon =
        UPropList::instance().getPropKeyFromId(keyOf(KuangHuaMoHuaManager::instance().getPropIdWithGid(id, 1)[0]));
    const auto merge = [](const char* main, const char* material, const rt::Key& item) {
        return rt::textOf(R"({"type":2,"kmType":1,"genZhuKey":")", main, R"(","genHeKey":")", material,
                          R"(","propKey":")", item, "\"}");
    };
    const std::string complete = R"({"type":4,"kmType":1})", raise = R"({"type":5,"kmType":1,"genKey":"r4"})";
    expect(132, {{merge("r1", "r5", weapon), "chooseAnew"},
                 {merge("r4", "r4", weapon), "twoOfHim"},
                 {merge("r6", "r5", weapon), "ZhuErr4"},
                 {merge("r4", "r6", weapon), "HeErr2"},
                 {merge("r4", "r7", weapon), "HeErr3"},
                 {merge("r4", "r5", "p0"), "otherItem"},
                 {complete, "no transformation"},
                 {raise, "no such skill"},
                 {merge("r4", "r5", weapon)},
                 {complete, "stillChanging"}});
    moveClock("+2h");
    control(R"({"give":{"uid":"@","rewards":[{"type":3,"id":"prop1018","num":1}]}})");
    expect(132, {{complete}, {complete, "no transformation"}, {raise}});
    const Value passive = rules::roleOfGeneral(clientTables(), generals(), "r4", 0)["skillListB"];
    EXPECT_EQ(passive[passive.size() - 1]["id"], KuangHuaMoHuaManager::instance().getskillIdWithGid(id).text());
    EXPECT_EQ(passive[passive.size() - 1]["level"], 2);
}

TEST_F(GrowthRefusals, TheAcademyTakesEachWomanOnceAndASecondLessonReplacesTheFirst)
{
    const Value born = clientTables().general("g1014")["skillLmtList"], lists = rt::deepCopy(born);
    const Value record = rt::json::parse(R"({"learnSkillId":"sk14001","skillDtList":
        {"sk14001":{"lv":1},"sk11000":{"lv":1,"asstType":10,"instead":"sk14001"}}})");
    record["skillDtList"]["sk14001"].set("instead", born[0][0]);
    record.set("skillList", lists);
    lists[0].set(0, "sk11000"); // lent, and covers her first lesson
    lists[1].set(0, "");        // as an older program has left it
    prepare(ways::veteran("g1014", rt::json::write(record)));
    const std::string start = about("r4", R"("act":0,"localIndex":0,"skillType":0)"),
                      end = about("r4", R"("act":1,"localIndex":0)"),
                      second = about("r4", R"("act":0,"localIndex":1,"skillType":1)");
    expect(128, {{about("r1", R"("act":0,"localIndex":0)"), "only women"},
                 {second, "locked"},
                 {start},
                 {start, "taken"},
                 {end, "not over"}});
    control(R"({"give":{"uid":"@","rewards":[{"type":9,"id":"vipIntegral","num":2000}]}})");
    expect(128, {{second, "studiesAlready"}});
    moveClock("+4h");
    expect(128, {{end}, {about("r4", R"("act":0,"localIndex":0,"skillType":1)")}});
    const Value first = generals()["r4"]["learnSkillId"];
    EXPECT_EQ(clientTables().table("fightSkill")[first]["effectType"], 1) << "she is a scholar";
    moveClock("+4h");
    expect(128, {{end}});
    const auto she = UGenList::instance().getMyGeneral("Test", "r4");
    EXPECT_FALSE(she->genSkillList().hasSkill(keyOf(first)));
    EXPECT_FALSE(generals()["r4"]["skillDtList"].has(keyOf(first)));
    EXPECT_TRUE(she->genSkillList().hasSkill(keyOf(she->genObj()["learnSkillId"])));
    for (int list = 0; list < born.size(); ++list) {
        for (int slot = 0; slot < born[list].size(); ++slot) {
            const Value there = she->skillList()[list][slot];
            EXPECT_EQ(she->skillDtList()[there]["instead"].orElse(there), born[list][slot]) << "hers is there or waits";
        }
    }
    expect(33, {{R"({"gid":"r4"})"}});
    EXPECT_FALSE(generals()["r4"].has("learnSkillId")) << "the redraw took it, and she has none to forget";

    // Another one wakes the last of her own skills before the end.
    prepare(ways::veteran("g1102"));
    control(R"({"give":{"uid":"@","rewards":[{"type":3,"id":"prop1018","num":9}]}})");
    bool isTold = false;
    StreamManager::instance().addEventListener("gcArea", rt::handler(client.get(), [&](rt::Event& push) {
                                                   const std::string line = push.data["value"][0]["msg"].text();
                                                   isTold |= line.find("没有空位") != line.npos;
                                               }));
    expect(128, {{about("r5", R"("act":0,"localIndex":1,"skillType":1)")}});
    for (int skill = 0; skill < 11; ++skill)
        expect(32, {{R"({"gid":"r5"})"}});
    moveClock("+4h");
    expect(128, {{about("r5", R"("act":1,"localIndex":1)")}});
    EXPECT_TRUE(isTold);
    EXPECT_FALSE(generals()["r5"].has("learnSkillId"));

    // Whoever leaves gives her place back.
    expect(128, {{start}});
    expect(14, {{R"({"area":"qmPve@","gids":["r4"]})"}});
    moveClock("+1m");
    EXPECT_EQ(mainBlock()["femaleSkillLearn"].size(), 0);
}

TEST_F(GrowthRefusals, BattlesAndEntriesTakeTheRightGenerals)
{
    const auto entering = [](const char* batId, const char* gids, int type = 0) {
        return rt::textOf(R"({"bioId":"g1001","batId":")", batId, R"(","areas":["qmPve@","qmPve@","qmPve@"],"gids":)",
                          gids, R"(,"type":)", type, "}");
    };
    int failures = 0;
    Notice::addEventListener("Test", "ENTER_BATTLE_FAIL", rt::handler(client.get(), [&] { ++failures; }));
    const auto all = R"(["r3","r1","r2"])";
    expect(119, {{entering("bat1032_1", all), "no such battle"},
                 {entering("bat1001_1", R"(["r1","r2","r2"])"), "not its generals"},
                 {entering("bat1001_1", all, 1), "no battle for his king"},
                 {entering("bat1001_1", all)}});
    EXPECT_EQ(failures, 3);

    prepare(ways::veteran("g1115") + ways::veteran("g1080", R"({"grade":4})"));
    expect(202, {{R"({"genId":"g1115"})", "far enough"},
                 {R"({"genId":"g9999"})", "no entry"},
                 {R"({"genId":"g1080"})"},
                 {R"({"genId":"g1080"})", "it is lit"}});
}
