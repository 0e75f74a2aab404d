// Each call ends once, as it should, whatever the server does.
#include "runtime/io/Http.h"
#include "runtime/app/Driver.h"
#include "runtime/io/Network.h"
#include "tests/runtime/io/TestServer.h"

using namespace rt;

namespace {

constexpr int longEnough = 2000; // frames of at most 5 ms

// A call and all that is heard of it.
struct Asked : Counted
{
    explicit Asked(const HttpRequest& request, bool closesAtOnce = false) : closesAtOnce(closesAtOnce)
    {
        call = http(request, handler(this, &Asked::onReply), handler(this, &Asked::onProgress));
    }
    explicit Asked(const std::string& address) : Asked(HttpRequest{.address = address}) {}

    void onReply(const HttpReply& answer)
    {
        ++replies;
        reply = answer;
    }
    void onProgress(double loaded, double size)
    {
        EXPECT_EQ(replies, 0);
        EXPECT_GE(loaded, lastLoaded);
        ++reports;
        lastLoaded = loaded;
        total = size;
        if (closesAtOnce) call->close();
    }

    bool closesAtOnce;
    Ref<HttpCall> call;
    int replies = 0, reports = 0;
    double total = -1, lastLoaded = 0;
    HttpReply reply;
};

std::string answer(std::string_view status, std::string_view body, std::string_view headers = "")
{
    return "HTTP/1.1 " + std::string(status) + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
           std::string(headers) + "\r\n" + std::string(body);
}

std::string sendOn(const std::string& address)
{
    return answer("302 Found", "somewhere else", "Location: " + address + "\r\n");
}

} // namespace

TEST(Http, EachCallEndsOnceAsStated)
{
    Driver driver;
    auto& settings = Network::instance().settings;
    settings.largestReply = 1000;

    struct Row
    {
        const char* path;
        std::string sent;
        bool ok;
        int status;
        const char* text;
        double announced; // -1: no progress
    };
    const std::vector<Row> rows{
        {"/split", answer("200 OK", "\xEF\xBB\xBF\xE5\x85\xB5"), true, 200, "\xE5\x85\xB5", 6},
        {"/packed", answer("200 OK", "x\x9C\x03", "Content-Encoding: deflate\r\n"), true, 200, "x\xEF\xBF\xBD\x03", 3},
        {"/pieces", "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n2\r\nde\r\n0\r\n\r\n", true, 200,
         "abcde", 0},
        {"/empty", answer("200 OK", ""), true, 200, "", 0},
        {"/missing", answer("404 Not Found", "{\"result\":1}"), false, 404, "{\"result\":1}", -1},
        {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", false, 200, "", 10},
        {"/stalled", "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", false, 200, "", 10},
        {"/large", "HTTP/1.1 200 OK\r\nContent-Length: 2000\r\n\r\nbegin", false, 200, "", 2000},
        {"/gone", "", false, 0, "", -1},
        {"/nonsense", "what?\r\n\r\n", false, 0, "", -1},
        {"/elsewhere", sendOn("/split"), true, 200, "\xE5\x85\xB5", 6},
        {"/circle", sendOn("/circle"), false, 302, "", -1},
    };
    const TestServer server([&](Peer& peer) {
        for (auto request = peer.readRequest(); !request.empty(); request = peer.readRequest()) {
            const auto row = std::ranges::find_if(
                rows, [&](auto& r) { return request.starts_with("GET " + std::string(r.path) + " "); });
            for (const char sign : row->sent)
                peer.send({&sign, 1});
            const std::string_view path = row->path;
            if (path == "/stalled" || path == "/large") peer.waitForEnd();
            if (path == "/cut" || path == "/gone" || path == "/nonsense") return;
        }
    });

    std::vector<Ref<Asked>> calls;
    for (const Row& row : rows) {
        settings.silentMs = row.path == std::string_view("/stalled") ? 500 : 60'000;
        calls.push_back(make<Asked>(server.address(row.path)));
    }
    const auto allEnded = [&] { return std::ranges::all_of(calls, [](auto& call) { return call->replies > 0; }); };
    EXPECT_TRUE(driver.stepUntil(allEnded, longEnough));
    driver.step(5);

    for (std::size_t i = 0; i < rows.size(); ++i) {
        SCOPED_TRACE(rows[i].path);
        const Asked& call = *calls[i];
        EXPECT_EQ(call.replies, 1);
        EXPECT_EQ(call.reply.ok, rows[i].ok) << call.reply.error;
        EXPECT_EQ(call.reply.status, rows[i].status);
        EXPECT_EQ(call.reply.text(), rows[i].text);
        EXPECT_EQ(call.reply.error.empty(), rows[i].ok);
        EXPECT_EQ(call.reply.error.find("localhost"), std::string::npos);
        EXPECT_EQ(call.total, rows[i].announced);
    }
}

TEST(Http, ClosedInItsFirstReportACallIsSilent)
{
    Driver driver;
    std::atomic<bool> hasLeft = false;
    const TestServer server([&](Peer& peer) {
        peer.readRequest();
        peer.send("HTTP/1.1 200 OK\r\nContent-Length: 300000000\r\n\r\n"); // more than is ever taken into memory
        peer.send(std::string(1 << 20, 'x'));
        peer.waitForEnd();
        hasLeft = true;
    });
    const auto call = make<Asked>(HttpRequest{.address = server.address("/")}, true);
    EXPECT_TRUE(driver.stepUntil([&] { return hasLeft.load(); }, longEnough));
    driver.step(5);
    EXPECT_EQ(call->total, 300000000);
    EXPECT_EQ(call->reports, 1);
    EXPECT_EQ(call->replies, 0);
    call->call->close();
}

TEST(Http, HeldBackAReplyComesOnlyWhenItIsHeard)
{
    Driver driver;
    const TestServer server([&](Peer& peer) {
        peer.readRequest();
        peer.send(answer("200 OK", "here"));
    });
    auto& network = Network::instance();
    network.holdNews();
    const auto asked = make<Asked>(server.address("/"));
    EXPECT_FALSE(driver.stepUntil([&] { return asked->reports || asked->replies; }, 20));
    while (!asked->replies && network.hear(10'000)) {
    }
    EXPECT_EQ(asked->reply.text(), "here");
}

TEST(Http, SendsWhatStoodInTheRequestAtTheCall)
{
    setenv("http_proxy", "http://127.0.0.1:1", 1); // must not be asked for this machine
    Driver driver;
    const TestServer server(
        [](Peer& peer) { peer.send(answer("200 OK", peer.readRequest(), "Connection: close\r\n")); });
    const auto form = record({{"name", "\xE5\x85\xB5 &="}, {"mark", nullptr}, {"newcompress", 1}});

    HttpRequest request{.address = server.address("/cb.php?k=0.5"), .method = "POST", .form = form};
    const auto posted = make<Asked>(request);
    form.set("id", 7);
    request.method = "GET";
    request.headers = {{"Range", "bytes=0-9"}};
    const auto got = make<Asked>(request);
    const auto raw =
        make<Asked>(HttpRequest{.address = server.address("/\xE5\x85\xB5.png"), .method = "POST", .body = {0, 1}});
    EXPECT_TRUE(driver.stepUntil([&] { return posted->replies && got->replies && raw->replies; }, longEnough));

    const auto has = [](const Ref<Asked>& call, std::string_view part) {
        const auto text = lowerCase(call->reply.text()); // curl's versions write %e5 or %E5
        EXPECT_NE(text.find(lowerCase(part)), std::string::npos) << text;
    };
    has(posted, "POST /cb.php?k=0.5 HTTP/1.1\r\n");
    has(posted, "Content-Type: application/x-www-form-urlencoded\r\n");
    has(posted, "\r\n\r\nname=%E5%85%B5%20%26%3D&mark=&newcompress=1");
    EXPECT_TRUE(posted->reply.text().ends_with("=1"));
    has(got, "GET /cb.php?k=0.5&name=%e5%85%b5%20%26%3d&mark=&newcompress=1&id=7 HTTP/1.1\r\n");
    has(got, "Range: bytes=0-9\r\n");
    has(raw, "POST /%e5%85%b5.png HTTP/1.1\r\n");
    has(raw, "Content-Type: application/octet-stream\r\n");
    has(raw, std::string_view("\r\n\r\n\0\1", 6));
}

TEST(Http, RefusesWhatIsUnsafeBeforeAnythingIsSent)
{
    Driver driver;
    const auto here = "http://127.0.0.1:1/";
    const std::vector<HttpRequest> requests{
        {.address = "file:///etc/passwd"},
        {.address = "no address"},
        {.address = here, .method = "GET / HTTP/1.1\r\nX:"},
        {.address = here, .headers = {{"Range", "0\r\nHost: other"}}},
        {.address = "http://127.example/", .confidential = true},
    };
    for (const auto& request : requests) {
        const auto call = make<Asked>(request);
        EXPECT_EQ(call->replies, 0); // never inside the call
        EXPECT_TRUE(driver.stepUntil([&] { return call->replies > 0; }, longEnough));
        EXPECT_FALSE(call->reply.ok);
        EXPECT_EQ(call->reply.error.find("connect"), std::string::npos) << call->reply.error;
    }
}

TEST(Http, StaysOnHttpsAndTrustsOnlyAuthorities)
{
    Driver driver;
    std::atomic<int> requests = 0;
    std::string plainAddress, secureAddress;
    const auto serve = [&](Peer& peer) {
        const auto request = peer.readRequest();
        requests += !request.empty();
        if (request.starts_with("GET /plain ")) return peer.send(sendOn(plainAddress));
        if (request.starts_with("GET /there-and-back ")) return peer.send(sendOn(secureAddress + "plain"));
        peer.send(answer("200 OK", "here"));
    };
    const Certificate certificate;
    const TestServer secure(serve, &certificate), plain(serve);
    plainAddress = plain.address("/");
    secureAddress = secure.address("/");

    const auto ask = [&](const HttpRequest& request) {
        const auto call = make<Asked>(request);
        EXPECT_TRUE(driver.stepUntil([&] { return call->replies > 0; }, longEnough));
        return call->reply;
    };
    EXPECT_FALSE(ask({.address = secureAddress}).ok);
    Network::instance().settings.authority = certificate.file();
    EXPECT_EQ(ask({.address = secureAddress, .confidential = true}).text(), "here");
    EXPECT_EQ(ask({.address = plainAddress, .confidential = true}).text(), "here"); // this machine may hear it
    EXPECT_EQ(ask({.address = secureAddress + "plain"}).error, "sent on from HTTPS to plain HTTP");
    EXPECT_EQ(ask({.address = plainAddress + "there-and-back"}).error, "sent on from HTTPS to plain HTTP");
    EXPECT_EQ(requests, 5); // what was refused was never sent
}
