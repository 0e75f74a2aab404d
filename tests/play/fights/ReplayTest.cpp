// The stage, the replay and the camera, with lists of commands that are written here.
#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "sections/fightResult/FightVerdict.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/effects/FloatingEffects.h"
#include "sections/fightshowA/guide/GuideManager.h"
#include "sections/fightshowA/preaction/MoveToFight.h"
#include "sections/message/FlyBox.h"
#include "tests/play/fights/FullBattle.h"
#include "utils/events/TouchObject.h"
#include "utils/view/View.h"
#include "world/lib/FightShowFrame.h"

namespace {

using namespace game;
using Texts = std::vector<std::string>;
using rt::scene::Vec3;

Texts floating()
{
    Texts seen;
    for (const auto& node : FightShowA::instance().effectSpContain->children())
        if (const auto text = rt::refCast<QmTextfield>(node); text && text->visible()) seen.push_back(text->text());
    return seen;
}

constexpr auto aKill = R"([{"type": "fightId"},
    {"type": "turnTo", "frame": 0, "team": 0, "role": 3, "turnType": 2, "readyAction": 0, "target_team": 1, "target_role": 5,
     "targetArr": "[{'pos':5,'team':1}]", "skillId": "sk10001"},
    {"type": "move", "frame": 2, "team": 0, "role": 3, "move_type": 0, "frames": 8, "target_team": 1, "target_role": 5},
    {"type": "bullet", "frame": 4, "team": 0, "role": 5, "style": 1, "frames": 8, "target_team": 1, "target_role": 5},
    {"type": "miss", "frame": 6, "team": 1, "role": 3},
    {"type": "addBuffer", "frame": 8, "team": 1, "role": 0, "bufferID": "zhuoshao", "action": [{"name": "stateBurning"}]},
    {"type": "addBuffer", "frame": 9, "team": 1, "role": 0, "bufferID": "another", "action": [{"name": "stateBurning"}]},
    {"type": "delBuffer", "frame": 12, "team": 1, "role": 0, "bufferID": "zhuoshao"},
    {"type": "hitEffect", "frame": 12, "team": 1, "role": 5, "element": 1},
    {"type": "life", "frame": 12, "team": 1, "role": 5, "life": 30},
    {"type": "life", "frame": 12, "team": 1, "role": 5, "life": -10},
    {"type": "life", "frame": 12, "team": 1, "role": 5, "life": 0},
    {"type": "die", "frame": 20, "team": 1, "role": 5},
    {"type": "levelup", "frame": 20, "team": 0, "role": 3},
    {"type": "move", "frame": 22, "team": 0, "role": 3, "move_type": 2, "frames": 8},
    {"type": "turnTo", "frame": 30, "team": 0, "role": 3, "turnType": 3}])";

TEST(Replay, ShowsNumbersPosesAndDeathsAtTheirFrames)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const auto striker = Battle::at(3), victim = Battle::at(5, 1);
    const double hp = victim->shownHp();
    auto list = rt::json::parse(aKill);
    list[0].set("id", FightData::id());
    FightShowA::instance().playData(list);
    const auto until = [&](int frame) { battle->driver.step(frame + 1 - Battle::replay().curentFrame()); };

    until(3);
    EXPECT_EQ(striker->realAction(), "run");
    EXPECT_EQ(victim->getBarState(), FighterBar::NAMED);
    until(11);
    EXPECT_LT((striker->position() - victim->position()).length(), 200);
    EXPECT_TRUE(Battle::at(0, 1)->burning());
    EXPECT_EQ(victim->shownHp(), hp);
    until(12);
    EXPECT_EQ(victim->shownHp(), hp - 20);
    EXPECT_EQ(victim->hp(), hp) << "the record is the server's";
    EXPECT_EQ(std::ranges::count(floating(), "-30") - std::ranges::count(floating(), "+10"), 1);
    until(17);
    EXPECT_EQ(std::ranges::count(floating(), "+10"), 1);
    EXPECT_TRUE(Battle::at(0, 1)->burning()) << "of the other one";
    until(20);
    EXPECT_EQ(victim->life, 0);
    EXPECT_EQ(victim->realAction(), "die");
    battle->driver.step(100);
    EXPECT_FALSE(victim->visible());
    EXPECT_EQ(striker->position(), striker->startVec);
    EXPECT_EQ(Battle::at(3, 1)->position(), Battle::at(3, 1)->startVec);
    EXPECT_EQ(striker->angle(), int(striker->startAngle));
    EXPECT_TRUE(SinglePlay::instance().getAllEffect().empty());
}

TEST(Replay, TheCameraTakesTheShotsThatABattlefieldHasForAPairOfPlaces)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const rt::Value field = Battle::stage().sceneData();
    field.erase("atkSelf3");
    field.set("attackMoveCamera", rt::json::parse(R"({
        "move3_5": {"pos": {"x": 0, "y": 500, "z": -2000}, "look": {"x": 0, "y": 0, "z": 0}},
        "pos3_5": {"pos": {"x": 900, "y": 500, "z": -2000}, "look": {"x": 0, "y": 0, "z": 0}}})"));
    Battle::play(rt::replaceAll(aKill, R"("fightId")", rt::textOf(R"("fightId", "id": ")", FightData::id(), "\"")));
    battle->driver.step(5);
    EXPECT_LT((FightCamera::instance().nowPostion() - Vec3(0, 500, -2000)).length(), 1);
    battle->driver.step(20);
    const Vec3 later = FightCamera::instance().nowPostion();
    EXPECT_TRUE(later.x > 100 && later.x < 900 && std::abs(later.y - 500) < 1) << later.x;
}

TEST(Replay, OnlyTheNewestWaitingListFollowsAndALongActionDelaysTheRest)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    const auto says = [](const char* text, int frame) {
        return rt::textOf(R"([{"type": "text", "team": 0, "role": 3, "frame": )", frame, R"(, "text": ")", text,
                          "\"}]");
    };
    Battle::play(says("A", 1));
    Battle::play(says("B", 0));
    Battle::play(says("C", 0));
    battle->driver.step(4);
    EXPECT_EQ(floating(), Texts({"A", "C"}));

    battle->driver.step(30);
    Battle::play(says("D", 0));
    Battle::replay().addExtFrame(10);
    battle->driver.step(10);
    EXPECT_EQ(floating(), Texts());
    battle->driver.step();
    EXPECT_EQ(floating(), Texts({"D"}));
}

TEST(Replay, LeavingAtAnyMomentLeavesNothingBehind)
{
    const auto battle = rt::make<Battle>();
    const auto scene = View::getRenderByKey("bottom3D")->scene();
    battle->open(Battle::bandits);
    std::optional<std::pair<int, int>> afterFirst;
    for (const int frames : {1, 7, 13, 21, 33}) {
        battle->act("join");
        ASSERT_TRUE(battle->untilHisMove());
        const rt::Weak<Fighter> striker = Battle::at(3);
        auto list = rt::json::parse(aKill);
        list.shift();
        FightShowA::instance().playData(list);
        battle->driver.step(frames);
        Fight::over();
        battle->act("until screen worldMap\nframes 20");
        EXPECT_FALSE(striker.lock()) << frames;
        EXPECT_TRUE(SinglePlay::instance().getAllEffect().empty());
        const std::pair left(scene->childCount(), world::BaseParticle::runningCount());
        EXPECT_EQ(left, afterFirst.value_or(left)) << frames;
        afterFirst = left;
    }
}

TEST(Replay, StandsStillForTheSceneOfASkill)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    Battle::play(R"([{"type": "text", "frame": 50}])");
    auto& player = SinglePlay::instance();
    EXPECT_FALSE(player.playActionAnimation(SinglePlay::ACTIONPLAYTYPE, Battle::at(3), "sk11025"))
        << "it strikes from near";
    FlyBox::addFlyMsg("later", "Test");
    battle->act("until text later");
    ASSERT_TRUE(player.playActionAnimation(SinglePlay::TURNTOPLAYTYPE, Battle::at(3), "sk11025"));
    EXPECT_FALSE(player.playActionAnimation(SinglePlay::TURNTOPLAYTYPE, Battle::at(5), "sk11025"));
    ASSERT_TRUE(battle->driver.stepUntil([] { return PlayActionAnimation::instance().isPlay(); }, 6));
    const int frame = Battle::replay().curentFrame();
    battle->saveStrip("scene", 8, 3, 4);
    EXPECT_EQ(play::scene().find("later"), std::string::npos) << "a line across his face";
    EXPECT_EQ(Battle::replay().curentFrame(), frame);
    ASSERT_TRUE(battle->driver.stepUntil([] { return !PlayActionAnimation::instance().isPlay(); }, 20));
    battle->driver.step(3);
    EXPECT_NEAR(Battle::replay().curentFrame(), frame + 3, 1);
    battle->act("until text later");
}

TEST(Replay, TheSceneOfAnArchersSkillShowsHisBow)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    auto& player = SinglePlay::instance();
    for (const auto& [skill, isBow] : {std::pair{"sk11012", true}, {"sk11025", false}}) {
        ASSERT_TRUE(player.playActionAnimation(isBow ? SinglePlay::ACTIONPLAYTYPE : SinglePlay::TURNTOPLAYTYPE,
                                               Battle::at(3), skill));
        ASSERT_TRUE(battle->driver.stepUntil([] { return PlayActionAnimation::instance().isPlay(); }, 6));
        battle->driver.step(2);
        const auto figure = PlayActionAnimation::instance().showGen();
        ASSERT_EQ(figure->carried.weaponList().size(), 1);
        EXPECT_EQ(figure->hasExtWeapon(), isBow);
        EXPECT_EQ(figure->carried.weaponList()[0]->visible(), !isBow);
        battle->saveStrip(rt::textOf("scene-", skill), 8, 3, 4);
        ASSERT_TRUE(battle->driver.stepUntil([] { return !PlayActionAnimation::instance().isPlay(); }, 20));
    }
}

TEST(Sequences, MoveTeamsAndCameraAlongTheirKeys)
{
    const auto battle = rt::make<Battle>();
    battle->fight();
    int ends = 0;
    const rt::Handler<void()> ended = rt::handler(battle.get(), [&] { ++ends; });
    const auto role = Battle::at(3);
    MoveToFight::instance().start(rt::json::parse(R"({"totleFrame": 30, "own": [
        {"frame": 0, "type": 1, "team": 0, "action": "run", "pos": -200}, {"frame": 28, "type": 1, "team": 0, "action": "ready", "pos": 0}]})"),
                                  ended);
    battle->driver.step(14);
    EXPECT_EQ(role->z(), role->startVec.z - 100);
    EXPECT_EQ(role->realAction(), "run");
    EXPECT_EQ(role->getBarState(), FighterBar::HIDDEN);
    battle->driver.step(14);
    EXPECT_EQ(ends, 0);
    battle->driver.step();
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(role->realAction(), "ready");

    GuideManager::instance().start(
        rt::json::parse(R"({"eye": [{"frame": 0, "pos": {"x": 1, "y": 2, "z": 3}, "look": {"z": 9}}]})"), ended);
    EXPECT_EQ(ends, 2) << "without a length it ends after its last key, here inside the start";
    EXPECT_EQ(FightCamera::instance().nowPostion(), Vec3(1, 2, 3));
}

TEST(FightCamera, TurnsWithinItsLimitsAndSpringsBack)
{
    const auto battle = rt::make<Battle>();
    auto& camera = FightCamera::instance();
    world::FightShowFrame::instance().start();
    camera.start(rt::make<rt::scene::View>());
    camera.canMoveCamera = true;
    const auto isAt = [&](const Vec3& place) { return (camera.nowPostion() - place).length() < 0.02; };

    camera.setMouseFun(TouchType::DOWN, 1280, 0);
    camera.setMouseFun(TouchType::MOVED, 1280, 0);
    EXPECT_TRUE(isAt({0, 822.22, -1919.80}));
    EXPECT_NEAR(camera.nowLookAt().y, 32.68, 0.01);
    camera.setMouseFun(TouchType::MOVED, -100, 720);
    EXPECT_TRUE(isAt({1329.17, 1128.40, -1552.20}));
    camera.setMouseFun(TouchType::UP, 0, 0);
    battle->driver.step(11);
    EXPECT_TRUE(camera.isEffect());
    battle->driver.step();
    EXPECT_FALSE(camera.isEffect());

    const auto from = camera.now();
    camera.setCamera(FightCamera::REPLAY);
    camera.setPlayCameraPos({from.position + Vec3(1000, 0, 0), from.lookAt}, FightCamera::EVEN);
    battle->driver.step(7);
    EXPECT_TRUE(isAt(from.position));
    battle->driver.step(19);
    EXPECT_TRUE(isAt(from.position + Vec3(500, 0, 0)));
    camera.setPlayCameraDefault();
    battle->driver.step(3);
    EXPECT_TRUE(isAt(from.position));

    camera.setCamera();
    camera.setMouseFun(TouchType::DOWN, 1280, 0);
    camera.setMouseFun(TouchType::MOVED, 0, 720);
    camera.setCamera(FightCamera::REPLAY);
    camera.setMouseFun(TouchType::UP, 0, 720);
    camera.setCamera();
    battle->driver.step(12);
    EXPECT_FALSE(camera.isEffect()) << "he has let go of it while a turn was played";
}

TEST(FightCamera, ShowsTheWinnersBeforeTheirMen)
{
    const auto battle = rt::make<FullBattle>();
    battle->meet("cj_0"); // where there are soldiers
    const auto& stage = Battle::stage();
    stage.setTeamWin(0);
    FightCamera::instance().playOverCamera(true);
    battle->driver.step(20);
    battle->save("winners");
    for (const auto& winner : stage.getExistFigherByTeam(0))
        for (const auto& soldier : winner->squad()->soldiers())
            EXPECT_GT(soldier->pointer()->sceneTransform().position().z, winner->position().z);
}

TEST(Soldiers, FallWithTheirGeneralsStrengthAndNeverReturn)
{
    const auto battle = rt::make<Battle>();
    const auto figure = rt::make<GenBase>();
    figure->setGeneral(General::ofId("g1001"));
    figure->showBing();
    for (const auto& [share, standing] : {std::pair{1.0, 8}, {0.8, 7}, {0.5, 4}, {0.9, 4}, {0.0, 0}}) {
        figure->setBingHpScale(share);
        EXPECT_EQ(std::ranges::count_if(figure->squad()->soldiers(), [](const auto& one) { return one->visible(); }),
                  standing)
            << share;
    }
}

TEST(Soldiers, FaceWhereTheirGeneralDoesOnceHeHasStruckAndTurnedBack)
{
    const auto battle = rt::make<FullBattle>();
    battle->meet("cj_0"); // where there are soldiers
    const auto general = Battle::stage().getExistFigherByTeam(0).front();
    const double home = general->startAngle;
    const std::pair<const char*, double> course[] = {
        {"ready", home}, {"run", home + 180}, {"ready", home + 180}, {"ready", home}};
    for (const auto& [action, angle] : course) {
        general->PlayAction(action, {.angle = angle});
        battle->driver.step(8);
        for (const auto& soldier : general->squad()->soldiers())
            EXPECT_NEAR(std::remainder(soldier->body()->rotationY() - angle, 360), 0, 1) << action << angle;
    }
}

TEST(FightVerdict, NamesWhatWasLacking)
{
    const auto battle = rt::make<Battle>();
    CityPowRecommendManager::instance().setup(rt::json::parse(R"({"c": {"pow": 100, "hp": 400}})"));
    const auto lost = [](double power, double hp, const char* record = "null") {
        return rt::json::parse(rt::replaceAll(
            rt::textOf(R"({"fightType": "PVE", "cityId": "c", "winner": 1, "attacker": 0, "attackFightTotoalPower": )",
                       power, R"(, "attackFightTotoalHp": )", hp,
                       R"(, "startTeam": [{"id": "@", "member": [1]}, {"id": "x"}],)",
                       R"("nowTeam": [{"id": "@", "record": )", record, "}]}"),
            "@", UserData::uid()));
    };
    const std::tuple<rt::Value, Texts, const char*> cases[] = {
        {lost(110, 95), {"xueliangtishi"}, "troops"},
        {lost(80, 85), {"zhanlitishi", "xueliangtishi"}, "power"},
        {lost(80, 90), {"zhanlitishi"}, "power"},
        {lost(95, 100), {"zhanlitishi"}, "narrowly"},
        {lost(95, 70), {"xueliangtishi"}, "troops"},
        {lost(100, 100), {}, "orders"},
        {lost(100, 100, R"({"antFire": 2, "antEarth": 2, "skill": [9, 3, 1]})"),
         {"enemyKangHuo", "enemyGongNu"},
         "orders"},
        {lost(100, 100, R"({"skill": [0, 1, 5], "element": [1, 0, 4]})"), {"enemyShuiSkill"}, "orders"},
    };
    for (const auto& [fight, keys, cause] : cases) {
        const auto tips = FightVerdict::tipsFor(fight, FightVerdict::FIGHT);
        EXPECT_EQ(tips.keys, keys) << rt::json::write(fight);
        EXPECT_NE(tips.remark.find("推荐100"), tips.remark.npos) << "the rows compare him with that: " << tips.remark;
        EXPECT_EQ(FightVerdict::defeatOf(fight, 0)["cause"], say(std::string("fight_lost_") + cause)) << cause;
    }

    const rt::Value calledBack = lost(80, 85);
    calledBack.set("finishType", 1);
    EXPECT_EQ(FightVerdict::tipsFor(calledBack, FightVerdict::FIGHT).keys, (Texts{"zhanlitishi", "xueliangtishi"}));
    EXPECT_NE(FightVerdict::tipsFor(calledBack, FightVerdict::FIGHT).remark.find("胜负未分"), std::string::npos);
    EXPECT_EQ(FightVerdict::defeatOf(calledBack, 0)["cause"], say("fight_lost_retreat"));

    const rt::Value twoWaves = lost(130, 200);
    twoWaves["startTeam"][0].set("member", rt::json::parse(R"([{"zhanli": 60}, {"zhanli": 80}])"));
    twoWaves["nowTeam"][0].set("scene", rt::json::parse("[[0], [1]]"));
    const auto tips = FightVerdict::tipsFor(twoWaves, FightVerdict::FIGHT);
    EXPECT_EQ(tips.keys, Texts{}) << "the figure was for all waves";
    EXPECT_NE(tips.remark.find("推荐100"), tips.remark.npos) << tips.remark;

    FightData::open(UserData::pvpKey(), "c", {}); // where another city has this key
    const auto elsewhere = FightVerdict::tipsFor(lost(80, 85), FightVerdict::FIGHT);
    EXPECT_EQ(elsewhere.remark.find("推荐100"), elsewhere.remark.npos) << elsewhere.remark;
}

} // namespace
