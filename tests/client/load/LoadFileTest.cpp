// The download of a newer client: how it goes on after a cut, a restart and other trouble, and what it refuses.
#include "utils/load/LoadFile.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/io/Folders.h"
#include "tests/runtime/io/TestServer.h"
#include "utils/Cookie.h"

#include <sys/resource.h>
#include <sys/wait.h>

using namespace game;

namespace {

// A limit in frames: stepUntil() ends as soon as its condition holds, so only a failing test waits
// this long.
constexpr int longEnough = 3000;

// Publishes files on a local server, starts downloads and writes down each report as a line of
// text, which the tests compare.
struct Client : rt::Counted
{
    Client()
    {
        // Signatures are made with the secret half of this pair, so the client has to know the
        // public half before it checks a download.
        ApplicationConfigure::publicKey = keys.publicKey;
        publish("new.zip", first);
        publish("other.zip", other);
    }

    void publish(const std::string& name, const std::string& content) const
    {
        const std::filesystem::path folder = world.content() + "/web/1/package";
        std::filesystem::create_directories(folder);
        // The stream is a temporary, so the file is closed and fully written when this returns. An
        // existing file of that name is replaced.
        std::ofstream(folder / name, std::ios::binary) << content;
    }
    std::string signatureOf(const std::string& content) const
    {
        // What is signed is the SHA-256 digest, not the content itself.
        return rt::digest::sign(rt::bytesOf(rt::digest::sha256(rt::bytesOf(content))), keys.secretKey);
    }
    // One call spoils one request for a package; a test that needs two bad answers calls it twice.
    void spoil(const char* kind) const
    {
        world.control(rt::record({{"fault", rt::record({{"where", "/package/"}, {"kind", kind}})}}));
    }

    void load(const std::string& file, const std::string& sign, const std::string& name = "new.zip")
    {
        const auto list = rt::toText(world.services()["GET_SERVER_URLS"][0]);
        loadFrom(list.substr(0, list.rfind('/')) + "/package/" + file, sign, name);
    }
    void loadFrom(const std::string& url, const std::string& sign, const std::string& name = "new.zip")
    {
        // Cleared before the call, because a refusal is reported from within load().
        heard.clear();
        LoadFile::instance().load({.url = url, .name = name, .sign = sign}, rt::handler(this, &Client::onLoad));
    }
    void onLoad(LoadFile::State state, std::int64_t loaded, std::int64_t total, const std::string& path)
    {
        // Indexed by the state, so the order must be that of the enum.
        constexpr const char* names[] = {"progress ", "complete ", "error "};
        heard.push_back(rt::textOf(names[state], loaded, "/", total));
        EXPECT_EQ(path, state == LoadFile::COMPLETE ? file().path() : "");
        // The exchange empties the field, so the trouble strikes once, right after the first
        // report.
        if (nextTrouble) spoil(std::exchange(nextTrouble, nullptr));
    }
    std::vector<std::string> end()
    {
        // Also returns when the limit is reached; the last line is then still a progress or there
        // is none.
        driver->stepUntil([&] { return !heard.empty() && !heard.back().starts_with("progress"); }, longEnough);
        return heard;
    }
    static rt::File file() { return rt::File::documents().inside("quelmar/loadFile/apk/new.zip"); }

    void start()
    {
        // The driver is made here and not with the client, so that a test can fork or call load()
        // before it runs.
        driver.emplace();
        LoadFile::instance().init();
    }
    void loadFirstPack()
    {
        load("new.zip", signatureOf(first));
        driver->stepUntil([&] { return !heard.empty(); }, longEnough);
        ASSERT_FALSE(heard.empty());
        // A pack has 524288 bytes, so the file takes three: up to 524288, 1048576 and 1200000.
        EXPECT_EQ(heard.front(), "progress 524288/1200000"); // the second may come in the same frame
    }

    // Both have the same length, so a mix-up can't be noticed by size.
    const std::string first = std::string(1'200'000, '1'), other = std::string(1'200'000, '2');
    const rt::digest::KeyPair keys = rt::digest::makeKeys();
    test::TestWorld world; // before any thread
    const Folders folders;
    std::optional<rt::Driver> driver;
    std::vector<std::string> heard;
    const char* nextTrouble = nullptr; // after the first pack
};

using Heard = std::vector<std::string>;

} // namespace

TEST(LoadFile, ACutDownloadGoesOnAfterARestart)
{
    const auto client = rt::make<Client>();
    // The fork comes before start(), and the child's download leaves its part in the folders that
    // the parent reads afterwards.
    const int earlierRun = fork();
    if (earlierRun == 0) {
        client->start();
        client->nextTrouble = "cut";
        client->loadFirstPack();
        // Sixty more frames show that nothing is reported after the cut.
        client->driver->stepUntil([] { return false; }, 60);
        EXPECT_EQ(client->heard.size(), 1u);
        // _exit() runs no destructors, so the child does not clear away what the parent still
        // uses. Its status is 1 if an expectation failed there.
        _exit(testing::Test::HasFailure()); // as if it were killed
    }
    // Starts as a failure, in case waitpid() does not fill it in.
    int status = 1;
    waitpid(earlierRun, &status, 0);
    ASSERT_EQ(status, 0);

    client->spoil("status"); // the length of an error page is not that of the file
    client->start();
    client->load("new.zip", client->signatureOf(client->first));
    // It resumes at 524288: the first report is already the second pack.
    EXPECT_EQ(client->end(),
              (Heard{"progress 1048576/1200000", "progress 1200000/1200000", "complete 1200000/1200000"}));
    EXPECT_EQ(textIn(client->file()), client->first);
    EXPECT_EQ(Cookie::basic()["loadFile"]["apkSize"], -1);

    client->load("new.zip", client->signatureOf(client->first)); // the player had put off the installation
    EXPECT_EQ(client->end(), Heard{"complete 1200000/1200000"});
}

TEST(LoadFile, AnotherFileBeginsAnew)
{
    const auto client = rt::make<Client>();
    client->start();
    client->folders.put("data/documents/quelmar/loadFile/apk/old.zip", "an older client");
    const std::string longer(1'300'000, '3');
    // First another address with a file of equal length, then the same address with a longer file.
    // The longer one must come last, since it overwrites the new.zip that loadFirstPack() expects.
    for (const auto& [file, content] : {std::pair("other.zip", client->other), {"new.zip", longer}}) {
        client->loadFirstPack();
        // Leaves the first pack of the old content on the disk, which must not end up in the next
        // file.
        LoadFile::instance().dispose();
        client->publish(file, content);
        client->load(file, client->signatureOf(content));
        EXPECT_TRUE(client->end().back().starts_with("complete"));
        EXPECT_EQ(textIn(client->file()), content);
        EXPECT_EQ(client->file().parent().children().size(), 1u);
    }
}

TEST(LoadFile, WhatIsWrongIsNeverComplete)
{
    const auto client = rt::make<Client>();
    client->load("new.zip", client->signatureOf(client->first)); // before init()
    client->start();
    EXPECT_TRUE(client->heard.empty());
    const std::string sign = client->signatureOf(client->first);
    // No signature, and two names that are not plain file names. They are refused within the call,
    // before a size is known, hence -1.
    for (const auto& [file, name, signature] :
         {std::tuple{"new.zip", "new.zip", std::string()}, {"new.zip", "../new.zip", sign}, {"new.zip", "a/b", sign}})
    {
        client->load(file, signature, name);
        EXPECT_EQ(client->heard, Heard{"error 0/-1"});
    }
    client->publish("empty.zip", "");
    client->load("empty.zip", sign);
    EXPECT_EQ(client->end(), Heard{"error 0/-1"});

    TestServer endless([](Peer& peer) {
        peer.readRequest();
        peer.send("HTTP/1.1 200 OK\r\nContent-Length: 1000000000000\r\n\r\nand so on");
    });
    client->loadFrom(endless.address("/new.zip"), sign); // no disk has room for it
    EXPECT_EQ(client->end(), Heard{"error 0/-1"});

    // The signature can only be checked once all bytes are there, so the error comes at 1200000
    // and the file is removed.
    client->load("other.zip", sign); // somebody else's
    EXPECT_EQ(client->end().back(), "error 1200000/1200000");
    EXPECT_FALSE(client->file().exists());

    // A full disk; what has come by then is used later.
    signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit changes, so it can be raised again. With SIGXFSZ ignored, a write beyond
    // it fails instead of ending the process.
    const auto limitTo = [](rlim_t size) {
        const rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    // The first pack fits, the second is cut off at 600000. The next attempt goes on from there:
    // 600000 + 524288 = 1124288.
    limitTo(600'000);
    client->load("new.zip", sign);
    EXPECT_EQ(client->end(), (Heard{"progress 524288/1200000", "error 524288/1200000"}));
    limitTo(RLIM_INFINITY);
    client->load("new.zip", sign);
    EXPECT_EQ(client->end(),
              (Heard{"progress 1124288/1200000", "progress 1200000/1200000", "complete 1200000/1200000"}));
    EXPECT_EQ(textIn(client->file()), client->first);
}

TEST(LoadFile, AServerWithoutRangesIsAnError)
{
    const auto client = rt::make<Client>();
    client->start();
    for (int i = 0; i < 2; ++i) // the question for the size, and the first pack
        client->spoil("noRange");
    client->load("new.zip", client->signatureOf(client->first));
    // The size is known, but nothing of the answer is kept.
    EXPECT_EQ(client->end(), Heard{"error 0/1200000"});
}
