// Makes the bullets that trigger lists ask for. They strike as hard as their shooter does. An entry says:
//
//     url              the bullet's role
//     x, y, z          where it starts, as seen from a shooter who faces +x
//     angle, speed     from his facing; units for each step
//     survivalTime, hitRemove, oneAttacked, removeEffect, removeEffectTime, attackSceNext, angleLock, followed,
//     rotationSpeed    see Bullet.h
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

class Bullet;
class SceneObject;

struct CallClass
{
    static rt::Ref<Bullet> Shoot(SceneObject& shooter, const rt::Value& entry);
};

} // namespace game::world
