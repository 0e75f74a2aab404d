// A model blinks for a time. With a callback it is one of the fallen: he lies still for the first half, and is gone at
// the end, until he plays another action.
#pragma once

#include "world/effect/IEffect.h"
#include "world/manager/SceneManager.h"
#include "world/object/DisplayObject.h"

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
        SceneManager::instance().addEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &LieObjEffect::step));
    }

    void Release() override
    {
        const auto self = end();
        if (!self) return;
        endLife();
        show(true);
    }

private:
    void step()
    {
        const auto target = target_.lock();
        if (!target || !target->valid()) return Release();
        const bool liesStill = callBack_ && steps_ < time_ / 2;
        if (++steps_ < time_) return show(liesStill || steps_ % period_ < period_ - hideTime_);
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
