// The horde events, from the main screen into a level and back.
#include "sections/horsewushuang/HorseWuShuang.h"
#include "sections/huangjinwushuang/HuangJinWuShuang.h"
#include "tests/localserver/TestClient.h"
#include "tests/play/levels/InLevel.h"
#include "tests/play/quests/Quester.h"
#include "utils/server/Servers.h"
#include "world/game/MainWorldFun.h"

using namespace game;
using rt::Value;
using world::InLevel;

namespace {

struct Hordes : Quester
{
    // Gives his kills. The server's clock is moved on by about the time that a level takes.
    int fight(const char* window, bool isFought)
    {
        act("tap HjwsFight_start\nrest\ntap KivMltUiItem::icon_g1001\ntap 确定");
        until([] { return InLevel::level() && InLevel::level()->initOk(); });
        EXPECT_EQ(InLevel::hero()->name, "周平");
        InLevel::hero()->attributes.setMaxSpeedOrg(20); // a drilled one would run past everybody
        act(R"(control {"clock": "200"})");
        rt::seedRandom(1);
        driver.setDrawEvery(0);
        for (int steps = 0; steps < 9000 && !InLevel::level()->gameOver; ++steps) {
            if (isFought && steps > 110 && !InLevel::hero()->autoFight() && !InLevel::level()->isInScript)
                driver.key('F');
            driver.step();
        }
        const Value result = world::MainWorldFun::getFightResult();
        EXPECT_EQ(result["win"], int(isFought));
        act(rt::textOf("until text 收兵回营\nframes 14\ntap 收兵回营\nuntil screen ", window,
                       "\nuntil text 今日可战　4/5\nrest"));
        return rt::toInt(result["killNum"]);
    }
    void enterAndKillOne()
    {
        byButton("atvlist", "huangjinwushuang");
        act("tap 开始\nrest\ntap HjwsFight_start\nrest\ntap KivMltUiItem::icon_g1001\ntap 确定");
        until([] { return InLevel::level() && InLevel::level()->initOk(); });
        act(R"(control {"clock": "200"})");
        const auto id = InLevel::level()->ShowObject("rebelSword", rt::record({{"x", 900}}));
        const auto rebel = InLevel::level()->GetMonsterDataFromID(id)->displayObj;
        EXPECT_NEAR(rebel->shadowContain()->x(), 900, 50) << "his shadow is seen elsewhere for a frame";
        until([] { return !InLevel::foes().empty(); });
        InLevel::foes()[0]->Hited({.attacker = InLevel::hero(), .blood = 1000000});
        act("frames 5");
    }
    void ask(const char* event, const char* missId, std::string_view data)
    {
        send(86, rt::textOf(R"({"name": ")", event, R"(", "missId": ")", missId, R"(", "data": )", data, "}"));
        sync();
    }
};

} // namespace

TEST_F(Hordes, AWonLevelCountsForTheRankingAndForThePrizeOfTheWeek)
{
    auto& window = HuangJinWuShuang::instance();
    begin(1280, 720);
    act(R"(control {"drill": {"uid": "@"}})"); // by himself an untrained hero falls
    byButton("atvlist", "huangjinwushuang");
    act("tap 开始\nuntil text 青石村");
    const int kills = fight("huangjinwushuang", true);
    EXPECT_GT(kills, 100);
    act(rt::textOf("until text 单场最多　", kills, "\nuntil text 本周斩敌　", kills, "\nuntil text 夜袭贼营"));
    act(rt::textOf("tap 排行\nuntil text 主公斩敌", kills));
    EXPECT_TRUE(refusesEvent("huangjinwushuang", "hjws", R"({"doType": 2, "killNum": 9})", "no fight was started"));
    EXPECT_TRUE(refusesEvent("huangjinwushuang", "hjws", R"({"doType": 3})", "not the prize day"));

    act("home");
    nextWeek();
    untilServed([&] { return window.getHuodongState() == 1; });
    byButton("atvlist", "huangjinwushuang");
    act(rt::textOf("tap 开始\nuntil text 上周斩敌", kills, "\nrest"));
    picture("horde-prize");
    const int gold = held("userMoney");
    act("tap HjwsPrize_take\nuntil text 赏赐已领");
    EXPECT_EQ(held("userMoney"), gold + 20);
    EXPECT_EQ(window.horde().totleMouthNum(), 0);
    EXPECT_EQ(window.horde().totleAllKill(), kills);
    EXPECT_TRUE(refusesEvent("huangjinwushuang", "hjws", R"({"doType": 3})", "no prize"));
    EXPECT_TRUE(refusesEvent("huangjinwushuang", "hjws", R"({"doType": 1})", "no fighting"));
}

TEST_F(Hordes, ALostRideCountsTooAndItsBestIsForgottenWithTheNextRun)
{
    auto& window = HorseWuShuang::instance();
    begin(1280, 720);
    nextWeek(); // when there is no fighting on foot
    byButton("tehui", "rixingqianli");
    act("tap HjwsStart_tgzgsjjt_btn_start");
    EXPECT_EQ(window.getTopTip(), "善骑者：周平、燕小乙、赵骁...");
    const int kills = fight("horsewushuang", false);
    EXPECT_TRUE(refusesEvent("horsewushuang", "hhws", R"({"doType": 2, "killNum": 9})", "no fight was started"));
    ask("horsewushuang", "hhws", R"({"doType": 1})");
    waitUntil(now() + 60);
    ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 160})");
    act(rt::textOf("until text 累计斩敌　", kills + 160));

    act("home");
    daysLater(1);
    untilServed([&] { return window.horde().isMouthPrize(); });
    byButton("tehui", "rixingqianli");
    const int grain = held("food");
    act("tap HjwsStart_tgzgsjjt_btn_start\ntap HjwsPrize_take\nuntil text 赏赐已领\nhome");
    EXPECT_EQ(held("food"), grain + 3000);
    daysLater(1);
    act("pick hhws\ntap HjwsStart_tgzgsjjt_btn_start\nuntil text 单场最多　0\nuntil text 今日可战　5/5");
}

TEST_F(Hordes, ARideOverMidnightCountsForTheRunInWhichItBegan)
{
    begin();
    act("event hhws\npick hhws\ntap HjwsStart_tgzgsjjt_btn_start\nuntil text 今日可战");
    const std::int64_t midnight = rules::Calendar().startOf(rules::Calendar::DAY, now(), 1);
    waitUntil(midnight - 100);
    ask("horsewushuang", "hhws", R"({"doType": 1})");
    waitUntil(midnight + 100);
    EXPECT_TRUE(refusesEvent("horsewushuang", "hhws", R"({"doType": 1})", "is not running"));
    ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 160})");

    const int grain = held("food");
    act("until text 上回斩敌160\ntap HjwsPrize_take\nuntil text 赏赐已领"); // in the window that he has left open
    EXPECT_EQ(held("food"), grain + 3000);                                  // the second tier
    EXPECT_TRUE(refusesEvent("horsewushuang", "hhws", R"({"doType": 2, "killNum": 600})", "no fight was started"));
}

TEST_F(Hordes, ARunsPrizeIsPaidOnceThoughARideEndsAfterIt)
{
    begin();
    act("event hhws");
    const std::int64_t midnight = rules::Calendar().startOf(rules::Calendar::DAY, now(), 1);
    waitUntil(midnight - 400);
    ask("horsewushuang", "hhws", R"({"doType": 1})");
    waitUntil(midnight - 200);
    ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 160})");
    ask("horsewushuang", "hhws", R"({"doType": 1})");
    waitUntil(midnight + 10);
    ask("horsewushuang", "hhws_prize", R"({"doType": 3})");
    waitUntil(midnight + 60);
    const int grain = held("food");
    EXPECT_GT(grain, 0);
    ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 160})");
    EXPECT_TRUE(refusesEvent("horsewushuang", "hhws_prize", R"({"doType": 3})", "he has no prize to claim"));
    EXPECT_EQ(held("food"), grain);
}

TEST_F(Hordes, ARideThatEndsInTheNextRunStillCountsForItsOwn)
{
    begin();
    for (const bool isClaimed : {false, true}) {
        act("event hhws");
        const std::int64_t midnight = rules::Calendar().startOf(rules::Calendar::DAY, now(), 1);
        waitUntil(midnight - 400);
        ask("horsewushuang", "hhws", R"({"doType": 1})");
        waitUntil(midnight - 200);
        ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 160})");
        ask("horsewushuang", "hhws", R"({"doType": 1})");
        waitUntil(midnight + 10);
        if (isClaimed) ask("horsewushuang", "hhws_prize", R"({"doType": 3})");
        waitUntil(midnight + 86400 + 10); // the machine has slept
        ask("horsewushuang", "hhws", R"({"doType": 2, "killNum": 30})");
        EXPECT_EQ(record("horsewushuang")["prizeId"].truthy(), !isClaimed);
        if (!isClaimed) EXPECT_EQ(record("horsewushuang")["lastMouthKill"], 190);
    }
}

TEST_F(Hordes, WhomALostConnectionTakesOutOfALevelKeepsHisKills)
{
    begin();
    std::int64_t kills = 0;
    for (const bool endsMeanwhile : {false, true}) {
        enterAndKillOne();
        act("control {\"kick\": {\"uid\": \"@\"}}\nuntil screen MsgBox\nframes 20");
        if (endsMeanwhile) InLevel::level()->ActionGameFailed();
        act(rt::textOf("tap MsgBox_0\nuntil ", endsMeanwhile ? "screen worldMap" : "text 斩敌1仍计入", "\nrest"));
        EXPECT_FALSE(InLevel::level());
        EXPECT_EQ(counted("hjws_totleKillNum"), ++kills);
    }
}

TEST_F(Hordes, AResultThatMayBeLostIsToldAgainAndCountsOnce)
{
    begin();
    std::int64_t kills = 0;
    const std::string kick = "frames 5\ncontrol {\"kick\": {\"uid\": \"@\"}}\n", box = "until screen MsgBox\n";
    for (const auto& [fault, wayBack] : {std::pair{"silence", kick + box + "until online"},
                                         {"unheard", box + "until online"},
                                         {"silence", kick + box + "rest\ntap 退出\nuntil screen Login\nenter"}})
    {
        enterAndKillOne();
        act(rt::textOf(R"(control {"fault": {"where": 86, "kind": ")", fault, "\"}}"));
        InLevel::level()->ActionGameFailed();
        act(wayBack);
        ++kills;
        until([&] { return counted("hjws_totleKillNum") == kills; });
        EXPECT_EQ(record("huangjinwushuang")["dayNum"], kills);
    }
}

TEST_F(Hordes, AResultThatMayBeLostCountsForNobodyElse)
{
    begin();
    test::TestClient(Servers::curServer()->port).join("lu@example.org");
    enterAndKillOne();
    act(R"(control {"fault": {"where": 86, "kind": "silence"}})");
    InLevel::level()->ActionGameFailed();
    act("frames 5");
    UserData::cleanUser();
    act("until screen Login\nframes 70\ntap 切换账号\nframes 5\ntap 账号登录\nrest\ntap 确定\nrest\n"
        "tap LoginAccountUI::account\nframes 3\ntype lu@example.org\nframes 1\nkey 9\nframes 2\n"
        "tap LoginAccountUI::password\nframes 3\ntype secret\nframes 1\nkey 13\nuntil screen worldMap\nhome");
    ask("huangjinwushuang", "hjws", R"({"doType": 1})");
    waitUntil(now() + 60);
    act("control {\"kick\": {\"uid\": \"@\"}}\nframes 20\nuntil online");
    sync();
    EXPECT_TRUE(HuangJinWuShuang::instance().horde().hasOpenFight());
    EXPECT_EQ(counted("hjws_totleKillNum"), 0);
}

TEST_F(Hordes, AFightWithoutAResultBeginsAnewAndCountsOnce)
{
    begin();
    const Value settings = HuangJinWuShuang::instance().horde().settings();
    const int most = rt::toInt(settings["maxDayTimes"]);
    const auto expectStarts = [&](int fightsToday) {
        for (int starts = 0; starts < 3; ++starts) // whose answers are lost
            ask("huangjinwushuang", "hjws", R"({"doType": 1})");
        EXPECT_EQ(record("huangjinwushuang")["dayNum"], fightsToday);
    };
    const auto tell = [&](int fight, int kills) {
        ask("huangjinwushuang", "hjws",
            rt::textOf(R"({"doType": 2, "killNum": )", kills, R"(, "fightNum": )", fight, "}"));
    };
    for (int fight = 0; fight < most; ++fight) {
        expectStarts(fight + 1);
        if (fight == most - 1) break;
        waitUntil(now() + 60);
        tell(fight - 1, 50);
        tell(fight, 7);
        tell(fight, 7);
    }
    EXPECT_EQ(counted("hjws_totleKillNum"), 7 * (most - 1));
    byButton("atvlist", "huangjinwushuang");
    act("tap 开始\nuntil text 今日可战　1/5\ntap HjwsFight_start\nuntil screen GenReadyFightWindow\nhome");
    daysLater(1);
    expectStarts(1);
}

TEST_F(Hordes, TheServerBelievesOnlyWhatLevelAndTimeAllow)
{
    begin();
    const auto report = [&](int seconds, int kills) {
        const auto before = counted("hjws_totleKillNum");
        ask("huangjinwushuang", "hjws", R"({"doType": 1})");
        if (seconds) waitUntil(now() + seconds);
        ask("huangjinwushuang", "hjws", rt::textOf(R"({"doType": 2, "killNum": )", kills, "}"));
        return counted("hjws_totleKillNum") - before;
    };
    for (const Value level : HuangJinWuShuang::instance().horde().settings()["levels"].items())
        EXPECT_EQ(report(600, 9999), rt::toInt(level["mostKills"])) << level["url"].text();
    EXPECT_LT(report(0, 100), 60);
    EXPECT_EQ(report(600, -5), 0);
    EXPECT_EQ(report(600, 7), 7);
    EXPECT_TRUE(refusesEvent("huangjinwushuang", "hjws", R"({"doType": 1})", "no fight is left"));
}

TEST_F(Hordes, WithoutAnAnswerTheButtonIsFreeAgainAndALateOneStillCounts)
{
    begin();
    byButton("atvlist", "huangjinwushuang");
    act("tap 开始\ntap HjwsFight_start\nrest\ntap KivMltUiItem::icon_g1001");
    act(R"(control {"fault": {"where": 86, "kind": "silence", "times": 1}})");
    act("tap 确定\nframes 20\ntap HjwsFight_start\nframes 10");
    EXPECT_EQ(screen(), "huangjinwushuang");
    act("until text 尚无回音\ntap HjwsFight_start\nuntil screen GenReadyFightWindow\nrest");
    const char* late = R"({"doType": 1})";
    ask("huangjinwushuang", "hjws", late);
    act("frames 30\nuntil screen GenReadyFightWindow\nback\nuntil screen huangjinwushuang");
    ask("huangjinwushuang", "hjws", late);
    act("until screen ARPGFight");
}
