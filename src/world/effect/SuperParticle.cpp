/*
 * Plays one effect of a level from its entry to its release, and keeps what all such effects
 * share. The constructor turns the entry into a placement, begins, listens to the target where
 * needed, and then loads at once or after a delay. When the load is done, playNow() shows the
 * effect, and repeats come back to it through replayAfter(). Each way to an end leads to
 * Release(), which cancels the waiting delays. The static half works on the one SceneParticles:
 * preloads, cache numbers and a queue that FrameCashParticle() works off in portions.
 */
#include "world/effect/SuperParticle.h"

#include "particle/ParticlePlayer.h"
#include "world/constant/DefResObj.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/effect/BaseParticle.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

#include <deque>

namespace game::world {

namespace {

using particle::ParticlePlayer;

// These belong to a movement of their target, and stop while that stands still.
constexpr std::string_view frameParticleStop[] = {"dwxuanfengzhan", "dwxfz_chuji", "dwxfz_gaiji", "wwslj_gensui",
                                                  "swhuluxuqi"};

// One instance serves all effects. Clear() resets the preloads, the cache numbers and the flag but
// leaves the queue alone, which InitCashParticle() empties.
struct SceneParticles
{
    static SceneParticles& instance() { return rt::singleton<SceneParticles>(); }

    ParticlePreloader& preloader = ParticlePreloader::of<SuperParticle>();
    bool callbackTimeOut = false;
    rt::Value cacheNum; // what was added to the player's numbers

    std::deque<std::pair<rt::Value, ParticlePlay>> queue;
    int oneFramePartricleNum = EquipPerforJudge::GetOneFrameParticleNum();
};

// Multiplies the given scale by the target's bound scale over its own scale. With useShadowScale
// 1, boundScale 3, scaleX 2 and offsetScale 2 the result is 2 * 1.5 = 3.
double offsetScaleOf(const rt::Value& config, const ParticlePlay& how)
{
    const auto target = how.targetObj.lock();
    if (!target || !config["useShadowScale"].truthy()) return how.offsetScale;
    const double size = rt::toNumber(config["useShadowScale"]) * target->boundScale / target->scaleX();
    // A scaleX of 0 gives infinity or no number, and a size of 0 would make the effect vanish;
    // both fall back to the plain scale.
    return std::isfinite(size) && size != 0 ? how.offsetScale * size : how.offsetScale;
}

// A target can still be referenced after it has stopped being valid, so both are asked.
bool isGone(const rt::Ref<DisplayObject>& target) { return !target || !target->valid(); }

// Zeroes the id as it hands it over. Stop() reads 0 in delayID_ as "no replay is waiting".
void cancel(int& delayId) { DelayExec::DeleteDelayAction(std::exchange(delayId, 0)); }

} // namespace

SuperParticle::SuperParticle(const rt::Value& config, const ParticlePlay& how)
{
    const double scale = offsetScaleOf(config, how);
    const Vec3 offset(rt::finiteOr(config["x"], 0), rt::finiteOr(config["y"], 0), rt::finiteOr(config["z"], 0));
    // The offset is scaled and turned by the given angle alone: x = 10 at scale 2 lies 20 away in
    // that direction. The entry's rotationY is added to the effect's own angle and does not move
    // it.
    place({.config = config,
           .name = GetParticleExtend(config),
           .id = config["forceId"].truthy() ? config["id"] : rt::Value(),
           .position = how.position + turned(offset * scale, how.angle),
           .angle = how.angle + rt::finiteOr(config["rotationY"], 0),
           .scale = rt::toNumber(config["scale"].orFalsy(1)) * scale,
           .scaleXYZ = how.scaleXYZ,
           .container = how.contain3D,
           .target = how.targetObj,
           .isShowAll = how.isShowAll,
           .time = how.time});
    begin();

    if (const auto target = targetObj_.lock(); target && config["overOnChangeAction"].truthy()) {
        target->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &SuperParticle::onActionChange));
        target->addEventListener(WorldEvent::RELEASE, rt::handler(this, &SuperParticle::Release));
    }
    // Only the effects in the list above watch their target at each step, and so only they are
    // stopped by it or gather lost frames.
    if (targetObj_.lock() && givenContainer_ && std::ranges::count(frameParticleStop, name_))
        SceneManager::instance().eachStep(rt::handler(this, &SuperParticle::followTarget));
    if (how.delay > 0)
        delayID_ = DelayExec::DelayCall(how.delay, rt::handler(this, &SuperParticle::load));
    else
        load();
}

rt::Ref<SuperParticle> SuperParticle::CreateParticle(const rt::Value& config, const ParticlePlay& how)
{
    return CoundPlay(config["className"].text()) ? rt::make<SuperParticle>(config, how) : nullptr;
}

std::string SuperParticle::GetParticleExtend(const rt::Value& config)
{
    const auto name = rt::toText(config["className"].orElse(""));
    return config["extendId"].truthy() ? EquipPerforJudge::GetParticleExtend(name) : name;
}

// --- Playing

void SuperParticle::load()
{
    delayID_ = 0;
    auto request = loading();
    if (config_["url"].truthy()) request.urls = {rt::toText(config_["url"])};
    preloadParticle(std::move(request));
}

void SuperParticle::onLoaded()
{
    // Set here and not in playNow(), so that a repeat does not ask for another halt.
    if (config_["pauseStart"].truthy())
        pauseDelayID_ =
            DelayExec::DelayCall(rt::toNumber(config_["pauseStart"]), rt::handler(this, &SuperParticle::halt));
    playNow();
}

void SuperParticle::playNow()
{
    // Cleared before play(), so that the id which replayAfter() stores for the next repeat is not
    // wiped.
    delayID_ = 0;
    play();
    // Without a shown particle there is no start, and Stop() then does nothing.
    if (particleObj()) startTime_ = SceneManager::instance().currentFrame;
}

double SuperParticle::framesPerSecond() const { return DefResObj::standFrameRate; }

// Repeats go through playNow(), so startTime_ belongs to the present play and not to the first
// one.
void SuperParticle::replayAfter(double frames)
{
    delayID_ = DelayExec::DelayCall(frames, rt::handler(this, &SuperParticle::playNow));
}

void SuperParticle::endAfter(double frames)
{
    // An effect has one end at a time: a new one replaces the one that was waiting.
    cancel(delayReleaseID_);
    delayReleaseID_ = DelayExec::DelayCall(std::max(frames, 0.0), rt::handler(this, &SuperParticle::DelayRelease));
}

void SuperParticle::halt()
{
    ParticlePlayer::instance().stopParticleByName(id());
    // By now the delay that led here is spent, so the same id can hold the one for resume().
    pauseDelayID_ = DelayExec::DelayCall(config_["pauseTime"].number(), rt::handler(this, &SuperParticle::resume));
}

void SuperParticle::resume()
{
    pauseDelayID_ = 0;
    ParticlePlayer::instance().resumeParticleByName(id());
}

void SuperParticle::SetParticPos(const Vec3& position)
{
    if (particleObj()) particleObj()->setPosition(position);
}

// --- With its target

void SuperParticle::followTarget()
{
    const auto target = targetObj_.lock();
    if (isGone(target) || hasEnded(givenContainer_)) return Release();
    if (target->pause() || target->fixedBody) return Stop();
    // Adds the part of a frame that the target fell behind in this step. If the product is 0.5,
    // ten steps add 5 frames, which DelayRelease() later grants. Steps in which the target is
    // paused return earlier and add nothing.
    addFrameTime_ += 1 - DefResObj::instance().frameRateScale * target->frameRate() * DisplayObject::globalFrameRate;
    Continue();
}

void SuperParticle::Stop()
{
    // followTarget() calls this at each step while the target stands still; after the first call
    // startTime_ is empty and the rest have no effect.
    if (!startTime_) return;
    const int elapsed = SceneManager::instance().currentFrame - *std::exchange(startTime_, {});
    if (delayID_) totalTime_ += singleTime_; // the time of the present play was subtracted when it began
    // With 60 frames left, a single play of 40, a replay waiting and 15 frames elapsed, this
    // leaves 60 + 40 - 15 = 85.
    totalTime_ -= elapsed;
    cancel(delayID_);
    cancel(delayReleaseID_);
    hide();
    // With no time left it ends instead of being marked as stopped, so Continue() cannot start it
    // again.
    if (totalTime_ <= 0) return DelayRelease();
    isStopped_ = true;
}

void SuperParticle::Continue()
{
    if (std::exchange(isStopped_, false)) playNow();
}

void SuperParticle::onActionChange(const rt::Event& event)
{
    if (endsWithAction(config_, event)) Release();
}

void SuperParticle::DelayRelease()
{
    // With 5 lost frames and a scale of 1 the end comes 5 frames later. The count is emptied by
    // that, but the target may lose more during the wait, and a whole frame or more puts the end
    // off again.
    if (addFrameTime_ < 1 || !isRunning()) return Release();
    endAfter(std::exchange(addFrameTime_, 0) * DefResObj::instance().frameRateScale);
}

void SuperParticle::Release()
{
    // The reference keeps the effect alive through the rest of this method, even if a listener
    // lets go of the last other one.
    const auto self = end();
    if (!self) return;
    // Sent before takeDown(), so listeners still find the effect in place.
    dispatchEvent(WorldEvent::RELEASE);
    for (int* delayId : {&delayID_, &delayReleaseID_, &pauseDelayID_})
        cancel(*delayId);
    startTime_.reset();
    isStopped_ = false;
    takeDown();
    endLife(); // it hears neither its target nor the scene any more
}

// --- Loading

void SuperParticle::preloadParticle(ParticlePreload request)
{
    auto& all = SceneParticles::instance();
    // The request goes on without names instead of being dropped, so that whoever waits for it is
    // still answered.
    if (all.callbackTimeOut) request.names.clear();
    // A request without a position takes that of the master, if there is one.
    if (const auto master = SceneObject::master.lock(); master && !request.position)
        request.position = master->position();
    all.preloader.preload(request);
}

void SuperParticle::IgnoreParticle() { SceneParticles::instance().callbackTimeOut = true; }

void SuperParticle::SetParticleCacheNum(const rt::Value& copiesByName)
{
    // Only the latest list is remembered for subtraction, so DltParticleCacheNum() has to come
    // before another list is set.
    SceneParticles::instance().cacheNum = copiesByName;
    for (const auto& [name, copies] : copiesByName.entries())
        ParticlePlayer::particleCacheNum[name.text()] += rt::toInt(copies);
}

void SuperParticle::DltParticleCacheNum()
{
    auto& numbers = ParticlePlayer::particleCacheNum;
    // Emptied as it is taken, so a second call, such as the one from Clear(), subtracts nothing
    // twice.
    const auto added = std::exchange(SceneParticles::instance().cacheNum, {});
    // Others' shares survive: 5 copies of which 3 were added here become 2, while 3 of 3 become 0
    // and the name is erased.
    for (const auto& [name, copies] : added.entries())
        if ((numbers[name.text()] -= rt::toInt(copies)) <= 0) numbers.erase(name.text());
}

bool SuperParticle::cacheGPUMemory() { return ParticlePlayer::instance().cacheGPUMemory(); }

void SuperParticle::setCacheGPUMemory(bool isKept) { ParticlePlayer::instance().setCacheGPUMemory(isKept); }

void SuperParticle::ReleaseParticle(std::vector<std::string> names)
{
    // Names that have to stay in memory are taken out first, and neither the preloader nor the
    // player hears of them.
    std::erase_if(names, &EquipPerforJudge::ResourceAlwaysInMemory);
    for (const auto& name : names)
        SceneParticles::instance().preloader.forget(name);
    ParticlePlayer::instance().ReleaseParticles(names);
}

void SuperParticle::Clear()
{
    auto& all = SceneParticles::instance();
    DltParticleCacheNum();
    // Callbacks are dropped before the effects end and before the loads are forgotten, so the
    // order of these steps matters.
    all.preloader.dropCallbacks();
    RunningEffect::Clear();
    all.preloader.forgetAll();
    all.callbackTimeOut = false;
    ParticlePreloader::clearPlayer(BaseParticle::allParticle(), false);
}

// --- By the id of an effect

void SuperParticle::setParticlePosition(const std::string& id, const Vec3& position)
{
    if (const auto shown = ParticlePlayer::instance().GetParticle(id)) shown->setPosition(position);
}

void SuperParticle::ReleaseParticleSingle(const std::string& id) { ParticlePlayer::instance().DeleteParticle(id); }

// --- The queue

void SuperParticle::InitCashParticle()
{
    SceneParticles::instance().oneFramePartricleNum = EquipPerforJudge::GetOneFrameParticleNum();
    SceneParticles::instance().queue.clear();
}

void SuperParticle::SetCashParticle(const rt::Value& config, const ParticlePlay& how)
{
    SceneParticles::instance().queue.emplace_back(config, how);
}

void SuperParticle::FrameCashParticle()
{
    auto& all = SceneParticles::instance();
    // Entries that are skipped do not count. With a portion of 2 and a queue of one ended entry
    // and A, B, C, the first is dropped, A and B are made, and C waits for the next call.
    for (int createNum = 0; createNum < all.oneFramePartricleNum && !all.queue.empty();) {
        const auto [config, how] = std::move(all.queue.front());
        all.queue.pop_front();
        if (hasEnded(how.contain3D)) continue;
        // The queue holds targets weakly, so one can go while its entry waits. This tells such a
        // target from none at all, since both lock to null.
        const bool hadTarget = how.targetObj != rt::Weak<DisplayObject>();
        if (config["overOnChangeAction"].truthy() && hadTarget && isGone(how.targetObj.lock())) continue;
        ++createNum;
        rt::make<SuperParticle>(config, how);
    }
}

} // namespace game::world
