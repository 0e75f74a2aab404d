// Missions that are run, stories that are told, and the wait for the server after them.
#include "basic/Application.h"
#include "basic/fight/Fight.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/net/command/Send.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/BINOBJ/BINstoryListMerge.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/atvList/AtvListWindow.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/atvList/AtvStoryPlayer.h"
#include "sections/atvList/WaitingSrvCmd.h"
#include "sections/chapter/Chapter.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/rwdBox/RwdListBox.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "stream/StreamManager.h"
#include "tests/localserver/TestClient.h"
#include "tests/play/activities/Activities.h"
#include "utils/events/TouchPoints.h"
#include "utils/server/Servers.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

struct Stories : AmongActivities
{
    // A story of the test's own, beside those of the game.
    static void write(std::string_view parts)
    {
        const Value all = rt::record({{"own", parse(parts)}});
        for (const Value mission : ConMissionBase::instance().getTotalMissionCfg().items())
            if (const Value story = BINstoryListMerge::getStoryListObj(rules::keyOf(mission["actionData"]));
                story.isRecord())
                all.set(rules::keyOf(mission["actionData"]), story);
        BINstoryListMerge::reset(all);
    }
    void tell(std::string_view parts, const rt::Key& missId = {})
    {
        write(parts);
        const auto noting = [this](const char* what) { return rt::handler(this, [this, what] { heard += what; }); };
        Sections::show(AtvStoryPlayer::NAME, "Test",
                       AtvStoryPlayer::createParam(missId, "own", noting("on "), noting("off ")));
    }
    std::string lastAboutMissions()
    {
        std::string last;
        for (const Value& entry : journal("command"))
            if (const std::string text = rt::json::write(entry); text.find("extActPms") != text.npos)
                last = rt::replaceAll(text, "\\", "");
        return last;
    }
    static bool isFrozen() { return WaitingSrvCmd::instance().running() && !TouchPoints::isTouchable(); }

    std::string heard;
};

} // namespace

TEST_F(Stories, AnswersGoToTheServerAndTheChainedMissionWaitsForIt)
{
    enter();
    act(R"(control {"fault": {"where": 60, "kind": "silence", "times": 9}})");
    tell(R"({"s0": {"sText": "一", "gotoIndex": [1, -200], "gotoPar": ["x"]},
             "s1": {"sText": "二", "defSel": 2, "selTxt0": "甲", "selTxt1": "乙", "selTxt2": "丙",
                    "gotoIndex0": [-1], "gotoIndex1": [-1], "gotoIndex2": [2, -201], "gotoPar2": [1]},
             "s2": {"sText": "三", "gotoIndex": [3, -800], "gotoPar": ["market"]},
             "s3": {"sText": "四", "gotoIndex": [-2, -100], "gotoPar": ["next"]}})",
         "m1001");
    act("rest\ntap MsgBox_0\nuntil text 丙\nrest\ntap MsgBox_0\nuntil text 买一坛酒\nrest\ntap 看一场杂耍\ntap "
        "买一坛酒\ntap MsgBox_0");
    act("until text 四\nrest\ntap MsgBox_0\nframes 30");
    EXPECT_TRUE(isFrozen());
    write(R"({"s0": {"sText": "五", "gotoIndex": [-3]}})");
    ConMissionBase::instance().getTotalMissionCfg().set("next", parse(R"({"actionType": 3, "actionData": "own"})"));
    MsgBoxV1::showMsg("Test", "有客来访");
    EXPECT_EQ(stack(), "worldMap");
    EXPECT_NE(
        lastAboutMissions().find(
            R"([{"sId":"s0"},{"sId":"s1","optIndex":2},{"sId":"s2","optId":"market","optSltKeys":["wine","show"]}])"),
        std::string::npos)
        << lastAboutMissions();

    act(R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "food", "num": 1}}})"); // block 9, but no mission
    act("frames 2");
    EXPECT_TRUE(isFrozen());
    act(R"(control {"push": {"uid": "@", "number": 10009, "area": "personal@", "values": {"9": {"mission": {"m1001": {"checkTime": 1}}}}}})");
    act("until text 有客来访\nrest\nback\nuntil text 五\nrest\nback");
    EXPECT_EQ(heard, "");
}

TEST_F(Stories, TheWaitEndsAfterFiveSecondsOrWithTheConnection)
{
    enter();
    const auto begun = rt::App::instance().now();
    WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"never"});
    act("frames 40");
    WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"never"});
    ASSERT_TRUE(until([] { return !isFrozen(); }));
    EXPECT_NEAR(rt::App::instance().now() - begun, 5000, 200);

    WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"never"});
    WaitingSrvCmd::instance().afterwards([this] { heard = "chained"; });
    MsgBoxV1::showMsg("Test", "有客来访"); // comes first, and somebody else waits when it closes
    act("until text 有客来访");
    WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"never"});
    Sections::backSection();
    act("frames 10");
    EXPECT_EQ(heard, "");
    ASSERT_TRUE(until([this] { return heard == "chained"; }));
    heard.clear();

    WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"never"});
    WaitingSrvCmd::instance().afterwards([this] { heard = "chained"; });
    act(R"(control {"kick": {"uid": "@"}})");
    EXPECT_TRUE(until([] { return !Sections::isHeld; }, 10));
    EXPECT_EQ(heard, "");
}

TEST_F(Stories, WhoIsCutOffInAStoryIsAskedAtItsEndWhetherToConnectAgain)
{
    enter();
    tell(R"({"s0": {"sText": "一", "gotoIndex": [-2]}})", "m1001");
    act("until text 一\nrest\n"
        R"(control {"kick": {"uid": "@"}})");
    ASSERT_TRUE(until([] { return !StreamManager::instance().connected(); }));
    act("tap MsgBox_0\nuntil text 音信断了\ntap 重试\nuntil online");
}

// The server has no answer for him any more, not even to the end of his mission.
TEST_F(Stories, WhoseAccountIsUsedElsewhereIsToldAfterTheTalkAndBeforeAllElse)
{
    enter();
    tell(R"({"s0": {"sText": "一", "gotoIndex": [-2]}})", "m1001");
    act("until text 一");
    MsgBoxV1::showMsg("Test", "有客来访");
    test::TestClient(Servers::curServer()->port).takeOver(UserData::account(), UserData::password(), UserData::uid());
    act("frames 5\nrest\ntap MsgBox_0\nuntil text 已在别处登录\nrest\nback\nuntil screen Login");
}

// He goes elsewhere before its turn has come, and is called home while he hears it.
TEST_F(Stories, WhatAFightHasLeftForTheMapIsToldToItsEnd)
{
    enter();
    write(R"({"s0": {"sText": "[name]败走", "gotoIndex": [-3]}})");
    FlyBox::addFlyMsg("获得：粮草", "Test");
    Fight::addBackMapDo(parse(R"({"type": "story_play", "storyId": "own", "words": {"name": "黄巾"}})"));
    act("frames 2\ntap KivBottomBar::back1\nuntil screen DianJiangTai\nframes 40\ntap KivBottomBar::back0\nuntil text "
        "黄巾败走");
    Sections::show(RwdListBox::NAME, "Test", RwdListBox::createParamForLevelUp(RwdListBox::WINE, "更上一层"));
    Application::backToGameMainWindow();
    act("until text 更上一层\nframes 60\nback\nuntil text 黄巾败走\nrest\nback\nframes 30");
    EXPECT_EQ(stack(), "worldMap");
}

TEST_F(Stories, OneThatIsDueWhileARiderCrossesTheMapBeginsOnceHeHasArrived)
{
    enter();
    EffectState::setEffectState("Test", EffectState::HORSERUN);
    act(R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006"]}})"
        "\nframes 90");
    EXPECT_EQ(stack(), "worldMap");
    EffectState::setEffectState("Test", EffectState::NORMAL);
    act("until text 樊城的腰牌");
}

// A box that is read before the chained mission lets the map ask for it, too.
TEST_F(Stories, TheChapterForWhichMapAndMissionAskOpensOnce)
{
    enter();
    Sections::show(Chapter::NAME, "worldMap", Chapter::createParam());
    Sections::show(Chapter::NAME, "Test", parse(R"({"missId": "openChapter"})"));
    EXPECT_EQ(stack(), "worldMap Chapter");
}

TEST_F(Stories, AReportFromAMarchHoldsBackNoQuestion)
{
    enter();
    act("open Shop {\"type\": 3}\n"
        R"(control {"push": {"uid": "@", "number": 11, "values": {"": {"msgArr": [{"gid": "r1", "ok": 1}]}}}})"
        "\nframes 5");
    EXPECT_TRUE(Sections::isWaiting("MiniMsgBox")) << "it speaks from the map";
    act(R"(control {"kick": {"uid": "@"}})"
        "\nuntil text 音信断了\ntap 重试\nuntil online");
}

// On a wide stage the talk's button and the one that takes the prize stand at the same place.
struct InOneRhythm : Stories, testing::WithParamInterface<std::tuple<int, bool>>
{};

TEST_P(InOneRhythm, WhoeverTapsOnAtOnePlaceTakesThePrizeBehindATalk)
{
    const auto [rhythmMs, onPhone] = GetParam();
    enter(0, onPhone);
    act(R"(control {"conquer": {"uid": "@", "num": 2}})");
    act(R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006", "m1007", "m1003", "m1005"]}})");
    act("until screen RewardListBox\nframes 60\nback"); // a companion has joined
    tell(R"({"s0": {"sText": "一", "gotoIndex": [1]}, "s1": {"sText": "二", "gotoIndex": [-2]}})");
    act("until text 一\nrest");
    rt::Point place{};
    const auto begin = rt::App::instance().now();
    const auto isInTheFirst = [] { return Chapter::getShowStr().starts_with("序章"); };
    while (isInTheFirst() && rt::App::instance().now() < begin + 30'000) {
        for (const char* button : {"MsgBox_0", "Chapter_prize"})
            if (const auto seen = play::whereIs(button)) place = *seen;
        driver.tap(place.x, place.y);
        for (const auto next = rt::App::instance().now() + rhythmMs; rt::App::instance().now() < next;)
            driver.step();
    }
    EXPECT_FALSE(isInTheFirst()) << play::scene();
}
INSTANTIATE_TEST_SUITE_P(EachMs, InOneRhythm,
                         testing::Combine(testing::Values(100, 200, 500, 1000, 2000), testing::Bool()));

TEST_F(Stories, EachEndCallsItsOwnCallbackAndBrokenOnesSaySo)
{
    enter();
    const std::tuple<const char*, const char*, const char*> cases[]{
        {R"({"s0": {"type": 1, "winGotoIndex": -3}})", "on ", ""},
        {R"({"s0": {"type": 1, "termList": ["finish_0"], "winGotoIndex": -3, "lostGotoIndex": -4}})", "off ", ""},
        {R"({"s0": {"type": 1, "winGotoIndex": -2}})", "", ""},
        {R"({"s0": {"type": 1, "winGotoIndex": 4}})", "off ", "缺少第4号消息"},
        {R"({"s0": {"type": 1, "winGotoIndex": 1}, "s1": {"type": 1, "winGotoIndex": 0}})", "off ", "缺少第0号消息"},
        {R"({"s0": {"type": 7}})", "off ", "own.s0.7"},
        {R"({"s0": {"type": 1, "winGotoIndex": -9}})", "off ", "这个-9索引不对啊"}};
    for (const auto& [parts, called, complaint] : cases) {
        tell(parts);
        EXPECT_EQ(std::exchange(heard, ""), called) << parts;
        if (*complaint) act(rt::textOf("until text ", complaint, "\nrest\nback"));
        EXPECT_EQ(stack(), "worldMap") << parts;
    }

    tell(R"({"s0": {"sText": "可以不听", "gotoIndex": [-3]}})");
    act("rest\nback");
    EXPECT_EQ(heard, "off ");
}

TEST_F(Stories, TextsAreFilledAndBoxesStandOnTheMap)
{
    enter();
    tell(
        R"({"s0": {"sText": "[usrName]有[minPowGNum,1][minPowGNum,1]将，[custHpGNum,999999]满，计[missImsVal]", "gotoIndex": [1]},
             "s1": {"sIcon": "mScaleBig", "gotoIndex": [2]},
             "s2": {"sText": "在樊城", "sIcon": "g1003", "cityID": "cC4_6", "gotoIndex": [3]},
             "s3": {"sText": "在路上", "sIcon": "g1003", "cityID": ["cC4_6", "cC4_5"], "gotoIndex": [4]},
             "s4": {"sText": "去看看", "cancelBut": 12, "selTxt0": "clickZhangjie"}})");
    const int generals = UserData::getAreaData(UserData::pveKey(), "roles", "uR" + UserData::uid()).size();
    act(rt::textOf("until text ", UIdentity::instance().getUsrNickName(), "有", generals, generals,
                   "将，0满，计0\nrest\ntap MsgBox_0"));
    act("until text 在樊城\nrest\ntap 4 300\nuntil text 在路上\nuntil text 去看看\nrest\ntap 前往\nfollow\nuntil "
        "screen Chapter\nframes 90\nhome");
    EXPECT_EQ(heard, "off ");

    tell(R"({"s0": {"sText": "计[missImsVal]", "gotoIndex": [-1]}})", "m1001");
    act("until text 特殊统计节点缺失m1001\nrest\nback\nuntil text 计0");
}

TEST_F(Stories, WhoTapsAWindowAwayTwiceStillHearsTheTalkThatFollows)
{
    enter();
    act("open Chapter {}\nuntil screen Chapter");
    std::optional<rt::Point> cross;
    ASSERT_TRUE(until([&] { return (cross = play::whereIs("Chapter::topClose")).has_value(); }));
    act("tap Chapter::topClose\nuntil closed Chapter");
    MsgBoxV1::showMsg("Test", "别偷喝");
    act("until screen MsgBoxV1");
    driver.tap(cross->x, cross->y);
    act("frames 30\nuntil text 别偷喝");
}

TEST_F(Stories, AfterADefeatTheHandLeadsToTheFeastAndToALargerFurnace)
{
    enter();
    act("guide toBanquet\nfollow\nfollow\nfollow\nuntil screen GeneralDaYaQunChenBox\nhome\n"
        "guide toFurnace\nfollow\nfollow\nfollow\nfollow\nuntil text 可炼二品丹");
}

TEST_F(Stories, AButtonEndsTheStoryAndLeadsElsewhere)
{
    enter();
    const auto press = [&](int cancelBut) {
        heard.clear();
        tell(rt::textOf(
            R"({"s0": {"sText": "一", "gotoIndex": [-2], "gotoPar": ["http://127.0.0", "1/a"], "cancelBut": )",
            cancelBut, "}}"));
        act("rest\ntap MsgBox_1\nframes 5");
        EXPECT_EQ(heard, "off ") << cancelBut;
    };
    for (const auto& [cancelBut, screen] : {std::pair{3, "BindEmailWin"}, {7, "WebView"}, {8, "PayList"}}) {
        press(cancelBut);
        act(rt::textOf("until screen ", screen, "\nhome"));
    }
    press(6);
    EXPECT_EQ(driver.device().openedAddresses, std::vector<std::string>{"http://127.0.0.1/a"});

    press(9);
    EXPECT_TRUE(until([&] { return rt::json::write(rt::array(journal("command"))).find("115") != std::string::npos; }));

    act("home\ntap GBtnList_pvpArea\nuntil text 调兵"); // where there is no story
    tell(R"({"s0": {"sText": "二", "cancelBut": 12, "selTxt0": "clickZhangjie"}})");
    act("until text 二\nrest\ntap 前往\nfollow\nuntil screen Chapter");
}

TEST_F(Stories, TheRunnerRefusesWhatItCannotRun)
{
    enter();
    const Value missions = ConMissionBase::instance().getTotalMissionCfg();
    EXPECT_FALSE(AtvRunning::runUsrMission("nothing"));
    for (const char* row : {R"({"actionType": 3})", R"({"actionType": 5, "actionData": "x"})", R"({"actionType": 10})"})
    {
        missions.set("own", parse(row));
        EXPECT_FALSE(AtvRunning::runUsrMission("own")) << row;
    }
    missions.set("own", parse(R"({"actionType": 8, "actionData": "Future"})"));
    EXPECT_TRUE(AtvRunning::runUsrMission("own"));
    act("until text （Future）\nrest\nback");
    missions.set("own", parse(R"({"actionType": 0, "actionData": "more:"})"));
    EXPECT_TRUE(AtvRunning::runUsrMission("own"));
    EXPECT_EQ(stack(), "worldMap");

    for (const auto& [name, missId, why] : {std::tuple{"nobody's", "hubiao", "there is no event nobody's"},
                                            {"Hecheng", "hubiao", "hubiao is no mission of Hecheng"},
                                            {"Hecheng", "", " is no mission of Hecheng"}})
    {
        sendHome(NetCCmdType::DO_ATV_ACTION, {{"name", name}, {"missId", missId}});
        EXPECT_EQ(journal("refusal").back()["why"], why);
    }
}

TEST_F(Stories, AMealCallsFromTheListUntilItIsEaten)
{
    enter();
    act("city cC4_5\ntap 头一件事\nhear\nhome\nevent m2002");
    EXPECT_TRUE(AtvListWindow::isFuLiRwding());
    const int food = held("food");
    act("pick m2002\nuntil screen MsgBoxV1\nrest\ntap MsgBox_0\nuntil text 获得\nrest");
    EXPECT_EQ(held("food"), food + 1500);
    EXPECT_EQ(stack(), "worldMap AtvListWindow");
    EXPECT_FALSE(play::whereIs("午膳"));
    DoMissionAction::dispatchMissCompleteCmd("m2002"); // as on a line on which he has heard nothing of the first time
    EXPECT_TRUE(until([this] { return journal("refusal").size(); }));
    EXPECT_EQ(journal("refusal").back()["told"], false);

    act("home\nevent m2003\npick m2003\nuntil screen MsgBoxV1\ncontrol {\"clock\": \"+5h\"}\nrest\ntap MsgBox_0");
    expectText("refusal_over");
}
