// The effects that change the flow of time in a level. Lengths are frames.
#pragma once

#include "world/effect/IEffect.h"

namespace game::world {

class SceneObject;

// Pauses the whole scene, in place of a stop that is running. Its end also ends a pause that it did not start.
class TimeStop final : public RunningEffect<TimeStop>
{
public:
    explicit TimeStop(int frame);
    void OnTimeUp() { Release(); }
    void Release() override;

private:
    std::uint32_t timer_; // on the runtime's clock, which goes on in a pause
};

// Slows all models and effects down to so many frames a second, in place of a slow that is running. Its length counts
// the slowed frames.
class TimeSlow final : public RunningEffect<TimeSlow>
{
public:
    TimeSlow(int frameRate, int frame);
    void Release() override;

    static int ignore() { return ignore_; }
    static void setIgnore(int ignore); // not 0: ends the running one, and lets no other start

private:
    static inline int ignore_ = 0;
    int endId_ = 0;
};

// Slows one fighter down by a buffer, in place of an earlier slow of that fighter.
class TimeSlowSingle final : public RunningEffect<TimeSlowSingle>
{
public:
    TimeSlowSingle(const rt::Ref<SceneObject>& target, double rate, int frame, int delay = 0);
    void Release() override;

    static inline int ignore = 0; // level data set it; nothing follows from it

private:
    void apply();

    rt::Weak<SceneObject> target_;
    double rate_;
    int frame_, delayId_ = 0;
    bool isApplied_ = false;
};

// Pauses all fighters but one, unless such a stop is running or that one is dead. Its end lets every other one go on.
class OtherTimeStop final : public RunningEffect<OtherTimeStop>
{
public:
    OtherTimeStop(const rt::Ref<SceneObject>& owner, int frame);
    void Release() override;

    static int ignore() { return ignore_; }
    static void setIgnore(int ignore); // as for the slow

private:
    void pauseOthers(bool pause) const;

    static inline int ignore_ = 0;
    rt::Weak<SceneObject> owner_;
    int endId_ = 0;
};

} // namespace game::world
