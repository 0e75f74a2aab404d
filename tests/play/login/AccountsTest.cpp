// The account dialog, the list of servers and the choice of a role, by taps.
#include "tests/play/LiveGame.h"
#include "tests/runtime/io/TestServer.h"

#include "basic/account/Account.h"
#include "sections/login/ui/LoginAccountUI.h"
#include "sections/login/ui/ServersUI.h"
#include "stream/StreamManager.h"
#include "stream/message/SessionMessages.h"
#include "utils/Cookie.h"
#include "utils/text/InputText.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

using namespace game;

namespace {

constexpr auto phone = "13800000001", openDialog = "tap LoginMainUI_login_accountLogin",
               openServers = "tap ButtonBase::buttonBkLoginMainUI_server";

struct Clerk : LiveGame
{
    void write(const char* field, const std::string& text)
    {
        act(rt::textOf("tap LoginAccountUI::", field, "\nframes 3\ntype ", text, "\nframes 1\nkey 9\nframes 2"));
    }
    void fillInWithCode(const char* password, const char* then = "")
    {
        write("account", "138 0000 0001 ");
        act("tap LoginAccountUI_code\nuntil text 验证码已发出");
        write("password", password);
        act("tap LoginAccountUI_main\nframes 10"); // without the code, which stays good
        std::string code;
        for (const rt::Value& entry : log().items())
            if (entry["what"] == "code") code = entry["code"].text();
        write("confirm", code);
        act(rt::textOf(then, "\ntap LoginAccountUI_main"));
    }
    void registerByPhone()
    {
        act(rt::textOf(openDialog, "\ntap LoginAccountUI_mobile"));
        fillInWithCode("first");
        act("until screen worldMap\nhome");
    }
    void logOut()
    {
        UserData::cleanUser();
        act("until screen Login\nframes 70");
    }
};

} // namespace

TEST(AccountDialog, TakesOnlyRealAddresses)
{
    for (const char* good : {"ab@c.d", "A_-9@x-1.co.uk"})
        EXPECT_TRUE(LoginAccountUI::isEmail(good)) << good;
    for (const char* bad : {"", "a@b.c", "ab@c", "a.b@c.d", "ab@c..d", "ab@c.d ", "ab@@c.d", "刘备@c.d"})
        EXPECT_FALSE(LoginAccountUI::isEmail(bad)) << bad;
}

TEST(AccountDialog, TellsMistakesAndIsDeafOnceClosed)
{
    const auto game = rt::make<Clerk>();
    game->start();
    game->act(rt::textOf(openDialog, "\ntap LoginAccountUI_email\nkey 13\nuntil text 请输入账号和密码"));
    game->write("account", "lu@example.org");
    game->write("password", "one");
    game->write("confirm", "on");
    game->act("key 13\nuntil text 两次输入的密码不一致");
    game->write("confirm", "e"); // now it would be taken
    game->act("tap 5 200\nframes 2\nkey 13\nframes 30\nuntil screen Login 1");
    EXPECT_EQ(Cookie::users().size(), 0);
}

TEST(AccountDialog, RegistersByPhoneAndResetsThePassword)
{
    const auto game = rt::make<Clerk>();
    game->start();
    game->registerByPhone();
    const std::string uid = UserData::uid();
    game->logOut();
    game->act(rt::textOf("tap LoginMainUI_switch\n", openDialog, "\ntap LoginAccountUI_help"));
    game->fillInWithCode("second");
    game->act("until text 重置密码成功\nframes 10\ntap LoginMainUI_quick\nuntil text 登录失败"); // with the old one

    game->act(rt::textOf(openDialog, "\ntap LoginAccountUI::checkBox\ntap LoginAccountUI::password\nframes 3"));
    game->act("key 8\nkey 8\nkey 8\nkey 8\nkey 8\ntype second\nframes 1\nkey 13\nuntil screen worldMap\nhome");
    EXPECT_EQ(UserData::uid(), uid);
    EXPECT_FALSE(Cookie::getLastLoginUser()["password"].truthy());
    game->act("profile\nrest\ntap UsrMainDetail::_modifyPassword");
    game->write("password", "second");
    game->write("newPassword", "third");
    game->write("confirm", "third");
    game->act("tap LoginAccountUI_main\nuntil text 密码已修改\nhome");
    game->logOut();
    game->act("until text 记住密码"); // without a password the dialog opens by itself
}

TEST(AccountDialog, BindsAGuestAndChangesHisPasswordInTheGame)
{
    const auto game = rt::make<Clerk>();
    game->start();
    game->act("enter\nrest");
    std::vector<bool> results;
    const auto open = [&](LoginAccountUI::Type type) {
        LoginAccountUI::instance().show("Test", type, *View::getContainByKey("topSprite"),
                                        rt::handler(game.get(), [&](bool ok) { results.push_back(ok); }));
    };
    open(LoginAccountUI::TYPE_ACCOUNT_BIND);
    game->act("tap LoginAccountUI_email\nuntil text 只能绑定手机");
    game->fillInWithCode("first");
    ASSERT_TRUE(game->driver.stepUntil([&] { return results.size() == 1; }, 200));
    LoginAccountUI::instance().hide(true);
    const std::string uid = UserData::uid();
    game->logOut();
    game->act("enter\nrest");
    EXPECT_EQ(UserData::account(), phone);
    EXPECT_EQ(UserData::uid(), uid);

    open(LoginAccountUI::TYPE_MODIFY_PASSWORD);
    game->write("password", "first");
    game->write("newPassword", "second");
    game->write("confirm", "second");
    game->act("key 13\nframes 30");
    EXPECT_EQ(results, (std::vector{true, true})) << "one Enter asks once";
}

TEST(AccountDialog, BindsAGuestWhoIsOnlyOnHisWayBackIn)
{
    const auto game = rt::make<Clerk>();
    game->start();
    game->act("enter\nlogout\nenter\nprofile\nrest\ntap UsrMainDetail_idbindText\nrest"); // no newcomer is led back
    const std::string uid = UserData::uid();
    game->fillInWithCode("first", R"(control {"fault": {"where": "socket", "kind": "silence"}})");
    game->act("until text 城头无人应答");
    const auto tapAgain = rt::handler(game.get(), [] { Notice::dispatchEvent(InputText::INPUT_COMPLETE); });
    StreamManager::instance().addEventListener(GCLoginAccount.event, tapAgain); // his account is in, his role not yet
    game->act(R"(control {"kick": {"uid": "@"}})");
    game->await([] { return UserData::account() == phone; });
    StreamManager::instance().removeEventListener(GCLoginAccount.event, tapAgain);

    game->act("until online\nprofile\nrest\ntap UsrMainDetail::_modifyPassword");
    game->write("password", "first");
    game->write("newPassword", "second");
    game->write("confirm", "second");
    game->act("tap LoginAccountUI_main\nuntil text 密码已修改\nhome\nlogout\nenter");
    EXPECT_EQ(UserData::uid(), uid);
    EXPECT_EQ(UserData::account(), phone);
}

TEST(ServersUI, APlayerPicksHisSecondRoleOnTheMergedServerAndComesBack)
{
    const auto game = rt::make<Clerk>();
    game->start();
    game->registerByPhone();
    const std::string home = UserData::uid();
    for (const int id : {2, 3})
        game->act(rt::textOf(R"(control {"role": {"account": ")", phone, R"(", "server": )", id, "}}"));
    game->logOut();
    const auto knowsAll = [] { return Account::gcLoginAccount()["uidInfo"].size() == 3; };
    EXPECT_TRUE(game->driver.stepUntil(knowsAll, 200)) << "the screen asks again which roles there are";

    game->act(rt::textOf(openServers, "\nframes 20\ntap 745 367\nframes 5")); // the heads on the server's card
    game->shoot("servers");
    EXPECT_EQ(Servers::curServer()->ids.front(), 1) << "not before he confirms";
    game->act("tap ServersUI_btn_sure\ntap ButtonBase::HeadUidIconItem\nframes 15");
    ASSERT_EQ(Servers::curServer()->usersObjArr.size(), 2);
    const std::string second(Servers::curServer()->usersObjArr[1]["uid"].text());
    game->act("tap UidIconItem::_quad" + second);
    game->shoot("roles");
    game->act("tap 确定\nframes 30");
    game->shoot("two-roles");
    game->act("enter");
    EXPECT_EQ(UserData::uid(), second);
    EXPECT_TRUE(second.starts_with("AA3f"));

    game->logOut();
    game->act(
        rt::textOf(openServers, "\nframes 20\ntap ButtonBase::buttonBkServersUI_1\ntap ServersUI_btn_sure\nenter"));
    EXPECT_EQ(UserData::uid(), home);
}

TEST(LoginMainUI, TheBillboardShowsOnceAndSilenceIsTold)
{
    const auto game = rt::make<Clerk>();
    game->ask("/control", R"({"billboard": {"billboard": "今夜修城", "billboardURL": "https://example.org/news"}})");
    game->start();
    game->act("until text 今夜修城\ntap 确定\nuntil closed MsgBox");
    EXPECT_EQ(game->driver.device().openedAddresses, std::vector<std::string>{"https://example.org/news"});

    game->act(R"(control {"fault": {"where": "socket", "kind": "silence"}})");
    game->act("tap LoginMainUI_quick\nuntil text 正在联络服务器\nuntil text 城头无人应答\nenter");
    game->logOut();
    game->act("until screen Login 1");
}

TEST(LoginMainUI, ASilentVersionCheckDoesNotLockHimOut)
{
    const auto game = rt::make<Clerk>();
    game->ask("/control", R"({"fault": {"where": "socket", "kind": "silence"}})");
    game->start();
    game->act("frames 30\ntap LoginMainUI_quick\nuntil text 城头无人应答\nenter");
}

TEST(LoginMainUI, AnEmptyListOfServersIsNotAskedForWithoutEnd)
{
    std::atomic<int> asked = 0;
    const TestServer web([&](Peer& peer) {
        asked += peer.readRequest().starts_with("POST /serverList.php");
        peer.send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n{\"servers\": []}");
    });
    const auto game = rt::make<Clerk>();
    game->begin();
    ApplicationConfigure::GET_SERVER_URLS = {web.address("/serverList.php")};
    game->act("until screen Login\nframes 300");
    EXPECT_LE(asked, 3);
    game->act("tap LoginMainUI_quick\nuntil text 正在联络服务器\nuntil text 驿路不通");
}
