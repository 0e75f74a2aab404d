// The one clock of all meshes of an effect. Their own animators are never started: this one moves them.
#pragma once

#include "runtime/scene/ParticleAnimator.h"

namespace game::particle {

struct ParticleGroupEventProperty
{
    double occurTime = 0; // seconds after the start
    std::string customName;
};

struct ParticleGroupEvent : rt::Event
{
    static const rt::Key OCCUR;
    explicit ParticleGroupEvent(const ParticleGroupEventProperty& property) : Event(OCCUR), eventProperty(property) {}
    ParticleGroupEventProperty eventProperty;
};

class ParticleGroupAnimator final : public rt::scene::Animator
{
public:
    struct Member
    {
        rt::Ref<rt::scene::ParticleAnimator> animator;
        int timeOffset = 0; // ms
    };
    ParticleGroupAnimator(std::vector<Member> members, std::vector<ParticleGroupEventProperty> eventList);

    void start() override;                        // from the beginning, also while it runs
    void resume() { Animator::start(); }          // from where it was stopped
    void resetTime(double offset = 0);            // all particles begin anew so many ms from now; the clock goes on
    void setBeiginTime(double ms) { jump_ = ms; } // skipped at the next step, with the events that lie in it
    double time() const { return clock_; }        // ms since the start

    void clear() override;

protected:
    void updateDeltaTime(double ms) override;

private:
    std::vector<Member> members_;
    std::vector<ParticleGroupEventProperty> eventList_;
    double clock_ = 0, jump_ = 0;
};

} // namespace game::particle
