/*
 * Runs the armour of a boss and the death of every Monster. A blow reaches onHited, which wears
 * the armour down; at zero breakArmor weakens him and starts a countdown that mendArmor, called
 * from Update, carries through growth and a last spell of protection. The pair upArmorState and
 * realUpArmorState tells the phase: 0,0 whole, 1,0 broken, 1,1 growing, 0,1 whole but still
 * protected. SetDie turns the camera to a dying boss; Die gives it back, frees the souls and ends
 * in SceneObject::Die, at once or after the body has lain.
 */
#include "world/object/Monster.h"

#include "runtime/scene/Fields.h"
#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/core/Fight.h"
#include "world/effect/DieTxtChangeManager.h"
#include "world/effect/FlySoulManager.h"
#include "world/effect/LieObjEffect.h"
#include "world/game/GameBase.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

// breakArmor adds the buffer under this id and mendArmor removes it by the same one.
constexpr auto bareBuffer = "armorBroken";
constexpr int secondsBare = 3, stepsOfProtection = 30, levelWithoutSouls = 18;
constexpr double highInTheAir = 150, soulHeight = 100;

} // namespace

const rt::ClassInfo& Monster::classInfo()
{
    using Self = Monster;
    using rt::scene::write;
    static const auto info =
        rt::describe<Self>("Monster", SceneObject::classInfo())
            .property("armorVal", &Self::armorVal, &Self::setArmorVal)
            .property("maxArmorVal", &Self::maxArmorVal)
            .property("upArmorState", &Self::upArmorState)
            .property("realUpArmorState", &Self::realUpArmorState)
            .property("armorLife", &Self::armorLife, write<&Self::armorLife>)
            .property("defendReduction", &Self::defendReduction, write<&Self::defendReduction>)
            .property("defendReductionTime", &Self::defendReductionTime, write<&Self::defendReductionTime>)
            .property("repeat", &Self::repeat, write<&Self::repeat>);
    return info;
}

void Monster::ParseResourcePlayOK()
{
    if (release_) return;
    angle_ = 180;
    SceneObject::ParseResourcePlayOK();
    // Other monsters get no listener, so blows never measure or wear their armour.
    if (isBoss) addEventListener(WorldEvent::HITED, rt::handler(this, &Monster::onHited));
}

int Monster::Update()
{
    if (!SceneObject::Update()) return 0;
    if (isBoss && isAlive()) mendArmor();
    return 1;
}

// --- Armour

void Monster::onHited(const rt::Event& event)
{
    // The first blow fixes the maximum: a maxLife of 10000 and an armorLife of 0.25 give 2500.
    // Later changes of maxLife leave it as it is.
    if (maxArmorVal == unmeasured) maxArmorVal = armorVal_ = maxLife() * armorLife;
    if (realUpArmorState || !isAlive()) return;
    // While broken it stays at 0. Otherwise 2500 less a blow of 300 leaves 2200, and a blow of
    // 3000 leaves 0, not -500.
    const double left = upArmorState ? 0 : std::clamp(armorVal_ - event.data["life"].number(), 0.0, maxArmorVal);
    // True only for the blow that breaks it. The state is changed before setArmorVal sends its
    // event, so listeners already see it broken.
    const bool breaks = left == 0 && !std::exchange(upArmorState, 1);
    setArmorVal(left);
    if (breaks) breakArmor();
}

void Monster::setArmorVal(double armor)
{
    // Armour never exceeds maxLife, which mendArmor must allow for. This event carries no data,
    // unlike that of tellArmor.
    armorVal_ = std::min(armor, maxLife());
    dispatchEvent(WorldEvent::BOSSARMOR);
}

void Monster::breakArmor()
{
    // The record names no duration; the weakness lasts until mendArmor deletes the buffer.
    const auto weakness = rt::record({{"attri", "defence"}, {"op", "*"}, {"value", -defendReduction}});
    buffs.AddBuffer(
        rt::record({{"id", bareBuffer}, {"mode", 1}, {"target", "attack"}, {"action", rt::array({weakness})}}));
    signs.HideAttackRange();
    motion.Stop(false);
    PlayAction(HasAction(ACTION_STUN0) ? ACTION_STUN0 : HIT_ACTIONS[0].data(),
               {.beginFrame = -1, .times = ActionPlay::ONCE});
    // Counted down once per living Update: a frameTime of 30 gives 90 steps before growth begins.
    stepsUntilGrowth_ = rt::toInt(secondsBare * DefResObj::instance().frameTime);
}

void Monster::SetUpArmorState()
{
    // Clearing the countdown keeps it from starting the growth a second time when this is called
    // early from outside. On armour that is not broken, the call gives only the protection.
    stepsUntilGrowth_ = 0;
    mayGrow_ = true;
    realUpArmorState = 1;
    noUpTime = rt::toInt(stepsOfProtection * DefResObj::instance().frameRateScale);
    tellArmor();
}

void Monster::mendArmor()
{
    if (stepsUntilGrowth_ > 0 && --stepsUntilGrowth_ == 0) return SetUpArmorState();
    if (mayGrow_ && upArmorState) {
        // framePeriod is in milliseconds. With 20 of them, a maximum of 2500 and 6 seconds, each
        // step adds about 8.33, which fills it in 300 steps.
        const double growth = DefResObj::instance().framePeriod / 1000 * maxArmorVal / defendReductionTime;
        setArmorVal(std::min(armorVal_ + growth, maxArmorVal));
        // Compared with the lower of the two limits because setArmorVal caps at maxLife; if
        // maxLife had sunk below maxArmorVal, the growth would otherwise never end.
        if (armorVal_ < std::min(maxArmorVal, maxLife())) return;
        mayGrow_ = false;
        upArmorState = 0;
        buffs.DelBuffer(bareBuffer);
        tellArmor();
    } else if (!upArmorState && realUpArmorState && --noUpTime <= 0) {
        // noUpTime runs only in this branch, so the protection is counted from the end of the
        // growth, not from its start.
        mayGrow_ = false;
        realUpArmorState = 0;
        tellArmor();
    }
}

void Monster::tellArmor()
{
    dispatchEvent(WorldEvent::BOSSARMOR,
                  rt::record({{"upArmorState", upArmorState}, {"realUpArmorState", realUpArmorState}}));
}

// --- Death

void Monster::SetDie(const rt::Ref<SceneObject>& attacker, int killScore)
{
    // hasDied is asked before the base class runs, so a repeated call does not pull the camera
    // back to him.
    if (const auto camera = SceneManager::instance().camera; isBoss && camera && valid() && !hasDied()) {
        if (!isInFrustum() && y() > GetHeight() + highInTheAir && !motion.ignoreMapHeight) {
            motion.StopAcceleXZ();
            motion.StopAcceleY();
            SetPosition(position(), true, true, true);
        }
        camera->setTarget(rt::Ref(this));
    }
    SceneObject::SetDie(attacker, killScore);
}

void Monster::Die()
{
    if (release_ || !hasDied()) return;
    if (const auto camera = SceneManager::instance().camera; isBoss && camera && camera->target() != master.lock())
        camera->setTarget(master.lock());
    freeSouls();
    if (killer) DieTxtChangeManager::instance().ProcessDieTxt(*this, DieTxtChangeManager::FALLEN);

    // A nowDieIndex of 2 asks for the ACTION_LIE name with 2 appended; 0 asks for the plain name.
    const auto lying = nowDieIndex > 0 ? rt::textOf(ACTION_LIE, nowDieIndex) : ACTION_LIE;
    if (isBoss || !HasAction(lying)) return SceneObject::Die();
    PlayAction(lying);
    // The callback goes straight to SceneObject::Die. Through Monster::Die the souls and the text
    // would come twice.
    rt::make<LieObjEffect>(rt::Ref(this), rt::toInt(Fight::instance().fightConfig["lieTime"]),
                           rt::handler(this, [this] { SceneObject::Die(); }));
}

void Monster::freeSouls() const
{
    auto& scene = SceneManager::instance();
    if (flySoulNum == 0 || (scene.currentGame && scene.currentGame->otherData()["gameType"] == levelWithoutSouls))
        return;
    // One soul flies whatever the number; flySoulNum travels in the event as pN.
    FlySoulManager::instance().CreateOneFlySoul({position() + Vec3(0, soulHeight, 0), killer});
    scene.dispatchEvent(WorldEvent::HEADGETPROP, rt::record({{"id", "prop600"}, {"pN", flySoulNum}}));
}

} // namespace game::world
