#include "runtime/scene/Animator.h"

#include "runtime/scene/FrameStep.h"

namespace rt::scene {

const Key Animator::started{"start"};

const ClassInfo& Animator::classInfo()
{
    static const auto info =
        describe<Animator>("Animator").property("playSpeed", &Animator::playSpeed, &Animator::setPlaySpeed);
    return info;
}

void Animator::start()
{
    if (running_) return;
    running_ = true;
    FrameStep::instance().add(handler(this, &Animator::step));
    dispatchEvent(started);
}

void Animator::stop()
{
    if (!running_) return;
    running_ = false;
    FrameStep::instance().remove(handler(this, &Animator::step));
}

void Animator::setPlaySpeed(double speed)
{
    if (std::isfinite(speed)) playSpeed_ = speed;
}

void Animator::step(double ms)
{
    if (const double scaled = ms * playSpeed_; std::isfinite(scaled)) updateDeltaTime(scaled);
}

void Animator::clear()
{
    stop();
    removeEventListeners();
    playSpeed_ = 1;
    name.clear();
}

void Animator::dispose()
{
    stop();
    endLife();
}

} // namespace rt::scene
