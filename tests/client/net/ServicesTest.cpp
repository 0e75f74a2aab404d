// Server list and web commands, asked of the local server.
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/io/TestServer.h"
#include "utils/Cookie.h"
#include "utils/Session.h"
#include "utils/comm/ShortConnection.h"
#include "utils/net/Net.h"
#include "utils/server/Servers.h"

using namespace game;

namespace {

// Handed to stepUntil as the limit of a wait, so that an answer that never comes ends in a failed
// assertion.
constexpr int longEnough = 2000;

// Puts answers to list refreshes and to web commands into one list, so a test finds each by its
// place in the order of arrival. Members are built in the order declared, so the world is there
// before the constructor body asks it for its services.
struct Client : rt::Counted
{
    Client()
    {
        Net::init();
        const rt::Value services = world.services();
        ApplicationConfigure::BASE64_CHARS_Encode = services["BASE64_CHARS_Encode"].text();
        ApplicationConfigure::MD5_CHARS_Encode = services["MD5_CHARS_Encode"].text();
        std::vector<std::string> urls;
        for (const rt::Value& url : services["GET_SERVER_URLS"].items())
            urls.emplace_back(url.text());
        Servers::setServerUrls(urls);
    }

    void onAnswer(bool ok, const rt::Value& data) { replies.push_back(rt::record({{"ok", ok}, {"data", data}})); }
    // A refresh answers with a reason in place of data. Passing it on to onAnswer lets hears()
    // count both kinds alike.
    void onList(bool ok, const std::string& reason) { onAnswer(ok, reason); }
    void refresh() { Servers::refreshServers("test", "1.3.4", rt::handler(this, &Client::onList)); }

    // Returns the id by which dltRequest can withdraw the command, or 0 when it was refused and no
    // answer will follow.
    std::uint32_t command(const rt::Value& info)
    {
        return ShortConnection::addRequest(9999, info, rt::handler(this, &Client::onAnswer));
    }
    // Counts all answers since the client was made, not new ones: a test that has heard one must
    // ask for 2 next. More than count also passes, so a test that forbids extra answers has to
    // check the size itself.
    bool hears(std::size_t count)
    {
        return driver.stepUntil([&] { return replies.size() >= count; }, longEnough);
    }
    // Asks the local server to misbehave at the address part given; the kinds used here are
    // status, garble, cut and stall.
    void spoil(const char* where, const char* kind)
    {
        world.control(rt::record({{"fault", rt::record({{"where", where}, {"kind", kind}})}}));
    }

    test::TestWorld world; // before any thread
    rt::Driver driver;
    // Never emptied, so indices stay valid through a whole test.
    std::vector<rt::Value> replies;
};

} // namespace

TEST(Services, ConfigurationsComeFromTheSecondAddress)
{
    const auto client = rt::make<Client>();
    client->refresh();
    ASSERT_TRUE(client->hears(1));
    // The domain is known only after a refresh has brought the list, hence the wait before it.
    const std::string web = Servers::curServer()->domains.at(0);
    // Gives two addresses for one server, the first with /b put before /s. The fault then set on
    // /b/s makes the first one fail, so a good answer proves that the second was tried.
    Net::setDomains({rt::replaceFirst(web, "/s", "/b/s"), web});
    client->spoil("/b/s", "status");

    EXPECT_EQ(client->command(rt::record()), 0u); // no script yet
    ShortConnection::setPhp("cb.php");
    ShortConnection::setNetParam("uid", "u1");
    ShortConnection::setNetParam("mark", {});
    // With the script set, a null info is still refused, whereas the empty record above was
    // refused for want of a script.
    EXPECT_EQ(client->command({}), 0u);

    const rt::Value have = rt::record({{"language", "simplified"}, {"vers", rt::record({{"cityData", 1}})}});
    // Two equal commands get ids of their own, so withdrawing the second must leave the first to
    // be answered.
    const auto first = client->command(have), second = client->command(have);
    EXPECT_TRUE(ShortConnection::dltRequest(second));
    // The id is forgotten at the first withdrawal, so a repeat finds nothing.
    EXPECT_FALSE(ShortConnection::dltRequest(second));
    // Two answers are due: the refresh and the first command. The withdrawn one adds none, so the
    // command's reply is at index 1.
    ASSERT_TRUE(first && client->hears(2));
    const rt::Value reply = client->replies[1];
    EXPECT_EQ(reply["ok"], rt::Value(true));
    EXPECT_EQ(reply["data"]["msg"], "ok");
    EXPECT_TRUE(reply["data"]["returndata"].isRecord());

    client->spoil("/s", "garble"); // both addresses stand for one
    // With one address left there is no other to turn to, and the garbled reply must reach the
    // handler as a failure.
    Net::setDomains({web});
    client->command(have);
    ASSERT_TRUE(client->hears(3));
    EXPECT_EQ(client->replies[2]["ok"], rt::Value(false));
}

TEST(Services, ServerListAndItsChoice)
{
    const auto client = rt::make<Client>();
    client->spoil("/serverList.php", "cut");
    client->refresh();
    client->refresh(); // one request, and one handler is told once
    ASSERT_TRUE(client->hears(1));
    // Gives a wrongly doubled answer time to arrive; without these steps the exact count below
    // could pass too early.
    client->driver.step(20);
    ASSERT_EQ(client->replies.size(), 1u);
    EXPECT_EQ(client->replies[0]["ok"], rt::Value(true));
    // The cookie keeps the address that delivered the list, here the one that was not cut.
    EXPECT_NE(Cookie::basic()["serverListUrl"].text().find("/b/serverList.php"), std::string::npos);

    const auto chosen = Servers::curServer();
    ASSERT_TRUE(chosen);
    EXPECT_TRUE(Servers::isServerOpen(*chosen));
    EXPECT_TRUE(Servers::isDefaultServer());
    EXPECT_EQ(Session::serverIds, chosen->ids);
    // A server may carry several ids, and the first is the one in force. For ids 2, 2, 7 a
    // question about 7 gives 2.
    for (const auto& server : Servers::servers())
        EXPECT_EQ(Servers::getNowServerId(server->ids.back()), server->ids.front());
    EXPECT_EQ(Servers::getNowServerId(12345), -1);

    client->refresh();
    ASSERT_TRUE(client->hears(2));
    // These compare object identity: the choice holds on to the old object, while a lookup by the
    // same id finds the new one.
    EXPECT_EQ(Servers::curServer(), chosen); // though the list is new
    EXPECT_NE(Servers::getServerById(chosen->ids[0]), chosen);
    EXPECT_TRUE(Servers::isDefaultServer());
    // The same server is set again, so what changes is not the choice but whether it still counts
    // as a default.
    Servers::setCurServer(chosen, false);
    EXPECT_FALSE(Servers::isDefaultServer()) << "he has confirmed it";

    const auto old = Servers::servers();
    // One address stalls and the other sends garbage, so no list can be had and the old one must
    // stay.
    client->spoil("/b/serverList.php", "stall");
    client->spoil("/serverList.php", "garble");
    client->refresh();
    ASSERT_TRUE(client->hears(3));
    EXPECT_EQ(client->replies[2]["ok"], rt::Value(false));
    EXPECT_EQ(Servers::servers(), old);
}

TEST(Services, NewcomersAndOldFriends)
{
    // The first two rows differ only in nowTime: at 8 the server created at 9 is passed over for
    // 1, at 9 it is chosen. The last row leaves 6 and 1, and a cutinto of -1 does not draw the
    // choice, so 1 wins. Order matters, as the failing rows are measured against the list left by
    // the row before.
    const struct
    {
        const char* servers; // the whole reply
        int chosen;          // 0: the refresh fails and changes nothing
    } cases[] = {
        {R"({"servers":[{"id":[1],"host":"h"},{"id":[2,2,7],"host":"h","cutinto":1,"create_time":9,"nowTime":8}]})", 1},
        {R"({"servers":[{"id":[1],"host":"h"},{"id":[2,2,7],"host":"h","cutinto":1,"create_time":9,"nowTime":9}]})", 2},
        {R"({"servers":[{"id":[1],"host":"h"},{"id":[3],"host":"h","sub_cutinto":5}]})", 3},
        {R"({"servers":[{"id":[4],"host":"h","create_time":9}]})", 4},
        {R"({"info":"closed","servers":[]})", 0},
        {R"({"billboard":"no list"})", 0},
        {R"({"servers":[null,5,{"id":[]},{"id":[1]},{"id":[6,9],"host":"h","cutinto":-1},{"id":[1],"host":"h"}]})", 1},
    };
    // Read by the server's lambda at each request, so it must be set before a refresh: a
    // std::string cannot be made from null.
    const char* reply = nullptr;
    TestServer web([&](Peer& peer) {
        peer.readRequest();
        // No length is sent; the end of the connection marks the end of the body.
        peer.send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + std::string(reply));
    });
    struct Listener : rt::Counted
    {
        void hear(bool isOk) { result = isOk; }
        // Empty until an answer comes, which keeps "not yet heard" apart from "heard a failure".
        std::optional<bool> result;
    };
    rt::Driver driver;
    const auto listener = rt::make<Listener>();
    Net::init();
    Servers::setServerUrls({web.address("/serverList.php")});
    for (const auto& [servers, chosen] : cases) {
        reply = servers;
        // Without this the next wait would end at once on the former row's result.
        listener->result.reset();
        const auto before = Servers::servers();
        Servers::refreshServers("test", "1.3.4", rt::handler(listener.get(), &Listener::hear));
        ASSERT_TRUE(driver.stepUntil([&] { return listener->result.has_value(); }, longEnough));
        EXPECT_EQ(*listener->result, chosen > 0) << servers;
        if (chosen)
            EXPECT_EQ(Servers::getDefaultServer()->ids.front(), chosen) << servers;
        else
            EXPECT_EQ(Servers::servers(), before) << servers;
    }
    EXPECT_EQ(Servers::servers().size(), 2u); // entries without an id or a host are none

    // Builds on the list left by the last row. Id 9 is the second id of the server 6, so the saved
    // user leads there and not to 1, which was the default without him.
    Cookie::saveUser("u1", 9, "cao");
    EXPECT_EQ(Servers::getDefaultServer()->ids.front(), 6); // where server 9 lives now
    EXPECT_FALSE(Servers::isDefaultServer());
}
