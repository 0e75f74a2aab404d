#include "world/effect/ObjectTweens.h"

#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

void SceneTween::start(const rt::Ref<rt::Object>& target, const Swing& swing, bool repeat, rt::Event end)
{
    target_ = target;
    swing_ = swing;
    repeat_ = repeat;
    end_ = std::move(end);
    SceneManager::instance().eachStep(rt::handler(this, &SceneTween::step));
}

void SceneTween::stop()
{
    SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &SceneTween::step));
}

void SceneTween::step()
{
    const auto target = target_.lock();
    if (!target) return Release();
    const bool isThere = swing_.advance();
    if (isThere) swing_.turnBack();
    apply(*target, swing_.value);
    if (!isThere || repeat_) return;
    Release();
    dispatchEvent(end_);
}

// --- ObjectRotation

ObjectRotation::ObjectRotation(const rt::Ref<rt::Object>& target, const Vec3& pivot, const Vec3& axis, double speed,
                               double maxAngle, bool repeat, const rt::Value& id)
    : origin_(target->get("x").number(), target->get("y").number(), target->get("z").number()),
      pivot_(pivot),
      axis_(axis)
{
    begin();
    const double step = std::isnan(maxAngle) ? speed : Swing::stepTowards(maxAngle, 0, speed);
    start(target, {0, maxAngle, -maxAngle, step}, repeat,
          rt::Event(WorldEvent::OBJECT_ROTATION, rt::record({{"id", id}})));
}

void ObjectRotation::Release()
{
    if (const auto self = end()) stop();
}

void ObjectRotation::apply(rt::Object& target, double angle) const
{
    rt::scene::Matrix3D turn;
    turn.appendRotation(angle, axis_, pivot_);
    const Vec3 place = turn.transform(origin_);
    if (auto* fighter = dynamic_cast<SceneObject*>(&target)) return fighter->SetPosition(place);
    target.set("x", place.x);
    target.set("y", place.y);
    target.set("z", place.z);
}

// --- ObjectScaling

ObjectScaling::ObjectScaling(const rt::Ref<rt::Object>& target, double max, double speed, bool repeat,
                             const rt::Value& id)
{
    begin();
    const double scale = target->get("scaleX").number();
    start(target, {scale, max, scale, Swing::stepTowards(max, scale, speed)}, repeat,
          rt::Event(WorldEvent::OBJECT_ATTRI, rt::record({{"id", id}})));
}

void ObjectScaling::Release()
{
    if (const auto self = end()) stop();
}

void ObjectScaling::apply(rt::Object& target, double scale) const
{
    for (const auto* axis : {"scaleX", "scaleY", "scaleZ"})
        target.set(axis, scale);
}

} // namespace game::world
