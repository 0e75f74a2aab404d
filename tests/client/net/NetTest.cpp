// The queue of web requests against a server that answers when the test tells it to.
#include "utils/net/Net.h"

#include "runtime/app/Driver.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "tests/runtime/io/TestServer.h"

#include <condition_variable>

using namespace game;

namespace {

// The limit for waits that should succeed. The waits of 10 and 20 further down are the opposite:
// they run out on purpose, to show that nothing more comes.
constexpr int longEnough = 2000;

std::string whole(std::string_view status, std::string_view body)
{
    return "HTTP/1.1 " + std::string(status) +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + std::string(body);
}

// Answers each path with itself, "bad" ones with an error, "held" ones once they are let go, "stalled" ones never.
class Web
{
public:
    // Gives a copy, made under the lock, because the server may append to the list while a test
    // reads it.
    std::vector<std::string> seen() // the targets with their bodies, in order of arrival
    {
        const std::lock_guard held(lock_);
        return seen_;
    }

    // Frees the held targets that contain this word, including those still to arrive, and replaces
    // the word set before. letGo("last") frees /held/last but not /held.
    void letGo(std::string_view which = "held")
    {
        const std::lock_guard held(lock_);
        free_ = which;
        changed_.notify_all();
    }
    std::string address(std::string_view path) const { return server_.address(path); }
    // Every held target contains "held", so this wakes whatever still waits in serve() before the
    // members go.
    ~Web() { letGo(); }

private:
    void serve(Peer& peer)
    {
        const std::string request = peer.readRequest();
        if (request.empty()) return; // cancelled
        const auto target = rt::split(request, " ").at(1);
        const std::string body = request.substr(request.find("\r\n\r\n") + 4);
        std::unique_lock held(lock_);
        // Noted before any waiting, so a test can see that a request has arrived while its answer
        // is still held back.
        seen_.push_back(target + (body.empty() ? "" : " " + body));
        const auto has = [&](const char* word) { return target.find(word) != std::string::npos; };
        // The wait gives up the lock, so other requests and letGo() can get in. The test for an
        // empty word is needed because an empty string is found in every target.
        if (has("held")) changed_.wait(held, [&] { return !free_.empty() && has(free_.c_str()); });
        // Without this a stalled request would keep the lock, and seen() and all other requests
        // would hang on it.
        held.unlock();
        if (has("stalled")) return peer.waitForEnd();
        peer.send(has("bad") ? whole("500 Oh", "") : whole("200 OK", has("picture") ? picture_ : target));
    }

    const std::string picture_{rt::textIn(rt::encodePng(rt::Bitmap(3, 2)))};
    std::mutex lock_;
    std::condition_variable changed_;
    std::vector<std::string> seen_;
    std::string free_; // what is no longer held
    // Must stay the last member: it starts when the others are built and is destroyed first, so a
    // running serve() finds the lock and the list alive.
    TestServer server_{[this](Peer& peer) { serve(peer); }};
};

struct Client : rt::Counted
{
    Client() { Net::init(); }

    std::uint32_t ask(const std::string& address, int style = 0, NetDataType type = NetDataType::TEXT)
    {
        return Net::addRequest({.address = address}, type, rt::handler(this, &Client::onAnswer), style);
    }
    void onAnswer(const NetAnswer& answer)
    {
        // Gives lines such as "5 /a" or "1 failed: time out"; a picture adds its size, as in "1
        // 3x2".
        answers.push_back(rt::textOf(answer.id, answer.ok ? " " : " failed: ", answer.text));
        if (answer.picture) answers.back() += rt::textOf(answer.picture->width(), "x", answer.picture->height());
    }
    void onProgress(int percent) { answers.push_back(rt::textOf(percent, "%")); }
    bool hears(std::size_t count)
    {
        return driver.stepUntil([&] { return answers.size() >= count; }, longEnough);
    }

    rt::Driver driver;
    std::vector<std::string> answers;
};

} // namespace

TEST(Net, EachRequestTriesWhatItMay)
{
    Web web;
    const auto client = rt::make<Client>();
    // The server looks for "bad" anywhere in the target, so /bad2/ and the relay with its "?bad="
    // fail as well.
    const std::string good = web.address("/good/"), bad = web.address("/bad/"), other = web.address("/bad2/");
    const std::string relay = web.address("/relay?bad="), failed = " failed: the server answered 500";
    // With DOMAIN an a.php goes through the domains in turn and then, if a relay is set, through
    // the relay once for each of them. An a.txt ends with its first failure, and so does a full
    // address without DOMAIN.
    const struct
    {
        std::vector<std::string> domains;
        std::string relay, address;
        int style;
        std::vector<std::string> seen; // how each target begins
        std::string answer;
    } cases[] = {
        {{bad, good}, "", "a.php", NetItemStyle::DOMAIN, {"/bad/a.php", "/good/a.php"}, " /good/a.php"},
        {{bad, good}, "", "a.txt", NetItemStyle::DOMAIN, {"/bad/a.txt"}, failed},
        {{bad, other}, "", "a.php", NetItemStyle::DOMAIN, {"/bad/a.php", "/bad2/a.php"}, failed},
        {{bad, other},
         relay,
         "a.php",
         NetItemStyle::DOMAIN,
         {"/bad/a.php", "/bad2/a.php", "/relay?bad=0", "/relay?bad=0"},
         failed},
        {{}, "", good + "a.txt", 0, {"/good/a.txt"}, " /good/a.txt"},
        {{}, "", bad + "a.php", 0, {"/bad/a.php"}, failed},
    };
    std::size_t asked = 0;
    for (const auto& [domains, relayUrl, address, style, seen, answer] : cases) {
        Net::setDomains(domains);
        Net::setTransferUrl(relayUrl);
        client->answers.clear();
        const auto id = client->ask(address, style);
        ASSERT_TRUE(client->hears(1));
        EXPECT_EQ(client->answers[0], std::to_string(id) + answer);
        const auto all = web.seen();
        // The server's list grows over all rows, and asked counts what the earlier ones left
        // there. A wrong total must stop the test here, since the loop below indexes by it.
        ASSERT_EQ(all.size(), asked + seen.size()) << address;
        for (const auto& begin : seen)
            EXPECT_TRUE(all[asked++].starts_with(begin)) << all[asked - 1];
    }
    // The rows before it made 2, 1 and 2 requests, so index 8 is the fourth of the relay row: its
    // body carries the encoded address of the second domain. The port is cut out of bad, as it is
    // known only at run time.
    EXPECT_TRUE(web.seen()[8].ends_with(" u=http%3A%2F%2Flocalhost%3A" +
                                        rt::split(rt::split(bad, ":").at(2), "/").at(0) + "%2Fbad2%2Fa.php"))
        << web.seen()[8];
}

TEST(Net, QueueKeepsItsOrder)
{
    Web web;
    const auto client = rt::make<Client>();
    const auto at = [&](const char* path) { return web.address(path); };
    for (int i = 0; i < 3; ++i)
        client->ask(at("/held"));
    // SINGLE keeps out just other SINGLE ones: this one starts beside three plain requests, while
    // /held/single below has to wait for it.
    client->ask(at("/held/last"), NetItemStyle::SINGLE);
    ASSERT_TRUE(client->driver.stepUntil([&] { return web.seen().size() == 4; }, longEnough));
    const auto waiting = client->ask(at("/a"));
    const rt::Value form = rt::record({{"word", "first"}});
    Net::addRequest({.address = at("/form"), .form = form}, NetDataType::TEXT,
                    rt::handler(client.get(), &Client::onAnswer));
    // The form must have been read when the request was added, as the server is to get "first".
    form.set("word", "second");
    client->ask(at("/held/single"), NetItemStyle::SINGLE | NetItemStyle::UNSHIFT);
    const auto dropped = client->ask(at("/dropped"));
    EXPECT_TRUE(Net::dltRequest(dropped));
    EXPECT_FALSE(Net::dltRequest(dropped));
    EXPECT_TRUE(Net::dltRequest(1)); // its loader is free, but the one that must go alone stands in front
    // The running request is told of its end, while the one dropped from the queue goes without an
    // answer.
    EXPECT_EQ(client->answers, std::vector<std::string>{"1 failed: user cancle"});
    client->driver.step(20);
    EXPECT_EQ(web.seen().size(), 4u);

    web.letGo("last");
    ASSERT_TRUE(client->driver.stepUntil([&] { return web.seen().size() == 5; }, longEnough));
    EXPECT_EQ(web.seen().back(), "/held/single"); // before those that came before it
    client->driver.stepUntil([] { return false; }, 10);
    EXPECT_EQ(web.seen().size(), 5u); // one start for each answer
    web.letGo();
    // Eight were asked and one was dropped silently, which leaves 7 answers, the cancelled one
    // included.
    ASSERT_TRUE(client->hears(7));
    EXPECT_TRUE(std::ranges::count(client->answers, std::to_string(waiting) + " /a"));
    const auto isWithForm = [](const std::string& seen) { return seen.starts_with("/form"); };
    const auto all = web.seen();
    EXPECT_TRUE(std::ranges::find_if(all, isWithForm)->ends_with("first")) << *std::ranges::find_if(all, isWithForm);
}

TEST(Net, TimeOutEndsARequestAtOnce)
{
    Web web;
    const auto client = rt::make<Client>();
    Net::setDomains({web.address("/stalled/"), web.address("/good/")});
    const auto begin = rt::App::instance().now();
    Net::addRequest({.address = "a.php"}, NetDataType::TEXT, rt::handler(client.get(), &Client::onAnswer),
                    NetItemStyle::DOMAIN, 3000, rt::handler(client.get(), &Client::onProgress));
    ASSERT_TRUE(client->hears(2));
    // The progress handler hears 100% before the failure is told. The second domain would have
    // answered, but a time-out does not move on to it.
    EXPECT_EQ(client->answers, (std::vector<std::string>{"100%", "1 failed: time out"}));
    EXPECT_NEAR(double(rt::App::instance().now() - begin), 3000, 70);
    client->driver.step(10);
    EXPECT_LE(web.seen().size(), 1u);
}

TEST(Net, CleaningAndHoldingBack)
{
    Web web;
    const auto client = rt::make<Client>();
    for (int i = 0; i < 4; ++i)
        client->ask(web.address("/held"), i == 1 ? NetItemStyle::CLEAN_ALIVE : 0);
    client->ask(web.address("/a"));
    client->ask(web.address("/b"), NetItemStyle::CLEAN_ALIVE);
    Net::cleanQueue();
    const std::string cancelled = " failed: user cancle";
    // Requests 2 and 6 carry CLEAN_ALIVE and stay. The others are told at once, without a step of
    // the driver.
    EXPECT_EQ(client->answers,
              (std::vector<std::string>{"1" + cancelled, "3" + cancelled, "4" + cancelled, "5" + cancelled}));

    client->answers.clear();
    Net::setRespond(false);
    web.letGo();
    client->ask(web.address("/c"));
    ASSERT_TRUE(client->driver.stepUntil([&] { return std::ranges::count(web.seen(), "/c"); }, longEnough));
    client->driver.stepUntil([] { return false; }, 20);
    EXPECT_TRUE(client->answers.empty());
    Net::setRespond(true);
    // Requests 2 and 6 and the new /c were kept back, and setRespond(true) hands them over within
    // the call.
    EXPECT_EQ(client->answers.size(), 3u);
}

TEST(Net, Pictures)
{
    Web web;
    const auto client = rt::make<Client>();
    client->ask(web.address("/picture"), 0, NetDataType::BITMAPDATA);
    ASSERT_TRUE(client->hears(1));
    client->ask(web.address("/text"), NetItemStyle::DIRECT, NetDataType::BITMAPDATA);
    ASSERT_TRUE(client->hears(2));
    // The second answer is a good 200, but its body is plain text, so the failure comes from
    // reading it as a picture.
    EXPECT_EQ(client->answers, (std::vector<std::string>{"1 3x2", "2 failed: cannot be resolved"}));
}
