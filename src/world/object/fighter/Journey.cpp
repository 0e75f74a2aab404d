// Moves that a fighter makes by himself: from point to point, or to somebody else.
#include "world/object/SceneObject.h"

#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/input/InputBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {
constexpr int stepsOfWaiting = 5;
}

void SceneObject::SetRoad(Road road)
{
    if (const auto& camera = SceneManager::instance().camera; !road.cameraControl && camera && camera->target() == this)
    {
        camera->setTarget(nullptr);
        moveRoadRestoreCamera_ = true;
    }
    if (!road.inputControl && input_) {
        setInputEnabled(false);
        moveRoadRestoreInput_ = true;
    }
    moveRoadNowFrame_ = road.stayTime;
    moveRoadCheck_ = road.points.empty();
    road_.reset();
    isRoadBroken_ = false;
    if (!moveRoadCheck_) road_ = std::move(road);
    processRoad();
}

// At each arrival. Whether a road goes on.
bool SceneObject::processRoad()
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
    MoveTo(point.place, how);
    return true;
}

void SceneObject::endRoad()
{
    const auto& camera = SceneManager::instance().camera;
    if (std::exchange(moveRoadRestoreCamera_, false) && camera) camera->setTarget(rt::Ref(this));
    if (std::exchange(moveRoadRestoreInput_, false)) setInputEnabled(true);
    dispatchEvent(WorldEvent::ROAD_MOVE_STOP, id);
}

void SceneObject::MoveToAI(const Vec3& place, const Move& how, const Arrived& callBack, int stayTime)
{
    const Road road{.points = {{place, how.forceAction, how.actionAngle, how.forceFrame}},
                    .action = how.action,
                    .playReady = how.playReady,
                    .stayTime = stayTime};
    tellArrival();
    moveToCallBack_ = callBack;
    SetRoad(road);
}

bool SceneObject::MoveToObject(const rt::Ref<DisplayObject>& target, const Vec3& offset, const Arrived& callBack)
{
    if (target) MoveToAI(target->position() + offset, {move_.action, move_.playReady}, callBack);
    return bool(target);
}

bool SceneObject::MoveToObjectDelay(const rt::Ref<DisplayObject>& target, const Vec3& offset, int seconds,
                                    bool checkCondition)
{
    if (seconds == 0 && checkCondition && !hasWaited()) return false;
    StopAutoMove();
    if (seconds == 0) return MoveToObject(target, offset);

    delayConditionCount_ = checkCondition ? 0 : stepsOfWaiting;
    const auto setOut = [this, offset, goal = rt::Weak(target)] {
        delayMoveID_ = 0;
        MoveToObject(goal.lock(), offset);
    };
    delayMoveID_ = DelayExec::DelayConditionCall(seconds * DefResObj::instance().frameTime,
                                                 rt::handler(this, &SceneObject::hasWaited), rt::handler(this, setOut));
    return true;
}

int SceneObject::hasWaited() { return ++delayConditionCount_ > stepsOfWaiting; }

void SceneObject::StopAutoMove()
{
    isRoadBroken_ |= road_ || moveRoadCheck_;
    road_.reset();
    DelayExec::DeleteDelayAction(std::exchange(delayMoveID_, 0));
}

bool SceneObject::ResumeRoad()
{
    if (!isRoadBroken_ || !isAlive() || catchMaster.lock() || !isBreakOff() || playerMove() == 0) return false;
    auto rest = way_;
    rest.points.front().forceAction = true;
    SetRoad(std::move(rest));
    return true;
}

} // namespace game::world
