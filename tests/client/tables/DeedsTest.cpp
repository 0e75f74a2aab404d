// What there is to do: missions, guide missions, activities, stories, and the fights that they lead to.
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConDrugBase.h"
#include "basic/usrdtsystem/gcondt/ConElementBase.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/gcondt/ConFtAttr.h"
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConStoryBase.h"
#include "tests/client/tables/Given.h"

using namespace game;
using rt::Value;

using Deeds = GivenTables;

TEST_F(Deeds, Missions)
{
    const auto& missions = ConMissionBase::instance();
    // No table has been given yet, so these are the built-in keys, joined to be compared at once.
    EXPECT_EQ(missions.getMissAtvDefCityKey() + missions.getGuideMissCityKey() +
                  missions.getMissAtvNeedNotStartCityKey(),
              "cC9_9cC99_99cC100_100");
    // The three rows differ in what they leave out: m1 has no moveData, m3 no finishType. The
    // field ver sits among the missions without being one.
    given("storyConfigMerge", R"({"ver":3,"m1":{"city":"cC1_1","finishType":0,"genIcon":"@textures/a.atf"},
        "m2":{"city":"cC99_99","finishType":1,"moveData":[5,1]},"m3":{"city":"home"}})");
    EXPECT_EQ(text(missions.getMissionMoveData("m1")) + text(missions.getMissionMoveData("m2")), "[300,10][5,1]");
    EXPECT_TRUE(missions.isMissFinishOnlyOnce("m1") && !missions.isMissFinishOnceEveryDay("m1"));
    // A missing finishType is not read as 0; otherwise m3 would count as finished once, like m1.
    EXPECT_FALSE(missions.isMissFinishOnlyOnce("m3") || missions.isMissFinishRedPointType("m3"));
    // The leading @ is taken off the path, and m2, which has no icon, adds an empty text.
    EXPECT_EQ(missions.getMissionGenIconUrl("m1") + missions.getMissionGenIconUrl("m2"), "textures/a.atf");
    EXPECT_TRUE(missions.getMissRwd("m1").isNull() && !missions.isMissIdLegal("ver"));
    given("basicPub", R"({"mission":{"needNotStartMissCityKey":"home","rfPveMissModKeys":{"worldMap":1}}})");
    // The key from basicPub replaces the built-in cC100_100 without a refresh, so m3 in the city
    // home now qualifies.
    EXPECT_TRUE(missions.isMissNeedNotStart("m3") && !missions.isMissNeedNotStart("m1"));
    EXPECT_TRUE(missions.isModKeyRfPveMissList("worldMap") && !missions.isModKeyRfPveMissList("shop"));
    // The first pair names the type, so that the braces after it can be deduced. Valid numbers run
    // from 0 to 10 and must be written plainly: a leading zero or a missing number is refused.
    for (const auto& [key, isTerm] : {std::pair("start_0", true),
                                      {"start_10", true},
                                      {"start_11", false},
                                      {"start_", false},
                                      {"start_01", false},
                                      {"show_0", false}})
        EXPECT_EQ(missions.isStartTermKey(key), isTerm) << key;
    // Keys made by finishTerms() must be recognised by isFinishTermKey(), so a change to the form
    // of one needs the other.
    EXPECT_TRUE(missions.isFinishTermKey(ConMissionBase::finishTerms(10).text()));

    given("missStoryId", R"({"m1":{"type":1,"showName":"a","reward":1},"m2":{},"m3":{"reward":0}})");
    const auto& guide = ConGuideMiss::instance();
    // A small reward is assumed unless the row denies it: m2 says nothing and has one, m3 says 0
    // and has none.
    EXPECT_TRUE(guide.isSmallRwdExist("m1") && guide.isSmallRwdExist("m2") && !guide.isSmallRwdExist("m3"));
    EXPECT_EQ(guide.getGuideMissType("m1") + guide.getGuideMissType("none"), 1);
    EXPECT_EQ(guide.getGuideMissShowName("m1") + guide.getGuideMissShowName("none"), "a");
}

TEST_F(Deeds, ActivitiesRewardInTiers)
{
    auto& activities = ConAtvPubBase::instance();
    given("atvRwd", R"({"k":[{"num":3,"rwdId":["a"]},{"num":7,"rwdId":["b"]},
        {"num":10,"rwdId":["c","d","e"],"rwdIdReal":["x","y"]}],"none":[{"num":1,"rwdId":[]}]})");
    // init() must come after the table is given, because the tiers are kept from then on: emptying
    // the table below, even with a refresh that names it, changes nothing.
    activities.init();
    // A value looks for the first tier whose num is above it, so 3 has already left the tier of 3
    // and aims at 7. Past the last tier the reward stays c, but there is no further level, hence
    // -1.
    for (const auto& [value, id, level] : {std::tuple(0, "a", 3), {3, "b", 7}, {9, "c", 10}, {12, "c", -1}}) {
        EXPECT_EQ(activities.getAtvRwdId("k", value, 0), id) << value;
        EXPECT_EQ(activities.getAtvRwdLevel("k", value), level) << value;
    }
    // An index past the end takes the last reward of the tier.
    EXPECT_EQ(activities.getAtvRwdId("k", 9, 5), "e");
    // The real id y stands second in rwdIdReal, so the second entry of rwdId is shown for it.
    EXPECT_EQ(activities.getPreViewIdFromRealRwdId("k", 9, "y"), "d");
    // Without an index, or with a real id that is not listed, the pick is not fixed, so each entry
    // of the tier is accepted.
    for (const auto& id : {activities.getAtvRwdId("k", 9), activities.getPreViewIdFromRealRwdId("k", 9, "z")})
        EXPECT_TRUE(id == "c" || id == "d" || id == "e") << id;
    EXPECT_EQ(activities.getAtvRwdId("gone", 1) + activities.getAtvRwdId("none", 0), "");
    EXPECT_EQ(activities.getAtvRwdLevel("gone", 1), -1);
    given("atvRwd", "{}");
    refresh({"atvRwd"});
    EXPECT_EQ(activities.getAtvRwdId("k", 0), "a") << "as at the start";

    given("basicPub", R"({"atvList":{"shop":{"a":9999,"b":10000,"c":25000,"d":300000000},"off":0}})");
    given("language", R"({"num_yiWenZi":"亿","coffBa_liangci":"万"})");
    ConLanguageBase::instance().init();
    std::string shown;
    for (const char* key : {"a", "b", "c", "d"})
        shown += activities.getAtvConfigByKeyNum("shop", key) + " ";
    // Numbers are shortened only above 10000, and the rest is cut, not rounded: 25000 becomes 2万.
    // The units come from the language table, which is why it is initialised first.
    EXPECT_EQ(shown, "9999 10000 2万 3亿 ");
    // A known activity without the key gives null, an unknown activity an empty text; callers have
    // to expect both.
    EXPECT_TRUE(activities.getAtvConfigByKey("shop", "e").isNull());
    EXPECT_EQ(activities.getAtvConfigByKey("gone", "e"), "");
    EXPECT_EQ(activities.getAtvAllConfigByKey("off"), "");
}

TEST_F(Deeds, StoriesAndFightersComeInPartsAndFollowThem)
{
    // mergeConfig says which tables make up a merged one: storyListMerge is built from one,
    // roleAttribute from fighters.
    given("allcfginfo", R"({"mergeConfig":{"cfgType":0},"one":{"cfgType":0},"fighters":{"cfgType":0}})");
    given("mergeConfig",
          R"({"ver":1,"storyListMerge":{"mergeList":["one"]},"roleAttribute":{"mergeList":["fighters"]}})");
    given("one", R"({"ver":1,"st1":{"s0":{"sText":"a"}}})");
    given("fighters", R"({"ver":1,"f1":{"cmd":101,"str":80,"hp":1000,"maxHp":1000}})");
    ConStoryBase::instance().init();
    ConFtAttr::instance().init();
    // init() alone builds nothing; the merged tables are filled by the first refresh.
    EXPECT_TRUE(BINstoryListMerge::getStoryListObj("st1").isNull());
    EXPECT_EQ(ConFtAttr::instance().createOneObj("f1", 1, 1).size(), 0);
    refresh();
    const Value steps = BINstoryListMerge::getStoryListObj("st1");
    EXPECT_EQ(text(steps), R"({"s0":{"sText":"a"}})");
    // The first factor scales cmd, 101 * 1.5 = 151.5 cut to 151, and leaves str at 80. The second
    // doubles hp and maxHp.
    const Value fighter = ConFtAttr::instance().createOneObj("f1", 1.5, 2);
    EXPECT_EQ(text(rt::array({fighter["cmd"], fighter["str"], fighter["hp"], fighter["maxHp"]})), "[151,80,2000,2000]");
    EXPECT_FALSE(fighter.has("mainWpnPropId"));
    // A null hp becomes the number 0, while the unknown field x passes through as null.
    EXPECT_EQ(
        text(ConFtAttr::instance().createOneObjFromObjCfg(rt::json::parse(R"({"iq":-1,"hp":null,"x":null})"), 1.5, 1)),
        R"({"iq":-1,"hp":0,"x":null})");

    Configures::dltConfigure("storyListMerge", "Test"); // and with it its part
    given("one", R"({"ver":2,"st2":{}})");
    // A refresh that names another table does not rebuild the merge, so st1 survives until the
    // part itself is named. The version then comes from the part, 2, and not from mergeConfig, 1.
    refresh({"propCon"});
    EXPECT_FALSE(BINstoryListMerge::getStoryListObj("st1").isNull());
    refresh({"one"});
    EXPECT_TRUE(BINstoryListMerge::getStoryListObj("st1").isNull());
    EXPECT_EQ(BINstoryListMerge::ver(), 2);
    given("selItemInfo", R"({"o1":{"minSelNum":1}})");
    EXPECT_EQ(ConStoryBase::instance().getStOpts("o1")["minSelNum"], 1);
}

TEST_F(Deeds, HowFightsLook)
{
    auto& fights = ConFightBase::instance();
    EXPECT_EQ(fights.getFightFrameRate(3), 15);
    EXPECT_TRUE(fights.getFightParticleCfg(3).isNull() && fights.getFightChooseDetail(3).isNull());
    given("fight", R"({"frameRates":[30,24,20],"frameRateParticles":["a","b"],"weaponData":1,"weaponData1":2,
        "period":{"per1":{"type0":["spark"]}}})");
    given("basicPub", R"({"element":{"elementArr":["水","火"]},"auditingOpen":{"noFightskPic":1}})");
    // Past the end of a list the last entry counts: 30 * 100 + 20. The same holds for the
    // particles below, where 5 gives b.
    EXPECT_EQ(fights.getFightFrameRate(0) * 100 + fights.getFightFrameRate(7), 3020);
    EXPECT_EQ(fights.getFightParticleCfg(5), "b");
    EXPECT_EQ(fights.getFightMasterCoef(), 0.05);
    // The numbers are built into the keys per1 and type0; a period without a row gives null.
    EXPECT_EQ(text(fights.getPeriodParticle(1, 0)) + text(fights.getPeriodParticle(2, 0)), R"(["spark"]null)");
    // init() follows both tables because atStart() is read right after it. Where weaponData and
    // weaponData1 are both set, the latter is the one held.
    fights.init();
    EXPECT_EQ(fights.atStart().weaponData, 2);
    EXPECT_FALSE(fights.atStart().canWomen);

    const auto& elements = ConElementBase::instance();
    // Here an index outside the list gives an empty name on either side and is not moved to the
    // nearest entry, so only 1 adds to the text.
    EXPECT_EQ(elements.getElementName(-1) + elements.getElementName(1) + elements.getElementName(2), "火");
    EXPECT_EQ(ConDrugBase::instance().getDanLuTopLv(), 16);
}
