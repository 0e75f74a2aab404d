// The client's side of missions: what their records mean, when it asks the server, and what it runs by itself.
#include "basic/GameShell.h"
#include "basic/shells/MissionShell.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UMissCanFightCity.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/story/Story.h"
#include "tests/client/missions/Lord.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"

using namespace game;
using rt::Key;
using rt::Value;
using rt::json::write;

namespace {

std::string tables()
{
    std::string text = R"({
      "genCon": {"ver": 1, "gA": {"quality": 1}, "gL": {"kingSign": 1}},
      "basicPub": {"user": {"newPlayerMaxCityNum": 1}, "story": {"forcePlayIds": ["told"]},
        "mission": {"rfPveMissModKeys": {"worldMap": 1}, "sectionMissCityKey": {"worldMap": "cC98_98"}},
        "canFightCity": {"cC4_6": {"msgs": [{"msg": "never"}, {"miss": "once", "masterId": "gA", "msg": "not he"}],
                                   "msgs1": [{"miss": "once", "msg": "wait", "genId": "gA"}, {"miss": "once", "msg": "too"}]}}},
      "missStoryId": {"ver": 1, "daily": {}},
      "storyListMerge": {"ver": 1, "tale": {
        "s0": {"sIcon": "gA", "cityID": "cC4_5", "selTxt0": "yes", "gotoIndex0": [2, -200], "gotoPar0": [0], "gotoIndex1": [-4]},
        "s2": {"type": 1, "sIcon": "NoneGen", "termList": ["finish_0"], "winGotoIndex": -2}}},
      "chapterMiss": {"list1": [{"name": "old", "missList": [{"missKeys": ["daily"]}]}],
        "list": [{"name": "first", "missList": [{"missKeys": ["once", "hidden"]}]}, {"name": "second", "ver": "1.3.10"},
                 {"name": "third", "ver": "1.3.5"}]},
      "storyConfigMerge": {"ver": 1,
        "noon": {"city": "cC98_98", "group": "day", "finishType": 1, "actionType": 3, "actionData": "tale", "genIcon": "gA",
                 "ruleObj": {"start_0": HOURS[43200, 50399]}, "close_0": HOURS[50417, 86399]}, "finish_0": HOURS[45000, 86399]}}},
        "next": {"city": "cC4_5", "group": "day", "actionType": 3,
                 "ruleObj": {"start_0": {"handleMode": "dataComp", "handleData": ["fun", "missionComplete"], "mainPar": "noon", "extPar": 1}}},
        "once": {"city": "cC4_5", "actionType": 3, "ruleObj": {}}, "daily": {"city": "cC4_5", "finishType": 1, "actionType": 3},
        "hidden": {"actionType": 3, "ruleObj": {"show_0": {"handleMode": "weekJudge"}}},
        "gap": {"actionType": 3, "ruleObj": {"start_0": HOURS[0, 0]}, "start_2": HOURS[1, 2]}}},
        "red": {"city": "cC4_5", "type": 6, "actionType": 3, "ruleObj": {"start_0": HOURS[0, 0]}}},
        "free": {"city": "cC100_100", "actionType": 3, "ruleObj": {"start_0": HOURS[0, 0]}}},
        "war": {"city": "cC0_0", "areaType": 1, "actionType": 3, "ruleObj": {"start_0": HOURS[0, 0]}}},
        "boss": {"actionType": 2, "ruleObj": {"start_0": HOURS[72007, 75611]}, "start_1": {"handleMode": "weekJudge", "mainPar": [3]}}},
        "sunday": {"actionType": 0, "ruleObj": {"start_0": HOURS[0, 0]}, "start_1": {"handleMode": "weekJudge", "mainPar": [7]}}}}
    })";
    return rt::replaceAll(text, "HOURS", R"({"handleMode": "nowTimeComp", "extPar": 0, "mainPar": )");
}

struct Missions : testing::Test
{
    Missions()
    {
        Lord* const at = lord.get();
        GameShell::curSectionName = rt::handler(at, [this] { return screen; });
        MissionShell::createWindowShowed = rt::handler(at, [] { return true; });
        MissionShell::runUsrMission = rt::handler(at, [at](const Key& id) { at->note("run " + id.text()); });
        GameShell::showMsg = rt::handler(at, [at](const std::string& text, const Key&, const Key& general) {
            at->note(text + " " + general.text());
        });
        UserData::getAreaData("pvpAllUser1", "citys"); // opens it
        Lord::enter();
    }
    // "@10:00:00" is that time today, "@Y10:00:00" yesterday.
    static void record(const char* id, std::string fields, const std::string& more = "")
    {
        for (auto at = fields.find('@'); at != fields.npos; at = fields.find('@')) {
            const bool isYesterday = fields[at + 1] == 'Y';
            const auto time = Lord::at("2036-09-10 " + fields.substr(at + 1 + isYesterday, 8)) - isYesterday * 86400;
            fields.replace(at, 9 + isYesterday, rt::textOf(time));
        }
        Lord::push(9, rt::textOf(R"({"mission":{")", id, "\":", fields, "}", more, "}"));
    }
    static void forget(const char* id) { record(id, "null"); }

    const rt::Ref<Lord> lord = rt::make<Lord>(tables());
    Key screen{"worldMap"};
    UMission& missions = UMission::instance();
};

constexpr auto whole = R"({"type":10} )";

} // namespace

TEST_F(Missions, OpensAtItsHourAsksOnceAndTellsItsStory)
{
    EXPECT_EQ(lord->sent(60), whole); // the start
    Lord::setNow("2036-09-10 11:59:00");
    lord->frames(3);
    lord->sent(60);
    lord->pass(30);
    EXPECT_EQ(lord->sent(60), ""); // it has checked, and nothing is due

    Lord::setNow("2036-09-10 12:00:30");
    lord->frames(10);
    EXPECT_EQ(lord->sent(60), whole);
    EXPECT_TRUE(missions.canPveMissStateRefresh("day"));
    EXPECT_FALSE(missions.canPveMissStateRefresh("night"));
    EXPECT_EQ(missions.getTaskStOrEdTime("noon"), 0);

    const auto story = Story::borrow("Test");
    story->resetStory("tale");
    EXPECT_EQ(story->isClickOutCancelPlay(), 1);
    record("noon", R"({"running":1,"cityKey":"cC98_98","startLastTime":@12:00:30})",
           R"(,"custCityKeyMiss":{"cC98_98":["unknown","once","noon"]})");
    lord->frames(5);
    EXPECT_EQ(lord->take(), "run noon; ");
    EXPECT_EQ(story->isClickOutCancelPlay(), 0);
    lord->pass(100);
    EXPECT_EQ(lord->sent(60), "");

    const auto today = [](const char* time) { return Lord::at(rt::textOf("2036-09-10 ", time)); };
    EXPECT_EQ(missions.getTaskStOrEdTime("noon", UMission::END, 0, true), today("14:00:16"));
    EXPECT_EQ(missions.getTaskStOrEdTime("noon", UMission::END, 0, true, true), today("12:29:59"));
    EXPECT_EQ(missions.getTaskStOrEdTime("noon", UMission::BEGINNING, 0, true), today("12:00:00"));
    const Value rule = AreaMission::instance().getMissCfg("noon")["ruleObj"];
    EXPECT_EQ(missions.getRuleStOrEdTime(rule, UMission::END, 0, true), today("14:00:59"));
    EXPECT_EQ(missions.getRuleStOrEdTime(rule, UMission::BEGINNING, 0, true), today("12:00:01"));
    record("once", R"({"running":1})");
    EXPECT_EQ(missions.getTaskStOrEdTime("once", UMission::END, 5), 5 + 27'396'501); // it never closes
    EXPECT_EQ(missions.getTaskStOrEdTime("once", UMission::END, 5, false, true), 5);

    // Its end lets the next of its group begin.
    lord->frames(2);
    record("noon", R"({"running":0,"finishLastTime":@12:01:45})");
    lord->pass(1);
    EXPECT_EQ(lord->sent(60), "");
    lord->pass(1);
    EXPECT_EQ(lord->sent(60), R"({"type":10,"gpKeyLmt":"day"} )");
}

TEST_F(Missions, AsksByTheClockOnlyWhereMissionsShow)
{
    record("noon", R"({"startLastTime":@08:00:00,"finishLastTime":@08:00:00})"); // so "next" is due, and never comes
    lord->sent(60);
    lord->pass(14);
    EXPECT_EQ(lord->sent(60), "");
    lord->pass(1);
    EXPECT_EQ(lord->sent(60), whole); // a newcomer
    Lord::merge(UserData::pveKey(), "citys", R"({"cC4_6":{"masterId":"ME"}})");
    Notice::dispatchEvent("SECTIONS_CHANGED");
    lord->frames(2);
    lord->sent(60);
    lord->pass(59);
    EXPECT_EQ(lord->sent(60), "");
    lord->pass(1);
    EXPECT_EQ(lord->sent(60), whole);

    record("next", R"({"finishLastTime":1})");
    lord->pass(599);
    EXPECT_EQ(lord->sent(60), "");
    lord->pass(1);
    EXPECT_EQ(lord->sent(60), whole); // though nothing is due

    screen = "Shop";
    lord->pass(1200);
    EXPECT_EQ(lord->sent(60), "");
    lord->pass(1800);
    EXPECT_EQ(lord->sent(60), whole); // a new hour

    UserData::changeUserArea(UserData::pvpKey());
    EXPECT_EQ(lord->sent(218), R"({"dtKeys":["missionsDtIndex"],"timeStamps":[0],"areaKey":"pvpAllUser1"} )");
    lord->pass(3600);
    missions.doPveCityMissListRefreshCmd(true);
    EXPECT_EQ(lord->sent(60), "");
    UserData::changeUserArea(UserData::pveKey());
    EXPECT_EQ(lord->sent(218), "");
}

TEST_F(Missions, AStoryWaitsUntilThePlayerIsFreeOnTheMap)
{
    screen = "Shop";
    record("noon", R"({"running":1,"cityKey":"cC98_98"})", R"(,"custCityKeyMiss":{"cC98_98":["noon"]})");
    lord->frames(2);
    screen = "worldMap";
    TouchGuideManager::isGuide = true;
    Notice::dispatchEvent("SECTIONS_CHANGED");
    lord->frames(2);
    TouchGuideManager::isGuide = false;
    missions.tryRunSectionMiss("once");
    UserData::changeUserArea(UserData::pvpKey());
    Notice::dispatchEvent("hideTouchGuide");
    UserData::changeUserArea(UserData::pveKey());
    EXPECT_EQ(lord->take(), "");
    Notice::dispatchEvent("hideTouchGuide");
    EXPECT_EQ(lord->take(), "run noon; ");
    EXPECT_EQ(missions.getCustCityKey("worldMap"), Key("cC98_98"));
    EXPECT_FALSE(missions.getCustCityKey("PropEntry"));

    bool isAnotherSpeaking = true;
    MissionShell::isWaitingListExist = rt::handler(lord.get(), [&] { return isAnotherSpeaking; });
    missions.tryRunSectionMiss();
    lord->sent(60);
    lord->pass(600);
    EXPECT_EQ(lord->sent(60), whole);
    EXPECT_EQ(lord->take(), "");
    isAnotherSpeaking = false;
    lord->frames(2);
    EXPECT_EQ(lord->take(), "run noon; ");
}

TEST_F(Missions, CompletionHasThreeRules)
{
    const struct
    {
        const char *id, *record;
        bool isComplete, isGuideComplete;
    } cases[] = {
        {"once", R"({"running":1})", false, false},
        {"once", R"({"closeLastTime":0})", true, true},
        {"daily", R"({"startLastTime":@08:00:00,"closeLastTime":@08:00:00})", true, true},
        {"daily", R"({"startLastTime":@Y23:00:00,"closeLastTime":@08:00:00})", false, true},
        {"daily", R"({"startLastTime":@08:00:00,"finishLastTime":@Y23:00:00})", false, false},
    };
    for (const auto& [id, fields, isComplete, isGuideComplete] : cases) {
        forget(id);
        record(id, fields);
        EXPECT_EQ(missions.isMissComplete(id), isComplete) << fields;
        EXPECT_EQ(UGuideMiss::instance().isGuideMissComplete(id), isGuideComplete) << fields;
    }
    EXPECT_EQ(UGuideMiss::instance().getTotalMissList(), std::vector<Key>{"daily"});
    Lord::push(9, R"({"guideMiss":{"once":{"g":1},"daily":{"g":4,"gLastTimeStamp":1}}})");
    EXPECT_TRUE(UGuideMiss::instance().isSmallRwdGot("once"));
    EXPECT_FALSE(UGuideMiss::instance().isSmallRwdGot("daily"));

    EXPECT_TRUE(AreaMission::instance().getMissObj(UserData::pveKey(), "gap").isNull());
    EXPECT_FALSE(mainBlock()["mission"].has("gap"));
    EXPECT_EQ(write(missions.getMissObj("gap")), "{}");
    EXPECT_TRUE(mainBlock()["mission"].has("gap"));

    auto& guide = UGuideMiss::instance();
    guide.setLitterMissPrize("daily");
    EXPECT_TRUE(guide.getLitterMissPrize("daily"));
    record("daily", R"({"finishLastTime":@12:00:00})");
    EXPECT_FALSE(guide.getLitterMissPrize("daily")) << "that is another";
}

TEST_F(Missions, TermsEndAtAGapAndEachAreaHasItsRecords)
{
    const auto can = [&](const char* id) {
        return rt::textOf(int(missions.canMissStart(id)), int(missions.canMissShow(id)), int(missions.canMissClose(id)),
                          int(missions.canMissFinish(id)));
    };
    EXPECT_EQ(can("daily") + " " + can("once") + " " + can("gap") + " " + can("hidden"), "0001 0101 1101 0001");
    EXPECT_FALSE(missions.canPveMissStateRefresh()); // red points, what needs no start and the other area do not count
    EXPECT_EQ(missions.getMissTermsResult("daily"), "ruleObj null");
    EXPECT_EQ(
        missions.getMissTermsResult("hidden"),
        " missId = hidden 传入时间 = 0 missObj = null show_0(传入时间) 服务器判定出错了 |  canStart(传入时间) = false|"
        " canClose(传入时间) = false| canComplete(传入时间) = true| isComplete(当前) = false| isStart(当前) = false|");

    Lord::merge(UserData::pvpKey(), "missionsDtIndex", R"({"mission":{"war":{"running":1,"cityKey":"cC1_0"}}})");
    record("once", R"({"running":1})");
    EXPECT_TRUE(AreaMissG::instance().isMissStart(AreaMission::instance().getAreaKey("war"), "war"));
    EXPECT_FALSE(missions.isMissStart("war"));
    Lord::leave();
    Lord::enter();
    EXPECT_EQ(write(AreaMission::instance().lastCityKeyObj), R"({"once":"cC4_5","war":"cC1_0"})");
}

TEST_F(Missions, TheHoursOfTodaysFightsAreWorkedOutOnceADay)
{
    auto& guide = UGuideMiss::instance();
    const auto hours = [&] {
        std::string all;
        for (const auto& fight : guide.getFightingMissList())
            all += rt::textOf(fight->id(), " ", fight->getTodayStartTimeStamp() - Lord::at("2036-09-10"), " ",
                              fight->getTodayEndTimeStamp() - Lord::at("2036-09-10"), ";");
        return all;
    };
    EXPECT_EQ(hours(), "boss 72007 75611;");
    EXPECT_EQ(hours(), "boss 72007 75611;");
    Cookie::user()["dayFightMissRdObj"]["boss"].set("endTimeStamp", Lord::at("2036-09-10 22:00:00"));
    guide.setLitterMissPrize("once");
    Lord::leave();
    Lord::enter();
    EXPECT_FALSE(guide.getLitterMissPrize("once"));
    EXPECT_EQ(hours(), "boss 72007 79200;"); // as it was stored
    Lord::setNow("2036-09-14 09:00:00");
    for (int login = 0; login < 2; ++login) {
        EXPECT_EQ(hours(), "sunday 345600 431999;") << login;
        Lord::leave();
        Lord::enter();
    }
}

TEST_F(Missions, ChaptersFollowTheirPrizes)
{
    const auto& chapters = UChapter::instance();
    const auto present = [&] {
        return rt::textOf(chapters.getNowChapter()["name"], chapters.getNowChapter()["index"]);
    };
    EXPECT_EQ(present(), "old0");
    EXPECT_EQ(write(chapters.getChapterAllMissObj()), R"({"daily":1})");
    record("xsyd0", R"({"running":1})");
    EXPECT_EQ(present(), "first0");
    EXPECT_EQ(write(chapters.getChapterAllMissObj()), R"({"daily":1})");

    EXPECT_FALSE(chapters.isCanGetPrize());
    record("once", R"({"finishLastTime":1})");
    EXPECT_TRUE(chapters.isCanGetPrize()); // the other one cannot show
    const Value first = chapters.getNowChapter();
    Lord::push(9, R"({"chapter":{"list":[{"getRwdTime":1}]}})");
    EXPECT_TRUE(chapters.isGotPrite(first));
    EXPECT_FALSE(chapters.isGotPrite() || chapters.isChapterCom());
    Lord::push(9, R"({"chapter":{"list":[{"getRwdTime":1},{"getRwdTime":2}]}})");
    EXPECT_EQ(present(), "third2");
    EXPECT_TRUE(chapters.isChapterCom()); // the third is for a later client
    Lord::push(9, R"({"chapter":{"listOkTime":3}})");
    EXPECT_EQ(present(), "second1");
}

TEST_F(Missions, AGateKeepsANewcomerFromACity)
{
    const auto mayAttack = [](const Key& area, const char* city) {
        return UMissCanFightCity::instance().canFightCity(area, city);
    };
    EXPECT_TRUE(mayAttack(UserData::pvpKey(), "cC4_6") && mayAttack(UserData::pveKey(), "cC4_5"));
    EXPECT_FALSE(mayAttack(UserData::pveKey(), "cC4_6"));
    EXPECT_EQ(lord->take(), "wait gA; ");
    record("xsyd0", R"({"running":1})");
    EXPECT_TRUE(mayAttack(UserData::pveKey(), "cC4_6"));
}

TEST_F(Missions, ViewsReadAMissionAndItsStory)
{
    const auto mission = Mission::borrow("Test");
    mission->resetMission("noon");
    EXPECT_EQ(mission->general()->id(), Key("gA"));
    EXPECT_FALSE(mission->city());
    EXPECT_FALSE(mission->isTermMatched("finish_0"));
    Lord::setNow("2036-09-10 13:00:00");
    EXPECT_TRUE(mission->isTermMatched("finish_0"));

    const auto story = Story::borrow("Test");
    story->resetStory(mission->storyId());
    const auto choice = story->getPart(0), branch = story->getPart(2);
    EXPECT_FALSE(story->getPart(1));
    EXPECT_EQ(choice, story->getPart(0));
    EXPECT_TRUE(choice->general() && choice->isGotoIndexExist(1) && !choice->isGotoIndexExist(2) &&
                !choice->getSelTxt(1));
    EXPECT_EQ(write(choice->getGotoIndexs(0)) + write(choice->getGotoPars(1)), "[2,-200][]");
    EXPECT_EQ(choice->cityID(), std::vector<Key>{"cC4_5"});
    EXPECT_FALSE(branch->general());
    EXPECT_EQ(rt::textOf(branch->getGenIconUrl(), branch->getWinGotoIndex(), branch->getLostGotoIndex()),
              "NoneGen-2-1");

    mission->resetMission("once");
    EXPECT_FALSE(mission->general());
    EXPECT_EQ(mission->city()->cityKey(), Key("cC4_5"));
}
