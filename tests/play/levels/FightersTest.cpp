// The hero and the rebels of the game's content, in the running client. Pictures go into build/pictures/fighters/.
#include "tests/play/levels/Skirmish.h"

#include "runtime/scene/Shapes.h"
#include "runtime/value/Random.h"
#include "tests/play/scenes/ShowRoom.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/MathFun.h"

#include <set>

namespace game::world {
namespace {

using rt::scene::Vec3;

struct LevelFight : testing::Test
{
    LevelFight()
    {
        addBlock({0, -5, 0}, {6000, 10, 4000}, 0xD8C9A4);
        addBlock({550, 70, -250}, {100, 140, 1300}, 0x8A8074);
        addBlock({-1150, 60, 0}, {700, 120, 1800}, 0xC2B088);
        addBlock({-600, 55, 700}, {418, 10, 400}, 0xB8A67E)->setRotationZ(-16.7);
        World::defaultView->scene()->addChild(land);
        game->scene.camera3D = World::defaultView->camera();
        game->scene.Start();
    }

    rt::Ref<rt::scene::Mesh> addBlock(const Vec3& middle, const Vec3& size, std::uint32_t color) const
    {
        const auto block = rt::make<rt::scene::Mesh>(rt::scene::makeBox(size.x, size.y, size.z),
                                                     rt::make<rt::scene::ColorMaterial>(color));
        block->setPosition(middle);
        land->addChild(block);
        return block;
    }

    void begin(int seed, double life, const char* boss)
    {
        GameWorld::instance().End();
        game->scene.Clear();
        game->crowd.clear();
        rt::seedRandom(std::uint64_t(seed));
        game->putHero(life);
        game->putCrowd(20, boss);
    }

    int striking() const // of those who take turns with swords and spears
    {
        return int(std::ranges::count_if(
            game->crowd, [](const auto& one) { return one->IsAttacking() && !one->isBoss && !one->remote; }));
    }

    // Only the steps that are looked at are drawn.
    void step() const { room->driver.step(); }
    void save(const std::string& name, const Vec3& middle, const Vec3& from = {0, 800, -1250}) const
    {
        game->scene.camera3D->setPosition(middle + from);
        game->scene.camera3D->lookAt(middle + Vec3(0, 90, 0));
        std::filesystem::create_directories("build/pictures/fighters");
        room->driver.savePicture("build/pictures/fighters/" + name + ".png");
    }

    const rt::Ref<ShowRoom> room = rt::make<ShowRoom>(1280, 720);
    const rt::Ref<rt::scene::Container> land = rt::make<rt::scene::Container>();
    std::unique_ptr<Skirmish> game = std::make_unique<Skirmish>(
        [this](const std::string& name, std::string_view bytes) { room->put("app/res/public/" + name, bytes); });
};

TEST_F(LevelFight, ACrowdFindsAHeroWhoStandsStillSurroundsHimAndKillsHim)
{
    for (const int seed : {1, 2, 3}) {
        begin(seed, 700, seed == 2 ? "rebelSorcerer" : "rebelGiant");
        const auto& hero = *game->hero;
        std::set<std::string> arrived;
        int steps = 0, mostStriking = 0, mostSides = 0, heaped = 0;
        for (; hero.isAlive() && steps < 2500; ++steps) {
            step();
            std::set<int> sides;
            for (const auto& one : game->crowd) {
                if (MathFun::groundDistance(one->position(), hero.position()) > 850) continue;
                arrived.insert(one->id);
                sides.insert(int(MathFun::bearing(hero.position(), one->position()) / 60));
                heaped += std::ranges::count_if(game->crowd, [&](const auto& other) {
                              return MathFun::groundDistance(one->position(), other->position()) < 30;
                          }) > 2;
            }
            mostStriking = std::max(mostStriking, striking());
            mostSides = std::max(mostSides, int(sides.size()));
            if (steps == 60 || steps == 420)
                save(rt::textOf("crowd", seed, "-", steps), hero.position(), {0, 1300, -1700});
        }
        EXPECT_FALSE(hero.isAlive()) << seed;
        EXPECT_EQ(arrived.size(), game->crowd.size()) << seed;
        EXPECT_EQ(mostSides, 6) << seed;
        EXPECT_GT(mostStriking, 4) << seed;
        EXPECT_LT(heaped, steps / 10) << seed;
    }
    EXPECT_EQ(room->reports, std::vector<std::string>());
}

TEST_F(LevelFight, TheHeroInAutoFightBeatsThemAllWithCombosAndBothSkills)
{
    for (const int seed : {1, 2, 3, 4}) {
        begin(seed, 1000, seed % 2 ? "rebelGiant" : "rebelSorcerer");
        auto& hero = *game->hero;
        hero.setAutoFight(true);
        std::set<std::string> played;
        int steps = 0, lastBlow = 0, longestLull = 0, mostStriking = 0;
        const auto saveOnce = [&](const SceneObject& fighter, const char* action, int frame) {
            const auto name = rt::textOf("auto", seed, fighter.isBoss ? "-boss-" : "-", action);
            if (seed < 3 && fighter.action() == action && fighter.currentFrame() == frame && played.insert(name).second)
                save(name, fighter.position());
        };
        for (int blows = 0; game->living() > 0 && hero.isAlive() && steps < 5000; ++steps) {
            step();
            played.insert(hero.action());
            if (std::exchange(blows, hero.hitTimes()) != hero.hitTimes()) lastBlow = steps;
            longestLull = std::max(longestLull, steps - lastBlow);
            mostStriking = std::max(mostStriking, striking());
            saveOnce(hero, "attack3", 6);
            saveOnce(hero, "K0", 8);
            saveOnce(hero, "K_special", 11);
            saveOnce(*game->crowd.back(), "K0", seed == 1 ? 15 : 20);
        }
        EXPECT_EQ(game->living(), 0) << seed;
        EXPECT_LT(longestLull, 250) << seed;
        EXPECT_LE(mostStriking, 2) << seed;
        for (const auto* action : {"attack0", "attack1", "attack2", "attack3", "K0", "K_special"})
            EXPECT_TRUE(played.contains(action)) << seed << action;
    }
    EXPECT_EQ(room->reports, std::vector<std::string>());
}

TEST_F(LevelFight, WhoRidesAboutWithoutABlowIsNotTakenForOneWhoStands)
{
    begin(1, 100000, "rebelGiant");
    game->hero->riding.setHorse(game->put<SceneObject>(
        "funny", rt::record({{"url", "fight/role/levelHorse"}, {"maxLife", 100000}, {"attack", 1}, {"speed", 20}}), 0,
        0));
    game->hero->set("isCanOutRide", false);
    constexpr const char* circle[] = {"up", "right", "down", "left"};
    int mostStriking = 0;
    for (int quarter = 0; quarter < 60; ++quarter) {
        for (const bool isPressed : {false, true})
            game->hero->handleInput()->ActiveOneAiCtrl(rt::record(
                {{circle[(quarter + 3 + isPressed) % 4], rt::record({{"isPressed", isPressed}, {"value", 1}})}}));
        for (int i = 0; i < 8; ++i, step())
            mostStriking = std::max(mostStriking, striking());
    }
    EXPECT_TRUE(game->hero->horse());
    EXPECT_EQ(mostStriking, 2);
}

TEST_F(LevelFight, WhoLeapsIsDownAgainWhenHisBlowLands)
{
    game->putHero(100);
    const auto hipAt = [&](int frame) {
        game->hero->PlayAction("K_special", {.beginFrame = frame, .forcePlay = true, .endFrame = frame});
        return game->hero->GetSkeletonPoseByName("Bip001").y;
    };
    const double standing = hipAt(0);
    EXPECT_GT(hipAt(7), standing + 30);
    EXPECT_LT(hipAt(8), standing - 10);
}

TEST_F(LevelFight, AShieldHoldsOnlyAgainstLightBlowsFromTheFront)
{
    game->putHero(100);
    for (const auto& [facing, action, isShaken] :
         {std::tuple{180, "attack0", false}, {0, "attack0", true}, {180, "attack3", true}})
    {
        const auto bearer = game->put<Monster>("monster", game->kinds["rebelShield"], 140, 0);
        bearer->turnTo(facing);
        game->hero->SetPosition({});
        game->hero->PlayAction(action, {.angle = 0, .beginFrame = -1, .times = 0});
        room->driver.step(6);
        EXPECT_EQ(bearer->action() != "ready", isShaken) << facing << action;
        EXPECT_EQ(bearer->maxLife() - bearer->life() > 12, facing == 0) << facing << action;
        game->scene.RemoveObject(bearer->id);
    }
}

TEST_F(LevelFight, AHorseTramplesAtAGallopAndItsRiderStrikesToTheSides)
{
    game->putHero(100);
    const auto horse = game->put<SceneObject>(
        "funny", rt::record({{"url", "fight/role/levelHorse"}, {"maxLife", 500}, {"attack", 130}, {"speed", 36}}), 0,
        -600);
    const auto ahead = game->put<Monster>("monster", game->kinds["rebelSword"], 0, -200);
    const auto beside = game->put<Monster>("monster", game->kinds["rebelSpear"], 180, -100);
    game->hero->riding.setHorse(horse);
    const auto order = [&](const char* key, bool isPressed) {
        game->hero->handleInput()->ActiveOneAiCtrl(
            rt::record({{key, rt::record({{"isPressed", isPressed}, {"value", 1}})}}));
    };
    order("up", true);
    room->driver.step(12);
    save("horse-gallop", horse->position(), {900, 350, -300});
    EXPECT_EQ(ahead->action(), "pickUp");
    order("up", false);
    order("attack", true);
    order("attack", false);
    room->driver.step(5);
    save("horse-strike", horse->position(), {700, 450, -600});
    EXPECT_EQ(beside->tally.hitedTimes(), 1);
    room->driver.step(12);
    EXPECT_EQ(game->hero->action() + " " + horse->action(), "readySideHorse ready");
}

// A row of stills for each action, and the rebels side by side.
TEST_F(LevelFight, EveryActionIsPictured)
{
    game->scene.Stop();
    land->setVisible(false);
    rt::GpuStage::instance().color = 0xD8C9A4;
    game->scene.camera3D->lens()->setFieldOfView(20);
    for (const auto* role :
         {"gm1000_level", "rebelSword", "rebelSpear", "rebelBow", "rebelShield", "rebelGiant", "rebelSorcerer"})
    {
        const auto record = rt::record({{"url", rt::textOf("fight/role/", role)}});
        const auto actions = game->put<SceneObject>("monster", record, 0, -9000)->totalData()["baseAct"];
        ASSERT_GT(actions.size(), 0) << role;
        constexpr int stills = 4, columns = 4;
        for (int place = 0; const auto& [name, action] : actions.entries()) {
            for (int still = 0; still < stills; ++still) {
                const auto model = game->put<SceneObject>("monster", record, 0, 0);
                const int frame = (action["show"].size() - 1) * still / stills;
                model->setScale(1, 1, 1);
                model->setUseShadow(DisplayObject::SHADOW_NONE);
                model->SetPosition({place % columns * 820.0 + still * 190 - 1530, 620 - place / columns * 300.0, 0},
                                   true);
                EXPECT_TRUE(model->PlayAction(name.text(), {.angle = 20, .beginFrame = frame, .endFrame = frame}));
            }
            ++place;
        }
        save(role, {0, -100, 0}, {0, 500, -5600});
        game->scene.Clear();
    }
    for (int place = 0; const auto& kind : game->kinds.items())
        game->put<Monster>("monster", kind, place++ * 210 - 350, 0)->turnTo(60);
    game->putHero(1);
    game->hero->SetPosition({-560, 0, 0});
    save("all", {50, 60, 0}, {0, 700, -2600});
    EXPECT_EQ(room->reports, std::vector<std::string>());
}

} // namespace
} // namespace game::world
