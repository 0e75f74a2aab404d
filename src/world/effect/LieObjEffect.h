// A model blinks for a time. With a callback it is one of the fallen: he lies still for the first half, fades in the
// second one, and is gone at the end, unless he is revived.
#pragma once

#include "world/effect/IEffect.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

class LieObjEffect final : public RunningEffect<LieObjEffect>
{
public:
    static constexpr int usualPeriod = 8, usualHideTime = 2; // in steps, like its time

    LieObjEffect(const rt::Ref<DisplayObject>& target, int time, const rt::Handler<void()>& callBack = {},
                 int oneTotleTime = usualPeriod, int hideTime = usualHideTime)
        : target_(target),
          callBack_(callBack),
          time_(time),
          period_(std::max(oneTotleTime, 1)),
          hideTime_(hideTime)
    {
        begin();
        SceneManager::instance().eachStep(rt::handler(this, &LieObjEffect::step));
    }

    void Release() override
    {
        const auto self = end();
        if (!self) return;
        endLife();
        show(true);
        if (const auto target = callBack_ ? target_.lock() : nullptr) target->setAlpha(1);
    }

private:
    void step()
    {
        const auto target = target_.lock();
        const auto fallen = callBack_ ? rt::refCast<SceneObject>(target) : nullptr;
        const bool hasRisen = fallen && fallen->isAlive();
        if (!target || !target->valid() || hasRisen) return Release();
        if (++steps_ < time_)
            return callBack_ ? target->setAlpha(std::min(2 - 2.0 * steps_ / time_, 1.0))
                             : show(steps_ % period_ < period_ - hideTime_);
        Release();
        if (callBack_) show(false);
        callBack_();
    }

    void show(bool visible)
    {
        const auto target = target_.lock();
        if (target && std::exchange(isShown_, visible) != visible) target->SetPointValue("visible", visible);
    }

    rt::Weak<DisplayObject> target_;
    rt::Handler<void()> callBack_;
    int time_, period_, hideTime_, steps_ = 0;
    bool isShown_ = true;
};

} // namespace game::world
