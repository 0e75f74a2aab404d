// One step of an action level without drawing: a hero, 60 monsters with minds of their own, and 20 arrows in flight.
#include "bench/Measure.h"

#include "tests/play/gallery/GameWindow.h"
#include "tests/play/levels/Skirmish.h"
#include "tests/runtime/io/Folders.h"
#include "world/World.h"
#include "world/core/CallClass.h"
#include "world/object/Bullet.h"

using namespace game::world;

namespace {

constexpr int monsters = 60, arrows = 20;
// Far more than the blows can take, so he lives through all rounds, while any loss still shows
// that the fight has begun.
constexpr double heroLife = 1e9;

struct Melee : Folders
{
    static Melee& instance()
    {
        static Melee melee;
        return melee;
    }

    Melee()
    {
        // The map is laid beside the game's plain files.
        std::filesystem::copy(builtContent() / "plain", path / "app", std::filesystem::copy_options::recursive);
        game::Resources::outList = true;
        openGameWindow(driver, path / "data", 1280, 720, 1, path / "app");
        World::init(game::View::getRenderByKey("bottom3D"), 720, 1280);
        driver.setDrawEvery(0);

        // The level's files go into the copy under path, which the window was opened with, so the
        // content that was built stays as it is.
        level.emplace(
            [this](const std::string& name, std::string_view bytes) { put("app/res/public/" + name, bytes); });
        // Needs the default view, hence after World::init, and the scene has its camera before it
        // starts.
        level->scene.camera3D = World::defaultView->camera();
        level->scene.Start();
        level->putHero(heroLife);
        level->putCrowd(monsters - 1, "rebelGiant");
        driver.step(300); // until they stand round him
        if (!Map::instance().isReady() || level->hero->life() == heroLife) throw rt::Error("nobody fights");
    }

    void fight()
    {
        // What is neither a monster nor the hero counts as an arrow. With 73 objects 12 are
        // flying, and 8 more are shot to make 20. The shooters take turns through shots.
        for (auto flying = level->scene.GetAllObject().size() - monsters - 1; flying < arrows; ++flying)
            CallClass::Shoot(*level->crowd[shots++ % monsters], arrow);
        driver.step();
    }

    // From behind the wall to the terrace and back, so that no route outlasts a step.
    void flee()
    {
        // He changes sides with every call, from 1400 to -1400 and back, and is set down at the
        // ground's height there.
        const double x = level->hero->x() > 0 ? -1400 : 1400;
        level->hero->SetPosition({x, Skirmish::heightAt(x, -800), -800}, true);
        fight();
    }

    void playClips()
    {
        for (const auto& monster : level->crowd) {
            monster->isUpdate = false;
            // The qualified call goes past any override to DisplayObject's own Update, so what the
            // figures add to it does not run.
            monster->DisplayObject::Update();
        }
    }

    // Declared before level and therefore destroyed after it.
    rt::Driver driver;
    std::optional<Skirmish> level;
    const rt::Value arrow =
        rt::record({{"url", "fight/role/levelArrow"}, {"speed", 44}, {"survivalTime", 26}, {"y", 128}});
    std::size_t shots = 0;
};

const auto fight = [] { Melee::instance().fight(); };
const Measure step("a level's step, 60 monsters", "what it may take: 3 ms", 1, fight,
                   [] { spend(std::chrono::milliseconds(3)); });
// A goal of 0 asks for the figures only: a step contains more than the clips, and the ratio shows
// how much.
const Measure logic("a level's step beside clips", "the same figures' clips alone", 0, fight,
                    [] { Melee::instance().playClips(); });
const Measure routes(
    "a level's step, all routing", "what it may take: 10 ms", 1, [] { Melee::instance().flee(); },
    [] { spend(std::chrono::milliseconds(10)); });

} // namespace
