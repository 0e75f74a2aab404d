// Who holds whom. A fighter who has been caught follows his catcher's hand until a blow or a throw sets him free.
#pragma once

#include "runtime/scene/Vec3.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

class Grip
{
public:
    using Vec3 = rt::scene::Vec3;

    explicit Grip(SceneObject& fighter) : fighter_(fighter) {}
    static NamedFields<Grip> named();

    rt::Ref<SceneObject> catchSlave() const { return catchSlave_.lock(); }
    rt::Ref<SceneObject> catchMaster() const { return catchMaster_.lock(); }
    void hold(const rt::Ref<SceneObject>& caught) { catchSlave_ = caught; }
    void BeCatch(const rt::Ref<SceneObject>& catcher, const Vec3& offset);
    void Drop();  // thrown
    void letGo(); // of both, without a throw

    void moveCaught() const; // as the present frame says
    void follow(const SceneObject& catcher) const;

private:
    SceneObject& fighter_;
    rt::Weak<SceneObject> catchSlave_, catchMaster_;
    double catchOffsetX_ = 0, catchOffsetY_ = 0, catchOffsetZ_ = 0; // from the catcher, as he faces
};

} // namespace game::world
