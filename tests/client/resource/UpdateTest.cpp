// Newer resources of a module, fetched from the local server while one of its two addresses is out of order.
#include "Assets.h"
#include "runtime/app/Driver.h"
#include "runtime/io/Zip.h"
#include "runtime/value/Convert.h"
#include "tests/localserver/TestWorld.h"
#include "utils/Cookie.h"
#include "utils/Session.h"

using namespace game;
using rt::Value;
using Heard = std::vector<std::string>;

namespace {

constexpr int longEnough = 5000;

const std::vector<Asset>& newer()
{
    static const std::vector<Asset> all{
        {"map/a.txt", "newer " + std::string(3000, 'a'), resourceCompressed, 2, 2},
        {"map/b.htm", "newer b", resourceSingle, 2, 2},
        {"ui/c.txt", "newer c", 0, 2, 2},
        {"ui/d.txt", "newer d", 0, 2, 2},
        {"e.txt", "newer e", 0, 2, 2},
        {"f.txt", "newer f", 0, 2, 2},
    };
    return all;
}

std::vector<Asset> older()
{
    auto all = newer();
    for (Asset& asset : all)
        asset.content = "older", asset.version = asset.revision = 1;
    return all;
}

struct Client : rt::Counted
{
    Client()
    {
        for (const Value address : world.services()["RESOURCE_SERVERS"].items())
            ApplicationConfigure::RESOURCE_SERVERS.emplace_back(address.text());
        std::vector<rt::Zip::Member> members;
        for (const Asset& asset : newer()) {
            const bool isZipped = asset.path.starts_with("ui/");
            if (isZipped) members.push_back({asset.key(), asset.stored()});
            if (!isZipped && asset.path != "f.txt") publish(asset.key(), asset.stored());
        }
        publish("ui_public.zip", rt::Zip::pack(members));

        const auto paths = [](std::initializer_list<const char*> names) {
            const Value list = rt::array();
            for (const char* name : names)
                list.push(name);
            return list;
        };
        const Value all = rt::array();
        for (const Asset& asset : newer())
            all.push(asset.path);
        assets.list("data/storage", newer(), 2);
        assets.configuration("app", "resourceZip", rt::record({{"ver", 1}, {"ui", "ui.zip"}}));
        assets.configuration("app", "fullCheckList", rt::record({{"ver", 1}, {"list", all}}));
        assets.configuration("app", "modrescheck",
                             rt::record({{"ver", 1},
                                         {"Map", paths({"map/a.txt", "map/b.htm", "ui/c.txt", "ui/d.txt"})},
                                         {"Lost", paths({"map/b.htm", "f.txt"})}}));
    }
    void publish(const std::string& name, const rt::Bytes& content) const
    {
        std::ofstream(world.content() + "/web/1/res/" + name, std::ios::binary) << rt::textIn(content);
    }
    void spoil(const char* kind, int times = 1, const std::string& where = "/res/") const
    {
        world.control(rt::record({{"fault", rt::record({{"where", where}, {"kind", kind}, {"times", times}})}}));
    }

    void start()
    {
        driver.emplace();
        Assets::start();
    }
    std::uint32_t update(const char* module, const std::string& key = {}, bool autoStart = true)
    {
        return Resources::updateResource(module, rt::handler(this, &Client::onEnd),
                                         rt::handler(this, &Client::onProgress), key, autoStart);
    }
    void onEnd(int code, const Heard& failed)
    {
        heard.push_back(rt::textOf("code ", code));
        for (const auto& path : failed)
            heard.back() += " " + path;
    }
    void onProgress(const UpdateItem& request, const std::string&)
    {
        last = request;
        if (cancelled) Resources::dltUpdateResRequest(std::exchange(cancelled, 0));
    }
    Heard end(std::size_t count = 1)
    {
        driver->stepUntil([&] { return heard.size() >= count; }, longEnough);
        return std::exchange(heard, {});
    }

    test::TestWorld world; // before any thread
    Assets assets{older()};
    std::optional<rt::Driver> driver;
    Heard heard;
    UpdateItem last;
    std::uint32_t cancelled = 0;
};

} // namespace

TEST(Update, AModuleComesThoughOneServerIsDead)
{
    const auto client = rt::make<Client>();
    client->start();
    client->spoil("refuse", 1000);
    EXPECT_NE(client->update("Map"), 0u);
    EXPECT_EQ(client->end(), Heard{"code 0"});
    EXPECT_EQ(client->last.allNum, 3); // two files and one archive
    EXPECT_EQ(client->last.curNum, 3);
    for (const Asset& asset : newer())
        EXPECT_EQ(textAt(asset.path), asset.path.size() > 5 ? asset.content : "older") << asset.path;

    EXPECT_EQ(client->update("Map"), 0u); // and so it was told already
    EXPECT_EQ(client->update("Unheard of"), 0u);
    EXPECT_EQ(client->end(), (Heard{"code 0", "code 0"}));
}

TEST(Update, EveryTroubleLeadsToTheNextServer)
{
    const auto client = rt::make<Client>();
    client->start();
    for (const char* kind : {"status", "cut", "stall"})
        client->spoil(kind);
    const auto begin = rt::App::instance().now();
    client->update("Map");
    EXPECT_EQ(client->end(), Heard{"code 0"});
    EXPECT_NEAR(double(rt::App::instance().now() - begin), 100'000, 5000); // of silence
}

TEST(Update, WhatFailsIsNamedAndFetchedTheNextTime)
{
    const auto client = rt::make<Client>();
    client->start();
    client->update("Resources", "UserData"); // what no module lists
    EXPECT_EQ(client->end(), Heard{"code 0"});
    EXPECT_EQ(textAt("e.txt"), "newer e");
    EXPECT_EQ(Cookie::getBasePathVal("resouseUpdate", "UserData"), 0);

    client->update("Lost", "Lost");
    EXPECT_EQ(client->end(), Heard{"code 1 res/public/f.txt"});
    EXPECT_EQ(client->last.bytesLoadedAll, 0); // the list names no download size
    client->publish(newer()[5].key(), newer()[5].stored());
    client->update("Lost");
    EXPECT_EQ(client->end(), Heard{"code 0"});
    EXPECT_EQ(client->last.allNum, 1);
    EXPECT_EQ(textAt("f.txt"), "newer f");
}

TEST(Update, WhatIsLargerThanItsListSaysIsNotTaken)
{
    const auto client = rt::make<Client>();
    const rt::Bytes flood(100'000, 'x');
    client->publish(newer()[1].key(), flood);
    const Asset& sound = newer()[3];
    client->publish("ui_public.zip", rt::Zip::pack({{newer()[2].key(), flood}, {sound.key(), sound.stored()}}));
    client->start();
    client->update("Map");
    const Heard end = client->end();
    ASSERT_EQ(end.size(), 1u);
    for (const char* name : {"code 1", "b.htm", "ui_public.zip"})
        EXPECT_NE(end[0].find(name), std::string::npos) << end[0];
    for (const char* path : {"map/b.htm", "ui/c.txt"})
        EXPECT_EQ(textAt(path), "older");
    EXPECT_EQ(textAt("ui/d.txt"), "newer d") << "the rest of the archive is good";
}

// The request is cancelled by a handler of a download that has just ended. Its loader takes up the next request.
TEST(Update, RequestsWaitForTheirTurn)
{
    const auto client = rt::make<Client>();
    for (const char* server : {"/res/", "/b/res/"}) // or it may fail before it is cancelled
        client->spoil("stall", 1, server + newer().back().key());
    client->start();
    const auto paused = client->update("Map", {}, false);
    EXPECT_EQ(Resources::getItemByKey(paused)->allNum, 4); // archives are found out when it starts
    client->cancelled = client->update("Lost", "Lost");
    Resources::dltUpdateResRequest(paused); // not running
    client->update("Resources");
    EXPECT_EQ(client->end(2), (Heard{"code 3", "code 0"}));
    EXPECT_EQ(textAt("e.txt"), "newer e");
    EXPECT_EQ(textAt("map/a.txt"), "older");
    Resources::setUpdateResRequestPause(paused, false);
    EXPECT_EQ(client->end(), Heard{"code 0"});
    EXPECT_EQ(textAt("map/a.txt"), newer()[0].content);
    EXPECT_EQ(Resources::getItemByKey(paused), nullptr);

    Resources::SetModuleCheckResource("Fight", Resources::GetModuleCheckResource("Lost"));
    Session::serverId = "5"; // a server for reviews
    EXPECT_EQ(client->update("Fight"), 0u);
    Session::serverId = "1";
    EXPECT_NE(client->update("Fight"), 0u);
    Resources::SetModuleCheckResource("Fight", {});
    EXPECT_TRUE(Resources::GetModuleCheckResource("Fight").isNull());
}
