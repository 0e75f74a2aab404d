// The connection to the game server: against the local one, and against bytes that arrive as no real server sends them.
#include "stream/StreamManager.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/ClientDescription.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/LevelMessages.h"
#include "stream/message/SessionMessages.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/io/TestServer.h"

using namespace game;
using rt::Bytes;
using rt::Value;
using Status = StreamManager::Status;

namespace {

// The limit for every wait in this file. A wait ends as soon as its condition holds, so the full
// time passes only when a test fails.
constexpr int longEnough = 2000;

// What every listener of the game would hear, in order.
struct Client : rt::Counted
{
    // Only the three events of the connection and those named by the test are noted. Another
    // message leaves no trace in heard, so a test has to name each event whose absence it wants to
    // prove.
    explicit Client(std::initializer_list<const char*> events)
    {
        for (const char* event : {"connect", "ready", "close"})
            stream.addEventListener(event, rt::handler(this, &Client::hear));
        for (const char* event : events)
            stream.addEventListener(event, rt::handler(this, &Client::hear));
    }
    // Notes the event with the status at the moment of delivery, so "gcLoginPlayer 4" says both
    // what came and that the status had already moved when listeners were called.
    void hear(rt::Event& event)
    {
        heard.push_back(rt::textOf(event.type.text(), " ", stream.status()));
        last = event.data;
        // Runs last, because it may reconnect and so cause further events before it returns. Since
        // this event is noted by then, heard keeps the true order.
        if (then) then(event);
    }
    bool waitFor(std::string_view event)
    {
        // Compares beginnings, so "ready" fits whatever the status, while "gcLoginAccount 3" does
        // not accept "gcLoginAccount 20". Everything since the last clear counts: an event heard
        // earlier ends the wait at once.
        const auto isIt = [&](const std::string& one) { return one.starts_with(event); };
        return driver.stepUntil([&] { return std::ranges::any_of(heard, isIt); }, longEnough);
    }
    Value ask(const MessageType& question, const Value& fields, std::string_view answer)
    {
        // Otherwise an answer to an earlier question of the same kind would end the wait before
        // this one is answered.
        heard.clear();
        // 0 means the message was taken; without a connection SendMessage gives 1, as the first
        // test shows.
        EXPECT_EQ(stream.SendMessage({question, fields}), 0);
        // EXPECT and not ASSERT, since ASSERT returns without a value and this method has one to
        // return. After a failed wait, last still holds the data of some earlier event.
        EXPECT_TRUE(waitFor(answer)) << answer;
        return last;
    }

    rt::Driver driver;
    // One stream serves the whole process, so its status, its fields and its registered messages
    // pass from one test to the next.
    StreamManager& stream = StreamManager::instance();
    std::vector<std::string> heard;
    Value last;
    std::function<void(rt::Event&)> then;
};

// strlen stops at the first zero byte, so a key given this way must not contain one.
Value bytesValue(const char* text) { return rt::make<rt::ByteBuffer>(Bytes(text, text + strlen(text))); }

// Appends one frame as the server would send it. The key has to be the one in force at this place
// of the stream, which is the decryptKey of the last GCCryptKey before it, or empty while there
// was none.
void add(Bytes& to, const MessageType& type, const Value& fields, rt::ByteView key)
{
    const Block block{.id = 0, .type = std::uint16_t(type.type), .body = writeBody(type, fields)};
    const Bytes frame = writeFrame(block, key);
    to.insert(to.end(), frame.begin(), frame.end());
}

constexpr MessageType unknown{1699, "unknown", {{"info", Field::text}}};
// Bears the event of GCArea but stops after area, where a full body goes on with key and value.
// Read as gcArea its bytes run out, so no event may come of it.
constexpr MessageType damagedPush{1602, "gcArea", {{"dataType"}, {"timeStamp"}, {"area", Field::text}}};

} // namespace

TEST(Stream, PlaysWithTheLocalServer)
{
    test::TestWorld world;
    const auto client = rt::make<Client>(
        std::initializer_list<const char*>{"gcVersion", "gcRegsiter", "gcLoginAccount", "gcLoginPlayer", "gcArea"});
    auto& stream = client->stream;
    // Nothing is connected yet, so the message is refused.
    EXPECT_EQ(stream.SendMessage(CGHeartBeat), 1);
    stream.Connect("127.0.0.1", world.portOf(1));
    ASSERT_TRUE(client->waitFor("ready"));
    EXPECT_EQ(client->heard, (std::vector<std::string>{"connect 1", "ready 2"}));

    const Value version = client->ask(CGVersion, rt::record({{"client", describeClient(false)}}), "gcVersion 20");
    EXPECT_EQ(version["result"], Value(0));
    const Value account = rt::record({{"account", "cao"}, {"password", "secret"}, {"loginType", 8}});
    // The refusal arrives as an ordinary answer and leaves the status at 20. Only the login after
    // the registration raises it to 3, and the choice of a player to 4.
    client->ask(CGLoginAccount, account, "gcLoginAccount 20"); // nobody of that name yet
    EXPECT_EQ(client->ask(CGRegister, account, "gcRegsiter 20")["result"], "OK");
    const Value roles = client->ask(CGLoginAccount, account, "gcLoginAccount 3")["uidInfo"];
    // With no roles the loop below would run zero times and the test would pass without having
    // logged in a player.
    ASSERT_EQ(roles.size(), 1);
    for (const auto& [uid, role] : roles.entries()) {
        client->ask(CGLoginPlayer, rt::record({{"uid", uid.text()}}), "gcLoginPlayer 4");
        const Value forTime = rt::record({{"dataType", 91}, {"area", "qmPve" + uid.text()}, {"info", rt::record()}});
        EXPECT_GT(client->ask(CGArea, forTime, "gcArea 4")["timeStamp"].number(), 0);
    }

    client->driver.step(15 * 65); // three heartbeats, and the server takes them
    EXPECT_TRUE(stream.connected());
    client->heard.clear();
    world.stop();
    ASSERT_TRUE(client->waitFor("close 0"));
    // resetByPeer tells the two ways to close apart: 1 when the other side ended the connection or
    // could not be reached, 0 when Close was called here.
    EXPECT_EQ(client->last["resetByPeer"], Value(1));
    stream.Close(); // closed already, and says so
    // Looked at without another step of the driver, so Close must call its listeners before it
    // returns.
    EXPECT_EQ(client->heard.size(), 2u);
    EXPECT_EQ(client->last["resetByPeer"], Value(0));
    stream.Connect("127.0.0.1", 1);
    // Counts events instead of using waitFor: "close" already stands in heard twice and would end
    // such a wait at once.
    ASSERT_TRUE(client->driver.stepUntil([&] { return client->heard.size() == 3; }, longEnough));
    EXPECT_EQ(client->last["resetByPeer"], Value(1));
}

TEST(Stream, SameBytesSameEvents)
{
    const Bytes key{3, 1, 4, 1, 5, 9, 2}, second{8};
    Bytes bytes;
    const auto keys = [&](const char* text) {
        return rt::record({{"encryptKey", bytesValue("k")}, {"decryptKey", bytesValue(text)}});
    };
    const Value push = rt::record({{"dataType", 5}, {"key", rt::array({"a"})}, {"value", rt::array({1})}});
    // The texts spell the keys declared above: \t is 9 and \b is 8. This first frame goes in clear
    // and the next one already needs the key, so the client has to change over between two frames
    // that may arrive in one piece.
    add(bytes, GCCryptKey, keys("\3\1\4\1\5\t\2"), {});
    add(bytes, GCVersion, rt::record({{"data", rt::record()}}), key);
    add(bytes, unknown, rt::record({{"info", "nobody listens"}}), key);
    add(bytes, GCArea, push, key);
    add(bytes, damagedPush, rt::record({{"area", "x"}}), key);
    // Taken before the frame is added, so it points at byte 11 of that frame. The flag and the
    // length fill bytes 0 to 4 and stay whole, which lets the client step over the frame and find
    // the next one.
    const std::size_t damaged = bytes.size() + 11;
    add(bytes, GCArea, push, key);
    bytes[damaged] ^= 0x55; // the packed block, not the length
    add(bytes, GCLoginAccount, rt::record({{"result", "wrong password"}}), key);
    // Still written with the old key; the new one holds from the next frame on. The client answers
    // with a second "ready 2", so the status falls back from 20 and the login has to be made
    // again.
    add(bytes, GCCryptKey, keys("\b"), key); // other keys in the middle of a session
    add(bytes, GCLoginAccount, rt::record({{"result", "OK"}}), second);
    add(bytes, GCLoginPlayer, rt::record({{"result", "OK"}}), second);
    // A refusal after a success: the event is heard, but the status stays 4.
    add(bytes, GCLoginPlayer, rt::record({{"result", "no"}}), second);
    // The messages from here on are described on the spot, as add needs no more than number and
    // fields. Fields left out are written as zeros, or the body simply ends early: 605 has no
    // number of players, and lockLevelPlayerNum becomes -1.
    add(bytes, {609, "", {{"result"}, {"levelID", Field::text}}}, rt::record({{"levelID", "L1"}}), second);
    add(bytes, {605, "", {{"levelID", Field::text}, {"result"}, {"copyID"}}},
        rt::record({{"levelID", "L"}, {"copyID", 7}}), second);
    add(bytes, {1265, "", {{"result"}, {"info", Field::text}}}, rt::record({{"result", 9}, {"info", "it"}}), second);
    add(bytes, {607, "", {{"result"}}}, rt::record(), second);
    add(bytes, {613, "", {{"result"}}}, rt::record(), second);

    // Atomic because the server's function runs beside the test: it blocks in waitForEnd while the
    // test steps the driver.
    std::atomic<bool> isSlow = false;
    TestServer server([&](Peer& peer) {
        const auto all = rt::textIn(bytes);
        for (std::size_t at = 0; at < all.size();) {
            // Either everything in one piece or one byte at a time, so that frames arrive both
            // joined together and cut at every possible place.
            const std::size_t size = isSlow ? 1 : all.size();
            peer.send(all.substr(at, size));
            at += size;
            if (isSlow) std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        // Keeps the connection open; a "close" from the server could otherwise get in among the
        // expected events.
        peer.waitForEnd();
    });

    const auto client = rt::make<Client>(
        std::initializer_list<const char*>{"gcVersion", "gcArea", "gcLoginAccount", "gcLoginPlayer", "scInitPlayer",
                                           "scLockLevel", "wcGameDriver", "scEnterLevel", "scLeaveLevel"});
    auto& stream = client->stream;
    for (const bool slowly : {false, true}) {
        isSlow = slowly;
        client->heard.clear();
        // Cleared before each round, so the check below proves that the message of this round has
        // set it.
        stream.gameDriver = false;
        // The second round begins in clear again although the first ended with the second key, so
        // a new connection must forget the old keys.
        stream.Connect("127.0.0.1", server.port());
        ASSERT_TRUE(client->waitFor("scLeaveLevel"));
        EXPECT_EQ(client->heard,
                  (std::vector<std::string>{"connect 1", "ready 2", "gcVersion 20", "gcArea 20", "gcLoginAccount 20",
                                            "ready 2", "gcLoginAccount 3", "gcLoginPlayer 4", "gcLoginPlayer 4",
                                            "scInitPlayer 6", "scLockLevel 7", "wcGameDriver 7", "scEnterLevel 8",
                                            "scLeaveLevel 6"}));
        EXPECT_EQ(stream.initLevelID, "L1");
        EXPECT_EQ(stream.copyID, 7);
        EXPECT_EQ(stream.lockLevelPlayerNum, -1);
        EXPECT_TRUE(stream.gameDriver);
        EXPECT_EQ(stream.gameParam, "it");
        // Asking for a level lock takes gameDriver back at once, without waiting for an answer.
        stream.SendMessage(CSLockLevel);
        EXPECT_FALSE(stream.gameDriver);
        stream.Close();
        EXPECT_EQ(stream.initLevelID, "");
    }
}

TEST(Stream, ListenerMayLeaveInTheMiddle)
{
    Bytes bytes;
    for (int i = 0; i < 3; ++i)
        add(bytes, GCLoginPlayer, rt::record({{"result", "OK"}}), {});
    std::atomic<int> connections = 0;
    TestServer server([&](Peer& peer) {
        // Counted before anything is sent, so a message of the second connection never meets a
        // count of 1.
        ++connections;
        peer.send(rt::textIn(bytes));
        peer.send("no frame"); // drops what is held, and the connection goes on
        peer.waitForEnd();
    });
    const auto client = rt::make<Client>(std::initializer_list<const char*>{"gcLoginPlayer"});
    auto& stream = client->stream;
    client->then = [&](rt::Event& event) {
        // Leaves the connection from inside the delivery of its first message, with two more
        // frames already sent. The count keeps the listener from reconnecting for ever.
        if (event.type == rt::Key("gcLoginPlayer") && connections == 1) stream.Connect("127.0.0.1", server.port());
    };
    stream.Connect("127.0.0.1", server.port());
    ASSERT_TRUE(client->driver.stepUntil([&] { return client->heard.size() == 7; }, longEnough));
    // One gcLoginPlayer before the close and three after it: the two frames left over from the
    // first connection must not be delivered. No "ready" appears, since no keys were sent.
    EXPECT_EQ(client->heard, (std::vector<std::string>{"connect 1", "gcLoginPlayer 4", "close 0", "connect 1",
                                                       "gcLoginPlayer 4", "gcLoginPlayer 4", "gcLoginPlayer 4"}));
}

TEST(Stream, NumbersAreTakenOnce)
{
    auto& stream = StreamManager::instance();
    EXPECT_THROW(stream.RegisterMessage(damagedPush), rt::Error);
    // Goes by the number: damagedPush itself was never taken in, yet after this call 1602 is free
    // and the same registration succeeds.
    stream.UnregisterMessage(damagedPush);
    stream.RegisterMessage(damagedPush);
}
