// The player's counters: what a server midnight does to them, how missions count, and what only the server knows.
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/GSrvAny.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UAnyPrd.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "stream/StreamManager.h"
#include "tests/client/user/GameFolders.h"
#include "utils/SystemTime.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;
using rt::json::parse;
using rt::json::write;

namespace {

struct Player
{
    Player()
    {
        folders.ship("allcfginfo", R"({"ver":1,"IMSCfg":{"cfgType":0},"analyticsType":{"cfgType":0},
            "cityData":{"cfgType":0},"genData":{"cfgType":0},"language":{"cfgType":0}})");
        folders.ship("analyticsType", R"({"ver":1,"both":{"type":2}})");
        folders.ship("IMSCfg", R"({"ver":1,
            "hour":{"key":"fight","keyType":"normal","valUpdateType":"none","doneClear":1,"createTermArr":
                [{"caseBasic":"nowTime","caseAdd":3600,"symbol":"<","updateCycle":"day"}]},
            "daily":{"key":"fight","keyType":"day","valUpdateType":"day","initValue":"syncDefault"},
            "weekly":{"key":"fight","keyType":"normal","valUpdateType":"week","initValue":7},
            "three":{"key":"fight","valUpdateType":"none","createTermArr":
                [{"caseBasic":"none","caseAdd":3,"symbol":"<","updateCycle":"none"}]}})");
        Configures::doLoginPrepareConfig();
        setNow("2019-07-21 23:59:50"); // a Sunday
        login("AA1f10000001");
    }
    static void login(const std::string& uid)
    {
        UserData::setUser("1", uid, "", "");
        UsrDtSystem::instance().init();
    }
    static void setNow(std::string_view text)
    {
        SystemTime::setTimestamp(double(GTimer::instance().getTimeStampFromLocalDtStr(text)) * 1000);
    }
    static Value block() { return UsrDtSystem::instance().getIndexDt(9); }

    const GameFolders folders;
    rt::Driver driver;
    UAny& counters = UAny::instance();
};

} // namespace

TEST(Counters, DailyOnesBeginAnewAtTheServersMidnight)
{
    Player player;
    player.block().set("changed", rt::record());
    UAny& counters = player.counters;
    counters.setDayAny("refresh", 4);
    counters.doAny("refresh", 1, UAny::ANY_TYPE_DAY);
    counters.doAny("both", 2);
    counters.doPropCostAny("prop1000", 30);
    counters.doPropCostAny("prop1", 30);
    const std::string before = R"({"dayLastTime":1563724790,"day":{"refresh":5,"both":2},"both":2,"prop1000Cost":30})";
    EXPECT_EQ(write(player.block()["any"]), before);
    EXPECT_EQ(write(player.block()["changed"]["any"]), before);

    player.driver.step(15 * 9);
    EXPECT_EQ(counters.getDayAny("refresh"), 5);
    player.driver.step(15 * 2);
    EXPECT_EQ(write(player.block()["any"]), before); // nobody has touched them
    EXPECT_EQ(counters.getDayAny("refresh"), 0);
    const std::string after = R"({"dayLastTime":1563724801,"day":{"refresh":0,"both":0},"both":2,"prop1000Cost":30})";
    EXPECT_EQ(write(player.block()["any"]), after);
    EXPECT_EQ(write(player.block()["changed"]["any"]), after);
    EXPECT_EQ(player.block()["timeStamp"].number(), GTimer::instance().getMilliSecondTimeStamp());
}

TEST(Counters, MissionsCountWhileTheirTermsHold)
{
    Player player;
    UAny& counters = player.counters;
    for (const char* id : {"hour", "daily", "weekly", "three", "none"})
        counters.createUsrMissAnytics(id);
    EXPECT_FALSE(player.block()["ims"].has("none"));
    for (const char* id : {"daily", "weekly"})
        player.block()["ims"][id].set("createTime", now());
    const auto counts = [&] {
        std::string all;
        for (const char* id : {"hour", "daily", "weekly", "three", "none"})
            all += rt::textOf(counters.getMissAny(id), " ");
        return all;
    };
    counters.doAny("fight", 2);
    counters.doAny("another");
    EXPECT_EQ(counts(), "2 2 2 2 0 ");
    counters.doAny("fight", 2, UAny::ANY_TYPE_NORMAL_AND_DAY);
    EXPECT_EQ(counts(), "4 4 4 4 0 ");

    player.setNow("2019-07-22 08:00:00"); // another day and week
    const std::string stored = write(player.block()["ims"]["weekly"]);
    EXPECT_EQ(counts(), "4 0 7 4 0 "); // the daily one is what its counter is now
    EXPECT_EQ(write(player.block()["ims"]["weekly"]), stored);
    for (const char* id : {"hour", "daily", "weekly"})
        counters.createUsrMissAnytics(id);
    counters.doAny("fight");
    EXPECT_EQ(counts(), "5 1 8 4 0 "); // three is enough
    player.setNow("2019-07-22 09:00:00");
    counters.doAny("fight");
    EXPECT_EQ(counts(), "5 2 9 4 0 "); // the hour is over, until tomorrow
    player.setNow("2019-07-23 23:00:00");
    counters.doAny("fight");
    EXPECT_TRUE(counts().starts_with("6 "));

    counters.tryClearUsrMissAnytics("hour");
    counters.tryClearUsrMissAnytics("daily");
    EXPECT_FALSE(player.block()["ims"].has("hour"));
    EXPECT_TRUE(player.block()["ims"].has("daily"));
}

TEST(Counters, OfThePresentAndTheLastPeriod)
{
    Player player;
    player.setNow("2019-08-01 12:00:00"); // a Thursday
    const struct
    {
        const char *period, *stamp;
        double present, last;
    } rows[] = {
        {"day", "2019-08-01", 5, 3},   {"day", "2019-07-31 23:59:59", 0, 5}, {"day", "2019-07-30", 0, 0},
        {"week", "2019-07-29", 5, 3},  {"week", "2019-07-28", 0, 5},         {"week", "2019-07-21", 0, 0},
        {"month", "2019-08-31", 5, 3}, {"month", "2019-07-01", 0, 5},        {"month", "2018-08-01", 0, 0},
        {"year", "2019-08-01", 0, 0},
    };
    for (const auto& [period, stamp, present, last] : rows) {
        const std::string name = period;
        player.block().set("anyPrd",
                           rt::record({{name + "TimeStamp_0", GTimer::instance().getTimeStampFromLocalDtStr(stamp)},
                                       {name + "_0", rt::record({{"spent", 5}})},
                                       {name + "_1", rt::record({{"spent", 3}})}}));
        EXPECT_EQ(UAnyPrd::instance().getAny(period, "spent"), present) << period << stamp;
        EXPECT_EQ(UAnyPrd::instance().getAny(period, "spent", 1), last) << period << stamp;
        EXPECT_EQ(UAnyPrd::instance().getAny(period, "other"), 0);
    }
    player.block().erase("anyPrd");
    EXPECT_EQ(UAnyPrd::instance().getAny("day", "spent"), 0);
}

TEST(Counters, TheServersOwnAreHeldForOnePlayer)
{
    Player player;
    NetworkBasic::init();
    static std::string heard;
    struct Screen : rt::Counted
    {
        explicit Screen(std::string name) : name(std::move(name)) {}
        void ask()
        {
            GSrvAny::instance().getMissCmpTimes(
                "m1", rt::handler(this, [this](const rt::Key& mission) { heard += name + mission.text() + " "; }));
        }
        std::string name;
    };
    const auto first = rt::make<Screen>("first "), second = rt::make<Screen>("second ");
    first->ask();
    second->ask();
    const auto answer = [](const char* value) {
        StreamManager::instance().dispatchEvent("gcArea", rt::record({{"dataType", 212},
                                                                      {"timeStamp", 1'563'724'790},
                                                                      {"area", "any"},
                                                                      {"key", rt::array({"0"})},
                                                                      {"value", rt::array({parse(value)})}}));
    };
    answer(R"({"type":0,"anyType":1,"missId":"m1","num":9})"); // of something else
    EXPECT_EQ(heard, "");
    answer(R"({"type":0,"anyType":0,"missId":"m1","num":0})");
    EXPECT_EQ(heard, "second m1 first m1 ");
    first->ask(); // 0 is an answer too
    answer(R"({"type":0,"anyType":0,"missId":"m1","num":3})");
    EXPECT_EQ(heard, "second m1 first m1 ");
    EXPECT_EQ(GSrvAny::instance().getMissCmpTimes("m1"), 3);

    UsrDtSystem::instance().dispose();
    UserData::cleanUser();
    player.login("AA1f10000002");
    EXPECT_EQ(GSrvAny::instance().getMissCmpTimes("m1"), 0);
}

TEST(Counters, SubscribersHearOfTheServersDailyOnes)
{
    Player player;
    struct Screen : rt::Counted
    {
        void hear() { ++times; }
        int times = 0;
    };
    const auto screen = rt::make<Screen>();
    player.counters.rgstUDtChangeEvt(rt::handler(screen.get(), &Screen::hear));
    for (const auto& [root, value, times] : {std::tuple("9", R"({"any":{"day":{"x":1}}})", 1),
                                             {"9", R"({"any":{"dayLastTime":5}})", 2},
                                             {"9", R"({"any":{"x":1}})", 2},
                                             {"7", R"({"any":{"day":{"x":1}}})", 2}})
    {
        UserData::update({.area = UserData::personalKey(), .rootKey = root, .value = parse(value)});
        EXPECT_EQ(screen->times, times) << value;
    }
}
