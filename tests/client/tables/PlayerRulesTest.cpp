// What the server and the VIP level allow a player: caps, privileges, social lists, counters, cities, shared worlds.
#include "basic/usrdtsystem/gcondt/ConAnalyticsBase.h"
#include "basic/usrdtsystem/gcondt/ConCityLvBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/gcondt/ConSocialBase.h"
#include "basic/usrdtsystem/gcondt/ConVerifying.h"
#include "tests/client/tables/Given.h"
#include "utils/user/UserData.h"

using namespace game;

using PlayerRules = GivenTables;

TEST_F(PlayerRules, CapsOfTheServer)
{
    // The caps are asked for again at each call, so the same line can be compared before and after
    // a refresh.
    const auto caps = [] {
        const auto& core = ConSrvCoreBase::instance();
        return rt::textOf(core.getGenTopLv(), " ", core.getCityTopLv(), " ", core.getVipTopLv(), " ",
                          core.getSellTotalCostScale());
    };
    ConSrvCoreBase::instance().init();
    EXPECT_EQ(caps(), "19 9 19 0.6") << "a server without a table";
    given("srvdiff", R"({"genTopLv":25})");
    EXPECT_EQ(caps(), "19 9 19 0.6") << "until the next refresh";
    // The name of the changed table does not matter here: a refresh that names propCon still reads
    // srvdiff anew. The VIP cap falls from 19 to 18 because a table that lacks vipTopLv has
    // another default than no table at all.
    refresh({"propCon"});
    EXPECT_EQ(caps(), "25 9 18 0.6");
}

TEST_F(PlayerRules, PointsMakeVipLevels)
{
    const auto& vip = ConVipBase::instance();
    EXPECT_EQ(vip.getVipLvFromVipIntergral(100), 0) << "without a table";
    EXPECT_EQ(vip.getVipLvToNextLvMaxIntegral(0), 0);
    given("srvdiff", R"({"vipTopLv":3})");
    given("vipInfo", R"({"vipIntegral":{"data":[0,10,100,500]}})");
    ConSrvCoreBase::instance().init();
    refresh();
    // A level is reached with its exact total: 99 points are level 1, 100 are level 2. Negative
    // points give 0 and 600 the last level.
    for (const auto& [points, level] : {std::pair(-5, 0), {0, 0}, {10, 1}, {99, 1}, {100, 2}, {500, 3}, {600, 3}})
        EXPECT_EQ(vip.getVipLvFromVipIntergral(points), level) << points;
    // The step leads from this level's total to the next, 100 - 10 = 90 for level 1. The last
    // level has no next, so it repeats the step that led to it, 500 - 100 = 400, as do levels
    // beyond it.
    for (const auto& [level, total, step] : {std::tuple(-1, 0, 0), {1, 10, 90}, {3, 500, 400}, {9, 500, 400}}) {
        EXPECT_EQ(vip.getVipLvTotalVipIntergral(level), total) << level;
        EXPECT_EQ(vip.getVipLvToNextLvMaxIntegral(level), step) << level;
    }
    // The server's cap holds even where the points suffice for more: 600 would reach level 3, but
    // the cap is 2.
    given("srvdiff", R"({"vipTopLv":2})");
    refresh();
    EXPECT_EQ(vip.getVipLvFromVipIntergral(600), 2);
    given("srvdiff", R"({"vipTopLv":30})");
    refresh();
    EXPECT_EQ(vip.getVipLvFromVipIntergral(600), 3) << "no level past the end of the list";
    EXPECT_EQ(vip.getVipLvToNextLvMaxIntegral(30), 400);
}

TEST_F(PlayerRules, VipLevelsGrantPrivileges)
{
    // Each data list is indexed by VIP level, and weight orders the lines of the description. The
    // rows differ on purpose: unnamed has no text in the language table, and empty has no values.
    given("vipInfo", R"({"ver":1, "vipIntegral":{"data":[0,10,100,500],"weight":99},
        "genNum":{"data":[5,6,6,7],"weight":1}, "spyMustSucceed":{"data":[0,0,0,1],"weight":9},
        "unnamed":{"data":[0,1,2,3],"weight":5}, "fightAniSpeed":{"data":[1,1,2,3]}, "showEnemyPoint":{"data":[0,1]},
        "friendsLimitAddNum":{"data":[0,10]}, "empty":{"data":[]}})");
    given("language", R"({"vip_tequanDes":"all of level [num]","genNum":"[num] of [num] generals",
        "spyMustSucceed":"spies succeed","vipIntegral":"points"})");
    ConLanguageBase::instance().init();
    const auto& vip = ConVipBase::instance();
    // A level outside the list takes its nearest end, so -1 reads 5 and 25 reads 7.
    for (const auto& [level, value] : {std::pair(-1, 5), {2, 6}, {25, 7}})
        EXPECT_EQ(vip.getGenNumLimtByVip(level), value);
    EXPECT_TRUE(vip.getKeyValDtIndexVal("empty", 3).isNull() && vip.getKeyValDtIndexVal("none", 3).isNull());
    // Here the end of the list is not carried on: level 2 lies past [0,1] and shows nothing,
    // though the last value is 1.
    EXPECT_TRUE(vip.isEnemyDotShow(1) && !vip.isEnemyDotShow(0) && !vip.isEnemyDotShow(2));
    // This is the lowest level whose speed suffices, 2 for speed 2. As no level reaches speed 4,
    // the 0 means none and not level 0.
    EXPECT_EQ(vip.getSpeedNeed(2), 2);
    EXPECT_EQ(vip.getSpeedNeed(4), 0);
    EXPECT_EQ(vip.getRmbCoef(), 1);

    using Lines = std::vector<std::string>;
    // A level lists what differs from the level before: at level 1 genNum goes from 5 to 6, while
    // the spies stay at 0 and are left out. Level 0 has none before it and lists both. Heavier
    // weights come first, rows without a text are skipped, and so is vipIntegral in spite of its
    // text. One [num] is filled in, the second stays.
    EXPECT_EQ(vip.getVipTequan(0), (Lines{"spies succeed", "5 of [num] generals"}));
    EXPECT_EQ(vip.getVipTequan(1), (Lines{"6 of [num] generals"}));
    EXPECT_EQ(vip.getVipTequan(3), (Lines{"all of level 2", "spies succeed", "7 of [num] generals"}));
    EXPECT_EQ(vip.getVipTequan(4), (Lines{"all of level 3"})) << "the lists have ended";

    given("basicPub",
          R"({"social":{"friend":{"dur":60},"ask":{"numLmt":20}}, "vip":{"rmbCoef":0,"vipFreeRwd":["a"]}})");
    const auto& social = ConSocialBase::instance();
    EXPECT_EQ(social.getScKeyNumLmt("friend") + social.getScKeyNumLmt("none"), 0);
    // 20 from ask, 60 from friend, and 10 from friendsLimitAddNum, whose last entry serves level
    // 9.
    EXPECT_EQ(social.getScKeyNumLmt("ask") + social.getScKeyDur("friend") + social.getVipExtFriendNumLmt(9), 90);
    // A coefficient of 0 in the table counts as not set and gives 1.
    EXPECT_EQ(vip.getRmbCoef(), 1);
    // The list of free rewards is not extended past its end: index 1 adds an empty text.
    EXPECT_EQ(vip.getRwdId(0) + vip.getRwdId(1), "a");
}

TEST_F(PlayerRules, CountersCitiesSeasonsAndReviews)
{
    const auto& counters = ConAnalyticsBase::instance();
    EXPECT_EQ(counters.getAnyKeyType("login"), 0);
    given("IMSCfg", R"({"m1":{"key":"login","initValue":"syncDefault","doneClear":1},"m2":{"initValue":0}})");
    given("analyticsType", R"({"login":{"type":2}})");
    // The word syncDefault is not handed out as a value but gives null, just as an unknown mission
    // does. A written 0, as for m2, is a real start value.
    EXPECT_TRUE(counters.getMissAnyInitValue("m1").isNull() && counters.getMissAnyInitValue("none").isNull());
    EXPECT_EQ(counters.getMissAnyInitValue("m2"), 0);
    EXPECT_TRUE(counters.isMissAnyAutoClear("m1") && !counters.isMissAnyAutoClear("m2"));
    EXPECT_EQ(counters.getAnyKeyType("login"), 2);

    const auto& worlds = ConPvpBase::instance();
    const auto& cities = ConCityLvBase::instance();
    // Without the pvp table the answer is an empty text; with a table that lacks the key, further
    // down, it is null.
    EXPECT_EQ(worlds.getPvpConfigByKey("showRankLen"), "");
    EXPECT_EQ(worlds.getWarEndTime() + cities.getCityUpPveCityNum(0), 0);
    EXPECT_TRUE(ConVerifying::instance().getIllegalProps().isNull());
    given("basicPub", R"({"pvp":{"season":{"warEndTime":72000}}, "verifying":{"illegalProps":["prop1"]},
        "city":{"upLvCostArr":["c0","c1"],"cityLvCfgArr":[{"pveCityNum":1},{"pveCityNum":4}]}})");
    EXPECT_TRUE(worlds.getPvpConfigByKey("showRankLen").isNull());
    EXPECT_EQ(worlds.getWarEndTime(), 72000);
    // Unlike the VIP lists, these are not held to their ends: 2 and -1 give an empty id here and a
    // count of 0 below, so only index 1 contributes.
    EXPECT_EQ(cities.getCityUpLvCostId(1) + cities.getCityUpLvCostId(2) + cities.getCityUpLvCostId(-1), "c1");
    EXPECT_EQ(cities.getCityUpPveCityNum(1) + cities.getCityUpPveCityNum(2) + cities.getCityUpPveCityNum(-1), 4);
    EXPECT_TRUE(cities.getCityUpToNextLvCost(2).isNull());
}

TEST_F(PlayerRules, FollowThePlayersOwnData)
{
    given("cityData", "{}");
    given("genData", "{}");
    given("vipInfo", R"({"vipIntegral":{"data":[0,10]},"fightAniSpeed":{"data":[0,2]}})");
    given("basicPub", R"({"pvp":{"startFightCity":["old"],"startFightCity1":["new"]}})");
    const auto& vip = ConVipBase::instance();
    const auto& worlds = ConPvpBase::instance();
    EXPECT_FALSE(vip.canSpeed(0));
    // Without a user there is no pvp record, so the first list of cities is used.
    EXPECT_EQ(text(worlds.getPvpStartCity()), R"(["old"])");
    UserData::setUser("1", "AA1f10000001", "cao", "secret");
    // Ten points make level 1 by the list [0,10], whose speed is 2; hence speed 2 is allowed and 3
    // is not. ensure() creates the record on the way, and the write reaches the stored data.
    UserData::allData()[UserData::personalKey()].ensure("9").set("vipIntegral", 10);
    // This mark in the player's pvp record switches from startFightCity to startFightCity1,
    // without any change to the tables.
    UserData::allData().ensure(UserData::pvpKey(), "basic", "pvpPeriodObj").set("isNewPvp2", 1);
    EXPECT_TRUE(vip.canSpeed(2) && !vip.canSpeed(3));
    EXPECT_EQ(text(worlds.getPvpStartCity()), R"(["new"])");
}
