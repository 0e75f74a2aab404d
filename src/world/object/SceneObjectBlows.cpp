// Whom a fighter may strike, what blows and buffs do to him, and how he dies.
#include "world/object/SceneObject.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/core/Buffer.h"
#include "world/core/Fight.h"
#include "world/core/Trigger.h"
#include "world/effect/DieTxtChangeManager.h"
#include "world/effect/HitTxtChangeManager.h"
#include "world/effect/LieObjEffect.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/Arithmetic.h"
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

// --- Whom it may strike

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

// --- Taking a blow

void SceneObject::Hited(const Blow& blow)
{
    if (release_ || hasDied_) return;
    const rt::Ref<SceneObject> alive(this);
    const int taken = shareFactor > 0 ? rt::toInt(std::ceil(blow.blood * (1 - shareFactor))) : blow.blood;
    const int extra = rt::toInt(taken * sDmgAmp);
    setLife(life_ - taken);
    ++hitedTimes;
    if (visible()) SetShowLife(true);
    if (!blow.isBuffer) Drop();
    if (sDmgAmp != 0) setLife(life_ - extra);

    tellHit(blow, taken, blow.hitParam);
    if (taken > 0 && !hitednored && body()) setIsHited(true);
    if (sDmgAmp != 0) tellHit(blow, extra, hitParamOf(amplifiedElement));
    if (release_ || !(life_ <= 0)) return;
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
    if (!flashes) return ResetLightMap();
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
    Drop();
    if (const auto catcher = catchMaster.lock()) catcher->Drop();
    fall();
    if (release_) return; // by a listener
    if (attacker) creditKill(attacker, killScore);
    HideAttackRange();
    calmDown();
    setInputEnabled(false);
    delayDeleteAllBuffer_ = DelayExec::DelayCall(1, rt::handler(this, [this] { DelAllBuffer(); }));
    dispatchEvent(WorldEvent::SETDIE);
}

void SceneObject::fall()
{
    if (const auto rider = human()) rider->setHorse(nullptr);
    nowDieIndex = horse_ ? 0 : rt::randomIndex(GetDieNum());
    const auto action = nowDieIndex == 0 ? std::string(ACTION_DIE) : rt::textOf(ACTION_DIE, nowDieIndex);
    if (!motion.isSliding()) motion.Stop(false); // a blow's push carries him on, his own will does not
    if (!horse_ && PlayAction(action, {.beginFrame = -1, .times = 0, .callback = rt::handler(this, &SceneObject::Die)}))
        return;

    // A rider's fall has no action whose end could tell when he is down, so it takes a fixed time.
    DelayExec::DelayCall(fallFromHorseSteps, rt::handler(this, &SceneObject::Die));
    if (!horse_) return;
    setHorse(nullptr);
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
    attacker->score += killScore;
    killer = attacker->masterID.empty() ? attacker : SceneManager::instance().GetFighter(attacker->masterID);
    if (killer && dynamic_cast<Monster*>(this)) DieTxtChangeManager::instance().ProcessDieTxt(*this);
}

void SceneObject::Die()
{
    if (release_ || !hasDied_) return;
    if (dieNowUpLife != 0) return Relife(std::exchange(dieNowUpLife, 0));
    dispatchEvent(WorldEvent::DIE);
}

void SceneObject::Relife(double share)
{
    if (delayDeleteAllBuffer_) DelAllBuffer(); // else his protection would go with the buffs of his last life
    hasDied_ = false;
    setLife(share * maxLife_);
    setShowLifeMode(showLifeMode_);
    PlayAction(ACTION_READY);
    setInputEnabled(true);
    if (const auto protection = Fight::instance().bufferConfig[protectionAfterRevival]; protection.truthy())
        AddBuffer(protection);
    dispatchEvent(WorldEvent::RELIFE);
}

void SceneObject::setPause(bool pause)
{
    if (!pause || !(life_ <= 0)) DisplayObject::setPause(pause);
}

// --- Catching

void SceneObject::BeCatch(const rt::Ref<SceneObject>& catcher, const Vec3& offset)
{
    if (const auto last = catchMaster.lock(); last && last != catcher) last->catchSlave = {};
    catchMaster = catcher;
    const auto held = offset + Collision::pointOf(totalData()["fight"]["beCatchOffset"]);
    catchOffsetX = held.x;
    catchOffsetY = held.y;
    catchOffsetZ = held.z;
    journey.StopAutoMove();
    setInputEnabled(false);
    dispatchEvent(WorldEvent::BE_CATCH);
}

void SceneObject::Drop()
{
    const auto caught = std::exchange(catchSlave, {}).lock();
    if (!caught) return;
    caught->catchMaster = {};
    caught->motion.JumpVec({.speed = 0, .weight = -5});
    if (caught->isAlive()) {
        caught->PlayAction(ACTION_PICKUP_THROW);
        caught->setInputEnabled(true);
    }
    if (isStanding() || isRunning()) PlayAction(isStanding() ? ACTION_READY : ACTION_RUN);
}

// --- Buffs

void SceneObject::AddBuffer(const rt::Value& record)
{
    AddBuffer(Fight::CreateOneBuff(record, nullptr, record["action"]));
}

void SceneObject::AddBuffer(const rt::Ref<Buffer>& buffer)
{
    if (release_) return;
    buffer->target = this;
    coverBuffers(*buffer);
    buffers_.push_back(buffer);
    if (buffer->effect.truthy()) showBuffer(*buffer);
    Trigger::Play(buffer->trigger, *this, {.effectPos = position(), .instances = &buffer->triggerInstances});
    UpdateAttri();
}

void SceneObject::coverBuffers(Buffer& buffer)
{
    for (const auto& held : std::vector(buffers_)) {
        if (!buffer.cover.isArray() || buffer.cover.indexOf(held->id) < 0) continue;
        if (buffer.times != 0 && held->id == buffer.id) buffer.times += held->times;
        DelThisBuffer(held, false);
    }
}

void SceneObject::showBuffer(Buffer& buffer)
{
    const auto effect = buffer.effect;
    if (effect["id"] == "lieobj") {
        buffer.lieEffect = rt::make<LieObjEffect>(rt::Ref(this), rt::toInt(effect["time"]), nullptr,
                                                  rt::toInt(effect["oneTotleTime"].orElse(LieObjEffect::usualPeriod)),
                                                  rt::toInt(effect["hideTime"].orElse(LieObjEffect::usualHideTime)));
    } else if (effect["id"].orElse("particle") == "particle") {
        const bool replacesShadow = effect["hideShadow"].truthy();
        if (replacesShadow && useShadow() == SHADOW_PLANE) {
            setUseShadow(SHADOW_NONE);
            restoreShadow_ = true;
        }
        const auto contain = replacesShadow ? "shadow" : rt::toText(effect["skeleton"].orFalsy("pointer"));
        if (effect["className"].truthy())
            buffer.effectPointer = AddParticle(contain, effect, {}, rt::toInt(effect["angle"]));
    }
}

bool SceneObject::HasBuffer(std::string_view bufferId) const
{
    return std::ranges::any_of(buffers_, [&](const auto& buffer) { return buffer->id == bufferId; });
}

void SceneObject::DelBuffer(const std::string& bufferId, bool notice)
{
    const auto held = std::ranges::find_if(buffers_, [&](const auto& buffer) { return buffer->id == bufferId; });
    if (held != buffers_.end()) return DelThisBuffer(*held, notice);
    if (notice && !release_) dispatchEvent(WorldEvent::DELBUFFER, bufferId);
}

void SceneObject::DelThisBuffer(rt::Ref<Buffer> buffer, bool notice)
{
    if (!std::erase(buffers_, buffer)) return;
    const rt::Ref<SceneObject> alive(this);
    if (const auto closing = buffer->effect["overAction"].text(); !closing.empty() && isAlive()) {
        const auto other = buffer->effect["overAction1"].text();
        if (HasAction(closing) || !other.empty()) PlayAction(HasAction(closing) ? closing : other);
    }
    Trigger::Play(buffer->deleteTrigger, *this, {.effectPos = position()});
    buffer->Release();
    UpdateAttri();
    if (notice) dispatchEvent(WorldEvent::DELBUFFER, buffer->id);
}

void SceneObject::DelAllBuffer(bool notice)
{
    DelayExec::DeleteDelayAction(std::exchange(delayDeleteAllBuffer_, 0));
    for (const auto& buffer : std::vector(buffers_))
        DelThisBuffer(buffer, notice);
}

void SceneObject::DelAllDebuffer()
{
    for (const auto& buffer : std::vector(buffers_))
        if (buffer->isDebuff) DelThisBuffer(buffer, false);
}

void SceneObject::DelBufferAttacker(const rt::Ref<SceneObject>& attacker)
{
    for (const auto& buffer : std::vector(buffers_))
        if (attacker && buffer->attacker == attacker) DelThisBuffer(buffer, true);
}

void SceneObject::ProcessBuffer()
{
    for (const auto& buffer : std::vector(buffers_)) {
        if (!std::ranges::count(buffers_, buffer) || !(--buffer->leftTime <= 0)) continue;
        if (buffer->mode == Buffer::MODE_PERIODIC) tick(buffer);
        if (buffer->mode != Buffer::MODE_PERIODIC || --buffer->leftNum <= 0) {
            DelThisBuffer(buffer, true);
            continue;
        }
        buffer->wind();
        for (const auto& entry : buffer->trigger.items())
            if (entry["triPlayTime"] == -1) Trigger::Play(rt::array({entry}), *this, {.effectPos = position()});
    }
}

void SceneObject::tick(const rt::Ref<Buffer>& buffer)
{
    for (const auto& change : buffer->action.items()) {
        const auto attribute = change["attri"].text();
        const double value = rt::toNumber(change["value"]);
        const auto names = [&](std::string_view word) -> std::optional<double> {
            return word == "value" ? value : word == "times" ? buffer->times : notGiven;
        };
        double amount = 0;
        if (change["op"] == "+")
            amount = change["valueStr"].truthy() ? Arithmetic::getStrResult(change["valueStr"].text(), names) : value;
        if (change["op"] == "*") amount = value * rt::toNumber(get(attribute + "Org"));

        if (attribute == "life")
            changeLifeBy(*buffer, amount);
        else
            set(attribute, rt::toNumber(get(attribute)) + amount);
    }
}

void SceneObject::changeLifeBy(const Buffer& buffer, double change)
{
    const int damage = !isHit ? 0 : rt::toInt(change) == 0 ? 1 : -rt::toInt(change); // no tick is without effect
    const auto attacker = buffer.attacker;
    const bool counts = damage > 0 && isAlive() && attacker && attacker->valid() && attacker->isAlive();
    Hited({attacker, damage, buffer.fightPos, buffer.killScore, true, false, hitParamOf(buffer.element)});
    if (!counts) return;
    attacker->attackTime = SceneManager::instance().GetTimer();
    attacker->setComboHit(attacker->comboHit() + 1);
}

// --- Skills

void SceneObject::AddBaseSkill(const rt::Ref<BaseSkill>& learnt)
{
    if (!std::ranges::count(baseSkills_, learnt)) baseSkills_.push_back(learnt);
}

void SceneObject::DelBaseSkill(const rt::Ref<BaseSkill>& learnt)
{
    if (baseSkills_.empty()) return;
    const auto leaving = learnt;
    std::erase(baseSkills_, leaving);
    leaving->Release();
}

void SceneObject::DelAllBaseSkill()
{
    for (const auto& learnt : std::exchange(baseSkills_, {}))
        learnt->Release();
}

} // namespace game::world
