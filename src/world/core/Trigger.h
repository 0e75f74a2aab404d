// What makes a blow felt. Frames, blows, buffs and bullets have lists of entries, each of the kind named by its "id":
//
//     playAction     action: once, from its start
//     pushBack       speed, friction: away from the one who plays the list; himself ahead, or back with a speed below 0
//     throwUp        speed; an enemy flies in his "pickUp"
//     hitStop        duration: the two of a blow stand still
//     addBuffer      buffer: an id in the rules' table
//     attackRange    mode, type: see AttackRange.h
//     shoot          see CallClass.h
//     aim            radius, angle, reach: it turns to the nearest enemy ahead, first of all to one within its reach
//
// Each may have "target" ("self", "enemy", "rider"; in a blow the enemy is meant, else oneself), "rand" and
// "condition". The first three do something to an enemy only when the blow shakes him: his "actionDefense" wards off
// what comes from the front, unless the "brokenDefense" of the attacker's action is as high. All other kinds are
// effects.
#pragma once

#include "world/effect/EffectManager.h"

namespace game::world {

struct Trigger
{
    // True when the object plays another action afterwards, or has gone.
    static bool Play(const rt::Value& list, SceneObject& object, const EffectContext& context);
    static rt::Ref<SceneObject> GetTarget(const rt::Value& name, SceneObject& object, const EffectContext& context);
    static int GetPlayTimes(const rt::Value& jump); // poses for standing and moving go on, all else is played once
};

} // namespace game::world
