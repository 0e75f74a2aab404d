// A new player gets into the game by one touch, and back into it when his connection is lost.
#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/app/Device.h"
#include "runtime/app/Facts.h"
#include "tests/client/account/Client.h"
#include "tests/client/user/GameFolders.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/ApplicationState.h"
#include "utils/Log.h"

using namespace game;
using rt::Value;

namespace {

struct Game
{
    Game()
    {
        ApplicationConfigure::readServices(world.state() + "/services.json");
        client->findServers();
    }
    bool enter()
    {
        client->quickLogin();
        const bool isDone = client->until([&] { return Client::isInGame() && food() == 20000; });
        client->driver.step(); // what the client still does when he is in
        return isDone;
    }
    static Value food() { return mainBlock()["food"]; }
    static bool isConnected() { return StreamManager::instance().connected(); }
    void drop()
    {
        world.control(rt::record({{"kick", rt::record({{"uid", UserData::uid()}})}}));
        EXPECT_TRUE(client->until([] { return !isConnected(); }));
    }

    test::TestWorld world; // before any thread
    const GameFolders folders;
    const rt::Ref<Client> client = rt::make<Client>();
};

} // namespace

TEST(Session, ComesBackOnceByItselfAndThenAsks)
{
    Game game;
    Client& client = *game.client;
    SessionShell::checkVersion = rt::handler(&client, [] { throw rt::Error("a broken screen keeps nobody out"); });
    ASSERT_TRUE(game.enter());
    EXPECT_EQ(client.take(), "in ; ");
    EXPECT_TRUE(Account::isAccountAutoCreate(UserData::account()));

    game.drop(); // a newcomer would not know what is going on
    EXPECT_EQ(client.take(), "connectclose 2; ");
    client.press(0);
    ASSERT_TRUE(client.untilSeen("main window"));
    UserData::cleanUser();
    EXPECT_EQ(client.take(), "main window; out; ");

    ASSERT_TRUE(game.enter()); // with the account that is remembered
    EXPECT_EQ(client.take(), "in ; ");
    game.drop();
    const std::string uid = UserData::uid();
    const Value gift = rt::array({rt::record({{"type", 9}, {"id", "food"}, {"num", 7}})});
    game.world.control(rt::record({{"give", rt::record({{"uid", uid}, {"rewards", gift}})}}));
    client.pass(2900);
    EXPECT_EQ(StreamManager::instance().status(), StreamManager::STATUS_CLOSE);
    ASSERT_TRUE(client.untilSeen("main window"));
    EXPECT_TRUE(client.until([] { return Game::food() == 20007; })); // came while he was away
    EXPECT_EQ(client.take(), "main window; ");

    game.world.stop();
    ASSERT_TRUE(client.until([] { return !Game::isConnected(); }));
    client.pass(3000);
    ASSERT_TRUE(client.untilSeen("connectclose"));
    client.press(-1); // closed without a choice, so it tries again
    ASSERT_TRUE(client.until([&] { return bool(client.answer); }));
    client.press(1);
    EXPECT_EQ(client.take(), "connectclose 2; connectclose 2; out; ");
    client.pass(5000);
    EXPECT_EQ(client.take(), "");
}

TEST(Session, FollowsTheProgramAndTheNetwork)
{
    ApplicationConfigure::PLANT_FORM = "android";
    Game game;
    Client& client = *game.client;
    rt::Facts::instance().becomeLike("android");
    const auto phone = ScriptedBinding::put(client.driver, kivpubfun::EXTENSION_ID, R"({"kivCheckNetWork": "Wi-Fi"})");
    ASSERT_TRUE(game.enter());
    UserData::cleanUser();
    ASSERT_TRUE(game.enter());
    client.take();

    const auto isBack = [&] { return client.untilSeen("main window") && client.take() == "main window; "; };
    for (const char* network : {ScriptedBinding::fails, "Wi-Fi"}) {
        client.pass(11'000);
        EXPECT_EQ(client.take(), "");
        phone->answers.set("kivCheckNetWork", network);
        client.pass(5000);
        EXPECT_TRUE(isBack());
    }

    ApplicationState::setState(ApplicationState::DEACTIVATE);
    client.pass(59'000);
    EXPECT_TRUE(Game::isConnected());
    client.pass(2000);
    EXPECT_FALSE(Game::isConnected());
    client.pass(10'000);
    EXPECT_EQ(client.take(), "");
    ApplicationState::setState(ApplicationState::ACTIVATE);
    EXPECT_TRUE(isBack());

    // Whoever is refused on his way back can only leave.
    UserData::refreshUser("1", UserData::uid(), UserData::account(), "another password");
    StreamWrapper::instance().Reconnect();
    ASSERT_TRUE(client.untilSeen("账号或密码错误 1"));
    client.press(0);
    EXPECT_EQ(client.take(), "账号或密码错误 1; out; ");
}

TEST(Session, WhoIsPlayedElsewhereDoesNotComeBackByHimself)
{
    Game game;
    Client& client = *game.client;
    ASSERT_TRUE(game.enter());
    test::TestClient elsewhere(game.world.portOf(1));
    elsewhere.takeOver(UserData::account(), UserData::password(), UserData::uid());
    game.world.stop(); // both lose their connection, and he is the first to be back
    ASSERT_TRUE(client.untilSeen("connectclose"));
    game.world.start();
    client.press(0);
    ASSERT_TRUE(client.untilSeen("您的账号已在别处登录 1"));
    client.press(0);
    EXPECT_TRUE(game.enter()) << "he wants to go on here";
}

TEST(Session, InTheGameNobodyElseLogsInAndAResetKeepsTheConnection)
{
    Game game;
    Client& client = *game.client;
    ASSERT_TRUE(game.enter());
    client.take();
    Account::loginWithAccount(client.loginHandler(), "cao", "wrong");
    EXPECT_EQ(client.take(), "refused login_inGame; ");
    EXPECT_EQ(Cookie::users().size(), 1);

    const auto onReset = rt::handler(&client, [&](int code) { client.note(rt::textOf("reset ", code)); });
    Account::resetPassword(onReset, "13800000000", "secret", "wrong");
    ASSERT_TRUE(client.untilSeen("reset"));
    EXPECT_EQ(client.take(), "reset 1; ");
    EXPECT_EQ(StreamManager::instance().status(), StreamManager::STATUS_LOGIN_PLAYER);
}

TEST(Session, NobodyElseReadsThePassword)
{
    Game game;
    Client& client = *game.client;
    std::string readable;
    rt::setReportSink([&](const rt::Report& report) { readable += report.text; });
    Log::run = true; // a developer looks on
    testing::internal::CaptureStderr();
    ASSERT_TRUE(game.enter());
    game.drop();
    client.press(0);
    ASSERT_TRUE(client.untilSeen("main window"));
    ApplicationState::setState(ApplicationState::DEACTIVATE); // everything is stored
    EXPECT_TRUE(Cookie::forceFlush());
    rt::File::finishWrites();
    readable += testing::internal::GetCapturedStderr();
    rt::setReportSink({});

    for (const auto& folder : {game.folders.path, std::filesystem::path(game.world.state())})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            if (std::ifstream stream(file.path(), std::ios::binary); file.is_regular_file())
                readable.append(std::istreambuf_iterator<char>(stream), {});
    EXPECT_NE(readable.find(UserData::account()), std::string::npos);
    EXPECT_EQ(readable.find(UserData::password()), std::string::npos);
}
