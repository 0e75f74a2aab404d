// Effects of the kit on the main thread, up to the points that the GPU is handed: 20 of them with 2,000 particles in
// all.
#include "bench/Measure.h"
#include "content/effect/Effect.h"
#include "particle/ParticlePlayer.h"
#include "runtime/scene/DrawList.h"
#include "tests/play/gallery/GameWindow.h"
#include "tests/runtime/io/Folders.h"

using namespace game::particle;
using namespace std::chrono_literals;

namespace {

constexpr int effects = 20;
constexpr double frameMs = 1000.0 / 15;

content::effect::Effect blaze()
{
    using namespace content::effect;
    return {"blaze",
            {{ring, Sprite::seal, {gold}, {.count = 2, .size = 200, .grows = {0.5, 1}, .turns = 0.2}},
             {pillar, Sprite::flame, {fire, ember}, {.count = 8, .size = 140, .grows = {0.3, 1}, .radius = 50}},
             {rising, Sprite::cloud, {soot}, {.count = 10, .radius = 40, .reach = 100, .height = 150}},
             {fountain, Sprite::spark, {gold, fire}, {.count = 50, .grows = {1, 0.3}, .radius = 30, .reach = 200}},
             {orbit, Sprite::petal, {rose}, {.count = 30, .size = 20, .radius = 80, .reach = 200, .turns = 0.5}}},
            {.loops = true}};
}

struct Field : Folders
{
    static Field& instance()
    {
        static Field field;
        return field;
    }

    Field()
    {
        openGameWindow(driver, path / "data", 1280, 720);
        content::Files files;
        content::effect::addEffects(files, {blaze()});
        for (const auto& [name, file] : files)
            put("app/res/public/" + name, rt::textIn(file.bytes));
        rt::File::setRoots(path / "app", path / "data");
        game::Resources::outList = true;
        load();
        for (int i = 0; i < effects; ++i) {
            const auto shown = player.CreateParticle(std::to_string(i), "blaze", {.container = played->scene()});
            shown->setMeshIsShowAll(1);
            for (const auto& mesh : shown->particleMeshes())
                bare->scene()->addChild(meshes.emplace_back(rt::refCast<rt::scene::Mesh>(mesh->clone())));
        }
    }
    ~Field() { player.Clear(); }

    void load() { player.LoadList({.names = {"blaze"}, .urlStatic = ParticlePlayer::FightSource}); }

    void frame()
    {
        driver.step();
        list.collect(*played);
    }

    void bareFrame()
    {
        time += frameMs;
        for (const auto& mesh : meshes)
            mesh->particleAnimator()->update(time);
        list.collect(*bare);
    }

    rt::Driver driver;
    ParticlePlayer& player = ParticlePlayer::instance();
    rt::Ref<rt::scene::View> played = rt::make<rt::scene::View>(), bare = rt::make<rt::scene::View>();
    ParticleGroup::Meshes meshes;
    rt::scene::DrawList list;
    double time = 0;
};

void playFrame() { Field::instance().frame(); }

void createAndDelete()
{
    auto& player = Field::instance().player;
    player.CreateParticle("one", "blaze");
    player.DeleteParticle("one");
}

void loadAnew()
{
    Field::instance().player.Clear();
    Field::instance().load();
}

const Measure frame("particles frame", "2 ms", 1, &playFrame, [] { spend(2ms); });
const Measure overhead("particles player", "the engine's animators", 1 / 1.3, &playFrame,
                       [] { Field::instance().bareFrame(); });
const Measure instance("particles instance", "0.1 ms", 1, &createAndDelete, [] { spend(100us); });
const Measure loading("particles load", "5 ms", 1, &loadAnew, [] { spend(5ms); });

} // namespace
