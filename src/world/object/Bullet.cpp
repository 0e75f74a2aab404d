/*
 * Steers, ages and ends a projectile. Each Update runs the base step first, removes the bullet if
 * the game is over or the shooter it follows is gone, and otherwise steers, places, rolls and ages
 * it in that order. Hits that reach hitRemove remove it at once. When survivalTime runs out,
 * removal waits until the end effects counted in waitParticleRelease_ have been released.
 */
#include "world/object/Bullet.h"

#include "world/core/Trigger.h"
#include "world/effect/PlacedParticle.h"
#include "world/game/GameBase.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

constexpr double sight = 1500, allAround = 180, farAway = 100000;
constexpr double turnInOneStep = 2, closeEnough = 5;
constexpr int stepsBetweenAims = 3;

} // namespace

Bullet::Bullet()
{
    motion.fly = motion.ignoreMapHeight = true;
    setBeAttacked(0);
    aiValid = 0;
    beAimed = false;
    addEventListener(WorldEvent::LOAD_ERROR, rt::handler(this, &Bullet::remove)); // without a model it would never age
}

void Bullet::ParseResourcePlayOK()
{
    SceneObject::ParseResourcePlayOK();
    turnTo(zidanAngle);
    if (motion.speed() != 0 && !followed) flyTowards(zidanAngle);
}

void Bullet::flyTowards(double angle)
{
    const auto way = MathFun::ahead(angle, farAway);
    // The goal lies 100000 units ahead, so it works as a direction rather than a place to stop;
    // the height of the present goal is kept.
    motion.MoveTo({x() + std::trunc(way.x), motion.destpos().y, z() + std::trunc(way.z)}, {.action = ACTION_READY});
}

void Bullet::remove() { SceneManager::instance().RemoveObject(std::string(id)); }

void Bullet::Release(double resourceKeepTime)
{
    SceneObject::Release(resourceKeepTime);
    attackedObj_.clear();
}

// --- Its flight

int Bullet::Update()
{
    // Keeps the object alive to the end of this method, even if a removal on the way drops the
    // last other reference.
    const rt::Ref alive(this);
    if (!SceneObject::Update()) return 0;
    const auto& scene = SceneManager::instance();
    const auto shooter = followed ? scene.GetObject(masterID) : nullptr;
    if ((scene.currentGame && scene.currentGame->gameOver) || (followed && !shooter)) {
        remove();
        return 0;
    }
    steer();
    if (shooter) SetPosition(shooter->position() + targetOffset);
    if (rotationSpeed != 0) roll();
    age();
    return 1;
}

void Bullet::steer()
{
    if (attackSceNext && !attackSce.lock()) attackSce = AutoAim(sight, allAround);
    const auto prey = attackSce.lock();
    if (angleLock > 0) {
        // The course stays fixed while the lock counts down. With angleLock 3, the steps that
        // leave 2 and 1 look for a target if there is none, and the step that leaves 0 does not.
        if (--angleLock != 0 && !prey && !angleSce.lock()) angleSce = AutoAim1(sight, allAround, 0, false, false);
    } else if (prey) {
        // survivalTime falls by one a step, so the goal is renewed on every third step.
        if (prey->valid() && survivalTime % stepsBetweenAims == 0)
            motion.MoveTo({prey->x(), motion.destpos().y, prey->z()});
    } else if (angleSce != rt::Weak<SceneObject>()) {
        turnToTarget();
    }
}

void Bullet::turnToTarget()
{
    auto target = angleSce.lock();
    if (!target || !target->valid()) angleSce = target = AutoAim1(sight, allAround, 0, false, false);
    if (!target) return;
    const double gap = actionAngle() - MathFun::bearing(position(), target->position());
    if (std::abs(gap) <= closeEnough) return;
    // Takes the shorter way round: facing 350 with the target at 10, the gap is 340 and the angle
    // grows; facing 10 with it at 350, the gap is -340 and it shrinks.
    const bool growsAngle = gap > 0 ? gap > 180 : gap >= -180;
    // By its speed, since the angle that a model keeps is cut to whole degrees.
    flyTowards(std::round(motion.GetMoveAngle()) + (growsAngle ? turnInOneStep : -turnInOneStep));
}

void Bullet::roll()
{
    const rt::Ref<Container> model = body() ? body() : bodyContainer();
    // The heading goes on the outer container and only the roll stays on the inner model, so the
    // roll is applied before the turn.
    model->setRotationY(0);
    model->setRotationZ(rotationSpeed);
    setRotationY(actionAngle());
}

// --- Its end

void Bullet::age()
{
    --survivalTime;
    // With removeEffectTime 10 the effect starts when ten steps are left, with 0 when life runs
    // out.
    if (removeEffectTime != 0 ? survivalTime == removeEffectTime : survivalTime <= 0) playRemoveEffect();
    if (survivalTime > 0) return;
    if (waitParticleRelease_ == 0) return remove();
    setParticleVisible(false);
    setPause(true);
}

void Bullet::playRemoveEffect()
{
    std::vector<rt::Ref<IEffect>> effects;
    Trigger::Play(removeEffect, *this, {.effectPos = position(), .instances = &effects});
    for (const auto& effect : effects) {
        const auto shown = rt::refCast<PlacedParticle>(effect);
        if (!shown || !shown->valid()) continue;
        // Each effect counted here must send one RELEASE, or the count never returns to 0 and the
        // bullet stays paused in the scene.
        ++waitParticleRelease_;
        shown->addEventListener(WorldEvent::RELEASE, rt::handler(this, &Bullet::onEffectEnd));
    }
}

void Bullet::onEffectEnd()
{
    // An effect may end before the bullet does; then age() removes it once its time is up.
    if (--waitParticleRelease_ == 0 && survivalTime <= 0) remove();
}

// --- Its blows

void Bullet::setHitTimes(int times)
{
    SceneObject::setHitTimes(times);
    if (hitRemove != 0 && times >= hitRemove) remove();
}

bool Bullet::CouldAttack(const SceneObject& enemy, bool igdefen) const
{
    return SceneObject::CouldAttack(enemy, igdefen) && !attackedObj_.contains(enemy.id);
}

void Bullet::AddAttackObj(const SceneObject& struck)
{
    // Without oneAttacked the set stays empty, so CouldAttack leaves the decision to the base
    // class.
    if (oneAttacked) attackedObj_.insert(struck.id);
}

} // namespace game::world
