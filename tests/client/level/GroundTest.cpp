// The ground of a level, and how fighters get about on it.
#include "tests/client/level/Yard.h"

#include "world/lib/DataContainer.h"
#include "world/map/Scenery.h"

namespace game::world {
namespace {

using LevelGround = Yard;
using LevelMotion = Yard;

TEST_F(LevelGround, AWalkerSlidesAlongAWallClimbs49AndIsRefusedAt50)
{
    struct Walk
    {
        const char* what;
        rt::scene::Vec3 from, to, min, max; // where he ends
    };
    const Walk walks[] = {{"along the wall", {450, 0, -400}, {650, 0, -100}, {485, 0, -130}, {500, 0, -80}},
                          {"up 49", {-400, 0, 100}, {-700, 0, 100}, {-700, 49, 100}, {-700, 49, 100}},
                          {"not up 50", {-400, 0, -100}, {-700, 0, -100}, {-500, 0, -100}, {-487, 0, -100}},
                          {"not along a fan", {-150, 0, -390}, {-350, 0, -310}, {-200, 0, -380}, {-187, 0, -365}},
                          {"over the ramp to the deck", {0, 0, 400}, {800, 0, 400}, {800, 150, 400}, {800, 150, 400}},
                          {"under the deck", {800, 0, 0}, {800, 0, 400}, {800, 0, 400}, {800, 0, 400}}};
    for (const auto& [what, from, to, min, max] : walks) {
        const auto walker = put(what, from);
        walker->motion.MoveTo(to);
        EXPECT_LT(stepsUntil([&] { return !walker->motion.IsHorMoving(); }), 100) << what;
        step();
        const auto end = walker->position();
        EXPECT_TRUE(end.x >= min.x && end.x <= max.x && end.y == min.y && end.z >= min.z && end.z <= max.z)
            << what << ": " << end.x << " " << end.y << " " << end.z;
    }
    EXPECT_TRUE(map.IsCanMove(550, 0, 50));
    EXPECT_FALSE(map.IsCanMove(550, 0, -50));
    EXPECT_FALSE(map.IsCanMove(-250, 0, -350));
    EXPECT_EQ(map.CoordAvaible({400, 0, -200}, {700, 0, -200}).x, 500);
}

TEST_F(LevelGround, TheFloorThatCountsIsChosenByHeightAndALowCeilingSinksNobody)
{
    for (const auto& [height, floor] : {std::pair{-5, 0}, {100, 0}, {101, 150}, {400, 150}})
        EXPECT_EQ(map.GetHeight(800, height, 400), floor) << height;

    const auto jumper = put("jumper", {800, 0, 400});
    jumper->motion.JumpVec({40});
    double highest = 0;
    stepsUntil([&] { return highest = std::max(highest, jumper->y()), !jumper->motion.IsJumping(); });
    EXPECT_EQ(highest, 50);

    auto low = yardGround();
    low.floors[1].height = [](double, double) { return 90; };
    for (const auto& [name, bytes] : content::terrainFiles(low))
        world.putFile("yard/" + name, rt::textIn(bytes));
    setMap();
    jumper->motion.JumpVec({40});
    EXPECT_EQ(stepsUntil([&] { return jumper->y() < 0; }, 30), 30);
}

TEST_F(LevelGround, LinesStopAndTell)
{
    struct Crossing
    {
        const char* line;
        double from, to, end;
        const char* news;
    };
    const Crossing crossings[] = {
        {"'param':100,'stop':true,'side':1", 0, 200, 91, "sceneLinegate "},
        {"'param':100,'stop':true,'side':1", 200, 0, 0, ""},
        {"'param':100", 0, 200, 200, "sceneLinegate "},
        {"'param':100,'stop':true,'maxHeight':0", 0, 200, 200, ""},
        {"'zb':[{'x':100,'z':-50},{'x':100,'z':50}],'segment':true,'stop':true,'side':2", 0, 200, 91, "sceneLinegate "},
        {"'zb':[{'x':50,'z':-50},{'x':150,'z':50}],'segment':true,'stop':true,'side':1", 0, 200, 91, "sceneLinegate "},
        {"'zb':[{'x':110,'z':10},{'x':150,'z':50}],'segment':true,'stop':true,'side':1", 0, 200, 200, ""}};
    for (const auto& [line, from, to, end, news] : crossings) {
        const auto walker = put("walker", {from, 0, 0});
        map.sceneLineSet.Add("gate", tree(rt::textOf("{'type':'x',", line, "}")));
        world.listen(*walker, WorldEvent::SCENE_LINE);
        walker->motion.MoveTo({to, 0, 0});
        step(20);
        EXPECT_EQ(walker->x(), end) << line;
        EXPECT_EQ(world.news(), news) << line;
        map.sceneLineSet.Delete("gate");
    }
    EXPECT_THROW(map.sceneLineSet.Add("odd", tree("{'type':'w'}")), rt::Error);
}

TEST_F(LevelGround, BodiesBlockEnemiesAndTheHeavierOnePushes)
{
    const auto hero = put<Master>("hero", {0, 0, 0});
    const auto foe = put("foe", {150, 0, 0}), comrade = put("comrade", {300, 0, 0});
    for (const auto& fighter : {rt::Ref<SceneObject>(hero), foe, comrade})
        fighter->heightAreas.AddHeightAreaCircle({}, 30);
    EXPECT_FALSE(map.IsArrived({100, 0, 0}, {85, 0, 0}, "hero").can);
    EXPECT_TRUE(map.IsArrived({170, 0, 0}, {185, 0, 0}, "comrade").can);
    hero->heightAreas.setHeightAreaWeight(2);
    EXPECT_TRUE(map.IsArrived({100, 0, 0}, {85, 0, 0}, "hero").can);
    EXPECT_EQ(foe->x(), 165);
    hero->heightAreas.setHeightAreaWeight(0);
    EXPECT_FALSE(map.IsArrived({115, 0, 0}, {100, 0, 0}, "hero").can);
    foe->setLife(0);
    EXPECT_TRUE(map.IsArrived({115, 0, 0}, {100, 0, 0}, "hero").can) << "the fallen are in nobody's way";
}

TEST_F(LevelGround, DamagedLayersAreRefusedAndTheCallerHearsOfIt)
{
    const auto whole = rt::inflate(content::terrainFiles(yardGround()).at("mapDataHight.mdata"));
    for (std::size_t place = 0; place < whole.size(); place += place < 40 ? 1 : 97) {
        auto damaged = whole;
        damaged[place] ^= 0xF1;
        const auto read = [&] { return HightBitmapUse::readAll(rt::deflate(damaged)); };
        for (const auto& layer : rt::attempt(read, {}))
            for (int pixel = -1; pixel < 220; pixel += 7)
                layer.getOptPix(pixel, pixel / 2);
    }
    world.putFile("yard/mapDataHight.mdata", rt::textIn(rt::deflate(rt::Bytes(whole.begin(), whole.end() - 3))));
    for (const auto* additions : {"{}", "{'terrian':{'mapDataHight':'absent'}}"}) {
        const auto answer = setMap(additions);
        EXPECT_TRUE(!answer.empty() && answer != "none") << additions;
        EXPECT_EQ(map.url(), "");
    }
    EXPECT_THROW(map.IsArrived({}, {}), rt::Error);
}

TEST_F(LevelGround, AMapPlacesItsSetsOfSceneryWithoutWhatIsMissingAndTakesThemAway)
{
    ASSERT_EQ(setMap("{'terrian':{'repeat':{'objNum':3,'offsetX':1000},'mainId':'hut'},'weight':2,"
                     "'light':[{'type':'direct','direct':{'y':-1},'castsShadows':true}],"
                     "'object':[{'id':'lost','url':'role/absent'},{'id':'hut','url':'role/man','x':50}]}"),
              "");
    EXPECT_TRUE(map.shadowMethod);
    EXPECT_EQ(map.gravity(), -10);
    EXPECT_EQ(map.GetRange(), yardGround().range);
    EXPECT_EQ(world.scene.GetObject("hut")->x(), -950);
    EXPECT_EQ(map.scenery().GetConfig(*world.scene.GetObject("hut_repeat_2"))["x"], 50);

    put<Master>("hero", {});
    world.view->camera()->setX(1050);
    step(2);
    EXPECT_EQ(world.scene.GetObject("hut")->x(), 2050);

    EXPECT_EQ(setMap("{'light':[{'type':'moon'}]}"), "没有对应的光源类型:moon");
    EXPECT_EQ(world.scene.GetAllObject().size(), 1u);
    EXPECT_FALSE(map.lightPicker);
}

TEST(LevelData, IsLaidOverOtherData)
{
    const char* cases[][3] = {
        {"{'a':[1,2,3]}", "{'a':[9]}", "{'a':[9]}"},
        {"{'a':{'b':1}}", "{'a':{'c':2}}", "{'a':{'b':1,'c':2}}"},
        {"{'x':5}", "{'x':null}", "{'x':null}"},
        {"{'a':[[1],[{'b':1}]]}", "{'a[ 1 ] [0]':{'c':2},'a[0][0]':7}", "{'a':[[7],[{'b':1,'c':2}]]}"},
        {"{}", "{'a[x]':1}", "{'a':[]}"}};
    for (const auto& [dest, source, result] : cases) {
        const auto merged = tree(dest);
        DataContainer::CombineObject(merged, tree(source));
        EXPECT_EQ(rt::json::write(merged), rt::json::write(tree(result))) << source;
    }
    EXPECT_THROW(DataContainer::CombineObject(rt::record(), tree("{'a[2000000000]':1}")), rt::Error);
}

TEST_F(LevelGround, ALevelTakesItsCallersMonstersByTheirIds)
{
    startLevel("{'hengBanAngle':90,'gameLevel':{'monster':[{'id':'a','lv':1},{'id':'b'}],'event':[1,2]}}",
               "{'difDegree':2,'combineObject':{'gameLevel':{'monster':[{'id':'c'},{'id':'a'}],'event':[3]}}}");
    const auto& level = *world.scene.currentGame;
    EXPECT_TRUE(
        rt::deepEquals(level.config["gameLevel"], tree("{'monster':[{'id':'a'},{'id':'b'},{'id':'c'}],'event':[3]}")));
    EXPECT_EQ(level.difDegree, 2);
    EXPECT_EQ(HandleInputBase::hengBanAngle, 90);
    EXPECT_EQ(level.targetPointArr, GameBase::POINTARR());
}

TEST_F(LevelMotion, RunsJumpsSlidesAndRoadsTakeTheStepsThatTheirSpeedsGive)
{
    const auto runner = put("runner", {-450, 0, 50});
    runner->motion.MoveTo({550, 0, 50});
    EXPECT_EQ(stepsUntil([&] { return runner->x() == 550; }), 77);
    step();
    EXPECT_EQ(runner->action(), "ready");

    world.listen(*runner, WorldEvent::JUMP_DOWN);
    runner->motion.JumpVec({30});
    EXPECT_EQ(stepsUntil([&] { return !runner->motion.IsJumping(); }), 11);
    runner->motion.JumpVec({.speed = 30, .stayTime = 4});
    EXPECT_EQ(stepsUntil([&] { return !runner->motion.IsJumping(); }), 15);
    EXPECT_EQ(world.news(), "jumpDown jumpDown ");

    runner->motion.JumpHor(-10, 0, 2);
    runner->motion.MoveTo({0, 0, 0}); // refused while he slides
    step(10);
    EXPECT_EQ(runner->x(), 520);

    runner->SetPosition({0, 0, 0});
    runner->setInput(rt::make<InputBase>());
    world.listen(*runner, WorldEvent::ROAD_MOVE_STOP);
    runner->journey.SetRoad({.points = {{{130, 0, 0}}, {{130, 0, 130}}}, .inputControl = false});
    EXPECT_FALSE(runner->input()->isActive());
    EXPECT_EQ(stepsUntil([&] { return !world.heard.empty(); }), 10 + 4 + 10 + 1);
    EXPECT_EQ(runner->position(), rt::scene::Vec3(130, 0, 130));
    EXPECT_TRUE(runner->input()->isActive());
}

TEST_F(LevelMotion, APausedFighterFallsOnceAStep)
{
    const auto fighter = put("fighter", {0, 200, 0});
    fighter->setPause(true);
    step();
    fighter->Update();
    EXPECT_EQ(fighter->y(), 195);
}

TEST_F(LevelMotion, RiderAndHorseChangeSidesAndBack)
{
    const auto hero = put<Master>("hero", {0, 0, 0});
    const auto horse = put("horse", {100, 0, 0}, "'speed':26");
    horse->riding.setCanBeRide(true);
    hero->riding.setHorse(horse);
    EXPECT_EQ(horse->groupID(), "master");
    EXPECT_FALSE(horse->riding.canBeRide());

    hero->setInput(rt::make<GameUserAiInput>());
    hero->handleInput()->ActiveOneAiCtrl(tree("{'up':{'isPressed':true,'value':1}}"));
    step(5);
    EXPECT_NEAR(horse->z(), 5 * 26, 0.01);
    EXPECT_EQ(horse->action(), "run");
    EXPECT_EQ(hero->angle(), 270);
    hero->setY(50);
    EXPECT_EQ(horse->y(), 50);

    hero->SetDie();
    EXPECT_FALSE(hero->horse() || horse->human() || horse->isBeAttacked);
    EXPECT_EQ(horse->groupID(), "monster");
    EXPECT_EQ(hero->pointer()->position(), horse->position());
}

} // namespace
} // namespace game::world
