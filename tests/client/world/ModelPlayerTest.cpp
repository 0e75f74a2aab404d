// A model's life, its actions, its looks and what it carries.
#include "tests/client/world/SceneWorld.h"

#include "world/effect/SuperParticle.h"
#include "world/map/Map.h"

using namespace game::world;
using ModelPlayer = InScene;

// --- Loading

TEST_F(ModelPlayer, TheOldBodyStaysUntilTheNewOneComesAndDoesWhatWasAskedMeanwhile)
{
    world.putRole("role/green", "'texture':{'pic':{'url':'shared/green.atf'}},'baseAct':{'ready':" + framesOf(2) + "}");
    const auto model = world.model("role/green", {.syn = 0});
    world.listen(*model, WorldEvent::COMPLETE);
    // Without a body nothing can play, so the answer is false, but the wish is kept. When the body
    // comes it has no "unknown" and plays "ready" instead, with the angle cut from 30.9 to 30.
    EXPECT_FALSE(model->PlayAction("unknown", {.angle = 30.9}));
    world.driver.step(3);
    EXPECT_EQ(model->action(), "ready");
    EXPECT_EQ(model->angle(), 30);

    model->SetURL("role/none", {.syn = 0});
    // This address replaces the one before, which is why role/none brings no event. The keepTime
    // of 0 concerns the old role: it leaves the cache as soon as the new body is in.
    model->SetURL("role/man", {.syn = 0, .keepTime = 0});
    EXPECT_FALSE(model->PlayAction("walk"));
    EXPECT_EQ(world.figureColor(), green);
    world.driver.step(3);
    EXPECT_EQ(world.figureColor(), red);
    EXPECT_EQ(model->action(), "walk");
    EXPECT_EQ(world.news(), "complete{isFirst:1} complete{isFirst:0} ");
    EXPECT_FALSE(world.models3D.Has("role/green"));
    EXPECT_EQ(model->totalData()["fight"]["speed"], 13);
    EXPECT_THROW(model->SetURL(""), rt::Error);
}

TEST_F(ModelPlayer, ReleaseLeavesNothingWhateverWasUnderWay)
{
    world.putEffect("glow", -1);
    world.putRole("role/sword");
    world.putRole("role/armed", "'weapon':{'Bone_weapon_R':'role/sword','none':'role/sword'},'useShadow':1,"
                                "'particle':[{'className':'glow','contain':'leg_L'}]");
    world.putRole("role/ghost", "'mesh':'glow//fight/particle/glow/particle.awp'");
    world.load({"glow"});
    world.driver.step(3);
    const int nodes = world.view->scene()->childCount();

    for (const char* url : {"role/armed", "role/ghost"}) {
        // In the second round another model shows the same role, so the role must still be in the
        // cache after the release. The model that only loads starts no particle, hence a count of
        // one in both rounds.
        for (const bool onlyLoad : {false, true}) {
            const auto other = onlyLoad ? world.model(url) : nullptr, model = world.model(url, {.onlyLoad = onlyLoad});
            EXPECT_EQ(SuperParticle::runningCount(), 1);
            model->carried.GetSkeletonPoseSprite("visibleCon");
            model->heightAreas.AddHeightAreaCircle({}, 30);
            // Leaves a load under way, so that the release below also has to withdraw it: no
            // "complete" may follow.
            model->SetURL("role/man", {.syn = 0});
            world.listen(*model, WorldEvent::RELEASE);
            world.listen(*model, WorldEvent::COMPLETE);
            model->Release(0);
            // A second release does nothing, and "release" is heard once.
            model->Release(0);
            world.driver.step(3);
            EXPECT_EQ(world.news(), "release ");
            EXPECT_EQ(world.models3D.Has(url), onlyLoad);
        }
        // The other model was never released by hand; dropping its last reference is enough. None
        // of the counts can be negative, so a sum of 0 means that each of them is 0.
        EXPECT_EQ(world.models3D.size() + SuperParticle::runningCount() + int(Map::instance().heightAreas().size()), 0)
            << url;
        EXPECT_EQ(world.view->scene()->childCount(), nodes);
    }
}

TEST_F(ModelPlayer, OfTwoLoadsUnderOneIdTheLastOneCounts)
{
    const auto first = world.model("role/man", {.syn = 0}), second = world.model("");
    second->id = first->id;
    second->SetURL("role/man", {.syn = 0});
    // The second load has taken over the id in the queue. Releasing the first model must not
    // withdraw a request that is no longer its own.
    first->Release(0);
    world.driver.step(3);
    EXPECT_TRUE(second->body());
}

// --- Actions

TEST_F(ModelPlayer, EveryWholeFrameIsHandedOverOnce)
{
    // The bare numbers are frames handed over, those between bars the position after each update.
    // "walk" has the frames 0 to 7, so an end of 99 is cut to 7. At speed 1.5 from frame 5, the
    // first update hands over 5 and 6 and stops at 6.5; the next passes 7 and starts again at 5.
    const std::tuple<double, ActionPlay, const char*> cases[] = {
        {1, {}, "0 1 |1| 2 |2| 3 |3| 4 |4| "},
        {0.5, {}, "0 |0.5| 1 |1| |1.5| 2 |2| "},
        {2, {}, "0 1 2 |2| 3 4 |4| 5 6 |6| 7 0 |0| "},
        {1.5, {.beginFrame = 5, .endFrame = 99}, "5 6 |6.5| 7 5 |5| 6 |6.5| 7 5 |5| "},
        {2, {.beginFrame = 5, .times = 0}, "5 6 7 |7| |7| |7| |7| "},
        {1, {.beginFrame = 99, .times = 1, .endFrame = 1}, "0 1 |1| 0 |0| 1 |1| |1| "},
        {1, {.beginFrame = 6, .forceBeginFirst = 2}, "6 7 |7| 2 |2| 3 |3| 4 |4| "},
        {1, {.times = 0, .endFrame = 1, .goOn = true}, "0 1 |1| 1 2 |2| 3 |3| 4 |4| "},
        {1, {.beginFrame = 5, .endFrame = 2}, "5 5 |5| 5 |5| 5 |5| 5 |5| "},
    };
    for (const auto& [speed, how, expected] : cases) {
        const auto model = world.model();
        // The three rates are multiplied: speed * 4 * 0.5 * 0.5 gives the plain speed again, so
        // each of them has to take part.
        model->setFrameRate(speed * 4);
        model->SetActionFrameRate("walk", 0.5);
        DisplayObject::globalFrameRate = 0.5;
        EXPECT_TRUE(model->PlayAction("walk", how));
        for (int i = 0; i < 4; ++i) {
            world.update(*model);
            EXPECT_EQ(model->Update(), 0) << "once a frame";
            model->handed += rt::textOf("|", model->currentFrame(), "| ");
        }
        EXPECT_EQ(model->handed, expected);
    }
}

TEST_F(ModelPlayer, ACallbackMayStartAnotherActionOrEndTheModel)
{
    const auto model = world.model();
    world.listen(*model, WorldEvent::CHANGE_ACTION);
    const auto rest = [&](DisplayObject& done, const std::string& action, int angle, int frame) {
        world.heard += rt::textOf(action, " ", angle, " ", frame, " ");
        done.PlayAction("ready");
    };
    // The callback starts another action from within the update that ended this one. Of the 20
    // updates only one may call it, and goOn must not carry on with "walk" afterwards.
    model->PlayAction("walk", {.angle = 90, .times = 0, .callback = rt::handler(&world, rest), .goOn = true});
    world.update(*model, 20);
    EXPECT_EQ(world.news(),
              "changeAction{oldAction:ready,newAction:walk} walk 90 7 changeAction{oldAction:walk,newAction:ready} ");

    // "oppo" turns the model round, from 90 to 270. The callback then releases the model in the
    // middle of its own update; the reference held here keeps the object alive to be asked
    // afterwards.
    model->FrameJump(tree("{'action':'walk','frame':6,'angle1':'oppo'}"),
                     rt::handler(&world, [](DisplayObject& done) { done.Release(0); }));
    EXPECT_EQ(model->angle(), 270);
    world.update(*model, 3);
    EXPECT_FALSE(model->valid());
    EXPECT_EQ(world.reports.size(), 0U);
}

TEST_F(ModelPlayer, ItTurnsFreezesAndIsHeldUpByItsLogic)
{
    const auto model = world.model();
    model->PlayAction("walk");
    world.update(*model, 2);
    // The same action with a new angle only turns the model: it is not started again, so the frame
    // stays at 2.
    EXPECT_FALSE(model->PlayAction("walk", {.angle = 60}));
    EXPECT_EQ(model->currentFrame(), 2);
    // The logic forbids frame 4, so two updates from frame 2 get no further than 3.
    model->stopsAt = 4;
    world.update(*model, 2);
    EXPECT_EQ(model->currentFrame(), 3);
    EXPECT_EQ(model->body()->rotationY(), 60);

    // Set only after the rotation was checked, since in this mode GetActionAngle makes 22.5 out of
    // 60.
    model->angleMode = DisplayObject::ANGLE_MODE_2D;
    for (const auto& [facing, shown] : {std::pair{60.0, 22.5}, {100, 157.5}, {180, 180}, {200, 192.25}, {300, 348.75}})
        EXPECT_EQ(model->GetActionAngle(facing), shown);

    // A range of its own starts the running action anew. A forced action then keeps out a plain
    // request, but one with beginFrame -1 gets through, and after that "ready" needs no force.
    EXPECT_TRUE(model->PlayAction("walk", {.beginFrame = 5, .endFrame = 5}));
    EXPECT_TRUE(model->PlayAction("ready", {.forcePlay = true}));
    EXPECT_FALSE(model->PlayAction("walk"));
    EXPECT_TRUE(model->PlayAction("walk", {.beginFrame = -1}));
    EXPECT_TRUE(model->PlayAction("ready"));
    // The name comes from the model that is about to change its action, and must come through
    // whole.
    EXPECT_TRUE(model->PlayAction(model->action(), {.forcePlay = true}));
    EXPECT_EQ(model->action(), "ready");
}

TEST_F(ModelPlayer, FramesChooseThePoseAndActionsTheirTextures)
{
    world.putRole("role/actor",
                  "'texture':{'pic':{'url':'shared/red.atf'},'rage':{'url':'shared/green.atf'}},'baseAct':{'ready':" +
                      framesOf(2) +
                      ",'roar':{'extendAction':1,'url':'walk','texture':[{'subMesh':0,'texture':'rage'}],'show':["
                      "{'fight':{'attacState':2,'frame_trigger':[{'id':'motion','frameRate':5,'duration':4},"
                      "{'id':'motion','frameRate':0,'duration':4},{'id':'motion','frameRate':20,'duration':1}]}},"
                      "{'fight':{'displayFrame':3}}]}}");
    const auto model = world.model("role/actor");
    model->PlayAction("roar");
    EXPECT_EQ(model->attacState, 2);
    EXPECT_EQ(model->GetActionFrameLength("roar"), 9);
    EXPECT_EQ(world.figureColor(), green);
    world.update(*model);
    // The second entry of "roar" asks for displayFrame 3. The hip stands 300 away at frame 1 of
    // "walk", so 900 shows that the pose is that of frame 3 and not of the frame being played.
    EXPECT_EQ(model->GetSkeletonPoseByName("Bip001").x, 900);
    // An action without textures of its own must bring back those the one before replaced.
    model->PlayAction("ready");
    EXPECT_EQ(world.figureColor(), red);
}

// --- Looks

TEST_F(ModelPlayer, TheShadowFollowsTheHipAndShrinksWithHeight)
{
    world.putRole("role/shaded",
                  "'useShadow':0,'fight':{'useShadow':3},'shadowScale':3,'shadowScaleX':2,'dfAniDataList':1");
    const auto model = world.model("role/man");
    EXPECT_EQ(model->useShadow(), DisplayObject::SHADOW_NONE);
    model->SetURL("role/shaded");
    EXPECT_EQ(model->useShadow(), DisplayObject::SHADOW_PLANE);
    model->setScaleX(4);
    model->setScaleX(0.5);
    // The fade follows 1.009 - 0.003 * height and does not go below 0.1: 153 gives 0.55, while 400
    // would give -0.191. The width is shadowScaleX 2 times the model's 0.5 times the fade, the
    // depth 3 times the fade. The shadow keeps its height of 3 however high the model is.
    for (const auto& [height, fade] : {std::pair{0.0, 1.009}, {153, 0.55}, {400, 0.1}}) {
        model->setY(height);
        model->PlayAction("walk", {.angle = 90, .forcePlay = true});
        world.update(*model);
        EXPECT_NEAR(model->shadow()->material()->alpha, fade, 1e-9);
        EXPECT_NEAR(model->shadow()->scaleX(), fade, 1e-9);
        EXPECT_NEAR(model->shadow()->scaleZ(), 3 * fade, 1e-9);
        game::particle::expectNear(model->shadowContain()->position(), {0, 3, -300});
    }

    model->fixedBody = 1;
    model->setVisible(false);
    // Changed while the model is hidden, the scale must reach the shadow once it is shown again.
    // The height is still 400, so the width is 2 * 5 * 0.1 = 1.
    model->setScaleX(5);
    world.update(*model);
    model->setVisible(true);
    world.update(*model);
    EXPECT_NEAR(model->shadow()->scaleX(), 1, 1e-9);

    model->setUseShadow(DisplayObject::SHADOW_CAST);
    EXPECT_TRUE(model->body()->castsShadows && !model->shadow()->visible());
}

TEST_F(ModelPlayer, TheThreeRevealStatesDiffer)
{
    const auto background = world.figureColor();
    const auto model = world.model("");
    // Set before there is a body, so the state has to be kept and applied when the body comes.
    model->setRevealState(0);
    model->SetURL("role/man");
    EXPECT_EQ(world.figureColor(), background);
    model->setReveal(DisplayObject::REVEAL_SILHOUETTE);
    EXPECT_EQ(world.figureColor(), 0xFF0A48F5);
    model->setReveal(DisplayObject::REVEAL_PLAIN);
    EXPECT_EQ(world.figureColor(), red);
    EXPECT_FALSE(model->body()->material()->xrayMethod);

    // For the master, the plain state looks the same but keeps the x-ray method on its material;
    // other models lose it.
    SceneObject::master = model.get();
    model->setReveal(DisplayObject::REVEAL_SILHOUETTE);
    model->setReveal(DisplayObject::REVEAL_PLAIN);
    EXPECT_EQ(world.figureColor(), red);
    EXPECT_TRUE(model->body()->material()->xrayMethod);
}

TEST_F(ModelPlayer, ItFadesNearThePlayerAndComesBack)
{
    const auto hero = world.model(), tree = world.model();
    SceneObject::master = hero.get();
    tree->setAlphaRadius(100);
    // The radius itself counts as outside: 99 fades the model, 100 does not. The second row at 99
    // checks that the fading stops at 0.5. Eight rounds give the change time to finish.
    for (const auto& [away, alpha] : {std::pair{99.0, 0.5}, {99, 0.5}, {100, 1}}) {
        hero->setZ(away);
        for (int i = 0; i < 8; ++i) {
            world.update(*tree);
            world.driver.step();
        }
        EXPECT_EQ(tree->alpha(), alpha);
    }
}

// --- What it carries

TEST_F(ModelPlayer, FollowersStayWithTheirJointsWhileTheyHoldSomething)
{
    world.putEffect("glow", -1);
    const auto model = world.model();
    // Both particles hang on one follower of the joint, which stays in the scene until the second
    // is taken away. A joint that does not exist gives nothing.
    const auto one = model->carried.AddParticle("Bone_weapon_R", tree("{'className':'glow'}"));
    const auto two = model->carried.AddParticle("Bone_weapon_R", tree("{'className':'glow'}"));
    EXPECT_FALSE(model->carried.AddParticle("null", tree("{'className':'glow'}")) ||
                 model->carried.GetSkeletonPoseSprite("tail"));
    const auto hand = model->carried.GetSkeletonPoseSprite("Bone_weapon_R", false);
    model->PlayAction("walk", {.angle = 90});
    world.update(*model);
    game::particle::expectNear(hand->position(), {-30, 140, -330});

    model->carried.HideSkelenSpByName({"Bone_weapon_R"});
    model->SetPointValue("visible", false);
    // Showing the model again must not bring back a follower that was hidden by name; the next
    // action does.
    model->setVisible(true);
    EXPECT_FALSE(hand->visible());
    model->PlayAction("ready");
    EXPECT_TRUE(hand->visible());

    model->carried.DelParticle(one);
    EXPECT_TRUE(hand->parent());
    model->carried.DelParticle(two);
    EXPECT_FALSE(hand->parent());
}

TEST_F(ModelPlayer, TheMapKnowsItsAreasWhileItIsShown)
{
    const auto& areas = Map::instance().heightAreas();
    const auto model = world.model(), other = world.model();
    model->heightAreas.setHeightArea(rt::Rect{0, 0, 10, 10});
    // The second area replaces the first under the same id, so one area with a depth of 20 is
    // left.
    model->heightAreas.setHeightArea(rt::Rect{0, 0, 20, 20});
    model->setVisible(false);
    EXPECT_EQ(areas.size(), 0U);
    model->setVisible(true);
    ASSERT_EQ(areas.size(), 1U);
    EXPECT_EQ(areas.at(model->heightAreas.heightAreaID())->depth, 20);

    model->heightAreas.AddHeightAreaCircle({}, 30);
    // The scale doubles the radius of 10 to 20. With the 30 of the other circle they touch up to a
    // distance of 50, so 49 hits and 51 does not.
    other->setScaleX(2);
    const auto ball = areas.at(other->heightAreas.AddHeightAreaCircle({}, 10));
    EXPECT_TRUE(model->heightAreas.CheckHeightArea(*ball, {49, 0, 0}));
    EXPECT_FALSE(model->heightAreas.CheckHeightArea(*ball, {51, 0, 0}));
}

TEST_F(ModelPlayer, AParticleModelRepeatsAndLeavesSharedFramesAlone)
{
    world.putEffect("puff", 1);
    const auto frame = tree("{'fight':{'breakoff_enmy':1}}");
    const auto model = world.model("");
    model->loadParam =
        tree("{'data':{'ver':'2.00','mesh':'puff//fight/particle/puff/particle.awp','baseAct':{'hit':{}}}}");
    // The frame is put in as the object itself, not as text, so the model shares it with the test.
    // What the model changes for its own currentData must not show up in it.
    model->loadParam["data"]["baseAct"]["hit"].set("show", rt::array({frame}));
    model->particleRepleat = true;
    model->SetURL("role/puff");
    model->PlayAction("hit", {.angle = 45});
    EXPECT_EQ(rt::json::write(model->currentData()), "{\"breakoff_self\":0}");
    EXPECT_EQ(frame["fight"]["breakoff_enmy"], 1);
    // There is no skeleton to turn, so the container takes the angle.
    EXPECT_EQ(model->bodyContainer()->rotationY(), 45);

    const auto first = model->particle();
    world.scene.Start();
    // Sixteen steps outlast the effect. Its first particle has ended, and because of
    // particleRepleat a new one must be running in its place.
    world.driver.step(16);
    EXPECT_FALSE(first->valid());
    EXPECT_TRUE(model->particle()->particleObj());
}
