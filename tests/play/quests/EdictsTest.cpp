// The secret edicts.
#include "basic/usrdtsystem/GConDtSystem.h"
#include "sections/yidaizhao/YiDaiZhao.h"
#include "tests/play/quests/Quester.h"

using namespace game;
using rt::Value;

namespace {

struct Edicts : Quester
{
    static YiDaiZhao& window() { return YiDaiZhao::instance(); }
    static Value held() { return record("yidaizhao"); }
    static Value rowOf(const std::string& id) { return GConDtSystem::instance().getConfigData("letterMission")[id]; }

    void openList()
    {
        byButton("atvlist", "yidaizhao");
        act("tap 开始\nuntil text 只可择其一");
    }
    std::string choose(int place)
    {
        const std::string id = held()["missArr"][place].text();
        act(rt::textOf("tap yidaizhao_offer", place, "\nrest\ntap 确定"));
        return id;
    }
    bool refusesTo(int action, const std::string& id, std::string_view why)
    {
        return refusesEvent("yidaizhao", "edicts",
                            rt::textOf(R"({"actType": )", action, R"(, "missId": ")", id, R"("})"), why);
    }
};

} // namespace

TEST_F(Edicts, OneIsCarriedOutAndClaimedAndTheNextWaitsForTwoCalendarDays)
{
    begin();
    EXPECT_EQ(window().getYdzConditionState(), -1);
    openList();
    EXPECT_EQ(window().getYdzConditionState(), 0);
    const std::string id = choose(0);
    act("until text 密诏在身\ntap 复命\nuntil text 还没办成\ntap MsgBox_0");
    EXPECT_TRUE(refusesTo(3, id, "youHasNotFinishMiss"));
    EXPECT_TRUE(refusesTo(1, held()["missArr"][1].text(), "isAlreadyMissGotNumLmt"));
    EXPECT_EQ(window().getHuodongState(), 0);

    tapUntil("home\ncity cC4_5\ntap " + rowOf(id)["name"].text() + "\nhear",
             [] { return window().getHuodongState() == 1; });
    const int copper = Producer::held("gameMoney");
    byButton("atvlist", "yidaizhao");
    act("tap 复命\nuntil text 只可择其一");
    EXPECT_GT(Producer::held("gameMoney"), copper);
    EXPECT_EQ(window().getYdzCompleteMissNum(), 1);
    EXPECT_TRUE(refusesTo(3, id, "missAlreadyComplete"));

    waitUntil(now() + 37 * 3600); // late on the next day
    openList();
    const std::string next = choose(0);
    act("until text 须隔一日\ntap MsgBox_0");
    EXPECT_TRUE(refusesTo(1, next, "missGetHasDaysInterval"));
    waitUntil(now() + 3700);
    act("tap 确定\nuntil text 密诏在身"); // the pop-up is still there
    EXPECT_TRUE(window().isYdzMissGet(next));
}

TEST_F(Edicts, ARefreshCostsWithinItsCoolDownAndAnEdictGivenUpBeginsAnew)
{
    begin();
    give("userMoney", 100);
    openList();
    const int gold = Producer::held("userMoney");
    const auto refresh = [&](const char* taps) {
        const std::string first = held()["missArr"][0].text();
        tapUntil(taps, [&] { return held()["missArr"][0] != first; });
    };
    refresh("tap 换一批\ntap MsgBox_1");
    waitUntil(now() + 28800);
    NetworkBasic::respond(false); // he taps again before the first answer comes
    act("tap 换一批\ntap 换一批");
    NetworkBasic::respond(true);
    refresh("frames 30");
    EXPECT_EQ(Producer::held("userMoney"), gold - 10);

    const std::string id = held()["missArr"][2].text(), mission = rowOf(id)["finishID"].text();
    act("tap yidaizhao_offer2\nrest\nback\nrest");
    EXPECT_EQ(screen(), "yidaizhao") << "the back key closes only the pop-up";
    choose(2);
    act("until text 密诏在身");
    const std::string deed = GConDtSystem::instance().getConfigData("IMSCfg")[mission]["key"].text();
    doDeed(deed, 2);
    until([&] { return UAny::instance().getMissAny(mission) == 2; });
    act("tap 放弃\ntap MsgBox_1\nuntil text 只可择其一");
    daysLater(2);
    choose(2);
    act("until text 密诏在身");
    EXPECT_EQ(UAny::instance().getMissAny(mission), 0);
    doDeed(deed, 500);
    daysLater(1);
    untilServed([] { return window().getYdzConditionState() == 2; });
}

TEST_F(Edicts, AfterTheLastAllComeRoundAgain)
{
    begin();
    const auto ask = [&](int action, const std::string& id) {
        send(86, rt::textOf(R"({"name": "yidaizhao", "missId": "edicts", "data": {"actType": )", action,
                            R"(, "missId": ")", id, R"("}})"));
        sync();
    };
    std::string id;
    const auto takeNext = [&] {
        ask(0, "");
        ask(1, id = held()["missArr"][0].text());
        ASSERT_EQ(window().getYdzConditionState(), 1) << id;
    };
    for (int done = 0; done < 12; ++done) {
        takeNext();
        if (id == "ydz6") // two trials
            act("home\ntap GBtnList_cityMissions\ntap ShowMissList_ydzMiss6\ntap 前往\nfollow\nuntil text 山口护镖");
        act(rt::textOf(R"(control {"finish": {"uid": "@", "missIds": [")", rowOf(id)["finishID"], R"("]}})"));
        ask(3, id);
        daysLater(2);
    }
    EXPECT_EQ(window().getYdzCompleteMissNum(), 12);
    takeNext();
    tapUntil("home\ncity cC4_5\ntap " + rowOf(id)["name"].text() + "\nhear",
             [] { return window().getHuodongState() == 1; });
}

TEST_F(Edicts, HeAsksToDeleteUnknownOnesOnlyWhileHeHasTheTable)
{
    begin();
    window().atvUserData().ensure("missRd", "lost").set("state", 1);
    EXPECT_EQ(window().getYdzCompleteMissNum(), 0);
    EXPECT_EQ(logged("command", R"("actType":4)"), 0);
    window().atvUserData().ensure("missRd", "lost").set("state", 1);
    EXPECT_EQ(window().getYdzRunningMissNum(), 0);
    window().atvUserData().erase("missRd");
    const int asked = logged("command", R"("actType":4)");
    EXPECT_GE(asked, 1);

    GConDtSystem::instance().getConfigData("letterMission").clear();
    window().atvUserData().ensure("missRd", "ydz1").set("state", 1);
    EXPECT_EQ(window().getHuodongState(), 0);
    EXPECT_EQ(logged("command", R"("actType":4)"), asked);
}
