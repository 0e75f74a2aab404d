/*
 * Keeps the shown effects in a map by id and passes loading and caching on to ResourceManager. A
 * load ends in LoadListOK, which draws each effect unseen for a moment before the caller hears of
 * it. CreateParticle makes, places and registers an instance, then adds the linked copies that its
 * file asks for, each under an id of its own. Time is kept in Shown: stopping notes how long the
 * instance has played, and the next start sets a timer for the rest, which deletes it.
 */
#include "particle/ParticlePlayer.h"

#include "particle/ResourceManager.h"
#include "runtime/app/App.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"

namespace game::particle {

namespace {

constexpr std::string_view preRenderPrefix = "just_for_preRender_";
constexpr int preRenderFrames = 2;

double clockNow() { return double(rt::App::instance().now()); }

// The id goes back to 0, which stands for no timer.
void cancelTimer(std::uint32_t& timer) { rt::App::instance().cancel(std::exchange(timer, 0)); }

std::string pathOf(const ParticlePlayer::Load& load, std::size_t index)
{
    // One pattern for all goes before the one at the name's index, and a name without either gets
    // DefaultSource. FightSource with "heal" gives "fight/particle/heal/particle.awp".
    std::string_view pattern = ParticlePlayer::DefaultSource;
    if (!load.urlStatic.empty())
        pattern = load.urlStatic;
    else if (index < load.urlArr.size())
        pattern = load.urlArr[index];
    return rt::replaceFirst(pattern, "@particleName@", load.names[index]);
}

bool showsAll(const rt::Value& otherParam, const std::string& name)
{
    return rt::toInt(otherParam[name]["isShowAll"]) == 1;
}

Vec3 pointOf(const rt::Value& list) { return {rt::toNumber(list[0]), rt::toNumber(list[1]), rt::toNumber(list[2])}; }

} // namespace

// --- Effects

void ParticlePlayer::LoadList(const Load& load)
{
    // Also true of an empty list, which is therefore answered at once.
    if (std::ranges::all_of(load.names, [&](const std::string& name) { return HasParticle(name); }))
        return rt::guarded(NAME, [&] { load.okFun(load.callBackArgs); });

    const bool syn = !rt::looseEquals(load.otherParam["syn"], 0);
    std::vector<ResourceInfo> sources;
    for (std::size_t i = 0; i < load.names.size(); ++i)
        sources.push_back({pathOf(load, i), showsAll(load.otherParam, load.names[i]), syn});
    // Both handlers hold a copy of the load, since the answer may come after the caller's own is
    // gone.
    const auto failed = [load](const std::vector<std::string>& paths) { load.errorFun(load.callBackArgs, paths); };
    ResourceManager::instance().LoadResource(std::move(sources), rt::handler(this, [this, load] { LoadListOK(load); }),
                                             rt::handler(this, failed));
}

void ParticlePlayer::LoadListOK(const Load& load)
{
    for (const auto& name : load.names) {
        const auto wanted = particleCacheNum.find(name);
        // Missing and 0 both mean one instance; a negative number makes none.
        const int count = wanted != particleCacheNum.end() && wanted->second != 0 ? wanted->second : 1;
        for (int i = 0; i < count; ++i) {
            // The first one for "heal" is "just_for_preRender_heal0". Clear knows these by the
            // prefix and does not warn about them.
            const auto id = rt::textOf(preRenderPrefix, name, i);
            const auto unseen = CreateParticle(id, name, {.position = load.initPostion});
            // The effect is not loaded, so further tries would fail too.
            if (!unseen) break;
            // An instance that is culled would not be drawn, and nothing would be warmed up.
            unseen->setMeshIsShowAll(1);
            unseen->setAlpha(0);
            unseen->setCastsShadows(false);
            DelayCall::add(NAME, rt::function(this, &ParticlePlayer::DeleteParticle), 1, preRenderFrames, 1, false,
                           true, {id});
        }
    }
    load.okFun(load.callBackArgs);
}

bool ParticlePlayer::HasParticle(const std::string& name) const { return ResourceManager::instance().Has(name); }

void ParticlePlayer::ReleaseParticles(const std::vector<std::string>& names)
{
    for (const auto& name : names)
        ResourceManager::instance().Delete(name);
}

void ParticlePlayer::Clear(const std::vector<std::string>& save, bool dltpar)
{
    while (dltpar && !allParticle_.empty()) { // an instance stands before its links, which go with it
        // Each round starts again from the front, because a deletion also takes the links out of
        // the map and a kept iterator could be left dangling.
        const std::string id = allParticle_.begin()->first;
        if (id.find(preRenderPrefix) == id.npos)
            Log::print(NAME, "［警告］：清理时发现还有粒子显示对象外部没有释放。 " + id);
        DeleteParticle(id);
    }
    ResourceManager::instance().Clear(save);
}

bool ParticlePlayer::cacheGPUMemory() const { return ResourceManager::instance().cacheGPUMemory; }

void ParticlePlayer::setCacheGPUMemory(bool isKept) { ResourceManager::instance().cacheGPUMemory = isKept; }

// --- Instances

rt::Ref<Particle> ParticlePlayer::CreateParticle(const std::string& id, const std::string& name)
{
    return CreateParticle(id, name, Placing{});
}

rt::Ref<Particle> ParticlePlayer::CreateParticle(const std::string& id, const std::string& name, const Placing& placing)
{
    // Made before the old instance goes, so an unknown name leaves that one in place.
    const auto particle = ResourceManager::instance().CreateParticle(name);
    if (!particle) return {};
    // The animator carries the id too, as PlayNow has only the animator to find the entry by.
    particle->id = particle->animator()->name = id;
    // The caller's id and name may be texts of the instance deleted here, so the lines below read
    // them from the new one.
    DeleteParticle(id);

    particle->setAlpha(1);
    particle->setPosition(placing.position);
    particle->scale(placing.scale);
    particle->rotation(placing.rotation);
    particle->targetObj = placing.targetObj;
    // Position, turn and owner have to be set by now, since an effect with a trail works out its
    // first point in this call.
    particle->AddTo(placing.container ? placing.container : defaultContainer());
    // The constructor has started the animator already, so the first run gets no timer; only later
    // starts are heard.
    particle->animator()->addEventListener(rt::scene::Animator::started, rt::handler(this, &ParticlePlayer::PlayNow));
    allParticle_[particle->id] = {particle};
    addLinks(*particle);
    if (showsAll(placing.otherParam, particle->className())) particle->setMeshIsShowAll(1);
    return particle;
}

const rt::Ref<rt::scene::Container>& ParticlePlayer::defaultContainer()
{
    // Hung into the scene when first needed, and again if it was taken out. Without a view it
    // stays loose.
    if (!container_->parent() && bottomView3D) bottomView3D->scene()->addChild(container_);
    return container_;
}

// The copies of itself that an effect's file places around it.
void ParticlePlayer::addLinks(Particle& particle)
{
    const rt::Value copies = particle.animationData();
    for (int i = 0, count = rt::toInt(copies["number"]); i < count; ++i) {
        // Taken from ResourceManager and not from CreateParticle above, which would add links to
        // each link without end.
        const auto link = ResourceManager::instance().CreateParticle(particle.className());
        link->id = rt::textOf(particle.id, "_link_", i);
        DeleteParticle(link->id);

        const rt::Value copy = copies[rt::textOf("particle", i)];
        const double size = rt::toNumber(copy["scale"]);
        if (copy["position"].isArray()) link->setPosition(pointOf(copy["position"]));
        // This replaces the scale from the effect's file, while the rotation below is added to the
        // file's turn.
        if (!copy["scale"].isNothing()) link->setScale(size, size, size);
        if (copy["rotation"].isArray()) link->rotation(pointOf(copy["rotation"]));
        link->startAgainAfter(rt::finiteOr(copy["timeOffset"], 0));
        // A link has its own entry, so it can be found by id, but no listener for its starts.
        allParticle_[link->id] = {link};
        particle.AddLinkParticle(link);
    }
}

rt::Ref<Particle> ParticlePlayer::GetParticle(const std::string& id) const
{
    const auto found = allParticle_.find(id);
    return found == allParticle_.end() ? nullptr : found->second.particle;
}

void ParticlePlayer::DeleteParticle(std::string id)
{
    // The entry leaves the map before the effect is taken down, so a nested call with the same id
    // finds nothing. The node still holds the instance meanwhile.
    auto entry = allParticle_.extract(id);
    if (!entry) return;
    cancelTimer(entry.mapped().deleteTimer);
    ResourceManager::instance().DeleteParticle(entry.mapped().particle);
}

// --- Time

void ParticlePlayer::stopParticleByName(const std::string& id)
{
    Shown* shown = find(id);
    if (!shown) return;
    cancelTimer(shown->deleteTimer);
    // A second stop finds the animator at rest and leaves the noted time alone.
    if (shown->startTime && shown->particle->animator()->isRunning())
        shown->playedTime = clockNow() - *shown->startTime;
    shown->particle->halt();
}

void ParticlePlayer::resumeParticleByName(const std::string& id)
{
    Shown* shown = find(id);
    if (!shown || shown->particle->animator()->isRunning()) return;
    const auto particle = shown->particle;
    const auto& animator = *particle->animator();
    // Animator time runs at the play speed: 3000 at speed 2 are 1500 ms on the clock. Speed 0
    // would divide by zero.
    const double played = animator.playSpeed() > 0 ? animator.time() / animator.playSpeed() : 0;
    // Set before goOn, because a start raised in there leads to PlayNow, which reads it.
    shown->playedTime = played;
    particle->goOn();
    // Looked up anew, as the entry may have gone during goOn.
    if ((shown = find(id))) shown->startTime = clockNow() - played; // as if it had never stood
}

void ParticlePlayer::PlayNow(rt::Event& start)
{
    Shown* shown = find(static_cast<rt::scene::Animator*>(start.target)->name);
    // A total below 0 means that the effect loops, so it has no end to wait for.
    if (!shown || GetParticleTotalTime(*shown->particle) < 0) return;
    shown->startTime = clockNow();
    deleteWhenOver(*shown, shown->playedTime);
}

void ParticlePlayer::UpParticleSystemSpeed(double speed)
{
    // Written as not above 0 so that NaN is turned away as well.
    if (speed == Particle::nowPlayerSpeed || !(speed > 0) || std::isinf(speed)) return;
    // Old speed over new: going from 1 to 2 gives 0.5, so 1000 ms played count as 500. The new
    // speed is in place from here on, and total times are already worked out with it.
    const double ratio = std::exchange(Particle::nowPlayerSpeed, speed) / speed;
    for (auto& [id, shown] : allParticle_) {
        if (shown.deleteTimer) {
            const double played = (clockNow() - *shown.startTime) * ratio;
            shown.startTime = clockNow() - played;
            deleteWhenOver(shown, played);
        } else {
            shown.playedTime *= ratio;
            shown.particle->setAnimationSpeed();
        }
    }
}

void ParticlePlayer::deleteWhenOver(Shown& shown, double playedTime)
{
    cancelTimer(shown.deleteTimer);
    // The total is in seconds and the played time in ms: 2 s with 500 ms played leave 1500 ms. An
    // effect past its end gets 0.
    const double left = std::max(GetParticleTotalTime(*shown.particle) * 1000 - playedTime, 0.0);
    // The timer keeps a copy of the id and not the entry, which may be gone when it fires.
    shown.deleteTimer =
        rt::App::instance().after(left, rt::handler(this, [this, id = shown.particle->id] { DeleteParticle(id); }));
}

// The pointer holds until that entry is deleted; adding others does not move it.
ParticlePlayer::Shown* ParticlePlayer::find(const std::string& id)
{
    const auto found = allParticle_.find(id);
    return found == allParticle_.end() ? nullptr : &found->second;
}

} // namespace game::particle
