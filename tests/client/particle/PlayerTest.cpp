// Effects from their files to the screen, and off it again.
#include "particle/ParticleResource.h"
#include "particle/entities/FollowParticleContainer.h"
#include "runtime/scene/ModelFile.h"
#include "runtime/scene/Shapes.h"
#include "tests/client/particle/Effects.h"

namespace game::particle {
namespace {

using rt::scene::Container;

// Loops, so its plane still covers the middle of the picture however many steps a test takes.
const Entry endless{.time = "'usesDuration':true,'usesLooping':true,'startTime':<1 0>,'duration':<1 1>"};
// The curve spreads the start times, so the two particles are not born together, and a duration of
// 5 keeps the first alive while the second appears.
const Entry trail{.nodes = "<ParticleFollowNode >",
                  .time = "'usesDuration':true,'duration':<1 5>,"
                          "'startTime':<OneDCurveValue 'anchorDatas':[{'x':0,'y':0},{'x':1,'y':1}]>",
                  .copies = "'num':2,'shape':<PlaneShape 'width':9,'height':9>"};

class ParticlePlaying : public testing::Test
{
protected:
    // An atlas whose left half is green and whose right half is blue.
    std::string paintedWith(const std::string& name, const std::string& region, const std::string& ending = "atf")
    {
        // The sheet is written into the folder of this name, so the effect returned must be put
        // under the same name.
        const auto folder = EffectWorld::folder(name);
        world->putPicture(folder + "sheet." + ending, 16, 8, {{"", {0, 0, 8, 8}, green}, {"", {8, 0, 8, 8}, blue}});
        world->files.putValue(
            "app/res/public/" + folder + "sheet.xml",
            described("{'left':{'x':0,'y':0,'width':8,'height':8},'right':{'x':8,'y':0,'width':8,'height':8}}"));
        Entry entry = endless;
        // No file of this name is written. It names a region listed in sheet.xml and ends in .png
        // even when the sheet is an atf.
        entry.material = "<TextureMaterial 'url':'" + region + ".png'>";
        return effectOf({entry}, "'sourceData':{'xml':['sheet.xml'],'" + ending + "':['sheet." + ending + "']}");
    }
    // The centre of the default picture of 120 by 80.
    static std::uint32_t middle() { return PictureWorld::colorAt(60, 40); }
    bool isThere(const std::string& id) const { return bool(player.GetParticle(id)); }

    // Declared first because the references below are bound through it.
    const rt::Ref<EffectWorld> world = rt::make<EffectWorld>();
    ParticlePlayer& player = world->player;
    ResourceManager& cache = world->cache;
    rt::Driver& driver = world->driver;
};

} // namespace

// --- Loading

TEST_F(ParticlePlaying, ABrokenEffectFailsAloneAndTheQueueGoesOn)
{
    const auto listing = [](const std::string& files) { return effectOf({{}}, "'sourceData':{" + files + "}"); };
    // Each broken effect is paired with a part of the report it must cause.
    const std::pair<std::string, const char*> broken[] = {
        {listing("'atf':['absent.atf']"), "absent.atf素材不存在"},
        {listing("'atf':['junk.atf']"), "junk.atf"},
        {listing("'png':['junk.png']"), "junk.png"},
        {listing("'model':['junk.kv9']"), "junk.kv9"},
        {listing("'atf':['junk.ATF']"), "格式不对了"},
        {effectOf({{.material = "<TextureMaterial 'url':'absent.atf'>"}}), "resolveDependencyFailure absent.atf"},
        {"{}", "animationDatas"},
        {"7", "particleInitError"},
    };
    for (const char* ending : {"atf", "png", "kv9"})
        world->putFile(EffectWorld::folder("bad") + "junk." + ending, "junk");
    world->put("first", effectOf({{}}));
    // This effect is stored as AMF3 behind the letters GD while the others are JSON, so both forms
    // are read in one queue.
    world->putFile(EffectWorld::folder("last") + "particle.awp",
                   rt::textOf("GD", rt::textIn(rt::amf3::encode(described(effectOf({{}}))))));
    for (const auto& [effect, cause] : broken) {
        SCOPED_TRACE(effect);
        world->put("bad", effect);
        world->load({"first", "bad", "absent", "last"});
        // Queued behind the list that fails, to show that a failure does not hold up the next.
        world->load({"last"});
        driver.step(3);
        // The first list is answered under its first name although that effect is sound; the names
        // after "failed" are the culprits.
        EXPECT_EQ(std::exchange(world->answers, ""), "first failed bad absent;last ok;");
        const auto told =
            std::ranges::find_if(world->reports, [](auto& line) { return line.find("bad/particle.awp") != line.npos; });
        ASSERT_NE(told, world->reports.end());
        EXPECT_NE(told->find(cause), told->npos) << *told;
        EXPECT_TRUE(ParticleResource::getParticleResourceData("bad.awp").isNull());
        EXPECT_TRUE(player.CreateParticle("a", "first") && player.CreateParticle("b", "last"));
        EXPECT_FALSE(player.CreateParticle("c", "bad"));
        // Forgets the loaded effects, so the next round reads its own bad file; emptying the
        // reports keeps an old line from passing for the new cause.
        player.Clear();
        world->reports.clear();
    }
}

TEST_F(ParticlePlaying, AllOfAListAreDrawnUnseenForTwoFramesWhenOneWasNew)
{
    const auto ground = middle();
    // Leaves the effect loaded but without any instance, which is where the next load starts.
    player.DeleteParticle(world->play("old", effectOf({{}}))->id);
    world->put("new", effectOf({{}}));
    world->load({"old"});
    // Nothing in the list was new, so no unseen instance was made.
    EXPECT_EQ(cache.refCount("old"), 0);

    // Asks for three unseen instances of this effect, numbered 0 to 2, which is why new2 is looked
    // for below.
    ParticlePlayer::particleCacheNum["new"] = 3;
    world->load({"old", "new"});
    // One answer each from the load inside play(), the load of old alone and the load of both,
    // which is answered under its first name.
    EXPECT_EQ(world->answers, "old ok;old ok;old ok;");
    driver.step();
    EXPECT_TRUE(isThere("just_for_preRender_old0") && isThere("just_for_preRender_new2"));
    // The instances exist during this frame, yet the picture must not show them.
    EXPECT_EQ(middle(), ground);
    driver.step();
    EXPECT_EQ(cache.refCount("old") + cache.refCount("new"), 0);
}

TEST_F(ParticlePlaying, ClearingTellsThoseWhoWaitAndCancelsTheirLoads)
{
    world->put("late", effectOf({{}}));
    world->put("pictured", paintedWith("pictured", "left", "png"));
    for (const char* running : {"late", "pictured"}) {
        // With syn at 0 the load is still under way when the call returns, so there is something
        // to cancel.
        world->load({running}, described("{'syn':0}"));
        world->load({"absent"});
        EXPECT_EQ(world->answers, "");
        player.Clear();
        // Steps on past the clearing, so a load that was not really cancelled would have time to
        // bring the effect in after all.
        driver.step(4);
        EXPECT_EQ(std::exchange(world->answers, ""),
                  rt::textOf(running, " failed ", running, ";absent failed absent;"));
        EXPECT_FALSE(player.HasParticle(running));
    }
    // Options for a single effect stand under its name beside syn; isShowAll changes the draw
    // style checked below.
    world->load({"late"}, described("{'syn':0,'late':{'isShowAll':1}}"));
    driver.step(2);
    EXPECT_EQ(world->answers, "late ok;");
    EXPECT_EQ(player.CreateParticle("a", "late")->particleMeshes()[0]->drawStyle, "particle");
}

TEST_F(ParticlePlaying, AnEffectIsFreedOnlyWithoutInstancesAndThoseOutliveAClearing)
{
    const auto ground = middle();
    const auto first = world->play("e", paintedWith("e", "left"));
    const auto second = player.CreateParticle("e", "e");
    EXPECT_FALSE(first->parent()) << "its id was taken";
    // Has no effect while an instance lives. The count of 1 is the second instance, as the first
    // gave up its share when its id was taken.
    player.ReleaseParticles({"e"});
    EXPECT_EQ(cache.refCount("e"), 1);

    // With false the effect is forgotten but its running instance stays on the screen.
    player.Clear({}, false);
    EXPECT_FALSE(player.HasParticle("e"));
    EXPECT_EQ(middle(), green);
    // Loads the effect afresh under the same name while an instance of the forgotten one still
    // runs. Deleting that instance must not lower the count of the new effect, or it could be
    // freed while in use.
    world->load({"e"});
    player.DeleteParticle("e");
    EXPECT_EQ(cache.refCount("e"), 1) << "the unseen instance of its namesake";
    driver.step(2);
    EXPECT_EQ(middle(), ground);
    // The same call that did nothing above now frees the effect, since its count is down to 0.
    player.ReleaseParticles({"e"});
    EXPECT_FALSE(player.HasParticle("e"));
}

// --- Pictures

TEST_F(ParticlePlaying, ARegionShowsItsOwnColoursAlsoAfterTheGpuWasLostOrFreed)
{
    for (const auto& [region, ending, color] : {std::tuple{"left", "atf", green}, {"right", "png", blue}}) {
        SCOPED_TRACE(ending);
        auto material = world->play(region, paintedWith(region, region, ending))->particleMeshes()[0]->material();
        // Keeps only a weak reference and lets the material go, because a strong one held here
        // would keep the texture alive and defeat the check after the clearing.
        const rt::Weak texture = rt::refCast<rt::scene::TextureMaterial>(std::exchange(material, nullptr))->texture;
        // Three points across the plane, so a region that let in the other half of the sheet would
        // be noticed.
        for (const int x : {50, 60, 70})
            EXPECT_EQ(world->colorAt(x, 40), color);
        driver.loseGpu();
        driver.step(10);
        EXPECT_EQ(middle(), color);

        // The texture goes, but the effect stays playable: the next instance is made without a
        // load and has to get its picture back.
        player.Clear({region});
        EXPECT_FALSE(texture.lock());
        player.CreateParticle("again", region);
        EXPECT_EQ(middle(), color);
        player.Clear();
    }
}

TEST_F(ParticlePlaying, EveryShapeIsDrawnFromOutside)
{
    rt::scene::Model model;
    model.parts = {{"body", rt::scene::makeBox(300, 300, 300)->data()}};
    world->putFile(EffectWorld::folder("e") + "box.kv9", rt::textIn(rt::scene::writeModel(model)));
    ParticlePlayer::particleNoXmlMode = true;
    for (const std::string shape :
         {"<CubeShape 'width':300,'height':300,'depth':300>", "<SphereShape 'radius':200>",
          "<CylinderShape 'topRadius':100,'bottomRadius':200,'height':300>", "<ExternalShape 'url':'box.kv9'>"})
    {
        const Entry solid{.copies = "'num':1,'shape':" + shape};
        // The values follow the order of Entry's fields: nodes, time, material, copies. This small
        // blue plane lies at the centre of the solid, so blue in the middle would mean that the
        // near side of the shape was not drawn.
        const Entry inside{"<ParticleBillboardNode >,<ParticleRotateToHeadingNode >", solid.time,
                           "<ColorMaterial 'color':255>", "'num':1,'shape':<PlaneShape 'width':90,'height':90>"};
        world->play("e", effectOf({solid, inside}));
        EXPECT_EQ(middle(), 0xFFFF0000) << shape;
        // Each round reuses the name e, so the loaded effect must go before the next file is
        // played.
        player.Clear();
    }
}

// --- Instances

TEST_F(ParticlePlaying, MeshesRunOnOneClockAndEventsFireOnceAfterEachStart)
{
    // Goes in beside the data and therefore starts with a comma.
    const Entry late{.more = ",'property':{'data':{'timeOffset':<1 0.2>,'playSpeed':<1 2>,'position':" + xyz(5, 0, 0) +
                             "}}"};
    // The events are listed out of time order on purpose: go at 0 must still be heard before hit
    // at 0.5.
    const auto effect =
        world->play("e", effectOf({endless, late}, "", "{'occurTime':0.5,'name':'hit'},{'occurTime':0,'name':'go'}"));
    std::string heard;
    const auto hear = [&](rt::Event& event) {
        heard += static_cast<ParticleGroupEvent&>(event).eventProperty.customName + " ";
    };
    // Added after the instance was made but before a step, so the event at 0 is not missed.
    effect->animator()->addEventListener(ParticleGroupEvent::OCCUR, rt::handler(world.get(), hear));
    for (int run = 0; run < 2; ++run) {
        // Six steps at normal speed make 0.4 s, so one step is about 0.067 s; other tests here
        // count on that.
        driver.step(6);
        EXPECT_NEAR(world->momentOf(*effect, 0).age, 0.4, 0.002);
        EXPECT_NEAR(world->momentOf(*effect, 1).age, 0.6, 0.004);
        // Comes to 2.4 s in all. The first mesh has looped by then, yet each event is heard once
        // per start.
        driver.step(30);
        EXPECT_EQ(std::exchange(heard, ""), "go hit ");
        effect->animator()->start();
    }
    // Begun at 600 the run is already past both events, so neither is heard.
    effect->animator()->setBeiginTime(600);
    driver.step(5);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(effect->particleMeshes()[1]->x(), 5);
}

TEST_F(ParticlePlaying, AnOwnerMayDeleteAnInstanceAtItsEvent)
{
    int heard = 0;
    // Deletes the instance from within its own event. The second event is due at the same moment
    // and must not reach the listener any more, hence a count of 1.
    const auto end = [&] { ++heard, player.DeleteParticle("e"); };
    world->play("e", effectOf({trail}, "", "{'occurTime':0.1},{'occurTime':0.1}"))
        ->animator()
        ->addEventListener(ParticleGroupEvent::OCCUR, rt::handler(world.get(), end));
    driver.step(5);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(cache.refCount("e"), 0);
    EXPECT_EQ(world->reports, std::vector<std::string>{});
}

TEST_F(ParticlePlaying, WhatAnOwnerChangesShowsOnHisInstanceAlone)
{
    // Stands at z 100, behind the wall at 0 as the camera sees it, so without setMeshTop the wall
    // hides it.
    const auto behind = world->play("e", paintedWith("e", "left"), {.position = {0, 0, 100}});
    const auto wall = world->play("wall", effectOf({endless}));
    behind->setMeshTop(1);
    EXPECT_EQ(middle(), green);
    // The name m is the one Entry::text() gives to each mesh.
    behind->resetTextureByName("m", rt::GpuTexture::fromColor(blue));
    EXPECT_EQ(middle(), blue);
    behind->setMeshTop(0);
    EXPECT_EQ(middle(), 0xFFFF0000);
    wall->SetMeshVisible("m", false);
    EXPECT_EQ(middle(), blue);
    behind->setAlpha(0);
    // Made from the same effect after the changes. It shows the green of the file, so neither the
    // new texture nor the alpha has reached what instances share.
    player.CreateParticle("other", "e", {.position = {0, 0, 200}});
    EXPECT_EQ(middle(), green);
}

TEST_F(ParticlePlaying, AnInstanceTakesItsFilesPlaceAndSpeed)
{
    const auto effect = world->play(
        "e",
        effectOf({{}, {}}, "'inverseOrder':true,'dynamicData':{'scale':2,'scaleY':3,'rotationZ':10,'playSpeed':0.5}"),
        {.scale = 2, .rotation = {0, 180, 5}});
    // File and placing combine: 2 * 2 is 4 and 3 * 2 is 6 for the scales. The angles 10 and 5 add
    // up to 15, and the half turn about y reverses the sign. The speed is the file's own.
    expectNear({effect->scaleX(), effect->scaleY(), effect->rotationZ(), effect->animator()->playSpeed()},
               {4, 6, -15, 0.5});
    // The file asks for inverse order, so the second mesh is the first child.
    EXPECT_EQ(effect->childAt(0), effect->particleMeshes()[1]);
    // Bounds of 0.5 in the file become a radius of 500, a factor of 1000.
    EXPECT_EQ(effect->particleMeshes()[0]->boundingSphere->radius, 500);

    player.UpParticleSystemSpeed(4);
    // A speed of 0 is ignored. The 4 stays in force and multiplies the file's 0.5, giving 2, also
    // for instances made later.
    player.UpParticleSystemSpeed(0);
    EXPECT_EQ(effect->animator()->playSpeed(), 2);
    EXPECT_EQ(effect->GetParticleTotalTime(), 0.25);
    EXPECT_EQ(player.CreateParticle("later", "e")->animator()->playSpeed(), 2);
}

TEST_F(ParticlePlaying, AStoppedInstanceGoesOnWhereItStoodAndIsDeletedWhenItsTimeIsUp)
{
    const auto looping = world->play("loop", effectOf({endless}));
    const auto effect = world->play("e", effectOf({{}}));
    // About 1.3 s, longer than the effect lasts.
    driver.step(20);
    EXPECT_TRUE(isThere("e")) << "its owner deletes one that was never stopped";

    const auto again = player.CreateParticle("e", "e");
    driver.step(6);
    // Stopping a second time must not disturb what the first stop recorded. The 40 steps in
    // between leave the age at 0.4.
    for (int i = 0; i < 2; ++i) {
        player.stopParticleByName("e");
        player.stopParticleByName("loop");
        driver.step(20);
    }
    EXPECT_NEAR(world->momentOf(*again).age, 0.4, 0.002);
    player.resumeParticleByName("e");
    player.resumeParticleByName("loop");
    driver.step(3);
    EXPECT_NEAR(world->momentOf(*again).age, 0.6, 0.002);
    player.UpParticleSystemSpeed(2); // 0.4 s are left, and pass in half the time
    // Two steps are 0.13 s and use up 0.27 of the 0.4 at double speed; two more pass the end.
    driver.step(2);
    EXPECT_TRUE(isThere("e"));
    driver.step(2);
    EXPECT_FALSE(isThere("e"));
    // A looping effect has no end, so resuming it must not set a time for its deletion.
    driver.step(30);
    EXPECT_TRUE(isThere("loop"));

    player.CreateParticle("e", "e");
    player.stopParticleByName("e");
    player.resumeParticleByName("e");
    // Takes the id of a resumed instance whose deletion is pending; that deletion must not strike
    // the newcomer.
    player.CreateParticle("e", "e");
    driver.step(30);
    EXPECT_TRUE(isThere("e")) << "no timer of the instance before it";
}

TEST_F(ParticlePlaying, LinkedCopiesStandAroundAnInstanceAndGoWithIt)
{
    const auto effect = world->play(
        "e",
        effectOf({{}}, "'animationData':{'number':2,'particle0':{'position':[10,0,0]},'particle1':{'timeOffset':210}}"),
        {.position = {0, 50, 0}, .scale = 2, .rotation = {0, 90, 0}});
    const auto beside = player.GetParticle("e_link_0"), late = player.GetParticle("e_link_1");
    // The offset of 10 is doubled by the scale to 20, and the quarter turn about y carries it from
    // x to negative z. The height of 50 is the instance's own.
    expectNear(beside->sceneTransform().position(), {0, 50, -20});
    driver.step(6);
    EXPECT_NEAR(world->momentOf(*beside).age - world->momentOf(*late).age, 0.2, 0.01);
    effect->setAlpha(0.5);
    effect->setVisible(false);
    EXPECT_EQ(late->alpha(), 0.5);
    // Visibility is set on the parent of the linked copy, while alpha is set on the copy itself.
    EXPECT_FALSE(late->parent()->visible());

    // The instance and its two linked copies each hold the effect.
    EXPECT_EQ(cache.refCount("e"), 3);
    player.DeleteParticle("e");
    EXPECT_EQ(cache.refCount("e"), 0);
    EXPECT_FALSE(isThere("e_link_1"));
}

TEST_F(ParticlePlaying, ATrailStaysWhereItsContainerWas)
{
    const auto runner = rt::make<Container>();
    runner->setScale(2, 2, 2);
    world->view->scene()->addChild(runner);
    const auto effect = world->play("e", effectOf({trail, {}}), {.position = {0, 10, 0}, .container = runner});
    // Takes a particle's place through its mesh's transform, so that particles of different meshes
    // can be compared in world coordinates.
    const auto inWorld = [&](std::size_t mesh, int particle) {
        return effect->particleMeshes()[mesh]->sceneTransform().transform(
            world->momentOf(*effect, mesh, particle).place);
    };
    // Five steps at each place: the first particle is born while the runner is at 100, the second
    // after it has moved to 300.
    for (const double x : {100, 300}) {
        runner->setX(x);
        driver.step(5);
    }
    // The first particle stays at 100 although the runner has gone on. The height of 10 is doubled
    // to 20 by the runner's scale. The second mesh has no follow node, so its particle goes along
    // to 300.
    expectNear(inWorld(0, 0), {100, 20, 0});
    expectNear(inWorld(0, 1), {300, 20, 0});
    expectNear(inWorld(1, 0), {300, 20, 0});

    effect->setVisible(false);
    EXPECT_FALSE(effect->parent()->visible());
    const int inScene = world->view->scene()->childCount();
    player.DeleteParticle("e");
    // An instance with a trail also has a child directly in the scene, which must go with it, just
    // as the runner must be left empty.
    EXPECT_EQ(world->view->scene()->childCount(), inScene - 1);
    EXPECT_EQ(runner->childCount(), 0);
}

TEST_F(ParticlePlaying, AFollowContainerTellsItsMeshesWhereItStands)
{
    const auto effect = world->play("e", effectOf({trail, {}}));
    const auto mesh = effect->particleMeshes()[0];
    const auto holder = rt::make<FollowParticleContainer>();
    // This mesh comes from the entry without a follow node, so it is refused.
    EXPECT_THROW(holder->addFollowParticle(effect->particleMeshes()[1]), rt::Error);
    holder->addFollowParticle(mesh);
    holder->setScale(2, 2, 2);
    holder->setPosition({80, 0, 0});
    driver.step();
    expectNear(mesh->sceneTransform().transform(world->momentOf(*effect).place), {80, 0, 0});
    // The centre is given in the mesh's own space: 80 in the world divided by the scale of 2.
    expectNear(mesh->boundingSphere->center, {40, 0, 0});
}

} // namespace game::particle
