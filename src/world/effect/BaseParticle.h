// An effect on a screen: over a fighter, on a city, on a podium. It counts the frames of the scheduler, and ends by
// itself when its time is over.
//
//     mark_ = BaseParticle::createParticle(rt::record({{"name", "qmlz135"}, {"py", 210}, {"time", 75}}), head);
//
//     name                        the effect
//     id                          else one is made up; a second effect of one id takes the place of the first
//     angle, rotationY            its facing in whole degrees; the second one counts first
//     px, py, pz                  its place, which turns with the facing
//     offsetX, offsetY, offsetZ   added to that
//     scale, rotationX, rotationZ
//     time                        frames; else one play, or for ever if the effect has no end
//     skeleton                    the container follows a joint of the role, which gets it back in the end
#pragma once

#include "utils/DelayCall.h"
#include "world/effect/PlacedParticle.h"

namespace game::world {

class BaseParticle final : public RunningEffect<BaseParticle, PlacedParticle>
{
public:
    using DisposeCall = rt::Handler<void(const std::string& id)>;
    static rt::Ref<BaseParticle> createParticle(const rt::Value& param, const rt::Ref<Container>& container = {},
                                                const rt::Weak<DisplayObject>& role = {},
                                                const DisposeCall& disposeCall = {});
    void init(const rt::Value& param, const rt::Ref<Container>& container = {},
              const rt::Weak<DisplayObject>& role = {}, const DisposeCall& disposeCall = {});
    void dispose();
    void Release() override { dispose(); }

    // What was loaded through this class stays in the cache of particles, whoever empties that.
    static void preloadParticle(const ParticlePreload& request) { preloader().preload(request); }
    static std::vector<std::string> allParticle() { return preloader().loadedNames(); }
    static void clear(); // takes away all effects of the player, and answers no preload that is under way

private:
    static ParticlePreloader& preloader() { return ParticlePreloader::of<BaseParticle>(); }

    double framesPerSecond() const override;
    void replayAfter(double frames) override { wait(frames, false); }
    void endAfter(double frames) override { wait(frames, true); }
    void wait(double frames, bool isLast);
    void countFrame();

    DisposeCall disposeCall_;
    DelayCall::Key delayID_ = 0;
    int framesLeft_ = 0;
    bool isLastPlay_ = false;
};

} // namespace game::world
