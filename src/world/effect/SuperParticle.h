// An effect in a level, on a model or in a show scene. It counts scene frames: where no level runs it neither starts
// late, nor repeats, nor ends by itself. It sends "release" at its end, while it is still valid. Its entry says:
//
//     className, extendId, url     the effect, and its file if that lies elsewhere
//     forceId, id                  its id; else one is made up
//     x, y, z                      from the given position; they turn with the angle
//     scale, useShadowScale        the second one makes it grow with the target's shadow
//     rotationX, rotationY, rotationZ
//     overOnChangeAction           it ends with the target's action; with 2 not when the same one is asked for again
//     pauseStart, pauseTime        frames until it halts, and for how long
//     skeleton                     the container follows a joint of the target, which gets it back in the end
#pragma once

#include "world/effect/PlacedParticle.h"

namespace game::world {

struct ParticlePlay
{
    rt::scene::Vec3 position{};
    double angle = 0;
    rt::Ref<rt::scene::Container> contain3D{};
    double time = notGiven; // frames; else one play, or for ever if the effect has no end
    double delay = 0;
    int isShowAll = -1;
    double offsetScale = 1; // for the entry's place and size
    rt::Weak<DisplayObject> targetObj{};
    rt::Value scaleXYZ{};
};

class SuperParticle final : public RunningEffect<SuperParticle, PlacedParticle>
{
public:
    SuperParticle(const rt::Value& config, const ParticlePlay& how); // throws without a className
    static rt::Ref<SuperParticle> CreateParticle(const rt::Value& config, const ParticlePlay& how = {}); // or none
    static std::string GetParticleExtend(const rt::Value& config);

    void SetParticPos(const Vec3& position);
    void Stop();         // takes it away, and keeps the time that is left
    void Continue();     // after that: from the effect's start
    void DelayRelease(); // later if its target was slowed down meanwhile
    void Release() override;

    // --- Loading
    static void preloadParticle(ParticlePreload request);
    static void IgnoreParticle(); // until Clear() nothing is loaded, and preloads answer at once
    static void SetParticleCacheNum(const rt::Value& copiesByName);
    static void DltParticleCacheNum();
    static bool cacheGPUMemory();
    static void setCacheGPUMemory(bool isKept);
    static void ReleaseParticle(std::vector<std::string> names);
    static void Clear(); // all of them, and what was loaded for them

    // --- By the id of an effect
    static void setParticlePosition(const std::string& id, const Vec3& position);
    static void ReleaseParticleSingle(const std::string& id);

    // --- A queue that spreads the making of many over frames
    static void InitCashParticle();
    static void SetCashParticle(const rt::Value& config, const ParticlePlay& how);
    static void FrameCashParticle();

private:
    void load();
    void onLoaded() override;
    void playNow();
    double framesPerSecond() const override;
    void replayAfter(double frames) override;
    void endAfter(double frames) override;
    void halt();
    void resume();
    void followTarget();
    void onActionChange(const rt::Event& event);

    int delayID_ = 0, delayReleaseID_ = 0, pauseDelayID_ = 0;
    std::optional<int> startTime_; // the scene frame at which the present play began
    bool isStopped_ = false;
    double addFrameTime_ = 0; // frames that its target has lost
};

} // namespace game::world
