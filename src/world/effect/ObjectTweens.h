// Turning and growing of anything that has a place, a step in each scene frame. Without a maximum they never end; else
// they send their event {id} after they are released, unless they repeat.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/ClassInfo.h"
#include "world/effect/IEffect.h"
#include "world/effect/Swing.h"
#include "world/object/Actions.h"

namespace game::world {

class SceneTween : public IEffect
{
protected:
    void start(const rt::Ref<rt::Object>& target, const Swing& swing, bool repeat, rt::Event end);
    void stop();
    virtual void apply(rt::Object& target, double value) const = 0;

private:
    void step();

    rt::Weak<rt::Object> target_;
    Swing swing_;
    bool repeat_ = false;
    rt::Event end_{rt::Key()};
};

// Carries the target around an axis, from where it is at first. It swings between plus and minus its maximum, and sends
// "rotationok".
class ObjectRotation final : public RunningEffect<ObjectRotation, SceneTween>
{
public:
    using Vec3 = rt::scene::Vec3;
    ObjectRotation(const rt::Ref<rt::Object>& target, const Vec3& pivot, const Vec3& axis, double speed,
                   double maxAngle = notGiven, bool repeat = false, const rt::Value& id = {});
    void Release() override;

private:
    void apply(rt::Object& target, double angle) const override;

    Vec3 origin_, pivot_, axis_;
};

// Alike on all axes, between its scale at first and the maximum. It sends "objectAttri".
class ObjectScaling final : public RunningEffect<ObjectScaling, SceneTween>
{
public:
    ObjectScaling(const rt::Ref<rt::Object>& target, double max, double speed, bool repeat = false,
                  const rt::Value& id = {});
    void Release() override;

private:
    void apply(rt::Object& target, double scale) const override;
};

} // namespace game::world
