// Slain monsters turn dark as ink: half of the way as they fall, and wholly once they lie. Generals keep their colours.
#pragma once

#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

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
        restore(dead);
        dead.AddMethod(inks_[stage]);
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

    static rt::Ref<rt::scene::Method> ink(double share)
    {
        const double kept = 1 - share;
        return rt::make<rt::scene::ColorTransformMethod>(
            rt::scene::ColorTransform{{kept, kept, kept, 1}, {0x2F * share, 0x2A * share, 0x27 * share, 0}});
    }
    void restore(SceneObject& fighter) const
    {
        for (const auto& method : inks_)
            fighter.RemoveMethod(method);
    }
    void onRelife(const rt::Event& event) { restore(dynamic_cast<SceneObject&>(*event.target)); }

    const std::array<rt::Ref<rt::scene::Method>, 2> inks_{ink(0.5), ink(0.88)};
};

} // namespace game::world
