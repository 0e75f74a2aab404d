// Battles on the small maps, by taps and against the real server.
#include "tests/play/worldmap/SmallMap.h"

using namespace smallMap;

TEST_F(SmallMap, HeWhoGathersHisRidersWinsAndIsToldWhatHeHasGained)
{
    enter();
    const double scale = camera().realScale();
    beginBattle("drill1");
    const auto limit = [] { return rt::toInt(UGenList::instance().getMyGeneral("Test", "r2")->genObj()["agiExtLmt"]); };
    const int before = limit();
    while (awaitTurn()) {
        EXPECT_EQ(limit(), before) << "it counts with the victory";
        tapPlace(plan());
    }
    expectText("battle_won");
    EXPECT_EQ(limit(), before + 2);
    EXPECT_TRUE(UBiography::instance().isBioBattleComplete(id));

    act("rest");
    save("battleWon");
    act("tap 20 400\nuntil screen SLGBatFinalWindow\nuntil text 上限 +2\nrest\ncheck");
    save("battleGains");
    const rt::Value money = SLGBatFinalWindow::items()[3]["propObj"]; // after three generals, and as one item
    EXPECT_GT(record()["ftRwds"]["rwdNum"].number(), 1);
    EXPECT_EQ(money["num"], 250 * record()["ftRwds"]["rwdNum"].number());
    act("tap 确定\nuntil screen worldMap\nrest");
    EXPECT_EQ(camera().realScale(), scale);
    act("city cC4_6\nuntil screen CityDetail");
}

TEST_F(SmallMap, HeWhoOnlyStaysLoses)
{
    enter();
    for (const auto& [round, ending] : {std::pair(19, "battle_outOfRounds"), {0, "battle_mainFell"}}) {
        beginBattle("drill2", round);
        while (awaitTurn())
            act("tap 原地待命");
        expectText(ending);
        EXPECT_FALSE(UBiography::instance().isBioBattleComplete(id));
        act("rest\nback\nuntil screen SLGBatFinalWindow\nuntil text 尚无所获\nrest\ntap 确定\nuntil screen "
            "worldMap\nrest");
    }
    const rt::Value fallen = record()["gens"]["r1"]; // his wounds stay on the board
    EXPECT_LT(fallen["hp"].number(), fallen["maxHp"].number());
    EXPECT_EQ(UGenList::instance().getMyGeneral("Test", "r1")->hp(), fallen["maxHp"].number());
}

TEST_F(SmallMap, LeavingKeepsTheBattleAndGivingUpEndsIt)
{
    enter(0, true);
    beginBattle("drill1");
    tapPlace("p7");
    act("until screen SLGFtTeamDetail\nrest\nback\nuntil screen SLGBattle");
    const Key mover = board().generalsAt(acting()).front(), goal = acting() == "p2" ? "p4" : "p3";
    const bool isMarked = bool(board().bonusAt(goal));
    tapPlace(goal);
    ASSERT_TRUE(awaitTurn());

    act("back\ntap 确定\nuntil screen worldMap\nrest");
    open();
    EXPECT_EQ(SLGMainMapPlayer::instance().getRiderFromStandCityKey(goal)->general()->genKey(), mover);
    EXPECT_NE(acting(), goal);

    act("back\ntap 撤军认输\ntap 确定\nuntil text 确定撤军\nrest\ntap 取消\nuntil screen SLGBattle\nframes 10");
    EXPECT_EQ(record()["state"], 1);
    act("back\ntap 撤军认输\ntap 确定\nuntil text 确定撤军\nrest\ntap 确定");
    expectText("battle_gaveUp");
    EXPECT_TRUE(isMarked && !record()["extStLmtPts"].has("ptsGet")) << "he is not shown what he has not gained";
    act("rest\nback\nuntil screen SLGBatFinalWindow\nback\nuntil screen SLGBattle\nback\nuntil screen worldMap");
    ASSERT_TRUE(Sections::show(SLGBattle::NAME, "Test", SLGBattle::createParam("none")));
    act("until closed SLGBattle\nhome");
}

TEST_F(SmallMap, WhoComesBackIntoAFightIsThenAskedForOrders)
{
    enter();
    id = "drill1";
    act(R"(control {"battle": {"uid": "@", "batId": "drill1"}})");
    DoMiniBattleAction::go(id, {}, "p6", {"r2"});
    ASSERT_TRUE(until([&] { return record()["fight"].isRecord(); }));
    ASSERT_TRUE(Sections::show(SLGBattle::NAME, "Test", SLGBattle::createParam(id)));
    ASSERT_TRUE(awaitTurn());
    act("frames 60\nuntil text 原地待命");
}

TEST_F(SmallMap, LostAnswersAndWrongOrdersLeaveItInStep)
{
    enter();
    beginBattle("drill1");
    const rt::Value stamp = record()["timeStamp"];
    DoMiniBattleAction::letEnemyAct(id, stamp);            // out of turn
    DoMiniBattleAction::go(id, stamp, "p7", {"r1"});       // too far
    DoMiniBattleAction::go(id, stamp, "p5", {"e1"});       // not his
    DoMiniBattleAction::go(id, stamp, "p3", {"r1", "r2"}); // two riders at once
    DoMiniBattleAction::go(id, 1, "p1", {"r1"});           // on an old version
    DoMiniBattleAction::go(id, stamp, "p0", {"r1"});
    DoMiniBattleAction::go(id, {}, "p1", {"r1"}); // for a second time
    ASSERT_TRUE(until([&] { return record()["timeStamp"] != stamp; }));
    driver.step(10);
    EXPECT_EQ(record()["lastTimeStamp"], stamp);
    EXPECT_EQ(placeOf("r1"), "p0");

    act(R"(control {"fault": {"where": "118", "kind": "lose", "times": 3}})"); // his last two, and the enemy's first
    for (int turn = 0; turn < 2; ++turn) {
        ASSERT_TRUE(awaitTurn());
        const rt::Value before = record()["timeStamp"];
        act("tap 原地待命");
        ASSERT_TRUE(until([&] { return record()["timeStamp"] != before; }));
    }
    ASSERT_TRUE(until([&] { return record()["rndIndex"] == 1 && acting(); }, 3000));
    EXPECT_NE(placeOf("e2"), "p5");
    EXPECT_EQ(SLGMainMapPlayer::instance().getRiderFromStandCityKey(placeOf("e2"))->general()->genKey(), "e2");
    EXPECT_EQ(placeOf("e0"), "p7");
    EXPECT_EQ(placeOf("e1"), "p6"); // the guard keeps by his chief
}

TEST_F(SmallMap, EachIsPaintedAndLeadsFromItsFirstPlaceToAllOthers)
{
    enter();
    beginBattle("drill1");
    for (const auto& [mapId, places] : clientTables().table("smallMap").entries()) {
        if (!places.isRecord()) continue; // the table's version
        act("back\ntap 确定\nuntil screen worldMap\nrest");
        record().set("mapId", mapId);
        open();
        act("rest\ncheck");
        save(mapId.text());
        EXPECT_EQ(std::ssize(board().roadsFor("").reachable("p0")), places.size()) << mapId.text();
    }
}

TEST(SmallMapAcrossRuns, AClientThatWasKilledInItsFightComesBackIntoIt)
{
    const Play game;
    std::string script = "enter\n"
                         R"(control {"battle": {"uid": "@", "batId": "drill2", "gids": ["r1"]}})"
                         "\n";
    script += "open SLGBattle {\"battleId\": \"drill2\"}\n";
    for (int round = 1; round <= 2; ++round) // until the first of them has come for him
        script += rt::textOf("until text 第", round, "/\ntap 原地待命\n");
    game.play(script + "until screen FightShowA 3000\nprint stack\nkill");
    ASSERT_NE(game.output().find("SLGBattle"), std::string::npos) << game.output();
    EXPECT_EQ(game.play("until screen Login\ntap LoginMainUI_quick\nuntil screen FightShowA 3000"), 0) << game.output();
}
