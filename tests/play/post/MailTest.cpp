// The windows of mail and of guide rewards, played by taps.
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "runtime/app/Device.h"
#include "sections/showMissList/ShowMissList.h"
#include "tests/play/post/AtHome.h"
#include "utils/Cookie.h"
#include "utils/user/UserData.h"

using namespace game;

namespace {

struct Post : AtHome
{
    void openMail() { act("tap GBtnList_mail\ntap TFTab::MailListWindow_tab1\nuntil text 主公亲启"); }
    static int food() { return UMoneyFoodEtc::instance().getFood(); }

    void finishSpendingGoal()
    {
        control("deed", R"("key": "userMoneyCost", "num": 100)");
        driver.step(5);
        UMission::instance().doPveCityMissListRefreshCmd(true);
        ASSERT_TRUE(until([] { return UGuideMiss::instance().isGuideMissComplete("m1501"); }));
    }
};

} // namespace

TEST_F(Post, AMailArrivesInTheOpenListIsReadPagedPastAndClaimedOnce)
{
    openMail();
    act("drag 900 450 1200 450 3\nuntil text 告天下诸侯书\ndrag 1200 450 900 450 3\nuntil text 主公亲启");
    control("mail", R"("title": "借粮", "text": "<#ff0000>急</#>", "sender": "AA1f90000028", "weight": 2, "days": 1)");
    control("mail", R"("title": "送粮", "weight": 1, "rewards": [{"type": 9, "id": "food", "num": 7}])");
    act("until text 送粮\ntap 借粮\nuntil text 1/3\nuntil text @uid@");
    EXPECT_TRUE(reads("#ff0000")) << "a player's text holds no colours";
    EXPECT_FALSE(play::whereIs("MailDetail_left"));
    act("tap MailDetail_right\nuntil text 2/3\ntap MailDetail_right\nuntil text 3/3");
    EXPECT_FALSE(play::whereIs("MailDetail_right"));
    EXPECT_TRUE(until([] { return UMail::instance().getFirstUnreadMail()->mainType() == Mail::OF_SERVER; }));

    act(R"(control {"clock": "+2d"})");
    ASSERT_TRUE(until([] { return UMail::instance().normalMailVec().size() == 3; }));
    act("tap MailDetail_left\nuntil text 1/2\nuntil text 送粮");
    EXPECT_FALSE(play::whereIs("MailDetail_left")) << "the first has expired meanwhile";

    const int before = food();
    const rt::Point claim = *play::whereIs("MailDetail_1");
    driver.tap(claim.x, claim.y);
    driver.tap(claim.x, claim.y);
    ASSERT_TRUE(until([&] { return food() != before; }));
    EXPECT_EQ(logged("index:1"), 1);
    EXPECT_EQ(food(), before + 7);
}

TEST_F(Post, TheListStandsWhereHeHasLeftItToRead)
{
    control("mail", R"("title": "末信", "weight": -1)");
    control("mail", R"("title": "军报", "weight": 1, "times": 20)");
    act("tap GBtnList_mail\ntap TFTab::MailListWindow_tab1\nuntil text 军报\nrest");
    EXPECT_FALSE(reads("末信"));
    for (int drags = 0; !reads("末信") && drags < 9; ++drags)
        act("drag 900 600 900 200 12\nrest");
    act("tap 末信\nuntil screen MailDetail\nback\nuntil screen MailListWindow\nuntil text 末信");
}

TEST_F(Post, WhatWouldOverflowTheBarnIsAskedAboutFirst)
{
    control("mail", R"("title": "满仓", "rewards": [{"type": 9, "id": "food", "num": 90000000}])");
    openMail();
    const int before = food();
    act("tap 满仓\ntap MailDetail_1\nuntil screen MsgBoxV1\nback\nuntil screen MailDetail\ntap MailDetail_0");
    act("tap MailListWindow_btn_OneKeyDeal\nuntil screen MsgBoxV1\nback\nuntil screen MailListWindow");
    EXPECT_EQ(logged("all:true") + logged("index:1"), 0);

    act("tap MailListWindow_btn_OneKeyDeal\nuntil screen MsgBoxV1\ntap MsgBox_1");
    EXPECT_TRUE(until([&] { return food() > before && !UMail::instance().isRwdMailWaitingGet(); }));
    EXPECT_TRUE(until([] { return !UMail::instance().getFirstUnreadMail(); })) << "of both tabs";
}

TEST_F(Post, WhatSeveralMailsBringIsAddedUp)
{
    control("mail", R"("title": "送酒", "rewards": [{"type": 3, "id": "prop1008", "num": 5}])");
    openMail();
    act("until text 送酒\ntap MailListWindow_btn_OneKeyDeal\nuntil text 一品酒7");
}

TEST_F(Post, AMailsOwnButtonsOpenAPageOrAskBeforeTheyAreSent)
{
    control("mail",
            R"("title": "邀请", "buttons": [{"name": "btn_go", "actType": 5, "webUrl": "https://example.org/a"},)"
            R"({"name": "btn_sure", "actType": 6, "question": ""}])");
    openMail();
    act("tap 邀请\ntap MailDetail_1\nframes 2");
    EXPECT_EQ(driver.device().openedAddresses, std::vector<std::string>{"https://example.org/a"});
    act("tap MailDetail_2\nuntil text 可想好了\nback\nuntil screen MailDetail");
    EXPECT_EQ(logged("index:"), 0);
    act("tap MailDetail_2\nuntil text 可想好了\ntap MsgBox_1\nuntil screen MailListWindow");
    EXPECT_EQ(logged("index:2"), 1);
}

TEST_F(Post, GuideRewardsAreClaimedOneByOneOrAllAtOnceAndLeaveTheList)
{
    control("deed", R"("key": "userMoneyCost", "num": 37)");
    act("tap GBtnList_cityMissions\nuntil text 进度37/100\nuntil text 开府之资");
    const rt::Key first = UMail::instance().getGuideMissMailVec().at(0)->id();
    const rt::Point claim = *play::whereIs("ShowMissList_" + first.text());
    for (int tap = 0; tap < 2; ++tap)
        ShowMissList::instance().getTipObj(), ShowMissList::instance().doOutObj();
    EXPECT_TRUE(until([] { return !reads("开府之资"); }));
    EXPECT_EQ(logged("mailId:"), 1);
    act("tap ShowMissList_yijian\nuntil text 没有可领");

    control("mail", R"("title": "又一封", "type": 3, "times": 9, "rewards": [{"type": 9, "id": "food", "num": 1}])");
    finishSpendingGoal();
    act("until text 又一封\nrest");
    const int before = food();
    driver.tap(claim.x, claim.y);
    ASSERT_TRUE(until([&] { return food() == before + 1; }));
    act("rest\ntap ShowMissList_yijian");
    EXPECT_TRUE(
        until([] { return UGuideMiss::instance().isSmallRwdGot("m1501") && !reads("又一封") && !reads("累计花费"); }));
    EXPECT_EQ(food(), before + 9) << "those out of view too";
    EXPECT_FALSE(ShowMissList::hasPrize());
}

TEST_F(Post, TheFightsInTheOpenListAreTodaysAlsoAfterMidnight)
{
    control("conquer", R"("num": 8)");
    const auto toMidnight = GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_END) - now();
    act(rt::textOf(R"(control {"clock": ")", toMidnight - 20, R"("})"));
    control("push", R"("number": 91, "values": {})");
    act("home\ntap GBtnList_cityMissions\ntap 战事\nuntil text 秒后收兵\nuntil text 小时");
    act(R"(control {"clock": "+1d"})"
        "\nframes 60\nuntil text 小时");

    act("home\nevent tongmian\ntap GBtnList_cityMissions\ntap 战事\nrest\ntap ShowMissList_tongmian\nuntil screen "
        "WorldBoss\nhome\ntap GBtnList_cityMissions\ntap 战事\nuntil text 讨伐铜面鬼\nevent tongmian_rank");
    EXPECT_TRUE(until([] { return !reads("讨伐铜面鬼"); })) << "it is over";
}

TEST_F(Post, TheBubbleOnTheMapCollectsAPrizeAndTellsOfTheNextMission)
{
    const auto redraw = [&] {
        Sections::tryDispatchEvt(true);
        driver.step(3);
    };
    redraw();
    EXPECT_FALSE(reads("开府之资")) << "before the last chapter is done";
    mainBlock().set("chapter", rt::json::parse(R"({"list": [], "listOkTime": 1})"));
    redraw();
    EXPECT_TRUE(reads("开府之资"));

    act(R"(control {"fault": {"where": 208, "kind": "silence", "times": 1}})");
    act("tap BtnListR::BtnListR\nframes 60");
    EXPECT_TRUE(reads("开府之资")) << "the prize has not come, so it is offered again";
    act("tap BtnListR::BtnListR\nuntil text 累计花费一百元宝");
    EXPECT_FALSE(ShowMissList::hasPrize());

    act("rest");
    Cookie::user().set("showMissWord", false);
    UserData::update({.area = UserData::personalKey(),
                      .rootKey = "9",
                      .value = rt::json::parse(R"({"mission": {"m1501": {"running": 0}}})")});
    EXPECT_FALSE(play::whereIs("BtnListR::BtnListR")) << "it follows its mission at once";
}

TEST_F(Post, TheTipNamesAPrizeUntilItLapsesAndASmallRewardIsDrawnOnce)
{
    auto& list = ShowMissList::instance();
    UMail::instance().setLitterMailPrize(UMail::instance().getGuideMissMailVec().at(0)->id());
    EXPECT_EQ(list.getTipObj().tip, "累计花费一百元宝");
    EXPECT_FALSE(list.tipObj.prize);
    list.doOutObj();
    act("until text 不生崽\nhome");

    finishSpendingGoal();
    EXPECT_TRUE(list.getTipObj().prize);
    const rt::Value drawn = ShowMissList::getUsrCookieRwdid("m1501");
    EXPECT_TRUE(drawn.text().starts_with("smallRew_"));
    EXPECT_EQ(ShowMissList::rwdIdOf("m1501"), "miss_m1501") << "its own reward goes first";

    act(R"(control {"clock": "+8d"})");
    logged("");
    EXPECT_TRUE(list.getTipObj().prize) << "once drawn, it waits";
    EXPECT_EQ(ShowMissList::getUsrCookieRwdid("m1501", true), drawn);
    ShowMissList::setUsrCookieRwdid("m1501", 0);
    EXPECT_TRUE(list.getTipObj().prize) << "no week is too long";
    ConBasicPubBase::instance().getBasicPubKeyVal("showMissList").set("prizeOutTime", 7 * 86400);
    ShowMissList::setUsrCookieRwdid("m1501", 0);
    EXPECT_FALSE(list.getTipObj().prize);
}

TEST_F(Post, TodaysFightsCountDownAndTwoThatAreWonBothLeave)
{
    const rt::Value fight = rt::json::parse(R"({"actionType": 0, "genIcon": "g1080", "city": "cC9_9", "finishType": 1,
        "ruleObj": {"start_0": {"handleMode": "nowTimeComp", "mainPar": [0, 86399]}}})");
    const rt::Value missions = ConMissionBase::instance().getTotalMissionCfg(), calendar = rt::deepCopy(missions);
    for (const auto& [id, row] : calendar.entries()) // its own fights would push these out of view
        if (row["city"] == "cC9_9" && ConMissionBase::isFight(rt::toInt(row["actionType"]))) missions.erase(id);
    for (const std::string id : {"fightA", "fightB", "fightC"}) {
        const rt::Value row = rt::deepCopy(fight);
        row.set("genName", id);
        missions.set(id, row);
    }
    UGuideMiss::instance().dispose();
    UGuideMiss::instance().init();
    Cookie::user().clear(); // which remembers today's hours
    act("tap GBtnList_cityMissions\ntap 战事\nuntil text fightC\nuntil text 后收兵");

    const std::int64_t now = game::now();
    const rt::Value won =
        rt::record({{"running", 0}, {"finishTimes", 1}, {"startLastTime", now}, {"finishLastTime", now}});
    UserData::update({.area = UserData::personalKey(),
                      .rootKey = "9",
                      .value = rt::record({{"mission", rt::record({{"fightA", won}, {"fightB", won}})}})});
    driver.step(3);
    EXPECT_TRUE(!reads("fightA") && !reads("fightB") && reads("fightC"));
}

TEST_F(Post, StartedMissionsStandInGroupsBehindTheEarliestOfTheBestColour)
{
    const std::tuple<const char*, int, const char*, int> rows[]{{"a", 1, "x", 1}, {"b", 4, "y", 9},  {"c", 4, "z", 5},
                                                                {"d", 0, "z", 1}, {"e", 10, "x", 7}, {"f", 1, "y", 1},
                                                                {"g", 4, "x", 2}};
    std::vector<rt::Ref<Mission>> started;
    for (const auto& [id, color, group, time] : rows) {
        ConMissionBase::instance().getTotalMissionCfg().set(id, rt::record({{"tipColor", color}, {"group", group}}));
        UMission::instance().getMissObj(id).set("startLastTime", time);
        started.emplace_back(Mission::getObject("Test"))->resetMission(id);
    }
    std::string order;
    for (const auto& mission : ShowMissList::inGroups(started))
        order += mission->id().text();
    EXPECT_EQ(order, "egacdbf");
}
