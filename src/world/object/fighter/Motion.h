// How a fighter gets about: steps towards a destination, slides, and jumps. All lengths are those of one step.
//
//     hero->motion.MoveTo(place, {.action = Actions::ACTION_WALK});
//     hero->motion.JumpVec({.speed = 30});
//
// An action's "playerMove" is the factor of his speed: without it nothing moves him.
#pragma once

#include "runtime/value/Event.h"
#include "world/game/SceneLineSet.h"
#include "world/object/Actions.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

struct Move
{
    std::string action = Actions::ACTION_FASTRUN;
    bool playReady = true;    // on arrival
    bool forceAction = false; // also out of an action that is neither standing nor moving
    double actionAngle = notGiven;
    int forceFrame = -2;
};

struct Jump
{
    double speed;
    double weight = notGiven; // gravity, below 0; else the map's
    double factor = 0;        // the share of its speed with which it bounces
    double stayTime = 0;      // at the top
    bool stayOnce = true;
    bool forceSpeed = false; // in place of the speed that it has; else in the air it adds less
    bool stopsInput = false; // until it lands
};

class Motion
{
public:
    using Vec3 = rt::scene::Vec3;

    explicit Motion(SceneObject& fighter);
    static NamedFields<Motion> named();

    // --- Towards a destination
    void MoveTo(const Vec3& place, const Move& how = {}); // if his action lets him
    bool isAllowed() const { return playerMove() != 0; }
    void BuildMove();
    const Vec3& destpos() const { return destpos_; }
    const Move& lastMove() const { return move_; }
    double GetMoveAngle() const;
    bool IsMoving() const;
    bool IsHorMoving() const;
    void Stop(bool playReady = true);
    // With force lines do not count; with backHeight he is lifted out of the ground, with forceHei put on it.
    void SetPosition(const Vec3& place, bool force = false, bool backHeight = false, bool forceHei = false);
    void displace(double distance);  // as an action carries him forwards
    void shiftTo(const Vec3& place); // a little aside: who is on his way goes on

    // --- How fast
    double speed() const { return speed_; }
    void setSpeed(double speed) { speed_ = speed; }
    double maxSpeed() const { return maxSpeed_; }
    void setMaxSpeed(double speed); // stops a runner, and so does every change of buffs
    void setSpeedFactor(double factor) { speedFactor_ = factor; }
    Vec3 velocity() const { return {speedX_, speedY_, speedZ_}; }

    // --- Slides and jumps. A slide also ends with his action if that is asked for; with 2 not when the same one is
    // played again.
    void JumpHor(double speedX, double speedZ, double acceleration, int overOnChangeAction = 0);
    void keepSliding() { listenForAction(false); } // whatever he does next
    bool isSliding() const { return accelerationX_ != 0 || accelerationZ_ != 0; }
    void JumpVec(const Jump& jump);
    void StopJumpVec();
    bool IsJumping() const;
    double jumpTimes() const { return jumpTimes_; } // the arcs of this jump so far
    bool isAtTop() const { return speedY_ * (speedY_ + accelerationY_) <= 0; }
    double stepsToTop() const { return std::abs(speedY_ / accelerationY_); }

    // --- Halts, as lines and landings demand them
    void StopX();
    void StopY();
    void StopZ();
    void StopXZ() { StopX(), StopZ(); }
    void StopAcceleXZ() { accelerationX_ = accelerationZ_ = 0, StopXZ(); }
    void StopAcceleY() { accelerationY_ = 0, StopY(); }

    // --- What bars his way
    SceneLineSet sceneLineSet; // lines for him alone
    bool refuses(SceneLineSet::Axis axis, double next);
    Vec3 next() const { return {nextX_, 0, nextZ_}; } // where he means to be at the end of this step
    void barAxes(bool x, bool z) { monsterStopX_ = x, monsterStopZ_ = z; }

    // --- Settings of whoever sends him, or of level data
    bool ignoreMapHeight = false, ignoreLine = false; // neither the map nor lines hold him up
    bool igoreHeightArea = false;                     // he walks through others, and they through him
    bool fly = false;                                 // the ground for him is the height of his destination
    double fixY = notGiven;                           // the ground for him, whatever the map says
    int isCanRun = 1;                                 // his stick moves him

    // --- One step of the scene
    void step();
    bool isEnabled() const { return moveEnable_; }

private:
    double playerMove() const;
    void setPace();
    void ProcessMove();
    void arrive();
    void standStill();
    Vec3 nextPlace(const Vec3& step);
    bool findWay(Vec3& next, const Vec3& step) const;
    bool reachesDestination(const Vec3& step) const;
    void slowDown();
    void listenForAction(bool listens);
    void onSlideAction(const rt::Event& event);
    void ProcessJump();
    void flyOn(double speed, double ground);
    bool bounce(double ground);
    void land(double ground);

    SceneObject& fighter_;
    Vec3 destpos_;
    Move move_;
    double speed_ = 13, maxSpeed_ = 13, speedFactor_ = 1, realSpeed_ = 0;
    double speedX_ = 0, speedY_ = 0, speedZ_ = 0, accelerationX_ = 0, accelerationY_, accelerationZ_ = 0;
    double nextX_ = notGiven, nextZ_ = notGiven;
    rt::EventHandler onAction_; // while a slide ends with the action
    int overOnChangeAction_ = 0;

    Jump jump_{0};
    double jumpTimes_ = 0, jumpStayTimeLeft_ = 0;
    bool needjump_ = false;  // a move also rises or sinks, in a straight line
    bool canJumpAdd_ = true; // he plays the action's landing
    int beThrow_ = 0;

    bool moveEnable_ = true, stopAtForbidden_ = false;
    bool monsterStopX_ = false, monsterStopZ_ = false; // a slanting line holds him up on the other axis
};

} // namespace game::world
