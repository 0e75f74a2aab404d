// The cameras of levels, their effects, and the lists that start effects.
#include "tests/client/level/Yard.h"
#include "world/camera/CameraAuto.h"
#include "world/camera/CameraEffects.h"
#include "world/camera/CameraFight.h"
#include "world/effect/EffectManager.h"
#include "world/effect/SoundEffect.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"

namespace game::world {
namespace {

using rt::scene::Vec3;

struct Cameras : Yard
{
    Cameras() { DelayExec::Init(); }
    ~Cameras() override { world.scene.ClearCamera(); }

    template <class Kind = CameraFight>
    rt::Ref<Kind> use(const char* type = "CameraFight", const std::string& record = {})
    {
        world.scene.SetCamera(type, tree("{" + record + "}"));
        world.scene.camera->setTarget(hero);
        world.scene.camera->snap();
        return rt::refCast<Kind>(world.scene.camera);
    }

    static std::string said(const Vec3& point)
    {
        return rt::textOf(std::lround(point.x), " ", std::lround(point.y), " ", std::lround(point.z));
    }
    std::string place() const { return said(world.view->camera()->position()); }

    const rt::Ref<Master> hero = put<Master>("hero", {});
};

TEST_F(Cameras, TheFightCameraLagsBehindAWalkAndHardlyRisesWithAJump)
{
    world.scene.Pause(); // as a change of map does
    const auto camera = use();
    world.scene.Restore();
    EXPECT_EQ(place(), "-162 340 -629");
    hero->motion.MoveTo({260, 0, 0}, {.action = "run"});
    step(15);
    world.scene.Pause();
    step(5);
    EXPECT_NEAR(hero->x() - 162 - camera->nowPosition().x, 20, 2) << "it rests as well";
    world.scene.Restore();
    step(20);
    EXPECT_EQ(place(), "98 340 -629");

    press(*hero, "jump");
    double highest = 0, highestEye = 0;
    for (int i = 0; i < 60; ++i, step())
        highest = std::max(highest, hero->y()), highestEye = std::max(highestEye, camera->nowPosition().y - 340);
    EXPECT_GT(highest, 100);
    EXPECT_LT(highestEye, highest * 0.7);
    EXPECT_EQ(place(), "98 340 -629");

    camera->SetOffset({.goal = {notGiven, -440, 729}, .time = 20});
    step(19);
    EXPECT_FALSE(camera->offset.isSettled());
    step();
    EXPECT_EQ(place(), "98 440 -729");
}

TEST_F(Cameras, EachModeFramesTheTwoInItsOwnWay)
{
    const auto other = put("other", {400, 0, 0});
    const std::pair<std::function<void(CameraFight&)>, const char*> modes[] = {
        {[&](auto& camera) { camera.SetBossMode(other, {}); }, "-42 340 -629, 120 50 0"},
        {[&](auto& camera) { camera.SetBossMode(other, {.minOffset = 0.1, .lookXZScale = 0.5}); },
         "90 232 -429, 200 50 0"},
        {[&](auto& camera) { camera.SetOnlineMode(other, {.angle = 86}); }, "80 340 830, 80 50 0"},
        {[&](auto& camera) { camera.SetFightMode(other, {.minOffset = 900}); }, "200 340 -900, 200 50 0"},
        {[&](auto& camera) { camera.SetFirstPersonMode({-200, 100, 0}); }, "-200 100 0, 0 0 0"}};
    for (const auto& [set, expected] : modes) {
        const auto camera = use();
        set(*camera);
        step(120);
        const auto eye = camera->nowPosition();
        EXPECT_EQ(
            said(camera->mode() == CameraFight::MODE_ONLINE ? Vec3(std::round(eye.x / 10) * 10, eye.y, eye.z) : eye) +
                ", " + said(camera->lookAt()),
            expected);
    }

    other->SetPosition({200, 0, 0}, true);
    const auto camera = use();
    camera->SetPvpCameraMode(600, other);
    step();
    EXPECT_EQ(place(), "500 250 400");
    other->PlayAction("attack0", {.angle = 90});
    hero->Hited({.attacker = other});
    step(12);
    EXPECT_NEAR(camera->angle(), 90, 10.1);

    use()->SetDynamic({});
    other->SetPosition({200, 0, 200}, true);
    hero->PlayAction("ready", {.angle = 340, .forcePlay = true});
    step(2);
    EXPECT_EQ(hero->angle(), 315);
}

TEST_F(Cameras, ThePlainOneStopsAtItsLinesAndNeverRetreats)
{
    const auto camera = use<Camera>(
        "Camera", "'minZ':-900,'maxZ':-500,'minY':200,'maxY':400,'minPlayerZ':-200,'maxPlayerZ':200,'lookHeight':80");
    EXPECT_EQ(place() + ", " + said(camera->lookAt()), "0 300 -700, 0 80 0");
    EXPECT_EQ(camera->angle(), 270);
    camera->xNoRetreat = true;
    camera->sceneLineSet.Add("end", tree("{'type':'x','param':200,'stop':1}"));
    camera->sceneLineSet.Add("beyond", tree("{'type':'x','param':201}"));
    std::set<std::string> met;
    camera->addEventListener(WorldEvent::SCENE_LINE, rt::handler(&world, [&](const rt::Event& event) {
                                 met.insert(std::string(event.data.text()));
                             }));
    for (const double x : {400, -300}) {
        hero->motion.MoveTo({x, 0, 0}, {.action = "run"});
        step(60);
        EXPECT_NEAR(camera->nowPosition().x, 193, 7);
    }
    EXPECT_EQ(met, std::set<std::string>{"end"});
    EXPECT_THROW(world.scene.SetCamera("", {}), rt::Error);
    EXPECT_FALSE(world.scene.camera);
}

TEST_F(Cameras, TimedMovesArriveAndNoShakeStaysInTheirPoints)
{
    const auto camera = use<CameraFollow>(
        "CameraFollow", "'noff':1,'lookAtOffsetX':30,'fixDest':{'x':0,'y':100,'z':-500},'fixLook':{'x':0,'y':0,'z':0}");
    camera->setEye({.seat = Vec3(100, 100, -500), .timeseat = 10});
    rt::make<CameraShake>(camera, 5, 80);
    step(10);
    EXPECT_EQ(place() + ", " + said(camera->lookAt()), "100 100 -500, 30 0 0");
    camera->noff = false;
    step(30);
    EXPECT_EQ(place(), "38 490 -629");
}

TEST_F(Cameras, AWallTurnsTheAutomaticOne)
{
    // The hero goes along the far side of the wall, which then lies between them; the second time there is none.
    for (const auto& [x, isTurned] : {std::pair{700.0, true}, {200.0, false}}) {
        hero->SetPosition({x, 0, 90}, true);
        const auto camera = use<CameraAuto>("CameraAuto", "'offsetX':400,'offsetY':-300,'offsetZ':0,'offx':0,'offy':0");
        bool wasBlocked = false;
        for (int i = 0; i < 8; ++i, step()) {
            hero->SetPosition(hero->position() + Vec3(0, 0, -40), true);
            wasBlocked |= camera->cvamerastate != CameraAuto::FREE;
        }
        EXPECT_EQ(wasBlocked, isTurned);
    }
}

TEST_F(Cameras, EffectsTakeTurnsAndEndWithTheirCamera)
{
    const auto camera = use();
    camera->moveType = Camera::MOVETYPE_DIRECT;
    const auto heights = [&](int steps) {
        std::string all;
        for (; steps > 0; --steps)
            step(), all += rt::textOf(std::lround(camera->nowPosition().y), " ");
        return all;
    };
    rt::make<CameraShake>(camera, 6, 30, CameraShake::TYPE_Y, 2);
    EXPECT_EQ(heights(6), "370 310 310 365 365 340 ");
    rt::make<CameraMove>(camera, 0.5, 0.25, 0);
    EXPECT_EQ(heights(6), "268 195 195 268 340 340 ");

    const auto first = rt::make<CameraRotation>(camera, Vec3(0, 30, 0), 7, 3),
               second = rt::make<CameraRotation>(camera, Vec3(0, 10, 0), 10, 5);
    const double heading = camera->angle();
    rt::make<CameraShake>(camera, 3, 0);
    step(2 + 5 + 1);
    EXPECT_NEAR(camera->angle() - heading, 40, 0.01);
    stepsUntil([&] { return !second->isRunning(); });
    EXPECT_TRUE(first->isRunning());
    stepsUntil([&] { return camera->allowUpdate(); });
    EXPECT_NEAR(camera->angle(), heading, 0.01);

    rt::make<CameraRotation>(camera, Vec3(0, 30, 0), notGiven, 3);
    rt::make<CameraMove>(camera, 2, 0);
    EXPECT_TRUE(camera->allowUpdate());
    rt::make<CameraRotation>(camera, Vec3(0, 30, 0), 1, 3);
    rt::make<CameraShake>(camera, 99, 9);
    use();
    EXPECT_EQ(CameraShake::runningCount() + CameraRotation::runningCount(), 0);
}

TEST_F(Cameras, WhoMayPlayWhichEffects)
{
    use();
    world.putEffect("spark", 1);
    const auto ally = put<Master>("ally", {100, 0, 0}), hidden = put<Master>("hidden", {});
    const auto foe = put("foe", {-100, 0, 0});
    hidden->setVisible(false);
    const auto list = tree("[{'id':'sound','className':'clang'},{'id':'scene','duration':9},{'id':'particle','"
                           "className':'spark','angle':'same+30'},"
                           "{'id':'cameraMove','pos':2,'speed':1},{'id':'unknown'},{'id':'sound','className':'clang','"
                           "rand':0},{'id':'vibration'}]");
    const auto play = [&](const rt::Ref<SceneObject>& target, int attMore) {
        std::vector<rt::Ref<IEffect>> started;
        EffectManager::Play(list, {.attMore = attMore, .instances = &started}, target);
        std::string all;
        for (const auto& effect : started) {
            const auto sound = rt::refCast<SoundEffect>(effect);
            all += sound                              ? rt::textOf("sound", sound->volume(), " ")
                   : rt::refCast<CameraShake>(effect) ? "shake "
                   : rt::refCast<CameraMove>(effect)  ? "move "
                                                      : "particle ";
            effect->Release();
        }
        return all;
    };
    EXPECT_EQ(play(hero, 0), "sound1 shake particle move ");
    EXPECT_EQ(play(ally, 0), "sound0.4 particle ");
    EXPECT_EQ(play(foe, 2), "sound1 shake ");
    EXPECT_EQ(play(foe, 3), "shake ");
    EXPECT_EQ(play(hidden, 0), "");
    world.scene.ClearCamera();
    EXPECT_EQ(play(hero, 0), "sound1 particle ");
    hero->turnTo(90);
    EXPECT_EQ(EffectManager::GetAngle("oppo+30", hero.get()), 300);
}

} // namespace
} // namespace game::world
