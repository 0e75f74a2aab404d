#include "world/object/fighter/Journey.h"

#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/input/InputBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {
constexpr int stepsOfWaiting = 5;
}

void Journey::Release()
{
    StopAutoMove();
    moveToCallBack_ = {};
}

void Journey::SetRoad(Road road)
{
    const auto& camera = SceneManager::instance().camera;
    if (!road.cameraControl && camera && camera->target() == &fighter_) {
        camera->setTarget(nullptr);
        moveRoadRestoreCamera_ = true;
    }
    if (!road.inputControl && fighter_.input()) fighter_.hold(SceneObject::ON_ROAD);
    moveRoadNowFrame_ = road.stayTime;
    moveRoadCheck_ = road.points.empty();
    road_.reset();
    isRoadBroken_ = false;
    if (!moveRoadCheck_) road_ = std::move(road);
    goOn();
}

bool Journey::goOn()
{
    if (!road_) {
        if (std::exchange(moveRoadCheck_, false)) endRoad();
        return road_ || moveRoadCheck_; // a listener of the road's end may have given him another
    }
    if (moveRoadNowFrame_++ < road_->stayTime) return true;

    moveRoadNowFrame_ = 0;
    way_ = *road_;
    const auto point = road_->points.front();
    const Move how{road_->action, road_->playReady, point.forceAction, point.actionAngle, point.forceFrame};
    road_->points.erase(road_->points.begin());
    if (road_->points.empty()) {
        road_.reset();
        moveRoadCheck_ = true;
    }
    fighter_.motion.MoveTo(point.place, how);
    return true;
}

void Journey::endRoad()
{
    const auto& camera = SceneManager::instance().camera;
    if (std::exchange(moveRoadRestoreCamera_, false) && camera) camera->setTarget(rt::Ref(&fighter_));
    fighter_.hold(SceneObject::ON_ROAD, false);
    fighter_.dispatchEvent(WorldEvent::ROAD_MOVE_STOP, fighter_.id);
}

void Journey::MoveToAI(const Vec3& place, const Move& how, const Arrived& callBack, int stayTime)
{
    const Road road{.points = {{place, how.forceAction, how.actionAngle, how.forceFrame}},
                    .action = how.action,
                    .playReady = how.playReady,
                    .stayTime = stayTime};
    tellArrival();
    moveToCallBack_ = callBack;
    SetRoad(road);
}

bool Journey::MoveToObject(const rt::Ref<DisplayObject>& target, const Vec3& offset, const Arrived& callBack)
{
    const auto& last = fighter_.motion.lastMove();
    if (target) MoveToAI(target->position() + offset, {last.action, last.playReady}, callBack);
    return bool(target);
}

bool Journey::MoveToObjectDelay(const rt::Ref<DisplayObject>& target, const Vec3& offset, int seconds,
                                bool checkCondition)
{
    if (seconds == 0 && checkCondition && !hasWaited()) return false;
    StopAutoMove();
    if (seconds == 0) return MoveToObject(target, offset);

    delayConditionCount_ = 0;
    const auto isDue = [this, checkCondition] { return !checkCondition || hasWaited(); };
    const auto setOut = [this, offset, goal = rt::Weak(target)] {
        delayMoveID_ = 0;
        MoveToObject(goal.lock(), offset);
    };
    delayMoveID_ = DelayExec::DelayConditionCall(seconds * DefResObj::instance().frameTime,
                                                 rt::handler(&fighter_, isDue), rt::handler(&fighter_, setOut));
    return true;
}

int Journey::hasWaited() { return ++delayConditionCount_ > stepsOfWaiting; }

void Journey::StopAutoMove()
{
    isRoadBroken_ |= road_ || moveRoadCheck_;
    road_.reset();
    if (!moveRoadCheck_) fighter_.hold(SceneObject::ON_ROAD, false); // else the road's end does it
    DelayExec::DeleteDelayAction(std::exchange(delayMoveID_, 0));
}

bool Journey::ResumeRoad()
{
    if (!isRoadBroken_ || !fighter_.isAlive() || fighter_.grip.catchMaster() || !fighter_.isBreakOff() ||
        !fighter_.motion.isAllowed())
        return false;
    auto rest = way_;
    rest.points.front().forceAction = true;
    SetRoad(std::move(rest));
    return true;
}

} // namespace game::world
