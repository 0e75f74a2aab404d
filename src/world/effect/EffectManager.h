// Plays the lists of effects that roles, blows, buffs and maps attach to their moments. An entry's "id" names its kind
// (the table in EffectManager.cpp); one of another kind, or one that lacks what it needs, starts nothing. Any entry may
// have:
//
//     rand         the chance that it plays
//     condition    as in core/Condition.h
//     isMaster     only for the player's own fighter
//
// What is hidden plays nothing. The player's allies leave camera and time alone, and are heard more softly.
#pragma once

#include "runtime/scene/Vec3.h"
#include "world/effect/IEffect.h"

namespace game::world {

class DisplayObject;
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

struct EffectManager
{
    static void Init(const rt::Value& config); // "particleCacheNum": how many copies of which effects are kept

    // The target is a model, a light, or none.
    static void Play(const rt::Value& list, const EffectContext& context, const rt::Ref<rt::Object>& target);

    // Of a number, or of a formula in "same" and "oppo", the target's facing and its opposite.
    static double GetAngle(const rt::Value& angle, const DisplayObject* target);

    static void Release(); // at the end of a level: all that would outlive it
};

} // namespace game::world
