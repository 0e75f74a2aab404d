// Effects in a scene: particles with their times, tweens, sounds, and what they do to time itself.
#include "tests/client/world/SceneWorld.h"

#include "basic/fight/CameraBase.h"
#include "basic/fight/SceneBae.h"
#include "tests/runtime/media/Tone.h"
#include "utils/sound/SoundManager.h"
#include "world/effect/BaseParticle.h"
#include "world/effect/ObjectAttri.h"
#include "world/effect/ObjectTweens.h"
#include "world/effect/SceneOverLay.h"
#include "world/effect/SoundEffect.h"
#include "world/effect/SuperParticle.h"
#include "world/effect/TimeEffects.h"
#include "world/effect/TimedEffects.h"
#include "world/effect/XuLieObjEffect.h"

using namespace game::world;
using game::particle::expectNear;

namespace {

struct SceneEffects : InScene
{
    SceneEffects()
    {
        world.putEffect("burst", 2);
        world.putEffect("glow", -1);
        world.scene.Start();
    }

    // The frames at which it begins to play, and the one at which it ends.
    std::string lifeOf(const PlacedParticle& effect, const std::function<void(int)>& eachFrame = [](int) {})
    {
        std::string life;
        rt::Ref<game::particle::Particle> shown;
        for (int frame = 0; frame < 200; ++frame, world.driver.step()) {
            if (!effect.valid()) return rt::textOf(life, "end ", frame);
            if (std::exchange(shown, effect.particleObj()) != effect.particleObj() && shown)
                life += rt::textOf(frame, " ");
            eachFrame(frame);
        }
        return life;
    }

    std::string valuesOf(const rt::Object& target, const char* property, int frames)
    {
        std::string values;
        while (frames-- > 0) {
            world.driver.step();
            values += rt::textOf(std::round(target.get(property).number() * 100) / 100 + 0.0, " ");
        }
        return values;
    }

    void putSound(const std::string& path) const { world.putFile(path, rt::textIn(tone(300))); }
};

} // namespace

// --- Particles

TEST_F(SceneEffects, BothKindsPlayUntilTheirTimeIsUsedUp)
{
    const std::tuple<const char*, double, const char*> cases[] = {
        {"burst", 75, "0 30 60 end 75"}, {"burst", 5, "0 end 5"},  {"burst", notGiven, "0 end 30"},
        {"glow", 40, "0 end 40"},        {"glow", notGiven, "0 "}, {"missing", 5, ""}};
    for (const auto& [name, time, life] : cases) {
        EXPECT_EQ(lifeOf(*BaseParticle::createParticle(rt::record({{"name", name}, {"time", time}}))), life);
        EXPECT_EQ(lifeOf(*SuperParticle::CreateParticle(rt::record({{"className", name}}), {.time = time})), life);
    }
    rt::App::instance().setFrameRate(30);
    EXPECT_EQ(lifeOf(*BaseParticle::createParticle(tree("{'name':'burst'}"))), "0 end 60");
    EXPECT_THROW(BaseParticle::createParticle(rt::record()), rt::Error);
    EXPECT_THROW(SuperParticle::CreateParticle(rt::record()), rt::Error);
}

TEST_F(SceneEffects, TheyAreTurnedAndPlacedAlike)
{
    const auto turned = BaseParticle::createParticle(
        tree("{'name':'glow','angle':60,'rotationY':180.7,'px':10,'offsetY':5}"), {}, {}, world.say("disposed"));
    expectNear(turned->particleObj()->position(), {-10, 5, 0});
    EXPECT_EQ(turned->particleObj()->rotationY(), 179);
    turned->dispose();
    turned->dispose();
    EXPECT_EQ(world.news(), "disposed ");

    const auto tilted = SuperParticle::CreateParticle(tree("{'className':'glow','x':10,'rotationX':10,'scale':3}"),
                                                      {.position = {1, 2, 3}, .angle = 90, .offsetScale = 2});
    const rt::Ref<rt::scene::Container> own(tilted->particleObj()->parent());
    expectNear(own->position(), {1, 2, -17});
    EXPECT_EQ(own->rotationY(), 90);
    EXPECT_EQ(own->scaleZ(), 6);
    EXPECT_EQ(tilted->particleObj()->rotationX(), 10);
    tilted->addEventListener(WorldEvent::RELEASE,
                             rt::handler(&world, [&] { world.heard += rt::textOf(tilted->valid()); }));
    SuperParticle::Clear();
    tilted->Release();
    EXPECT_EQ(world.news(), "true");
    EXPECT_FALSE(own->parent());
}

TEST_F(SceneEffects, APreloadAlwaysAnswersAndLoadsWhatHasLeftTheCache)
{
    SuperParticle::preloadParticle({.names = {"burst"}, .callBack = world.say("loaded")});
    SuperParticle::preloadParticle({.names = {"missing"}, .callBack = world.say("failed")});
    world.driver.step(3);
    EXPECT_EQ(world.news(), "loaded failed ");
    BaseParticle::clear();
    EXPECT_FALSE(world.player.HasParticle("burst"));
    EXPECT_TRUE(SuperParticle::CreateParticle(tree("{'className':'burst'}"))->particleObj());

    SuperParticle::InitCashParticle();
    for (int i = 0; i < 4; ++i)
        SuperParticle::SetCashParticle(tree("{'className':'burst'}"), {});
    for (const int running : {4, 5}) {
        SuperParticle::FrameCashParticle();
        EXPECT_EQ(SuperParticle::runningCount(), running);
    }
}

TEST_F(SceneEffects, ClearingThemHoldsUpNoRoleThatWaitsForOne)
{
    world.putRole("role/ghost", "'mesh':'glow//fight/particle/glow/particle.awp'");
    for (const auto clear : {&SuperParticle::Clear, &BaseParticle::clear}) {
        world.player.Clear();
        world.load({"burst"}, tree("{'syn':0}")); // which takes two frames
        const auto ghost = world.model("role/ghost"), man = world.model();
        ASSERT_TRUE(man->loading());
        clear();
        world.driver.step(3);
        EXPECT_TRUE(ghost->particle()->particleObj() && man->body());
    }
}

TEST_F(SceneEffects, SomeGoWithTheirTarget)
{
    const auto hero = world.model();
    world.putEffect("dwxuanfengzhan", 2);
    const auto whirl = [&](double time, double delay) {
        return SuperParticle::CreateParticle(
            tree("{'className':'dwxuanfengzhan'}"),
            {.contain3D = hero->pointer(), .time = time, .delay = delay, .targetObj = hero.get()});
    };
    EXPECT_EQ(lifeOf(*whirl(20, 5)), "5 end 25");
    EXPECT_EQ(lifeOf(*whirl(40, 0), [&](int frame) { hero->setPause(frame >= 20 && frame < 30); }), "0 31 end 51");
    EXPECT_EQ(lifeOf(*whirl(21, 0), [&](int frame) { hero->setFrameRate(frame < 20 ? 0.5 : 1); }), "0 end 31");

    const auto any = hero->carried.AddParticle("pointer", tree("{'className':'glow','overOnChangeAction':1}"));
    const auto other = hero->carried.AddParticle("pointer", tree("{'className':'glow','overOnChangeAction':2}"));
    hero->PlayAction("ready", {.angle = 5});
    EXPECT_TRUE(!any->valid() && other->valid());
    hero->PlayAction("walk");
    EXPECT_FALSE(other->valid());

    const auto halting = SuperParticle::CreateParticle(tree("{'className':'glow','pauseStart':2,'pauseTime':2}"));
    for (const bool runs : {true, false, false, true}) {
        world.driver.step();
        EXPECT_EQ(halting->particleObj()->animator()->isRunning(), runs);
    }
}

TEST_F(SceneEffects, TheyKeepTheirJointWhileTheyWaitAndDoNotOutlastIt)
{
    const auto hero = world.model();
    const auto onJoint = tree("{'className':'burst','name':'burst','time':75,'skeleton':1}");
    const auto hip = hero->carried.GetSkeletonPoseSprite("Bip001");
    SuperParticle::CreateParticle(onJoint, {.contain3D = hip, .time = 2, .targetObj = hero.get()});
    const auto late = SuperParticle::CreateParticle(onJoint, {.contain3D = hip, .delay = 5, .targetObj = hero.get()});
    world.driver.step(6);
    EXPECT_TRUE(late->particleObj()->scene());
    late->Release();
    EXPECT_FALSE(hero->carried.GetSkeletonPoseSprite("Bip001", false));

    const auto repeating = BaseParticle::createParticle(onJoint, hero->pointer());
    SuperParticle::SetCashParticle(onJoint, {.contain3D = hero->pointer(), .delay = 5});
    hero->Release(0);
    SuperParticle::FrameCashParticle();
    EXPECT_EQ(SuperParticle::runningCount(), 0);
    EXPECT_EQ(lifeOf(*repeating), "0 end 30");
}

// --- Tweens

TEST_F(SceneEffects, AttributesSwingInThreeWays)
{
    const std::pair<AttriTween, const char*> cases[] = {
        {{.max = 1, .speed = 0.4}, "0.4 0.8 1 1 1 1 "},
        {{.max = 1, .speed = 0.5, .repeat = true, .repeatNum = 0}, "0.5 1 0.5 0 0 0 "},
        {{.max = -1, .speed = 0.5, .repeat = true, .mode = AttriTween::MODE_LINE_1}, "-0.5 0 -0.5 0 -0.5 0 "},
        {{.max = 3, .speed = 1, .repeat = true, .min = 2}, "3 2 3 2 3 2 "},
        {{.max = 1, .speed = 4, .repeat = true, .mode = AttriTween::MODE_TRI, .min = -1}, "1 0 -1 0 1 0 "},
        {{.max = -1, .speed = 4, .repeat = true, .mode = AttriTween::MODE_TRI, .min = -3}, "-2 -3 -2 -1 -2 -3 "},
        {{.max = 1, .speed = 0, .mode = AttriTween::MODE_TRI}, "0 0 0 0 0 0 "},
        {{.max = 0, .speed = 4, .mode = AttriTween::MODE_TRI}, "0 0 0 0 0 0 "},
    };
    for (const auto& [tween, values] : cases) {
        const auto model = world.model("");
        rt::make<ObjectAttri>(model, "y", tween);
        EXPECT_EQ(valuesOf(*model, "y", 6), values);
        model->Release(0);
        EXPECT_EQ(ObjectAttri::runningCount(), 0);
    }
}

TEST_F(SceneEffects, TweensTellTheirEndBeforeOrAfterTheirRelease)
{
    const auto node = rt::make<rt::scene::Node>();
    node->setX(10);
    const auto tell = [&](const auto& tween, const char* type) {
        world.listen(*tween, type);
        tween->addEventListener(
            type, rt::handler(&world, [&, &tween = *tween] { world.heard += rt::textOf(tween.isRunning(), " "); }));
    };
    tell(rt::make<ObjectRotation>(node, rt::scene::Vec3(5, 0, 0), rt::scene::Vec3(0, 1, 0), -50, 90, false, "a"),
         "rotationok");
    tell(rt::make<ObjectScaling>(node, 2, 0.25, false, "b"), "objectAttri");
    tell(rt::make<ObjectAttri>(node, "zOffset", AttriTween{.max = 5, .speed = 1, .id = "c"}), "objectAttri");
    EXPECT_EQ(valuesOf(*node, "scaleZ", 6), "1.25 1.5 1.75 2 2 2 ");
    EXPECT_EQ(world.news(), "rotationok{id:a} false objectAttri{id:b} false objectAttri{id:c} true ");
    expectNear(node->position(), {5, 0, -5});
}

TEST_F(SceneEffects, AFlashAlwaysEndsAtOne)
{
    for (const auto& [time, frames, factor] :
         {std::tuple{20, 5, 3.0}, {20, 8, 2.6}, {20, 20, 1}, {5, 2, 2.5}, {1, 1, 1}, {0, 1, 1}})
    {
        rt::make<SceneOverLay>(time);
        world.driver.step(frames);
        EXPECT_NEAR(rt::scene::Globals::lightMapFactor, factor, 1e-9) << time;
    }
    EXPECT_EQ(SceneOverLay::runningCount(), 0);
}

TEST_F(SceneEffects, SoundsAreChosenAndSoftened)
{
    putSound("sounds/a.mp3");
    const auto hero = world.model(), foe = world.model();
    SceneObject::master = hero.get();
    hero->riding.setHorse(world.model());
    const std::tuple<const char*, double, double> cases[] = {
        {"'className':'sounds/a.mp3','awayMaster':400", 300, 0.5},
        {"'className':'sounds/a.mp3','awayMaster':400", 0, 2},
        {"'className':'sounds/a.mp3','awayMaster':400", 401, 0},
        {"'className':['sounds/a.mp3'],'awayMaster':200", 900, 1},
        {"'className':{'LiuKong':0,'sounds/a.mp3':0.5}", 0, 0.5},
        {"'className':{'sounds/a.mp3':{'weight':1}},'volume':0.3", 0, 0.3}};
    for (const auto& [members, away, volume] : cases) {
        foe->setX(away);
        const auto sound = rt::make<SoundEffect>(tree(rt::textOf("{", members, "}")), foe);
        EXPECT_TRUE(sound->isRunning()) << members;
        EXPECT_EQ(sound->volume(), volume) << members;
    }
    world.driver.step(30);
    rt::make<SoundEffect>(tree("{'className':'LiuKong'}"), foe);
    rt::make<SoundEffect>(tree("{'className':'sounds/a.mp3','overOnChangeAction':1}"), foe);
    EXPECT_EQ(SoundEffect::runningCount(), 1);
    const auto heard = [] { // an old key finds nothing
        int count = 0;
        for (std::uint32_t place = 0; place < std::uint32_t(game::SoundBase::instance().num()); ++place)
            for (std::uint32_t play = 1; play < 20; ++play)
                count += bool(game::SoundBase::instance().getPlayItem(place * 65536 + play));
        return count;
    };
    EXPECT_EQ(heard(), 1);
    foe->PlayAction("walk");
    EXPECT_EQ(SoundEffect::runningCount(), 0);
    EXPECT_EQ(heard(), 0);
}

// --- Time

TEST_F(SceneEffects, TimeStopsAndSlowsAndComesBack)
{
    rt::make<TimeStop>(5);
    world.driver.step(3);
    rt::make<TimeStop>(15);
    world.driver.step(14);
    EXPECT_TRUE(world.scene.pause());
    world.driver.step(2);
    EXPECT_FALSE(world.scene.pause());
    rt::make<TimeStop>(15)->Release();
    EXPECT_FALSE(world.scene.pause());

    rt::make<TimeSlow>(10, 2);
    rt::make<TimeSlow>(5, 30);
    rt::make<TimeSlow>(0, 30);
    world.driver.step(89);
    EXPECT_EQ(DisplayObject::globalFrameRate, 1 / 3.0);
    EXPECT_EQ(game::particle::Particle::nowPlayerSpeed, 1 / 3.0);
    world.driver.step();
    EXPECT_EQ(DisplayObject::globalFrameRate, 1);
    EXPECT_EQ(game::particle::Particle::nowPlayerSpeed, 1);
}

TEST_F(SceneEffects, FightersAreSlowedAndStoppedOneByOne)
{
    const auto hero = world.model(), foe = world.model();
    for (const auto& fighter : {hero, foe})
        world.scene.AddObject(fighter);
    const auto rateOf = [](const auto& fighter) {
        return fighter->buffs.HasBuffer("TimeSlowSingle") ? fighter->frameRate() : 0;
    };
    rt::make<TimeSlowSingle>(hero, 0.2, 2);
    rt::make<TimeSlowSingle>(hero, 0.3, 5);
    rt::make<TimeSlowSingle>(foe, 0.5, 2, 4);
    for (const auto& [frames, rates] : {std::pair{3, "0.3 0"}, {1, "0.3 0.5"}, {1, "0 0.5"}, {1, "0 0"}}) {
        world.driver.step(frames);
        EXPECT_EQ(rt::textOf(rateOf(hero), " ", rateOf(foe)), rates);
    }

    rt::make<OtherTimeStop>(hero, 100);
    rt::make<OtherTimeStop>(foe, 100);
    EXPECT_TRUE(foe->pause() && !hero->pause());
    world.scene.RemoveObject(hero->id);
    EXPECT_FALSE(foe->pause());
    rt::make<PlayerPause>(foe->id, 2);
    EXPECT_TRUE(foe->pause());
    world.driver.step(3);
    EXPECT_FALSE(foe->pause());
    foe->setLife(0);
    EXPECT_FALSE(rt::make<OtherTimeStop>(foe, 100)->isRunning());
}

// --- Show scenes

TEST_F(SceneEffects, AShowSceneOpensAndClosesAndLeavesNothingBehind)
{
    putSound("fight/bgm/7.mp3");
    world.putPicture("role/board/pic.png", 4, 4, {{"", {0, 0, 4, 4}, red}}); // which takes a frame
    world.putRole("role/board", "'texture':{'pic':{'url':'pic.png'},'TIHUAN.PNG':{'url':'shared/green.atf'}}");
    const auto file = tree(R"({'music':7, 'ziyuanlist':{'board':'role/board'},
        'methodArr':[{'type':'FogMethod','fogColor':255,'minDistance':900,'maxDistance':2000}],
        'show':[{'type':'par','className':'glow','x':900,'gangtiArr':[{'attri':'alpha','max':0.5,'speed':0.2}]},
                {'className':'board','x':0.9,'ishide':[1],'gangtiArr':[{'attri':'z','max':5,'speed':1,'repeat':true}]},
                {'url':'role/board','x':500,'noMethod':true,'xulie':{'textures':['pic','TIHUAN.PNG'],'frames':2}}]})");
    world.putFile("show/data", rt::json::write(file));
    world.load({"burst"}); // the player's own container stays
    world.driver.step(3);
    const int nodes = world.view->scene()->childCount();
    const auto& sounds = game::SoundManager::instance();
    world.reports.clear(); // of the table of sounds, which this world lacks

    for (int i = 0; i < 20; ++i) {
        const auto show = rt::make<game::SceneBae>();
        show->init("show/data", world.view);
        EXPECT_EQ(sounds.bgmResource(), "res/public/fight/bgm/7.mp3");
        if (i % 2) { // else it is closed while it still loads
            world.driver.step(3);
            const auto board = show->showList[0], lamp = show->showList[1];
            EXPECT_EQ(board->id, "sce1");
            expectNear(board->position(), {0, 0, 3});
            EXPECT_EQ(world.figureColor(), green);
            EXPECT_TRUE(board->GetFogMethod() && !lamp->GetFogMethod());
            EXPECT_EQ(lamp->body()->material()->picture()->name(), "shared/green.atf");
            world.driver.step();
            EXPECT_EQ(lamp->body()->material()->picture()->name(), "role/board/pic.png");
            EXPECT_EQ(show->parList[0]->particleObj()->alpha(), 0.5);
        }
        show->dispose();
        world.driver.step(3);
        EXPECT_EQ(world.view->scene()->childCount(), nodes);
        EXPECT_EQ(world.models3D.size() + ObjectAttri::runningCount() + SuperParticle::runningCount() +
                      XuLieObjEffect::runningCount(),
                  0);
        EXPECT_EQ(rt::GpuStage::instance().color + sounds.bgmKey(), 0U);
    }
    EXPECT_EQ(world.reports, std::vector<std::string>());
}

TEST_F(SceneEffects, TheCameraThatWasSwitchedOnLastSees)
{
    const auto usual = world.view->camera();
    const auto a = rt::make<game::CameraBase>(), b = rt::make<game::CameraBase>(), c = rt::make<game::CameraBase>();
    for (const auto& holder : {a, b, c}) {
        holder->init(world.view);
        holder->setActive(1);
    }
    b->dispose();
    EXPECT_EQ(world.view->camera(), c->camera3D());
    c->setActive(2);
    EXPECT_EQ(world.view->camera(), a->camera3D());
    a->setActive(0);
    EXPECT_EQ(world.view->camera(), usual);
}
