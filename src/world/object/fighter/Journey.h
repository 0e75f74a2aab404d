// Moves that a fighter makes by himself: from point to point, or to somebody else.
//
//     horse->journey.SetRoad({.points = {{gate}, {yard}}, .cameraControl = false});
//
// At the end of each he sends "roadMoveStop".
#pragma once

#include "world/object/fighter/Motion.h"

namespace game::world {

class DisplayObject;

struct Road
{
    struct Waypoint
    {
        rt::scene::Vec3 place;
        bool forceAction = false;
        double actionAngle = notGiven;
        int forceFrame = -2;
    };
    std::vector<Waypoint> points;
    std::string action = Actions::ACTION_FASTRUN;
    bool playReady = true;
    bool cameraControl = true, inputControl = true; // else taken away until the last point is reached
    int stayTime = 3;                               // at each point but the last
};

class Journey
{
public:
    using Vec3 = rt::scene::Vec3;
    using Arrived = rt::Handler<void()>; // also called when the next such move begins

    explicit Journey(SceneObject& fighter) : fighter_(fighter) {}
    void Release();

    void SetRoad(Road road);
    void MoveToAI(const Vec3& place, const Move& how = {}, const Arrived& callBack = {}, int stayTime = 3);
    bool MoveToObject(const rt::Ref<DisplayObject>& target, const Vec3& offset = {}, const Arrived& callBack = {});
    bool MoveToObjectDelay(const rt::Ref<DisplayObject>& target, const Vec3& offset = {}, int seconds = 0,
                           bool checkCondition = false); // the last one: five steps later still
    void StopAutoMove();

    bool isUnderWay() const { return road_.has_value(); } // he has not set out for the last point yet
    // A stop, a catcher or a horse has broken off his road. Whoever sent him may have him go on: false until he can.
    bool isRoadBroken() const { return isRoadBroken_; }
    bool ResumeRoad();

    // --- Wherever his motion has brought him
    bool goOn(); // whether the road does
    void tellArrival() { std::exchange(moveToCallBack_, {})(); }

private:
    void endRoad();
    int hasWaited();

    SceneObject& fighter_;
    std::optional<Road> road_; // with the points that he has not set out for
    Road way_;                 // the same, from the point that he is on the way to
    bool isRoadBroken_ = false;
    int moveRoadNowFrame_ = 0, delayMoveID_ = 0, delayConditionCount_ = 0;
    bool moveRoadCheck_ = false, moveRoadRestoreCamera_ = false;
    Arrived moveToCallBack_;
};

} // namespace game::world
