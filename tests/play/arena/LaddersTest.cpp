// The ladders by taps, and what the server refuses there.
#include "sections/otherarea/log/PvpLog.h"
#include "sections/yanwutai/YanWuTaiRankALlList.h"
#include "sections/yanwutai/YanWuTaiRankFirstList.h"
#include "sections/yanwutai/YanWuTaiRankIndexRewardShow.h"
#include "sections/yanwutai/YanWuTaiRankJFList.h"
#include "sections/yanwutai/YanWuTaiRankListBox.h"
#include "sections/yanwutai/YanWuTaiRankSecondList.h"
#include "sections/yanwutai/YanWuTaiTeamBox.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/LadderRows.h"
#include "tests/play/arena/Contender.h"

using namespace game;
using rt::Value;

namespace {

struct Ladders : Contender
{
    static YanWuTaiRanListManager& store() { return YanWuTaiRanListManager::instance(); }
    static YwtModelListManager& catalogue() { return YwtModelListManager::instance(); }
    static int ownPlace() { return YanWuTaiRankListBox::instance().curUidIndex(); }
    static Value rows() { return store().listData["list"]; }

    void tapRow(const SidePanel& panel, int index)
    {
        panel.list()->moveToDtIndex(index);
        act("frames 3");
        const auto cell = panel.list()->getDtIndexItem(index);
        ASSERT_TRUE(cell);
        const rt::Point at = cell->localToStage(0.7 * cell->width(), cell->height() / 2);
        act(rt::textOf("tap ", int(at.x), " ", int(at.y)));
    }
    void openTeam(int place)
    {
        tapRow(YanWuTaiRankListBox::instance(), place);
        act("until screen YanWuTaiTeamBox\nrest");
    }
    static std::string attack(std::string_view ladder, std::string_view more = R"("roleArr": ["r1"])")
    {
        return rt::textOf(R"({"type": "fight", "cityId": "cC6_6", )", ladder, ", ", more, "}");
    }
};

constexpr auto group = R"("listType": "multi", "smallType": 0)",
               ownLadder = R"("listType": "single", "smallType": 1, "singleGid": "g1001")";

} // namespace

TEST_F(Ladders, HeEntersClimbsWithinReachTakesHisPrizeOnceAndReadsWhoOustedHim)
{
    arriveAtArena();
    openArena();
    expectText("ywt_ranList_rankTimes2", rt::record({{"curTime", 5}, {"maxTime", 5}}));
    EXPECT_FALSE(YanWuTaiRankFirstList::instance().isRewardMarked());
    act("tap 组合榜\ntap 新野三友\nuntil text 长风万里");
    const int last = rows().size() - 1;
    openTeam(last);
    act("tap YanWuTaiTeamBox_battleHe");
    expectText("yanwutai_weijinru_tip");
    act("rest\ntap MsgBox_0\nrest\ntap YanWuTaiTeamBox_close\nback\nback\ntap 群英榜\nuntil text 长风万里");

    act("tap YanWuTaiRankListBox_battle");
    pickAll();
    fightOut();
    waitFor("YanWuTaiRankListBox");
    const int entered = ownPlace();
    ASSERT_EQ(entered, rows().size() - 1);
    act("until text 4/5");
    save("entered");

    openTeam(entered - 4);
    act("tap YanWuTaiTeamBox_battleHe");
    expectText("yanwutai_chaochuminge_tiaozhan");
    act("rest\ntap MsgBox_0\nrest\ntap YanWuTaiTeamBox_close");

    const Value loser = rows()[entered - 3]["name"];
    const int money = held("gameMoney"), health = rt::toInt(Mustered::own().front()->genObj()["hp"]);
    openTeam(entered - 3);
    act("tap 此战技能全满（本周已用0/4）\ntap YanWuTaiTeamBox_battleHe");
    ASSERT_EQ(store().selectMaxSkill, 1);
    pickAll();
    act("until screen FightShowA 3000");
    EXPECT_GT(FightData::fightData()["startTeam"][0]["member"][0]["skillList"][2]["level"].number(), 1);
    fightOut();
    waitFor("YanWuTaiRankListBox");
    EXPECT_EQ(ownPlace(), entered - 3);
    EXPECT_EQ(rows()[entered]["name"], loser);
    EXPECT_EQ(held("gameMoney"), money - 500);
    EXPECT_EQ(Mustered::own().front()->genObj()["hp"], health);
    EXPECT_EQ(store().record().maxSkillUses(), 1);

    act(rt::textOf(R"(control {"oust": {"uid": "@", )", group, "}}"));
    until([&] { return ownPlace() == entered - 2; });

    act("back");
    waitFor("YanWuTaiRankFirstList");
    EXPECT_TRUE(YanWuTaiRankFirstList::instance().isRewardMarked());
    const int before = held("prop1317");
    act("tap YanWuTaiRankFirstList::ywtBtn_reward");
    until([&] { return !YanWuTaiRankFirstList::instance().isRewardMarked(); });
    EXPECT_GT(held("prop1317"), before);
    act("tap YanWuTaiRankFirstList::ywtBtn_reward");
    expectText("ywt_no_secondPrize");

    act("home\nopen PvpLog {}");
    until([] {
        return PvpLog::instance().page() && PvpLog::instance().page()->textInView().find("夺走了") != std::string::npos;
    });
    const std::string log = PvpLog::instance().page()->textInView();
    EXPECT_LT(log.find("夺走了"), log.find("演武台上胜了")) << log;
    EXPECT_NE(log.find("胜了<b>#$@uid@"), std::string::npos) << log;
}

TEST_F(Ladders, HeFoundsALadderFindsTheListWhereItWasAndGivesHisPlaceUp)
{
    arriveAtArena(1280, 720);
    openArena();
    act("tap 名将榜\nuntil screen YanWuTaiRankSecondList2\ntap 猛将");
    auto& categories = YanWuTaiRankSecondList2::instance();
    EXPECT_EQ(categories.lastTabIndex, 3);

    const auto models = catalogue().getCreateSingleModels(2);
    const auto model = catalogue().getSingleModel(2, "g1003");
    categories.list()->moveToDtIndex(int(models.size()) - 1);
    tapRow(categories, int(std::ranges::find(models, model) - models.begin()));
    const double scrolled = categories.list()->itemY();
    ASSERT_NE(scrolled, 0);
    act("until screen YanWuTaiAddBox\nrest\ntap YanWuTaiAddBox_createRank");
    expectText("ywt_addbox_clickCancelDes");
    act("rest\ntap 取消\nrest\ntap GenCard::YanWuTaiAddBox\nuntil screen GenSltWindow\nrest\ntap 王舟\ntap 确定\nuntil "
        "screen YanWuTaiAddBox\nrest");
    const int gold = held("userMoney");
    act("tap YanWuTaiAddBox_createRank");
    until([&] { return model->isCreate; });
    EXPECT_EQ(held("userMoney"), gold - 20);
    EXPECT_EQ(categories.list()->itemY(), scrolled);
    EXPECT_EQ(categories.lastTabIndex, 2);

    const auto sorted = catalogue().getCreateSingleModels(2);
    tapRow(categories, int(std::ranges::find(sorted, model) - sorted.begin()));
    waitFor("YanWuTaiRankListBox");
    EXPECT_EQ(ownPlace(), 0);
    const int power = rt::toInt(rows()[0]["power"]);
    act(R"(control {"drill": {"uid": "@"}})");
    store().netForRanAllList();
    until([&] { return model->totalPower > power; });
    EXPECT_GT(model->totalPower, power) << "his general has learnt since he took the place";
    openTeam(0);
    act("until text 「王舟榜」位列第1\ntap YanWuTaiTeamBox_giveUp");
    until([] { return ownPlace() < 0; });

    act("tap YanWuTaiRankListBox_battle"); // nobody is there to be fought
    pickAll();
    until([] { return ownPlace() == 0; });
    act("back\nback\ntap 组合榜\ntap 巾帼不让\ntap YanWuTaiRankListBox_battle\nuntil text 须有：穆青、聂影");

    const std::string another = "home\nopen YanWuTaiAddBox {\"type\": 2, \"singleGid\": \"g1003\"}\nrest\n";
    act(another + "tap GenCard::YanWuTaiAddBox\nuntil screen GenSltWindow\nrest\ntap 王舟\n" + another +
        "tap YanWuTaiAddBox_createRank");
    expectText("ywt_addbox_clickCancelDes"); // whom he had ticked there is forgotten
}

TEST_F(Ladders, TheServerRefusesWhatTheRulesForbidAndClearsThemEverySecondMonday)
{
    arrive();
    openArena();
    act("tap 群英榜\nuntil text 方可登台演武");
    give("userMoney", 100);
    const auto found = [](const char* genKey, int type) {
        return rt::textOf(R"({"type": "createRankList", "listType": "single", "genKey": ")", genKey,
                          R"(", "smallType": )", type, "}");
    };
    send(75, found("r1", 1));
    const std::pair<std::string, const char*> cases[]{
        {found("r1", 1), "ywt_no_founding"},
        {found("r1", 0), "no such ladder"},
        {found("r99", 1), "no such ladder"},
        {attack(ownLadder), "ywt_no_rival"},
        {attack(ownLadder, R"("roleArr": ["r3"])"), "do not fit"},
        {attack(R"("listType": "fixed", "smallType": 3)"), "do not fit"},
        {attack(group, R"("roleArr": ["r1"], "fightSetIndex": 29)"), "chaochuminge"},
        {attack(group, R"("roleArr": ["r1", "r1"])"), "named twice"},
        {rt::replaceFirst(attack(group), "cC6_6", "cC4_5"), "no arena"},
        {rt::textOf(R"({"type": "giveUpList", )", group, "}"), "no place to give up"},
    };
    for (const auto& [command, why] : cases)
        EXPECT_TRUE(refuses(75, command, why)) << command;
    EXPECT_EQ(store().record().challengesUsed(), 0);

    const auto model = catalogue().getSingleModel(3, "g1001");
    EXPECT_TRUE(model->isCreate);
    const int power = model->totalPower;
    act(R"(control {"clock": "+14d"})");
    store().netForRanAllList();
    until([&] { return !model->isCreate; });
    EXPECT_EQ(model->totalPower, power);
    EXPECT_TRUE(refuses(75, R"({"type": "rankReward"})", "ywt_no_score"));
}

TEST_F(Ladders, TheDaysChallengesRunOut)
{
    arriveAtArena();
    for (int i = 0; i < 5; ++i) {
        send(75, attack(group, R"("roleArr": ["r1", "r2", "r3"])")); // one alone may fall before he can retreat
        retreat();
        waitFor("worldMap");
    }
    EXPECT_TRUE(refuses(75, attack(group), "ywt_no_challenges"));
    act(R"(control {"clock": "+1d"})");
    sync();
    EXPECT_EQ(store().challenges()["curTime"], 5);
}

TEST_F(Ladders, ScoresAreTitledAndBrokenDownAndTheOverviewLeadsEverywhere)
{
    arriveAtArena();
    catalogue().setup();
    const std::pair<const char*, const char*> titles[]{
        {R"({"yanwutaiList_multi_0": {"rankIndex": 0}, "yanwutaiList_fixed_0": {"rankIndex": 0}})", "2榜魁首"},
        {R"({"yanwutaiList_single_1_g1001": {"rankIndex": 0}, "yanwutaiList_fixed_0": {"rankIndex": 3}})",
         "周平榜魁首"},
        {R"({"yanwutaiList_multi_0": {"rankIndex": 4}, "yanwutaiList_fixed_0": {}, "other_multi_0": {"rankIndex": 0}})",
         "群英榜名次5"},
        {R"({"yanwutaiList_fixed_77": {"rankIndex": 4}})", ""},
    };
    for (const auto& [ranks, title] : titles)
        EXPECT_EQ(YanWuTaiJFListItemer::titleOf(rt::json::parse(ranks)), title);
    EXPECT_EQ(
        YanWuTaiRankIndexRewardShow::compositionOf(rt::json::parse(
            R"({"yanwutaiList_fixed_0": {"rankPMJF": 6, "rankConstJF": 20}, "yanwutaiList_multi_0": {"rankIndex": 1},
                      "yanwutaiList_single_1_g1001": {"rankPMJF": 75},
                      "yanwutaiList_fixed_77": {"rankConstJF": 10, "rankFightJF": 3}})")),
        "当前积分组成:\n新野三友榜: 排名:6 激活:20 战斗:0\n周平榜: 排名:75 进入:0 战斗:0\n榜: 排名:0 进入:10 战斗:3\n");

    Sections::regist<YanWuTaiRankALlList>();
    act(R"(open YanWuTaiRankALlList {"cityId": "cC6_6"})"
        "\nuntil text 战力\nrest\ncheck");
    save("overview");
    act("tap 军师榜\nuntil text 范归榜\nback\ntap 群英榜\nuntil screen YanWuTaiRankListBox\nback");
    act("tap YanWuTaiRankALlList::ywtAllList_back\nuntil text 魁首\nwheel -20\ntap CirIconBase::touchBk\nuntil screen "
        "UsrDetail\nback\nuntil screen YanWuTaiRankJFList");
    EXPECT_NE(YanWuTaiRankJFList::instance().list()->itemY(), 0) << "after a look at a profile";
    act("back\ntap YanWuTaiRankALlList::ywtAllList_reward");
    expectText("ywt_no_score");
}

TEST_F(Ladders, AnotherPlayersGeneralsHaveTheirRealPowerAndSeats)
{
    arriveAtArena();
    act(R"(control {"clock": "+1d"})"); // they are stronger by then
    openArena();
    act("tap 群英榜\nuntil text 长风万里");
    const int power = rt::toInt(rows()[0]["power"]);
    openTeam(0);
    int sum = 0;
    for (const Value seat : YanWuTaiTeamBox::instance().sectionSwitch()["roleArr"].items())
        if (const auto general = seat.as<General>()) sum += general->getFightPower();
    EXPECT_EQ(sum, power);

    act("home");
    send(75, rt::textOf(R"({"type": "rankUseInfo", "uid": ")", rows()[0]["name"], "\", ", group, "}"));
    sync();
    EXPECT_EQ(screen(), "worldMap") << "an answer to somebody who has left the ladder";

    const auto seats = [](const char* more) {
        std::string ids;
        for (const auto& general : TeamBox::lineUpOf(rt::json::parse(rt::textOf(R"({"gids": ["a", "b"], "roleArr":
                 {"a": {"id": "g1001", "version": 1}, "b": {"id": "g1002"}})",
                                                                                more, "}")),
                                                     "Test"))
            ids += general ? general->id().text().substr(4) : "-";
        return ids;
    };
    EXPECT_EQ(seats(""), "-12--");
    EXPECT_EQ(seats(R"(, "master": {"id": "g1003"})"), "312--");
    EXPECT_EQ(seats(R"(, "scene": [[1, -1, 0], [-2, 0]])"), "-121-");
}
