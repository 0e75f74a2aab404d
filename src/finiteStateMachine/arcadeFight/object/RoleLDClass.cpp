#include "finiteStateMachine/arcadeFight/object/RoleLDClass.h"

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "runtime/value/Random.h"
#include "world/map/Map.h"

namespace game::finiteStateMachine {

namespace {

constexpr int slowestInterval = 80, beatenMemory = 50, stepsBetweenArrows = 15, stepsToNoticeTurn = 30;
constexpr double shareWhenOnlyBeaten = 0.3, arrowBeyond = 2400, huntersSight = 1200;
constexpr double nearerBy = 0.5; // of the squared distance: for such an enemy it leaves the one that it is after

// How lately it was struck makes it quicker: a share of its interval, and the most that this may be.
constexpr std::pair<double, int> alarmedIntervals[] = {{0.1, 2}, {0.2, 5}, {0.4, 10}};

int intervalFor(double rate) { return rt::toInt(slowestInterval - (slowestInterval - 1) * std::min(rate, 1.0)); }

} // namespace

// --- Its step

void RoleLDClass::resetRole()
{
    runCFrameRBDClass();
    rememberBlows();
    if (custCharCfg_.truthy() && caseAlive()) underCtrl = true;
    if (underCtrl && !wasUnderCtrl_) {
        charChangeFun();
        charRTime = 0;
    }
    if (underCtrl) stepCharacter();
    wasUnderCtrl_ = underCtrl;
}

void RoleLDClass::rememberBlows()
{
    const auto& key = curRDClass().curActionKey;
    for (const auto& [own, since] :
         {std::pair{ActionKey::beaten, &beatenPastTime}, {ActionKey::beThrown, &beThrownPastTime}})
    {
        if (caseFirstRecord)
            *since = longAgo;
        else if (!key.changed)
            *since = key.value == own ? 0 : *since + 1;
        else if (key.past == own)
            *since = 1;
    }
}

void RoleLDClass::setCurFrameState(State state)
{
    if (std::exchange(curState_, state) != state) curState_lastTime = 0;
}

bool RoleLDClass::canChangeToState(State state) const
{
    if (state == State::doCustomCtrlList) return acceptCtrl && !isCanNotDoActionKey();
    return state < State::ForceToMyArea || isFree();
}

// --- Its character

void RoleLDClass::stepCharacter()
{
    if (charGroup_.reset(custCharCfg_.orFalsy(roleClass->mind.charCfg))) curChar = nullptr;
    const int wanted = curChar ? curChar->goNextChar(roleClass->life() / roleClass->maxLife()) : 0;
    if (caseAlive() && (!curChar || wanted != curCharIndex) && charGroup_.getRoleIndexChar(wanted))
        takeCharacter(wanted);
    else
        ++charRTime;
    underCtrl = curChar && caseAlive();
    if (!underCtrl) return;

    curEnergy = std::min(curEnergy + curChar->energyRate, curChar->maxEnergy);
    canSneakAtt = curChar->sneakAtt == 0 ? AcdFightCoef::caseCanAttOnBack : curChar->sneakAtt == 1;
    ++curState_lastTime;
}

void RoleLDClass::takeCharacter(int index)
{
    using Coef = AcdFightCoef;
    curChar = charGroup_.getRoleIndexChar(curCharIndex = index);
    const bool isHarder = curChar->aiPlusWorked;
    bravery = curChar->bravery * (isHarder ? Coef::braveryCoef : 1);
    const double shield = curChar->bDShieldPr + (isHarder ? Coef::bDShieldCoef : 0);
    const double revenge = curChar->bDAttBackPr + (isHarder ? Coef::bDAttBackCoef : 0);
    caseThrownShield = rt::random() < shield;
    caseBDAttBack = rt::random() < revenge;
    caseBtShield = rt::random() < shareWhenOnlyBeaten * shield;
    caseBtAttBack = rt::random() < shareWhenOnlyBeaten * revenge;

    charStnCtrlFps = intervalFor(curChar->reactionRate * (isHarder ? Coef::reActRateCoef : 1));
    cRFloatRange_ = intervalFor(curChar->rRateFloatRange);
    if (cRFloatRange_ >= charStnCtrlFps) cRFloatRange_ = charStnCtrlFps > 1;
    resetRCtrlFps();
    curEnergy = curChar->maxEnergy;
    charRTime = 0;
    charChangeFun();
}

void RoleLDClass::resetRCtrlFps()
{
    curCtrlFps = rt::toInt(charStnCtrlFps - cRFloatRange_ + rt::random() * 2 * cRFloatRange_);
}

void RoleLDClass::charChangeFun()
{
    if (roleClass->isRunning()) roleClass->motion.Stop();
    AcdRoleGroup::instance().pushExtrasCtrl(roleTag, KeyBoardCtrl::getDoNothingCtrl());
}

void RoleLDClass::setCustCharCfg(const rt::Value& charObject)
{
    custCharCfg_ = charObject;
    charGroup_.reset({});
    charChangeFun();
}

void RoleLDClass::clearCustCharCfg()
{
    if (custCharCfg_.truthy()) setCustCharCfg({});
}

int RoleLDClass::getRestDelay()
{
    const auto& record = curRDClass();
    if (!curChar->aiPlusWorked) {
        resetRCtrlFps();
        return curCtrlFps;
    }
    if (record.beatenTimes.changed || (enemyLockOn_ && strikesBack())) return 0;
    if ((!enemyLockOn_ && !record.caseInAtvArea.value) || !record.caseInCamara.value) return getChaseDirChangeFps();
    if (const auto since = std::size_t(record.beatenTimes.lastTime() / beatenMemory);
        since < std::size(alarmedIntervals))
        return std::min(rt::toInt(charStnCtrlFps * alarmedIntervals[since].first), alarmedIntervals[since].second);
    return charStnCtrlFps * (enemyDisLev + 1) / 5;
}

int RoleLDClass::getChaseDirChangeFps() const
{
    return std::max(15 + 45 * (curCtrlFps - 1) / (slowestInterval - 1), 1);
}

// --- Its enemies

void RoleLDClass::resetOtherData()
{
    chooseEnemy();
    enemyDisLev = 3;
    if (enemyLockOn_) {
        pastEnemyDis2 = std::exchange(enemyDis2, getDistance2FromRole(enemyLockOn_));
        eDis2Offset = std::abs(enemyDis2 - pastEnemyDis2);
        for (const double circle : {FIGHT_DIS_CIR_SMALL, FIGHT_DIS_CIR_MID, FIGHT_DIS_CIR_BIG})
            enemyDisLev -= enemyDis2 <= circle * circle;
    }
    if (roleClass->showMoveDir && AcdFightTimer::gameRTime % stepsBetweenArrows == 0) pointTheWay();
}

void RoleLDClass::chooseEnemy()
{
    RoleLDClass* locked = enemyOnStage = nullptr;
    enemyNearNum = enemyMidNum = enemyFarNum = 0;
    for (auto* enemy : AcdRoleGroup::instance().getTeamEnemyGroup(teamId)) {
        const double distance = getDistanceFromRole(enemy);
        ++(distance <= FIGHT_DIS_CIR_SMALL ? enemyNearNum : distance <= FIGHT_DIS_CIR_BIG ? enemyMidNum : enemyFarNum);
        if (distance < getDistanceFromRole(enemyOnStage)) enemyOnStage = enemy;
        if (enemy->roleTag == lockedTag_ && isAfter(*enemy, true)) locked = enemy;
    }
    const bool isBetter = enemyOnStage && getDistance2FromRole(enemyOnStage) < getDistance2FromRole(locked) * nearerBy;
    enemyLockOn_ = isBetter && (locked || isAfter(*enemyOnStage, false)) ? enemyOnStage : locked;
    lockedTag_ = enemyLockOn_ ? enemyLockOn_->roleTag : std::string();
}

// It notices an enemy only nearby, but then follows him far. Before a barricade a hunter goes for anybody.
bool RoleLDClass::isAfter(const RoleLDClass& enemy, bool isLocked) const
{
    const double distance2 = getDistance2FromRole(&enemy);
    if (hunts()) {
        const auto next = WarGroundMap::getIndexNextGuideV3d(nextGuideCdIndex);
        const bool isOnTheWay = !next || world::Map::instance().sceneLineSet.bars(place().x, next->x) ||
                                distance2 < MathFun::distance2(place(), *next);
        return isLocked || isOnTheWay || distance2 < huntersSight * huntersSight;
    }
    if (roleClass->mind.isWoken() > 0 || caseInvincibleTime() || caseRoleInvadeDomain(enemy)) return true;
    return isLocked && distance2 < roleClass->mind.attackDis;
}

bool RoleLDClass::caseRoleInvadeDomain(const BaseObject& role) const
{
    const double sight = std::max(roleClass->mind.guardDis, std::sqrt(roleClass->mind.warnDis)) *
                         (curChar ? curChar->guardAreaScale : 1);
    return getDistanceFromRole(&role) < sight || caseInvadeDomain(role.place());
}

void RoleLDClass::pointTheWay() const
{
    const auto goal = enemyOnStage ? enemyOnStage->place() : WarGroundMap::getIndexNextGuideV3d(nextGuideCdIndex);
    setDirectArrow(goal ? rt::toInt(MathFun::bearing(place(), *goal)) : curRDClass().curDirect.value,
                   getDistanceFromRole(enemyOnStage) > arrowBeyond);
}

double RoleLDClass::reach2(const RoleLDClass& other) const
{
    return std::pow(
        std::max(DEFAULT_ATT_RANGE * bodyScale, 100.0) + std::max(DEFAULT_ROLE_RADIUS * other.bodyScale, 100.0), 2);
}

bool RoleLDClass::caseInMyAttRange(const RoleLDClass* role) const
{
    return role && getDistance2FromRole(role) < reach2(*role) * (1 + 3 * rt::random());
}

bool RoleLDClass::caseRoleFarAway(const RoleLDClass* role) const
{
    return !role || getDistance2FromRole(role) > 4 * reach2(*role);
}

bool RoleLDClass::caseFaceEnemyDirect() const
{
    const auto& facing = curRDClass().curDirect;
    return !enemyLockOn_ || facing.lastTime() < stepsToNoticeTurn ||
           MathFun::angleGap(MathFun::bearing(place(), enemyLockOn_->place()), facing.value) < 90;
}

bool RoleLDClass::recklessEnough() const
{
    const double urge = curChar->reckless * (0.4 + 0.3 * rt::random());
    return urge >= rt::random();
}

bool RoleLDClass::wantAttEnemy() const
{
    if (!enemyLockOn_) return false;
    if (recklessEnough()) return true;
    if (enemyLockOn_->caseInvincibleTime()) return false;
    const double room = 1 - 0.2 * std::min(enemyLockOn_->enemyNearNum, 4);
    return bravery * room * (strikesBack() ? 100 : 1) >= rt::random();
}

bool RoleLDClass::caseMatchTerm(std::string_view term) const
{
    return (term == "beatenWhenReady" || term == "btDownWhenReady") && curActionKey() == ActionKey::ready &&
           curRDClass().beatenTimes.lastTime() < 2 * beatenMemory;
}

} // namespace game::finiteStateMachine
