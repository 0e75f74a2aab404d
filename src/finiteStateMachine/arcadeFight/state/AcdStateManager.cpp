#include "finiteStateMachine/arcadeFight/state/AcdStateManager.h"

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "runtime/value/Random.h"
#include "world/game/GameWorld.h"

namespace game::finiteStateMachine {

namespace {

using Role = FSMAcdRole;
using Ctrl = rt::Value;

constexpr double running = 1, walking = 0.45, turning = 0.06;
constexpr double elbowRoom = 140, beyondWaiting = 120, sameLevel = 80, arrived = 50, strollRadius = 180, lookAhead = 50;
constexpr double rangedFrom = 400; // who waits farther off than this takes turns with the archers, not with the swords
constexpr int longestApproach = 60, longestWalk = 90, stuckAfter = 8, stepsAside = 6, stepsBetweenLooks = 2;

Vec3 enemyPlace(const Role& role) { return role.enemyLockOn()->place(); }
double enemyDistance(const Role& role) { return MathFun::groundDistance(role.place(), enemyPlace(role)); }
double enemyBearing(const Role& role) { return MathFun::bearing(role.place(), enemyPlace(role)); }

bool isWithin(const Role& role, double distance)
{
    return enemyDistance(role) <= distance && std::abs(enemyPlace(role).y - role.place().y) < sameLevel + distance / 4;
}

bool isAtHand(const Role& role, double distance)
{
    return isWithin(role, distance) && WarGroundMap::isClear(role.place(), enemyPlace(role));
}

// --- Moving

// Away from the comrades who are too near: about 1 for one who stands on its toes.
Vec3 crowding(const Role& role)
{
    Vec3 push;
    for (const auto* other : AcdRoleGroup::instance().getArcadeRoleGroup()) {
        const double distance = MathFun::groundDistance(role.place(), other->place());
        if (distance >= elbowRoom || other == &role || other->teamId != role.teamId || !other->caseAlive()) continue;
        const double away = distance < 1 ? rt::random() * 360 : MathFun::bearing(other->place(), role.place());
        push += MathFun::ahead(away, 1 - distance / elbowRoom);
    }
    return push;
}

bool isOpen(const Role& role, double angle)
{
    auto next = role.place() + MathFun::ahead(angle, lookAhead);
    return WarGroundMap::isClear(role.place(), next);
}

// Whoever has not got on for a while steps aside, and looks for his way anew.
Ctrl goTo(Role& role, const Vec3& goal, double power)
{
    const int now = AcdFightTimer::gameRTime;
    const double stride = role.curRDClass().maxSpeed * power;
    const auto* earlier = role.getOffsetTimeRecord(stuckAfter);
    if (role.curState_lastTime > stuckAfter && now > role.asideUntil + stuckAfter && earlier &&
        MathFun::groundDistance(earlier->curVector3d.value, role.place()) < stride)
    {
        role.route.forget();
        role.asideUntil = now + stepsAside;
        role.asideAngle = rt::random() * 360;
    }
    if (now < role.asideUntil) return KeyBoardCtrl::moving(role.asideAngle, power);
    if (role.curState_lastTime % stepsBetweenLooks == 0 && !role.hunts()) return {};

    const bool canJump = role.roleClass->HasAction(world::Actions::ACTION_JUMP);
    const auto heading = role.route.headFor(role.place(), goal, canJump, stride);
    if (heading.needsJump) return KeyBoardCtrl::withKey(KeyBoardCtrl::moving(heading.angle, running), "jump", true);
    auto apart = crowding(role);
    if (apart.length() > 1) apart.normalize();
    const auto way = MathFun::ahead(heading.angle) + apart * 0.8;
    const double spread = MathFun::angleOf(way.x, way.z);
    return KeyBoardCtrl::moving(apart == Vec3() || !isOpen(role, spread) ? heading.angle : spread, power);
}

// --- Deciding

Ctrl enter(Role& role, State state, int length = 0)
{
    if (state == State::DoNothing) role.intended = nullptr;
    role.setCurFrameState(state);
    role.stateLength = length;
    return {};
}

Ctrl done(Role& role) { return enter(role, State::DoNothing); }

// For four seconds he has neither gone nor struck. Whoever is thrown about is up again in less.
bool isEasyPrey(const BaseObject& enemy)
{
    for (int step = 1; step <= BaseObject::MAX_RDCLASS_NUM; ++step) {
        const auto* record = enemy.getOffsetTimeRecord(step);
        const auto did = record ? record->curActionKey.value : ActionKey::other;
        if (did == ActionKey::move || did == ActionKey::other) return false;
    }
    return true;
}

// A few strike at a time, and leave a fighter room. Whoever just stands there has them all upon him.
bool hasTurn(const Role& role)
{
    const auto isRanged = [](const Role& one) { return one.curChar->keepFrom >= rangedFrom; };
    const auto isRival = [&](const Role* other) {
        return other->intended && other->enemyLockOn() == role.enemyLockOn() && isRanged(*other) == isRanged(role);
    };
    return role.curChar->ctrlMode != "normal" ||
           std::ranges::count_if(AcdRoleGroup::instance().getArcadeRoleGroup(), isRival) <
               AcdFightCoef::mostAttackers ||
           isEasyPrey(*role.enemyLockOn());
}

Ctrl decideInPeace(Role& role)
{
    if (role.hunts() && WarGroundMap::getIndexNextGuideV3d(role.nextGuideCdIndex))
        return enter(role, State::moveStepPoint);
    if (role.hunts() || !role.caseCanMove()) return enter(role, State::RestState, role.getRestDelay());
    if (!role.curRDClass().caseInAtvArea.value) return enter(role, State::ForceToMyArea);
    const double angle = rt::random() * 360;
    role.strollGoal = role.place() + MathFun::ahead(angle, strollRadius);
    const bool strolls = rt::random() < 0.4 && role.caseInvadeDomain(role.strollGoal);
    if (strolls && WarGroundMap::isClear(role.place(), role.strollGoal)) return enter(role, State::WalkGuardInArea);
    return enter(role, State::RestState, role.getRestDelay());
}

Ctrl decide(Role& role)
{
    if (!role.canChangeToState(State::MoveToEnemyAtt)) return {};
    if (!role.enemyLockOn()) return decideInPeace(role);
    const bool isUnseen = role.roleClass->isInFrustumActive && !role.curRDClass().caseInCamara.value;
    if (isUnseen && world::GameWorld::getCamaraCenter() && role.caseCanMove()) return enter(role, State::ForceToCamara);
    if (role.caseCanMove() && !isAtHand(role, role.curChar->keepTo + beyondWaiting))
        return enter(role, State::MoveToEnemyAtt);

    if (hasTurn(role) && (role.hunts() || role.wantAttEnemy())) role.intended = role.getCustomCtrlList();
    if (role.intended)
        return enter(role,
                     !role.canSneakAtt && role.caseSneakAttState() ? State::gotoEnemyFront : State::MoveToEnemyAtt);
    if (!role.caseFaceEnemyDirect()) return enter(role, State::turnRound);
    return enter(role, role.getRoleInFloorArea() ? State::disperse : State::moveAroundEnemy,
                 std::max(role.getRestDelay(), 3));
}

// --- Without an enemy

Ctrl rest(Role& role)
{
    return role.curState_lastTime > role.stateLength || role.enemyLockOn() ? done(role)
                                                                           : KeyBoardCtrl::getDoNothingCtrl();
}

Ctrl walkTo(Role& role, const Vec3& goal, double power)
{
    const bool isThere = MathFun::groundDistance(role.place(), goal) < arrived;
    return isThere || role.enemyLockOn() || role.curState_lastTime > longestWalk ? done(role) : goTo(role, goal, power);
}

Ctrl goHome(Role& role)
{
    auto home = role.myInitV3d();
    if (const auto area = role.roleClass->mind.activeAreas[0]; !role.caseInvadeDomain(home))
        home.set(area["x"].number() + area["width"].number() / 2, home.y,
                 area["z"].number() + area["depth"].number() / 2);
    return walkTo(role, home, running);
}

Ctrl stroll(Role& role) { return role.nextV3dState ? walkTo(role, role.strollGoal, walking) : done(role); }

Ctrl followGuide(Role& role)
{
    const auto point = WarGroundMap::getIndexNextGuideV3d(role.nextGuideCdIndex);
    return point ? walkTo(role, *point, running) : done(role);
}

// --- With one

Ctrl comeIntoView(Role& role)
{
    const auto middle = world::GameWorld::getCamaraCenter().value_or(role.place());
    const auto apart = middle - role.place();
    if (std::abs(apart.x) > AcdCamara::size.x / 2 || std::abs(apart.z) > AcdCamara::size.y / 2)
        return goTo(role, middle, running);
    return role.curRDClass().caseInCamara.value ? done(role) : KeyBoardCtrl::getDoNothingCtrl();
}

Ctrl approach(Role& role)
{
    if (!role.enemyLockOn()) return done(role);
    if (!role.intended)
        return isAtHand(role, role.curChar->keepTo) ? done(role) : goTo(role, enemyPlace(role), running);
    if (isAtHand(role, role.intended->maxDis)) {
        enter(role, State::AttDirect);
        return KeyBoardCtrl::moving(enemyBearing(role), turning);
    }
    return role.curState_lastTime > longestApproach ? done(role) : goTo(role, enemyPlace(role), running);
}

Ctrl goRoundToFront(Role& role)
{
    if (!role.enemyLockOn() || role.curState_lastTime > longestApproach) return done(role);
    if (!role.caseSneakAttState()) return enter(role, State::MoveToEnemyAtt);
    const double side =
        std::remainder(enemyBearing(role) + 180 - role.enemyLockOn()->curRDClass().curDirect.value, 360);
    const double around = enemyBearing(role) + 180 + (side > 0 ? -40 : 40);
    return goTo(role, enemyPlace(role) + MathFun::ahead(around, role.curChar->keepFrom), running);
}

Ctrl beginAttack(Role& role)
{
    if (!role.enemyLockOn() || !role.canChangeToState(State::doCustomCtrlList)) return done(role);
    role.doCustomCtrlList(*role.intended);
    enter(role, State::doCustomCtrlList);
    return role.nowDoAction.nextCtrl(role.acceptCtrl);
}

// Its turn lasts until it stands again.
Ctrl attack(Role& role)
{
    if (role.nowDoAction.caseAtvCListExist()) return role.nowDoAction.nextCtrl(role.acceptCtrl);
    if (!role.caseRoleGoToRestState()) return {};
    role.intended = nullptr;
    return role.hunts() ? done(role) : enter(role, State::moveAroundEnemy, role.getRestDelay());
}

Ctrl turnRound(Role& role)
{
    if (!role.enemyLockOn()) return done(role);
    if (role.curState_lastTime <= 1) return KeyBoardCtrl::moving(enemyBearing(role), turning);
    done(role);
    return KeyBoardCtrl::getDoNothingCtrl();
}

// It keeps its distance from the enemy and from its comrades, and so they form a ring. There it faces him.
Ctrl circle(Role& role)
{
    if (!role.enemyLockOn() || role.curState_lastTime > role.stateLength) return done(role);
    const double distance = enemyDistance(role), towards = enemyBearing(role);
    const double beyond = distance - std::clamp(distance, role.curChar->keepFrom, role.curChar->keepTo);
    const auto way = crowding(role) * 2 + MathFun::ahead(towards, std::clamp(beyond / 80, -1.0, 1.0));
    const double wanted = MathFun::angleOf(way.x, way.z);
    if (way.length() > 0.3 && role.caseCanMove())
        for (const double aside : {0, 60, -60})
            if (isOpen(role, wanted + aside))
                return KeyBoardCtrl::moving(std::fmod(wanted + aside + 360, 360), beyond < -200 ? running : walking);
    if (MathFun::angleGap(towards, role.curRDClass().curDirect.value) > 25)
        return KeyBoardCtrl::moving(towards, turning);
    return KeyBoardCtrl::getDoNothingCtrl();
}

constexpr std::pair<State, AcdStateManager::Execute> states[] = {{State::DoNothing, &decide},
                                                                 {State::RestState, &rest},
                                                                 {State::ForceToMyArea, &goHome},
                                                                 {State::WalkGuardInArea, &stroll},
                                                                 {State::moveStepPoint, &followGuide},
                                                                 {State::ForceToCamara, &comeIntoView},
                                                                 {State::MoveToEnemyAtt, &approach},
                                                                 {State::gotoEnemyFront, &goRoundToFront},
                                                                 {State::AttDirect, &beginAttack},
                                                                 {State::doCustomCtrlList, &attack},
                                                                 {State::turnRound, &turnRound},
                                                                 {State::moveAroundEnemy, &circle},
                                                                 {State::disperse, &circle}};

} // namespace

AcdStateManager::Execute AcdStateManager::getState(State state)
{
    return std::ranges::find(states, state, &std::pair<State, Execute>::first)->second;
}

} // namespace game::finiteStateMachine
