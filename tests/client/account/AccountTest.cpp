// What is asked of the game server for a login, a registration or a new password, and what becomes of its answers.
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Device.h"
#include "runtime/display/CanvasText.h"
#include "runtime/display/FontBook.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/UtcDate.h"
#include "tests/client/account/Client.h"
#include "tests/client/account/GameServer.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/resource/Resources.h"

#include <regex>

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

// Server 2, into which 3 was merged, for newcomers; and server 7.
struct World
{
    World()
    {
        entry = rt::textOf(R"("host":"127.0.0.1","port":)", server.port());
        ApplicationConfigure::GET_SERVER_URLS = {web.address("/serverList.php")};
        client->entersGame = false;
        rt::setReportSink([this](const rt::Report& report) { reports += rt::textOf(report.text, "\n"); });
        server.answer(CGRegister, GCRegister, {ok});
        server.answer(CGLoginPlayer, GCLoginPlayer, {ok});
        client->findServers();
    }
    ~World() { rt::setReportSink({}); }

    static Value roles(const char* uidInfo, const char* lastUid, bool isNew = false)
    {
        return rt::record(
            {{"result", "OK"}, {"uidInfo", parse(uidInfo)}, {"lastUid", lastUid}, {"newPlayer", isNew ? 1 : 0}});
    }
    void knows(const std::vector<Value>& answers) { server.answer(CGLoginAccount, GCLoginAccount, answers); }

    // What the player is told, the role he plays, and the types of the account logins on the way.
    std::string logIn(const Account::Login& how = {}, const std::string& account = "lu")
    {
        Account::loginWithAccount(client->loginHandler(), account, "secret", how);
        return outcome();
    }
    std::string outcome()
    {
        client->until([&] { return !client->seen.empty() && !client->seen.ends_with("faces; "); });
        std::string all = client->take();
        for (const Value& question : server.asked(CGLoginPlayer))
            all += rt::toText(question["uid"]);
        for (const Value& question : server.asked(CGLoginAccount))
            all += rt::textOf(" ", question["loginType"]);
        return all;
    }
    static void leave()
    {
        StreamManager::instance().Close();
        Account::clear();
    }

    bool untilAsked(const MessageType& question)
    {
        return client->until([&] { return !server.asked(question).empty(); });
    }

    const Value ok = rt::record({{"result", "OK"}}), refusal = rt::record({{"result", "no"}}), hangUp;
    GameServer server;
    std::string entry;
    TestServer web{[this](Peer& peer) {
        peer.readRequest();
        peer.send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n{\"servers\":[{\"id\":[2,3],\"cutinto\":1," + entry +
                  "},{\"id\":[7]," + entry + "}]}");
    }};
    const Folders folders;
    const rt::Ref<Client> client = rt::make<Client>();
    std::string reports;
};

constexpr auto here = R"({"a":{"server":2}})";

} // namespace

TEST(Account, PlaysTheRoleThatFits)
{
    World world;
    const struct
    {
        const char *uidInfo, *lastUid, *chosen, *outcome;
    } cases[] = {
        {here, "a", "", "in ; a 4"},
        {R"({"a":{"server":2},"b":{"server":"2"}})", "b", "", "in ; b 4"},
        {R"({"a":{"server":2},"b":{"server":2}})", "b", "a", "in ; a 4"},
        {R"({"a":{"server":2},"b":{"server":2}})", "b", "gone", "in ; b 4"},
        {R"({"a":{"server":3},"b":{"server":2}})", "a", "", "in ; b 4"}, // the server's own before merged ones
        {R"({"a":{"server":3}})", "a", "", "in ; a 4"},
        {here, "", "", "in ; a 4 8"},                         // a second look, which could make a role
        {here, "x", "", "in ; a 4 8"},                        // the server contradicts itself
        {R"({"x":{"server":9}})", "x", "", "refused ;  4 8"}, // and none is made
    };
    for (const auto& [uidInfo, lastUid, chosen, outcome] : cases) {
        Servers::curServer()->curUid = chosen;
        world.knows({World::roles(uidInfo, lastUid)});
        EXPECT_EQ(world.logIn({.isCreate = false}), outcome) << uidInfo << lastUid;
        World::leave();
    }
    EXPECT_EQ(rt::json::write(Cookie::users()), R"([{"uid":"a","serverID":2,"account":"lu","password":"secret"}])");
    EXPECT_EQ(world.reports.find("secret"), std::string::npos);

    world.knows({World::roles(R"({"z":{"server":7}})", "z")}); // he has not chosen where he is
    EXPECT_EQ(world.logIn({.isCreate = false}), "faces; in ; z 4 8");
}

TEST(Account, ShowsTheRolesThatCouldPlay)
{
    World world;
    const Account::Login onlyShow{.play = false, .extObj = rt::record({{"nick", "Lu"}})};
    const auto show = [&](const char* uidInfo, const char* lastUid, const char* account) {
        world.knows({World::roles(uidInfo, lastUid)});
        Account::loginWithAccount(world.client->loginHandler(), account, " sec ret", onlyShow);
        EXPECT_TRUE(world.client->untilSeen("faces"));
        EXPECT_EQ(world.client->take(), "faces; "); // he has asked for nothing, so he is told nothing
        EXPECT_FALSE(StreamManager::instance().connected());
        return rt::json::write(Servers::curServer()->usersObjArr) + rt::json::write(Cookie::users()[0]);
    };
    // Whoever comes from a channel to a new device is brought to the role whose face he knows.
    EXPECT_EQ(show(R"({"a":{"server":2},"x":{"server":9,"icon":"1"},"z":{"server":7,"icon":"1"}})", "a", "qq12.kiv"),
              R"([{"server":7,"icon":"1","uid":"z"}])"
              R"({"uid":"z","serverID":7,"account":"qq12.kiv","password":"secret","extObj":{"nick":"Lu"}})");
    Servers::setCurServer(Servers::getServerById(3), false);
    Servers::curServer()->curUid = "b";
    EXPECT_EQ(show(R"({"a":{"server":2},"z":{"server":7,"icon":"1"},"b":{"server":3}})", "a", "lu"),
              R"([{"server":3,"uid":"b"},{"server":2,"uid":"a"}])"
              R"({"uid":"b","serverID":2,"account":"lu","password":"secret","extObj":{"nick":"Lu"}})");
    EXPECT_EQ(Cookie::users().size(), 2);
}

TEST(Account, LetsThePlayerChooseHisRole)
{
    World world;
    rt::Handler<void(SessionShell::Selection)> choose;
    SessionShell::showSelectAccount = rt::handler(
        world.client.get(), [&](const Servers::Item& server, const rt::Handler<void(SessionShell::Selection)>& answer) {
            EXPECT_EQ(server->usersObjArr.size(), 2);
            choose = answer;
        });
    for (const auto selection : {SessionShell::CANCELLED, SessionShell::CONFIRMED}) {
        Servers::curServer()->usersObjArr = rt::array({1, 2, 3}); // of another account
        world.knows({World::roles(R"({"a":{"server":2},"b":{"server":2}})", "a")});
        world.server.answer(CGLoginPlayer, GCLoginPlayer, {});
        Account::loginWithAccount(world.client->loginHandler(), "lu", "secret");
        ASSERT_TRUE(world.untilAsked(CGLoginPlayer));
        world.server.answer(CGLoginPlayer, GCLoginPlayer, {world.ok});
        EXPECT_EQ(Servers::curServer()->usersObjArr.size(), 2);

        Servers::curServer()->usersObjArr = rt::array(); // he has looked at another account
        Account::directLogin(world.client->loginHandler());
        world.client->pass(60'000); // he may take his time
        EXPECT_EQ(world.client->take(), "");
        Servers::curServer()->curUid = "b";
        choose(selection);
        EXPECT_EQ(Account::isBusy(), selection == SessionShell::CONFIRMED) << "the server has its time from now on";
        EXPECT_EQ(world.outcome(), selection == SessionShell::CONFIRMED ? "in ; b 4" : "refused ;  4");
    }

    World::leave();
    world.knows({World::roles(here, "a")}); // "b" was the choice of another account
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {});
    Account::loginWithAccount(world.client->loginHandler(), "cao", "secret");
    ASSERT_TRUE(world.untilAsked(CGLoginPlayer));
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {world.ok});
    Account::directLogin(world.client->loginHandler()); // he has tapped again
    EXPECT_EQ(world.outcome(), "in ; a 8");
}

TEST(Account, EveryRequestComesToAnEnd)
{
    World world;
    const Value nobody = World::roles("{}", ""), known = World::roles(here, "a");
    const struct
    {
        std::vector<Value> accountAnswers, playerAnswers;
        const char* outcome;
    } cases[] = {
        {{world.refusal}, {}, "refused no;  4"},
        {{world.hangUp}, {}, "refused 连接断开;  4"},
        {{nobody, world.hangUp}, {}, "refused 连接断开;  4 8"},
        {{known}, {world.refusal}, "refused no; a 4"},
        {{known}, {world.hangUp}, "refused 连接断开; a 4"},
        {{known}, {world.ok}, "in ; a 4"},
    };
    for (const auto& [accountAnswers, playerAnswers, outcome] : cases) {
        world.knows(accountAnswers);
        world.server.answer(CGLoginPlayer, GCLoginPlayer, playerAnswers);
        EXPECT_EQ(world.logIn({.isCreate = false}), outcome);
        EXPECT_EQ(StreamManager::instance().connected(), std::string_view(outcome).starts_with("in")) << outcome;
    }
    World::leave();

    // A server that says nothing is forgotten, and does not keep him from trying again: at either attempt.
    for (const auto& answers : {std::vector<Value>{}, {nobody, Value(nullptr)}}) {
        world.reports.clear();
        world.knows(answers);
        Account::loginWithAccount(world.client->loginHandler(), "lu", "secret", {.isCreate = false});
        std::size_t asked = 0;
        const auto isLastAsked = [&] {
            asked += world.server.asked(CGLoginAccount).size();
            return asked == std::max<std::size_t>(answers.size(), 1);
        };
        ASSERT_TRUE(world.client->until(isLastAsked));
        world.client->pass(5000);
        Account::loginWithAccount(world.client->loginHandler(), "lu", "secret");
        EXPECT_NE(world.reports.find("调用 loginWithAccount 接口时发现已经有事务在处理。"), std::string::npos);
        world.client->pass(11'000);
        EXPECT_EQ(world.client->take(), "");
        world.knows({known});
        EXPECT_EQ(world.logIn({.isCreate = false}), "in ; a 4");
        World::leave();
    }
}

TEST(Account, EachAnswerOnItsSecondConnectionGivesARequestNewTime)
{
    World world;
    int silences = 0;
    Notice::addEventListener("AccountTest", Account::silenceEvent,
                             rt::handler(world.client.get(), [&] { ++silences; }));
    world.knows({World::roles("{}", ""), Value(nullptr)});
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {});
    Account::loginWithAccount(world.client->loginHandler(), "lu", "secret", {.isCreate = false});
    for (int asked = 0; asked < 2; ++asked)
        ASSERT_TRUE(world.untilAsked(CGLoginAccount));
    world.client->pass(8000);
    world.server.say(GCLoginAccount, World::roles(here, "a"));
    ASSERT_TRUE(world.untilAsked(CGLoginPlayer));
    world.client->pass(8000);
    EXPECT_TRUE(Account::isBusy());
    EXPECT_EQ(silences, 0);
    world.client->pass(3000);
    EXPECT_FALSE(Account::isBusy());
    EXPECT_EQ(silences, 1);
    world.server.say(GCLoginPlayer, world.ok);
    EXPECT_TRUE(world.client->untilSeen("in ; "));
}

TEST(Account, ALateAnswerTellsNobodyButCounts)
{
    World world;
    world.knows({World::roles(here, "a", true)});
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {});
    Account::loginWithAccount(world.client->loginHandler(), "lu", "secret");
    ASSERT_TRUE(world.untilAsked(CGLoginPlayer));
    world.client->pass(30'000);
    EXPECT_EQ(world.reports, "登录uid十秒后没有获得服务器数据：a\n");
    world.server.say(GCLoginPlayer, world.ok);
    const auto isIn = [] { return StreamManager::instance().status() == StreamManager::STATUS_LOGIN_PLAYER; };
    ASSERT_TRUE(world.client->until(isIn));
    EXPECT_EQ(world.client->take(), "");
    EXPECT_EQ(Cookie::users().size(), 0);
    EXPECT_TRUE(Session::isNewPlayer);

    world.server.asked(CGLoginAccount);
    Account::loginWithAccount(world.client->loginHandler(), "lu", "secret");
    EXPECT_EQ(world.client->take(), "in ; "); // at once
    EXPECT_EQ(Cookie::users().size(), 1);
    world.knows({World::roles(here, "a")});
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {world.ok});
    EXPECT_EQ(world.logIn({.isCreate = false}, "cao"), "in ; a 4"); // somebody else needs a connection of his own
}

TEST(Account, RegistersInThePlaceOfWhoWasHere)
{
    World world;
    world.knows({World::roles(here, "a")});
    constexpr auto guest = "1f@kiv.sys", wx = "id@wx.kiv", mail = "old@example.org";
    const struct
    {
        const char *remembered, *replaced;
        bool isBind, isConnected;
    } cases[] = {
        {guest, guest, false, false}, {guest, guest, false, true}, {mail, "", false, true}, {mail, mail, true, true},
        {mail, mail, true, false},    {wx, wx, true, false},       {wx, "", false, true},
    };
    for (const auto& [remembered, replaced, isBind, isConnected] : cases) {
        Cookie::saveUser("a", 2, remembered, "old secret");
        if (isConnected) {
            StreamWrapper::instance().Reconnect();
            const auto isReady = [] { return StreamManager::instance().status() == StreamManager::STATUS_CHECK; };
            ASSERT_TRUE(world.client->until(isReady));
        }
        Account::registerAccount(world.client->loginHandler(), "lu@example.org", "secret",
                                 {.securityCode = "123", .play = !isBind, .isBind = isBind});
        EXPECT_EQ(world.outcome().substr(0, 4), isBind ? "in O" : "in ;");
        if (!isBind) EXPECT_EQ(Cookie::users().size(), *replaced ? 1 : 2) << "whoever shares the device comes in by it";
        const auto asked = world.server.asked(CGRegister);
        ASSERT_EQ(asked.size(), 1u);
        EXPECT_EQ(asked[0]["replaceAccount"], replaced) << remembered;
        EXPECT_EQ(asked[0]["replacePassword"], *replaced ? "old secret" : "");
        EXPECT_EQ(asked[0]["securityCode"], "123");
        EXPECT_EQ(asked[0]["serverID"], 2);
        World::leave();
        Cookie::deleteAccount("lu@example.org");
        Cookie::deleteAccount(remembered);
    }

    Cookie::saveUser("a", 2, guest, "old secret");
    world.knows({world.hangUp});
    Account::registerAccount(world.client->loginHandler(), "lu@example.org", "secret");
    EXPECT_EQ(world.outcome(), "refused 连接断开;  4");
    EXPECT_EQ(rt::json::write(Cookie::getLastLoginUser()),
              R"({"uid":"a","serverID":2,"account":"lu@example.org","password":"secret"})");

    world.knows({World::roles(here, "a")});
    world.server.answer(CGRegister, GCRegister, {world.refusal}); // it is there by now
    Account::registerAccount(world.client->loginHandler(), "lu@example.org", "secret");
    EXPECT_EQ(world.outcome(), "in ; a 4") << "he tries again";
}

TEST(Account, RegistersOnlyWhoIsNotThere)
{
    World world;
    world.knows({World::roles(here, "a")});
    world.server.answer(CGRegister, GCRegister, {world.refusal});
    const auto reg = [&](const char* account, bool isBind = false) {
        Account::registerAccount(world.client->loginHandler(), account, "secret", {.isBind = isBind});
        return world.outcome();
    };
    EXPECT_EQ(reg("lu@example.org"), "refused no; ");
    EXPECT_TRUE(StreamManager::instance().connected()); // he can try another name
    for (const char* account : {"1f@kiv.sys", "qq12.kiv", "id@wx.kiv"}) {
        EXPECT_EQ(reg(account), "in ; a 4") << account;
        World::leave();
    }

    // The account is logged in, its role not yet: that is enough for this one, but not with another password.
    world.server.answer(CGRegister, GCRegister, {world.ok});
    world.server.answer(CGLoginPlayer, GCLoginPlayer, {});
    Account::loginWithAccount(world.client->loginHandler(), "lu", "secret");
    ASSERT_TRUE(world.untilAsked(CGLoginPlayer));
    world.server.asked(CGRegister);
    Account::registerAccount(world.client->loginHandler(), "lu", "secret", {.play = false, .isBind = true});
    EXPECT_EQ(world.client->take(), "in ok; ");
    Account::registerAccount(world.client->loginHandler(), "lu", "other", {.play = false, .isBind = true});
    EXPECT_EQ(world.client->take(), "");
    ASSERT_TRUE(world.client->untilSeen("in OK"));
    EXPECT_EQ(world.server.asked(CGRegister).size(), 1u);
}

TEST(Account, Passwords)
{
    World world;
    const auto onReset = rt::handler(world.client.get(), [&](int code, const std::string& text) {
        world.client->note(rt::textOf(code, " ", text));
    });
    const std::pair<Value, const char*> resets[] = {{world.ok, "0 重置密码成功.; "}, {world.refusal, "1 no; "}};
    for (const auto& [answer, outcome] : resets) {
        world.server.answer(CGResetPassword, GCResetPassword, {answer});
        Account::resetPassword(onReset, "lu", "new secret", "123");
        EXPECT_EQ(world.outcome(), outcome);
        const auto asked = world.server.asked(CGResetPassword);
        ASSERT_EQ(asked.size(), 1u);
        EXPECT_EQ(rt::json::write(asked[0]),
                  R"({"account":"lu","password":"newsecret","securityCode":"123","language":"simplified"})");
    }
    world.server.answer(CGResetPassword, GCResetPassword, {world.hangUp});
    Account::resetPassword(onReset, "lu", "secret", "123");
    ASSERT_TRUE(world.client->until([] { return !StreamManager::instance().connected(); }));
    EXPECT_EQ(world.client->take(), "");

    world.knows({World::roles(here, "a")});
    EXPECT_EQ(world.logIn(), "in ; a 4"); // the lost one is not in the way
    const auto onModify = rt::handler(world.client.get(), [&](bool isDone, const std::string& text) {
        world.client->note(rt::textOf(isDone, " ", text));
    });
    const std::pair<Value, const char*> changes[] = {{world.refusal, "false no; "},
                                                     {world.ok, "true usr_modifyPasswordSuccess; "}};
    for (const auto& [answer, outcome] : changes) {
        world.server.answer(CGModifyPassword, GCModifyPassword, {answer});
        Account::modifyPassword(onModify, "secret", "better");
        EXPECT_EQ(world.outcome(), outcome);
    }
    EXPECT_EQ(world.reports.find("secret"), std::string::npos);
}

TEST(Account, ARegistrationRemembersItsPasswordWhateverTheLastLoginDid)
{
    World world;
    world.knows({World::roles(here, "a")});
    world.logIn({.recordPassword = false});
    World::leave();
    Account::registerAccount(world.client->loginHandler(), "guest", "unseen");
    world.outcome();
    EXPECT_EQ(Cookie::getLastLoginUser()["password"], "unseen");
}

TEST(Account, Names)
{
    const struct
    {
        const char* account;
        bool isAuto, isChannel, isWx, isMobile;
    } cases[] = {
        {"@kiv.sys", false, false, false, false},    {"1@kiv.sys", true, false, false, false},
        {"ab.kiv", false, false, false, false},      {"abc.kiv", false, true, false, false},
        {"@wx.kiv", false, true, false, false},      {"1@wx.kiv", false, true, true, false},
        {"13800000000", false, false, false, true},  {"1380000000", false, false, false, false},
        {"23800000000", false, false, false, false}, {"1380000000a", false, false, false, false},
    };
    for (const auto& [account, isAuto, isChannel, isWx, isMobile] : cases) {
        EXPECT_EQ(Account::isAccountAutoCreate(account), isAuto) << account;
        EXPECT_EQ(Account::isKivAccount(account), isChannel) << account;
        EXPECT_EQ(Account::isWxAccount(account), isWx) << account;
        EXPECT_EQ(Account::isMobile(account), isMobile) << account;
        Account::setGcLoginAccount(rt::record({{"masterAccount", account}}));
        EXPECT_EQ(Account::isShowBind(), !isMobile) << account;
    }
    rt::Driver driver;
    driver.setUtc(0x18F0A1B2C3D);
    const auto made = Account::CreateAutoAccount();
    EXPECT_TRUE(std::regex_match(made.account, std::regex("18f0a1b2c3d[0-9a-zA-Z]{3}@kiv\\.sys"))) << made.account;
    EXPECT_TRUE(std::regex_match(made.password, std::regex("[0-9a-zA-Z]{8}")));
    rt::seedRandom(1);
    EXPECT_NE(Account::CreateAutoAccount(), made); // not even on a device with the same chances
}

TEST(Account, PictureToRememberItBy)
{
    struct Album final : rt::Device
    {
        bool savePicture(const rt::Bitmap& bitmap) override
        {
            pictures.push_back(rt::encodePng(bitmap));
            return true;
        }
        std::vector<rt::Bytes> pictures;
    };
    static Album album;
    const Folders folders;
    rt::Driver driver;
    rt::Device::use(album);
    driver.setUtc(rt::UtcDate::of(2026, 2, 5).ms);
    rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    Resources::outList = true;
    Resources::init();
    const auto card = rt::make<rt::Bitmap>(800, 1280, 0xFF304050);
    Account::saveUserInfo("AA1f1"); // without the picture there is nothing to write on
    folders.put("app/res/public/singleFiles/account.png", rt::textIn(rt::encodePng(*card)));
    Account::saveUserInfo("AA1f10000001", "lu@example.org");
    driver.step(3);

    rt::CanvasText text;
    text.setSize(28);
    text.setColor(0xFFFFFF);
    text.setMultiLine(true);
    text.setWidth(500);
    text.setText("创建时间：2026年3月5日\n 玩家UID：AA1f10000001\n注册邮箱：lu@example.org");
    text.draw(*card, 1, 290, 1065);
    ASSERT_EQ(album.pictures.size(), 1u);
    EXPECT_TRUE(album.pictures[0] == rt::encodePng(*card));
}
