#include "finiteStateMachine/arcadeFight/object/FSMAcdRole.h"

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "finiteStateMachine/arcadeFight/state/AcdStateManager.h"
#include "runtime/value/Random.h"
#include "world/core/Condition.h"
#include "world/game/GameWorld.h"

namespace game::finiteStateMachine {

namespace {
constexpr int shieldSteps = 20, shieldRenewedBelow = 5, comboPatience = 10;
}

// --- The keys of an attack

void RDoAction::setDelayCtrlList(const ActCmb& combo, int delay)
{
    clear();
    keys_ = combo.keys;
    patience_ = delay;
}

rt::Value RDoAction::nextCtrl(bool acceptsCtrl)
{
    if (!held_.empty()) return KeyBoardCtrl::withKey(KeyBoardCtrl::getDoNothingCtrl(), std::exchange(held_, {}), false);
    if (next_ == 0 && !acceptsCtrl && patience_ <= 0) clear();
    if (next_ >= keys_.size() || wait_ > 0 || (next_ == 0 && !acceptsCtrl)) return {};
    std::tie(held_, wait_) = keys_[next_++];
    return KeyBoardCtrl::withKey(KeyBoardCtrl::getDoNothingCtrl(), held_, true);
}

// --- Its step

void FSMAcdRole::resetOtherData()
{
    RoleLDClass::resetOtherData();
    --shieldTimer_;
    for (auto& [name, steps] : timers_)
        ++steps;
    if (!underCtrl) return breakOff(); // and gives its turn to another
    nowDoAction.runFrameFun();
    for (auto& [name, steps] : coolDowns_)
        steps -= steps != 0;
}

rt::Value FSMAcdRole::doCurStateOrGoNextState()
{
    if (!underCtrl) return {};
    if (caseThrownShield) shieldAfter(ActionKey::beThrown);
    if (caseBtShield) shieldAfter(ActionKey::beaten);
    if (!acceptCtrl) {
        if (curActionKey() == ActionKey::beaten || isCanNotDoActionKey()) breakOff();
        if (nowDoAction.caseStateComplete()) {
            ctrlMemory_.clear(); // the stick is let go of, so the order that held it is news again
            return KeyBoardCtrl::getDoNothingCtrl();
        }
    }
    const auto ctrl = AcdStateManager::getState(curState())(*this);
    return isNews(ctrl["FS"]) ? ctrl : rt::Value();
}

void FSMAcdRole::shieldAfter(ActionKey blow)
{
    const auto& key = curRDClass().curActionKey;
    const bool hasRisen = key.changed && key.past == blow && isFree();
    if (!hasRisen && (key.value != blow || shieldTimer_ >= shieldRenewedBelow)) return;
    shieldTimer_ = shieldSteps;
    world::GameWorld::setIsBeAttacked(roleTag, shieldSteps);
}

bool FSMAcdRole::isNews(const rt::Value& signature)
{
    if (signature.isNothing()) ctrlMemory_.clear();
    bool hasEntry = false, hasChanged = false;
    for (const auto& [name, value] : signature.entries()) {
        if (!value.truthy()) continue;
        hasEntry = true;
        hasChanged |= !rt::looseEquals(ctrlMemory_[name], value);
        ctrlMemory_.set(name, value);
    }
    return !hasEntry || hasChanged;
}

void FSMAcdRole::charChangeFun()
{
    RoleLDClass::charChangeFun();
    breakOff();
}

void FSMAcdRole::breakOff()
{
    nowDoAction.clear();
    intended = nullptr;
    setCurFrameState(State::DoNothing);
}

// --- Attacks

const ActCmb* FSMAcdRole::getCustomCtrlList() const
{
    if (!curChar || !enemyLockOn()) return nullptr;
    constexpr double shareOutOfReach = 0.05;
    const double distance = MathFun::groundDistance(place(), enemyLockOn()->place());
    const ActCmb* chosen = nullptr;
    double total = 0;
    for (const auto& combo : curChar->combos) {
        if (!caseEnergyEnough(combo.costEnergy) || !caseCmbDelayComplete(combo.curActCmbName)) continue;
        if (distance < combo.minDis || enemyNearNum + enemyMidNum < combo.minNear) continue;
        if (world::Condition::Check(*roleClass, enemyLockOn()->roleClass.get(), combo.condition) !=
            world::Condition::HOLDS)
            continue;
        const double weight = combo.weight * (distance > combo.maxDis ? shareOutOfReach : 1);
        total += weight;
        if (rt::random() * total <= weight) chosen = &combo;
    }
    return chosen;
}

void FSMAcdRole::doCustomCtrlList(const ActCmb& combo)
{
    curEnergy -= combo.costEnergy;
    if (!combo.curActCmbName.empty()) ++uses_[combo.curActCmbName];
    coolDowns_[combo.curActCmbName] = combo.coolDown;
    nowDoAction.setDelayCtrlList(combo, comboPatience);
}

bool FSMAcdRole::caseSneakAttState() const
{
    const auto* enemy = enemyLockOn();
    if (!enemy || MathFun::groundDistance2(place(), enemy->place()) == 0) return false;
    return MathFun::angleGap(std::trunc(MathFun::bearing(enemy->place(), place())),
                             enemy->curRDClass().curDirect.value) > 90;
}

FSMAcdRole* FSMAcdRole::getRoleInFloorArea()
{
    if (std::exchange(floorAreaTime_, AcdFightTimer::gameRTime) == AcdFightTimer::gameRTime) return inFloorArea_;
    const auto& all = AcdRoleGroup::instance().getArcadeRoleGroup();
    const auto found = std::ranges::find_if(all, [this](const FSMAcdRole* other) {
        const auto apart = other->place() - place();
        return other != this && std::max(std::abs(apart.x), std::abs(apart.z)) <= ROLE_RECT_SIZE / 2 &&
               other->caseAlive();
    });
    return inFloorArea_ = found == all.end() ? nullptr : *found;
}

} // namespace game::finiteStateMachine
