#include "sections/fightshowA/effects/EParticle.h"

#include "basic/fight/EffectTagCache.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/face/FightShowAInterface.h"

namespace game {

namespace {

using rt::Value;

constexpr int amidTeam = 2, passiveSkill = 2;

} // namespace

bool EParticle::isWanted()
{
    const auto& atSpeed = SinglePlay::instance().playCfg;
    return FightShowAInterface::canPlayParticle() && (atSpeed.isNothing() || atSpeed["can"].truthy());
}

bool EParticle::createParticle(const Value& command, const rt::Ref<Fighter>& fighter, Kind kind)
{
    if (!isWanted()) return false;
    const auto effect = rt::make<EParticle>();
    effect->kind_ = kind;
    effect->init(command, fighter);
    return !effect->queue_.empty();
}

void EParticle::playOne(const Value& entry, const rt::Ref<Fighter>& fighter)
{
    const auto effect = rt::make<EParticle>();
    effect->play(entry);
    effect->init({}, fighter);
}

BaseEffect::Outcome EParticle::begin()
{
    const auto& player = SinglePlay::instance();
    if (!disObj || !player.canRun) return ENDED;
    const auto skill = parram["skill"].text();
    const bool isHandled =
        !queue_.empty() || (player.playParticleCfg.has(skill) &&
                            (playParticleEffect(skill) || player.skillCfg[skill]["type"] == passiveSkill));
    if (!isHandled && !playParticleEffect(disObj->action())) playParticleEffect(disObj->realAction());
    // Sparks fall on the frame of the blow.
    for (auto& queued : queue_)
        if (queued.delay == 0 && (kind_ == HIT || parram.isNothing())) show(queued);
    return queue_.empty() ? ENDED : GOES_ON;
}

bool EParticle::playParticleEffect(std::string_view name)
{
    const auto fits = [this](const Value& entry) {
        const double type = rt::toNumber(entry["type"].orElse(amidTeam + 1));
        return type > amidTeam || (type == amidTeam ? ATTACK : rt::toInt(type)) == kind_;
    };
    const auto entries =
        EffectTagCache::entriesFor(SinglePlay::instance().playParticleCfg, name, disObj->totalData()["main"], fits);
    for (const auto& entry : entries)
        play(entry);
    return !entries.empty();
}

BaseEffect::Outcome EParticle::step()
{
    if (!disObj->valid()) return ENDED;
    bool isAlive = false;
    for (auto& queued : queue_) {
        if (!queued.particle && queued.delay-- <= 0) show(queued);
        isAlive |= !queued.particle || queued.particle.isRunning();
    }
    return isAlive ? GOES_ON : ENDED;
}

void EParticle::show(Queued& queued) const
{
    const auto entry = rt::deepCopy(queued.entry); // the table's is everybody's
    auto parent = SinglePlay::instance().contain3D();
    if (entry["type"] != amidTeam) {
        parent = disObj->pointer();
        entry.set("angle", disObj->DisplayObject::angle()); // his own: a rider's angle() is that of the horse
    } else if (const auto centre =
                   FightShowUi::instance().getTeamCenPos(entry["team"].truthy() ? 1 - number("team") : number("team")))
    {
        queued.amidTeam = rt::make<rt::scene::Container>();
        queued.amidTeam->setPosition(*centre);
        parent->addChild(queued.amidTeam);
        parent = queued.amidTeam;
    }
    queued.particle = {entry, parent, disObj.get()};
}

void EParticle::dispose()
{
    for (const auto& queued : std::exchange(queue_, {}))
        if (queued.amidTeam) queued.amidTeam->removeFromParent();
    BaseEffect::dispose();
}

} // namespace game
