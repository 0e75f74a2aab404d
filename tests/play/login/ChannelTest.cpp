// The whole game as a channel gives it out, and on a phone that reminds the player.
#include "tests/play/LiveGame.h"

#include "ane/JPushManager.h"
#include "ane/KivNotification.h"
#include "ane/kivpubfun.h"
#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "loginAndPay/LoginPay.h"
#include "manager/TalkingDataManager.h"
#include "manager/TalkingdataTrackManager.h"
#include "pushnotifications/PushNotifications.h"
#include "runtime/app/Facts.h"
#include "sections/progressBar/ProgressBar.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/ChannelSettings.h"
#include "utils/Cookie.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;

namespace {

struct ChannelBuild : testing::Test, LiveGame
{
    void startOn(const char* device, const Value& configuration = {})
    {
        rt::Facts::instance().becomeLike(device);
        start(720, 1280, configuration);
    }
    void goAway() { act("minimise\nframes 3"); }
    void comeBack() { act("restore\nframes 3"); }
    static bool holds(const std::string& diary, std::string_view entry) { return diary.find(entry) != diary.npos; }
};

TEST_F(ChannelBuild, ItsUserGetsAnAccountOnlyAfterTheCheckAndLeavesWhenItSaysSo)
{
    const auto library = ScriptedBinding::put(driver, "com.kiv.ane.tavin.TavinExtension");
    startOn("android", rt::record({{"platFormType", "tavin"},
                                   {"loginType", "tavin"},
                                   {"suffix", "@tavin.kiv"},
                                   {"userURL", web() + "/channel/tavin"}}));
    act(R"(control {"ticket": {"uin": "a.b-1", "token": "good"}})"
        "\nframes 30\ntap LoginMainUI_quick\nframes 2");
    EXPECT_EQ(library->take(), "setDebug(false) init() login()");
    library->report("login_success", R"({"openId": "a.b-1", "token": "forged"})");
    ASSERT_TRUE(driver.stepUntil([] { return LoginPay::sdkAccountObj()["code"] == LoginPay::Err_login; }, 600));
    act("frames 30\nuntil screen Login");
    EXPECT_EQ(UserData::uid(), "");

    std::string first;
    for (int visit = 0; visit < 2; ++visit) {
        library->report("logout");
        act("frames 30");
        library->report("login_success", R"({"openId": "a.b-1", "token": "good"})");
        act("until screen worldMap");
        EXPECT_EQ(UserData::account(), "ab1@tavin.kiv");
        if (visit == 0) first = UserData::uid();
        EXPECT_EQ(UserData::uid(), first);
        ASSERT_TRUE(driver.stepUntil([&] { return holds(library->diary, "setRoleData(\"" + first); }, 600));
        library->take();

        ProgressBar::showProgress("Test", 50, "", 5);
        library->report("logout");
        act("frames 20");
        EXPECT_TRUE(Application::isLogin());
        ProgressBar::hideProgress("Test");
        act("until screen Login");
        EXPECT_TRUE(driver.stepUntil([&] { return holds(library->diary, "login()"); }, 300)) << "it asks anew";
    }
    Application::exit();
    EXPECT_TRUE(rt::App::instance().isExiting());
}

TEST_F(ChannelBuild, AccountsAndPasswordsFollowTheRuleThatStoredOnesRestOn)
{
    startOn("windows", rt::record({{"suffix", ""}}));
    ApplicationConfigure::BASE64_CHARS_Encode = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=";
    ApplicationConfigure::MD5_CHARS_Encode = "abcd1234";
    ChannelSettings::agreed = rt::json::parse(R"({"passwordGroups": [3, 1, 4, 0, 5, 9, 2, 6, 8, 7]})");
    LoginPay::ActCallBack = rt::handler(this, [] {});
    const auto resultFor = [](const char* uin) {
        LoginPay::ActComplete(LoginPay::Success, rt::record({{"uin", uin}}));
        return LoginPay::sdkAccountObj();
    };
    EXPECT_EQ(resultFor("{u_1}")["account"], "u1@undefined.kiv");
    EXPECT_EQ(resultFor("{u_1}")["psw"], "ba249828ae");
    EXPECT_EQ(rt::json::write(resultFor("-.-")), R"({"code":-3})");
}

TEST_F(ChannelBuild, AnAndroidPhoneIsLeftRemindersInTheirOrder)
{
    const auto device = ScriptedBinding::put(driver, kivpubfun::EXTENSION_ID);
    std::vector<std::pair<int, std::string>> alarms;
    device->meanwhile["kivAlarmNotify"] = [&] {
        const auto& given = device->asked["kivAlarmNotify"];
        EXPECT_EQ(rt::textOf(given[2], given[4], given[6]), rt::textOf("朱印山河", alarms.size() + 1, "FLAG_NO_CLEAR"));
        alarms.emplace_back(rt::toInt(given[0]), given[3].text());
    };
    startOn("android");
    goAway();
    comeBack();
    EXPECT_TRUE(alarms.empty()) << "nobody is logged in";

    act("enter");
    PushNotifications::getInstance().AddPushMessage(30 * 86400, "a month");
    goAway();
    ASSERT_GT(alarms.size(), 2u);
    EXPECT_TRUE(std::ranges::is_sorted(alarms, {}, &std::pair<int, std::string>::first));
    EXPECT_EQ(alarms.back(), std::pair(INT32_MAX, std::string("a month")));
    const auto all = std::exchange(alarms, {}).size();

    Cookie::user().set("msgNum", 250);
    device->take();
    comeBack();
    EXPECT_TRUE(holds(device->diary, "kivClearAlarmNotify(250) kivClearNotification(250)"));
    for (const char* name : {"CityTax", "DrugWine", "LiveTask", "Jpsx", "MonthCard", "DianMao", "GenTask"})
        Cookie::user().set(rt::textOf("PushMsg_", name), 0);
    goAway();
    EXPECT_LT(alarms.size(), all - 1);
}

TEST_F(ChannelBuild, AnIPhoneGetsThemThroughThePushService)
{
    const auto service = ScriptedBinding::put(driver, JPushManager::LIBRARY);
    driver.device().extensions[KivNotification::EXTENSION_ID] = service;
    startOn("ios");
    act("enter");
    PushNotifications::getInstance().AddPushMessage(-1, "first");
    goAway();
    EXPECT_TRUE(holds(service->take(), R"(addLocalNotification(-1,"开启应用","first",1,"1") addLocalNotification()"));
    comeBack();
    EXPECT_EQ(
        service->take(),
        "cancelAllLocalNotifications() clearLocalNotifications() clearAllNotifications() setBadge(0) setBadge(0)");
}

TEST_F(ChannelBuild, TheAnalyticsHearOfAGameFromItsStartToAConquest)
{
    const auto service = ScriptedBinding::put(driver, TalkingDataManager::LIBRARY);
    driver.device().extensions[TalkingdataTrackManager::LIBRARY] = service;
    startOn("android", rt::record({{"talkingdataTrack", "T"}, {"source", "S"}}));
    driver.invoke({"link"});
    EXPECT_EQ(service->take(),
              rt::textOf(R"(init("T","S") onStart(")", std::string(32, '0'), R"(","S") onReceiveDeepLink("link"))"));

    act("enter");
    const auto filled = [](std::string calls) {
        calls = rt::replaceAll(
            calls, "ROLE", R"(setAccount("@") setAccountType("anonymous") setAccountName("#") setGameServer("龙兴"))");
        return rt::replaceAll(rt::replaceAll(calls, "@", UserData::uid()), "#", UserData::account());
    };
    EXPECT_EQ(service->take(),
              filled(R"(onRegister("#") onCreateRole("@") ROLE setLevel(0) ROLE setLevel(1) onLogin("@"))"));

    act(R"(control {"take": {"uid": "@", "costs": [{"type": 9, "id": "userMoney", "num": 30}]}}
expect personal@.9.userMoney 470
control {"push": {"uid": "@", "number": 109, "values": {"k": {"id": 7, "type": "over"}}}}
control {"conquer": {"uid": "@", "num": 1}}
control {"push": {"uid": "@", "number": 1013, "values": {"k": {"cityId": "c2"}}}})");
    driver.stepUntil([&] { return holds(service->diary, "onLogin"); }, 300);
    EXPECT_EQ(service->take(),
              filled(R"(onReward(30,"cost") onMissionCompleted("ZAOFAN_7") ROLE setLevel(2) onLogin("@"))"));
}

} // namespace
