// A player governs by taps: he raises cities and stores, spies, appoints, renames, and claims a chapter.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/Send.h"
#include "basic/play/Pace.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "sections/chapter/Chapter.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"
#include "sections/message/FlyBox.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "tests/play/roster/Mustered.h"
#include "utils/events/KeptPlace.h"
#include "utils/events/TouchGuideManager.h"

using namespace game;

namespace {

struct Governing : Mustered
{
    void begin()
    {
        start(720, 1280);
        act("enter");
    }
    void openCity(std::string_view key, std::string_view area = "")
    {
        act(rt::textOf(R"(open CityDetail {"area": ")", area, R"(", "cityKey": ")", key, "\"}\nframes 2"));
    }
    void openSharedPage(std::string_view fields)
    {
        act(rt::textOf(R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": )", fields, "}}"));
        act(R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "userMoney", "num": 500}]}})");
        act("expect pvpAllUser_1.citys.cC0_0.lv 2\nframes 5\nhome");
        openCity("cC0_0", "pvpAllUser_1");
        act("until text ◥60\ntap 详情\nuntil screen CityMainDetailWindow");
    }
    static int held(const char* wealth) { return rt::toInt(mainBlock()[wealth]); }
    void expectHeld(const char* wealth, int amount) { act(rt::textOf("expect personal@.9.", wealth, " ", amount)); }
};

} // namespace

TEST_F(Governing, ACityRisesForNothingAtFirstAndThenForItsPrice)
{
    begin();
    act(R"(control {"conquer": {"uid": "@", "num": 1}})");
    const int money = held("gameMoney");
    act("frames 5\nhome");
    openCity("cC4_5");
    act("tap PubWinCityDetail_gotoLvUp\ntap PubWinCityDetail_sureLvUp\nexpect qmPve@.citys.cC4_5.lv 1");
    act("until text ▽1000\ntap PubWinCityDetail_sureLvUp\nexpect qmPve@.citys.cC4_5.lv 2");
    EXPECT_EQ(held("gameMoney"), money);

    act("tap PubWinCityDetail_sureLvUp");
    expectText("city_cityPveNumMin1", rt::record({{"lv", 3}, {"num", 4}}));
    act("tap MsgBox_0\n"
        R"(control {"conquer": {"uid": "@", "num": 11}})"
        "\nframes 10\ntap PubWinCityDetail_sureLvUp\nexpect qmPve@.citys.cC4_5.lv 3");
    expectHeld("gameMoney", money - 4000);
    EXPECT_EQ(screen(), "CityDetail");
}

TEST_F(Governing, OnItsDayARiseCostsHalf)
{
    begin();
    act(R"(control {"conquer": {"uid": "@", "num": 11}}
control {"finish": {"uid": "@", "missIds": ["m1005"]}}
event mz_Chengchi1)");
    const SLGDraw& map = SLGDraw::getInstance();
    map.setCameraCity("cC2_2", true);
    act("pick mz_Chengchi1\nuntil text 12/36\nrest"); // his own land
    EXPECT_NEAR(map.getCitySprXY("cC4_5")->x, 360, 9) << "the camera stands over his seat";
    const int money = held("gameMoney");
    openCity("cC4_5");
    act("tap PubWinCityDetail_gotoLvUp\ntap 半价升级\nexpect qmPve@.citys.cC4_5.lv 1");
    expectHeld("gameMoney", money - 500);
}

TEST_F(Governing, ASpyIsPaidAndOpensTheCityToView)
{
    begin();
    const auto spyOut = [&](const char* key) {
        const auto city = UCityList::instance().getCity(UserData::pveKey(), key);
        for (int sent = 0; sent < 20 && !city->citySpy().isSpyEffectRemain(); ++sent) {
            const int money = held("gameMoney");
            openCity(key);
            act("tap PubWinCityDetail_gotoSpy\nuntil text 60%\ntap PubWinCityDetail_sureSpy\nuntil closed CityDetail");
            expectHeld("gameMoney", money - 200 * (city->lv() + 1));
        }
        openCity(key);
        return city;
    };
    const auto city = spyOut("cC4_6");
    expectText("cityDetail_spyEffectLeftTime");
    act("tap PubWinCityDetail_detail\nuntil text ▽0");
    EXPECT_EQ(Sections::getSectionFromSecList("CityDetail"), nullptr);
    act("home");
    openCity("cC4_6");
    act("tap PubWinCityDetail_general\nuntil screen DianJiangTai\nuntil text " + city->getGenList().at(0)->name());

    act("home");
    spyOut("cC5_5"); // which has no owner
    expectText("cityDetail_noGenerals");
    act("tap PubWinCityDetail_general\nuntil screen DianJiangTai");
    expectText("cityDetail_militia");

    act("home\nguide m1002\nfollow\nfollow\nuntil screen GenReadyFightWindow"); // the hand still knows the way
    act("home\nguide m1002\nframes 30\n"
        R"(control {"conquer": {"uid": "@", "num": 1}})"
        "\nframes 30");
    EXPECT_FALSE(TouchGuideManager::recordParam["cityKey"].truthy()) << "it would hold up the story";
    EXPECT_FALSE(city->citySpy().isSpyEffectRemain());
}

TEST_F(Governing, ThePopUpOfACityKeepsToThatCityAndToWhoseItIs)
{
    begin();
    openCity("cC4_6");
    act(R"(tap 谍报
control {"push": {"uid": "@", "number": 52, "values": {"": {"cityKey": "cC3_5", "caught": 1}}}})");
    expectText("cityDetail_spyCaught"); // of a city that he has left meanwhile
    EXPECT_EQ(screen(), "CityDetail");

    openSharedPage(R"({"lv": 2})");
    act("tap 升级\nuntil text ◥60");
    const auto lose = [&] {
        act(R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"lv": 2, "masterId": "AA1f90000001"}}})");
    };
    lose();
    act("until text 攻 打\nback\nuntil screen CityMainDetailWindow\nuntil text 此城临边");

    act(R"(control {"enfeoff": {"uid": "@", "cityKey": "cC2_2"}})"
        "\nhome");
    openCity("cC2_2", "pvpAllUser_1");
    act("tap 详情\nuntil screen CityMainDetailWindow\nrest");
    EXPECT_EQ(play::scene().find("此城临边"), std::string::npos) << "it lies inland";
}

TEST_F(Governing, ToThinkBetterOfARiseOrASpyOnlyClosesThePopUp)
{
    begin();
    for (const auto& [city, question] : {std::pair{"cC4_5", "升级"}, {"cC4_6", "谍报"}}) {
        openCity(city);
        act(rt::textOf("tap ", question, "\ntap 取消\nuntil closed CityDetail\nframes 20"));
        EXPECT_EQ(screen(), "worldMap") << question;
    }
}

TEST_F(Governing, APlayersCityNamesHim)
{
    begin();
    openCity("cC2_2", "pvpAllUser_1");
    const auto owner = UsrInfoList::instance().getUsrInfo(
        "Test", UCityList::instance().getCity(UserData::pvpKey(), "cC2_2")->masterId());
    ASSERT_TRUE(play::waitFor(driver, [&] { return !owner->nickName().empty(); }));
    act("until text " + owner->nickName());
}

TEST_F(Governing, ASecretaryIsAppointedAndDismissedAndAnUnfitOneIsRefused)
{
    begin();
    const auto soldier = own(&General::isGeneral).at(0);
    sendHome(NetCCmdType::CITY_APPOINT_DISMISS,
             {{"cityKey", "cC4_5"}, {"type", 1}, {"secType", 1}, {"genKey", soldier->genKey()}});

    openCity("cC4_5");
    act("tap 详情\ntap 委任\ntap CityMainDetailWindow::agricultureClickFun\nuntil screen GenSltWindow\ntap 确定");
    expectText("cityMainDetal_Noweiren_sureClose");
    act("tap MsgBox_0\nuntil screen GenSltWindow");
    tapCard(soldier);
    act("frames 8\ntap 确定\nuntil closed GenSltWindow\nuntil text " + soldier->name());
    const auto city = UCityList::instance().getCity(UserData::pveKey(), "cC4_5");
    EXPECT_EQ(city->citySec().getAgricSec(), soldier);
    EXPECT_EQ(city->citySec().getBizSec(), nullptr);

    act("tap CityMainDetailWindow::agricultureClickFun\ntap MsgBox_1\nuntil text 司农");
    EXPECT_EQ(city->citySec().getAgricSec(), nullptr);
}

TEST_F(Governing, ASharedCityEndsItsTributeAndTakesAFreeName)
{
    begin();
    openSharedPage(R"({"lv": 2, "plunderId": "AA1f90000001"})");
    act("tap 何为上贡\nuntil screen MsgBoxV1");
    expectText("shanggong_des");
    act("back\nuntil closed MsgBoxV1");
    const int gold = held("userMoney");
    act("tap 解除\ntap MsgBox_1");
    expectHeld("userMoney", gold - 50);

    const auto rename = [&](std::string_view name) {
        act(rt::textOf("tap CityMainDetailWindow::cityName\nframes 10\ntap ModifyCityNameWin::textBox\nframes 2\ntype ",
                       name, "\nframes 2\ntap 确定"));
    };
    rename("a&b");
    expectText("user_invalidchar");
    act("back\nuntil closed ModifyCityNameWin");
    rename("洛阳"); // is taken
    rename("朱印");
    act("expect pvpAllUser_1.citys.cC0_0.name 朱印");
    expectHeld("userMoney", gold - 150);
    EXPECT_EQ(UCityList::instance().getCityName(UserData::pvpKey(), "cC0_0"), "朱印");

    act("tap 委任\ntap CityMainDetailWindow::medicGenClickFun");
    expectText("cityMainDetal_NoGenSelect_Yishi");

    act("home\ntap GBtnList_pvpArea\ncity cC0_0\ntap 详情");
    rename("墨泉");
    act("home\nuntil text 墨泉"); // on the map
}

TEST_F(Governing, ABattleArrayIsSavedAndFoundAgain)
{
    begin();
    openSharedPage(R"({"lv": 2})");
    act("tap 布阵\nuntil screen GenReadyFightWindow\nframes 10\ntap 一键出战\nframes 8");
    const std::string chosen = keysOf(picker().getSltFtTeamMembers());
    ASSERT_EQ(picker().selectVec().size(), 4u);
    act("tap 确定\nuntil closed GenReadyFightWindow\nexpect pvpAllUser_1.citys.cC0_0.sceneObj.scene.0.3 0");

    act("tap 布阵\nuntil screen GenReadyFightWindow");
    EXPECT_EQ(keysOf(picker().getSltFtTeamMembers()), chosen);
}

TEST_F(Governing, TheCofferRisesAsFarAsHisVipLevelAllows)
{
    begin();
    const int money = held("gameMoney");
    act("tap MoneyFoodEtcBar::TopBar_0_2back\nuntil text 钱库 1级\ntap PubWinCofferBarn_ok\nuntil screen "
        "RewardListBox");
    expectHeld("gameMoney", money - 800);
    act("frames 60\nback\nuntil screen CofferBarn\nuntil text 钱库 2级");

    const int most = rt::toInt(rules::vipValue(clientTables(), "warehouseMaxLvNum", 0));
    for (int level = 2; level < most; ++level)
        act("tap PubWinCofferBarn_ok\nuntil screen RewardListBox\nframes 60\nback\nuntil screen CofferBarn");
    act("tap PubWinCofferBarn_ok\nuntil text 级方可再扩建");
    EXPECT_EQ(held("cofferLv"), most - 1);
}

TEST_F(Governing, AChapterIsClaimedAndTheNextOneShows)
{
    begin();
    act("tap GBtnList_juQing\nuntil screen Chapter\nframes 45");
    std::filesystem::create_directories("build/pictures");
    driver.savePicture("build/pictures/chapter-opening.png");
    EXPECT_TRUE(TouchObjects::whereToTap("Chapter", "opening"));
    act("frames 20\ntap 360 640");
    ASSERT_TRUE(until([] { return !TouchObjects::whereToTap("Chapter", "opening"); }));
    EXPECT_TRUE(KeptPlace::holds({360, 640})) << "the next tap on the title would press a row";
    act("until text 进度 1/5\ntap 攻取樊城");
    expectText("chapter_later");
    act("tap Chapter_sure\nuntil closed Chapter");
    EXPECT_FALSE(Chapter::instance().isDue());

    act("tap GBtnList_juQing\nuntil screen Chapter"); // its last missions end while he reads
    act(R"(control {"conquer": {"uid": "@", "num": 2}})");
    act(R"(control {"finish": {"uid": "@", "missIds": ["m1001", "m1006", "m1007", "m1003", "m1005"]}})");
    act("expect personal@.9.mission.m1005.finishTimes 1");
    EXPECT_EQ(Chapter::getShowStr(), "序章 白水起兵 5/5");
    act("until screen RewardListBox\nframes 60\nback"); // a companion has joined
    act("until text 进度 5/5\nuntil text 领 取\nhome");
    EXPECT_TRUE(Chapter::instance().isDue());

    act("logout\nuntil text 进入山河");
    EXPECT_FALSE(Chapter::instance().isDue());
    act("tap 进入山河\nuntil screen Chapter"); // together with the map
    EXPECT_TRUE(until([] { return bool(HalfWinMask::instance().screenMaskImage()); }, 5));
    act("back");

    act(R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "gameMoney", "num": 900000}]}})"
        "\nframes 10");
    const int gold = held("userMoney"), money = held("gameMoney");
    act("open CofferBarn {}\nback\nuntil screen Chapter\nuntil text 进度 5/5\nback\nuntil screen worldMap");
    act("open CofferBarn {}\nback\nuntil screen Chapter\ntap Chapter_prize");
    expectHeld("userMoney", gold + 100);
    EXPECT_EQ(held("gameMoney"), money + 5000) << "a full coffer takes prizes";
    act("frames 40");
    EXPECT_TRUE(TouchObjects::whereToTap("Chapter", "opening"));
    EXPECT_FALSE(FlyBox::instance().isFlying()) << "across the title";
    act("until text 获得\nuntil text 襄水之南");

    act("tap Chapter_go_m1101\nuntil text 献过十二策\nrest\ntap MsgBox_0\nuntil text 这封回信\nrest");
    act("tap 640 60\nframes 30\nuntil text 这封回信"); // beside the box, which would end the talk and begin it anew
}

TEST(Government, PercentagesAreCutButLoseNothingToRounding)
{
    for (const auto& [share, percent] : {std::pair{0.29, 29}, {0.555, 55}, {3 / 10.0, 30}, {0.0, 0}})
        EXPECT_EQ(rules::wholePercent(share), percent);
}
