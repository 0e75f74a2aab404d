// The web addresses, and what goes wrong there on purpose.
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Merge.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"
#include "utils/data/SignedBody.h"

#include <fstream>

using namespace test;

namespace {

// The first of two addresses that gives a whole and good answer, as the client tries them.
std::string firstGood(const Value& bases, const std::function<TestWorld::Answer(const std::string&)>& ask)
{
    for (const Value base : bases.items()) {
        const auto answer = rt::attempt([&] { return ask(rt::toText(base)); }, TestWorld::Answer{0, ""});
        if (answer.status == 200) return answer.body;
    }
    return "";
}

Value fault(const std::string& where, const char* kind)
{
    return rt::record({{"fault", rt::record({{"where", where}, {"kind", kind}, {"times", 1}})}});
}

Value refresh(const TestWorld& world, const Value& versions)
{
    const game::Signing signing{rt::toText(world.services()["BASE64_CHARS_Encode"]),
                                rt::toText(world.services()["MD5_CHARS_Encode"])};
    const Value info = rt::record({{"language", "simplified"}, {"vers", versions}});
    const auto host = rt::toText(world.services()["GET_SERVER_URLS"][0]);
    const auto answer = world.post(host.substr(0, host.rfind('/')) + "/s1/cb.php?k=0.5",
                                   {{"type", "9999"}, {"info", game::writeSignedBody(info, signing)}});
    return rt::json::parse(rt::textIn(rt::inflate(rt::bytesOf(answer.body))));
}

} // namespace

TEST(Web, ServerListWithOneDeadAddress)
{
    TestWorld world;
    world.control(fault("/serverList.php", "refuse"));
    const Value list = rt::json::parse(firstGood(world.services()["GET_SERVER_URLS"], [&](const std::string& address) {
        return world.post(address + "?k=0.1", {});
    }));
    const Value servers = list["servers"];
    ASSERT_EQ(servers.size(), 4);
    for (int i = 0; i < 4; ++i) {
        const bool isOpen = i < 2, hasBegun = servers[i]["create_time"].number() <= servers[i]["nowTime"].number();
        EXPECT_EQ(servers[i]["port"].truthy(), isOpen);
        EXPECT_EQ(hasBegun, i != 2);
        EXPECT_TRUE(servers[i]["web"].text().ends_with('/'));
    }
    EXPECT_EQ(rt::json::write(servers[1]["id"]), "[2,3]");
}

// The login after a new edition: the tables that the client holds become those of the server.
TEST(Web, ConfigurationRefresh)
{
    TestWorld world;
    const Value first = refresh(world, rt::record())["returndata"]["overrideCfgs"];
    EXPECT_EQ(first.size(), 4);
    const Value versions = rt::record();
    for (const auto& [name, table] : first.entries())
        if (name != rt::Key("srvdiff")) versions.set(name, table["ver"]);
    EXPECT_EQ(rt::json::write(refresh(world, versions)["returndata"]),
              R"({"overrideCfgs":{"srvdiff":{"ver":1,"vipTopLv":19}},"updateListCfgs":{}})");

    EXPECT_EQ(world.control(rt::record({{"edition", 2}}))["ok"], 1);
    const Value changed = refresh(world, versions)["returndata"]["updateListCfgs"]["propCon"];
    EXPECT_EQ(changed["ver"], 2);
    const Value mine = rt::merge(first["propCon"], changed["changeArr"][0]);
    EXPECT_TRUE(rt::deepEquals(mine, refresh(world, rt::record())["returndata"]["overrideCfgs"]["propCon"]));

    world.services().set("MD5_CHARS_Encode", "stranger");
    EXPECT_EQ(refresh(world, versions)["msg"], "error");
}

TEST(Web, DownloadsWithOneDeadServer)
{
    TestWorld world;
    const auto fetch = [&](const std::string& key) {
        return firstGood(world.services()["RESOURCE_SERVERS"],
                         [&](const std::string& base) { return world.get(base + "/" + key + "?0.3"); });
    };
    world.control(fault("/res/", "status"));
    EXPECT_EQ(fetch("a1"), "an old picture");
    world.control(rt::record({{"edition", 2}}));
    EXPECT_EQ(fetch("a1"), "a new picture");
    EXPECT_EQ(fetch("b2").size(), 1000); // as before
    EXPECT_EQ(fetch("..%2f..%2fcfgs%2fpropCon"), "");
    EXPECT_EQ(fetch("none"), "");
}

TEST(Web, Faults)
{
    TestWorld world;
    const std::string address = rt::toText(world.services()["RESOURCE_SERVERS"][0]) + "/b2";
    const auto with = [&](const char* kind, const char* range = "") {
        world.control(fault("/res/", kind));
        const int patience = kind == std::string_view("stall") ? 2 : 60;
        return rt::attempt([&] { return world.get(address, range, patience); }, TestWorld::Answer{0, "broken"});
    };
    const std::string whole(1000, 'b');
    for (const char* kind : {"refuse", "cut", "stall"})
        EXPECT_EQ(with(kind).body, "broken") << kind;
    EXPECT_EQ(with("status").status, 500);
    EXPECT_EQ(with("wrongLength").body.size(), 500);
    EXPECT_EQ(with("garble").body.size(), 1000);
    EXPECT_NE(with("garble").body, whole);
    EXPECT_EQ(with("noRange", "bytes=900-").status, 200);

    const auto part = world.get(address, "bytes=990-"); // the faults are used up
    EXPECT_EQ(part.status, 206);
    EXPECT_EQ(part.body, whole.substr(990));
    EXPECT_EQ(world.get(address, "bytes=1000-").status, 416);
}

TEST(Web, ErrorLogAndOldClients)
{
    TestWorld world;
    const std::string report(20'000, 'x'); // more than web libraries like to take
    EXPECT_EQ(world.post(rt::toText(world.services()["LOG_PRINT_NET_URL"]) + "0.7", {{"msg", "曹 & " + report}}).status,
              200);
    EXPECT_EQ(world.log("upload")[0]["text"], "曹 & " + report);

    std::ofstream(world.content() + "/web/update.json")
        << R"({"ver":"1.10.0","updateName":"new.zip","updateWay":1,"forced":true})";
    TestClient client(world.portOf(1));
    const Value old = client.checkVersion("1.9.9");
    EXPECT_EQ(old["result"], 1);
    EXPECT_EQ(old["data"]["update"], 1);
    EXPECT_TRUE(old["data"]["updateUrl"].text().ends_with("/package/new.zip"));
    EXPECT_EQ(client.checkVersion("1.10.0")["result"], 0);
}
