// Nothing that a player has seen is lost, and nothing that is sent brings the server down.
#include "localserver/Ledger.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/message/SessionMessages.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/io/Folders.h"

#include <httplib.h>
#include <random>

using namespace test;
using namespace game;
using rt::json::parse;
using rt::json::write;
namespace fs = std::filesystem;

namespace {

// {list}: counts up, and holds the list if there is one.
void count(server::Player& player, const Value& ask)
{
    const Value main = player.block(9);
    main.set("count", rt::toInt(main["count"]) + 1);
    if (ask.has("list")) main.set("list", ask["list"]);
    player.signal(9002, main["count"]);
}

// Answers with more levels than a message can hold.
void dig(server::Player& player, const Value&)
{
    Value pit = 1;
    for (int depth = 0; depth < 600; ++depth)
        pit = rt::array({pit});
    player.signal(9004, pit);
}
const server::Feature lab{.name = "lab", .commands = {{9001, &count}, {9003, &dig}}};

std::vector<const server::Feature*> withLab()
{
    auto features = server::allFeatures();
    features.push_back(&lab);
    return features;
}

std::string nested(int depth) { return std::string(std::size_t(depth), '[') + std::string(std::size_t(depth), ']'); }

int countOnce(TestClient& client, const Value& ask = rt::record())
{
    client.command(9001, ask);
    return rt::toInt(client.awaitPush(9002)["value"][0]);
}

// Each time with commands on their way, of which some have been answered.
void survivesKills(int kills)
{
    TestWorld world(withLab());
    const auto uid = TestClient(world.portOf(1)).join("lu");
    std::mt19937 dice(7);
    for (int seen = 0; kills-- > 0;) {
        world.kill();
        world.start();
        TestClient client(world.portOf(1));
        client.checkVersion();
        client.logIn("lu", 0);
        client.play(uid);
        ASSERT_GT(countOnce(client), seen);
        for (int i = 0; i < 30; ++i)
            client.command(9001);
        for (auto answers = 1 + dice() % 30; answers-- > 0;)
            seen = rt::toInt(client.awaitPush(9002)["value"][0]);
    }
}

} // namespace

TEST(Safety, KillsTakeBackNothingThatWasSeen) { survivesKills(4); }
TEST(SafetyLong, KillsTakeBackNothingThatWasSeen) { survivesKills(1000); }

// A power cut spares the first line, which has been waited for, and may take those behind it.
TEST(Safety, NoPowerCutTakesThePlayerOfAnAccount)
{
    TestWorld world;
    const auto uid = TestClient(world.portOf(1)).join("lu");
    world.kill();
    std::string line;
    std::getline(std::ifstream(world.state() + "/server1.json"), line);
    EXPECT_NE(line.find("personal" + uid), line.npos);
}

TEST(Safety, ALedgerCutAnywhereHoldsOneOfItsSavedStates)
{
    const Folders folders;
    const auto file = rt::File::beside("ledger");
    const char* states[] = {R"({"a":{"b":1,"list":[1,2]},"c":2})", R"({"a":{"b":"x\ny","list":[1,null]}})",
                            R"({"a":3,"d":{"e":null}})"};
    server::Ledger ledger(file);
    std::vector<std::size_t> ends;
    for (const char* state : states) {
        ledger.set({"top"}, parse(state));
        ledger.save();
        ends.push_back(file.size());
    }
    const std::string all = textIn(file);
    for (auto size = ends[0]; size <= all.size(); ++size)
        for (const bool isHole : {false, true}) { // a power cut may spare what was written last
            folders.put("data/ledger", all.substr(0, size) + (isHole ? '\0' + all.substr(ends[0]) : ""));
            server::Ledger cut(file);
            const char* expected = states[std::ranges::upper_bound(ends, size) - ends.begin() - 1];
            ASSERT_EQ(write(cut.tree()["top"]), expected) << size;
            cut.set({"later"}, 1);
            cut.save();
            ASSERT_EQ(write(server::Ledger(file).tree()), rt::textOf(R"({"top":)", expected, R"(,"later":1})")) << size;
        }
}

TEST(Safety, ChangesThatAreSavedTogetherCanBeReadAgain)
{
    const Folders folders;
    const auto file = rt::File::beside("ledger");
    server::Ledger ledger(file);
    ledger.set({"first"}, 1);
    ledger.save();
    for (const char* state : {R"({"a":{"b":1}})", R"({"a":{"b":2}})", R"({"a":3})"})
        ledger.set({"top"}, parse(state));
    ledger.save();
    EXPECT_EQ(write(server::Ledger(file).tree()), R"({"first":1,"top":{"a":3}})");
}

TEST(Safety, OddTextsOutliveARestart)
{
    TestWorld world(withLab());
    const std::string name = "l\xff\xed\xa0\x80\n\"u";
    TestClient client(world.portOf(1));
    const auto uid = client.join(name);
    countOnce(client, parse(R"({"list":["\ud800","\u0000\n\u2028",1e999]})"));
    world.kill();
    world.start();
    TestClient again(world.portOf(1));
    again.checkVersion();
    again.logIn(name, 0);
    again.play(uid);
    EXPECT_EQ(countOnce(again), 2);
}

// A client that is still running looks for it where it was.
TEST(Safety, ARestartedServerTakesThePortsThatItHadIfTheyAreFree)
{
    TestWorld world;
    const Value services = world.services();
    const int port = world.portOf(1);
    world.kill();
    world.start();
    EXPECT_EQ(write(world.services()), write(services));
    EXPECT_EQ(world.portOf(1), port);

    world.stop();
    const std::string other = world.state() + "2";
    fs::copy(world.state(), other, fs::copy_options::recursive);
    const server::ServerProcess first({.content = world.content(), .state = other}); // which takes them
    EXPECT_EQ(write(first.services()), write(services));
    world.start();
    EXPECT_NE(write(world.services()), write(services));
    EXPECT_NE(world.portOf(1), port);
}

TEST(Safety, ASmallRequestGetsNoHugeAnswer)
{
    TestWorld world;
    TestClient client(world.portOf(1));
    const auto uid = client.join("lu");
    const auto times = [](std::size_t count, const Value& entry) { return rt::array(std::vector(count, entry)); };
    client.command(1000, rt::record({{"indexArr", times(900, 9)}}));
    EXPECT_EQ(client.awaitPush(1000)["key"].size(), 1);

    const int refusals = world.log("refusal").size();
    client.command(85, rt::record({{"uidArr", times(2000, uid)}}));
    client.command(91);
    EXPECT_EQ(std::ranges::count(client.pushesUntil(91), 102), 0);
    EXPECT_EQ(world.log("refusal").size(), refusals + 1);
}

// Clients take only what has a newer stamp, and those of a shared area are the same for all of them.
TEST(Safety, NobodyDrivesAStampToWhereItCannotRise)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    const auto uid = client.join("lu");
    client.command(1000, parse(R"({"indexArr":[9],"timeStampArr":[1e300]})"));
    const double stamp = client.awaitPush(1000)["value"][0]["timeStamp"].number();
    countOnce(client);
    EXPECT_GT(client.areas["personal" + uid]["9"]["timeStamp"].number(), stamp);
}

TEST(Safety, AnAnswerThatCannotBeWrittenEndsNobody)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    client.join("lu");
    client.command(9003);
    client.command(40, parse(R"({"goodId":)" + rt::replaceFirst(nested(511), "[]", "[1]") + "}"));
    EXPECT_EQ(countOnce(client), 1);
}

TEST(Safety, WhatCannotBeSavedIsNotConfirmed)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    client.ask(CGVersion, parse(R"({"client":{"ver":"1.3.4","clientType":)" + nested(509) + "}}"), GCVersion);
    client.ask(CGRegister, parse(R"({"account":"lu","password":"secret"})"), GCRegister);
    client.play(rt::toText(client.logIn("lu", 8)["lastUid"]));
    client.command(9001, parse(R"({"list":)" + nested(500) + "}"));
    EXPECT_EQ(countOnce(client), 1);

    fs::remove(world.state() + "/server1.json");
    fs::create_symlink("/dev/full", world.state() + "/server1.json");
    EXPECT_THROW(countOnce(client), rt::Error);
    EXPECT_FALSE(world.end()) << "it ends with an error";
}

TEST(Safety, DamagedFilesStopTheServerAndStayAsTheyAre)
{
    TestWorld world;
    TestClient(world.portOf(1)).join("lu");
    world.stop();
    const std::pair<const char*, const char*> cases[] = {
        {"state/server1.json", "[]"},
        {"state/server1.json", R"({"begun":1,"players":1,"arias":{},"gone":{}})"},
        {"state/server1.json", R"({"begun":1,"players":0,"areas":{},"gone":{}})"}, // without the account's player
        {"state/server1.json", ""},
        {"state/accounts.json", "[]"},
        {"state/accounts.json", R"({"lu":{"players":[]}})"},
        {"out/keys/public", ""},
    };
    for (const auto& [name, damage] : cases) {
        const auto file = fs::path(world.state()).parent_path() / name;
        fs::rename(file, file.string() + ".good");
        std::ofstream(file) << damage;
        EXPECT_THROW(world.start(), rt::Error) << name << damage;
        world.stop();
        EXPECT_EQ(fs::file_size(file), std::strlen(damage));
        fs::rename(file.string() + ".good", file);
    }
    std::ofstream(world.state() + "/signing.json") << "{"; // holds nothing of a player's
    std::ofstream{world.state() + "/server2.json"};        // nor does this one
    world.start();
    TestClient again(world.portOf(1));
    again.checkVersion();
    EXPECT_EQ(again.logIn("lu", 0)["uidInfo"].size(), 1);
}

TEST(Safety, AListCanLoseAnEntryWithoutItsPlace)
{
    TestWorld world(withLab());
    TestClient client(world.portOf(1));
    const auto uid = client.join("lu");
    for (const char* list : {R"(["a","b"])", R"(["a",null])", R"([null,"c",null])"}) {
        countOnce(client, rt::record({{"list", parse(list)}}));
        EXPECT_EQ(write(client.areas["personal" + uid]["9"]["list"]), list);
    }
}

TEST(Safety, WhatUnpacksToTooMuchIsNotRead)
{
    TestWorld world;
    TestClient client(world.portOf(1));
    const Value fat = rt::record({{"ver", "0.1"}, {"more", std::string(30'000, 'x')}});
    client.send(CGVersion, rt::record({{"client", fat}}));
    client.send(CGRegister, parse(R"({"account":"lu","password":"secret"})"));
    client.checkVersion();
    EXPECT_EQ(world.log("refusal").size(), 1) << "the registration came before any version";

    const std::string address = rt::toText(world.services()["LOG_PRINT_NET_URL"]), body(17 << 20, 'x');
    for (const bool isPacked : {false, true}) {
        httplib::Client web(address.substr(0, address.find('/', 8)));
        web.set_compress(isPacked);
        const auto answer = web.Post("/edlog/l.php", body, "text/plain");
        ASSERT_TRUE(answer) << isPacked;
        EXPECT_EQ(answer->status, 413) << isPacked;
    }
}
