/*
 * Moves all member animators by one clock and fires the timed events that each step passes.
 * start() sets the clock and the members to 0, applies their offsets and then lets the base run;
 * updateDeltaTime advances them all to the same time before it dispatches anything.
 */
#include "particle/animators/ParticleGroupAnimator.h"

namespace game::particle {

const rt::Key ParticleGroupEvent::OCCUR{"occur"};

ParticleGroupAnimator::ParticleGroupAnimator(std::vector<Member> members,
                                             std::vector<ParticleGroupEventProperty> eventList)
    : members_(std::move(members)),
      eventList_(std::move(eventList))
{
    // Otherwise a member would also advance by itself, beside this clock.
    for (const auto& member : members_)
        member.animator->autoUpdate = false;
}

void ParticleGroupAnimator::start()
{
    clock_ = 0;
    for (const auto& member : members_)
        member.animator->update(0);
    resetTime();
    Animator::start();
}

void ParticleGroupAnimator::resetTime(double offset)
{
    for (const auto& [animator, timeOffset] : members_)
        animator->resetTime(offset + timeOffset);
}

void ParticleGroupAnimator::updateDeltaTime(double ms)
{
    // The jump goes into the start of the step, so its events are left out: with clock 0, jump 500
    // and a step of 16, only 500 to 516 is searched, and an event at 0.3 s stays silent.
    const double before = clock_ + std::exchange(jump_, 0), now = before + ms;
    clock_ = now;
    for (const auto& member : members_)
        member.animator->update(now);

    if (ms == 0 || !hasEventListener(ParticleGroupEvent::OCCUR)) return;
    for (std::size_t i = 0; i < eventList_.size(); ++i) { // a listener may delete the effect
        const double time = eventList_[i].occurTime * 1000;
        // The product is not positive when the event lies between the two times: for 1 s and a
        // step from 980 to 1010 it is -10 * 20. It works for steps backwards too.
        if (!((time - now) * (time - before) <= 0)) continue;
        ParticleGroupEvent event(eventList_[i]);
        dispatchEvent(event);
    }
}

void ParticleGroupAnimator::clear()
{
    members_.clear();
    eventList_.clear();
    Animator::clear();
}

} // namespace game::particle
