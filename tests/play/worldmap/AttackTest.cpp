// Attacks and marches by taps, from the map into the fight and back.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "sections/message/FlyBox.h"
#include "sections/otherarea/log/PvpLog.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/MoveTo.h"
#include "sections/worldmap/deitianxia/DeiTianXiaMove.h"
#include "sections/worldmap/slg/MapLand.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "tests/play/worldmap/OnTheMap.h"
#include "utils/events/KeptPlace.h"

using namespace game;

namespace {

struct Attack : OnTheMap
{
    static rt::Ref<General> general(const rt::Key& key) { return UGenList::instance().getMyGeneral("Test", key); }

    void openPicker(std::string_view cityKey)
    {
        act(rt::textOf("city ", cityKey, "\ntap 攻打\nuntil screen GenReadyFightWindow\nrest"));
    }
    void setOff() { act("tap 一键出战\nuntil text 员武将出征\ntap 确定"); }
    void fightOut(std::string_view result = "确定")
    {
        act("until screen FightShowA 3000\ntap FightUI_auto\nuntil screen FightResult 20000");
        act(rt::textOf("until text ", result, "\ntap FightResult_reward_get_SureBtn"));
    }
    static auto roadsShown()
    {
        const auto& all = SLGDraw::getInstance().container()->children();
        return std::ranges::count(all, double(MapCards::LINES), [](const auto& one) { return one->zOffset(); });
    }
    // The log of a war names figures that only the server's entries know.
    void expectEveryReasonFilledIn()
    {
        static rt::Value entries;
        LiveGame::listen(Logic110Editor::LOGEVENT,
                         rt::handler(+[](const rt::Key&, const rt::Value& log) { entries = log; }));
        act("tap GBtnList_shiji\nuntil screen PvpLog\nrest");
        ASSERT_TRUE(until([] { return entries.size() > 0; }));
        const rt::Value fight = entries[0], all = rt::array();
        for (const char* reason : {"empty", "weaker", "stronger", "troops", "trained", "skilled", "worn", "picked",
                                   "first", "upset", "even"})
        {
            all.push(rt::deepCopy(fight));
            all[all.size() - 1].set("why", rt::textOf("pvpLog_why_", reason));
        }
        all[0].set("terms", "pvpLog_tribute");
        Notice::dispatchEvent(Logic110Editor::LOGEVENT, all);
        std::string log;
        EXPECT_TRUE(until([&] { return (log = PvpLog::instance().page()->textInView()).find("缺兵") != log.npos; }))
            << log;
        EXPECT_EQ(log.find('['), log.npos) << log;
        act("home");
    }
    void expectUsableMap()
    {
        act("until screen worldMap 900\nrest\nback\nuntil screen GameSetting\nhome\ncheck");
        EXPECT_EQ(MapState::state(), MapState::NORMAL);
        EXPECT_EQ(roadsShown(), 0);
    }
};

} // namespace

TEST_F(Attack, AWinBringsRewardBoxAndBannerAndAGeneralMarchesThere)
{
    enter();
    openPicker("cC4_6");
    setOff();
    ASSERT_TRUE(until([] { return EffectState::state() == EffectState::HORSERUN; }));
    fightOut();

    act("until screen RewardListBox 900\nrest");
    EXPECT_FALSE(DeiTianXiaMove::instance().parent());
    FlyBox::addFlyMsg("钱粮入库", "Test");
    act("back");
    ASSERT_TRUE(until([] { return DeiTianXiaMove::instance().parent(); }));
    EXPECT_FALSE(FlyBox::instance().isFlying());
    driver.step(14);
    save("banner");
    ASSERT_TRUE(until([] { return !DeiTianXiaMove::instance().parent(); }));
    EXPECT_TRUE(city("cC4_6").isSelfCity());
    act("follow\nuntil screen Chapter\nhome");

    const auto last = city("cC4_5").cityObj()->getGenList().at(0); // who has stayed at home
    ASSERT_TRUE(MoveTo::instance().cheak({last}));
    MoveTo::instance().move({last});
    act("until screen ChoseCity\ncity cC3_5");
    expectText("map_fight_notOwn");
    act("city cC4_6\nuntil text 移驻樊城\nrest");
    save("march");
    EXPECT_EQ(roadsShown(), 1);
    act("tap 确定\nuntil screen MiniMsgBox\nhome");
    EXPECT_EQ(last->cityKey(), "cC4_6");
    expectUsableMap();
}

TEST_F(Attack, CancelledRefusedAndLostOnesLeaveAUsableMap)
{
    enter(5);
    act(R"(control {"finish": {"uid": "@", "missIds": ["m1203", "m1204"]}})");
    act("until screen RewardListBox\nframes 60\nback\nrest"); // the story has come to the city that he attacks
    act("city cC3_6\ntap 攻打\nuntil screen ChoseCity\ncity cC4_5");
    expectText("map_fight_noConnet");
    act("back");
    expectUsableMap();

    openPicker("cC6_7");
    act("back");
    expectUsableMap();

    openPicker("cC6_7");
    act(R"(control {"fault": {"where": "12", "kind": "silence", "times": 1}})");
    setOff();
    act("until screen WittingFight\nuntil text 尚无回音");
    expectUsableMap();

    openPicker("cC6_7");
    act(R"(control {"fault": {"where": "12", "kind": "drop", "times": 1}})");
    setOff();
    act("until screen WittingFight\nuntil screen MsgBox");
    EXPECT_FALSE(FlyBox::instance().isFlying()) << "without a connection no fight comes";
    act("tap MsgBox_0\nuntil online");
    expectUsableMap();

    for (const auto ask : {&FightCmd::goMapFight, &FightCmd::goTrainFight}) {
        act("open WittingFight {}");
        ask(UserData::pveKey(), rt::record());
        EXPECT_TRUE(until([] { return screen() == "worldMap"; }, 15)) << "it does not hear of the refusal";
    }

    act("city cC3_4\ntap 攻打\nuntil screen GenReadyFightWindow\nrest");
    const auto stood = camera().nowCityVec;
    setOff();
    fightOut();
    act("until text 摆一席酒\nrest\nback"); // the adviser knows what to do now
    expectUsableMap();
    EXPECT_FALSE(city("cC3_4").isSelfCity());
    EXPECT_LT((camera().nowCityVec - stood).length(), 1200); // it has followed the rider for one road
}

TEST_F(Attack, TheLastConquestUnitesTheLand)
{
    enter(34);
    act(R"(control {"drill": {"uid": "@"}})");
    act("city cC2_2\ntap 攻打\nuntil screen ChoseCity\ncity cC2_3\nuntil screen GenReadyFightWindow\nrest");
    setOff();
    fightOut("拔长安");
    act("until screen RewardListBox 900\nrest\nback\nuntil screen ShowAni\nback\nframes 2");
    EXPECT_EQ(screen(), "ShowAni");
    act("until closed ShowAni 900\nhome");
    EXPECT_EQ(UCityList::instance().getUsrCityNum(), 36);
    expectUsableMap();
}

TEST_F(Attack, GeneralsGoIntoTheSharedWorldDeclareWarTakeACityAndComeHome)
{
    enter();
    const auto noon = mapWar::in(UserData::pvpKey()).season().end() + 12 * 3600;
    act(rt::textOf(R"(control {"drill": {"uid": "@"}, "clock": "+)", noon - now(), "s\"}"));
    ASSERT_TRUE(until([] { return mapWar::in(UserData::pvpKey()).season().state() == rules::Season::FIGHT; }, 9000));

    // A free city, beside one that is not its holder's last.
    const rules::War war = mapWar::in(UserData::pvpKey());
    std::string camp, target;
    for (const auto& [key, record] : war.area["citys"].entries())
        for (const rt::Key& near : rules::roadsFrom(war.row(key)))
            if (!war.whyNotSendIn(2, key) && !war.ownerOf(near).empty() &&
                UCityList::instance().getCityNum(UserData::pvpKey(), war.ownerOf(near)) > 1)
                camp = key.text(), target = near.text();
    ASSERT_FALSE(camp.empty());

    act("tap GBtnList_pvpArea\ntap GBtnList_diaobing\nuntil screen GenReadyFightWindow\nrest");
    EXPECT_FALSE(play::whereIs(rt::textOf("KivMltUiItem::icon_", rules::customKingId))) << "he rules at home";
    act("tap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1002\ntap 确定");
    act("until screen ChoseCity\ncity " + camp + "\ntap 确定\nuntil screen RewardListBox\nhome");
    EXPECT_TRUE(UPvpArea::instance().isHasPvpNow());

    act(R"(control {"clock": "+11m"})");
    sendHome(NetCCmdType::REFRESH_LOCAL_TIME, {});
    ASSERT_TRUE(until([] { return !UPvpArea::instance().isInPvpStateTs(); }));
    act("city " + target + "\ntap 攻打\nuntil text 宣战\ntap 确定\nuntil screen GenReadyFightWindow\nrest");
    setOff();
    fightOut();
    act("until screen RewardListBox 900\nhome\nframes 10");
    EXPECT_TRUE(city(target).isSelfCity());
    save("shared");
    expectEveryReasonFilledIn();

    act("tap GBtnList_diaobing\ntap 班师\nuntil screen GenReadyFightWindow\nrest");
    act("tap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1002\ntap 确定\nuntil text 只得弃守\ntap 确定\nuntil "
        "screen "
        "RewardListBox\nhome");
    EXPECT_EQ(general("r1")->area(), UserData::pveKey());
    expectUsableMap();
}

TEST_F(Attack, WhoAttacksUnderHisOwnTruceMayEndIt)
{
    enter();
    const auto shared = [] { return mapWar::in(UserData::pvpKey()); };
    act(rt::textOf(R"(control {"clock": "+)", shared().season().end() + 12 * 3600 - now(), "s\"}"));
    act(R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"plunderId": "AA1f90000001"}}})");
    ASSERT_TRUE(until([&] { return shared().season().canFight() && shared().isUnderTruce(UserData::uid()); }, 9000));
    const auto near = rules::roadsFrom(shared().row("cC0_0"));
    const auto target = std::ranges::find_if(
        near, [&](const rt::Key& key) { return shared().whyNotTarget(key).kind == rules::Why::OWN_TRUCE; });
    ASSERT_NE(target, near.end());
    act("tap GBtnList_pvpArea\ncity " + target->text() + "\ntap 攻打\nuntil text 现在就结束免战\ntap 确定");
    EXPECT_TRUE(until([&] { return !shared().isUnderTruce(UserData::uid()); }));
}

TEST_F(Attack, GeneralsFromSeveralCitiesAreSentAsOne)
{
    enter();
    act(R"(control {"conquer": {"uid": "@", "num": 1}})");
    act(R"(control {"veteran": {"uid": "@", "id": "g1280", "with": {"cityId": "cC4_6"}}})");
    act("tap GBtnList_pvpArea\ntap GBtnList_diaobing\nuntil screen GenReadyFightWindow\nrest");
    act("tap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1280");
    const auto confirm = play::whereIs("确定");
    ASSERT_TRUE(confirm);
    act("tap 确定\nuntil screen ChoseCity");
    EXPECT_TRUE(KeptPlace::holds(*confirm)) << "the second of two quick taps would hit what comes";
    expectText("map_chose_moveAll");
}

TEST_F(Attack, WhoConfirmsAReportQuicklyDoesNotHitTheBarThatComesBack)
{
    enter();
    act("tap KivBottomBar::back3\ntap DrugWineEntry::dyqcAniClick\ntap 确定");
    act("tap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1002\ntap 确定\nuntil screen GenMsgListMod\nrest");
    const auto confirm = play::whereIs("确定");
    ASSERT_TRUE(confirm);
    act("tap 确定");
    EXPECT_TRUE(KeptPlace::holds(*confirm));
}

TEST_F(Attack, WhenHisOnlyCityHasNoRoomForAllTheMarchSaysSo)
{
    enter();
    act(R"(control {"muster": {"uid": "@", "num": 5}})");
    act(R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"lv": 2}}})"); // with a copy of each
    act("home\ntap GBtnList_pvpArea\ntap GBtnList_diaobing\ntap 调入\nuntil screen GenReadyFightWindow\nrest");
    act("tap 全选\ntap 确定");
    expectText("map_move_full");
}

TEST_F(Attack, ANewcomerMarchesIntoTheLastFreeCityAndElseIsLedToOneThatWillBeHis)
{
    enter();
    const auto hold = [this](int lord, const char* key) {
        act(rt::textOf(R"(control {"enfeoff": {"uid": "AA1f9000000)", lord, R"(", "cityKey": ")", key, "\"}}"));
    };
    for (const auto& [lord, key] : {std::pair{2, "cC0_0"}, {3, "cC1_0"}, {5, "cC5_0"}, {6, "cC0_4"}, {8, "cC5_4"}})
        hold(lord, key); // they have no other city
    act("tap GBtnList_pvpArea\ntap GBtnList_diaobing\nuntil screen GenReadyFightWindow\nrest");
    act("tap KivMltUiItem::icon_g1001\ntap 确定\nuntil screen ChoseCity\ncity cC0_1\nuntil text 移驻天水");
    hold(1, "cC0_1"); // before he confirms
    act("frames 9\ntap 确定\nuntil text 攻下一城\nrest\ntap GBtnList_diaobing\nrest");
    const auto distanceTo = [](const rt::Key& key) { return (camera().nowCityVec - city(key).a3d()).length(); };
    EXPECT_LT(distanceTo("cC5_1"), distanceTo("cC5_0"));

    act(rt::textOf(R"(control {"push": {"uid": "@", "number": 122, "area": ")", UserData::pvpKey(),
                   R"(", "values": {"cC0_1": {"masterId": ""}}}})"));
    act("until text 调兵入场");
}

TEST_F(Attack, ATapOnABesiegedCityLeadsToItsDefenceBeforeItsTaxes)
{
    enter();
    act("dice 1");
    const auto noon = mapWar::in(UserData::pvpKey()).season().end() + 12 * 3600;
    act(rt::textOf(R"(control {"clock": "+)", noon - now(), "s\"}"));
    // A garrison that no siege can break before the tap
    act(R"(control {"veteran": {"uid": "@", "id": "g1115", "with": {"hp": 1000000}}})");
    act("home\ntap GBtnList_pvpArea\nuntil text 调兵");
    DoPvpAction::sendIn("cC1_0", rt::array({"r4"}));
    act("until screen RewardListBox\nrest\nback\nhome");
    act(R"(control {"clock": "+5h"})"); // its taxes are due
    act(R"(control {"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    ASSERT_TRUE(until([] { return city("cC1_0").cityObj()->cityFightList().isFightIng(); }));
    act(R"(control {"enfeoff": {"uid": "AA1f90000002", "cityKey": "cC0_0"}})"); // on whom no war is declared yet
    act("city cC1_0\nuntil text 观战\nhome\ncity cC0_0\ntap 攻打");
    expectText("map_gen_besieged");
}

TEST_F(Attack, AFightOfOthersIsWatchedFromTheRing)
{
    enter();
    act("dice 1"); // the others fight on the server's clock, which must wait for a slow machine
    const auto noon = mapWar::in(UserData::pvpKey()).season().end() + 12 * 3600;
    act(rt::textOf(R"(control {"clock": "+)", noon - now(), "s\"}"));
    act("tap GBtnList_pvpArea\nuntil text 调兵");
    act(R"(control {"besiege": {"uid": "@", "cityKey": "cC2_2"}})");
    ASSERT_TRUE(until([] { return city("cC2_2").cityObj()->cityFightList().isFightIng(); }));
    act("city cC2_2\ntap 观战\nuntil screen FightShowA 3000\nuntil text 人观战\ntap FightUI_escape");
    expectUsableMap();
}

TEST_F(Attack, ATeamBecomesACommandAndComesBackFromIt)
{
    enter();
    const GoFight::Team team{general("r3"), nullptr, general("r1"), nullptr, nullptr,
                             general("r2"), nullptr, nullptr,       nullptr};
    const rt::Value command = GoFight::getGoFightPar(team);
    EXPECT_EQ(command["masterId"], "r3");
    EXPECT_EQ(command["scene"][0][5], 0);
    EXPECT_EQ(command["scene"][1][3], 1);
    EXPECT_EQ(GoFight::getArrNum(team, false), 2);
    EXPECT_TRUE(GoFight::getTeamArr(command["roleArr"], command["scene"], "r3", team) == team);
}

TEST(AttackAcrossRuns, AClientThatWasKilledInAFightComesBackIntoIt)
{
    const Play game;
    game.play("enter\ncity cC4_6\ntap 攻打\nuntil screen GenReadyFightWindow\nrest\ntap 一键出战\ntap 确定\n"
              "until screen FightShowA 3000\nkill");
    EXPECT_EQ(game.play("until screen Login\ntap LoginMainUI_quick\nuntil screen FightShowA 3000"), 0) << game.output();
}
