// Which copy of a configuration counts, which are put together, and what a refresh from the server changes.
#include "utils/configure/Configures.h"
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/ConPreFun.h"
#include "utils/net/Net.h"

using namespace game;
using rt::Value;

namespace {

// Checks which copy of a configuration table is used, how tables are put together, and what a
// refresh changes on disk, in memory and for listeners. Each test first puts files in two places,
// a shipped copy under app and a stored one under data/storage. It then calls doLoginPrepareConfig
// and asks for tables by name through held. Session::serverId is shared state that chooses whose
// tables count, so the order in which it is set and tables are dropped from memory matters. The
// refresh test adds a local server and a driver that moves the frames.
struct Tables : Folders
{
    void shipped(const std::string& path, std::string_view json) const { put("app", path, json); }
    void stored(const std::string& path, std::string_view json) const { put("data/storage", path, json); }
    // Goes to the disk and not through Configures, so it shows what was written whatever is held
    // in memory. A file that cannot be read gives the bare word nothing, which no JSON text can
    // equal, since a JSON string would carry quotes.
    static std::string inStorage(const std::string& path)
    {
        const auto bytes = rt::File::storage().inside("cfgs/simplified/" + path).read();
        return bytes ? rt::json::write(rt::amf3::decode(*bytes)) : "nothing";
    }

private:
    void put(const std::string& root, const std::string& path, std::string_view json) const
    {
        // The JSON becomes AMF3 because that is the form inStorage decodes. The call needs its
        // qualifier: put in this struct hides the one in Folders, so the bare name would find this
        // method again.
        Folders::put(root + "/cfgs/simplified/" + path, rt::textIn(rt::amf3::encode(rt::json::parse(json))));
    }
};

// A table that cannot be had comes out as the text null. Asking may itself load the table, so an
// earlier held can decide what a later one sees.
std::string held(const char* name) { return rt::json::write(Configures::getConfigure(name, "Test")); }

// Keeps notices and answers in separate lists, because one refresh can yield both and a refused
// second request must show up in neither.
struct Ear : rt::Counted
{
    void onNotice(const rt::Key&, const Value& names) { notices.push_back(rt::json::write(names)); }
    void onRefreshed(bool success, const std::string& msg) { answers.push_back(success ? msg : "failed"); }
    void refresh() { Configures::refresh(rt::handler(this, &Ear::onRefreshed)); }
    std::vector<std::string> notices, answers;
};

} // namespace

TEST(Configures, TheNewerCopyCountsAtTheFirstStartOfAVersion)
{
    const Tables tables;
    // cfgType 0 puts a table under allSrv and cfgType 1 under singleSrv plus the server's id, as
    // the stored path of mine shows. Of the four shared tables only late has toLocal 0, and it is
    // the one that is not loaded in advance.
    tables.shipped("allSrv/allcfginfo", R"({"ver":5,"old":{"cfgType":0},"new":{"cfgType":0,"toLocal":1},
        "only":{"cfgType":0,"toLocal":1},"late":{"cfgType":0,"toLocal":0},"mine":{"cfgType":1,"toLocal":1}})");
    for (const char* name : {"old", "new", "only", "late"})
        tables.shipped(std::string("allSrv/") + name, R"({"ver":5})");
    tables.stored("allSrv/old", R"({"ver":4})");
    tables.stored("allSrv/new", R"({"ver":7})");
    tables.stored("allSrv/late", R"({"ver":4})");
    tables.stored("singleSrv/3/mine", R"({"ver":1})");

    Configures::doLoginPrepareConfig();
    // The shipped copies all have version 5. Stored version 4 loses and is replaced on disk, while
    // stored version 7 wins and stays. A table with no stored copy is not written to storage at
    // all.
    const std::pair<const char*, const char*> cases[] = {{"allSrv/old", R"({"ver":5})"}, // written over
                                                         {"allSrv/new", R"({"ver":7})"},
                                                         {"allSrv/only", "nothing"},
                                                         {"allSrv/late", R"({"ver":4})"}}; // not loaded, so not touched
    for (const auto& [path, content] : cases)
        EXPECT_EQ(Tables::inStorage(path), content) << path;
    EXPECT_EQ(held("new"), R"({"ver":7})");
    // Version 4 is returned although version 5 is shipped: a table loaded on demand takes the
    // stored copy without this comparison.
    EXPECT_EQ(held("late"), R"({"ver":4})");
    // No server has been chosen in this test yet, so there is no folder to look in. The null is
    // not remembered, for the same question succeeds once the id is 3.
    EXPECT_EQ(held("mine"), "null");
    Session::serverId = "3";
    EXPECT_EQ(held("mine"), R"({"ver":1})");
    Session::serverId = "../3";
    // The copy held from server 3 must go first. Otherwise the question would be answered from
    // memory and the odd id would never be used to form a path.
    Configures::dltConfigure("mine", "Test");
    EXPECT_EQ(held("mine"), "null");

    // From the second start on, what is stored counts.
    EXPECT_EQ(Cookie::basic()["lastClientVer"], "1.3.4");
    // Dropping the held version 5 makes the next question read the disk again. Stored version 2 is
    // then accepted although 5 is shipped, because this is no longer the first start of this
    // version.
    Configures::dltConfigure("old", "Test");
    tables.stored("allSrv/old", R"({"ver":2})");
    Configures::doLoginPrepareConfig();
    EXPECT_EQ(held("old"), R"({"ver":2})");

    // Neither name is described in allcfginfo, so both give null, the second even though it is
    // shaped like a path.
    EXPECT_EQ(held("undescribed"), "null");
    EXPECT_EQ(held("../../../settings"), "null");
    EXPECT_EQ(Cookie::basic()["lastClientVer"], ""); // the next start begins anew

    // Without the second argument only memory goes back to the shipped version 5, and the stored
    // file keeps 7. With true the stored file is overwritten as well.
    Configures::forceResetAppDirConfig("new");
    EXPECT_EQ(held("new"), R"({"ver":5})");
    EXPECT_EQ(Tables::inStorage("allSrv/new"), R"({"ver":7})");
    Configures::forceResetAppDirConfig("new", true);
    EXPECT_EQ(Tables::inStorage("allSrv/new"), R"({"ver":5})");
}

TEST(Configures, SomeArePutTogetherFromOthers)
{
    const Tables tables;
    tables.shipped("allSrv/allcfginfo",
                   R"({"ver":1,"mergeConfig":{"cfgType":0},"one":{"cfgType":0},"two":{"cfgType":0}})");
    // Each entry lists its parts in order. The entry all skips unknown, adds the versions 3 and 4
    // to 7, and takes b from two because the later part wins. Two entries share the name some, and
    // the server's id picks between them: 5 is supported by the first and excluded from the
    // second.
    tables.shipped("allSrv/mergeConfig", R"({"ver":1,"all":{"mergeList":["one","unknown","two"]},
        "here":{"mergeName":"some","mergeList":["one"],"supportServer":[3,5]},
        "there":{"mergeName":"some","mergeList":["two"],"excludeServer":[3,5]},
        "self":{"mergeList":["self","one"]}})");
    tables.shipped("allSrv/one", R"({"ver":3,"a":1,"b":1})");
    tables.shipped("allSrv/two", R"({"ver":4,"b":2})");
    Session::serverId = "5";
    Configures::doLoginPrepareConfig();
    EXPECT_EQ(held("all"), R"({"ver":7,"a":1,"b":2})");
    EXPECT_EQ(held("some"), R"({"ver":3,"a":1,"b":1})");
    // The relation follows the entry valid for this server, so two does not count on server 5. The
    // table mergeConfig counts as well, since it decides the parts. A plain table such as one is
    // not put together and is unrelated even to itself.
    EXPECT_TRUE(Configures::isMergeCfgRelated("some", "one"));
    EXPECT_FALSE(Configures::isMergeCfgRelated("some", "two"));
    EXPECT_TRUE(Configures::isMergeCfgRelated("some", "mergeConfig"));
    EXPECT_FALSE(Configures::isMergeCfgRelated("one", "one"));

    // A new id alone does not rebuild a table that is already put together. The logout notice
    // drops it, and only then does the entry for server 4 apply.
    Session::serverId = "4";
    EXPECT_EQ(held("some"), R"({"ver":3,"a":1,"b":1})");
    Notice::dispatchEvent("Application_Log_Out");
    EXPECT_EQ(held("some"), R"({"ver":4,"b":2})");
    // If two stayed in memory, some would be rebuilt from version 4 and the stored version 9 would
    // not be seen.
    Configures::dltConfigure("some", "Test"); // and with it its part
    tables.stored("allSrv/two", R"({"ver":9})");
    EXPECT_EQ(held("some"), R"({"ver":9})");
}

// The first edition of the local server's tables is what is shipped; the second changes one of them.
TEST(Configures, ARefreshChangesFilesAndMemoryAndTellsIt)
{
    const test::TestWorld world; // before any thread
    rt::Driver driver;
    const Tables tables;
    for (const char* name : {"allcfginfo", "cityData", "propCon"}) {
        std::ifstream file(world.content() + "/web/1/cfgs/" + name, std::ios::binary);
        // These files are already in the server's own form, so their bytes are copied unchanged.
        // The cast reaches Folders::put, which Tables hides behind a private method that would
        // parse them as JSON.
        static_cast<const Folders&>(tables).put(std::string("app/cfgs/simplified/allSrv/") + name,
                                                std::string(std::istreambuf_iterator<char>(file), {}));
    }
    Net::init();
    ApplicationConfigure::BASE64_CHARS_Encode = world.services()["BASE64_CHARS_Encode"].text();
    ApplicationConfigure::MD5_CHARS_Encode = world.services()["MD5_CHARS_Encode"].text();
    const std::string serverList(world.services()["GET_SERVER_URLS"][0].text());
    // Everything after the last slash of the list's address is cut off and the folder of server 1
    // is put in its place.
    Net::setDomains({serverList.substr(0, serverList.rfind('/')) + "/s1/"});
    Session::serverId = "1";
    Configures::doLoginPrepareConfig();
    const Value city = Configures::getConfigure("cityData", "Test"),
                props = Configures::getConfigure("propCon", "Test");
    // Makes goods depend on propCon alone. Its version is therefore that of propCon, 1 now and 2
    // after the refresh.
    Configures::forceWriteConfig("mergeConfig", rt::json::parse(R"({"ver":1,"goods":{"mergeList":["propCon"]}})"));
    EXPECT_EQ(Configures::getConfigure("goods", "Test")["ver"], 1);

    const auto ear = rt::make<Ear>();
    Notice::addEventListener("Test", Configures::CONFIG_REFRESH, rt::handler(ear.get(), &Ear::onNotice));
    ear->refresh(); // nothing can be sent yet, and the game goes on
    // The answer has come without a single step of the driver. Listeners are told too, with an
    // empty record because nothing has changed.
    ASSERT_EQ(ear->answers.size(), 1u);
    EXPECT_EQ(ear->notices, std::vector<std::string>{"{}"});

    ShortConnection::setPhp("cb.php");
    world.control(rt::record({{"edition", 2}}));
    ear->refresh();
    ear->refresh(); // one at a time
    ASSERT_TRUE(driver.stepUntil([&] { return ear->answers.size() > 1; }, 2000));
    // Gives a wrong third answer time to arrive. The two answers expected are the one from before
    // and one for the pair of overlapping requests.
    driver.step(20);
    EXPECT_EQ(ear->answers.size(), 2u);
    ASSERT_EQ(ear->notices.size(), 2u);
    // Only names whose content changed are listed. cityData is the same in both editions, so it is
    // neither named here nor written to storage below.
    EXPECT_EQ(ear->notices[1], R"({"propCon":1,"srvdiff":1})");
    // props was fetched before the refresh and yet equals the new table, version 2. The refresh
    // changes the held value itself, so code that kept it sees the new content.
    EXPECT_EQ(Configures::getConfigure("propCon", "Test"), props);
    EXPECT_EQ(rt::json::write(props), R"({"ver":2,"prop1000":{},"prop1001":{"prize":5},"prop1":{"mainType":1}})");
    EXPECT_EQ(Tables::inStorage("allSrv/propCon"), rt::json::write(props));
    EXPECT_EQ(Tables::inStorage("allSrv/cityData"), "nothing");
    EXPECT_EQ(Tables::inStorage("singleSrv/1/srvdiff"), R"({"ver":1,"vipTopLv":19})");
    EXPECT_EQ(held("srvdiff"), R"({"ver":1,"vipTopLv":19})");
    EXPECT_EQ(Configures::getConfigure("goods", "Test")["ver"], 2); // put together anew

    // He goes to another server before this one has answered.
    world.control(rt::record({{"fault", rt::record({{"where", "/s1/"}, {"kind", "stall"}})}}));
    ear->refresh();
    Session::serverId = "2";
    Net::setDomains({serverList.substr(0, serverList.rfind('/')) + "/s2/"});
    // This second request is not turned away like the earlier one, because the server has changed
    // in between. The stalled request to server 1 must not hold up server 2, and only one answer
    // is added.
    ear->refresh();
    ASSERT_TRUE(driver.stepUntil([&] { return ear->answers.size() > 2; }, 2000));
    EXPECT_EQ(ear->answers[2], "刷新配置完成");
    EXPECT_EQ(Tables::inStorage("singleSrv/2/srvdiff"), R"({"ver":1,"vipTopLv":19})");

    Session::serverId = "3"; // which says nothing of its own
    Channel::setSourceObj(rt::record({{"isbanhao", true}}));
    ear->refresh(); // answers at once in a build that takes no updates
    // There is no step of the driver before this, so the fourth answer came during the call. The
    // table srvdiff of server 2 must not show through on server 3, hence null.
    EXPECT_EQ(ear->answers.size(), 4u);
    EXPECT_EQ(ear->notices[3], "{}");
    EXPECT_EQ(held("srvdiff"), "null");
}

TEST(ConPreFun, AreasTurnWithTheirOwner)
{
    const Value table =
        rt::json::parse(R"({"areaObj":{"s1":{"reDirection":1,"area":[[1,2],[3,4]]},"s2":{"area":[[1]]}}})");
    // The areas are added to the table that is passed in. Read in order, 1 2 3 4 becomes 2 3 4 1,
    // then 3 4 1 2, then 4 1 2 3, and area1 equals the original. The entry s2 has no reDirection
    // and stays as it was.
    ConPreFun::reWarChessSkillArea(table);
    EXPECT_EQ(rt::json::write(table["areaObj"]),
              R"({"s1":{"reDirection":1,"area":[[1,2],[3,4]],"area1":[[1,2],[3,4]],"area2":[[2,3],[4,1]],)"
              R"("area3":[[3,4],[1,2]],"area4":[[4,1],[2,3]]},"s2":{"area":[[1]]}})");
    // A table without areaObj must pass through without an error.
    ConPreFun::reWarChessSkillArea(rt::record());
}
