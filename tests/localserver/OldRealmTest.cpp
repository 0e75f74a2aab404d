// A realm that was saved by another program, or while the machine's clock was ahead, or whose server was killed.
#include "localserver/PlayDays.h"
#include "localserver/World.h"
#include "tests/localserver/SmallRealm.h"
#include "tests/localserver/TestWorld.h"

using rt::Value;
using rt::json::parse;

namespace {

constexpr std::int64_t morning = 2'000'000'000;

Value tables(const char* generals)
{
    return rt::record(
        {{"cityData", parse(R"({"cC4_5": {"masterId": "user0"}, "cC4_6": {"masterId": "usr1"}, "ver": 1})")},
         {"genData", parse(generals)}});
}

// What a client hears who has nothing stored, by key.
Value toldAnew(server::Realm& realm, const std::string& area)
{
    const Value all = rt::record();
    for (const server::Push& push : realm.everythingStamped(area))
        for (int i = 0; i < push.keys.size(); ++i)
            all.set(rt::toText(push.keys[i]), push.values[i]);
    return all;
}

} // namespace

TEST(OldRealm, TellsANewDeviceWhereItDiffersFromTodaysTables)
{
    const Folders folders;
    std::string world;
    {
        SmallRealm old(
            folders, tables(R"({"g1": {"masterId": "usr1", "lv": 3}, "g2": {"masterId": "usr1", "lv": 4}, "ver": 1})"),
            morning);
        world = old.realm.addPlayer().worldKey();
        old.realm.publish();
        EXPECT_EQ(toldAnew(old.realm, world).size(), 0);
        old.realm.save();
    }
    SmallRealm now(folders, tables(R"({"g1": {"masterId": "usr1", "lv": 9}, "g2": {"masterId": "usr1", "lv": 4},
                              "g3": {"masterId": "usr1", "lv": 5}, "ver": 2})"),
                   morning);
    now.realm.bringUpToDate();
    now.realm.publish();
    const Value told = toldAnew(now.realm, world);
    EXPECT_EQ(told.size(), 2) << rt::json::write(told);
    EXPECT_EQ(told["uRusr1.g1"]["lv"], 3) << "as it was when he began";
    EXPECT_GT(rt::toInt64(told["uRusr1.g1"]["timeStamp"]), 0);
    EXPECT_TRUE(told.has("uRusr1.g3") && told["uRusr1.g3"].isNothing())
        << "who is new in the tables is not in his world";
}

TEST(OldRealm, RemembersWhomItNeverHad)
{
    const Folders folders;
    const auto begun = tables(R"({"g1": {"masterId": "usr1"}, "ver": 1})"),
               grown = tables(R"({"g1": {"masterId": "usr1"}, "g2": {"masterId": "usr1"}, "ver": 2})");
    std::string world;
    for (const Value& content : {begun, grown, grown}) {
        SmallRealm start(folders, content, morning);
        if (world.empty()) world = start.realm.addPlayer().worldKey();
        start.realm.bringUpToDate();
        start.realm.publish();
        start.realm.save();
        EXPECT_EQ(toldAnew(start.realm, world).has("uRusr1.g2"), rt::deepEquals(content, grown));
    }
}

// Every realm's once had this name, and who played in two of them saw the cities of one in the other.
TEST(OldRealm, TellsAllOfItsSharedWorldUnderANameOfItsOwn)
{
    const Folders folders;
    const Value content = tables(R"({"ver": 1})");
    std::string uid;
    {
        SmallRealm old(folders, content, morning);
        const server::Player player = old.realm.addPlayer();
        uid = player.uid();
        player.block(4).ensure("pvpData").set("areaName", "pvpAllUser1");
        old.realm.area("pvpAllUser1").set("citys", parse(R"({"cC0_0": {"masterId": "usr1"}})"));
        old.realm.area("pvpAllUser1").set("fightDataAll", parse(R"({"left": {}, "boss": {"fightType": "Story"}})"));
        old.realm.publish();
        old.realm.save();
    }
    for (int start = 0; start < 2; ++start) {
        SmallRealm now(folders, content, morning);
        now.realm.bringUpToDate();
        now.realm.publish();
        now.realm.save();
        const std::string area = now.realm.player(uid).pvpKey();
        EXPECT_EQ(area, "pvpAllUser_1");
        EXPECT_EQ(toldAnew(now.realm, area)["cC0_0"]["masterId"], "usr1");
        const Value fights = now.realm.peek(area)["fightDataAll"];
        EXPECT_TRUE(fights["left"].has("inputDeadline")) << "it ends";
        EXPECT_FALSE(fights["boss"].has("inputDeadline")) << "it waits for its player";
        EXPECT_FALSE(now.realm.peek("pvpAllUser1").size());
    }
}

// Else his guild would wait for a master for ever who never comes back.
TEST(OldRealm, KnowsThatNobodyIsThereAfterAKill)
{
    const Folders folders;
    const Value content = tables(R"({"ver": 1})");
    {
        SmallRealm killed(folders, content, morning);
        for (const int played : {0, 600}) {
            const auto play = server::playOf(killed.realm.addPlayer());
            play.setLastLogin(morning);
            if (played) play.setLastLogout(morning); // on the device that he had before
            play.set("lastPlayTimeStamp", morning + played);
        }
        server::playOf(killed.realm.addPlayer()).setLastLogout(morning - 5);
        killed.realm.publish();
        killed.realm.save();
    }
    SmallRealm now(folders, content, morning + 9000);
    now.realm.bringUpToDate();
    std::vector<std::int64_t> left;
    for (const server::Player& player : now.realm.players())
        left.push_back(server::playOf(player).lastLogout() - morning);
    EXPECT_EQ(left, std::vector<std::int64_t>({1, 600, -5})) << "later than they came";
}

TEST(OldRealm, GoesOnWhenTheClockHasBeenSetBack)
{
    const Folders folders;
    test::writeContent(folders.path / "app");
    constexpr int hour = 3600, day = 24 * hour;
    constexpr struct
    {
        int machine, realm; // how far each is ahead of today
        const char* why;
    } starts[] = {{30 * day, 30 * day, "the clock was wrong"},
                  {hour, 35 * day + hour, "the same hour of a later week"},
                  {0, 35 * day + hour, "an hour does not cost a week"},
                  {day, 36 * day, "days pass as they do outside"},
                  {40 * day, 40 * day, "the machine has caught up"}};
    for (const auto& [machine, realm, why] : starts) {
        const std::vector<const server::Feature*> features;
        server::World world(features, false, machine);
        EXPECT_NEAR(double(world.clock.seconds() - std::time(nullptr)), realm, 60) << why;
        server::Realm& played = *world.realms.front();
        world.act(played, "play",
                  [&] { server::countDayOfPlay(played.players().empty() ? played.addPlayer() : played.players()[0]); });
        world.save();
    }
}

// A machine whose battery is empty begins in 1970 or 2000, until somebody sets its clock.
TEST(OldRealm, GoesOnWhenTheClockHasBeenPutRight)
{
    for (const int year : {1970, 2000}) {
        const Folders folders;
        rt::File::setRoots(std::filesystem::canonical("/proc/self/exe").parent_path() / "../release/data",
                           folders.path);
        const std::int64_t now = std::time(nullptr), begun = rt::UtcDate::of(year, 0, 2).ms / 1000;
        server::World world(server::allFeatures(), false, begun - now);
        server::Realm& realm = *world.realms.front();
        world.accounts.add("liubei", "hash", "", "");
        const std::string uid = world.addPlayer(realm, "liubei", realm.id());
        std::set<std::string> rewarded;
        for (const std::int64_t time : {begun, begun + 7 * game::rules::Calendar::day, now}) {
            world.clock.advance(time - world.clock.seconds());
            for (const server::Feature* feature : server::allFeatures())
                if (server::Player he = realm.player(uid); feature->second)
                    EXPECT_TRUE(world.act(realm, feature->name, [&] { feature->second(he); })) << feature->name;
            rewarded.emplace(realm.peek("hiddenall")["rewardedPeriod"].text());
        }
        EXPECT_EQ(rewarded.size(), 3) << year;
    }
}
