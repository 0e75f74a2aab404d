// How the server starts, closes and pays missions, where the game's own content does not show it.
#include "localserver/Missions.h"

#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/localserver/SmallRealm.h"

using namespace server;
using rt::Value;
using rt::json::parse;
using rt::json::write;

namespace {

constexpr std::int64_t hour = 3600, morning = 2'104'621'200; // 09:00 by the server's clock

Value tables()
{
    const std::string text = R"({
      "cityData": {"cC1_1": {"masterId": "user0"}, "cC1_2": {"masterId": "user0"}, "cC1_3": {"masterId": "uG1"}}, "genData": {},
      "basicPub": {"showMissList": {"randPrizeNum": 1}},
      "consumeCon": {"pay": {"package": {"packType": 1, "type": 9, "id": "userMoney", "numA": 10}},
                     "copper": {"package": {"packType": 1, "type": 9, "id": "gameMoney", "numA": 10}},
                     "smallRew_1": {"package": {"packType": 1, "type": 9, "id": "userMoney", "numA": 1}},
                     "smallRew_2": {"package": {"packType": 1, "type": 9, "id": "userMoney", "numA": 999}}},
      "selItemInfo": {"set": {"selItemId": ["a", "b", "c"], "maxSelNum": 2}},
      "storyListMerge": {"tale": {"s0": {"gotoIndex0": [1], "gotoIndex1": [1]}, "s1": {"gotoPar": ["set"]}}},
      "IMSCfg": {"spender": {"key": "userMoneyCost", "initValue": 0, "valUpdateType": "day", "doneClear": 1}},
      "storyConfigMerge": {"ver": 1,
        "second": {"city": "cC1_1", "group": "one", "groupIndex": 2, "ruleObj": {"start_0": ALONE}},
        "first": {"city": "cC1_1", "group": "one", "groupIndex": 1, "ruleObj": {"start_0": ALONE}},
        "daily": {"city": "cC1_3", "finishType": 1, "rewardId": "pay", "actionData": "tale", "ruleObj": {"start_0": ALWAYS}},
        "gift": {"city": "cC100_100", "finishType": 1, "rewardId": "pay"},
        "debt": {"city": "cC100_100", "finishType": 1, "rewardId": "copper"},
        "guide": {"city": "cC99_99", "rewardId": "pay", "ruleObj": {"start_0": ALWAYS}},
        "dear": {"city": "cC1_3", "costId": "pay", "ruleObj": {"start_0": ALWAYS}},
        "spender": {"city": "cC1_3", "ruleObj": {"start_0": {"handleMode": "IMSComp", "mainPar": 15, "extPar": ">="}}},
        "bounty": {"city": "cC0_0", "areaType": 1, "rewardId": "pay", "ruleObj": {"start_0": ALWAYS}},
        "pedlar": {"city": "randomCity", "moveType": 1, "ruleObj": {"start_0": ALWAYS}}}
    })";
    constexpr auto alone =
        R"({"handleMode": "dataComp", "handleData": ["fun", "missionGroup"], "mainPar": 0, "extPar": "=="})";
    constexpr auto always = R"({"handleMode": "nowTimeComp", "mainPar": [0, 0]})";
    return parse(rt::replaceAll(rt::replaceAll(text, "ALONE", alone), "ALWAYS", always));
}

struct ServerMissions : testing::Test
{
    ServerMissions() { settleMissions(player); }

    Value record(const char* id) const { return player.block(9)["mission"][id]; }
    std::string listedIn(const Value& city) const
    {
        return write(player.cities()[city]["addObj"]["storyMissArr"].orElse(rt::array()));
    }
    int gold() const { return rt::toInt(player.block(9)["userMoney"]); }
    void pass(std::int64_t seconds) { server.clock.advance(seconds); }
    static Value goldOf(int num) { return rt::record({{"type", 9}, {"id", "userMoney"}, {"num", num}}); }

    const Folders folders;
    SmallRealm server{folders, tables(), morning};
    Player player = server.realm.addPlayer();
};

} // namespace

TEST_F(ServerMissions, AGroupStartsInItsOrderAndCitiesListWhatRuns)
{
    EXPECT_TRUE(record("first")["running"] == 1 && record("second").isNothing());
    EXPECT_THROW(completeMission(player, "second"), Refusal);
    completeMission(player, "first");
    EXPECT_EQ(record("second")["running"], 1);
    EXPECT_EQ(listedIn("cC1_3"), R"(["daily","dear"])");
    EXPECT_EQ(write(player.block(9)["custCityKeyMiss"]), R"({"cC99_99":["guide"]})");

    const Value before = record("pedlar")["cityKey"];
    pass(300);
    settleMissions(player);
    EXPECT_EQ(record("pedlar")["cityKey"], before);
    pass(10);
    settleMissions(player);
    EXPECT_EQ(record("pedlar")["cityKey"], before == "cC1_1" ? "cC1_2" : "cC1_1");
    EXPECT_EQ(listedIn(before).find("pedlar"), std::string::npos);
    EXPECT_NE(listedIn(record("pedlar")["cityKey"]).find("pedlar"), std::string::npos);
}

TEST_F(ServerMissions, WhatIsDailyPaysOnceADayAlsoWhenItRanOverMidnight)
{
    pass(16 * hour);
    for (int day = 1; day <= 2; ++day, pass(24 * hour)) {
        for (const char* id : {"daily", "gift"}) { // the second needs no start
            completeMission(player, id);
            EXPECT_THROW(completeMission(player, id), Refusal);
        }
        EXPECT_EQ(gold(), day * 20);
    }
    EXPECT_EQ(record("daily")["finishTimes"], 2);
    EXPECT_EQ(server.realm.hidden()["missCmpNum"]["gift"], 2);
    EXPECT_THROW(abortMission(player, "gift"), Refusal);
}

TEST_F(ServerMissions, AFullCofferTakesTheRewardThatHeIsShown)
{
    const Value shown = completeMission(player, "debt");
    EXPECT_EQ(shown[0]["num"], 10);
    EXPECT_EQ(player.block(9)["gameMoney"], 10); // in this realm none holds anything
}

TEST_F(ServerMissions, ASharedOneIsForWhoeverComesFirst)
{
    Player rival = server.realm.addPlayer();
    const Value city = server.realm.area(player.pvpKey()).ensure("citys", "cC0_0");
    settleSharedMissions(rival);
    EXPECT_EQ(write(city["addObj"]["storyMissArr"]), R"(["bounty"])");
    EXPECT_THROW(abortMission(rival, "bounty"), Refusal);
    completeMission(player, "bounty");
    EXPECT_THROW(completeMission(rival, "bounty"), Refusal);
    EXPECT_EQ(gold(), 10);
    EXPECT_EQ(write(city["addObj"]), "{}");
}

TEST_F(ServerMissions, AGuideRewardIsPaidOnOneRoadOnly)
{
    EXPECT_THROW(abortMission(player, "guide"), Refusal);
    EXPECT_TRUE(claimGuideReward(player, "guide", "pay").isNothing());
    completeMission(player, "guide");
    EXPECT_TRUE(claimGuideReward(player, "guide", "pay").isNothing());
    EXPECT_EQ(gold(), 10);

    player.block(9).erase("guideMiss");
    completeMission(player, "daily");
    EXPECT_TRUE(claimGuideReward(player, "daily", "smallRew_1").isNothing()); // it guides nobody
    EXPECT_TRUE(claimGuideReward(player, "guide", "smallRew_2").isNothing()); // not one of those on offer
    EXPECT_TRUE(claimGuideReward(player, "guide", "smallRew_1").isArray());
    EXPECT_EQ(gold(), 21);
}

TEST_F(ServerMissions, SpentGoldIsCountedForGoodForTheDayAndForMissions)
{
    player.give(goldOf(100));
    player.pay(goldOf(10));
    pass(24 * hour);
    completeMission(player, "dear");
    EXPECT_TRUE(record("spender").isNothing()); // yesterday's ten have lapsed
    player.pay(goldOf(5));
    settleMissions(player);
    EXPECT_EQ(record("spender")["running"], 1);
    EXPECT_EQ(std::pair(player.deeds().total("userMoneyCost"), player.today("userMoneyCost")), std::pair(25L, 15));
    abortMission(player, "spender");
    EXPECT_TRUE(record("spender")["abort"] == 1 && !player.block(9)["ims"].has("spender"));
}

TEST_F(ServerMissions, KeepsOnlyChoicesThatTheStoryOffers)
{
    completeMission(player, "daily",
                    parse(R"([{"sId":"s0","optIndex":1}, {"sId":"s0","optIndex":0}, {"sId":"s9","optIndex":0},
        {"sId":"s1","optIndex":0,"optSltKeys":["z","a","a","b","c"]}, 5, {}])"));
    EXPECT_EQ(write(record("daily")["slt"]), R"({"s0":{"1":1},"s1":{"a":1,"b":1}})");
}
