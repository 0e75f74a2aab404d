// The game socket, from the first byte to a player whose trees are those of the server.
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/SessionMessages.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"

#include <fstream>

using namespace test;
using namespace game;

namespace {

Value savedRealm(const TestWorld& world)
{
    std::ifstream file(world.state() + "/server1.json");
    return rt::json::parse(std::string(std::istreambuf_iterator<char>(file), {}));
}

// A feature that does to the trees what real ones will do.
void changeEverything(server::Player& player, const Value& ask)
{
    const Value main = player.block(9), city = player.cities()["cC4_5"];
    player.today("tries");
    switch (rt::toInt(ask["step"])) {
    case 0:
        main.set("list", rt::array({rt::record({{"a", 1}, {"b", 2}}), 2, 3}));
        city.set("lv", 7);
        player.generals().set("g5", rt::record({{"lv", 1}}));
        player.world().ensure("basic").set("season", 3);
        player.give(rt::record({{"type", 3}, {"id", "prop1"}, {"num", 2}}));
        return player.signal(9002, rt::record({{"done", 1}}));
    case 1:
        main.set("list", rt::array({rt::record({{"b", 5}})}));
        main.set("food", 1);
        main.erase("iconId");
        player.cities().erase("cC4_6");
        player.generals().erase("g5");
        return player.signal(9002);
    default:
        main.set("food", 999);
        player.signal(9002);
        player.pay(rt::record({{"type", 9}, {"id", "gameMoney"}, {"num", 1'000'000}}));
    }
}

// A chief of an id that no table has, with an assistant who is just as unknown, a real piece and a false one.
void spoil(server::Player& player, const Value&)
{
    player.generals().set("chief", rt::json::parse(R"({"id":"g0","mainWpn":{"id":"prop1","num":1,"data":{"lv":3}},
        "cloth":{"id":"prop0","num":1},"asst0List":["aide"]})"));
    player.generals().set("aide", rt::json::parse(R"({"id":"g0","chiefKey":"chief"})"));
    player.signal(9002);
}
const server::Feature lab{.name = "lab", .commands = {{9001, &changeEverything}, {9003, &spoil}}};

std::vector<const server::Feature*> withLab()
{
    auto features = server::allFeatures();
    features.push_back(&lab);
    return features;
}

} // namespace

TEST(Game, NewAccountThenKnownAccount)
{
    TestWorld world;
    std::map<std::string, Value> held;
    std::string uid;
    {
        TestClient client(world.portOf(1));
        EXPECT_EQ(client.checkVersion()["result"], 0);
        const Value account = rt::record({{"account", "lu@example.org"}, {"password", "secret"}, {"source", "here"}});
        EXPECT_EQ(client.ask(CGRegister, account, GCRegister)["result"], "OK");
        EXPECT_NE(client.ask(CGRegister, account, GCRegister)["result"], "OK"); // the name is taken

        const Value first = client.logIn("lu@example.org", 4);
        EXPECT_EQ(first["result"], "OK");
        EXPECT_EQ(first["uidInfo"].size() + first["newPlayer"].number(), 0);
        const Value second = client.logIn("lu@example.org", 8);
        EXPECT_EQ(second["newPlayer"], 1);
        EXPECT_EQ(second["lastUid"], "AA1f10000001");
        EXPECT_EQ(second["createSource"], "here");
        const Value role = second["uidInfo"]["AA1f10000001"];
        EXPECT_EQ(rt::json::write(role), R"({"server":1,"icon":"1000","nick":"主公0001","vipLv":0})");
        EXPECT_EQ(client.logIn("lu@example.org", 8)["newPlayer"], 0); // one is enough

        client.play("AA1f10000001");
        EXPECT_EQ(client.askForBlocks()["key"].size(), 5);
        uid = client.uid;
        EXPECT_EQ(client.areas["personal" + uid]["9"]["gameMoney"], 20000);
        EXPECT_EQ(client.askForBlocks()["key"].size(), 0); // it has them now
        held = client.areas;
    }
    world.stop();
    world.start();

    TestClient client(world.portOf(1));
    client.checkVersion();
    EXPECT_EQ(client.logIn("lu@example.org", 4)["lastUid"], uid);
    client.play(uid);
    client.areas = held;
    EXPECT_EQ(rt::json::write(client.askForBlocks()["key"]), R"(["4"])"); // only the login record is another
    world.control(rt::record(
        {{"give", rt::record({{"uid", uid}, {"rewards", rt::record({{"type", 9}, {"id", "food"}, {"num", 5}})}})}}));
    client.awaitPush(10009);
    EXPECT_EQ(client.areas["personal" + uid]["9"]["food"], 20005);
}

TEST(Game, TreesStayEqual)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    const auto uid = client.join("lu");
    const std::string personal = "personal" + uid, own = "qmPve" + uid;
    const auto expectEqual = [&] {
        world.stop(); // saves
        const Value saved = savedRealm(world)["areas"];
        EXPECT_EQ(rt::json::write(client.areas[personal]["9"]), rt::json::write(saved[personal]["9"]));
        EXPECT_TRUE(rt::deepEquals(client.areas[personal]["9"], saved[personal]["9"]));
        EXPECT_TRUE(rt::deepEquals(client.areas[personal]["3"], saved[personal]["3"]));
        EXPECT_TRUE(rt::deepEquals(client.areas[own]["basic"]["season"], saved[own]["basic"]["season"]));
        EXPECT_TRUE(rt::deepEquals(client.areas[own]["citys"]["cC4_5"], saved[own]["citys"]["cC4_5"]));
        EXPECT_TRUE(rt::deepEquals(client.areas[own]["roles"]["uR" + uid], saved[own]["roles"]["uR" + uid]));
    };

    client.command(9001, rt::record({{"step", 0}}));
    EXPECT_EQ(client.pushesUntil(9002), (std::vector{3, 124, 1, 10003, 10009, 9002})); // as screens need them
    client.command(9001, rt::record({{"step", 1}}));
    EXPECT_EQ(client.pushesUntil(9002), (std::vector{124, 1, 10009, 9002}));

    // A refusal leaves nothing behind and says nothing.
    client.command(9001, rt::record({{"step", 2}}));
    client.command(91);
    EXPECT_EQ(client.pushesUntil(91), std::vector{91});
    EXPECT_EQ(world.log("refusal")[0]["why"], "not enough gameMoney");
    expectEqual();
    EXPECT_EQ(client.areas[personal]["9"]["food"], 1);
    EXPECT_EQ(client.areas[personal]["9"]["list"].size(), 1);

    // Whoever comes back with an older copy gets all that has changed in his world, and hears what is gone.
    world.start();
    TestClient again(world.portOf(1));
    again.checkVersion();
    again.logIn("lu", 0);
    again.play(uid);
    again.areas[own] = rt::record();
    again.areas[own].ensure("roles", "uR" + uid).set("g5", rt::record({{"lv", 1}}));
    again.askForBlocks();
    EXPECT_EQ(again.areas[own]["citys"]["cC4_5"]["lv"], 7);
    EXPECT_EQ(again.areas[own]["citys"].size(), 1); // the others are as the tables begin them
    EXPECT_EQ(again.areas[own]["roles"]["uR" + uid].size(), 0);
    EXPECT_EQ(again.areas[own]["basic"]["season"], 3);
}

TEST(Game, DataRequests)
{
    TestWorld world;
    TestClient client(world.portOf(1)), other(world.portOf(1));
    const auto uid = client.join("lu"), neighbour = other.join("cao");

    client.command(1, rt::record({{"uid", "anyone"}, {"cC4_5", 0}, {"cC9_9", 0}}));
    const Value cities = client.awaitPush(1);
    EXPECT_EQ(rt::json::write(cities["key"]), R"(["cC4_5","cC9_9"])");
    EXPECT_EQ(cities["value"][0]["masterId"], uid);
    EXPECT_TRUE(cities["value"][1].isNull());

    client.command(4, rt::record({{"uG1001", rt::record({{"g9", rt::record({{"timeStamp", 3}})}})}}));
    EXPECT_EQ(rt::json::write(client.awaitPush(124)["key"]), R"(["uRuG1001.g1","uRuG1001.g9"])");

    client.command(85, rt::record({{"uidArr", rt::array({neighbour, "nobody"})}, {"type", 0}}));
    const Value people = client.awaitPush(102)["value"][0];
    EXPECT_EQ(people.size(), 1);
    EXPECT_EQ(people[0]["ownCityNum"], 1);
    EXPECT_TRUE(people[0]["gameMoney"].isUndefined());

    client.command(212, rt::record({{"missId", "m1"}}));
    EXPECT_EQ(client.awaitPush(212)["value"][0]["num"], 0);

    // A client whose own stamp has run ahead gets the block with a later one, so that it takes it.
    const Value ahead = rt::record({{"indexArr", rt::array({"9"})}, {"timeStampArr", rt::array({1e13})}});
    client.command(1000, ahead);
    EXPECT_EQ(client.awaitPush(1000)["value"][0]["timeStamp"], 1e13 + 1);

    // One whose own stamp happens to be that of the change that it has refused gets the block all the same.
    client.command(1000, rt::record({{"indexArr", rt::array({"9"})}, {"timeStampArr", rt::array({1e13 + 1})}}));
    EXPECT_EQ(client.awaitPush(1000)["value"][0]["food"], 20000);
}

TEST(Game, WhatIsRefused)
{
    TestWorld world;
    TestClient client(world.portOf(1)), other(world.portOf(1));
    client.command(91);
    client.send(CGLoginAccount, rt::record({{"account", "lu"}, {"password", "secret"}}));
    const auto uid = client.join("lu"), neighbour = other.join("cao");

    client.command(1000, rt::record(), "personal" + neighbour);
    client.command(4711);
    EXPECT_EQ(client.ask(CGLoginPlayer, rt::record({{"uid", neighbour}}), GCLoginPlayer)["result"], "该角色不存在");
    EXPECT_EQ(world.log("refusal").size(), 4);

    const Value wrong = rt::record({{"account", "lu"}, {"password", "Secret"}, {"loginType", 4}});
    EXPECT_EQ(other.ask(CGLoginAccount, wrong, GCLoginAccount)["result"], "账号或密码错误");

    // A second login of a player ends the first one's game, and its connection stays.
    other.logIn("lu", 0);
    other.play(uid);
    EXPECT_TRUE(client.awaitPush(114)["value"][0]["msg"].truthy());
    client.command(91);
    client.checkVersion();
    EXPECT_EQ(world.log("refusal").size(), 5);

    world.control(rt::record({{"kick", rt::record({{"uid", uid}})}}));
    EXPECT_TRUE(other.isClosed());
}

TEST(Game, FaultsOfTheSocket)
{
    TestWorld world;
    TestClient client(world.portOf(1));
    client.join("lu");
    const auto after = [&](const char* kind, const Value& where) {
        world.control(rt::record({{"fault", rt::record({{"where", where}, {"kind", kind}})}}));
        client.command(91);
        client.command(212);
        return client.pushesUntil(212);
    };
    EXPECT_EQ(after("silence", "91"), std::vector{212});
    EXPECT_EQ(after("lose", "socket"), std::vector{212});
    EXPECT_EQ(after("twice", "91"), (std::vector{91, 91, 212}));
    EXPECT_THROW(after("drop", 91), rt::Error);
    EXPECT_TRUE(world.control(rt::record({{"fault", rt::record({{"where", "91"}, {"kind", "cut"}})}})).has("error"));
}

TEST(Game, WhatCannotBeIsRemovedAndTheRestIsKept)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    const auto uid = client.join("lu"), area = "qmPve" + uid;
    const auto ask = [&](int number, const char* key, const Value& value) {
        client.command(number, rt::record({{key, value}, {"genArea", area}, {"genKey", "chief"}}));
        client.command(91);
        client.awaitPush(91);
        return client.areas[area]["roles"]["uR" + uid];
    };
    ask(9003, "step", 0);
    const Value chief = ask(100, "type", 1)["chief"];
    EXPECT_TRUE(chief.has("mainWpn") && !chief.has("cloth"));

    const Value left = ask(38, "act", "checkErrGenAndDelete");
    EXPECT_TRUE(!left.has("chief") && left["aide"].isRecord() && !left["aide"].has("chiefKey"));
    int returned = 0;
    for (const Value item : client.areas["personal" + uid]["3"]["props"].items())
        returned += item["id"] == "prop1" && item["data"]["lv"] == 3;
    EXPECT_EQ(returned, 1);
}
