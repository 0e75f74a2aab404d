// Other people's accounts, on a phone whose extensions do what the test tells them.
#include "tests/play/LiveGame.h"

#include "ane/FacebookLoginAne.h"
#include "ane/GoogleLoginAne.h"
#include "ane/IDFAManager.h"
#include "ane/WnLoginAne.h"
#include "ane/kivpubfun.h"
#include "deviceInformation/DeviceInformation.h"
#include "runtime/app/Facts.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/Cookie.h"
#include "utils/resource/ResourceKey.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;

namespace {

struct Handset : LiveGame
{
    void open()
    {
        rt::Facts::instance().becomeLike("android");
        start(720, 1280,
              rt::record({{"hwx", false},
                          {"facebook", true},
                          {"google", true},
                          {"wxAppid", "app"},
                          {"wxAppkey", "hush"},
                          {"wxApiUrl", web()}}));
    }
    auto bind(const char* id, const char* answers = "{}") { return ScriptedBinding::put(driver, id, answers); }
    SignIn::Callback ear()
    {
        return rt::handler(this,
                           [this](int code, const std::string& id, const std::string& nick, const std::string& type) {
                               told = rt::trim(rt::textOf(code, " ", id, " ", nick, " ", type));
                           });
    }
    std::string heard()
    {
        driver.stepUntil([&] { return !told.empty(); }, 1000);
        return std::exchange(told, {});
    }
    std::string told;
};

} // namespace

TEST(SignIn, WeChatLeadsIntoTheGame)
{
    const auto phone = rt::make<Handset>();
    phone->open();
    phone->act("frames 60");
    phone->shoot("social");
    phone->act("tap LoginMainUI_wxBtn\nuntil text 当前客户端不支持微信登录");
    EXPECT_FALSE(WnLoginAne::instance().canWnShare());
    const auto chat = phone->bind(WnLoginAne::CLASS_ID, R"({"registerApp": true, "isInstalled": true})");
    EXPECT_TRUE(WnLoginAne::instance().canWnShare());

    WnLoginAne::instance().load("app", "hush", phone->ear());
    chat->report("SendAuthReq", "-2||");
    EXPECT_EQ(phone->heard(), "-1 登录失败");
    chat->report("SendAuthReq", "0||");
    EXPECT_EQ(phone->heard(), "-1 未获取到openid");
    phone->act(R"(control {"fault": {"where": "/sns/userinfo", "kind": "status"}})");
    chat->report("SendAuthReq", "0||7");
    EXPECT_EQ(phone->heard(), "-1 登录验证失败");

    phone->act("frames 10\ntap LoginMainUI_wxBtn\nframes 2");
    chat->report("SendAuthReq", "0||7");
    phone->act("until screen worldMap");
    EXPECT_EQ(Cookie::getLastLoginUser()["account"], "open7@wx.kiv");
    EXPECT_EQ(rt::json::write(Cookie::getLastLoginUser()["extObj"]), R"({"nick":"过客","type":"wx"})");
    const std::string uid = UserData::uid();
    phone->act("home\nlogout\nframes 90\ntap LoginMainUI_switch\nframes 10\ntap LoginMainUI_wxBtn\nframes 2");
    chat->report("SendAuthReq", "0||7");
    phone->act("until screen worldMap");
    EXPECT_EQ(UserData::uid(), uid);

    const auto picture = phone->web() + "/res/" + resourceKey(publicDirectory, "singleFiles/account.png");
    WnLoginAne::instance().share(false, rt::record({{"imageUrl", picture}, {"webUrl", "https://example.org"}}));
    ASSERT_TRUE(phone->driver.stepUntil([&] { return chat->asked.contains("shareImageBitmapDataWithLink"); }, 200));
    const auto& shared = chat->asked["shareImageBitmapDataWithLink"];
    EXPECT_EQ(rt::textOf(shared[1], shared[3], shared[4], shared[5]), "朱印山河https://example.orgfalse800");
}

TEST(SignIn, FacebookAndGoogleAnswerWithIdAndName)
{
    const auto phone = rt::make<Handset>();
    phone->open();
    FacebookLoginAne::instance().load("id", phone->ear());
    EXPECT_EQ(phone->heard(), "-1 当前客户端不支持facebook登录");
    const auto facebook =
        phone->bind(FacebookLoginAne::CLASS_ID, R"({"accessToken": {"userID": "f1"}, "profile": {"name": "Ann"}})");
    FacebookLoginAne::instance().load("id", phone->ear());
    facebook->report("init_success");
    for (const bool success : {false, true}) {
        facebook->asked["logInWithReadPermissions"].at(1).function()({success});
        EXPECT_EQ(phone->heard(), success ? "0 f1 Ann facebook" : "-1 登录失败");
    }

    GoogleLoginAne::instance().load("key", phone->ear());
    EXPECT_EQ(phone->heard(), "-1 登录失败");
    const auto google = phone->bind(GoogleLoginAne::CLASS_ID);
    GoogleLoginAne::instance().load("key", phone->ear());
    google->report("login_success", "{");
    EXPECT_EQ(phone->heard(), "-1 登录失败");
    google->report("login_success", R"({"id": "g1", "name": "Bo"})");
    EXPECT_EQ(phone->heard(), "0 g1 Bo googlelogin");
}

TEST(IDFAManager, KnowsEachKindOfDevice)
{
    const auto phone = rt::make<Handset>();
    const std::string desktop = IDFAManager::getIDFA();
    EXPECT_TRUE(desktop.starts_with('a') && desktop == IDFAManager::getIDFA());

    rt::Facts::instance().becomeLike("android");
    phone->bind(kivpubfun::EXTENSION_ID, R"({"getAndroidID": "droid"})");
    EXPECT_EQ(IDFAManager::getIDFA(), "droid");

    rt::Facts::instance().becomeLike("ios");
    const auto information = phone->bind(DeviceInformation::EXTENSION_ID);
    EXPECT_EQ(IDFAManager::getIDFA(), "");
    information->answers = rt::json::parse(R"({"getDeviceInformation_device": {"IDFA": "new"}})");
    const auto keychain = phone->bind("Keychain");
    EXPECT_EQ(IDFAManager::getIDFA(), "new");
    EXPECT_EQ(keychain->asked["insertOrUpdate"].at(1), "new");
    keychain->answers.set("get", "first");
    EXPECT_EQ(IDFAManager::getIDFA(), "first");
}
