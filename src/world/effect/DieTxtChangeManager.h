// Slain monsters are pale while they fall, so that one tells them from the living. Then they have their colours again.
#pragma once

#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

// Adds one shared colour change to a slain monster and takes it off when he has fallen, on RELIFE,
// or at Release for the fighters still in the scene.
class DieTxtChangeManager
{
public:
    static DieTxtChangeManager& instance() { return rt::singleton<DieTxtChangeManager>(); }

    enum Stage
    {
        FALLING,
        FALLEN
    };
    void ProcessDieTxt(SceneObject& dead, Stage stage = FALLING)
    {
        if (!dead.body() || dead.roleid != "-1") return;
        // Taken off before it is added, so a second FALLING call does not stack it on one body.
        restore(dead);
        if (stage == FALLEN) return;
        dead.AddMethod(pallor_);
        dead.addEventListener(WorldEvent::RELIFE, rt::handler(this, &DieTxtChangeManager::onRelife));
    }

    void Release()
    {
        for (const auto& fighter : SceneManager::instance().fighters())
            restore(*fighter);
    }

private:
    friend DieTxtChangeManager& rt::singleton<DieTxtChangeManager>();
    DieTxtChangeManager() = default;

    void restore(SceneObject& fighter) const { fighter.RemoveMethod(pallor_); }
    void onRelife(const rt::Event& event) { restore(dynamic_cast<SceneObject&>(*event.target)); }

    // A red of 100 becomes 0.9 * 100 + 45 = 135, a blue of 100 only 122, so the pallor is warm.
    const rt::Ref<rt::scene::Method> pallor_ =
        rt::make<rt::scene::ColorTransformMethod>(rt::scene::ColorTransform{{0.9, 0.9, 0.9, 1}, {45, 40, 32, 0}});
};

} // namespace game::world
