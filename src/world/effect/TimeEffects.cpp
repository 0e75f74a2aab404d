/*
 * Changes the pace of a level for a while and then puts it back. Each constructor first deals with
 * a rival that is running, then begins, changes the shared state and arranges its own Release(),
 * which undoes the change. A constructor that returns before begin() leaves an object without
 * effect. The shared state is the scene's pause, the global frame rate, the speed of the particles
 * and the pause of single fighters.
 */
#include "world/effect/TimeEffects.h"

#include "runtime/app/App.h"
#include "world/constant/DefResObj.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {
constexpr auto slowBuffer = "TimeSlowSingle";
}

// --- TimeStop

TimeStop::TimeStop(int frame)
{
    // The earlier stop has to end first: its Release() restores the scene and would otherwise lift
    // the new pause.
    Clear();
    begin();
    // Turns frames into milliseconds: 60 frames at a frameTime of 30 are 2000.
    timer_ = rt::App::instance().after(frame * 1000.0 / DefResObj::instance().frameTime,
                                       rt::handler(this, &TimeStop::OnTimeUp));
    SceneManager::instance().Pause();
}

void TimeStop::Release()
{
    const auto self = end();
    if (!self) return;
    rt::App::instance().cancel(timer_);
    SceneManager::instance().Restore();
}

// --- TimeSlow

TimeSlow::TimeSlow(int frameRate, int frame)
{
    // A rate of 0 would divide by zero below. A refused slow leaves a running one as it is.
    if (ignore_ || frameRate <= 0) return;
    Clear();
    begin();
    const double usual = DefResObj::instance().frameTime;
    DisplayObject::globalFrameRate = frameRate / usual;
    SuperParticle::setParticleAnimationSpeed(frameRate / usual);
    // At a usual 30 and a rate of 10, models run at a third, and 20 slowed frames last 20 * 30 /
    // 10 = 60 frames of the scene.
    endId_ = DelayExec::DelayCall(frame * usual / frameRate, rt::handler(this, &TimeSlow::Release));
}

void TimeSlow::Release()
{
    const auto self = end();
    if (!self) return;
    DelayExec::DeleteDelayAction(endId_);
    DisplayObject::globalFrameRate = DefResObj::instance().realFrameRate();
    SuperParticle::setParticleAnimationSpeed(1);
}

void TimeSlow::setIgnore(int ignore)
{
    // The flag is set before the running one ends, so nothing that happens during Clear() can
    // start a new slow.
    ignore_ = ignore;
    if (ignore) Clear();
}

// --- TimeSlowSingle

TimeSlowSingle::TimeSlowSingle(const rt::Ref<SceneObject>& target, double rate, int frame, int delay)
    : target_(target),
      rate_(rate),
      frame_(frame)
{
    // Written as a negation so that a rate which is no number is refused too.
    if (!target || !(rate > 0)) return;
    // Walks over a copy, because Release() changes the list of running ones.
    for (const auto& other : List(running()))
        if (other->target_ == target_) other->Release();
    begin();
    if (delay == 0)
        apply();
    else
        delayId_ = DelayExec::DelayCall(delay * DefResObj::instance().frameRateScale,
                                        rt::handler(this, &TimeSlowSingle::apply));
}

void TimeSlowSingle::apply()
{
    const auto target = target_.lock();
    if (!target || !target->valid()) return Release();
    // Tells Release() that the buffer is there. A slow that ends during its delay has added none
    // and must not remove one.
    isApplied_ = true;
    const auto action = rt::record({{"attri", "frameRate"}, {"value", rate_}, {"op", "="}});
    target->buffs.AddBuffer(rt::record({{"id", slowBuffer},
                                        {"mode", 1},
                                        {"time", frame_},
                                        {"target", "attack"},
                                        {"cover", rt::array({slowBuffer})},
                                        {"action", rt::array({action})}}));
    // The start delay is spent, so its id now serves for the end.
    delayId_ = DelayExec::DelayCall(frame_ * DefResObj::instance().frameRateScale,
                                    rt::handler(this, &TimeSlowSingle::Release));
}

void TimeSlowSingle::Release()
{
    const auto self = end();
    if (!self) return;
    DelayExec::DeleteDelayAction(delayId_);
    if (const auto target = target_.lock(); target && isApplied_) target->buffs.DelBuffer(slowBuffer);
}

// --- OtherTimeStop

OtherTimeStop::OtherTimeStop(const rt::Ref<SceneObject>& owner, int frame) : owner_(owner)
{
    // Unlike the slow, this one gives way to a running stop. The count is taken before begin(), or
    // it would include this one.
    if (ignore_ || runningCount() > 0 || !owner || !owner->valid() || owner->isDead()) return;
    begin();
    // If the owner goes early, the others are let go at once and not only when the time is up.
    owner->addEventListener(WorldEvent::RELEASE, rt::handler(this, &OtherTimeStop::Release));
    endId_ = DelayExec::DelayCall(frame, rt::handler(this, &OtherTimeStop::Release));
    pauseOthers(true);
}

void OtherTimeStop::Release()
{
    const auto self = end();
    if (!self) return;
    DelayExec::DeleteDelayAction(endId_);
    pauseOthers(false);
    endLife();
}

void OtherTimeStop::setIgnore(int ignore)
{
    ignore_ = ignore;
    if (ignore) Clear();
}

void OtherTimeStop::pauseOthers(bool pause) const
{
    // The fighters are listed anew at each call, so the end also reaches those who came during the
    // stop. If the owner is gone, nobody is left out.
    for (const auto& fighter : SceneManager::instance().fighters())
        if (fighter->valid() && fighter != owner_.lock()) fighter->setPause(pause);
}

} // namespace game::world
