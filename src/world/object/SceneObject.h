// A model that fights in a level, as far as the effects of scenes need it.
#pragma once

#include "world/object/DisplayObject.h"

namespace game::world {

class SceneObject : public DisplayObject
{
public:
    static inline rt::Weak<SceneObject> master; // whom the player steers; nobody outside of levels

    virtual double life() const = 0;
    virtual rt::Ref<SceneObject> horse() const = 0; // none on foot
    virtual void SetPosition(const Vec3& place) { moveTo(place); }

    // Makes a buffer of the record {id, mode, time, target, cover, action} and lays it on the object.
    virtual void AddBuffer(const rt::Value& record) = 0;
    virtual void DelBuffer(const std::string& id) = 0;
};

} // namespace game::world
