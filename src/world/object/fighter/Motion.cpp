// How a fighter gets about: steps towards a destination, slides, and jumps.
#include "world/object/SceneObject.h"

#include "utils/math/MathEx.h"
#include "world/constant/DefResObj.h"
#include "world/input/InputBase.h"
#include "world/lib/MathFun.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

constexpr double snapDistance = 100; // nearer than this, a step that passes the destination ends on it
constexpr int mostSlides = 2;
constexpr double slideLead = 1000; // in steps: a sliding fighter moves away from a point so far behind him
constexpr double noSpeed = 0.0001, shareOfJumpInAir = 0.4, bodyHeight = 100;

bool passes(double from, double step, double goal) { return (from - goal) * (from + step - goal) <= 0; }

} // namespace

// --- Orders

void SceneObject::MoveTo(const Vec3& place, const Move& how)
{
    const bool slides = (accelerationX_ != 0 || accelerationZ_ != 0) && IsHorMoving();
    if (slides || playerMove() == 0) return;
    auto move = how;
    if (!move.forceAction && move.action == ACTION_RUN && HasBuffer("war_0")) move.action = ACTION_WALK;
    destpos = place;
    move_ = move;
    setPace();

    const bool isThere = speedX == 0 && speedZ == 0; // and has no direction to face
    const double facing = rt::finiteOr(move.actionAngle, isThere ? angle() : GetMoveAngle());
    const bool turns = angle() != facing;
    if (move.forceAction || isStanding() || (isRunning() && (turns || move.action != action_))) {
        const int resumed = move.action == ACTION_RUN && input_ && input_->runFrame ? input_->runFrame : -2;
        const int first = move.forceFrame >= 0 ? move.forceFrame : resumed;
        PlayAction(move.action, {.angle = facing, .beginFrame = first, .forceBeginFirst = first < 0 ? -1 : 0});
        setPace();
    } else if (turns) {
        if (horse_) zdhorseaction_ = move.action;
        PlayAction(std::string(action_), {.angle = facing, .beginFrame = rt::toInt(currentFrame())});
    }
}

void SceneObject::setPace()
{
    realSpeed_ = speed * playerMove() * speedFactor;
    BuildMove();
}

void SceneObject::BuildMove()
{
    const double distance = MathFun::groundDistance(position(), destpos);
    const auto velocity = (destpos - position()) * (distance > 0 ? realSpeed_ / distance : 0);
    speedX = velocity.x;
    speedZ = velocity.z;
    accelerationX_ = accelerationZ_ = 0;
    if (!needjump) return;
    speedY = velocity.y;
    accelerationY = 0;
}

double SceneObject::GetMoveAngle() const { return MathFun::angleOf(speedX, speedZ); }

void SceneObject::Stop(bool playReady)
{
    StopAutoMove();
    if (input_) input_->Clear();
    destpos = position(); // not by SetPosition: standing still crosses no line
    if (horse_) horse_->destpos = destpos;
    if (playReady) standStill();
}

void SceneObject::standStill()
{
    if (isRunning())
        PlayAction(ACTION_READY, {.angle = double(angle())});
    else if (horse_ && horse_->isRunning())
        horse_->PlayAction(ACTION_READY, {.angle = double(angle())});
}

void SceneObject::SetPosition(const Vec3& place, bool force, bool backHeight, bool forceHei)
{
    const auto wanted = place;
    const bool ignoredMap = std::exchange(ignoreMapHeight, ignoreMapHeight || force);
    nextX = wanted.x;
    nextZ = wanted.z;
    moveTo(wanted);
    if (forceHei || (backHeight && y() < GetHeight())) setY(GetHeight());
    destpos = position();
    if (horse_) horse_->destpos = wanted;
    ignoreMapHeight = ignoredMap;
}

// --- A step on the ground

void SceneObject::ProcessMove()
{
    if (x() == destpos.x && z() == destpos.z) return arrive();
    const auto giveUp = [this] { destpos.set(x(), destpos.y, z()); };
    if (playerMove() == 0) return giveUp();

    Vec3 step(speedX, 0, speedZ);
    if (const auto factor = currentData()["frameMove"]; !factor.isNothing()) {
        if (!factor.truthy()) return;
        destpos += step * (rt::toNumber(factor) - 1);
        step *= rt::toNumber(factor);
    }
    step *= globalFrameRate * DefResObj::instance().frameRateScale * realFrameRate_;

    if (step != Vec3()) {
        auto next = nextPlace(step);
        if (!ignoreMapHeight && !findWay(next, step)) return giveUp();
        nextX = next.x;
        nextZ = next.z;
        setX(next.x);
        setZ(next.z);
    }
    slowDown();
    if (speedX == 0 && speedZ == 0) Stop(false);
}

void SceneObject::arrive()
{
    if (processRoad()) return;
    const bool lies = action_.find(ACTION_PICKUP) != action_.npos && speedY == 0 && y() == GetHeight();
    if (lies && HasAction(action_ + JUMPCONTIUEADD))
        PlayAction(action_ + JUMPCONTIUEADD);
    else if (!lies && move_.playReady)
        standStill();
    tellArrival();
}

bool SceneObject::reachesDestination(const Vec3& step) const
{
    return step.x != 0 ? passes(x(), step.x, destpos.x) : passes(z(), step.z, destpos.z);
}

SceneObject::Vec3 SceneObject::nextPlace(const Vec3& step)
{
    auto next = position() + step;
    if (reachesDestination(step)) {
        const bool isNear = MathFun::groundDistance(position(), destpos) < snapDistance;
        if (!isNear) (step.x != 0 ? speedX : speedZ) = 0;
        next.x = destpos.x;
        if (isNear || step.x == 0 || step.z > snapDistance) next.z = destpos.z;
    } else if (step.z != 0 && passes(z(), step.z, destpos.z)) {
        speedZ = 0;
        next.z = destpos.z;
    }
    return next;
}

// Whether the fighter gets to the next place, or slides along the edge that bars the way. Then `next` is changed.
bool SceneObject::findWay(Vec3& next, const Vec3& step) const
{
    const auto ask = [&](const Vec3& place) {
        return Map::instance().IsArrived(place, position(), id, igoreHeightArea);
    };
    auto passage = ask(next);
    if (passage.can) return step.length() <= 2 * maxSpeed_ || ask((position() + next) * 0.5).can; // or leaps a wall

    for (int slides = 0; !passage.can; ++slides) {
        const bool isDestination = next.x == destpos.x && next.z == destpos.z;
        if (isDestination || !passage.edge || slides == mostSlides || stopAtForbidden) return false;
        const auto& [point0, point1] = *passage.edge;
        auto along = MathEx::GetComponent(point0.x - point1.x, 0, point0.y - point1.y, realSpeed_);
        if (!(along.dot(step) > 0)) along *= -1;
        if (along.length() == 0 || reachesDestination(along)) return false;
        next = position() + along;
        passage = ask(next);
    }
    return true;
}

// --- Slides

void SceneObject::JumpHor(double alongX, double alongZ, double acceleration, int overOnChangeAction)
{
    const double scale = DefResObj::instance().frameRateScale;
    const auto speedOf = [&](double given) {
        return std::abs(given) < noSpeed ? 0 : given / (acceleration ? scale : 1);
    };
    speedX = speedOf(alongX);
    speedZ = speedOf(alongZ);
    realSpeed_ = std::hypot(speedX, speedZ); // along a wall it goes no faster than it came
    const auto braking = MathEx::GetComponent(-speedX, 0, -speedZ, acceleration / (scale * scale));
    accelerationX_ = braking.x;
    accelerationZ_ = braking.z;
    destpos.set(x() - slideLead * speedX, destpos.y, z() - slideLead * speedZ);

    overOnChangeAction_ = overOnChangeAction;
    const rt::EventHandler listener = rt::handler(this, &SceneObject::onSlideAction);
    removeEventListener(WorldEvent::CHANGE_ACTION, listener);
    if (overOnChangeAction) addEventListener(WorldEvent::CHANGE_ACTION, listener);
}

void SceneObject::slowDown()
{
    const auto ends = [](double speed, double braking) { return braking != 0 && speed * (speed + braking) <= 0; };
    const bool isOver = ends(speedX, accelerationX_) || ends(speedZ, accelerationZ_);
    speedX = isOver ? 0 : speedX + accelerationX_;
    speedZ = isOver ? 0 : speedZ + accelerationZ_;
}

void SceneObject::onSlideAction(const rt::Event& event)
{
    if (overOnChangeAction_ == 2 && event.data["oldAction"] == event.data["newAction"]) return;
    removeEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &SceneObject::onSlideAction));
    Stop();
}

// --- Jumps

void SceneObject::JumpVec(const Jump& jump)
{
    const auto& map = Map::instance();
    const double scale = DefResObj::instance().frameRateScale;
    const double gravity = rt::finiteOr(jump.weight, map.weightDefault) * map.weightFactor;
    if (gravity < 0)
        accelerationY = gravity;
    else if (!std::isnormal(accelerationY))
        accelerationY = map.gravity();
    accelerationY /= scale * scale;

    speedY = jump.forceSpeed ? jump.speed / scale : speedY + jump.speed * (IsJumping() ? shareOfJumpInAir : 1) / scale;
    jump_ = jump;
    jump_.factor = rt::finiteOr(jump.factor, 0);
    if (jump.stopsInput && input_ && input_->isActive()) setInputEnabled(false);
    jumpTimes = 1;
    jumpStayTimeLeft_ = 0;
}

void SceneObject::StopJumpVec()
{
    speedY = accelerationY = 0;
    setY(destpos.y = GetHeight());
}

void SceneObject::ProcessJump()
{
    const double ground = GetHeight();
    if (!fly && ground > y() && speedY == 0) {
        if (ground - y() <= DefResObj::maxStepY) setY(ground);
        return;
    }
    if (speedY == 0 && y() <= ground) return;
    if (jumpStayTimeLeft_ > 0) {
        --jumpStayTimeLeft_;
        return;
    }

    // StopJumpVec takes the gravity away; whoever then walks off an edge must still fall.
    if (!fly && !needjump && accelerationY == 0 && speedY == 0) accelerationY = Map::instance().gravity();
    if (const double next = speedY + accelerationY; y() + next > ground) return flyOn(next, ground);

    if (isAlive() && std::exchange(jump_.stopsInput, false)) setInputEnabled(true);
    if (!bounce(ground)) land(ground);
    if (canJumpAdd && isAlive() && HasAction(action_ + JUMPCONTIUEADD)) PlayAction(action_ + JUMPCONTIUEADD);
    beThrow = 0;
}

void SceneObject::flyOn(double next, double ground)
{
    const bool isAtTop = (speedY != 0 && speedY * next <= 0) || std::abs(next) < noSpeed;
    double height = y() + next;
    if (!isAtTop && !ignoreMapHeight)
        height = std::max(ForbiddenArea::instance().getMaxHight(x(), height, z(), bodyHeight, next).hightNum, ground);
    setY(height);
    speedY = next;
    if (!isAtTop) return;
    if (jumpTimes == 1 || !jump_.stayOnce) jumpStayTimeLeft_ = jump_.stayTime;
    if (!fly) return;
    destpos.y = y();
    accelerationY = notGiven;
}

// The fighter meets the ground somewhere within this step, and flies upwards for the rest of the step.
bool SceneObject::bounce(double ground)
{
    if ((ground > y() && speedY > 0) || accelerationY == 0) return false;
    const double impact = -std::sqrt(2 * accelerationY * (ground - y()) + speedY * speedY);
    const double rebound = -impact * jump_.factor, rest = 1 - (impact - speedY) / accelerationY;
    if (impact == 0 || !(rebound + accelerationY > 0)) return false;
    setY(std::max(rebound * rest + accelerationY * rest * rest / 2, 0.0) + ground);
    speedY = rebound + accelerationY * rest;
    ++jumpTimes;
    return true;
}

void SceneObject::land(double ground)
{
    speedY = 0;
    setY(destpos.y = ground);
    accelerationY = Map::instance().gravity();
    jump_.factor = jump_.stayTime = 0; // the next fall off an edge is none of this jump's
    if (isAlive() && action_ == ACTION_JUMP)
        PlayAction(ACTION_FASTRUN);
    else if (isAlive() && action_ == ACTION_SHOW_UP)
        PlayAction(ACTION_SHOW_DOWN);
    dispatchEvent(WorldEvent::JUMP_DOWN);
}

// --- The ground

double SceneObject::GetHeight() const
{
    if (fly) return destpos.y;
    return std::isnan(fixY) ? DisplayObject::GetHeight() + GetMapOffsetY() : fixY;
}

double SceneObject::GetMapOffsetY() const
{
    const auto offset = totalData()["fight"]["mapOffsetY"];
    if (offset.isNothing() || actionRecord()["useMapOffsetY"] == 0) return 0;
    return rt::toNumber(actionRecord()["actionMapOffsetY"].orFalsy(offset));
}

bool SceneObject::InInvalidMap() const { return DisplayObject::GetHeight() == Map::INVALID_HEIGHT; }

} // namespace game::world
