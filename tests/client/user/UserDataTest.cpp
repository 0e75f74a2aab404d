// What the client holds of the server's data: which changes it takes, how areas open and close, and how a login goes.
#include "utils/user/UserData.h"

#include "basic/language/Languages.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "tests/client/user/GameFolders.h"
#include "utils/ApplicationState.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"

#include <set>

using namespace game;
using rt::Value;
using rt::json::parse;
using rt::json::write;

namespace {

// Turns each call into a line of text. take() hands the lines out and empties them, so a check
// sees only what came since the last one.
struct Diary : rt::Counted
{
    void onData(const DataChange& change)
    {
        add(rt::textOf(change.area.text(), ".", change.rootKey.text(), ".", change.childKey.text(), ".",
                       change.subKey.text(), " ", change.logic, " ", write(change.value)));
    }
    void onState(UserDataState state, const std::string& message, const std::string& progress)
    {
        // Writes the announced state and then the one held at that moment: "2<1" says that
        // handlers hear of state 2 while state() still gives 1.
        add(rt::textOf(int(state), "<", int(UserData::state()), message, progress));
        // Leaves from inside the handler, while the login that called it is still under way.
        if (state == leaveAt) UserData::cleanUser();
    }
    void onNotice(const rt::Key& notice, const Value& data)
    {
        add(notice.text() + (data.isNothing() ? "" : write(data)));
        UserData::getAreaData(UserData::getCurAreaKey(), "citys"); // as a map does that shows another area
    }
    void add(const std::string& line) { lines += line + "\n"; }
    std::string take() { return std::exchange(lines, {}); }

    std::string lines;
    // Empty means that the player stays.
    std::optional<UserDataState> leaveAt;
};

bool logIn(const char* uid, const char* server = "1") { return UserData::setUser(server, uid, "cao", "secret"); }

// Makes the client write its changed data to storage, which is how the tests save.
void goToBackground(rt::Driver& driver)
{
    ApplicationState::setState(ApplicationState::DEACTIVATE);
    driver.step();
}

// Reads the file itself, past what is held in memory, and gives "nothing" when there is none.
std::string stored(const char* name)
{
    const auto bytes = rt::File::storage().inside("userData").inside(name).read();
    return bytes ? write(rt::amf3::decode(*bytes)) : "nothing";
}

} // namespace

TEST(UserData, TakesOnlyWhatIsNews)
{
    const GameFolders folders;
    rt::Driver driver;
    const DataChange early{.area = "lab", .rootKey = "r", .value = 1};
    EXPECT_FALSE(UserData::update(early)); // nobody is logged in
    logIn("AA1f1");
    const auto diary = rt::make<Diary>();
    UserData::addDataChangeHandler(rt::handler(diary.get(), &Diary::onData));
    // Added twice but told once: the cases below expect a single line for each change. Stores do
    // it differently and call a handler as often as it was registered.
    UserData::addDataChangeHandler(rt::handler(diary.get(), &Diary::onData));

    // merge lays the sent keys over the held ones, and a null deletes its key. rewrite replaces
    // the whole record. anyStamp takes even an older stamp, such as 4 where 5 is held.
    const UserData::How merge, rewrite{.rewrite = true}, anyStamp{.timeStamp = false};
    // A timeStamp must be later than the held one, so 5 on 5 is refused, with rewrite too. A
    // lastTimeStamp names the change before it and must not be later than what is held: 7 after 5
    // is taken where 5 is held, 7 after 6 is not. A record without a stamp refuses it as well, but
    // where nothing is held it is taken.
    const struct
    {
        const char *held, *sent;
        UserData::How how;
        // An empty told also means that update returns false. 1 and "1" count as equal, so under
        // merge the new form is stored but nobody hears of it, while rewrite tells even of an
        // equal value.
        const char *then, *told; // told: none when it is refused
    } cases[] = {
        {"null", R"({"timeStamp":3,"lastTimeStamp":2})", merge, R"({"timeStamp":3,"lastTimeStamp":2})",
         R"({"timeStamp":3,"lastTimeStamp":2})"},
        {R"({"timeStamp":5,"a":1})", R"({"timeStamp":5,"a":2})", merge, R"({"timeStamp":5,"a":1})", ""},
        {R"({"timeStamp":5,"a":1})", R"({"timeStamp":4,"a":2})", rewrite, R"({"timeStamp":5,"a":1})", ""},
        {R"({"timeStamp":5,"a":1})", R"({"timeStamp":4,"a":2})", anyStamp, R"({"timeStamp":4,"a":2})",
         R"({"timeStamp":4,"a":2})"},
        {R"({"timeStamp":5,"a":1,"b":1})", R"({"timeStamp":6,"a":null,"c":1})", merge, R"({"timeStamp":6,"b":1,"c":1})",
         R"({"timeStamp":6,"a":null,"c":1})"},
        {R"({"timeStamp":5,"a":1,"b":1})", R"({"timeStamp":6,"c":1})", rewrite, R"({"timeStamp":6,"c":1})",
         R"({"timeStamp":6,"c":1})"},
        {R"({"timeStamp":5})", R"({"timeStamp":7,"lastTimeStamp":5})", merge, R"({"timeStamp":7,"lastTimeStamp":5})",
         R"({"timeStamp":7,"lastTimeStamp":5})"},
        {R"({"timeStamp":5})", R"({"timeStamp":7,"lastTimeStamp":6})", merge, R"({"timeStamp":5})", ""}, // 6 never came
        {R"({"a":1})", R"({"timeStamp":7,"lastTimeStamp":6})", merge, R"({"a":1})", ""},
        {R"({"timeStamp":5})", "null", merge, "null", "null"}, // gone, whatever the stamps say
        {R"({"a":1})", R"({"a":"1"})", merge, R"({"a":"1"})", ""},
        {R"({"a":1})", R"({"a":1})", rewrite, R"({"a":1})", R"({"a":1})"},
        {"null", "0", rewrite, "null", "0"},
    };
    for (const auto& [held, sent, how, then, told] : cases) {
        // Sets the held value directly in the tree, past update, so that no stamp is checked and
        // no handler hears of it.
        UserData::allData().ensure("lab", "roles", "uR1").set("g1", parse(held));
        const DataChange change{
            .area = "lab", .rootKey = "roles", .childKey = "uR1", .subKey = "g1", .logic = 124, .value = parse(sent)};
        EXPECT_EQ(UserData::update(change, how), *told != 0) << held << sent;
        // A value that has been removed reads as undefined. It is turned into null here so that it
        // can be compared as text.
        EXPECT_EQ(write(UserData::getAreaData("lab", "roles", "uR1")["g1"].orElse(nullptr)), then) << held << sent;
        EXPECT_EQ(diary->take(), *told ? rt::textOf("lab.roles.uR1.g1 124 ", told, "\n") : "") << held << sent;
    }
    UserData::cleanUser();
    EXPECT_TRUE(UserData::getAreaData("lab", "roles").isNull());
}

TEST(UserData, AreasOpenAndCloseWithTheirPlayer)
{
    const GameFolders folders;
    rt::Driver driver;
    const auto food = [](int number) {
        return UserData::update({.area = UserData::personalKey(), .rootKey = "9", .childKey = "food", .value = number});
    };
    const auto present = [] { return write(UserData::getPersonalData("9")); };

    EXPECT_FALSE(logIn(""));
    logIn("AA1f1");
    food(1);
    // Put there so that the check after his return can find it dropped, while his food is kept.
    UserData::update({.area = UserData::pveKey(), .rootKey = "fightDataAll", .childKey = "f1", .value = parse("{}")});
    logIn("AA1f1"); // again, after a lost connection
    EXPECT_EQ(present(), R"({"food":1})");
    goToBackground(driver);
    // Set after the writing, so it exists only in memory and is lost when the other player logs
    // in. The file still says 1.
    food(2);
    logIn("AA1f2");
    EXPECT_EQ(present(), "{}");
    logIn("AA1f1"); // the server will send again what was not written
    EXPECT_EQ(present(), R"({"food":1})");
    EXPECT_EQ(write(UserData::getAreaData(UserData::pveKey(), "fightDataAll")), "{}"); // it may be over by now
    goToBackground(driver);
    logIn("AA1f2");
    // Same uid, other server: the files are there but must not be used, and the cookie takes the
    // new server.
    logIn("AA1f1", "2"); // what is known of him is of another server
    EXPECT_EQ(present(), "{}");
    EXPECT_EQ(Cookie::getCookieUidSerId("AA1f1"), "2");

    // What cannot be written now is written the next time.
    food(3);
    std::filesystem::remove_all(folders.path / "data/storage/userData");
    // A plain file where the folder should be makes the writing fail. Once it is gone, the second
    // writing has to bring food 3 to storage although nothing has changed in between.
    folders.put("data/storage/userData", "in the way");
    rt::setReportSink([](const rt::Report&) {});
    goToBackground(driver);
    std::filesystem::remove(folders.path / "data/storage/userData");
    goToBackground(driver);
    EXPECT_EQ(parse(stored("personalAA1f1"))["9"]["food"], 3);

    // Names from the server lead nowhere else, and damaged files are as good as none.
    folders.put("data/storage/userData/personalAA1f3", "no tree");
    // The first uid has a file that cannot be decoded, the other two contain slashes. Each of them
    // starts empty and can still take and keep data in memory.
    for (const char* uid : {"AA1f3", "/../../secret", "a/b"}) {
        logIn(uid);
        EXPECT_EQ(present(), "{}");
        EXPECT_TRUE(food(4));
        goToBackground(driver);
        EXPECT_EQ(present(), R"({"food":4})");
    }
    std::set<std::string> files;
    // Walks the whole storage folder, not just userData, so a file that had landed beside it would
    // appear here with a path that begins with "..".
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folders.path / "data/storage"))
        if (entry.is_regular_file())
            files.insert(std::filesystem::relative(entry, folders.path / "data/storage/userData"));
    EXPECT_EQ(files, (std::set<std::string>{"personalAA1f1", "personalAA1f3", "pvpAllUserpvpAllUser", "qmPveAA1f1",
                                            "server2"})); // a failure writes all of them again
}

TEST(UserData, ANewPlayerGetsNothingOfWhoHadHisUidInThisRun)
{
    const GameFolders folders;
    rt::Driver driver;
    logIn("AA1f1");
    ASSERT_TRUE(UserData::update({.area = UserData::pveKey(), .rootKey = "citys", .childKey = "old", .value = 1}));
    UserData::cleanUser();
    // Without this the same uid on the same server would count as the player who was there before,
    // and a login brings such a player's data back.
    UserData::forgetFormerOwnerOf("AA1f1");
    logIn("AA1f1");
    EXPECT_TRUE(UserData::getAreaData(UserData::pveKey(), "citys")["old"].isNothing());
}

TEST(UserData, OneSharedWorldAtATime)
{
    const GameFolders folders;
    rt::Driver driver;
    logIn("AA1f1");
    const auto diary = rt::make<Diary>();
    for (const auto& notice : {UserData::USER_DATA_EVT_AREA_CHANGED, UserData::USER_DATA_PVP_AREA_NAME})
        Notice::addEventListener("Test", notice, rt::handler(diary.get(), &Diary::onNotice));
    // Written to storage by the next step, so that the city can be found again after this world
    // has been closed.
    const DataChange city{.area = "pvpAllUser", .rootKey = "citys", .childKey = "cC0_0", .value = rt::record()};
    EXPECT_TRUE(UserData::update(city));
    goToBackground(driver);
    EXPECT_EQ(diary->take(), "");

    // Reading is enough to switch: it opens pvpAllUser7 and closes pvpAllUser, even though the
    // city asked for is not there.
    EXPECT_TRUE(UserData::getAreaData("pvpAllUser7", "citys", "cC0_0").isNull());
    EXPECT_EQ(diary->take(), "USER_DATA_PVP_AREA_NAME{\"oldKey\":\"pvpAllUser\",\"newKey\":\"pvpAllUser7\"}\n");
    EXPECT_FALSE(UserData::allData().has("pvpAllUser"));

    UserData::changeUserArea("pvpAllUser7"); // the map follows the player
    // The world was dropped from memory above, so the city must come from storage.
    EXPECT_TRUE(UserData::getAreaData("pvpAllUser", "citys", "cC0_0").isRecord());
    // The first notice comes from changeUserArea. Then the player's current area is the one being
    // closed, so it moves along to pvpAllUser, which gives the second, and the change of name is
    // told last. The diary reads the current area at each notice, and that must not open
    // pvpAllUser7 again.
    EXPECT_EQ(diary->take(), "USER_DATA_EVT_AREA_CHANGED\nUSER_DATA_EVT_AREA_CHANGED\n"
                             "USER_DATA_PVP_AREA_NAME{\"oldKey\":\"pvpAllUser7\",\"newKey\":\"pvpAllUser\"}\n");
    EXPECT_EQ(UserData::getCurAreaKey(), rt::Key("pvpAllUser"));

    const Value state = parse(R"({"pvpData":{"areaName":"pvpAllUser9"}})");
    // The areaName in block 4 decides which shared world a login opens. The current area starts
    // again as the player's own.
    UserData::update({.area = UserData::personalKey(), .rootKey = "4", .value = state});
    logIn("AA1f1");
    EXPECT_EQ(UserData::pvpKey(), rt::Key("pvpAllUser9"));
    EXPECT_EQ(UserData::getCurAreaKey(), UserData::pveKey());
}

TEST(UserData, ALoginLeadsThroughItsStates)
{
    const GameFolders folders;
    rt::Driver driver;
    Configures::doLoginPrepareConfig();
    // Needed for the progress lines: "resources " is the text of app_resourceRefresh in the
    // language table.
    Languages::instance().init();
    const auto diary = rt::make<Diary>();
    UserData::addStateChangeHandler(rt::handler(diary.get(), &Diary::onState));

    // Static, so that the lambda below can set it without a capture. Keeping whenDone lets the
    // test decide when the login goes on.
    static rt::Handler<void()> done;
    LoginHelp::updateResources =
        rt::handler(diary.get(), [](const rt::Handler<void()>& whenDone, const LoginHelp::Progress& progress) {
            done = whenDone;
            progress(1, 3, "textureAtlas/a");
            progress(0, 0, "b");
        });
    // The first progress leads from state 2 to 3, the second repeats 3 with a new text. 1 of 3 is
    // shown as 33%, and 0 of 0 as 100% instead of being divided.
    const std::string asFarAsResources = "1<0\n2<1resources \n3<2resources textureAtlas/a(1/3)33%\n"
                                         "3<3resources b(0/0)100%\n";
    logIn("AA1f1");
    EXPECT_EQ(diary->take(), asFarAsResources);

    // The world begins as the tables say, and what the server has sent meanwhile stays.
    const DataChange city{
        .area = UserData::pveKey(), .rootKey = "citys", .childKey = "cC4_6", .value = parse(R"({"lv":9})")};
    UserData::update(city);
    // Carries no value and so removes g1. The table does have g1 for uG1001, and filling the world
    // must not bring it back.
    UserData::update({.area = UserData::pveKey(), .rootKey = "roles", .childKey = "uRuG1001", .subKey = "g1"});
    goToBackground(driver);
    EXPECT_EQ(stored("qmPveAA1f1"), "nothing"); // half a world
    // The resources are ready: now the world is filled from the tables and states 4 and 5 follow.
    done();
    EXPECT_EQ(write(UserData::getAreaData(UserData::pveKey(), "roles")), R"({"uRuG1001":{}})"); // and what is gone
    EXPECT_EQ(diary->take(), "4<3\n5<4\n");
    // In the table this city belongs to user0; the player has taken his place.
    EXPECT_EQ(UserData::getAreaData(UserData::pveKey(), "citys", "cC4_5")["masterId"], "AA1f1");
    EXPECT_EQ(UserData::getAreaData(UserData::pveKey(), "citys", "cC4_6")["lv"], 9);
    goToBackground(driver);
    // cC4_5 from the table and cC4_6 from the server. With the world complete, it may be written.
    EXPECT_EQ(parse(stored("qmPveAA1f1"))["citys"].size(), 2);

    // Who has left is not led into the game by what comes to its end later.
    UserData::cleanUser();
    // Calls the handler of the login that is already over. Only the 0 announced by cleanUser may
    // be in the diary.
    done();
    EXPECT_EQ(diary->take(), "0<5\n");
    diary->leaveAt = UserDataState::LOGINING;
    logIn("AA1f1");
    EXPECT_EQ(diary->take(), asFarAsResources);
    done();
    // The player leaves while state 4 is being announced, so state() is still 3 when 0 is told,
    // and the announcement of 5 must not follow.
    EXPECT_EQ(diary->take(), "4<3\n0<3\n");
    EXPECT_EQ(UserData::state(), UserDataState::LOGOUT);
}
