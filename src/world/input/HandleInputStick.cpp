// How a stick, or a mind in its place, moves a fighter; and whom he is after.
#include "world/input/HandleInputBase.h"

#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr std::pair<std::string_view, rt::Point> moveDir[] = {
    {"up", {0, 1}}, {"down", {0, -1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
constexpr std::string_view igCtrlObj[] = {"FS", "delay"};

constexpr double lockRadius = 500, minPianYiAngle = 90, maxMianAngle = 155; // a lock is sought, and held, within these
constexpr int lockSteps = 50, aiming = 2;
constexpr double turningPower = 0.05, runningPower = 0.99, slideFriction = 2, farthestEnemy2 = 1e9;
constexpr auto slowBuffer = "war_0", skating = "skating", skated = "skated";

// Snaps an angle to the axis or its opposite, whichever half circle it lies in: with axis 0, 90
// gives 0 and 100 gives 180. Two cases keep the tested half circle within 0 to 360, so nothing has
// to wrap.
double alongAxis(double angle, double axis)
{
    if (axis >= 90) return angle > axis - 90 && angle <= axis + 90 ? axis : axis + 180;
    return angle > axis + 90 && angle <= axis + 270 ? axis + 180 : axis;
}

double withoutDust(double length) { return std::abs(length) < 0.001 ? 0 : length; }

} // namespace

// --- Orders

void HandleInputBase::updateStick()
{
    // A held stick gives its last order again, which puts the goal ahead once more. orgAngle_ goes
    // with it, or UpdateJoystick would replace it with an angle that may be snapped to the axis.
    if (isDown_ && power_ != 0) UpdateJoystick(angle_, power_, orgAngle_);
    const auto fighter = target();
    if (!fighter) return;
    // The lock's countdown rests while he aims with the stick free. Otherwise it runs from 50 and
    // drops the enemy on the 51st pass.
    if (targetEnemy() && !isDown_ && fighter->attacState == aiming)
        fighter->turnTo(notGiven); // which finds the pose for where the enemy is now
    else if (targetEnemy() && --enemyFrame_ < 0)
        targetEnemy_ = {};
    if (const auto watched = targetReadyEnemy.lock(); watched && fighter->isStanding())
        fighter->turnTo(MathFun::bearing(fighter->position(), watched->position()));
}

// Angle and power are kept even when he may not move just now, so a stick that is still held takes
// effect through updateStick once he may.
void HandleInputBase::UpdateJoystick(double newAngle, double newPower, double orgAngle)
{
    const auto fighter = target();
    if (!fighter) return;
    angle_ = newAngle;
    setPower(newPower);
    orgAngle_ = rt::finiteOr(orgAngle, newAngle);
    if (hengBanAngle >= 0) setAngle(alongAxis(newAngle, hengBanAngle));
    if (!fighter->playerControlMove() || !fighter->motion.isCanRun) return;

    if (newPower != 0 && !fighter->fixedBody) {
        UpdateTarget(angle_, newPower);
    } else if (slide_ && fighter->isRunning() && fighter->HasAction(skating)) {
        startSlide();
    } else {
        if (fighter->action() == Actions::ACTION_RUN) runFrame = rt::toInt(fighter->currentFrame());
        fighter->motion.Stop();
    }
    ResetReadyActionTime();
    ResetPauseTime();
}

// Sends the fighter to a goal some steps ahead rather than off in a direction: at speed 6 and step
// 3 it lies 18 away. While the stick is held, updateStick keeps renewing it.
void HandleInputBase::UpdateTarget(double angle, double power, int step)
{
    const auto fighter = target();
    if (!fighter || step <= 0) return;
    if (power > maxpower) power = 1;
    fighter->motion.setSpeed(power * (fighter->horse() ? fighter->horse() : fighter)->motion.maxSpeed());
    double heading = CheckAngle(angle);
    Move how{.action = moveActionFor(power), .playReady = false};

    // This comes before the lock is read, since it may replace or drop the enemy. It takes the
    // stick's own angle, not the rounded heading.
    renewLock(angle);
    if (const auto prey = targetEnemy(); prey && !fighter->buffs.HasBuffer(slowBuffer) && fighter->isSuoDiAngle()) {
        how.actionAngle = heading = MathFun::bearing(fighter->position(), prey->position());
        how.action = Actions::ACTION_RUN;
    }
    const bool walksMounted = fighter->horse() && how.action == Actions::ACTION_WALK && fighter->HasAction("walkHorse");
    if (!walksMounted && !fighter->HasAction(how.action)) how.action = Actions::ACTION_RUN;

    if (fighter == SceneObject::master.lock() && fighter->attacState == aiming && fighter->roleid == "1") {
        setTargetEnemy(fighter->AutoAim1(1500, 180));
        how.actionAngle = fighter->actionAngle();
    }
    // Seen from the side he turns only to the two ends of the axis; another heading, such as a
    // bearing of 37 to a locked enemy, leaves his facing as it is.
    if (hengBanAngle >= 0)
        how.actionAngle = heading == hengBanAngle || heading == hengBanAngle + 180 ? heading : fighter->actionAngle();

    const auto way = MathFun::ahead(heading, fighter->motion.speed() * step);
    fighter->motion.MoveTo(fighter->position() + MathFun::Vec3(withoutDust(way.x), 0, withoutDust(way.z)), how);
}

std::string HandleInputBase::moveActionFor(double power) const
{
    const auto fighter = target();
    if (fighter->buffs.HasBuffer(slowBuffer)) return Actions::ACTION_WALK;
    if (fighter->horse()) return power <= walkdang ? Actions::ACTION_WALK : Actions::ACTION_RUN;
    if (power <= turningPower) return Actions::ACTION_TURNWALK;
    return power < runningPower ? Actions::ACTION_WALK : Actions::ACTION_RUN;
}

void HandleInputBase::startSlide()
{
    const auto fighter = target();
    fighter->PlayAction(skating);
    const auto pace = fighter->motion.velocity();
    fighter->motion.JumpHor(pace.x, pace.z, slideFriction);
    const auto slide = fighter->motion.velocity();
    // The delay is speed over friction, so 12 / 2 gives 6. A call left from an earlier slide is
    // deleted, or it would end this one too soon.
    DelayExec::DeleteDelayAction(slideCallId_);
    slideCallId_ = DelayExec::DelayCall(std::hypot(slide.x, slide.z) / slideFriction,
                                        rt::handler(this, &HandleInputBase::endSlide));
}

void HandleInputBase::endSlide()
{
    slideCallId_ = 0;
    const auto fighter = target();
    if (!fighter || fighter->action() != skating) return;
    fighter->HasAction(skated) ? void(fighter->PlayAction(skated)) : fighter->motion.Stop();
}

// --- What a mind wants

void HandleInputBase::ActiveOneAiCtrl(const rt::Value& ctrl)
{
    // Listeners called in the loop may drop the last reference to this input.
    const rt::Ref alive(this);
    rt::Point dirPoint;
    for (const auto& [key, state] : ctrl.entries()) {
        const auto& name = key.text();
        const bool isPressed = state["isPressed"].truthy();
        const auto way = std::ranges::find_if(moveDir, [&](const auto& entry) { return entry.first == name; });
        if (way != std::end(moveDir)) {
            // moveObj_ outlasts the call: a direction counts as held until an entry releases it,
            // while dirPoint sums up only what this ctrl names.
            moveObj_[name] = isPressed;
            const double strength = isPressed ? state["value"].number() : 0;
            dirPoint = {dirPoint.x + way->second.x * strength, dirPoint.y + way->second.y * strength};
        } else if (HasButton(name)) {
            UpdateButton(name, isPressed ? BUTTON_STATUS_DOWN : BUTTON_STATUS_UP);
        } else if (isPressed && !SceneObject::isIn(igCtrlObj, name) && target() && target()->isOwnBreakOff()) {
            playOnce(name);
            dispatchEvent(WorldEvent::COMBINE_KEY, name);
        }
    }
    setIsDown(std::ranges::any_of(moveObj_, [](const auto& entry) { return entry.second; }));
    UpdateJoystick(getRotation(dirPoint.x, dirPoint.y), std::hypot(dirPoint.x, dirPoint.y));
}

void HandleInputBase::playOnce(const std::string& action, bool force) const
{
    const auto fighter = target();
    fighter->PlayAction(action, {.forcePlay = force, .times = ActionPlay::ONCE});
    // Asked after the play has begun, so that the answer fits the new action. The caller must have
    // checked that there is a fighter.
    if (!fighter->playerControlMove()) fighter->motion.Stop(false);
}

// --- Angles

double HandleInputBase::getRotation(double x, double y) { return MathFun::angleOf(x, y); }

// Rounds to the nearest of the fighter's directions; a count of 0 leaves the angle free. With 8
// the sector is 45: 30 becomes 45, and 350 becomes 360, which the remainder turns into 0.
double HandleInputBase::CheckAngle(double angle) const
{
    const int directions = target() ? target()->moveAngleMax() : 0;
    if (directions == 0) return angle;
    const double sector = 360.0 / directions;
    return std::fmod(std::floor(angle / sector + 0.5) * sector + 360, 360);
}

int HandleInputBase::direction() const
{
    if (!isDown_ || !target()) return 0;
    // No comparison below holds for such an angle, so it would pass as up.
    if (std::isnan(angle_)) throw rt::Error("error angle");
    return angle_ < 45 || angle_ >= 315 ? 4 : angle_ < 135 ? 2 : angle_ < 225 ? 3 : 1;
}

int HandleInputBase::direction2() const
{
    if (!isDown_ || !target()) return 0;
    return std::abs(angle_ - target()->actionAngle()) < 90 ? 1 : 2;
}

// --- Enemies

void HandleInputBase::setTargetEnemy(const rt::Ref<SceneObject>& prey)
{
    targetEnemy_ = prey;
    if (prey) enemyFrame_ = lockSteps;
}

// Checks a lock that exists and never starts one. Seeking is stricter than holding: an enemy 120
// degrees off the stick stays locked, but a new one is sought within 90. If AutoAim returns none,
// the lock is dropped.
void HandleInputBase::renewLock(double angle)
{
    const auto fighter = target(), prey = targetEnemy();
    if (!prey || !fighter->suoDi()) return;
    const bool isNear = MathFun::distance2(fighter->position(), prey->position()) < lockRadius * lockRadius;
    const double gap = MathFun::angleGap(MathFun::bearing(fighter->position(), prey->position()), angle);
    if (!prey->valid() || !prey->isAlive() || !isNear || gap >= maxMianAngle)
        setTargetEnemy(fighter->AutoAim(lockRadius, minPianYiAngle, angle, true));
}

rt::Ref<SceneObject> HandleInputBase::GetNearestEnemy() const
{
    const auto fighter = target();
    if (!fighter) return {};
    rt::Ref<SceneObject> nearest;
    double least = farthestEnemy2;
    for (const auto& other : SceneManager::instance().fighters()) {
        const double distance = MathFun::groundDistance2(fighter->position(), other->position());
        // The fighter shares his own group, so this passes over him too. At equal distance the
        // first one found stays.
        if (distance >= least || other->currentGroupID == fighter->currentGroupID) continue;
        if (!other->isBeAttacked || !other->isAlive() || !other->visible() || !other->currentData().truthy()) continue;
        nearest = other;
        least = distance;
    }
    return nearest;
}

rt::Ref<SceneObject> HandleInputBase::enemy()
{
    const int now = SceneManager::instance().currentFrame;
    // The search runs once a frame as long as it finds somebody; with none found, each call
    // searches again. The exchange stands first so that the stamp is renewed in either case.
    if (std::exchange(nearestEnemyTimeStamp_, now) != now || !nearestEnemy_.lock()) nearestEnemy_ = GetNearestEnemy();
    // Null without a fighter, which lets enemyDistance and enemyAngle use target() unchecked once
    // they have an enemy.
    return target() ? nearestEnemy_.lock() : nullptr;
}

double HandleInputBase::enemyDistance()
{
    const auto nearest = enemy();
    return nearest ? MathFun::groundDistance(target()->position(), nearest->position()) : notGiven;
}

double HandleInputBase::enemyAngle()
{
    const auto nearest = enemy();
    if (!nearest) return notGiven;
    const double gap = MathFun::bearing(target()->position(), nearest->position()) - target()->actionAngle();
    // Facing 300 with the enemy at 30 gives -270, hence 90.
    return gap < 0 ? gap + 360 : gap;
}

} // namespace game::world
