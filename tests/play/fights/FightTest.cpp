// Whole fights against the local server, by taps.
#include "basic/fight/Fight.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/preaction/MoveToFight.h"
#include "sections/fightshowA/ui/FightController.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/HeadListUI.h"
#include "sections/fightshowA/ui/SkillPoints.h"
#include "sections/genMsgCmpt/GenMsgListMod.h"
#include "sections/mainWindow/otherclass/EnterGameMove.h"
#include "sections/message/FlyBox.h"
#include "sections/message/Gains.h"
#include "sections/message/MsgBox.h"
#include "sections/message/WorldNotice.h"
#include "tests/localserver/TestClient.h"
#include "tests/play/fights/Battle.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/resource/Resources.h"

namespace {

bool holdsRoundText(const rt::Sprite& sprite)
{
    return std::ranges::any_of(sprite.children(), [](const auto& child) {
        const auto part = rt::refCast<rt::Sprite>(child);
        return part && (rt::refCast<game::KivRoundText>(part) || holdsRoundText(*part));
    });
}

using namespace game;

std::string drag(const rt::scene::Vec3& from, const rt::scene::Vec3& to)
{
    const auto start = Battle::stage().project(from + rt::scene::Vec3(0, 70, 0)),
               end = Battle::stage().project(to + rt::scene::Vec3(0, 70, 0));
    return rt::textOf("drag ", int(start.x), " ", int(start.y), " ", int(end.x), " ", int(end.y), " 8");
}

int experience()
{
    int sum = 0;
    for (const char* key : {"r1", "r2", "r3"})
        sum += UGenList::instance().getMyGeneral("test", key)->exp();
    return sum;
}

TEST(Fights, AStoryIsHeardAndTwoWavesAreBeatenByHand)
{
    const auto battle = rt::make<Battle>();
    const int before = experience();
    battle->act(R"(control {"veteran": {"uid": "@", "id": "g1009"}})"); // the three beginners would be beaten
    battle->open(R"("fightId": "heifengzhai")");
    battle->act("until text 站住");
    battle->save("talk");
    battle->act("back\ntap 640 200\nuntil text 找的就是");
    EXPECT_FALSE(Sections::actSection("GameSetting", {}, "test", {.ifRefused = Opening::NOTHING}));
    ASSERT_TRUE(battle->untilHisMove());
    Fight::addBackMapDo(rt::record({{"type", "nothing"}}));

    bool sawSecondWave = false;
    for (int round = 0; round < 30 && FightData::state() != FightData::OVER; ++round) {
        sawSecondWave |= FightData::curEnemySceneNum() == 2;
        for (const int team : {0, 1})
            for (const auto& role : Battle::stage().getExistFigherByTeam(team))
                EXPECT_EQ(role->position(), role->startVec);
        battle->act("tap suggestBtn\nframes 2");
        ASSERT_TRUE(battle->untilHisMove());
    }
    EXPECT_TRUE(sawSecondWave);
    EXPECT_TRUE(FightData::isWin());
    battle->act("until screen FightResult\nframes 20");
    battle->save("victory");
    battle->act("tap FightResult_reward_get_SureBtn\nuntil text 寨主招了\nhear");
    EXPECT_GT(experience(), before);
    EXPECT_TRUE(FightData::fightData().isNothing());
    EXPECT_EQ(rt::App::instance().frameRate(), 15);
}

TEST(Fights, TheFirstOneTeachesSkillsAndPlaces)
{
    const auto battle = rt::make<Battle>(720, 1280);
    battle->fight(R"("fightId": "chuzhen", "turn": 0)");
    battle->act("follow\nuntil text 技能比寻常\nframes 30");
    battle->save("lesson-skill");
    battle->act("follow\nuntil text 拖到邻位\nframes 50");
    battle->save("lesson-place");
    battle->act("tap FightUI_fight");
    EXPECT_TRUE(FlyBox::instance().isFlying()) << "he hears again what to do";
    battle->act(drag(Battle::at(3)->startVec, Battle::at(5)->startVec) + R"(
until text 擂鼓！
control {"fault": {"where": 25, "kind": "silence", "times": 1}}
follow
until text 尚无回音
frames 60)");
    EXPECT_FALSE(TouchGuideManager::isGuide) << "he knows all by now, and only beats the drum again";
    battle->act("tap FightUI_fight");
    EXPECT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
}

TEST(Fights, HeChoosesSkillOrderAndPlace)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const auto first = Battle::at(3), second = Battle::at(5);
    const auto skill = first->jinengArr.back();
    const auto before = rt::json::write(FightData::fightData());
    const auto putUp = [] { // by a list of skills
        int named = 0;
        for (const int team : {0, 1})
            for (const auto& role : Battle::stage().getExistFigherByTeam(team))
                named += role->getBarState() == FighterBar::NAMED;
        return std::tuple(bool(SkillDesUI::instance().parent()), JinengPointsUI::instance().y(), named);
    };
    battle->act("frames 40");
    const auto atRest = putUp();
    battle->act(rt::textOf("tap FightGenIcon::", first->genId(), "\ntap SkillButtonList::skill_", first->genId(), "_",
                           skill.id, "\nframes 9"));
    EXPECT_EQ(FightUI::instance().costNum, skill.costDot);
    EXPECT_EQ(rt::json::write(FightData::fightData()), before) << "a preview changes nothing";
    battle->save("preview");

    for (const char* way : {"tap FightUI_help\nuntil screen HelpView", "tap switchBtn", "tap FightUI_escape\nframes 9"})
    {
        battle->act(rt::textOf("tap FightGenIcon::", first->genId(), "\nframes 9"));
        EXPECT_NE(putUp(), atRest) << way;
        battle->act(way);
        EXPECT_EQ(putUp(), atRest) << way;
        battle->act("rest\nback\nrest");
    }

    const int order = first->atkIndex;
    const rt::Value team = FightData::myTeamObj();
    const rt::Value held = team["skillDot"];
    for (const int left : {skill.costDot, skill.costDot - 1}) {
        first->setSkillId(skill.id);
        first->atkIndex = -1;
        team.set("skillDot", left);
        FightController::instance().showAutoAttack();
        EXPECT_EQ(first->selectedSkillId() == skill.id, left == skill.costDot) << left;
    }
    team.set("skillDot", held);
    first->atkIndex = order;
    first->setSkillId(skill.id);
    FightController::instance().showAutoAttack();
    battle->act(rt::textOf("tap switchBtn\ntap GenListUI::row", order, "\nframes 2\ntap 640 100"));
    EXPECT_EQ(first->atkIndex, order == 0 ? 2 : order - 1);

    const auto place = first->startVec, other = second->startVec;
    battle->act(drag(place, other + rt::scene::Vec3(0, 70, 0))); // onto his head, far behind his place on the ground
    ASSERT_TRUE(battle->until([&] { return first->pos == 5; }, 100));
    EXPECT_EQ(first->position(), other);
    EXPECT_EQ(second->position(), place);
    battle->act(drag(other, place) + "\nuntil text 每回合只能换位一次");
    EXPECT_EQ(first->position(), other);

    const int points = FightData::myDot();
    battle->act("frames 40\ntap FightUI_fight");
    ASSERT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
    EXPECT_EQ(FightData::myDot(), points - skill.costDot + 1) << "each turn brings one";
    battle->saveStrip("turn", 36, 6, 4);
    ASSERT_TRUE(battle->untilHisMove());
    EXPECT_EQ(FightData::game_turn(), 1);

    battle->act("tap suggestBtn\nframes 30");
    EXPECT_TRUE(WorldNotice::instance().showing());
    FightController::instance().hideAllBottom();
    battle->driver.step(30);
    EXPECT_FALSE(WorldNotice::instance().showing()) << "his adviser's words would run over the victory";
    EXPECT_FALSE(play::whereIs("FightUI_help")) << "the result covers it";
}

TEST(Fights, HisOrdersHoldWhenTheDrumOvertakesAChangeOfPlaces)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const auto moved = Battle::at(3);
    moved->setSkillId(moved->jinengArr.back().id);
    Battle::stage().changePos(3, 5);
    FightUI::instance().fightBtnHandler();
    battle->act("until text " + moved->genName() + " 施展");
}

TEST(Fights, AGuideThatWaitsOnTheMapNeitherHoldsTheHeadsNorGoesOn)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    battle->act(R"(guide [{"actMode": "worldMap", "key": "first"}, {"actMode": "worldMap", "key": "next"}])");
    const auto moved = Battle::at(3);
    const auto head = play::whereIs("FightGenIcon::" + moved->genId()).value(),
               next = play::whereIs("FightGenIcon::" + Battle::at(5)->genId()).value();
    battle->act(rt::textOf("drag ", int(head.x), " ", int(head.y), " ", int(next.x), " ", int(next.y), " 8"));
    EXPECT_TRUE(battle->until([&] { return moved->pos == 5; }, 100));
    Fight::over();
    battle->act("until screen worldMap");
    EXPECT_EQ(TouchGuideManager::recordParam["key"], "first");
}

TEST(Fights, TheFilesOfItsBattlefieldAreFetchedFirst)
{
    const auto battle = rt::make<Battle>();
    const auto files = rt::array({"singleFiles/account.png"});
    Resources::SetModuleCheckResource("h_cj_far", files);
    battle->fight(R"("scene": "cj_far", "enemy": {"member": [{"id": "kou0_0"}]}, "turn": 0)");
    EXPECT_TRUE(rt::deepEquals(Resources::GetModuleCheckResource(FightShowA::NAME), files));
    EXPECT_EQ(FightData::fightSceneUrl(), "fight/scene/h_cj_0/data") << "without them it is fought on the usual one";
}

TEST(Fights, OneThatBeginsEndsTheWaitForIt)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const rt::Value fight = FightData::fightData();
    Fight::over();
    MsgBox::addMsg("有客来访", "Test"); // neither is closed unread on the way out
    Sections::show("GenMsgListMod", "Test", GenMsgListMod::createParam(rt::record({{"msgArr", rt::array()}})));
    battle->act("until text 有客来访\nrest\nback\nuntil screen GenMsgListMod\nrest\ntap TopBar_help\nframes 6\n"
                "tap TopBar_help\ntap 确定\nuntil screen HelpView\nrest\nback\nuntil screen worldMap\nframes 20");
    Sections::show("WittingFight", "Test");
    Fight::start(UserData::pveKey(), {}, fight); // a server as near as ours answers in the same frame
    EXPECT_TRUE(battle->until([] { return FightShowA::instance().isShow; }, 5));
}

TEST(Fights, WindowsOpenAboveItAndItGoesOnAfterThem)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const auto foe = Battle::at(3, 1);
    const auto chest = Battle::stage().project(foe->position() + rt::scene::Vec3(0, 90, 0));
    battle->act(rt::textOf("frames 40\ntap ", int(chest.x), " ", int(chest.y), "\nuntil screen GenFightDetail\nrest"));
    battle->act("until text " + foe->genName());
    battle->save("detail");
    battle->act("back\nuntil screen FightShowA\ntap FightUI_help\nuntil screen HelpView\nrest");
    battle->save("help");
    battle->act("back\nuntil screen FightShowA\nrest\ntap FightUI_fight");
    EXPECT_TRUE(battle->until([] { return FightData::game_turn() == 1; }));

    int told = 0;
    const std::function<void()> tell = [&] { ++told; };
    Gains::tell(rt::handler(battle.get(), tell));
    Fight::giveUpFight(FightData::nowArea(), FightData::nowCity(), FightData::id());
    battle->act("until screen FightResult 9000\nback\nback\nuntil screen worldMap\nframes 20\ncheck");
    EXPECT_EQ(told, 1) << "an impatient player hears of his gains as well";
}

TEST(Fights, EachAnnouncesItsFirstRound)
{
    const auto isAnnounced = [] {
        const auto& controls = FightShowA::instance().controlSpContain;
        return controls && holdsRoundText(*controls);
    };
    const auto battle = rt::make<Battle>();
    for (int fight = 0; fight < 2; ++fight) {
        battle->open(Battle::bandits);
        battle->await(isAnnounced);
        Fight::giveUpFight(FightData::nowArea(), FightData::nowCity(), FightData::id());
        battle->act("until screen FightResult 9000\nback\nback\nuntil screen worldMap");
    }
}

TEST(Fights, ItFightsByItselfAndFasterWhereHisRankAllows)
{
    const auto battle = rt::make<Battle>(720, 1280);
    battle->fight();
    battle->act("tap FightUI_speed\nuntil text 贵宾 1 级");
    EXPECT_EQ(rt::App::instance().frameRate(), 30);
    battle->act(R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "vipIntegral", "num": 200}}})"
                "\nframes 40\ntap FightUI_speed\nframes 2");
    EXPECT_EQ(rt::App::instance().frameRate(), 45);
    battle->act("tap FightUI_auto\nframes 60");
    battle->saveStrip("auto", 24, 9, 6);
    battle->leave();
    EXPECT_TRUE(Cookie::user()["autoFight"].truthy());
}

// Also on a battlefield where the other controls are away during the replay.
TEST(Fights, HeTakesOverWhileARoundPlays)
{
    const auto battle = rt::make<Battle>();
    battle->fight(R"("scene": "cj_2", )" + std::string(Battle::bandits));
    battle->act("tap FightUI_auto");
    for (const bool isOn : {false, true}) {
        ASSERT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
        battle->act("tap FightUI_auto");
        EXPECT_EQ(FightUI::isAutoChosen(), isOn);
        if (isOn) break;
        battle->save("taking-over");
        ASSERT_TRUE(battle->untilHisMove());
        battle->act("frames 60");
        EXPECT_EQ(FightData::state(), FightData::WAITC) << "the computer has moved for him";
        battle->act("tap FightUI_fight");
    }
    battle->leave();
}

TEST(Fights, ASilentServerGivesTheMoveBackAfterSixSeconds)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    battle->act(R"(control {"fault": {"where": 25, "kind": "silence", "times": 1}})"
                "\ntap FightUI_fight\nframes 140");
    EXPECT_EQ(FightData::state(), FightData::WAITS);
    battle->act("frames 50");
    EXPECT_EQ(FightData::state(), FightData::WAITC);
    battle->act("tap FightUI_fight");
    EXPECT_TRUE(battle->until([] { return FightData::game_turn() == 1; }));
}

TEST(Fights, WhoIsCutOffWhileItOpensIsAskedWhetherToConnectAgain)
{
    const auto battle = rt::make<Battle>();
    battle->open(Battle::bandits);
    battle->act("until screen FightShowA\n"
                R"(control {"kick": {"uid": "@"}})"
                "\nuntil text 音信断了\ntap 重试\nuntil online");
}

TEST(Fights, ASiegeOpensWithItsQuestionAndItsWallBearsTheCitysName)
{
    const auto battle = rt::make<Battle>();
    battle->open(R"("fightId": "pochengmen")");
    battle->act("until screen MsgBoxV1 3000\nrest\ntap MsgBox_0");
    EXPECT_TRUE(battle->until([] { return Battle::at(3, 1) && Battle::at(3, 1)->isCity; }, 9000));
    EXPECT_EQ(ConCityBase::instance().getCityName(Battle::at(3, 1)->genId()), "樊城") << "its window says so";
    battle->act("frames 50");
    battle->save("wall");
    EXPECT_FALSE(holdsRoundText(*FightShowA::instance().controlSpContain)) << "the name of a skill rises there";
    battle->leave();
}

TEST(Fights, OneThatWasLeftByACrashGoesOnWithoutItsOpening)
{
    const Play game;
    game.play("enter\n"
              R"(control {"fight": {"uid": "@", "fightId": "heifengzhai", "turn": 0}})"
              "\njoin\nuntil text 技能点\n"
              R"(control {"clock": "+1m"})"
              "\ntap FightUI_fight\nframes 200\nuntil text 回合 2/\nkill");
    EXPECT_EQ(game.play("until screen Login\ntap LoginMainUI_quick\nuntil text 回合 2/\nframes 45\ntap "
                        "FightUI_fight\nframes 200\nuntil text 回合 3/"),
              0)
        << game.output();
}

TEST(Fights, OneThatGoesOnAtTheLoginIsNotCoveredByTheEntry)
{
    const auto battle = rt::make<Battle>();
    battle->open(R"("fightId": "heifengzhai", "turn": 0)");
    battle->act("until text 技能点");
    UserData::cleanUser();
    battle->act("until screen Login\ntap LoginMainUI_quick\nuntil screen FightShowA");
    EXPECT_FALSE(battle->until([] { return EnterGameMove::instance().isShow(); }, 100));
}

TEST(Fights, ADefenderTakesHisSideBackFromTheComputer)
{
    const auto battle = rt::make<Battle>();
    battle->act(R"(control {"drill": {"uid": "@"}})"); // or he would not outlast the first blows
    battle->act(R"(control {"fight": {"uid": "AA1f90000001", "defender": "@", "turn": 0}})"
                "\njoin\nuntil text 战力\nframes 10");
    EXPECT_EQ(FightData::selfStation(), FightData::DEFENDER);
    EXPECT_FALSE(FightData::isMyControlBattle());
    battle->save("defending");
    EXPECT_TRUE(battle->until([] { return FightData::fightData()["watchUids"].indexOf(UserData::uid()) >= 0; }))
        << "until then he would see nothing of what is played for him";
    const auto takeBack = [&] {
        battle->act("tap FightUI_fight");
        ASSERT_TRUE(battle->until([] { return FightData::isMyControlBattle(); }));
        battle->driver.step();
        EXPECT_TRUE(play::whereIs("FightUI_auto")) << "he sees at once that he leads, also while a turn is played";
        battle->act(R"(control {"clock": "+1m"})");
        ASSERT_TRUE(battle->untilHisMove());
        battle->act("frames 40");
    };
    takeBack();
    battle->save("countdown");
    const auto own = Battle::stage().getExistFigherByTeam(FightData::myTeamIndex()).at(0)->genId();
    battle->act("tap FightGenIcon::" + own + "\nframes 3");
    EXPECT_TRUE(HeadListUI::instance().getHeadRect(own));
    battle->act(R"(control {"clock": "+1m"})");
    ASSERT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
    battle->act("frames 3");
    EXPECT_FALSE(HeadListUI::instance().getHeadRect(own)) << "the server has moved for him";
    takeBack();
    battle->act("tap FightUI_escape\nuntil screen MsgBoxV1\nrest\ntap 离开\nuntil screen worldMap");
}

TEST(Fights, AnOpponentWhoHasChangedPlacesStrikesFromHisNewOne)
{
    const auto battle = rt::make<Battle>();
    test::TestClient other(rt::toInt(rt::json::parse(battle->ask("/serverList.php", ""))["servers"][0]["port"]));
    other.join("otherAccount");
    battle->act(
        rt::textOf(R"(control {"fight": {"uid": ")", other.uid, R"(", "defender": "@", "turn": 0}})", "\njoin"));
    ASSERT_TRUE(battle->until([] { return MoveToFight::instance().isRun(); }));
    EXPECT_GT(Battle::at(3, 0)->z(), Battle::at(3, 1)->z()) << "each side comes from behind its own places";
    const int moved = Battle::at(3, 0)->index;
    const auto send = [&](int number, const rt::Value& ask) {
        ask.set("id", FightData::id());
        ask.set("team", 0);
        other.command(number, ask, UserData::pvpKey().text());
    };
    send(27, rt::record({{"pos", 3}, {"destPos", 5}}));
    send(25, rt::record({{"auto", 1}}));
    ASSERT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
    EXPECT_EQ(Battle::at(5, 0)->index, moved);
    EXPECT_EQ(FightCamera::instance().nowPostion().x, FightCamera::instance().postion.x)
        << "it would come back to where it was in the middle of the opening";
}

TEST(Fights, AnotherPlayersFightIsWatched)
{
    const auto battle = rt::make<Battle>(720, 1280);
    battle->act(R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "vipIntegral", "num": 50000}}})"
                "\nframes 40"); // so he sees the enemy's points
    battle->act(R"(control {"fight": {"uid": "AA1f90000001", "defender": "AA1f90000002"}})"
                "\njoin\nuntil text 1 人观战");
    const auto points = play::whereIs("FightUI::enemyDotUI"), watchers = play::whereIs("1人观战");
    ASSERT_TRUE(points && watchers);
    EXPECT_GT(watchers->y, points->y + 30);
    EXPECT_EQ(FightData::selfStation(), FightData::WITNESS);
    battle->act(R"(control {"clock": "+1m"})");
    ASSERT_TRUE(battle->until([] { return Battle::replay().isPlay(); }));
    battle->act("frames 20");
    battle->save("watching");
    EXPECT_FALSE(play::whereIs("FightUI_speed"));
    ASSERT_TRUE(battle->until([] { return !SinglePlay::instance().isActionAnimationDue(); })) << "a scene takes no tap";
    battle->act("tap FightUI_escape\nuntil screen worldMap\ncheck");
}

// Nobody waits for a player who is late: in each of these minutes the server moves once for either side.
struct Late
{
    static std::string waves(int men) // of weak ones, who fall in nearly every round
    {
        std::string members;
        for (int i = 0; i < men; ++i)
            members += std::string(i ? ", " : "") + R"({"id": "kou0_0", "basicRatio": 0.3})";
        return R"("turn": 0, "fields": {"inputDeadline": 1}, "enemy": {"member": [)" + members + "]}";
    }
    static void letPass(Battle& battle, int minutes)
    {
        while (minutes--)
            battle.act(R"(control {"clock": "+1m"})");
    }
};

TEST(Fights, OneThatIsAheadOfItsReplayStillComesToItsResult)
{
    const auto battle = rt::make<Battle>();
    battle->act("dice 1");
    battle->open(Late::waves(20));
    battle->act("until text 次序\nframes 10");
    Late::letPass(*battle, 4);
    ASSERT_TRUE(Battle::replay().isWaiting());
    const int wave = FightData::curEnemySceneNum();
    ASSERT_TRUE(battle->until([] { return !Battle::replay().isWaiting(); }));
    EXPECT_GT(wave, 1);
    for (const auto& role : Battle::stage().getExistFigherByTeam(1, true))
        EXPECT_EQ(role->index, FightData::enemyTeamObj().placesWithFallen()[role->pos]) << "he fell in a former wave";
    Late::letPass(*battle, 20);
    battle->leave();
}

TEST(Fights, AfterAListThatIsPassedOverNobodyFallsBeforeHisBlow)
{
    const auto battle = rt::make<Battle>();
    battle->act("dice 1");
    battle->open(Late::waves(4));
    battle->act("until text 次序\nframes 10");
    Late::letPass(*battle, 4);
    ASSERT_TRUE(Battle::replay().isWaiting());
    const auto standing = [] { return Battle::stage().getExistFigherByTeam(1).size(); };
    std::size_t before = 0;
    ASSERT_TRUE(battle->until([&] {
        if (Battle::replay().isWaiting()) before = standing();
        return !Battle::replay().isWaiting();
    }));
    EXPECT_GT(before, rules::FightRecord(FightData::fightData()).standing(1).size())
        << "the record is ahead of what he sees";
    EXPECT_EQ(standing(), before);
}

TEST(Fights, WhoComesTooLateForHisOwnLearnsHowItHasEnded)
{
    const auto battle = rt::make<Battle>();
    battle->act("dice 1");
    battle->act(rt::textOf(R"(control {"fight": {"uid": "@", )", Late::waves(2), "}}"));
    rt::Value fight;
    for (int minutes = 0; minutes < 30 && !(fight["status"] == "over"); ++minutes) {
        Late::letPass(*battle, 1);
        for (const rt::Value one : UserData::getAreaData(UserData::pveKey(), "fightDataAll").items())
            fight = one;
    }
    Fight::start(UserData::pveKey(), {}, fight);
    battle->leave();
}

} // namespace
