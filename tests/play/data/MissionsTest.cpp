// The game's own missions, played by commands over the real socket.
#include "basic/GameShell.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/shells/MissionShell.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/BINOBJ/BINstoryListMerge.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/story/Story.h"
#include "tests/play/data/InGame.h"

#include <set>

using namespace game;
using rt::Key;
using rt::Value;

namespace {

// Walks through mission stories, sends the resulting commands to the local server and compares
// what the stores, the purse and the refusal log show afterwards. Helpers such as play and conquer
// end with settle, so that a check reads stores which have caught up with the server. A mission
// the client wants to run is only noted; client->take() hands over the notes and empties them, so
// an expected text covers just what came since the last take. An error logged by the server fails
// the test in the base destructor.
struct Missions : InGame
{
    Missions()
    {
        // These handlers take the place of the screens: he seems to be on the world map with a
        // window showing, and a mission that would open its story leaves its id in the notes.
        // Nothing plays it by itself; the test has to call play.
        GameShell::curSectionName = rt::handler(client.get(), [] { return Key("worldMap"); });
        MissionShell::createWindowShowed = rt::handler(client.get(), [] { return true; });
        MissionShell::runUsrMission = rt::handler(client.get(), [this](const Key& id) { client->note(id.text()); });
    }

    // As the story player would, with the same answer to every question.
    void play(const Key& id, int answer = 0)
    {
        const auto mission = Mission::borrow("Test");
        mission->resetMission(id);
        const auto story = Story::borrow("Test");
        story->resetStory(mission->storyId());
        const Value choices = rt::array();
        int next = 0;
        // Indexes from 0 up name parts of the story, negative ones are endings. A branch follows
        // its first term, a part with a second way out is a question whose answer is recorded, and
        // the rest take their default way. With answer 1, each question met goes down its second
        // way and is sent as optIndex 1.
        while (next >= 0) {
            const auto part = story->getPart(next);
            if (part->type() == StPart::BRANCH) {
                next = mission->isTermMatched(part->termList()[0].text()) ? part->getWinGotoIndex()
                                                                          : part->getLostGotoIndex();
            } else if (part->isGotoIndexExist(1)) {
                choices.push(rt::record({{"sId", part->partId()}, {"optIndex", answer}}));
                next = rt::toInt(part->getGotoIndexs(answer)[0]);
            } else {
                next = rt::toInt(part->getDefaultGotoIndexs()[0]);
            }
        }
        // The server hears of the story only here, with all answers at once. It is asked even if
        // the mission is not running, which the tests use to provoke refusals.
        if (next == StPart::END_COMPLETE) DoMissionAction::dispatchMissCompleteCmd(id, choices);
        if (next == StPart::END_ABANDON) DoMissionAction::dispatchMissAbortCmd(id, choices);
        settle();
    }
    void conquer(int count)
    {
        control(rt::textOf(R"({"conquer":{"uid":"@","num":)", count, "}}"));
        missions.doPveCityMissListRefreshCmd(true); // as after a fight that was won
        settle();
    }
    void winFirstFight()
    {
        control(R"({"finish": {"uid": "@", "missIds": ["m1006"]}})");
        settle();
    }
    void claimPrize(int chapter)
    {
        DoChapterMiss::getPrize(chapter);
        settle();
    }
    void settle()
    {
        // The order counts: sync brings the server's replies first, so the driver's step works on
        // stores that already hold them.
        sync();
        client->driver.step();
    }
    void moveClockTo(std::int64_t secondOfDay)
    {
        // The clock only goes forward, by less than a day. From 13:00 to 12:01 the sum is 43260 -
        // 46800 + 86400 = 82860 seconds; from 10:00 it is 93660, which the remainder brings down
        // to 7260.
        const auto passed = GTimer::instance().calendar().secondOfDay(now());
        moveClock(rt::textOf((secondOfDay - passed + 86400) % 86400));
    }

    static int money() { return UMoneyFoodEtc::instance().getGameMoney(); }
    static int gold() { return UMoneyFoodEtc::instance().getUserMoney(); }
    static bool isListedIn(const Key& area, const char* city, const char* id)
    {
        const auto listed = UCityList::instance().getCity(area, city)->cityMissList().getMissList();
        return std::ranges::any_of(listed, [&](const auto& mission) { return mission->id() == Key(id); });
    }
    Value refusals() const { return log("refusal").slice(refusedAtFirst); }
    std::string lastRefusal() const { return refusals().slice(-1)[0]["why"].text(); }

    // Base classes are built first, so InGame has already logged in when this is counted. Refusals
    // before this mark are cut off by refusals().
    const int refusedAtFirst = log("refusal").size(); // of the login, which is not the matter here

    UMission& missions = UMission::instance();
    UChapter& chapters = UChapter::instance();
};

} // namespace

// A slip in a term or a story shows nowhere else: the mission would just never start, or never end.
TEST_F(Missions, EveryTermCanBeJudgedAndEveryStoryLeadsSomewhere)
{
    const Value all = ConMissionBase::instance().getTotalMissionCfg();
    std::set<std::string> modes;
    for (const auto& [id, config] : all.entries()) {
        SCOPED_TRACE(id.text());
        for (const Value term : config["ruleObj"].items()) {
            modes.insert(term["handleMode"].text());
            // Whether the term holds for a new player does not matter here, only that judging it
            // does not end in FAILED.
            EXPECT_NE(MissCondition::instance().getTermResult(UserData::pveKey(), term, id), rules::FAILED);
            // Only terms that start with "fun" name a function. The name must be one the rules
            // know, and missionComplete must point to a mission that is in the configuration.
            if (!(term["handleData"][0] == "fun")) continue;
            const std::string function = term["handleData"][1].text();
            EXPECT_TRUE(std::ranges::count(rules::functionNames(), function)) << function;
            if (function == "missionComplete") EXPECT_TRUE(all[term["mainPar"]].isRecord());
        }
        if (!(config["actionType"] == int(ConMissionBase::ACTION_TYPE_STORY))) continue;
        const Value story = BINstoryListMerge::getStoryListObj(config["actionData"].text());
        EXPECT_TRUE(story["s0"].isRecord());
        for (const Value part : story.items())
            for (const auto& [field, value] : part.entries()) {
                // A way on is either a number or a list, of which the first entry counts. A
                // negative one must not lie below END_ABANDON; any other needs its part, so 4 asks
                // for "s4".
                const int next = rt::toInt(value.isArray() ? value[0] : value);
                // The first letter is left out so that names with "goto" and with "Goto" are both
                // found.
                if (field.text().find("otoIndex") == std::string::npos) continue;
                EXPECT_TRUE(next < 0 ? next >= StPart::END_ABANDON : story.has(rt::textOf("s", next))) << next;
            }
    }
    // Counts the different modes in the content. Content that brings a new mode or drops the last
    // use of one needs this number changed too.
    EXPECT_EQ(modes.size(), 13u);
}

TEST_F(Missions, AChapterIsPlayedAndPaidOnce)
{
    Notice::dispatchEvent("SECTIONS_CHANGED");
    settle();
    EXPECT_EQ(client->take(), "xsyd0; ");
    const int atFirst = money();
    play("xsyd0");
    EXPECT_TRUE(isListedIn(UserData::pveKey(), "cC4_5", "m1001"));
    play("m1001", 1);
    EXPECT_EQ(money(), atFirst + 2000);

    // A second time brings nothing, but the story window hears that it was looked at.
    const Value checked = missions.getMissKeyVal("m1001", "checkTime");
    // play does not look whether the mission still runs, so the command goes out again and the
    // server has to turn it down.
    play("m1001");
    EXPECT_EQ(lastRefusal(), "m1001 is not running");
    EXPECT_EQ(money(), atFirst + 2000);
    EXPECT_NE(missions.getMissKeyVal("m1001", "checkTime"), checked);

    EXPECT_FALSE(isListedIn(UserData::pveKey(), "cC4_5", "m1001"));
    winFirstFight();
    EXPECT_EQ(client->take(), "m1007; ");
    play("m1007");
    DoMissionAction::dispatchMissCompleteCmd("m1002");
    DoMissionAction::dispatchMissAbortCmd("m1002");
    claimPrize(0);
    // The four are the repeated m1001, completing m1002, aborting m1002, and the prize of a
    // chapter that is not finished. The last claim's settle also waits for the two m1002 commands
    // before it.
    EXPECT_EQ(refusals().size(), 4);
    EXPECT_TRUE(missions.isMissStart("m1002") && !chapters.isCanGetPrize() && !chapters.isGotPrite());

    conquer(1);
    EXPECT_EQ(client->take(), "m1003; ");
    play("m1003");
    EXPECT_TRUE(missions.isMissStart("m3002") && !missions.isMissStart("m3001")); // he has raised soldiers
    conquer(2);
    EXPECT_EQ(client->take(), "m1005; ");
    play("m1005");

    ASSERT_TRUE(chapters.isCanGetPrize());
    const int before = gold();
    // Only one of these three claims pays: the next chapter's prize is too early and the second
    // claim for chapter 0 is a repeat. Those two raise the refusals from 4 to 6.
    claimPrize(1);
    claimPrize(0);
    claimPrize(0);
    EXPECT_EQ(gold(), before + 100);
    EXPECT_EQ(chapters.getNowChapter()["index"], 1);

    EXPECT_EQ(client->take(), "m1101; ");
    EXPECT_EQ(refusals().size(), 6);
}

TEST_F(Missions, GoalsAreClaimedAndTalesCostWhatTheySay)
{
    play("xsyd0");
    // Books a deed of 100 under userMoneyCost directly on the server; the refresh after it lets
    // m1501 count as complete.
    control(R"({"deed":{"uid":"@","key":"userMoneyCost","num":100}})");
    missions.doPveCityMissListRefreshCmd();
    sync();
    ASSERT_TRUE(UGuideMiss::instance().isGuideMissComplete("m1501"));
    // Notes the mission and the first reward of each payment, so that a double payment would show
    // up as a second note.
    Notice::addEventListener("Test", "Logic208EditorEvent",
                             rt::handler(client.get(), [this](const Key&, const Value& paid) {
                                 client->note(rt::textOf(paid["missId"], " ", paid["rwdArr"][0]["id"]));
                             }));
    client->take();
    // m1501 and smallRew_1 are named twice on purpose. One note in all must come of this call and
    // the next, so neither the repeats nor m1503 may announce a payment.
    DoGuideMissAction::getGuildAllRwd({}, {"m1503", "m1501", "m1501"}, {"smallRew_1", "miss_m1501", "smallRew_1"});
    DoGuideMissAction::getGuideMissRwd("m1501", "smallRew_2");
    sync();
    EXPECT_EQ(client->take(), "m1501 prop1316; ");
    EXPECT_TRUE(UGuideMiss::instance().isSmallRwdGot("m1501"));

    conquer(10);
    const int before = money();
    play("m3009");
    EXPECT_EQ(money(), before - 500);
    // The second answer leads this story to its abandoned ending, so the money stays where m3009
    // left it.
    play("m3007", 1);
    EXPECT_TRUE(missions.isMissAborted("m3007") && money() == before - 500);
}

TEST_F(Missions, ThoseOfTheSharedWorldAreForWhoeverHasACityThere)
{
    const Key area = UserData::pvpKey();
    UserData::changeUserArea(area);
    // 12 * 3600 + 60 is one minute past noon. The test sends no refresh of its own; the client has
    // to find out by itself that m4001 has started.
    moveClockTo(12 * 3600 + 60);
    ASSERT_TRUE(client->until([&] { return AreaMissG::instance().isMissStart(area, "m4001"); })); // nobody has asked
    sync();
    EXPECT_TRUE(isListedIn(area, "cC0_0", "m4001"));
    DoMissionAction::tryDoAreaMissComplete(area, "m4001");
    sync();
    EXPECT_EQ(lastRefusal(), "m4001 cannot be finished yet");

    // From 12:01 to 14:01, when the claim that was just refused is due.
    moveClock("2h");
    DoMissionAction::doCheckAreaMissTermList(area, "m4001");
    sync();
    EXPECT_TRUE(AreaMissG::instance().isMissComplete(area, "m4001"));
    EXPECT_FALSE(isListedIn(area, "cC0_0", "m4001"));
}

TEST_F(Missions, ClientAndServerAgreeHourByHourThroughAWeek)
{
    play("xsyd0");
    play("m1001");
    conquer(6);
    play("m3003");

    // Away from the edges of hours, also of those that count from his registration: there a second may lie between the
    // two clocks.
    const auto toTenPast = (600 - now() % 3600 + 3600) % 3600;
    // The hours of his registration began moments ago, so a move of nearly a whole number of hours
    // would end at their edge. Registered at 9:08, he would move 120 seconds; 600 more bring him
    // to 9:20, clear of both edges.
    moveClock(rt::textOf(toTenPast + (toTenPast < 300 || toTenPast > 3300 ? 600 : 0)));

    // Lists only missions started on the current day, so at midnight those of the day before drop
    // out even if nothing was refreshed.
    const auto running = [&] {
        std::string all;
        for (const auto& [id, config] : ConMissionBase::instance().getTotalMissionCfg().entries())
            if (missions.isMissStart(id) && GTimer::instance().isTimeStampToday(missions.getMissStartLastTime(id)))
                all += id.text() + " ";
        return all;
    };
    int asked = 0;
    for (int hour = 0; hour < 7 * 24; ++hour) {
        control(R"({"clockAlone": "1h"})");
        const std::string before = running();
        const bool isDue = missions.canPveMissStateRefresh();
        // Must be a copy taken before the refresh, or a store changed in place would be compared
        // with itself.
        const Value records = rt::deepCopy(AreaMission::instance().getMissions(UserData::pveKey()));
        missions.doPveCityMissListRefreshCmd(true);
        sync();

        SCOPED_TRACE(rt::textOf("hour ", hour, ": ", before, "then ", running()));
        EXPECT_FALSE(missions.canPveMissStateRefresh());
        const bool isAfterMidnight = GTimer::instance().calendar().secondOfDay(now()) < 3600; // dailies begin anew
        // The client's forecast is tested both ways: a refresh it held to be due must change the
        // records, and one it did not must leave the running missions alone. The hour after
        // midnight is left out of the second check, because the list is cut by day.
        if (isDue) EXPECT_FALSE(rt::deepEquals(records, AreaMission::instance().getMissions(UserData::pveKey())));
        if (!isDue && !isAfterMidnight) EXPECT_EQ(running(), before);
        asked += isDue;
        if (missions.isMissStart("m2002")) play("m2002");
    }
    // Makes sure the week had enough due hours for the check above to mean something.
    EXPECT_GT(asked, 30);
    // 168 hourly steps touch eight dates, or seven if the first step lands just after midnight,
    // and m2002 is played whenever it runs.
    EXPECT_GE(missions.getMissFinishTimes("m2002"), 7);
    EXPECT_LE(missions.getMissFinishTimes("m2002"), 8);
    EXPECT_TRUE(missions.isMissStart("m3004") && !missions.isMissStart("m3005")); // he has let the ferry go free
    EXPECT_EQ(refusals().size(), 0);
}
