/*
 * Runs one particle effect from its parameters to its disposal. init ends any former run, places
 * the effect, begins it and starts the loading; wait and countFrame then count frames through the
 * plays, and the last one leads to dispose. The dispose callback is handed over once for a run.
 */
#include "world/effect/BaseParticle.h"

#include "runtime/app/App.h"
#include "world/object/DisplayObject.h"

namespace game::world {

rt::Ref<BaseParticle> BaseParticle::createParticle(const rt::Value& param, const rt::Ref<Container>& container,
                                                   const rt::Weak<DisplayObject>& role, const DisposeCall& disposeCall)
{
    const auto effect = rt::make<BaseParticle>();
    effect->init(param, container, role, disposeCall);
    return effect;
}

void BaseParticle::init(const rt::Value& param, const rt::Ref<Container>& container,
                        const rt::Weak<DisplayObject>& role, const DisposeCall& disposeCall)
{
    // Without parameters the effect stays as it was, and createParticle returns it without having
    // begun it.
    if (param.isNothing()) return;
    dispose();
    const auto point = [&](const char* x, const char* y, const char* z) {
        return Vec3(rt::finiteOr(param[x], 0), rt::finiteOr(param[y], 0), rt::finiteOr(param[z], 0));
    };
    // A rotationY that is missing or 0 gives way to angle, and fractions of a degree are dropped.
    const double angle = rt::toInt(param["rotationY"].orFalsy(param["angle"]));
    // The px, py, pz part turns with the angle, while the offsets are added unturned.
    place({.config = param,
           .name = param["name"],
           .id = param["id"],
           .position = point("offsetX", "offsetY", "offsetZ") + turned(point("px", "py", "pz"), angle),
           .angle = angle,
           .scale = rt::toNumber(param["scale"].orFalsy(1)),
           .container = container,
           .target = role,
           .isShowAll = 1,
           .time = rt::toNumber(param["time"].orFalsy(notGiven))});
    // Has to follow dispose above, which takes the stored callback out and would use up the new
    // one.
    disposeCall_ = disposeCall;
    begin();
    preloadParticle(loading());
}

void BaseParticle::dispose()
{
    const auto self = end();
    // Nothing was running, so a repeated dispose does not report again.
    if (!self) return;
    // Back to 0, which tells wait that it must register anew.
    DelayCall::dlt(std::exchange(delayID_, 0));
    takeDown();
    // The callback leaves the member before it runs, so a dispose from within cannot call it
    // twice.
    rt::guarded("Particle", [&] { std::exchange(disposeCall_, {})(std::string(id())); });
}

void BaseParticle::clear()
{
    // Drops the callbacks of loads still under way before the player is cleared.
    preloader().dropCallbacks();
    ParticlePreloader::clearPlayer(allParticle(), true);
}

// --- Time

// Effects run on milliseconds, and fights at 30 frames a second and more.
double BaseParticle::framesPerSecond() const { return rt::App::instance().frameRate(); }

// One registration counts through all plays: a new one would lose a frame whenever it is made in the scheduler's pass.
void BaseParticle::wait(double frames, bool isLast)
{
    framesLeft_ = rt::toInt(frames);
    isLastPlay_ = isLast;
    if (!delayID_) delayID_ = DelayCall::addFrameEvtFun("Particle", rt::function(this, &BaseParticle::countFrame));
}

void BaseParticle::countFrame()
{
    // A wait of 3 ends at the third call; 0 and 1 both end at the first.
    if (--framesLeft_ > 0) return;
    if (isLastPlay_) return dispose();
    // Set before play(), so that a wait made in there replaces this one.
    wait(totalTime_, true); // should the effect have left the cache
    play();
}

} // namespace game::world
