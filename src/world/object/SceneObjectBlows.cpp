// Whom a fighter may strike, what blows do to him, and how he dies.
#include "world/object/SceneObject.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/core/Fight.h"
#include "world/effect/DieTxtChangeManager.h"
#include "world/effect/HitTxtChangeManager.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/Monster.h"

namespace game::world {

namespace {

constexpr int flashSteps = 6, fallFromHorseSteps = 5, mostDeaths = 100, amplifiedElement = 4;
constexpr auto protectionAfterRevival = "self.isBeAttacked";

rt::Value hitParamOf(int element) { return rt::record({{"element", element}}); }

} // namespace

// --- Whom he may strike

bool SceneObject::CouldAttack(const SceneObject& enemy, bool igdefen) const
{
    if (enemy.currentGroupID == currentGroupID || !isAttack || !enemy.isBeAttacked || !enemy.isAlive()) return false;
    if (!valid() || !enemy.valid() || !enemy.visible() || (enemy.isInFrustumActive && !enemy.isInFrustumCash))
        return false;
    if (!enemyTargetID.empty() && enemy.id != enemyTargetID) return false;
    if (noAttackGroupID.isArray() && noAttackGroupID.indexOf(enemy.groupID_) >= 0) return false;
    if (enemy.groupID_ == "funny" && currentGroupID == "monster") return false;
    const auto logic = enemy.currentData();
    return logic.truthy() && (igdefen || logic["defence_area"].truthy()) && !enemy.InInvalidMap();
}

rt::Ref<SceneObject> SceneObject::AutoAim(double radius, double angle, double tAngle, bool onlyAimed, double mix)
{
    const double direction = rt::finiteOr(tAngle, actionAngle());
    rt::Ref<SceneObject> chosen;
    double farthest = radius * radius;
    for (const auto& other : SceneManager::instance().fighters()) {
        const double distance = MathFun::distance2(position(), other->position());
        if (distance > farthest || distance < mix * mix || (onlyAimed && !other->beAimed)) continue;
        const double gap = std::abs(MathFun::bearing(position(), other->position()) - direction);
        if ((gap >= angle && gap < 360 - angle) || !CouldAttack(*other, true)) continue;
        chosen = other;
        farthest = distance;
    }
    if (chosen) turnTo(MathFun::bearing(position(), chosen->position()));
    return chosen;
}

rt::Ref<SceneObject> SceneObject::AutoAim1(double radius, double angle, double mix, bool inFrustum, bool changeAngle)
{
    rt::Ref<SceneObject> chosen;
    double smallestGap = 361;
    for (const auto& other : SceneManager::instance().fighters()) {
        const double distance = MathFun::groundDistance2(position(), other->position());
        if (distance > radius * radius || distance < mix * mix) continue;
        const double gap = MathFun::angleGap(MathFun::bearing(position(), other->position()), actionAngle());
        if (gap > angle || gap >= smallestGap || !CouldAttack(*other, true) || (inFrustum && !other->isInFrustum()))
            continue;
        chosen = other;
        smallestGap = gap;
    }
    if (chosen && changeAngle) turnTo(MathFun::bearing(position(), chosen->position()));
    return chosen;
}

int SceneObject::remoteEnemyY()
{
    const auto enemy = AutoAim1(1500, 40);
    return enemy ? rt::toInt(enemy->y() + enemy->bodyExtY - y()) : 0;
}

// --- His life

void SceneObject::setMaxLife(double life)
{
    maxLife_ = rt::toInt(life);
    signs.UpdateLife();
}

// The dying gain nothing: only Relife has them get up.
void SceneObject::setLife(double life)
{
    static const rt::Key changeLife(WorldEvent::CHANGE_LIFE);
    life_ = life < 0 || hasDied_ ? 0 : life > maxLife_ ? maxLife_ : life;
    dispatchEvent(changeLife);
    signs.UpdateLife();
}

void SceneObject::changeLife(double by)
{
    if (life_) setLife(*life_ + by);
}

// --- Taking a blow

void SceneObject::Hited(const Blow& blow)
{
    if (release_ || hasDied_) return;
    const rt::Ref<SceneObject> alive(this);
    const int taken =
        attributes.shareFactor() > 0 ? rt::toInt(std::ceil(blow.blood * (1 - attributes.shareFactor()))) : blow.blood;
    const int extra = rt::toInt(taken * attributes.sDmgAmp());
    changeLife(-taken);
    tally.noteHited();
    if (visible()) signs.SetShowLife(true);
    if (!blow.isBuffer) grip.Drop();
    if (attributes.sDmgAmp() != 0) changeLife(-extra);

    tellHit(blow, taken, blow.hitParam);
    if (taken > 0 && !hitednored && body()) setIsHited(true);
    if (attributes.sDmgAmp() != 0) tellHit(blow, extra, hitParamOf(amplifiedElement));
    if (release_ || !isDead()) return;
    setPause(false);
    fixedBody = 0;
    SetDie(blow.attacker, blow.killScore);
}

void SceneObject::tellHit(const Blow& blow, int taken, const rt::Value& hitParam)
{
    if (!hasEventListener(WorldEvent::HITED)) return;
    dispatchEvent(WorldEvent::HITED, rt::record({{"attacker", blow.attacker},
                                                 {"allBlood", blow.blood},
                                                 {"life", taken},
                                                 {"buffer", blow.isBuffer},
                                                 {"attackPos", blow.pos ? Collision::recordOf(*blow.pos) : nullptr},
                                                 {"isCrit", blow.isCrit},
                                                 {"hitParam", hitParam}}));
}

void SceneObject::setIsHited(bool flashes)
{
    const int pending = std::exchange(hitedDelayID_, 0);
    DelayExec::DeleteDelayAction(pending);
    if (!flashes) return skin.ResetLightMap();
    if (!pending) HitTxtChangeManager::instance().ChangeHitTxt(*this);
    hitedDelayID_ = DelayExec::DelayCall(flashSteps * DefResObj::instance().frameRateScale,
                                         rt::handler(this, &SceneObject::endFlash));
}

rt::Ref<rt::scene::Method> SceneObject::GetHitMethod() const
{
    return rt::make<rt::scene::ColorMatrixMethod>(std::vector<double>(20, 1));
}

// --- Death

void SceneObject::SetDie(const rt::Ref<SceneObject>& attacker, int killScore)
{
    if (release_ || std::exchange(hasDied_, true)) return;
    const rt::Ref<SceneObject> alive(this);
    setLife(0);
    grip.Drop();
    if (const auto catcher = grip.catchMaster()) catcher->grip.Drop();
    fall();
    if (release_) return; // by a listener
    if (attacker) creditKill(attacker, killScore);
    signs.HideAttackRange();
    signs.calmDown();
    hold(DEAD);
    buffs.endSoon();
    dispatchEvent(WorldEvent::SETDIE);
}

void SceneObject::fall()
{
    if (const auto rider = human()) rider->riding.setHorse(nullptr);
    nowDieIndex = horse() ? 0 : rt::randomIndex(GetDieNum());
    const auto action = nowDieIndex == 0 ? std::string(ACTION_DIE) : rt::textOf(ACTION_DIE, nowDieIndex);
    if (!motion.isSliding()) motion.Stop(false); // a blow's push carries him on, his own will does not
    isFalling_ = true;
    if (!horse() &&
        PlayAction(action,
                   {.beginFrame = -1, .times = ActionPlay::ONCE, .callback = rt::handler(this, &SceneObject::endFall)}))
    {
        // Another action takes the place of this one, and the call at its end with it.
        const auto isOver = [this, action] { return int(!isFalling_ || action_ != action); };
        DelayExec::DelayConditionCall(1, rt::handler(this, isOver), rt::handler(this, &SceneObject::endFall));
        return;
    }

    // A rider's fall has no action whose end could tell when he is down, so it takes a fixed time.
    DelayExec::DelayCall(fallFromHorseSteps, rt::handler(this, &SceneObject::endFall));
    if (!horse()) return;
    riding.setHorse(nullptr);
    motion.JumpVec({.speed = -2});
}

int SceneObject::GetDieNum() const
{
    int count = 1;
    while (count < mostDeaths && HasAction(rt::textOf(ACTION_DIE, count)))
        ++count;
    return count;
}

void SceneObject::creditKill(const rt::Ref<SceneObject>& attacker, int killScore)
{
    attacker->tally.addScore(killScore);
    killer = attacker->masterID.empty() ? attacker : SceneManager::instance().GetFighter(attacker->masterID);
    if (killer && dynamic_cast<Monster*>(this)) DieTxtChangeManager::instance().ProcessDieTxt(*this);
}

void SceneObject::endFall()
{
    if (std::exchange(isFalling_, false)) Die();
}

void SceneObject::Die()
{
    if (release_ || !hasDied_) return;
    if (dieNowUpLife != 0) return Relife(std::exchange(dieNowUpLife, 0));
    dispatchEvent(WorldEvent::DIE);
}

void SceneObject::Relife(double share)
{
    buffs.endNowIfDue(); // else his protection would go with the buffs of his last life
    hasDied_ = isFalling_ = false;
    setLife(share * maxLife_);
    signs.setShowLifeMode(signs.showLifeMode());
    PlayAction(ACTION_READY);
    hold(DEAD, false);
    if (const auto protection = Fight::instance().bufferConfig[protectionAfterRevival]; protection.truthy())
        buffs.AddBuffer(protection);
    dispatchEvent(WorldEvent::RELIFE);
}

void SceneObject::setPause(bool pause)
{
    if (!pause || !isDead()) DisplayObject::setPause(pause);
}

} // namespace game::world
