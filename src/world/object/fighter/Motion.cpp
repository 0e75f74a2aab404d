#include "world/object/fighter/Motion.h"

#include "utils/math/MathEx.h"
#include "world/constant/DefResObj.h"
#include "world/input/InputBase.h"
#include "world/lib/MathFun.h"
#include "world/map/Map.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double snapDistance = 100; // nearer than this, a step that passes the destination ends on it
constexpr int mostSlides = 2;
constexpr double slideLead = 1000; // in steps: a sliding fighter moves away from a point so far behind him
constexpr double noSpeed = 0.0001, shareOfJumpInAir = 0.4, bodyHeight = 100;

bool passes(double from, double step, double goal) { return (from - goal) * (from + step - goal) <= 0; }

} // namespace

Motion::Motion(SceneObject& fighter) : fighter_(fighter), accelerationY_(Map::instance().gravity()) {}

NamedFields<Motion> Motion::named()
{
    static constexpr NamedField<Motion> fields[] = {{"speed", &Motion::speed_},
                                                    {"speedX", &Motion::speedX_},
                                                    {"speedY", &Motion::speedY_},
                                                    {"speedZ", &Motion::speedZ_},
                                                    {"speedFactor", &Motion::speedFactor_},
                                                    {"accelerationY", &Motion::accelerationY_},
                                                    {"nextX", &Motion::nextX_},
                                                    {"nextZ", &Motion::nextZ_},
                                                    {"jumpTimes", &Motion::jumpTimes_},
                                                    {"needjump", &Motion::needjump_},
                                                    {"fly", &Motion::fly},
                                                    {"fixY", &Motion::fixY},
                                                    {"canJumpAdd", &Motion::canJumpAdd_},
                                                    {"moveEnable", &Motion::moveEnable_},
                                                    {"isCanRun", &Motion::isCanRun},
                                                    {"beThrow", &Motion::beThrow_},
                                                    {"ignoreMapHeight", &Motion::ignoreMapHeight},
                                                    {"ignoreLine", &Motion::ignoreLine},
                                                    {"igoreHeightArea", &Motion::igoreHeightArea},
                                                    {"stopAtForbidden", &Motion::stopAtForbidden_},
                                                    {"monsterStopX", &Motion::monsterStopX_},
                                                    {"monsterStopZ", &Motion::monsterStopZ_}};
    return fields;
}

void Motion::step()
{
    ProcessJump();
    if (moveEnable_) ProcessMove();
}

// --- Towards a destination

void Motion::MoveTo(const Vec3& place, const Move& how)
{
    if ((isSliding() && IsHorMoving()) || playerMove() == 0) return;
    auto move = how;
    if (!move.forceAction && move.action == Actions::ACTION_RUN && fighter_.buffs.HasBuffer("war_0"))
        move.action = Actions::ACTION_WALK;
    destpos_ = place;
    move_ = move;
    setPace();

    const bool isThere = speedX_ == 0 && speedZ_ == 0; // and has no direction to face
    const double facing = rt::finiteOr(move.actionAngle, isThere ? fighter_.angle() : GetMoveAngle());
    const bool turns = fighter_.angle() != facing;
    if (move.forceAction || fighter_.isStanding() ||
        (fighter_.isRunning() && (turns || move.action != fighter_.action())))
    {
        const int resumed = move.action == Actions::ACTION_RUN && fighter_.input() && fighter_.input()->runFrame
                                ? fighter_.input()->runFrame
                                : -2;
        const int first = move.forceFrame >= 0 ? move.forceFrame : resumed;
        fighter_.PlayAction(move.action, {.angle = facing, .beginFrame = first, .forceBeginFirst = first < 0 ? -1 : 0});
        setPace();
    } else if (turns) {
        if (fighter_.horse()) fighter_.riding.noteTurn(move.action);
        fighter_.PlayAction(std::string(fighter_.action()),
                            {.angle = facing, .beginFrame = rt::toInt(fighter_.currentFrame())});
    }
}

void Motion::setPace()
{
    realSpeed_ = speed_ * playerMove() * speedFactor_;
    BuildMove();
}

void Motion::BuildMove()
{
    const double distance = MathFun::groundDistance(fighter_.position(), destpos_);
    const auto velocity = (destpos_ - fighter_.position()) * (distance > 0 ? realSpeed_ / distance : 0);
    speedX_ = velocity.x;
    speedZ_ = velocity.z;
    accelerationX_ = accelerationZ_ = 0;
    if (!needjump_) return;
    speedY_ = velocity.y;
    accelerationY_ = 0;
}

double Motion::GetMoveAngle() const { return MathFun::angleOf(speedX_, speedZ_); }

void Motion::Stop(bool playReady)
{
    fighter_.journey.StopAutoMove();
    if (fighter_.input()) fighter_.input()->Clear();
    destpos_ = fighter_.position(); // not by SetPosition: standing still crosses no line
    if (fighter_.horse()) fighter_.horse()->motion.destpos_ = destpos_;
    if (playReady) standStill();
}

void Motion::standStill()
{
    if (fighter_.isRunning())
        fighter_.PlayAction(Actions::ACTION_READY, {.angle = double(fighter_.angle())});
    else if (fighter_.horse() && fighter_.horse()->isRunning())
        fighter_.horse()->PlayAction(Actions::ACTION_READY, {.angle = double(fighter_.angle())});
}

void Motion::SetPosition(const Vec3& place, bool force, bool backHeight, bool forceHei)
{
    const auto wanted = place;
    const bool ignoredMap = std::exchange(ignoreMapHeight, ignoreMapHeight || force);
    nextX_ = wanted.x;
    nextZ_ = wanted.z;
    fighter_.moveTo(wanted);
    if (forceHei || (backHeight && fighter_.y() < fighter_.GetHeight())) fighter_.setY(fighter_.GetHeight());
    destpos_ = fighter_.position();
    if (fighter_.horse()) fighter_.horse()->motion.destpos_ = wanted;
    ignoreMapHeight = ignoredMap;
}

void Motion::displace(double distance)
{
    auto place = fighter_.position() + MathFun::ahead(fighter_.actionAngle(), distance);
    if (!ignoreMapHeight)
        place = Map::instance().CoordAvaible(fighter_.position(), place, fighter_.id, igoreHeightArea);
    shiftTo(place);
}

void Motion::shiftTo(const Vec3& place)
{
    if (!IsHorMoving()) return SetPosition(place);
    nextX_ = place.x;
    nextZ_ = place.z;
    fighter_.moveTo(place);
}

bool Motion::IsMoving() const
{
    return IsHorMoving() || (!fighter_.journey.isUnderWay() && fighter_.y() != destpos_.y);
}

bool Motion::IsHorMoving() const
{
    return !fighter_.journey.isUnderWay() && (fighter_.x() != destpos_.x || fighter_.z() != destpos_.z);
}

void Motion::StopX() { destpos_.x = fighter_.x(), speedX_ = 0; }

void Motion::StopY() { destpos_.y = fighter_.y(), speedY_ = 0; }

void Motion::StopZ() { destpos_.z = fighter_.z(), speedZ_ = 0; }

void Motion::setMaxSpeed(double top)
{
    speed_ = maxSpeed_ = top;
    if (fighter_.isRunning()) Stop();
}

// --- A step on the ground

double Motion::playerMove() const { return fighter_.actionRecord()["playerMove"].number(); }

void Motion::ProcessMove()
{
    if (fighter_.x() == destpos_.x && fighter_.z() == destpos_.z) return arrive();
    const auto giveUp = [this] { destpos_.set(fighter_.x(), destpos_.y, fighter_.z()); };
    if (playerMove() == 0) return giveUp();

    Vec3 step(speedX_, 0, speedZ_);
    if (const auto factor = fighter_.currentData()["frameMove"]; !factor.isNothing()) {
        if (!factor.truthy()) return;
        destpos_ += step * (rt::toNumber(factor) - 1);
        step *= rt::toNumber(factor);
    }
    step *= DisplayObject::globalFrameRate * DefResObj::instance().frameRateScale * fighter_.realFrameRate();

    if (step != Vec3()) {
        auto next = nextPlace(step);
        if (!ignoreMapHeight && !findWay(next, step)) return giveUp();
        nextX_ = next.x;
        nextZ_ = next.z;
        fighter_.setX(next.x);
        fighter_.setZ(next.z);
    }
    slowDown();
    if (speedX_ == 0 && speedZ_ == 0) Stop(false);
}

void Motion::arrive()
{
    if (fighter_.journey.goOn()) return;
    const bool lies = fighter_.action().find(SceneObject::ACTION_PICKUP) != fighter_.action().npos && speedY_ == 0 &&
                      fighter_.y() == fighter_.GetHeight();
    if (lies && fighter_.HasAction(fighter_.action() + SceneObject::JUMPCONTIUEADD))
        fighter_.PlayAction(fighter_.action() + SceneObject::JUMPCONTIUEADD);
    else if (!lies && move_.playReady)
        standStill();
    fighter_.journey.tellArrival();
}

bool Motion::reachesDestination(const Vec3& step) const
{
    return step.x != 0 ? passes(fighter_.x(), step.x, destpos_.x) : passes(fighter_.z(), step.z, destpos_.z);
}

rt::scene::Vec3 Motion::nextPlace(const Vec3& step)
{
    auto next = fighter_.position() + step;
    if (reachesDestination(step)) {
        const bool isNear = MathFun::groundDistance(fighter_.position(), destpos_) < snapDistance;
        if (!isNear) (step.x != 0 ? speedX_ : speedZ_) = 0;
        next.x = destpos_.x;
        if (isNear || step.x == 0 || step.z > snapDistance) next.z = destpos_.z;
    } else if (step.z != 0 && passes(fighter_.z(), step.z, destpos_.z)) {
        speedZ_ = 0;
        next.z = destpos_.z;
    }
    return next;
}

// Whether the fighter gets to the next place, or slides along the edge that bars the way. Then `next` is changed.
bool Motion::findWay(Vec3& next, const Vec3& step) const
{
    const auto ask = [&](const Vec3& place) {
        return Map::instance().IsArrived(place, fighter_.position(), fighter_.id, igoreHeightArea);
    };
    auto passage = ask(next);
    if (passage.can)
        return step.length() <= 2 * maxSpeed_ || ask((fighter_.position() + next) * 0.5).can; // or leaps a wall

    for (int slides = 0; !passage.can; ++slides) {
        const bool isDestination = next.x == destpos_.x && next.z == destpos_.z;
        if (isDestination || !passage.edge || slides == mostSlides || stopAtForbidden_) return false;
        const auto& [point0, point1] = *passage.edge;
        auto along = MathEx::GetComponent(point0.x - point1.x, 0, point0.y - point1.y, realSpeed_);
        if (!(along.dot(step) > 0)) along *= -1;
        if (along.length() == 0 || reachesDestination(along)) return false;
        next = fighter_.position() + along;
        passage = ask(next);
    }
    return true;
}

// --- Slides

void Motion::JumpHor(double alongX, double alongZ, double acceleration, int overOnChangeAction)
{
    const double scale = DefResObj::instance().frameRateScale;
    const auto speedOf = [&](double given) {
        return std::abs(given) < noSpeed ? 0 : given / (acceleration ? scale : 1);
    };
    speedX_ = speedOf(alongX);
    speedZ_ = speedOf(alongZ);
    realSpeed_ = std::hypot(speedX_, speedZ_); // along a wall it goes no faster than it came
    const auto braking = MathEx::GetComponent(-speedX_, 0, -speedZ_, acceleration / (scale * scale));
    accelerationX_ = braking.x;
    accelerationZ_ = braking.z;
    destpos_.set(fighter_.x() - slideLead * speedX_, destpos_.y, fighter_.z() - slideLead * speedZ_);

    overOnChangeAction_ = overOnChangeAction;
    listenForAction(overOnChangeAction);
}

void Motion::slowDown()
{
    const auto ends = [](double speed, double braking) { return braking != 0 && speed * (speed + braking) <= 0; };
    const bool isOver = ends(speedX_, accelerationX_) || ends(speedZ_, accelerationZ_);
    speedX_ = isOver ? 0 : speedX_ + accelerationX_;
    speedZ_ = isOver ? 0 : speedZ_ + accelerationZ_;
}

void Motion::listenForAction(bool listens)
{
    if (onAction_) fighter_.removeEventListener(WorldEvent::CHANGE_ACTION, std::exchange(onAction_, {}));
    if (!listens) return;
    onAction_ = rt::handler(&fighter_, [this](const rt::Event& event) { onSlideAction(event); });
    fighter_.addEventListener(WorldEvent::CHANGE_ACTION, onAction_);
}

void Motion::onSlideAction(const rt::Event& event)
{
    if (overOnChangeAction_ == 2 && event.data["oldAction"] == event.data["newAction"]) return;
    listenForAction(false);
    Stop();
}

// --- Jumps

void Motion::JumpVec(const Jump& jump)
{
    const auto& map = Map::instance();
    const double scale = DefResObj::instance().frameRateScale;
    const double gravity = rt::finiteOr(jump.weight, map.weightDefault) * map.weightFactor;
    if (gravity < 0)
        accelerationY_ = gravity;
    else if (!std::isnormal(accelerationY_))
        accelerationY_ = map.gravity();
    accelerationY_ /= scale * scale;

    speedY_ =
        jump.forceSpeed ? jump.speed / scale : speedY_ + jump.speed * (IsJumping() ? shareOfJumpInAir : 1) / scale;
    jump_ = jump;
    jump_.factor = rt::finiteOr(jump.factor, 0);
    if (jump.stopsInput) fighter_.hold(SceneObject::IN_JUMP);
    jumpTimes_ = 1;
    jumpStayTimeLeft_ = 0;
}

bool Motion::IsJumping() const { return speedY_ != 0 || fighter_.y() > fighter_.GetHeight(); }

void Motion::StopJumpVec()
{
    speedY_ = accelerationY_ = 0;
    fighter_.setY(destpos_.y = fighter_.GetHeight());
    fighter_.hold(SceneObject::IN_JUMP, false);
}

void Motion::ProcessJump()
{
    const double ground = fighter_.GetHeight();
    if (!fly && ground > fighter_.y() && speedY_ == 0) {
        if (ground - fighter_.y() <= DefResObj::maxStepY) fighter_.setY(ground);
        return;
    }
    if (speedY_ == 0 && fighter_.y() <= ground) return;
    if (jumpStayTimeLeft_ > 0) {
        --jumpStayTimeLeft_;
        return;
    }

    // StopJumpVec takes the gravity away; whoever then walks off an edge must still fall.
    if (!fly && !needjump_ && accelerationY_ == 0 && speedY_ == 0) accelerationY_ = Map::instance().gravity();
    if (const double next = speedY_ + accelerationY_; fighter_.y() + next > ground) return flyOn(next, ground);

    fighter_.hold(SceneObject::IN_JUMP, false);
    if (!bounce(ground)) land(ground);
    if (canJumpAdd_ && fighter_.isAlive() && fighter_.HasAction(fighter_.action() + SceneObject::JUMPCONTIUEADD))
        fighter_.PlayAction(fighter_.action() + SceneObject::JUMPCONTIUEADD);
    beThrow_ = 0;
}

void Motion::flyOn(double next, double ground)
{
    const bool isAtTop = (speedY_ != 0 && speedY_ * next <= 0) || std::abs(next) < noSpeed;
    double height = fighter_.y() + next;
    if (!isAtTop && !ignoreMapHeight)
        height = std::max(
            ForbiddenArea::instance().getMaxHight(fighter_.x(), height, fighter_.z(), bodyHeight, next).hightNum,
            ground);
    fighter_.setY(height);
    speedY_ = next;
    if (!isAtTop) return;
    if (jumpTimes_ == 1 || !jump_.stayOnce) jumpStayTimeLeft_ = jump_.stayTime;
    if (!fly) return;
    destpos_.y = fighter_.y();
    accelerationY_ = notGiven;
}

// The fighter meets the ground somewhere within this step, and flies upwards for the rest of the step.
bool Motion::bounce(double ground)
{
    if ((ground > fighter_.y() && speedY_ > 0) || accelerationY_ == 0) return false;
    const double impact = -std::sqrt(2 * accelerationY_ * (ground - fighter_.y()) + speedY_ * speedY_);
    const double rebound = -impact * jump_.factor, rest = 1 - (impact - speedY_) / accelerationY_;
    if (impact == 0 || !(rebound + accelerationY_ > 0)) return false;
    fighter_.setY(std::max(rebound * rest + accelerationY_ * rest * rest / 2, 0.0) + ground);
    speedY_ = rebound + accelerationY_ * rest;
    ++jumpTimes_;
    return true;
}

void Motion::land(double ground)
{
    speedY_ = 0;
    fighter_.setY(destpos_.y = ground);
    accelerationY_ = Map::instance().gravity();
    jump_.factor = jump_.stayTime = 0; // the next fall off an edge is none of this jump's
    if (fighter_.isAlive() && fighter_.action() == Actions::ACTION_JUMP)
        fighter_.PlayAction(Actions::ACTION_FASTRUN);
    else if (fighter_.isAlive() && fighter_.action() == Actions::ACTION_SHOW_UP)
        fighter_.PlayAction(Actions::ACTION_SHOW_DOWN);
    fighter_.dispatchEvent(WorldEvent::JUMP_DOWN);
}

// --- What bars his way

bool Motion::refuses(SceneLineSet::Axis axis, double next)
{
    const bool isLevel = axis != SceneLineSet::AXIS_Y;
    if (isLevel && ignoreMapHeight) return false;
    const bool isExempt = isLevel && (ignoreLine || fighter_.grip.catchMaster() || fighter_.human());
    if (!isExempt &&
        (sceneLineSet.Process(fighter_, axis, next) || Map::instance().sceneLineSet.Process(fighter_, axis, next)))
        return true;
    return isLevel && (axis == SceneLineSet::AXIS_X ? monsterStopX_ : monsterStopZ_);
}

} // namespace game::world
