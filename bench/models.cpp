// What the model player adds to a fight's frame: 72 generals of the game's content, with shadows and weapons.
#include "bench/Measure.h"

#include "runtime/scene/DrawList.h"
#include "runtime/value/Json.h"
#include "tests/play/gallery/GameWindow.h"
#include "tests/runtime/io/Folders.h"
#include "world/World.h"
#include "world/object/DisplayObject.h"

using namespace game::world;

namespace {

thread_local long allocations = 0;

constexpr auto general = R"({"ver":"2.00","mesh":"fight/mesh/gm1000/action.kv9","skeletonJoints":3,"createData":1,
    "useShadow":1,"texture":{"pic":{"url":"fight/texture/gm1000.atf"}},"mesh_texture":{"body":["pic"]},
    "dependList":["fight/animation/b1000/jian","fight/class/wpm5002"],"animation":["fight/animation/b1000/jian"],
    "weapon":{"Bone_weapon_R":"fight/class/wpm5002"}})";

struct Army : Folders
{
    static Army& instance()
    {
        static Army army;
        return army;
    }

    Army()
    {
        openGameWindow(driver, path / "data", 1280, 720);
        World::init(game::View::getRenderByKey("bottom3D"), 720, 1280);
        for (int i = 0; i < 72; ++i) {
            models.push_back(recruit(rt::textOf("general", i)));
            models.back()->moveTo({i % 12 * 130.0 - 715, 0, i / 12 * 150.0 - 375});
            if (!models.back()->PlayAction("walk", {.beginFrame = i % 16})) throw rt::Error("the general did not load");
        }
    }

    rt::Ref<DisplayObject> recruit(const std::string& id) const
    {
        const auto model = rt::make<DisplayObject>();
        model->id = id;
        model->loadParam = param;
        model->SetURL("bench/general");
        return model;
    }

    void move()
    {
        const auto before = allocations;
        for (const auto& model : models) {
            model->isUpdate = false;
            model->Update();
        }
        if (allocations != before) throw rt::Error("an update allocates");
        list.collect(*World::defaultView);
    }

    rt::Driver driver;
    const rt::Value param = rt::record({{"data", rt::json::parse(general)}});
    std::vector<rt::Ref<DisplayObject>> models;
    rt::scene::DrawList list;
};

const Measure frame(
    "72 models before the GPU", "what they may add: 1 ms", 1, [] { Army::instance().move(); },
    [] { spend(std::chrono::milliseconds(1)); });
const Measure copy(
    "a further general with his weapon", "what it may take: 0.2 ms", 1,
    [] { Army::instance().recruit("another")->Release(0); }, [] { spend(std::chrono::microseconds(200)); });

} // namespace

// For all measures; counting costs them nothing that could be seen.
void* operator new(std::size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
