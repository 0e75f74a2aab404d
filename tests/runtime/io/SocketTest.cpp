// A connection says once how it ended, unless its owner ended it, and writing never waits.
#include "runtime/io/Socket.h"
#include "runtime/app/Driver.h"
#include "runtime/io/Network.h"
#include "tests/runtime/io/TestServer.h"

#include <arpa/inet.h>
#include <dlfcn.h>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace rt;

namespace {

constexpr int longEnough = 2000; // frames of at most 5 ms

// A socket, and a list of all that is heard of it.
struct Line : Counted
{
    Line()
    {
        socket->addEventListener(Socket::open, handler(this, &Line::onOpen));
        socket->addEventListener(Socket::data, handler(this, &Line::onData));
        socket->addEventListener(Socket::silent, handler(this, &Line::onSilent));
        socket->addEventListener(Socket::ended, handler(this, &Line::onEnded));
    }
    void onSilent() { log += "silent "; }
    void onOpen()
    {
        EXPECT_TRUE(socket->isConnected());
        log += "open ";
        socket->write(bytesOf(greeting));
        socket->flush();
        if (closesWhenOpen) socket->close();
    }
    void onData()
    {
        ByteBuffer bytes;
        socket->read(bytes);
        EXPECT_EQ(socket->available(), 0u);
        log += std::string(textIn(bytes.view())) + ' ';
    }
    void onEnded(Event& event)
    {
        static constexpr std::array names{"unreachable", "timed out", "closed", "broken"};
        EXPECT_FALSE(socket->isConnected());
        log += names[std::size_t(static_cast<SocketEnded&>(event).reason)];
        if (nextPort) socket->connect("localhost", std::exchange(nextPort, 0));
    }

    Ref<Socket> socket = make<Socket>();
    std::string log, greeting;
    bool closesWhenOpen = false;
    int nextPort = 0;
};

// Listens, but its queue is full: an attempt to connect gets no answer at all.
struct DeafPort
{
    DeafPort() : listener(::socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in here{};
        socklen_t length = sizeof here;
        here.sin_family = AF_INET;
        here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        auto* const address = reinterpret_cast<sockaddr*>(&here);
        if (bind(listener, address, length) || listen(listener, 0) || getsockname(listener, address, &length)) return;
        port = ntohs(here.sin_port);
        for (int& caller : callers) {
            caller = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
            [[maybe_unused]] const int pending = connect(caller, address, length);
        }
    }
    ~DeafPort()
    {
        for (const int caller : callers)
            close(caller);
        close(listener);
    }
    int listener, port = 0;
    std::array<int, 4> callers;
};

std::atomic<bool> isLookingUp = false, mayAnswer = false;

} // namespace

// Stands before the system's own: one name is looked up until the test allows an answer.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** result)
{
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || std::string_view(name) != "hangs.example") return system(name, service, hints, result);
    isLookingUp = true;
    while (!mayAnswer)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return EAI_AGAIN;
}

TEST(Socket, EndsExactlyOnce)
{
    Driver driver;
    const TestServer leaves([](Peer& peer) {
        peer.read();
        peer.send("bye");
    });
    const TestServer resets([](Peer& peer) {
        peer.read();
        const linger atOnce{1, 0};
        setsockopt(peer.socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    });
    const DeafPort deaf;

    const struct
    {
        const char* host;
        int port;
        const char* log;
    } rows[]{
        {"127.0.0.1", 1, "unreachable"},
        {"::1", 1, "unreachable"},
        {"", 80, "unreachable"},
        {"127.0.0.1/?", leaves.port(), "unreachable"},
        {"localhost", 70000, "unreachable"},
        {"127.0.0.1", deaf.port, "timed out"},
        {"localhost", leaves.port(), "open bye closed"},
        {"localhost", resets.port(), "open closed"},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.log);
        Network::instance().settings.socketConnectMs = row.port == deaf.port ? 200 : 60'000;
        const auto line = make<Line>();
        line->greeting = "hello";
        line->socket->connect(row.host, row.port);
        EXPECT_EQ(line->log, ""); // never inside the call
        EXPECT_TRUE(driver.stepUntil([&] { return line->log.ends_with(row.log); }, longEnough));
        driver.step(5);
        EXPECT_EQ(line->log, row.log);
    }
}

TEST(Socket, OwnCloseIsSilentAndAnotherConnectionMayFollow)
{
    Driver driver;
    Network::instance().settings.lingerMs = 600'000; // the other side hears of the end at once, not after this
    std::atomic<int> whole = 0;
    const TestServer listens([&](Peer& peer) {
        peer.send("unread");
        std::string all;
        for (auto piece = peer.read(); !piece.empty(); piece = peer.read())
            all += piece;
        whole += all == "last words";
    });
    const TestServer leaves([](Peer& peer) { peer.send("bye"); });

    const auto line = make<Line>();
    line->socket->connect("localhost", leaves.port()); // dropped by the next line
    line->socket->connect("localhost", listens.port());
    EXPECT_TRUE(driver.stepUntil([&] { return line->socket->available() || line->log == "open unread "; }, longEnough));
    line->socket->write(bytesOf("last "));
    line->socket->write(bytesOf("words"));
    line->socket->close();
    line->socket->close();
    line->socket->write(bytesOf("nobody hears this"));
    line->socket->flush();
    EXPECT_TRUE(driver.stepUntil([&] { return whole == 1; }, longEnough));
    EXPECT_EQ(line->log, "open unread ");

    line->log.clear();
    line->closesWhenOpen = true;
    line->socket->connect("localhost", leaves.port());
    EXPECT_TRUE(driver.stepUntil([&] { return !line->log.empty(); }, longEnough));
    driver.step(20);
    EXPECT_EQ(line->log, "open ");

    line->log.clear();
    line->closesWhenOpen = false;
    line->nextPort = leaves.port();
    line->socket->connect("localhost", 1); // tries again in the handler of its end
    EXPECT_TRUE(driver.stepUntil([&] { return line->log.ends_with("closed"); }, longEnough));
    EXPECT_EQ(line->log, "unreachableopen bye closed");
}

TEST(Socket, ASlowReaderHoldsUpNobody)
{
    Driver driver;
    std::atomic<bool> mayRead = false;
    std::atomic<std::size_t> right = 0;
    const TestServer slow([&](Peer& peer) {
        while (!mayRead)
            std::this_thread::yield();
        std::size_t place = 0, same = 0;
        for (auto piece = peer.read(); !piece.empty(); piece = peer.read()) {
            for (const char sign : piece)
                same += std::uint8_t(sign) == place++ % 251;
            right = same;
        }
    });
    constexpr std::size_t size = 50'000'000;
    Bytes bytes(size);
    for (std::size_t i = 0; i < size; ++i)
        bytes[i] = std::uint8_t(i % 251);

    const auto line = make<Line>();
    line->socket->connect("localhost", slow.port());
    EXPECT_TRUE(driver.stepUntil([&] { return line->socket->isConnected(); }, longEnough));
    // The reader begins when all of this is done, so whoever waited for it would wait for ever.
    for (std::size_t sent = 0; sent < size; sent += size / 10) {
        line->socket->write(ByteView(bytes).subspan(sent, size / 10));
        line->socket->flush();
        driver.step();
    }
    mayRead = true;
    EXPECT_TRUE(driver.stepUntil([&] { return right == size; }, longEnough));
    EXPECT_EQ(line->log, "open ");
}

// A peer that takes nothing more looks like one whose cable was pulled.
TEST(Socket, AnOtherSideThatConfirmsNothingIsLost)
{
    Driver driver;
    Network::instance().settings.unheardMs = 200;
    Network::instance().settings.silentLineMs = 50;
    std::atomic<bool> mayGo = false;
    const TestServer deaf([&](Peer&) {
        while (!mayGo)
            std::this_thread::yield();
    });
    const auto line = make<Line>();
    line->greeting.assign(20'000'000, 'x');
    line->socket->connect("localhost", deaf.port());
    EXPECT_TRUE(driver.stepUntil([&] { return line->log == "open silent broken"; }, longEnough));
    mayGo = true;
}

TEST(Socket, ANameWithoutAnswerHoldsUpNobody)
{
    Driver driver;
    int& patience = Network::instance().settings.socketConnectMs;
    patience = 60'000;
    const TestServer leaves([](Peer& peer) { peer.send("bye"); });
    const auto line = make<Line>();
    line->socket->connect("hangs.example", 80);
    EXPECT_TRUE(driver.stepUntil([&] { return isLookingUp.load(); }, longEnough));
    line->socket->connect("localhost", leaves.port());
    EXPECT_TRUE(driver.stepUntil([&] { return line->log == "open bye closed"; }, longEnough));
    line->log.clear();
    patience = 100;
    line->socket->connect("hangs.example", 80);
    EXPECT_TRUE(driver.stepUntil([&] { return line->log == "timed out"; }, longEnough));
    mayAnswer = true;
}
