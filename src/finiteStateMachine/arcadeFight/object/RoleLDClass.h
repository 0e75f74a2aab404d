// What a role decides on: its character, its enemies, and its memory of blows.
#pragma once

#include "finiteStateMachine/arcadeFight/object/BaseObject.h"
#include "finiteStateMachine/arcadeFight/object/RChar.h"

namespace game::finiteStateMachine {

enum class State
{
    DoNothing,
    RestState,
    doCustomCtrlList,
    ForceToMyArea, // this one and those after it begin only from standing or moving
    ForceToCamara,
    WalkGuardInArea,
    MoveToEnemyAtt,
    AttDirect,
    turnRound,
    moveAroundEnemy,
    disperse,
    moveStepPoint,
    gotoEnemyFront
};

class RoleLDClass : public BaseObject
{
public:
    static constexpr double FIGHT_DIS_CIR_SMALL = 150, FIGHT_DIS_CIR_MID = 250, FIGHT_DIS_CIR_BIG = 350;
    static constexpr int MIN_BEATEN_INTERVAL = 20, longAgo = 10000;
    using BaseObject::BaseObject;

    // --- Its step: first of all roles the one, then the other.
    void resetRole();
    virtual void resetOtherData();
    bool underCtrl = true;

    State curState() const { return curState_; }
    void setCurFrameState(State state);
    bool canChangeToState(State state) const;
    bool caseRoleGoToRestState() const { return curState_ != State::doCustomCtrlList || isFree(); }
    int curState_lastTime = 0;

    // --- Its character; it has one while it is under control.
    std::shared_ptr<const RChar> curChar;
    int curCharIndex = 0, charRTime = 0;
    void setCustCharCfg(const rt::Value& charObject); // in place of its fighter's
    void clearCustCharCfg();
    double bravery = 0, curEnergy = 0;
    int charStnCtrlFps = 30, curCtrlFps = 30; // steps between decisions: as a rule, and as last drawn
    bool canSneakAtt = true;
    bool caseThrownShield = false, caseBtShield = false, caseBDAttBack = false, caseBtAttBack = false;
    bool hunts() const { return curChar && curChar->ctrlMode == "hunt"; }
    bool caseEnergyEnough(double cost) const { return curEnergy >= cost; }
    int getRestDelay();
    int getChaseDirChangeFps() const;

    // --- Its enemies
    RoleLDClass* enemyLockOn() const { return enemyLockOn_; }
    RoleLDClass* enemyOnStage = nullptr; // the nearest
    int enemyNearNum = 0, enemyMidNum = 0, enemyFarNum = 0, enemyDisLev = 3;
    double enemyDis2 = 0, pastEnemyDis2 = 0, eDis2Offset = 0;
    bool caseRoleInvadeDomain(const BaseObject& role) const;
    bool caseInMyAttRange(const RoleLDClass* role) const; // chance has a say
    bool caseInOtherAttRange(const RoleLDClass* role) const { return role && role->caseInMyAttRange(this); }
    bool caseRoleFarAway(const RoleLDClass* role) const;
    bool caseFaceEnemyDirect() const;
    bool recklessEnough() const;
    bool wantAttEnemy() const;

    // --- Blows that it took
    int beatenPastTime = longAgo, beThrownPastTime = longAgo;
    bool caseInvincibleTime() const { return curRDClass().beatenTimes.lastTime() < MIN_BEATEN_INTERVAL; }
    bool caseThrownBeforeLong() const { return beThrownPastTime < 10; }
    bool caseBeatenBeforeLong() const { return beatenPastTime < 10; }
    bool caseMatchTerm(std::string_view term) const;
    bool isFree() const { return curActionKey() == ActionKey::ready || curActionKey() == ActionKey::move; }
    bool isCanNotDoActionKey() const
    {
        return curActionKey() == ActionKey::canDoNothing || curActionKey() == ActionKey::beThrown;
    }

protected:
    virtual void charChangeFun();

private:
    void rememberBlows();
    void stepCharacter();
    void takeCharacter(int index);
    void resetRCtrlFps();
    void chooseEnemy();
    bool isAfter(const RoleLDClass& enemy, bool isLocked) const;
    void pointTheWay() const;
    bool strikesBack() const
    {
        return (caseThrownBeforeLong() && caseBDAttBack) || (caseBeatenBeforeLong() && caseBtAttBack);
    }
    double reach2(const RoleLDClass& other) const;

    State curState_ = State::DoNothing;
    bool wasUnderCtrl_ = false;
    AcdCharGroup charGroup_;
    rt::Value custCharCfg_;
    int cRFloatRange_ = 0;
    RoleLDClass* enemyLockOn_ = nullptr;
    std::string lockedTag_;
};

} // namespace game::finiteStateMachine
