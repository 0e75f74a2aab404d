// What buffs, conditions, formulas and scripts may name on a fighter.
#include "world/object/SceneObject.h"

#include "runtime/scene/Fields.h"
#include "world/lib/MathFun.h"

namespace game::world {

namespace {

using Self = SceneObject;

template <class T, class Class>
constexpr T Self::*ofFighter(T Class::*member)
{
    return member;
}

// clang-format off
#define FIELD(name) {#name, ofFighter(&Self::name)}
constexpr NamedField<Self> fields[] = {
    FIELD(name), FIELD(classID), FIELD(uid), FIELD(headPic), FIELD(areaID), FIELD(masterID), FIELD(currentGroupID),
    FIELD(noAttackGroupID), FIELD(level), FIELD(online), FIELD(isBoss), FIELD(interest), FIELD(attack),
    FIELD(defence), FIELD(crit), FIELD(critFactor), FIELD(sDmgRdc), FIELD(sDmgAmp), FIELD(upLife),
    FIELD(upLifeFactor), FIELD(skillBufferAdd), FIELD(attackOrg), FIELD(defenceOrg), FIELD(critOrg),
    FIELD(critFactorOrg), FIELD(sDmgRdcOrg), FIELD(maxLifeOrg), FIELD(maxSpeedOrg), FIELD(upLifeOrg),
    FIELD(upLifeFactorOrg), FIELD(sDmgAmpOrg), FIELD(skillBufferAddOrg), FIELD(isBeAttackedOrg),
    FIELD(breakOffEnemyOrg), FIELD(life_factor), FIELD(maxLife_factor), FIELD(attack_factor), FIELD(defence_factor),
    FIELD(crit_factor), FIELD(critFactor_factor), FIELD(maxSpeed_factor), FIELD(sDmgRdc_factor),
    FIELD(attackAreaFactor), FIELD(defenceAreaFactor), FIELD(isAttack), FIELD(isBeAttacked), FIELD(isBeCatch),
    FIELD(isHit), FIELD(breakOffEnemy), FIELD(hasHitAction), FIELD(breakOffEnemyWeight), FIELD(hitPacent),
    FIELD(beAimed), FIELD(isBeAttackFly), FIELD(attackBoss), FIELD(stepState), FIELD(hasWeapon),
    FIELD(attackOutSelf), FIELD(attackOutOther), FIELD(noHitedLife), FIELD(hitPickUp), FIELD(isInFrustumActive),
    FIELD(isInFrustumCash), FIELD(immune), FIELD(enemyTargetID), FIELD(igBufferType), FIELD(shareFactor),
    FIELD(suckBlood), FIELD(nDmgRdc), FIELD(doubleAttack), FIELD(dieNowUpLife), FIELD(wushuangFactor), FIELD(unDmg),
    FIELD(unDmgFactor), FIELD(skill), FIELD(skillLevel), FIELD(warLevel), FIELD(skillAppLevel), FIELD(grade),
    FIELD(deify), FIELD(yuanFenLevel), FIELD(comboType), FIELD(skillLevelId), FIELD(warLevelId),
    FIELD(skillAppLevelId), FIELD(wushuangValue), FIELD(wushuangMax), FIELD(skillBufferMax),
    FIELD(skillAppBufferMax), FIELD(wushuangCritState), FIELD(skillCritState), FIELD(skillCritStatic),
    FIELD(skillAppCritState), FIELD(isWuShuangUpStop), FIELD(wushuangTime), FIELD(yuanZhuFree),
    FIELD(wushuangFrameRateFactor), FIELD(wushuangGlobalFrameRateFactor), FIELD(wushuangValueAttackFactor),
    FIELD(wushuangValueDefenceFactor), FIELD(wushuangSpeedFactor), FIELD(skillBufferTime), FIELD(skillBufferSpeed),
    FIELD(score), FIELD(attackTime), FIELD(attackInfo), FIELD(hitedTimes), FIELD(flySoulNum), FIELD(nowDieIndex),
    FIELD(isNowActionCrit), FIELD(acceleScale), FIELD(jumpByOther), FIELD(moveByOther), FIELD(isMonsterStop), FIELD(charCfg), FIELD(activeAreas), FIELD(markV3d), FIELD(guardDis),
    FIELD(canAttackDis), FIELD(warnDis), FIELD(attackDis), FIELD(showradius), FIELD(warnAngle),
    FIELD(minSuperEnemyDis), FIELD(minMasterDis), FIELD(isRandom), FIELD(ignoMonsterWarn), FIELD(sGangId),
    FIELD(comGangArr), FIELD(isGangAttack), FIELD(canRide), FIELD(isCanOutRide), FIELD(rideOnlyReady),
    FIELD(rideNoScale), FIELD(rideHorseReady), FIELD(catchOffsetX), FIELD(catchOffsetY), FIELD(catchOffsetZ),
    FIELD(showLifeTime), FIELD(extensionSpY), FIELD(bodyExtY), FIELD(propLightPicker), FIELD(soundScale),
    FIELD(frameTrigger), FIELD(hitednored), FIELD(revealEnable), FIELD(vipLevel), FIELD(extAiType), FIELD(men),
    FIELD(playAttacked), FIELD(critPlayAttacked), FIELD(enemyPlayAttacked), FIELD(bulletIDIndex), FIELD(killNum),
    FIELD(killNumTotal), FIELD(showVIP), FIELD(fightProcessed), FIELD(groupName), FIELD(showID),
    FIELD(roleFightType), FIELD(chaoFengDis), FIELD(showvisible), FIELD(callMonster), FIELD(enemyFocusAction),
    FIELD(immuneTipRecord),

    FIELD(roleid), FIELD(gid), FIELD(remote), FIELD(element), FIELD(elementImmune), FIELD(aiValid), FIELD(attacState),
    FIELD(fixedBodyOrg), FIELD(revealStateOrg), FIELD(frameRateOrg), FIELD(boundScale), FIELD(boundRadius),
    FIELD(showMoveDir), FIELD(attackWalkShadow), FIELD(smallMapShowType),
};
#undef FIELD
// clang-format on

// Plain fields are entered by one loop: a call of property() for each of them takes minutes to compile.
class Table : public rt::Description<Self>
{
public:
    Table() : Description("SceneObject", &DisplayObject::classInfo())
    {
        enter(NamedFields<Self>(fields), [](Self& self) -> Self& { return self; });
    }

    template <class Side>
    Table& with(Side Self::*side)
    {
        enter(Side::named(), [side](Self& self) -> Side& { return self.*side; });
        return *this;
    }

private:
    template <class Side, class Find>
    void enter(NamedFields<Side> list, Find find)
    {
        for (const auto& [name, member] : list)
            std::visit([&, name = name](auto field) { add(name, find, field); }, member);
    }

    template <class Find, class T, class Side>
    void add(const rt::Key& name, Find find, T Side::*field)
    {
        property(name, [find, field](const Self& self) -> rt::Value { return find(const_cast<Self&>(self)).*field; });
        members_.back().second.set = [find, field](rt::Object& object, const rt::Value& value) {
            find(static_cast<Self&>(object)).*field = rt::fromValue<T>(value);
        };
    }
};

} // namespace

const rt::ClassInfo& SceneObject::classInfo()
{
    static const auto info =
        Table()
            .with(&Self::motion)
            .property("groupID", &Self::groupID, &Self::setGroupID)
            .property("character", &Self::character, &Self::setCharacter)
            .property("life", &Self::life, &Self::setLife)
            .property("maxLife", &Self::maxLife, &Self::setMaxLife)
            .property(
                "maxSpeed", [](const Self& self) { return self.motion.maxSpeed(); },
                [](Self& self, double speed) { self.motion.setMaxSpeed(speed); })
            .property("mAttackWei", &Self::mAttackWei)
            .property("wushuang", &Self::wushuang, &Self::setWushuang)
            .property("skillBufferNow", &Self::skillBufferNow, &Self::setSkillBufferNow)
            .property("skillAppBufferNow", &Self::skillAppBufferNow, &Self::setSkillAppBufferNow)
            .property("wushuangShare", &Self::GetWuShuangScale)
            .property("skillShare", [](const Self& self) { return self.skillBufferNow() / self.skillBufferMax; })
            .property("isInSkill", &Self::isInSkill)
            .property("propScore", &Self::propScore, &Self::setPropScore)
            .property("hitTimes", &Self::hitTimes, &Self::setHitTimes)
            .property("comboHit", &Self::comboHit, &Self::setComboHit)
            .property("wuShuangTimes", &Self::wuShuangTimes)
            .property("yuanZhuTimes", &Self::yuanZhuTimes)
            .property("skillTimes", &Self::skillTimes)
            .property("totalData", &Self::totalData)
            .property("currentFrame", &Self::currentFrame)
            .property("playerControlMove", &Self::playerControlMove)
            .property("isBreakOff", &Self::isBreakOff)
            .property("isSkillBreakOff", &Self::isSkillBreakOff)
            .property("isJumping", [](const Self& self) { return self.motion.IsJumping(); })
            .property("facingX", [](const Self& self) { return MathFun::ahead(self.actionAngle()).x; })
            .property("facingZ", [](const Self& self) { return MathFun::ahead(self.actionAngle()).z; })
            .property("horse", &Self::horse, &Self::setHorse)
            .property("human", &Self::human)
            .property("canBeRide", &Self::canBeRide, &Self::setCanBeRide)
            .property("killer", &Self::killer)
            .property("catchSlave", [](const Self& self) { return self.catchSlave.lock(); })
            .property("catchMaster", [](const Self& self) { return self.catchMaster.lock(); })
            .property("suoDi", &Self::suoDi)
            .property("actionDefense", &Self::actionDefense)
            .property("brokenDefense", &Self::brokenDefense)
            .property("showLife", &Self::showLife)
            .property("showLifeMode", &Self::showLifeMode, &Self::setShowLifeMode)
            .property("debug_showArea", &Self::debug_showArea, &Self::setDebug_showArea);
    return info;
}

} // namespace game::world
