// What the fighters, their lines and their minds need of the camera of a level. Each kind of camera stands on it.
#pragma once

#include "runtime/scene/Camera.h"
#include "world/game/SceneLineSet.h"
#include "world/object/Actions.h"

namespace game::world {

class LevelCamera : public rt::Counted, public rt::EventDispatcher
{
public:
    using Vec3 = rt::scene::Vec3;

    virtual rt::Ref<DisplayObject> target() const = 0; // whom it follows
    virtual void setTarget(const rt::Ref<DisplayObject>& target) = 0;
    virtual Vec3 position() const = 0; // where it is bound for
    virtual Vec3 lookAt() const = 0;
    virtual const rt::scene::Camera& camera3D() const = 0;

    // The x at which its view ends on the left, so deep in the scene.
    double leftEdgeAt(double z) const
    {
        const auto& lens = *camera3D().lens();
        const double depth = z - position().z;
        return camera3D().transform().transform({lens.frustumCorners()[0] / lens.near() * depth, 0, depth}).x;
    }

    SceneLineSet sceneLineSet;
    double maxRangeX = notGiven; // of the last line that stops moves along x
};

} // namespace game::world
