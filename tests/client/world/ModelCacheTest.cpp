// The queue that loads roles, and the cache that keeps them.
#include "tests/client/world/SceneWorld.h"

using namespace game::world;

namespace {

// Keeps each answer under the id of its request. The CacheUse is moved into uses, so a test
// decides with giveBack when the cache may let go; uses and copies are destroyed before the world
// that owns the cache.
struct ModelCache : InScene
{
    void load(LoadItem item)
    {
        item.okFun = rt::handler(&world, [this](const std::string& id, const rt::Ref<ModelCopy>& copy, CacheUse& use) {
            world.heard += id + " ";
            copies[id] = copy;
            uses[id] = std::move(use);
        });
        item.errorFun = rt::handler(&world, [this](const std::string& id) { world.heard += id + " failed "; });
        cache.Load(item);
    }

    // Writes a role that brings one clip and no figure, with one joint pose for each frame. The
    // text in more is added inside the descriptor's members, so it has to begin with a comma.
    void putPack(const std::string& folder, const std::string& clip, int frames, const std::string& more = {}) const
    {
        rt::scene::Model pack;
        pack.parts = {{"body", {}}};
        pack.clips = {{clip, frames, 1, 100, std::vector<rt::scene::JointPose>(std::size_t(frames))}};
        world.putModel(folder + "/clips.kv9anim", pack);
        world.putRole(folder, "'mesh':'clips.kv9anim','onlyAnimations':1,'texture':{}" + more);
    }

    ResourceManager& cache = world.models3D;
    std::map<std::string, rt::Ref<ModelCopy>> copies;
    std::map<std::string, CacheUse> uses;
};

} // namespace

TEST_F(ModelCache, ARoleComesAfterItsDependenciesAndTakesThemAlong)
{
    putPack("pack/a", "bow", 2);
    // This pack depends on itself and on the role that depends on it. Loading must come to an end
    // in spite of both circles.
    putPack("pack/b", "dance", 11, ",'dependList':['role/dancer','pack/b']");
    world.putRole("role/dancer",
                  "'createData':1,'dependList':['pack/a','pack/none','pack/b'],'animation':['pack/a','pack/b']");
    load({.id = "one", .url = "role/dancer"});
    load({.id = "two", .url = "dancer", .baseURL = "role"});
    // A pack loaded by itself answers neither way, and it keeps no use of pack/a either: that is
    // gone once both dancers are given back.
    load({.id = "pack", .url = "pack/a"});
    EXPECT_EQ(world.news(), "one two ");
    // The absent pack is reported once although two requests name the same role, and it does not
    // keep the role from loading.
    EXPECT_EQ(world.reports.size(), 1U);

    // The role's descriptor lists no actions; these entries are made from the clips of the two
    // packs.
    const auto actions = copies["two"]->totalData["baseAct"];
    EXPECT_EQ(actions["bow"]["show"].size(), 2);
    EXPECT_EQ(actions["dance"]["show"].size(), 16);
    const auto one = copies["one"]->bodyList[0], two = copies["two"]->bodyList[0];
    // Copies of a role share their geometry but have materials of their own, so changing the look
    // of one leaves the other as it is.
    EXPECT_EQ(one->geometry(), two->geometry());
    EXPECT_NE(one->material(), two->material());
    EXPECT_NE(one->subMeshes()[0]->material, one->subMeshes()[3]->material);
    EXPECT_TRUE(one->skeletonAnimator()->animationSet()->find("dance"));

    // The pack that failed is there by now, for somebody else: the role must not give back what it never took.
    putPack("pack/none", "rest", 2);
    world.putRole("role/other", "'dependList':['pack/none']");
    load({.id = "other", .url = "role/other"});
    uses["one"].giveBack(0);
    EXPECT_TRUE(cache.Has("pack/a"));
    uses["two"].giveBack(0);
    EXPECT_FALSE(cache.Has("pack/a") || cache.Has("pack/b") || cache.Has("role/dancer"));
    EXPECT_TRUE(cache.Has("pack/none") && cache.Has("shared/red.atf"));
    uses["other"].giveBack(0);
    EXPECT_EQ(cache.size(), 0);
}

TEST_F(ModelCache, WhatIsBrokenCostsOneLineAndHoldsUpNothing)
{
    world.putFile("shared/garbage.kv9", "CMDL and no more");
    world.putFile("shared/garbage.atf", "no picture");
    const std::pair<const char*, const char*> cases[] = {
        {"'ver':'1.00'", "unknown ver:1.00"},
        {"'mesh':'man.OBJ'", "obj是不支持的模型格式awd. kv "},
        {"'mesh':'none.kv9'", "[MeshParser] 加载模型错误 "},
        {"'mesh':'shared/garbage.kv9'", "[MeshParser] 加载模型错误 "},
        {"'texture':{'a':{'url':'shared/green.atf'},'b':{'url':'none.png'}}", "[MeshParser] 加载纹理失败"},
        {"'texture':{'a':{'url':'shared/green.atf'},'b':{'url':'shared/garbage.atf'}}", "[MeshParser] 加载纹理失败"},
        {nullptr, "加载资源错误role/bad"}};
    for (const auto& [members, line] : cases) {
        // The same address is broken in a new way on each round, so a remnant of the last failure
        // in the cache would spoil the next. A row without members writes a descriptor that cannot
        // be parsed.
        members ? world.putRole("role/bad", members) : world.putFile("role/bad/data", "{oops");
        load({.id = "bad", .url = "role/bad", .syn = 0});
        load({.id = "good", .url = "role/man"});
        world.driver.step(3);
        EXPECT_EQ(world.news(), "bad failed good ") << line;
        ASSERT_EQ(world.reports.size(), 1U) << line;
        // The exchange empties the reports, so the next round again has to find exactly one.
        EXPECT_TRUE(std::exchange(world.reports, {})[0].starts_with(line)) << line;
        uses["good"].giveBack(0);
        // Where the second texture fails, the first has been loaded already. It must be given back
        // too, or the cache would not be empty here.
        EXPECT_EQ(cache.size(), 0) << line;
    }
}

TEST_F(ModelCache, RequestsTakeTurnsAndCanBeWithdrawn)
{
    for (const char* role : {"role/slow", "role/slower"})
        world.putRole(role, "'texture':{'pic':{'url':'shared/green.atf'}}");
    load({.id = "cached", .url = "role/man"});
    load({.id = "slow", .url = "role/slow", .syn = 0});
    load({.id = "twice", .url = "role/slower"});
    load({.id = "waits", .url = "role/man"});
    // A second request under one id replaces the first and queues where it was made itself, behind
    // "waits". The role/slower of the first is therefore never loaded.
    load({.id = "twice", .url = "role/man"});
    load({.id = "promoted", .url = "role/man"});
    // This request passes the queue and is answered although "slow" still holds up the others.
    load({.id = "now", .url = "role/man", .head = LoadItem::atOnce});
    cache.addObjectListHead("promoted");
    EXPECT_EQ(world.news(), "cached now ");

    world.driver.step(); // its descriptor and its texture are there, its answer is not
    EXPECT_TRUE(cache.Has("shared/green.atf"));
    // Withdrawing the request that is being worked on must free what it has loaded so far and let
    // the queue move on.
    cache.DelLoad("slow");
    world.driver.step(3);
    EXPECT_EQ(world.news(), "promoted waits twice ");
    EXPECT_FALSE(cache.Has("role/slow") || cache.Has("role/slower") || cache.Has("shared/green.atf"));
}

TEST_F(ModelCache, KeepTimesRunOnTheScenesClock)
{
    world.putRole("role/b100", "'texture':{'pic':{'url':'shared/green.atf'}}");
    // The role is kept for 8 units of the scene's clock, at 15 steps each. The 20 units in the
    // pause do not count; after 7 more it is still there, after 13 it is gone.
    world.model()->Release(8);
    world.scene.Pause();
    world.driver.step(15 * 20);
    world.scene.Restore();
    world.driver.step(15 * 7);
    EXPECT_TRUE(cache.Has("role/man"));
    world.driver.step(15 * 6);
    EXPECT_EQ(cache.size(), 0);

    // What always stays gives up its textures on the GPU, but none that another role shows.
    world.putRole("role/green", "'texture':{'pic':{'url':'shared/green.atf'}}");
    auto other = world.model("role/green");
    // Held weakly, so that the test itself does not keep the texture alive.
    const rt::Weak<rt::Texture> texture = other->skin.GetTextureByTextureId("pic");
    // A keep time of 0 would remove another role, but this one stays in the cache. Its texture
    // must stay as well while role/green shows it, and goes with ReleaseAll once nobody does.
    world.model("role/b100")->Release(0);
    EXPECT_EQ(world.figureColor(), green);
    other->Release(0);
    cache.ReleaseAll();
    EXPECT_TRUE(cache.Has("role/b100"));
    EXPECT_FALSE(texture.lock());
    other = world.model("role/b100");
    EXPECT_EQ(world.figureColor(), green);
}

TEST_F(ModelCache, ScramblingAndALostGpuChangeNoPixel)
{
    world.putFile("role/odd/odd.cmf",
                  rt::textIn(rt::scene::scrambleModel(rt::scene::writeModel(rt::scene::figure()), "27")));
    world.putPicture("role/odd/pic.png", 4, 4, {{"", {0, 0, 4, 4}, red}});
    world.putRole("role/odd", "'mesh':'odd.cmf','texture':{'pic':{'url':'pic.png'}}");
    world.putRole("role/plain");
    std::vector<rt::Bytes> pictures;
    for (const char* url : {"role/plain", "role/odd"}) {
        const auto model = world.model(url);
        // The second picture of each role is taken after the GPU was lost, and the second role
        // starts with a lost one. All four pictures must equal the first, byte for byte.
        for (int i = 0; i < 2; ++i) {
            world.driver.step(3);
            EXPECT_EQ(world.figureColor(), red);
            const auto picture = rt::GpuStage::instance().capture();
            pictures.emplace_back(picture->pixels().begin(), picture->pixels().end());
            world.driver.loseGpu();
        }
    }
    EXPECT_EQ(std::ranges::count(pictures, pictures[0]), 4);
}

TEST_F(ModelCache, TheDescriptorChoosesDetailAndMaterials)
{
    world.putRole("role/rich", "'meshSimple':'shared/figure.kv9','texture':{'light':{'url':'shared/green.atf'},"
                               "'pic':{'url':'shared/red.atf','simple_url':'shared/green.atf','alphaThreshold2':0.5,"
                               "'lightmap':'light','method':[{'method':'RimLightMethod'}],'specularMap':'light'}}");
    // The simple figure is given only if the request allows it and the descriptor has one:
    // role/man has none, so its request gets the full figure in spite of simpleCopy.
    load({.id = "simple", .url = "role/rich", .meshType = LoadItem::full | LoadItem::simple | LoadItem::simpleCopy});
    load({.id = "full", .url = "role/rich", .param = tree("{'overLayState':2}")});
    load({.id = "no simple", .url = "role/man", .meshType = LoadItem::full | LoadItem::simpleCopy});
    EXPECT_TRUE(copies["simple"]->simple);
    EXPECT_FALSE(copies["full"]->simple || copies["no simple"]->simple);

    const auto simple = copies["simple"]->bodyList[0], full = copies["full"]->bodyList[0];
    EXPECT_NE(simple->geometry(), full->geometry());
    EXPECT_EQ(simple->material()->picture()->name(), "shared/green.atf");
    EXPECT_FALSE(simple->material()->firstMethod<rt::scene::LightMapMethod>());
    const auto& material = *full->material();
    EXPECT_EQ(material.picture()->name(), "shared/red.atf");
    EXPECT_EQ(material.alphaThreshold2, 0.5);
    // The descriptor sets neither the gloss nor the strength of the rim light, so these are the
    // defaults; overLayState comes from the request's param.
    EXPECT_EQ(material.gloss, 1);
    EXPECT_EQ(material.firstMethod<rt::scene::LightMapMethod>()->overLayState, 2);
    EXPECT_EQ(material.firstMethod<rt::scene::RimLightMethod>()->strength, 4);
}

TEST_F(ModelCache, ClipsOfTheirOwnFilesJoinALoadedRole)
{
    putPack("pack/a", "bow", 3);
    world.putRole("role/actor", "'baseAct':{'bow':{'url':'pack/a/clips.kv9anim'},'lost':{'url':'lost.kv9anim'}}");
    const auto actor = world.model("role/actor");
    world.listen(*actor, WorldEvent::LOAD_ANIMATION_OK);
    world.listen(*actor, WorldEvent::LOAD_ANIMATION_ERROE);
    // Four names with "bow" among them twice give two events. The clip that is absent must not
    // harm the figure or the clip that was found.
    actor->LoadAnimation({"walk", "bow", "lost", "bow"});
    EXPECT_EQ(world.news(), "loadAnimationOk loadAnimationError ");
    EXPECT_TRUE(actor->body()->skeletonAnimator()->animationSet()->find("bow"));
    EXPECT_EQ(world.figureColor(), red);
    actor->Release(0);
    EXPECT_EQ(cache.size(), 0);
}
