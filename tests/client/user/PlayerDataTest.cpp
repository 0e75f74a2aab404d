// The player's data over the real socket: a login fills them, a change on the server reaches one store's subscriber,
// and the next run asks only for what is newer.
#include "basic/ApplicationConfigure.h"
#include "basic/net/NetworkBasic.h"
#include "basic/net/command/DataRequests.h"
#include "basic/play/PlayScript.h"
#include "basic/play/PlayVerbs.h"
#include "basic/usrdtsystem/GSrvAny.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "stream/StreamManager.h"
#include "stream/message/ClientDescription.h"
#include "stream/message/SessionMessages.h"
#include "tests/client/user/GameFolders.h"
#include "tests/localserver/TestWorld.h"
#include "utils/ApplicationState.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/Configures.h"
#include "utils/net/Net.h"
#include "utils/user/UserAreaData.h"
#include "utils/user/UserData.h"

#include <sys/wait.h>

using namespace game;
using rt::Value;

namespace {

class Money final : public UDtBase // a store as the game has fifty
{
public:
    static Money& instance() { return rt::singleton<Money>(); }

protected:
    void initEvtFun() override { initUDtChangedEvt(); }
    // Screen::onFood reads food from the value without looking first, so a change that lacks it
    // must not get through.
    bool doUsrChangeIfRelated(const DataChange& change) override
    {
        return change.area == UserData::personalKey() && change.value.has("food");
    }
};

struct Screen : rt::Counted
{
    void onFood(const DataChange& change) { heard.push_back(rt::json::write(change.value["food"])); }
    void onPush(rt::Event& event)
    {
        // The key is written as it came, so blocks ends up as a list of indexes such as ["9","4"].
        // A second push would be joined to it and show up in the comparison.
        if (event.data["dataType"] == Value(1000)) blocks += rt::json::write(event.data["key"]);
    }
    void onCount(const rt::Key& mission)
    {
        // The handler is given only the mission, so the count is fetched with a second call that
        // passes no handler.
        counted = rt::textOf(mission.text(), " ", GSrvAny::instance().getMissCmpTimes(mission));
    }
    std::vector<std::string> heard;
    std::string counted;
    std::string blocks; // that came whole
};

// One run of the program, from its start to a player in the game.
struct Program
{
    // Takes a client from the list of services to a player in the game. The order matters:
    // addresses and tables come before the socket, the version before the account, the account
    // before the player, and the stores start only when the user data have reached LOGINED.
    explicit Program(const test::TestWorld& world)
    {
        ApplicationConfigure::readServices(world.state() + "/services.json");
        // The domain is the folder of the server list with /s1/ after it: a list at base/list
        // gives base/s1/.
        const std::string& list = ApplicationConfigure::GET_SERVER_URLS.front();
        Net::init();
        Net::setDomains({list.substr(0, list.rfind('/')) + "/s1/"});
        ShortConnection::setPhp("cb.php");
        Configures::doLoginPrepareConfig();
        NetworkBasic::init();

        // Subscribed before the socket opens, so that no pushed block can go by unheard.
        stream.addEventListener("gcArea", rt::handler(screen.get(), &Screen::onPush));
        stream.Connect("127.0.0.1", world.portOf(1));
        waitFor("ready");
        ask(CGVersion, rt::record({{"client", describeClient(false)}}), "gcVersion");
        const Value account = rt::record({{"account", "cao"}, {"password", "secret"}, {"loginType", 8}});
        ask(CGRegister, account, "gcRegsiter");
        // The keys of uidInfo are the uids. With more than one the last would be kept, with none
        // the uid stays empty and setUser below is called with that.
        std::string uid;
        for (const auto& [key, role] : ask(CGLoginAccount, account, "gcLoginAccount")["uidInfo"].entries())
            uid = key.text();
        ask(CGLoginPlayer, rt::record({{"uid", uid}}), "gcLoginPlayer");
        EXPECT_TRUE(UserData::setUser("1", uid, "cao", "secret"));
        EXPECT_TRUE(driver.stepUntil([] { return UserData::state() == UserDataState::LOGINED; }, 2000));
        UsrDtSystem::instance().init();
        Money::instance().init();
        food = Money::instance().rgstUDtChangeEvt(rt::handler(screen.get(), &Screen::onFood));
    }

    // Steps the driver until the event has been heard and returns its data. When it does not come,
    // the failure is recorded with the event's name and an undefined value is returned, so the
    // caller runs on.
    Value waitFor(const char* event)
    {
        struct Ear : rt::Counted
        {
            // An event may carry no data. It is noted as true then, because undefined means that
            // nothing has come yet.
            void hear(rt::Event& event) { data = event.data.orElse(true); }
            Value data;
        };
        const auto ear = rt::make<Ear>();
        stream.addEventListener(event, rt::handler(ear.get(), &Ear::hear));
        EXPECT_TRUE(driver.stepUntil([&] { return !ear->data.isUndefined(); }, 2000)) << event;
        return ear->data;
    }
    Value ask(const MessageType& question, const Value& fields, const char* answer)
    {
        stream.SendMessage(Message(question, fields));
        return waitFor(answer);
    }
    // Runs the line as a whole script of its own, overwriting the one before. The tests call
    // enterPlayVerbs first, and any result but 0 fails with the line as its message.
    void playLine(const std::string& line)
    {
        const rt::File script = rt::File::documents().inside("script");
        script.write(rt::bytesOf(line));
        EXPECT_EQ(PlayScript(driver).play(script.path()), 0) << line;
    }

    // Members are made in this order and destroyed in reverse, so the driver is there before the
    // screen and is still there when the screen's reference is dropped.
    rt::Driver driver;
    StreamManager& stream = StreamManager::instance();
    rt::Ref<Screen> screen = rt::make<Screen>();
    std::uint32_t food;
};

// The client's commands of that number, with what they asked.
std::vector<std::string> asked(const test::TestWorld& world, int number)
{
    // Kept in the order of the log: at(0) is the first such command and back() the latest.
    std::vector<std::string> all;
    for (const Value& command : world.log("command").items())
        if (command["number"] == Value(number)) all.push_back(rt::json::write(command["ask"]));
    return all;
}

// Runs in the child process. It leaves 20006 food on the server but an older state in storage,
// which is what the second run needs to find.
void firstRun(const test::TestWorld& world)
{
    Program run(world);
    run.playLine("expect personal@.9.food 20000");
    run.playLine("expect qmPve@.citys.cC4_6.masterId uG1001"); // from the tables
    // Nothing is held yet, so each of the five stamps is 0 and the five blocks come whole.
    EXPECT_EQ(asked(world, 1000).at(0), R"({"indexArr":["11","9","7","4","3"],"timeStampArr":[0,0,0,0,0]})");
    EXPECT_EQ(run.screen->blocks, R"(["11","9","7","4","3"])");

    run.screen->heard.clear(); // the stores may have started before the blocks came, or after
    const std::string uid = UserData::uid();
    // Lets the server hand out food on top of what the player has: 20000 and 5 make 20005.
    const auto give = [&](int num) {
        const Value food = rt::record({{"type", 9}, {"id", "food"}, {"num", num}});
        world.control(rt::record({{"give", rt::record({{"uid", uid}, {"rewards", food}})}}));
    };
    give(5);
    run.playLine("expect personal@.9.food 20005");

    // A change that is older than what is held is refused, and the block asked for once more.
    const Value old = rt::record({{"food", 1}, {"timeStamp", 1}});
    const Value push = rt::record({{"uid", uid}, {"number", 10009}, {"values", rt::record({{"9", old}})}});
    world.control(rt::record({{"push", push}}));
    // The second request is the sign that the push has been dealt with. Without this wait the
    // unchanged 20005 below could merely mean that the push was still on its way.
    EXPECT_TRUE(run.driver.stepUntil([&] { return asked(world, 1000).size() == 2; }, 2000));
    run.playLine("expect personal@.9.food 20005");
    EXPECT_EQ(run.screen->heard, std::vector<std::string>{"20005"}); // once, and nothing of the old one

    // This writes the data to storage while food is 20005. The gift that follows is newer than the
    // files, so block 9 has to be sent again in the next run.
    ApplicationState::setState(ApplicationState::DEACTIVATE);
    run.driver.step();
    give(1); // while nobody is there to hear it
    run.playLine("expect personal@.9.food 20006");
}

} // namespace

TEST(PlayerData, SurvivesTheEndOfTheProgram)
{
    const test::TestWorld world; // before any thread
    const GameFolders folders;
    enterPlayVerbs();

    // The first run gets a process of its own, since the singletons would otherwise carry its data
    // in memory into the second. A fork copies just the calling thread, so each process has to
    // build its Program after it.
    const int first = ::fork();
    if (!first) {
        firstRun(world);
        // Neither _exit nor SIGKILL flushes the streams, so messages about failures would be lost
        // here.
        std::cout.flush();
        if (testing::Test::HasFailure()) ::_exit(1);
        ::raise(SIGKILL); // without a chance to save anything
    }
    int result = 0;
    ::waitpid(first, &result, 0);
    // The parent's test framework knows nothing of failures in the child. A child with a failed
    // check leaves by _exit(1), so death by SIGKILL tells that it got to its end without one.
    ASSERT_TRUE(WIFSIGNALED(result) && WTERMSIG(result) == SIGKILL);

    Program run(world);
    run.playLine("expect personal@.9.food 20006");
    run.playLine("expect qmPve@.citys.cC4_6.masterId uG1001");
    EXPECT_EQ(run.screen->blocks, R"(["9","4"])"); // the login is noted in the fourth
    // A stamp of 0 would mean that a block was not found in storage and is asked for as if never
    // seen.
    const Value stamps = rt::json::parse(asked(world, 1000).back())["timeStampArr"];
    EXPECT_EQ(stamps.size(), 5);
    EXPECT_EQ(stamps.indexOf(0), -1);
}

TEST(PlayerData, ANewcomersBlocksAreAskedForUntilTheyCome)
{
    const test::TestWorld world;
    const GameFolders folders;
    enterPlayVerbs();
    // Set before the program starts, so that the login's own request for blocks meets the silence.
    world.control(rt::record({{"fault", rt::record({{"where", 1000}, {"kind", "silence"}})}}));
    Program run(world);
    run.playLine("expect personal@.9.food 20000");
    run.driver.step(15 * 60);
    // One request met with silence and one that was answered. The steps before this give a
    // needless third one the time to show up.
    EXPECT_EQ(asked(world, 1000).size(), 2u);
}

TEST(PlayerData, RequestsTellWhatIsHeld)
{
    const test::TestWorld world;
    const GameFolders folders;
    enterPlayVerbs();
    Program run(world);
    run.playLine("expect personal@.9.food 20000");
    run.driver.step(2); // the stores ask for the time at their start, if they have not heard it
    // Whether the stores have asked for the time already depends on what they heard before, so the
    // later checks count from here instead of from 0.
    const auto timesBefore = asked(world, 91).size();
    const std::string uid = UserData::uid(), pve = UserData::pveKey().text();
    // This call sends nothing. Only the second one, after an areaName has been put into block 4,
    // leaves its entries under commands 1 and 4.
    UserAreaData::loginIn(); // he is in no shared world
    UserData::update({.area = UserData::personalKey(),
                      .rootKey = "4",
                      .value = rt::json::parse(R"({"pvpData":{"areaName":"pvpAllUser"}})")});
    UserAreaData::loginIn();
    UserAreaData::updateOneCity(pve, "cC4_5");
    UserAreaData::updateAreaGen(pve, "uG1001");
    DoGetAreaIDDts::getAreaPubDts(pve);
    DoGetAreaIDDts::getAreaPubDts(pve, "unknown");
    GetUsrData::dispatchCommand(9);
    GetUsrInfo::dispatchGetUsrInfo({uid, "AA1f2"});
    GSrvAny::instance().getMissCmpTimes("m1001", rt::handler(run.screen.get(), &Screen::onCount));
    NetworkBasic::putCommand("", 91);
    RefreshLocalTime::dispatchRfLocalTimeCmd();
    ASSERT_TRUE(run.driver.stepUntil([&] { return asked(world, 91).size() > timesBefore; }, 2000));

    using Asks = std::vector<std::string>;
    // The first entry comes from loginIn, the second from updateOneCity; likewise for command 4
    // below with updateAreaGen.
    EXPECT_EQ(asked(world, 1), (Asks{"{}", R"({"uid":"anyone","cC4_5":0})"}));
    EXPECT_EQ(asked(world, 4), (Asks{"{\"" + uid + "\":{}}", R"({"uG1001":{"g1":{"timeStamp":0}}})"}));
    // Without a name the known key is asked for with stamp 0. An unknown name gives two empty
    // lists, and the command is sent all the same.
    EXPECT_EQ(asked(world, 218), (Asks{R"({"dtKeys":["missionsDtIndex"],"timeStamps":[0],"areaKey":")" + pve + "\"}",
                                       R"({"dtKeys":[],"timeStamps":[],"areaKey":")" + pve + "\"}"}));
    EXPECT_EQ(asked(world, 85), Asks{R"({"uidArr":[")" + uid + R"(","AA1f2"],"type":0})"});
    EXPECT_TRUE(run.driver.stepUntil([&] { return run.screen->counted == "m1001 0"; }, 2000));
    // at(0) was the login's request, so this one comes from dispatchCommand(9). It carries the
    // stamp that is held, not 0, and so asks only for something newer.
    const Value block = rt::json::parse(asked(world, 1000).at(1));
    EXPECT_EQ(rt::json::write(block["indexArr"]), R"(["9"])");
    EXPECT_EQ(block["timeStampArr"][0], mainBlock()["timeStamp"]);
    // putCommand and dispatchRfLocalTimeCmd made one command between them, not two.
    EXPECT_EQ(asked(world, 91).size(), timesBefore + 1);
}

TEST(PlayerData, TheTimeIsAskedForAfterSilence)
{
    const test::TestWorld world;
    const GameFolders folders;
    enterPlayVerbs();
    Program run(world);
    run.playLine("expect personal@.9.food 20000");
    // Commands arrive in their order: when this one is known, all before it are.
    const auto askedTimes = [&] {
        const auto marks = asked(world, 212).size();
        // Sends a command of another number as the mark. Once it is in the log, the count of 91
        // can no longer grow from what was sent earlier.
        DoSrvAnyAction::getMissCmpTimes("m1001");
        EXPECT_TRUE(run.driver.stepUntil([&] { return asked(world, 212).size() > marks; }, 2000));
        return asked(world, 91).size();
    };
    run.driver.step(15 * 60);
    const auto before = askedTimes();
    EXPECT_LE(before, 1u); // at the start, if no push had come by then
    // Long enough for exactly one more request, whereas the shorter wait above brought none beyond
    // that of the start.
    run.driver.step(15 * 370);
    EXPECT_EQ(askedTimes(), before + 1);
    // Coming back to the foreground asks at once, without the long silence.
    ApplicationState::setState(ApplicationState::DEACTIVATE);
    ApplicationState::setState(ApplicationState::ACTIVATE);
    EXPECT_EQ(askedTimes(), before + 2);
    // After the end of the stores an even longer wait than the one above must bring no request.
    UsrDtSystem::instance().dispose();
    run.driver.step(15 * 400);
    EXPECT_EQ(askedTimes(), before + 2);
}
