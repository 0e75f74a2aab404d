// Strangers flood the server, hold its connections and guess at its doors. Whatever they do, those who play go on, and
// the next one gets in.
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/message/SessionMessages.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"

#include <arpa/inet.h>
#include <filesystem>
#include <linux/netlink.h>
#include <poll.h>
#include <sys/resource.h>
#include <unistd.h>

using namespace test;
using rt::json::parse;

namespace {

using Seconds = std::chrono::duration<double>;

class Line // to a port of this machine, for what no client would say
{
public:
    explicit Line(int port) : socket_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(std::uint16_t(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address);
    }
    Line(Line&& other) noexcept : socket_(std::exchange(other.socket_, -1)) {}
    ~Line()
    {
        if (socket_ >= 0) ::close(socket_);
    }
    void say(std::string_view text) const { ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
    bool isClosed(int milliseconds) const // within that time
    {
        std::array<char, 4096> heard;
        pollfd wanted{socket_, POLLIN, 0};
        while (::poll(&wanted, 1, milliseconds) > 0)
            if (::recv(socket_, heard.data(), heard.size(), 0) <= 0) return true;
        return false;
    }

private:
    int socket_;
};

struct Strangers : testing::Test
{
    // As many files as a process may mostly open. The server inherits that, and this test needs more.
    struct FewFiles
    {
        FewFiles()
        {
            ::getrlimit(RLIMIT_NOFILE, &before);
            const rlimit few{std::min<rlim_t>(1024, before.rlim_max), before.rlim_max};
            ::setrlimit(RLIMIT_NOFILE, &few);
        }
        rlimit before;
    };

    Strangers()
    {
        rlimit many = files.before;
        many.rlim_cur = many.rlim_max;
        ::setrlimit(RLIMIT_NOFILE, &many);
        player.join("lu");
    }

    // The player is still there and is heard, and others are let in, all within a moment.
    void expectOpenHouse(std::string_view after)
    {
        const auto begin = std::chrono::steady_clock::now();
        player.command(91);
        player.awaitPush(91);
        TestClient next(world.portOf(1));
        EXPECT_EQ(next.join(rt::textOf("next", ++guests)).substr(0, 3), "AA1") << after;
        EXPECT_EQ(world.post(serverList(), {}).status, 200) << after;
        EXPECT_LT(Seconds(std::chrono::steady_clock::now() - begin).count(), 8) << after; // if the machine is busy
    }

    std::string serverList() const { return rt::toText(world.services()["GET_SERVER_URLS"][0]); }
    int webPort() const
    {
        const std::string list = serverList();
        return std::atoi(list.c_str() + list.rfind(':') + 1);
    }

    const FewFiles files;
    TestWorld world;
    TestClient player{world.portOf(1)};
    int guests = 0;
};

} // namespace

TEST_F(Strangers, KeepNobodyFromTheGame)
{
    const int port = world.portOf(1), web = webPort();
    std::vector<Line> lines;
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"idle connections",
         [&] {
             for (int i = 0; i < 1100; ++i)
                 lines.emplace_back(port);
         }},
        {"wrong passwords",
         [&] {
             TestClient guesser(port);
             guesser.checkVersion();
             for (int i = 0; i < 600; ++i)
                 guesser.send(game::CGLoginAccount,
                              rt::record({{"account", "lu"}, {"password", rt::textOf(i)}, {"loginType", 0}}));
             expectOpenHouse("while they are compared");
         }},
        {"web requests that never end",
         [&] {
             for (int i = 0; i < 120; ++i)
                 lines.emplace_back(web).say(
                     "POST /serverList.php HTTP/1.1\r\nHost: game\r\nContent-Length: 9\r\n\r\n1");
         }},
        {"web requests that do not say where they end",
         [&] {
             for (int i = 0; i < 120; ++i)
                 lines.emplace_back(web).say("POST /serverList.php HTTP/1.1\r\nHost: game\r\n\r\n");
         }},
        {"web requests that never begin",
         [&] {
             for (int i = 0; i < 1100; ++i)
                 lines.emplace_back(web);
         }},
    };
    world.control(parse(R"({"fault": {"where": "/b/serverList.php", "kind": "stall"}})"));
    const Line patient(web);
    patient.say("POST /b/serverList.php HTTP/1.1\r\nHost: game\r\nContent-Length: 0\r\n\r\n");
    for (const auto& [what, attack] : cases) {
        attack();
        expectOpenHouse(what);
    }
    EXPECT_FALSE(patient.isClosed(0)) << "who has asked keeps his place";
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_TRUE(world.end());
    EXPECT_LT(Seconds(std::chrono::steady_clock::now() - begin).count(), 3);
}

TEST_F(Strangers, GetNoMoreThanTheirShare)
{
    TestClient stranger(world.portOf(1));
    stranger.checkVersion();
    const auto codes = [&](const char* phone, int times) {
        const int before = world.log("code").size();
        for (int i = 0; i < times; ++i)
            stranger.ask(game::CGSecurtiyCode, rt::record({{"phone", phone}, {"notExist", false}}),
                         game::GCSecurityCodeRespond);
        return world.log("code").size() - before;
    };
    EXPECT_EQ(codes("13800000000", 9), 5);
    EXPECT_EQ(codes("13900000000", 1), 1) << "another telephone";
    world.control(parse(R"({"clock": "+1h"})"));
    EXPECT_EQ(codes("13800000000", 9), 1);

    int accounts = 0;
    for (int i = 0; i < 30; ++i)
        accounts +=
            stranger.ask(game::CGRegister, rt::record({{"account", rt::textOf("s", i)}, {"password", "secret"}}),
                         game::GCRegister)["result"] == "OK";
    EXPECT_EQ(accounts, 30) << "the next newcomer has the same address";

    const Line line(world.portOf(1));
    line.say(std::string("\x07\x00\x10\x00\x00", 5) + std::string(100, 'x')); // a frame of a megabyte begins
    EXPECT_TRUE(line.isClosed(5000));
    const Line web(webPort());
    web.say("PUT /serverList.php HTTP/1.1\r\nHost: game\r\nContent-Encoding: gzip\r\nContent-Length: 1000000\r\n\r\n");
    EXPECT_TRUE(web.isClosed(8000)) << "only what is asked or posted is heard";
}

// As when the disk is full. It has to get as far as saying why.
TEST(WebServer, EndsWithQuestionsThatItCannotAnswer)
{
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t length = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    ASSERT_TRUE(!::bind(socket, plain, length) && !::listen(socket, 9) && !::getsockname(socket, plain, &length));

    std::atomic<int> waiting = 0;
    auto web = std::make_unique<server::WebServer>(socket, [&] { ++waiting; });
    std::vector<Line> lines;
    for (int i = 0; i < 3; ++i)
        lines.emplace_back(ntohs(address.sin_port)).say("GET / HTTP/1.1\r\nHost: game\r\n\r\n");
    while (waiting < 3)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    web->take();
    EXPECT_THROW(web->answer([](const auto&) -> server::WebAnswer { throw rt::Error("the disk is full"); }), rt::Error);
    web.reset();
    for (const Line& line : lines)
        EXPECT_TRUE(line.isClosed(5000));
}

TEST_F(Strangers, CannotPassThePlayersRealNameCheck)
{
    const auto check = [&](const std::string& key) {
        const auto answer = world.post(rt::toText(world.services()["ID_CHECK_URL"]) + "?k=" + key,
                                       {{"account", "lu"}, {"realName", "司马无名"}, {"cardNo", "11010119900101123X"}});
        player.command(91);
        player.awaitPush(91);
        EXPECT_EQ(parse(answer.body)["result"], 0); // either way, or it would tell who there is
        return rt::toInt(player.areas["personal" + player.uid]["9"]["any"]["realNameChecked"]);
    };
    const std::string key = rt::toText(player.areas["personal" + player.uid]["4"]["webKey"]);
    EXPECT_EQ(check(""), 0);
    EXPECT_EQ(check(std::string(32, '0')), 0);
    EXPECT_EQ(check(key), 1);
}

TEST_F(Strangers, InABrowserOrOfAnotherUserAreNotHeard)
{
    const int web = webPort(), game = world.portOf(1);
    const auto report = [&](std::string_view header, bool waits) {
        const Line line(web);
        line.say(rt::textOf("POST /edlog/l.php HTTP/1.1\r\nHost: game\r\n", header, "Content-Length: 0\r\n\r\n"));
        if (waits) EXPECT_TRUE(line.isClosed(5000));
    };
    report("", true);
    report("Origin: http://example.org\r\n", true);
    report("Origin: null\r\n", true); // of a page in a file
    EXPECT_EQ(world.log("upload").size(), 1);

    // Only root can be somebody else, and not every container tells whose a connection is.
    const int system = ::socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC, NETLINK_SOCK_DIAG);
    if (system < 0 || ::close(system) || ::geteuid() || ::seteuid(65534)) return;
    for (int i = 0; i < 20; ++i)
        report("", i == 0);
    EXPECT_THROW(TestClient{game}, rt::Error);
    ASSERT_EQ(::seteuid(0), 0);
    EXPECT_EQ(world.log("upload").size(), 1);
    expectOpenHouse("other users");
}

TEST_F(Strangers, OfTheSameMachineCannotReadWhatIsKept)
{
    using std::filesystem::perms;
    for (const auto& file : std::filesystem::directory_iterator(world.state()))
        EXPECT_EQ(file.status().permissions() & (perms::group_all | perms::others_all), perms::none) << file;
}
