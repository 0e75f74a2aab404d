// What becomes of a push: who gets it, in which order, and what happens to a pair that nobody takes yet.
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "stream/StreamManager.h"
#include "tests/client/user/GameFolders.h"
#include "utils/Notice.h"
#include "utils/SystemTime.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;
using rt::json::parse;
using rt::json::write;

namespace {

// Plays the server's side by dispatching the event itself, so no connection is needed. Keys and
// values are parsed without a check that they are arrays of equal length, which lets a test send
// {} or 5 in their place.
void push(int logic, const std::string& keys, const std::string& values, int time = 0, const char* area = "lab")
{
    StreamManager::instance().dispatchEvent("gcArea", rt::record({{"dataType", logic},
                                                                  {"timeStamp", time},
                                                                  {"area", area},
                                                                  {"key", parse(keys)},
                                                                  {"value", parse(values)}}));
}

// Writes down how the hub calls it: the number of pairs, each key offered, then how many were
// left. A push of a, b and c that are all taken reads "3: a b c left 0".
struct Picky final : LogicEditorBase
{
    void exeComPre(const rt::Key&, const std::vector<PushedPair>& pairs) override
    {
        heard += rt::textOf(pairs.size(), ": ");
    }
    bool exeCom(const rt::Key&, const rt::Key& key, const Value&) override
    {
        heard += key.text() + " ";
        if (key == rt::Key("bad")) throw rt::Error("broken");
        // False leaves the pair with the hub, to be offered again.
        return key.text() != refused;
    }
    void exeComPost(const rt::Key&, const std::vector<PushedPair>& left) override
    {
        heard += rt::textOf("left ", left.size(), "\n");
    }
    std::string take() { return std::exchange(heard, {}); }
    std::string heard, refused;
};

struct Ear : rt::Counted
{
    void hear() { ++times; }
    int times = 0;
};

} // namespace

TEST(Hub, OffersPairsUntilTheyAreTaken)
{
    const GameFolders folders;
    rt::Driver driver;
    // Static because the sink is a lambda without captures, and this test does not take the sink
    // back at its end.
    static std::string reports;
    rt::setReportSink([](const rt::Report& report) { reports += rt::textOf(report.module, report.text, "\n"); });
    const auto ear = rt::make<Ear>();
    Notice::addEventListener("Test", NetworkBasic::NET_CMD_RECIVED, rt::handler(ear.get(), &Ear::hear));
    const auto editor = rt::make<Picky>();
    NetworkBasic::init();
    // The second call must not subscribe again: that would double the editor's log and the count
    // of 8 below.
    NetworkBasic::init();
    NetworkBasic::addEditor(7000, editor);

    // Pairs run from the older stamp to the newer, and equal stamps come out in reverse: in the
    // first row c with 3 goes first, then b and a, both 5. In the third row b has no stamp and
    // ends up between c with 2 and a with 3. Without any stamps the order of the push stands.
    const std::pair<const char*, const char*> orders[] = {
        {R"([{"timeStamp":5},{"timeStamp":5},{"timeStamp":3}])", "3: c b a left 0\n"},
        {R"([{"timeStamp":1},{"timeStamp":2},{"timeStamp":3}])", "3: a b c left 0\n"},
        {R"([{"timeStamp":3},{},{"timeStamp":2}])", "3: c b a left 0\n"},
        {R"([null,7])", "2: a b left 0\n"}}; // the third value never came
    for (const auto& [values, order] : orders) {
        push(7000, R"(["a","b","c"])", values);
        EXPECT_EQ(editor->take(), order) << values;
    }
    push(7000, "[]", "[]", 1'700'000'000);
    EXPECT_EQ(SystemTime::curDateUTC().year(), 2023);
    // Neither keys nor values is an array, which counts as no pairs, and a time of 0 leaves the
    // clock alone.
    push(7000, "{}", "5", 0);
    EXPECT_EQ(SystemTime::curDateUTC().year(), 2023);
    // Read as unsigned, the lowest int is 2147483648, and that many seconds after 1970 lies in
    // January 2038.
    push(7000, "[]", "[]", std::numeric_limits<int>::min());
    EXPECT_EQ(SystemTime::curDateUTC().year(), 2038) << "its 32 bits have no sign";
    EXPECT_EQ(editor->take(), "0: left 0\n0: left 0\n0: left 0\n");
    push(7001, R"(["a"])", "[1]");
    EXPECT_EQ(reports, "NetworkBasic执行命令时无法找到处理类实例 area:lab logic:7001 keys:a values:[1]\n");
    // Four ordered pushes, three empty ones and the one without an editor make 8, so listeners
    // hear of a push even if nobody handles it.
    EXPECT_EQ(ear->times, 8);

    editor->refused = "b";
    // The exception costs just its own pair: b and c are still offered, and what is left is b, as
    // the retries below show.
    push(7000, R"(["bad","b","c"])", "[1,2,3]");
    EXPECT_EQ(editor->take(), "3: bad b c left 1\n");
    driver.step(45);
    EXPECT_EQ(editor->take(), ""); // no store is there that could take it
    UsrDtSystem::instance().init();
    driver.step(45);
    // Once the store runs, the left pair is offered again without a new push, and it stays as long
    // as it is refused.
    EXPECT_EQ(editor->take(), "1: b left 1\n1: b left 1\n1: b left 1\n");
    NetworkBasic::respond(false);
    push(7000, R"(["d"])", "[4]");
    driver.step(45);
    NetworkBasic::respond(true);
    editor->refused.clear();
    // Covers the silent time and the switch back: respond(true) delivers nothing by itself, the
    // steps after it do.
    EXPECT_EQ(editor->take(), "");
    driver.step(60);
    // Both lines have the same length, so comparing sizes leaves open whether b or d comes first.
    EXPECT_EQ(editor->take().size(), std::string("1: b left 0\n1: d left 0\n").size());
}

TEST(Hub, EachPushHasItsPlaceInTheData)
{
    const GameFolders folders;
    rt::Driver driver;
    NetworkBasic::init();
    UserData::setUser("1", "AA1f1", "", "");
    struct Diary : rt::Counted
    {
        void onData(const DataChange& change) { last = rt::textOf(change.logic, " ", write(change.value)); }
        std::string last;
    };
    const auto diary = rt::make<Diary>();
    UserData::addDataChangeHandler(rt::handler(diary.get(), &Diary::onData));

    // The rows build on each other, so their order matters. An empty told means that listeners get
    // the number and value as pushed, "nothing" means silence, and then is the whole root
    // afterwards. For example, 218 stores m1 and m2; the next push holds m1 alone, so m2 goes and
    // listeners are told {"mission":{"m2":null}}, while 219 adds m3 and keeps m1.
    const struct
    {
        int logic;
        const char *key, *value, *told, *area, *root, *then;
    } cases[] = {
        {1, "c1", R"({"lv":1,"x":1,"timeStamp":5})", "", "lab", "citys", R"({"c1":{"lv":1,"x":1,"timeStamp":5}})"},
        {1, "c1", R"({"lv":2,"timeStamp":6})", "", "lab", "citys", R"({"c1":{"lv":2,"timeStamp":6}})"},
        {1, "c1", "null", "1 null", "lab", "citys", "{}"},
        {2, "u1", R"({"timeStamp":6})", "", "lab", "users", R"({"u1":{"timeStamp":6}})"},
        {2, "u1", R"({"timeStamp":5})", "", "lab", "users", R"({"u1":{"timeStamp":5}})"}, // of any age
        {3, "basic", R"({"season":3})", "", "lab", "basic", R"({"season":3})"},
        {120, "f1", R"({"a":1})", "", "lab", "fightDataAll", R"({"f1":{"a":1}})"},
        {121, "f1", R"({"b":1})", "", "lab", "fightDataAll", R"({"f1":{"a":1,"b":1}})"},
        {124, "uR1.g1", R"({"lv":1})", "", "lab", "roles", R"({"uR1":{"g1":{"lv":1}}})"},
        {215, "qmSLGFights.f2", R"({"a":1})", "", "lab", "qmSLGFights", R"({"f2":{"a":1}})"},
        {215, "qmSLGFights-f2", R"({"b":1})", "", "lab", "qmSLGFights", R"({"f2":{"a":1,"b":1}})"},
        {216, "qmSLGFights.f2", "null", "", "lab", "qmSLGFights", "{}"},
        {218, "missionsDtIndex", R"({"mission":{"m1":1,"m2":1}})", "", "lab", "missionsDtIndex",
         R"({"mission":{"m1":1,"m2":1}})"},
        {218, "missionsDtIndex", R"({"mission":{"m1":1}})", R"(218 {"mission":{"m2":null}})", "lab", "missionsDtIndex",
         R"({"mission":{"m1":1}})"},
        {219, "missionsDtIndex", R"({"mission":{"m3":1}})", "", "lab", "missionsDtIndex",
         R"({"mission":{"m1":1,"m3":1}})"},
        {1000, "3", R"({"props":{"p1":1,"p2":1},"timeStamp":9})", "", "personalAA1f1", "3",
         R"({"props":{"p1":1,"p2":1},"timeStamp":9})"},
        {1000, "3", R"({"props":{"p1":1},"timeStamp":8})", R"(1000 {"props":{"p2":null},"timeStamp":8})",
         "personalAA1f1", "3", R"({"props":{"p1":1},"timeStamp":8})"},
        {10003, "3", R"({"genPieces":{}})", "", "personalAA1f1", "3",
         R"({"props":{"p1":1},"timeStamp":8,"genPieces":{}})"},
        {1000, "11", R"({"list":["a","b"]})", "", "personalAA1f1", "11", R"({"list":["a","b"]})"},
        {1000, "11", R"({"list":["a",null]})", R"(1000 {"list":["a",null]})", "personalAA1f1", "11",
         R"({"list":["a",null]})"},
        {1000, "11", R"({})", R"(1000 {"list":null})", "personalAA1f1", "11", "{}"},
        {2, "", "null", "nothing", "lab", "users",
         R"({"u1":{"timeStamp":5}})"}, // without a key they would take the whole root
        {124, "uR1.", "null", "nothing", "lab", "roles", R"({"uR1":{"g1":{"lv":1}}})"},
        {215, "qmSLGFights.f3", R"({"a":1})", "", "lab", "qmSLGFights", R"({"f3":{"a":1}})"},
        {216, "qmSLGFights.", "null", "nothing", "lab", "qmSLGFights", R"({"f3":{"a":1}})"},
        {10004, "any", R"({"a":4})", R"(1004 {"a":4})", "personalAA1f1", "4", R"({"a":4})"},
        {10007, "any", R"({"a":7})", R"(1007 {"a":7})", "personalAA1f1", "7", R"({"a":7})"},
        {10009, "any", R"({"a":9})", "", "personalAA1f1", "9", R"({"a":9})"},
        {10011, "any", R"({"a":11})", "", "personalAA1f1", "11", R"({"a":11})"},
        {10009, "any", "5", "nothing", "personalAA1f1", "9", R"({"a":9})"}, // his block is never anything but a record
        {10009, "any", "null", "nothing", "personalAA1f1", "9", R"({"a":9})"},
        {1000, "9", "[1]", "nothing", "personalAA1f1", "9", R"({"a":9})"},
    };
    const Value things = UserData::getPersonalData("3");
    for (const auto& [logic, key, value, told, area, root, then] : cases) {
        // The key still needs its quotes, while the value is JSON text already and just gets its
        // brackets.
        push(logic, write(rt::array({key})), rt::textOf("[", value, "]"));
        // Going back to "nothing" after each row makes silence visible; otherwise the former row's
        // change would still stand there.
        EXPECT_EQ(std::exchange(diary->last, "nothing"), *told ? std::string(told) : rt::textOf(logic, " ", value));
        EXPECT_EQ(write(UserData::allData()[area][root]), then) << logic << value;
    }
    EXPECT_EQ(UserData::getPersonalData("3"), things); // whoever looks at it sees the living data
}
