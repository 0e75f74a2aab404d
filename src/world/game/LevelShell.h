// What the map and the fighters ask of the cameras and the effect lists of a level. What nobody has entered is passed
// over.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/ClassInfo.h"
#include "world/effect/IEffect.h"

namespace game {
class Prop;
}

namespace game::world {

class SceneObject;

// The moment to which a list of triggers or effects belongs.
struct EffectContext
{
    rt::scene::Vec3 effectPos{};
    double offsetScale = 1;
    SceneObject* enemy = nullptr; // whom the blow meets
    std::string immuneK{};        // his entry against this weapon: then nothing is seen or heard
    int attMore = 0;              // how many the blow has met before him
    bool isCrit = false;
    std::vector<rt::Ref<IEffect>>* instances = nullptr; // takes the effects that start
};

struct LevelShell
{
    // Entries of kinds that it does not know start nothing. The target is a model, a light, or none.
    static inline rt::Handler<void(const rt::Value& list, const EffectContext&, const rt::Ref<rt::Object>& target)>
        playEffects;

    static inline rt::Handler<void(const std::string& cameraClass, const rt::Value& settings)> SetCamera;
    static inline rt::Handler<void()> ClearCamera;

    static inline rt::Handler<rt::Value(std::string modelId, const Prop& weapon)> getArpgClassData; // of a general
};

} // namespace game::world
