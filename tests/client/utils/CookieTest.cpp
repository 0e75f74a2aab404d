// Settings and remembered accounts, and what of them is there after a restart.
#include "utils/Cookie.h"

#include "runtime/app/Driver.h"
#include "runtime/io/LocalStore.h"
#include "runtime/io/SecretStore.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Session.h"

using namespace game;
using rt::Value;

namespace {

const rt::File settingsFile() { return rt::File::beside("kiv.settings"); }
Value stored() { return rt::make<rt::LocalStore>(settingsFile())->data; }

} // namespace

TEST(Cookie, IsWrittenWithinASecondAndAtTheEnd)
{
    const Folders folders;
    rt::Driver driver;
    Cookie::basic().set("client_ver", "1.3.4");
    Cookie::flush();
    driver.step(14);
    EXPECT_FALSE(settingsFile().exists());
    driver.step(1);
    EXPECT_EQ(stored()["basic"]["client_ver"], "1.3.4");

    Cookie::basic().set("soundVolumeIndex", 1);
    driver.step(30);
    EXPECT_FALSE(stored()["basic"].has("soundVolumeIndex")); // nobody asked for it
    Session::uid = "AA1f1";
    Cookie::setUsrPathVal(3, "fightHard", "m1");
    rt::App::instance().exit();
    driver.step();
    EXPECT_EQ(stored()["basic"]["soundVolumeIndex"], 1);
    EXPECT_EQ(stored()["user"]["AA1f1"]["fightHard"]["m1"], 3);
}

TEST(Cookie, TriesAgainWhatCouldNotBeWritten)
{
    const Folders folders;
    rt::Driver driver;
    int reports = 0;
    Cookie::basic().set("speed", 1);
    Cookie::flush();
    rt::setReportSink([&](const rt::Report& report) { reports += report.module == "Cookie"; });
    folders.put("data/kiv.settings/in the way", "");
    driver.step(60);
    EXPECT_EQ(reports, 1);
    EXPECT_FALSE(Cookie::forceFlush());
    std::filesystem::remove_all(folders.path / "data/kiv.settings");
    driver.step(15);
    EXPECT_EQ(stored()["basic"]["speed"], 1);
}

TEST(Cookie, LivesInMemoryWhenItCannotBeOpened)
{
    const Folders folders;
    folders.put("data/kiv.settings/in the way", "");
    std::string report;
    rt::setReportSink([&](const rt::Report& line) { report = line.text; });
    Cookie::basic().set("speed", 2);
    Cookie::saveUser("u1", 5, "lu", "secret");
    EXPECT_TRUE(report.starts_with("初始Cookie失败:"));
    EXPECT_FALSE(Cookie::forceFlush());
    EXPECT_EQ(Cookie::basic()["speed"], 2);
    EXPECT_EQ(Cookie::users()[0]["password"], "secret");
}

TEST(Cookie, PathsMakeWhatIsMissingAndStopAtWhatIsEmpty)
{
    const Folders folders;
    Cookie::setBasePathVal(2, "chooseGame", "screenSize");
    EXPECT_EQ(Cookie::getBasePathVal("chooseGame", "screenSize"), 2);
    Cookie::setBasePathVal("dltKey", "chooseGame", "screenSize");
    EXPECT_EQ(Cookie::basic()["chooseGame"].size(), 0);
    EXPECT_TRUE(Cookie::getBasePathVal("chooseGame", "screenSize").isNull());

    Cookie::setUsrPathVal(0, "msgNum");
    EXPECT_EQ(Cookie::user()["msgNum"], 0); // before the first login
    EXPECT_EQ(Cookie::getUsrPathVal("msgNum", "further"), 0);
    EXPECT_TRUE(Cookie::getUsrPathVal("").isNull());
    Session::uid = "u1";
    EXPECT_TRUE(Cookie::getUsrPathVal("msgNum").isNull());
    Cookie::setCookieUidSerId("u1", "15");
    EXPECT_EQ(Cookie::getCookieUidSerId("u1"), "15");
}

TEST(Cookie, RemembersAccountsTheLastUsedFirst)
{
    const Folders folders;
    const auto summary = [] {
        std::string all;
        for (const Value& user : Cookie::users().items())
            all += rt::json::write(user) + "\n";
        return all;
    };
    Cookie::saveUser("u1", 3, "lu", "one");
    Cookie::saveUser("u2", 5, "guest@kiv.sys", "two", rt::record({{"token", "three"}}));
    Cookie::saveUser("u3", 6);
    Cookie::saveUser("", 6, "nobody");
    Cookie::saveUser("u4", 7);                      // takes the place of the other one without an account
    Cookie::saveUser("u1b", 4, "lu", "four");       // the same account on another server
    Cookie::addAccountToUser("u4", "guan", "five"); // that one gets a name
    EXPECT_EQ(summary(), R"({"uid":"u1b","serverID":4,"account":"lu","password":"four"}
{"uid":"u4","serverID":7,"account":"guan","password":"five"}
{"uid":"u2","serverID":5,"account":"guest@kiv.sys","password":"two","extObj":{"token":"three"}}
)");

    const auto lastOn = [](std::vector<int> servers, bool any) {
        return Cookie::getLastLoginUser(servers, any)["uid"];
    };
    EXPECT_EQ(lastOn({}, false), "u1b");
    EXPECT_EQ(lastOn({9, 5}, false), "u2");
    EXPECT_TRUE(lastOn({9}, false).isUndefined());
    EXPECT_EQ(lastOn({9}, true), "u1b");

    Cookie::deleteUser("u1b");
    Cookie::deleteAccount("guan");
    EXPECT_TRUE(lastOn({9}, true).isUndefined()); // only the guest is left
    Cookie::addAccountToUser("u2", "wei", "six");
    for (const char* account : {"lu", "guan", "guest@kiv.sys", ""})
        EXPECT_FALSE(rt::SecretStore::instance().get(std::string("account ") + account)) << account;
}

TEST(Cookie, KeepsPasswordsAndTokensOutOfTheSettings)
{
    const Folders folders;
    {
        const auto earlier = rt::make<rt::LocalStore>(settingsFile());
        earlier->data.set("users",
                          rt::array({rt::record({{"uid", "u0"}, {"account", "old"}, {"password", "hidden0"}})}));
        ASSERT_TRUE(earlier->flush());
    }
    Cookie::saveUser("u1", 3, "lu", "hidden1", rt::record({{"token", "hidden2"}}));
    Cookie::users()[0].set("password", "hidden3"); // a copy
    ASSERT_TRUE(Cookie::forceFlush());
    EXPECT_EQ(Cookie::users()[1]["password"], "hidden0");
    EXPECT_EQ(Cookie::users()[0]["extObj"]["token"], "hidden2");
    const std::string settings = textIn(settingsFile());
    EXPECT_NE(settings.find("old"), std::string::npos);
    EXPECT_EQ(settings.find("hidden"), std::string::npos);
}

TEST(Cookie, DamagedSettingsLeadBackToTheAccountThatWasUsedLast)
{
    const Folders folders;
    const auto earlierRun = [] {
        Cookie::saveUser("u1", 3, "lu", "one");
        Cookie::saveUser("u2", 3, "0@kiv.sys", "two");
        Cookie::saveUser("u3", 3, "guest@kiv.sys", "three");
        std::_Exit(0);
    };
    EXPECT_EXIT(earlierRun(), testing::ExitedWithCode(0), "");
    ASSERT_TRUE(settingsFile().write(rt::bytesOf("damaged")));
    EXPECT_EQ(Cookie::getLastLoginUser()["password"], "three");
    EXPECT_EQ(Cookie::users().size(), 3);
}

TEST(Cookie, AWipeLeavesTheAccounts)
{
    const Folders folders;
    Cookie::basic().set("speed", 1);
    Cookie::user().set("speed", 1);
    Cookie::saveUser("u1", 3, "lu", "one");
    Cookie::forceClearClientCookie();
    EXPECT_EQ(stored()["users"][0]["uid"], "u1");
    EXPECT_FALSE(stored().has("basic"));
    EXPECT_EQ(Cookie::basic().size() + Cookie::user().size(), 0);
    EXPECT_EQ(Cookie::users()[0]["password"], "one");
}
