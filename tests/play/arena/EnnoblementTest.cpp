// The ennoblement war from signing up to the prize, and the news of the shared world.
#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UMail.h"
#include "sections/fenghou/FengHouBoxes.h"
#include "sections/fenghou/FengHouMain2View.h"
#include "sections/otherarea/log/PvpLog.h"
#include "sections/otherarea/situation/PvpSituation.h"
#include "sections/otherarea/tip/TipManager.h"
#include "tests/play/arena/Contender.h"

using namespace game;
using rt::Value;

namespace {

struct Ennoblement : Contender
{
    static FengHouDataMananger& war() { return FengHouDataMananger::instance(); }
    static Value run() { return FengHouDataMananger::record(); }

    void begin(int state) { act(rt::textOf(R"(control {"war": {"uid": "@", "state": )", state, "}}")), sync(); }
    void proposeSlogan(std::string_view words)
    {
        act(rt::textOf("tap FengHouMainView::pencil\nuntil screen ModifyGFengHouKouHaoWin\nrest\ntap "
                       "ModifyGFengHouKouHaoWin::textBox\nframes 2\ntype ",
                       words, "\ntap 确定"));
    }
};

} // namespace

TEST_F(Ennoblement, HeSignsUpFightsUntilBeatenRevivesAndClaimsOnce)
{
    arriveAtArena();
    begin(1);
    openWar("MsgBoxV1");
    expectText("fenghou_c_noBMNoIn");
    act("home");
    EXPECT_TRUE(refuses(126, R"({"type": 0, "roleArr": ["r1"]})", "fenghou_no_period"));

    begin(0);
    openWar("FengHouMainView");
    until([] { return war().fenghouMiniModelVec.size() >= 24; });
    EXPECT_FALSE(war().isFengHouBaoMingLe());
    const auto count = war().fenghouMiniModelVec.size();
    act(rt::textOf("tap FengHouMainView::previous\nuntil text ", count, "/", count, "\ntap FengHouMainView_baoming"));
    // Two are soon beaten.
    act("until screen GenReadyFightWindow\nrest\ntap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1002");
    act("frames 3\ntap 确定");
    expectText("fenghou_c_yibaoming");
    EXPECT_TRUE(war().isFengHouBaoMingLe());
    EXPECT_EQ(run()["bloodListObj"].size(), 8);

    const int gold = held("userMoney");
    proposeSlogan("好，好");
    expectText("user_invalidchar");
    act("tap 取消");
    proposeSlogan("谁敢一战");
    until([] { return war().fenghouMiniModelVec.back().tip == "谁敢一战"; });
    EXPECT_EQ(held("userMoney"), gold - 10);
    EXPECT_TRUE(refuses(126, R"({"type": 3, "str": "<b>"})", "no name"));
    EXPECT_TRUE(refuses(126, R"({"type": 6})", "fenghou_no_period"));

    act("home");
    begin(1);
    openWar("FengHouMain2View");
    act("until text 60%\nframes 10");
    EXPECT_TRUE(refuses(126, R"({"type": 8})", "not beaten"));
    for (int fights = 0; FengHouMain2View::isAlive() && fights < 12; ++fights) {
        const Value wounds = rt::deepCopy(run()["bloodListObj"]);
        act("tap FengHouMain2View_main");
        if (!fights) act("until text 谁敢一战\nframes 8"), save("versus");
        act("until screen FightShowA 3000");
        const Value sides = FightData::fightData()["startTeam"];
        EXPECT_EQ(sides[1]["id"], war().fengHouDefenceModel->uid);
        for (const Value role : sides[0]["member"].items())
            EXPECT_EQ(role["hp"].number(), std::min(wounds[role["gid"]].number(), role["maxHp"].number()));
        double power = 0;
        for (const Value role : sides[1]["member"].items())
            power += role["zhanli"].number();
        EXPECT_NEAR(power / war().fengHouDefenceModel->totalPower, FengHouMain2View::getFightPowerScale(), 0.005);
        fightOut();
        waitFor("FengHouMain2View");
    }
    ASSERT_FALSE(FengHouMain2View::isAlive());
    EXPECT_GE(FengHouMain2View::getRounds(), 1);
    save("beaten");
    const auto revive = [&] {
        act("tap FengHouMain2View_main\nuntil text 花费20元宝\nrest\ntap MsgBox_1");
        until(&FengHouMain2View::isAlive);
    };
    const auto bringHome = [&](const char* general) {
        DoPvpAction::bringHome(rt::array({general}));
        act("until text 班师回朝\nrest\ntap 确定\nrest");
    };
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
    act("until text 进驻\nrest\ntap 确定");
    EXPECT_TRUE(refuses(126, R"({"type": 8})", "fenghou_away"));
    bringHome("r1");
    give("prop1317", 300);
    send(86, R"({"name": "HuoyueTequan", "missId": "HuoyueTequan",
                 "data": {"actType": 0, "key": "fhtFuHuoExtTimesLmt", "level": 1}})");
    revive();
    EXPECT_EQ(held("userMoney"), gold - 10) << "the privilege pays for the first";
    EXPECT_GT(run()["bloodListObj"]["r2"].number(), 0) << "though he is still away";
    bringHome("r2");
    for (int fights = 0; FengHouMain2View::isAlive() && fights < 12; ++fights) {
        act("frames 10\ntap FengHouMain2View_main\nuntil screen FightShowA 3000");
        fightOut();
        waitFor("FengHouMain2View");
    }
    ASSERT_FALSE(FengHouMain2View::isAlive());
    revive();
    EXPECT_EQ(held("userMoney"), gold - 30);

    act("home");
    begin(2);
    openWar("FengHouMain2View");
    const int before = held("prop1317");
    act("tap 领奖\nuntil screen FengHouRewardShowView\nrest\ntap FengHouRewardShowView_lingJiangFun\nuntil text "
        "已领奖");
    EXPECT_GT(held("prop1317"), before);
    EXPECT_TRUE(refuses(126, R"({"type": 9})", "ywt_no_secondPrize"));
}

TEST(EnnoblementFight, IsFoundAgainAfterTheClientWasKilledAndIsLostWithTheBattleDays)
{
    const Play game;
    game.play(R"(enter
        control {"war": {"uid": "@", "state": 0}}
        city cC6_6
        tap 封侯
        tap FengHouMainView_baoming
        rest
        tap 一键出战
        tap 确定
        until text 主公已报名
        home
        control {"war": {"uid": "@", "state": 1}}
        city cC6_6
        tap 封侯
        until text 60%
        frames 30
        tap FengHouMain2View_main
        until screen FightShowA 3000
        kill)");
    EXPECT_EQ(game.play(R"(enter
        city cC6_6
        tap 封侯
        until screen FightShowA 3000
        until text 技能点
        control {"war": {"uid": "@", "state": 2}}
        until screen FightResult 3000
        tap FightResult_reward_get_SureBtn
        until screen worldMap 900)"),
              0)
        << game.output();
}

TEST_F(Ennoblement, WhoHasGoneToTheSharedWorldFightsAgainWhenHeIsBack)
{
    arriveAtArena();
    begin(0);
    act(rt::textOf(R"(control {"veteran": {"uid": "@", "id": "g1115", "with": {"hp": 500, "wound": {"full": 1000, )",
                   R"("lost": 500, "since": )", now(), "}}}}"));
    send(126, R"({"type": 0, "roleArr": ["r4"]})");
    const Value team = rt::array({"r4", "r2"});
    DoPvpAction::sendIn("cC1_0", team);
    begin(1);
    EXPECT_TRUE(refuses(126, R"({"type": 6})", "fenghou_away"));
    send(126, R"({"type": 5})");
    sync();
    EXPECT_GT(run()["bloodListObj"]["r4"].number(), 0);
    DoPvpAction::bringHome(team);
    send(126, R"({"type": 6})");
    const auto fight = [] { return UserData::allData()[UserData::pveKey()]["fightDataAll"][run()["fightId"]]; };
    until([&] { return fight().truthy(); });
    EXPECT_EQ(fight()["startTeam"][0]["member"][0]["hp"], 1000) << "he was wounded when he signed up";
}

TEST_F(Ennoblement, RulesOfRoundsPlacesAndPrizes)
{
    Value all = rt::json::parse(R"({"basicPub": {"fenghou": {"week": [0, 1, 2, 0, 1, 1, 2]}}})");
    const rules::Tables tables([&](const rt::Key& name) { return all[name]; });
    const rules::Calendar calendar;
    const auto monday = calendar.startOf(rules::Calendar::WEEK, 1'800'000'000);
    const auto on = [&](int day) { return rules::WarPeriod::at(tables, calendar, monday + day * 86400 + 5); };
    std::string days;
    for (int day = 0; day < 8; ++day)
        days += rt::textOf(on(day).version - on(0).version, on(day).state, " ");
    EXPECT_EQ(days, "00 01 02 10 11 11 12 20 ");
    EXPECT_EQ(on(5).end - on(5).start, 2 * 86400);

    for (const auto& [own, target, may] :
         {std::tuple{5, 4, true}, {5, 3, false}, {2, 9, true}, {3, 3, false}, {1000, 1001, false}})
        EXPECT_EQ(rules::mayChallenge(tables, own, target), may) << own << " " << target;
    for (const auto& [place, tier] :
         {std::pair{0, 0}, {2, 2}, {9, 3}, {10, 4}, {49, 5}, {50, 6}, {99, 6}, {100, 7}, {-1, 7}})
        EXPECT_EQ(rules::rewardTierOf(place), tier) << place;
    for (const auto& [rank, prize] : {std::pair{2, "FengHouPMRed2"},
                                      {9, "FengHouPMRed3"},
                                      {10, "FengHouPMRed10"},
                                      {19, "FengHouPMRed10"},
                                      {20, "FengHouJoinRed0"}})
        EXPECT_EQ(rt::textOf(rules::warPrizeOf(rank).key, rules::warPrizeOf(rank).position), prize);
    for (const auto& [rounds, scale] : {std::pair{-1, 0.5}, {3, 1.0}, {70, 1.5}})
        EXPECT_EQ(rules::warPowerScale(tables, rounds), scale);
    for (const auto& [round, name] : {std::pair{0, ""}, {9, "九"}, {10, "十"}, {19, "十九"}, {20, "二十"}, {21, ""}})
        EXPECT_EQ(FengHouTeamBox::getRoundIdexStr(round), name);
}

TEST_F(Ennoblement, TheLogShowsForeignNamesAsPlainTextAndGuildsRankByTheirMembersCities)
{
    arrive();
    act("open PvpLog {}\nframes 30");
    const auto page = [] { return PvpLog::instance().page()->textInView(); };
    EXPECT_NE(page().find("四境无事"), std::string::npos);
    Notice::dispatchEvent("PVPLOGsEVENT", rt::json::parse(R"([{"ts": 1800000000, "outcome": 1, "attacker": "other",
                                                              "attackerName": "<b>#$@uid@", "cityName": "北地"}])"));
    act("frames 10");
    EXPECT_NE(page().find("<b>#$@uid@夺走了北地"), std::string::npos) << page();
    act("home");

    const Value cities = UserData::allData().ensure(UserData::pvpKey(), "citys");
    cities.clear();
    for (const char owner : std::string_view("aacccccdxxxxxxxx"))
        cities.set(rt::textOf("c", cities.size()), rt::record({{"masterId", std::string(1, owner)}}));
    cities.set("free", rt::record({{"masterId", ""}}));
    UserData::allData().ensure(UserData::serverKey()).set("gang", rt::json::parse(R"({
        "small": {"gangName": "s", "memList": {"d": {}}}, "none": {"gangName": "n", "memList": {"e": {}}},
        "large": {"gangName": "l", "memList": {"a": {}, "b": {}, "c": {}}}})"));
    std::string ranks;
    for (const Value entry : SitGangRank::ranking().items())
        ranks += rt::textOf(entry["gangName"], entry["cityNum"]);
    for (const Value entry : SitRank::ranking().items())
        ranks += rt::textOf(" ", entry["uid"], entry["cityNum"]);
    EXPECT_EQ(ranks, "l7s1 x8 c5 a2 d1");
}

TEST_F(Ennoblement, TheLeadersOfTheSharedWorldGetALetterWhenItsFightsAreOver)
{
    arrive();
    for (const char* city : {"cC0_0", "cC1_0", "cC5_0"})
        act(rt::textOf(R"(control {"enfeoff": {"uid": "@", "cityKey": ")", city, R"("}})"));
    sync();
    const auto now = game::now();
    const auto sundayNight = GTimer::instance().calendar().startOf(rules::Calendar::WEEK, now, 1) - 3600;
    act(rt::textOf(R"(control {"clock": ")", std::max<std::int64_t>(sundayNight - now, 0), R"("})"));
    sync();
    EXPECT_EQ(TipManager::periodTips().size(), 4);
    act("home\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\nuntil text 争霸结算");
    act(R"(control {"clock": "+10s"})");
    sync();
    EXPECT_EQ(std::ranges::count_if(UMail::instance().normalMailVec(),
                                    [](const auto& mail) { return mail->title() == "争霸结算"; }),
              1);
}
