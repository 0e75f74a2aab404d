#include "world/camera/CameraEffects.h"

#include "world/camera/CameraFight.h"
#include "world/manager/SceneManager.h"

#include "runtime/value/Random.h"
#include <glm/gtc/quaternion.hpp>

namespace game::world {

using rt::scene::Vec3;

void ICameraEffect::attach(const rt::Ref<Camera>& camera) { (camera_ = camera)->AddEffect(rt::Ref(this)); }

void ICameraEffect::detach()
{
    endLife();
    std::exchange(camera_, nullptr)->DelEffect(rt::Ref(this));
}

void ICameraEffect::listen()
{
    SceneManager::instance().addEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &ICameraEffect::step));
}

void ICameraEffect::placeAt(const Vec3& way) const
{
    const auto pivot = camera_->pivot();
    camera_->SetPosition(pivot + way, true);
    camera_->SetLookAt(pivot, true);
}

// --- Shake

CameraShake::CameraShake(const rt::Ref<Camera>& camera, int frame, int power, int type, int reduction)
    : frame_(frame),
      power_(power),
      type_(type),
      reduction_(reduction)
{
    Clear();
    if (!camera || frame <= 0) return;
    begin();
    attach(camera);
}

void CameraShake::Release()
{
    const auto self = end();
    if (!self) return;
    camera_->shakeVec = camera_->shakeLook = {};
    detach();
}

void CameraShake::OnEnterFrame()
{
    if (++count_ >= frame_) return Release();
    if (reduction_ > 0 && count_ % (2 * reduction_) == 0)
        power_ = rt::toInt(power_ - power_ / (frame_ / 2.0 * reduction_));

    auto& shake = camera_->shakeVec;
    if (type_ == TYPE_AUTO) {
        auto sight = camera_->position() - shake - camera_->lookAt();
        sight.normalize();
        shake = sight * amount();
    } else if (type_ >= TYPE_X && type_ <= TYPE_ALL) {
        shake.x = type_ == TYPE_Y ? 0 : amount();
        shake.y = type_ == TYPE_X ? 0 : amount();
    }
    camera_->shakeLook = shake * 0.5;
}

double CameraShake::amount() const
{
    if (reduction_ <= 0) return (rt::random() - 0.5) * power_;
    return count_ % (2 * reduction_) < reduction_ ? power_ : -power_;
}

// --- Rotation. They start in the order of their making, so the last one that has started is the one on top.

CameraRotation::CameraRotation(const rt::Ref<Camera>& camera, const Vec3& degrees, double speed, int keepTime)
    : goal_(rt::finiteOr(degrees.x, 0), rt::finiteOr(degrees.y, 0), rt::finiteOr(degrees.z, 0)),
      speed_(speed),
      keepTime_(keepTime)
{
    if (!camera || !(speed > 0) || keepTime < 0) return;
    begin();
    attach(camera);
    CheckStack();
}

void CameraRotation::Release()
{
    const auto self = end();
    if (!self) return;
    detach();
    CheckStack();
}

CameraRotation* CameraRotation::top()
{
    CameraRotation* last = nullptr;
    for (const auto& rotation : running())
        if (rotation->status_ != QUEUED) last = rotation.get();
    return last;
}

void CameraRotation::CheckStack()
{
    const auto next = std::ranges::find_if(running(), [](const auto& one) { return one->status_ == QUEUED; });
    if (next == running().end() || (top() && top()->status_ != HOLDING)) return;
    (*next)->status_ = TURNING;
    (*next)->listen();
}

void CameraRotation::step()
{
    if (CameraShake::IsShake()) return;
    switch (status_) {
    case QUEUED: return;
    case TURNING:
        if (!turn()) return;
        status_ = HOLDING;
        return CheckStack();
    case HOLDING:
        if (keepTime_-- == 0) status_ = WAITING, goal_ = {};
        return;
    case WAITING:
        if (top() == this) status_ = RETURNING;
        return;
    case RETURNING:
        if (turn()) status_ = FINISHED;
        return;
    case FINISHED: return Release();
    }
}

bool CameraRotation::turn()
{
    auto way = fromPivot().xyz();
    for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        const double next = Camera::GetNextStep(now_.*axis, goal_.*axis, speed_);
        Vec3 about;
        about.*axis = 1;
        way = glm::angleAxis(glm::radians(next - std::exchange(now_.*axis, next)), about.xyz()) * way;
    }
    placeAt(Vec3(way));
    return now_ == goal_;
}

// --- Move

CameraMove::CameraMove(const rt::Ref<Camera>& camera, double length, double speed, int keepTime, double respeed)
    : length_(length),
      speed_(speed),
      reSpeed_(respeed > 0 ? respeed : speed),
      keepTime_(keepTime)
{
    if (!camera || runningCount() > 0 || !(length > 0) || !(speed > 0)) return;
    begin();
    attach(camera);
    listen();
    distance_ = (camera->position() - camera->lookAt()).length();
    if (const auto fight = rt::refCast<CameraFight>(camera)) fight->refreshnear();
}

void CameraMove::Release()
{
    if (const auto self = end()) detach();
}

void CameraMove::step()
{
    if (CameraShake::IsShake() || status_ == FINISHED || (status_ == HOLDING && keepTime_ < 0)) return Release();
    if (status_ == HOLDING) {
        if (--keepTime_ <= 0) status_ = RETURNING;
    } else {
        const double goal = status_ == GOING ? length_ : 1;
        factor_ = Camera::GetNextStep(factor_, goal, status_ == GOING ? speed_ : reSpeed_);
        if (factor_ == goal) status_ = status_ == GOING ? HOLDING : FINISHED;
    }
    auto way = fromPivot();
    way.normalize();
    placeAt(way * (factor_ * distance_));
}

} // namespace game::world
