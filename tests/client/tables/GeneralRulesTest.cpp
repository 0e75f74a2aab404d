// Levels, skills, attributes, pieces, offices and assistants of generals, and the king whom players make.
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "tests/client/tables/Given.h"
#include "utils/SystemTime.h"

using namespace game;

using GeneralRules = GivenTables;

TEST_F(GeneralRules, ExperienceMakesLevelsUpToTheServersCap)
{
    const auto& levels = ConGenLvBase::instance();
    EXPECT_EQ(levels.getGenLvFromExp(500) + levels.getGenTotalExp(3), 0) << "without a table";
    // The array holds the total experience at which each level begins, from level 0. The window
    // extTopLv2 raises the cap by two levels while it lasts, and extLvsPerTimes raises it by three
    // for each time.
    given("basicPub", R"({"general":{"genTotalExpArr":[0,100,300,600],"mh":{"extLvsPerTimes":3},
        "genLv":{"extTopLv2":{"startTimeStamp":1500001000,"endTimeStamp":1500002000}}}})");
    // The level is the last one whose total has been reached: 299 is still 1, 300 is 2. Negative
    // experience stays at 0, and anything past 600 at the last level, 3.
    for (const auto& [exp, level] : {std::pair(-5, 0), {0, 0}, {100, 1}, {299, 1}, {300, 2}, {600, 3}, {10000, 3}})
        EXPECT_EQ(levels.getGenLvFromExp(exp), level) << exp;
    // The last level has no next one, so the experience still to be gained is 0. A level's upper
    // limit is one less than the next total: 300 - 1 = 299.
    EXPECT_EQ(levels.getGenTotalExp(-1) + levels.getGenToNextLvMaxExp(3), 0);
    EXPECT_EQ(levels.getGenLvTopLmtExp(1), 299);

    const auto topAt = [&](int second) {
        // The clock takes milliseconds. The factor is a double because the product would overflow
        // an int.
        SystemTime::setTimestamp(second * 1000.0);
        return levels.getGenTopLv();
    };
    // Both ends of the window belong to it: 19 becomes 21 from its first second to its last, and
    // one second later it is 19 again.
    EXPECT_EQ(topAt(1'500'000'999), 19);
    EXPECT_EQ(topAt(1'500'001'000), 21);
    EXPECT_EQ(topAt(1'500'002'000), 21);
    EXPECT_EQ(topAt(1'500'002'001), 19);
    // The clock still stands after the window, so this is 19 + 2 * 3 without the two extra levels.
    EXPECT_EQ(levels.getGenTopLv(2), 25);
}

TEST_F(GeneralRules, SkillsAndAttributes)
{
    given("fightSkill", R"({"ver":1,"finished":1,"s2":{"name":"火攻","element":2,"dot":3},"s1":{"element":0}})");
    const auto& skills = ConGenSkillBase::instance();
    // The ids come in the order of the table, not sorted, and without ver and finished. The raw
    // table still counts these two, hence its size of 4.
    EXPECT_EQ(skills.getTotalSkillIdList(), (std::vector<rt::Key>{"s2", "s1"}));
    EXPECT_EQ(skills.getSkillMaxNum(), 2);
    EXPECT_EQ(skills.getTotalSkillCfg().size(), 4) << "whoever walks the table meets its own rows only";
    // Three answers have to be told apart: the element itself, -1 for a skill whose element is 0,
    // and 0 for a skill that does not exist.
    EXPECT_EQ(skills.getSkillElement("s2"), 2);
    EXPECT_EQ(skills.getSkillElement("s1"), -1);
    EXPECT_EQ(skills.getSkillElement("none"), 0);
    EXPECT_FALSE(skills.isSkillIdLegal("ver"));

    auto& attributes = ConGenStatusBase::instance();
    attributes.init();
    // Having found nothing is not final: the names appear once the table is there, without a
    // second init().
    EXPECT_EQ(attributes.getStatusName("cmd") + attributes.getLmtKey("cmd"), "");
    given("basicPub", R"({"general":{"status":{"cmd":{"name":"统帅","name_s":""},
        "hp":{"name":"体力","name_s":"体","bnsName":"b","lmtKey":"l","initVal":100}}}})");
    given("language", R"({"genStatus_bnsScaleExt":"加成"})");
    ConLanguageBase::instance().init();
    // The 1 asks for the short name. For cmd it is empty, so the full name stands in.
    EXPECT_EQ(attributes.getStatusName("cmd", 1) + attributes.getStatusName("hp", 1), "统帅体");
    // Keys that a row leaves out are made from the attribute's own, cmdLmt and cmdExtLmt; a
    // written lmtKey, as for hp, wins. The bonus names below work alike, with the ending from the
    // language table.
    EXPECT_EQ(attributes.getLmtKey("cmd") + attributes.getExtLmtKey("cmd") + attributes.getLmtKey("hp"),
              "cmdLmtcmdExtLmtl");
    EXPECT_EQ(attributes.getStatusBnsName("cmd") + attributes.getStatusBnsName("hp"), "统帅加成b");
    EXPECT_EQ(attributes.getStatusInitVal("hp"), 100);
    given("basicPub", "{}");
    // The rows once read outlive the table they came from; dispose() lets them go.
    EXPECT_TRUE(attributes.isStatusKeyLegal("hp")) << "until it stops";
    attributes.dispose();
    EXPECT_FALSE(attributes.isStatusKeyLegal("hp"));
    EXPECT_EQ(ConGenStatusBase::STATUS_KEY_LIST.back(), "agi");
    EXPECT_EQ(ConGenStatusBase::FST_KEY_LIST.front(), "str");
}

TEST_F(GeneralRules, PillsGrowDearerWithHisTroops)
{
    // The stage changes at the border itself: 599 is still 0, while 600 is 1 and 1200 is 2. It
    // does not grow without end, as 100,000 troops give no more than 5.
    for (const auto& [troops, stage] : {std::pair{0, 0}, {599, 0}, {600, 1}, {601, 1}, {1200, 2}, {100'000, 5}})
        EXPECT_EQ(rules::pillStageOf(clientTables(), troops), stage) << troops;
}

TEST_F(GeneralRules, PiecesAndOffices)
{
    given("genCon", R"({"ver":1,"g1":{"quality":1,"iconId":"gh1"}})");
    // cmpQltCostPieceNumArr is read by quality, so g1 with quality 1 costs 10 pieces.
    // govNameCfgArr is nested three deep.
    given("basicPub", R"({"genPiece":{"cmpQltCostPieceNumArr":[0,10]}, "govLvTotalSrvPtArr":[0,50,200],
        "govNameCfgArr":[[["士"],["尉","校尉"]],[["吏"]]], "setGovPstLvCostArr":["gov0"]})");
    ConGenBase::instance().init();
    const auto& pieces = ConGenPieceBase::instance();
    EXPECT_EQ(text(pieces.getCmpGenPieceCost("g1")), "[]") << "generals are known from the first refresh on";
    refresh();
    EXPECT_EQ(text(pieces.getCmpGenPieceCost("g1")), R"([{"type":300,"id":"g1","num":10}])");
    // The second argument is a number of generals, which multiplies the price: 3 * 10.
    EXPECT_EQ(text(pieces.getCmpGenPieceCost("g1", 3)), R"([{"type":300,"id":"g1","num":30}])");
    EXPECT_EQ(pieces.getCmpOwnGenPveCityLmt(), 20);
    EXPECT_EQ(ConGenBase::instance().getGenIconUrl("g1"), "textures/genIcon/gh1.atf");
    // The general's own record goes before the table: 4 counts, not the 1 of genCon.
    EXPECT_EQ(ConGenBase::instance().getGenQuality("g1", rt::record({{"quality", 4}})), 4);
    // g9999 is legal without a row in genCon; g2, which has none either, is not.
    EXPECT_TRUE(ConGenBase::instance().isGenLegal("g9999") && !ConGenBase::instance().isGenLegal("g2"));

    const auto& offices = ConGenGovPstBase::instance();
    // As with experience, the level is the last one whose total has been reached, with 0 below the
    // first and the last level above the end.
    for (const auto& [points, level] : {std::pair(-1, 0), {49, 0}, {50, 1}, {200, 2}, {900, 2}})
        EXPECT_EQ(offices.getGovPstLvFromSrvPt(points), level) << points;
    // Level and extra index share one number, level * 1000 + index, and the two getters below take
    // 3002 apart into 3 and 2.
    EXPECT_EQ(offices.getGovPstVal(3, 2), 3002);
    EXPECT_EQ(offices.getGovPstLv(3002) * 10 + offices.getGovPstExtIndex(3002), 32);
    // Each of the three indexes is held to the end of its own list: 9, 9, 9 ends at 吏, the last
    // entry of the last group.
    EXPECT_EQ(offices.getGovPstName(0, 1, 1) + offices.getGovPstName(9, 9, 9), "校尉吏");
    EXPECT_TRUE(offices.isGovPstLvLegal(2) && !offices.isGovPstLvLegal(3) && !offices.isGovPstLvLegal(-1));
    EXPECT_EQ(offices.getSetGovPstLvCostKey(5), "gov0");
    EXPECT_EQ(offices.getHpLmtFromGovLv(5), 0) << "an empty list";
}

TEST_F(GeneralRules, WhoMayServeWhom)
{
    const auto& rules = ConGenAsstBase::instance();
    given("vipInfo", R"({"kingSubordinate0":{"data":[0,1]}})");
    given("marryInfo", R"({"lord":{"wifeId":["wife","shy"],"qieId":["maid"]}})");
    given("noMarryInfo", R"({"shy":{"noMarryArr":["lord"]}})");
    given("marryOnly", R"({"true":{"wifeId":["other"]}})");
    // The quality and sex of a general as his own record holds them; sex 1 is what the marriage
    // types 10 and 11 ask of the assistant.
    const auto of = [](int quality, int sex = 0) { return rt::record({{"quality", quality}, {"sex", sex}}); };
    struct Case
    {
        const char *chief, *asst;
        int type, chiefQuality, asstQuality, asstSex, vip, result;
    };
    // Each refusal has its own number. A chief below quality 3 gives -1. An assistant must rank
    // below his chief, for type 3 by two steps, else -4; for g9999 the VIP list kingSubordinate0
    // lifts this at level 1. Types 10 and 11 do not compare quality. They refuse the wrong sex
    // (-5), whoever is missing from wifeId (-6) or qieId (-8), a pair in noMarryArr although
    // listed as wife (-7), and an assistant whom marryOnly keeps for another (-11).
    for (const auto& [chief, asst, type, chiefQuality, asstQuality, asstSex, vip, result] : {
             Case{"a", "b", 0, 2, 0, 0, 0, -1},
             {"a", "b", 0, 3, 3, 0, 0, -4},
             {"a", "b", 0, 3, 2, 0, 0, 0},
             {"a", "b", 3, 3, 2, 0, 0, -4},
             {"a", "b", 3, 3, 1, 0, 0, 0},
             {"g9999", "b", 0, 3, 3, 0, 0, -4},
             {"g9999", "b", 0, 3, 3, 0, 1, 0},
             {"lord", "wife", 10, 0, 4, 0, 0, -5},
             {"lord", "wife", 10, 0, 4, 1, 0, 0},
             {"lord", "any", 10, 0, 4, 1, 0, -6},
             {"lord", "shy", 10, 0, 4, 1, 0, -7},
             {"lord", "any", 11, 0, 4, 1, 0, -8},
             {"x", "true", 10, 0, 0, 1, 0, -11},
             {"x", "true", 11, 0, 0, 1, 0, 0},
             {"other", "true", 10, 0, 0, 1, 0, 0},
         })
        EXPECT_EQ(rules.canInstallGenAsst(chief, asst, type, of(chiefQuality), of(asstQuality, asstSex), vip), result)
            << chief << " " << asst << " " << type << " " << chiefQuality << asstQuality;
    given("marryOnly", R"({"true":{"qieId":["other"]}})");
    EXPECT_EQ(rules.canInstallGenAsst("x", "true", 11, of(0), of(0, 1)), 12);

    given("basicPub", R"({"general":{"asst":{"asst0":{"name":"副将","name_s":"","cheifStAdd":{"cmd":{"scale":0.2}},
        "cheifStAdd1":{"cmd":{"scale":0.5}}}}}})");
    // The last argument selects between the two blocks, and the sum shows that both are reached:
    // 0.2 + 0.5. An attribute or a type without a block adds 0.
    EXPECT_EQ(rules.getCheifStAddScale(0, "cmd", 1) + rules.getCheifStAddScale(0, "cmd", 2), 0.7);
    EXPECT_EQ(rules.getCheifStAddScale(0, "frc") + rules.getCheifStAddScale(1, "cmd"), 0);
    // An empty short name gives way to the full one, and a type without a row has no name.
    EXPECT_EQ(rules.getGenAsstName(0, 1) + rules.getGenAsstName(1), "副将");
    EXPECT_TRUE(rules.isAsstTypeLegal(11) && !rules.isAsstTypeLegal(4) && !rules.isAsstTypeLegal(12));
    EXPECT_EQ(rules.getGenAsstKey(10) + rules.getGenAsstKey(12), "asst10");
}

TEST_F(GeneralRules, PlayersMakeAKing)
{
    const auto& wizard = ConCreateGen::instance();
    // Each list of words has a single entry, so the random text further down has one possible
    // outcome.
    given("createGen", R"({"tipPoint":0,"wu":{"nv":{"head":["h1"]}},"head":{"h1":{"modle":"m","bigTexture":"t"}},
        "chusheng":["a"],"diming":["b"],"xingge":["c"],"shiji":["d"],"chuohao":["e"]})");
    given("language", R"({"createGen_detail":"[chuohao][diming][chusheng][xingge][shiji][diming]"})");
    ConLanguageBase::instance().init();
    // A tipPoint of 0 counts as not set and gives the built-in 2610.
    EXPECT_EQ(wizard.tipPoint(), 2610);
    // The first argument 1 leads to nv and the second 0 to wu; a combination without a row gives
    // null.
    EXPECT_EQ(text(wizard.getHeadArr(1, 0)) + text(wizard.getHeadArr(0, 0)) + text(wizard.getHeadArr(0, 5)),
              R"(["h1"]nullnull)");
    EXPECT_EQ(wizard.getBigTextureUrl("h1") + wizard.getNormalMapUrl("h1"), "fight/texture/t.atf");
    // Each placeholder is replaced once, at its first place, so the second [diming] stays as it
    // is.
    EXPECT_EQ(wizard.getRandomInfo(), "ebacd[diming]");
    given("createGen", R"({"tipPoint":5})");
    EXPECT_EQ(wizard.tipPoint(), 2610) << "the first table counts to the end";
}
