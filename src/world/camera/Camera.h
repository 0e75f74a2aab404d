// Steers the 3D camera during a level: it glides to a destination, to which shakes are added and which lines and the
// ban on retreat may hold back. By itself it runs beside its target along x. Of its record it reads:
//
//     far, near                       of the lens
//     minPlayerZ, maxPlayerZ          the depths of the target between which the camera goes
//     minZ, maxZ, minY, maxY          from the least to the greatest depth and height
//     lookHeight, playerLookScaleY    how high it looks, and the share of the target's height that is added
//     lookAtOffsetX                   added to every point that it looks at
//     isUpAxis                        it may roll and rise
//     script, scriptID                the source of a class, and the resource that it must be equal to. The class has
//                                     Init(camera, record), Update(x, y, z, moving, init), SetParam(value), Release()
//
// It sends "sceneLine" with the id of each of its lines that it touches.
#pragma once

#include "runtime/scene/Camera.h"
#include "world/camera/TweenPostion.h"
#include "world/game/SceneLineSet.h"
#include "world/object/DisplayObject.h"

namespace game::world {

class ICameraEffect;

class Camera : public rt::Object, public rt::EventDispatcher
{
public:
    using Vec3 = rt::scene::Vec3;

    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    explicit Camera(const rt::Ref<rt::scene::Camera>& camera3D);
    ~Camera() override;
    virtual void Init(const rt::Value& record);
    virtual void Release(); // and its effects

    // --- Whom it follows
    rt::Ref<DisplayObject> target() const { return target_.lock(); }
    void setTarget(const rt::Ref<DisplayObject>& target);
    void ResetTargetXYZ(); // forgets its lag
    virtual void Update(const Vec3& point, bool moving = false, bool init = false);
    void SetMasterLook(int type) { lookType_ = type; }

    // --- Where it is bound for, and where it is
    const Vec3& position() const { return destPos_; }
    const Vec3& lookAt() const { return destLookAt_; }
    const Vec3& nowPosition() const { return nowPos_; }
    const Vec3& nowLookAtVec() const { return nowLookAt_; }
    Vec3 pivot() const { return destLookAt_ - Vec3(lookAtOffsetX, 0, 0); } // what to give SetLookAt, for it to stay
    double angle() const;                                                  // its heading on the ground: 270 along +z

    // At once. With force neither lines nor the ban on retreat count.
    void SetPosition(const Vec3& place, bool force = false);
    void SetLookAt(const Vec3& point, bool force = false);
    void MoveTo(double x, double y, double z = 0);
    void snap(bool force = false); // onto its destination

    enum MoveType
    {
        MOVETYPE_DIRECT,
        MOVETYPE_UNIFORM
    };
    int moveType = MOVETYPE_UNIFORM;
    double posMoveSpeed = -1, lookMoveSpeed = -1; // unless above 0: by the target's speed
    double maxCameraSpeed = 25;                   // beside a slow target

    // --- What holds it back
    struct Range
    {
        double minCamera = 0, maxCamera = 0, minPlayer = 0, maxPlayer = 0;
    };
    void SetCameraZMapInfo(const Range& goal, double step); // what is no number stays

    SceneLineSet sceneLineSet;
    bool xNoRetreat = false, zNoRetreat = false;
    double lookAtOffsetX = 0;
    double maxRangeX = notGiven; // of the last line that stops moves along x
    rt::Weak<DisplayObject> xEdgeObject, zEdgeObject;

    // --- Effects
    void AddEffect(const rt::Ref<ICameraEffect>& effect);
    void DelEffect(const rt::Ref<ICameraEffect>& effect);
    bool allowUpdate() const; // no effect has taken it over
    Vec3 shakeVec, shakeLook;

    void SetCameraMoveY(double goal, double step) { destMoveY_ = goal, moveYSpeed_ = step; }
    void SetUpAxisRotation(double degrees, double step) { destUpAxisAngle_ = degrees, upAxisAngleSpeed_ = step; }
    void ScriptCallFunction(const std::string& name, const rt::Value& arguments) const;
    int allowCustomCamera = 1;

    // --- What it sees
    rt::scene::Camera& camera3D() const { return *camera3D_; }
    void SetNearLen(double near) const { camera3D_->lens()->setNear(near); }
    bool isInFrustumVec(double x, double y, double z) const;
    double leftEdgeAt(double z) const; // the x at which its view ends on the left, so deep in the scene

    static double GetNextStep(double now, double goal, double step);

protected:
    virtual void follow(const DisplayObject& target); // once in each step, unless an effect has taken over
    virtual void UpdateMasterLook() {}

    void SetDestPosition(Vec3 place, bool force = false, bool ignoreLines = false);
    void SetDestLookAt(Vec3 point, bool force = false, bool ignoreLines = false);
    void UpdateCameraMoveY();
    void UpdateAxisRotation();

    rt::Value config_;
    TweenPostion tweenPos_, tweenPos_back_; // of the target, and of its own place
    std::optional<Vec3> posTmp_;            // where it was last put, or sent by a camera that keeps track of that
    double moveY_ = 0;
    int lookType_ = 0;

private:
    void startScript();
    void OnEnterFrame();
    void holdBack(const Vec3& from, Vec3& to, bool ignoreLines, double lineOffset);
    Vec3 glide(const Vec3& now, const Vec3& goal, double speed) const;
    void aim() const { camera3D_->lookAt(nowLookAt_, nowUpAxis_); }

    const rt::Ref<rt::scene::Camera> camera3D_;
    rt::Weak<DisplayObject> target_;
    rt::Ref<rt::Object> script_;
    std::vector<rt::Ref<ICameraEffect>> effectArr_;
    Vec3 nowPos_, nowLookAt_, destPos_, destLookAt_, nowUpAxis_{0, 1, 0};
    Range depths_{0, 1000, 0, 1000}, destDepths_;
    double destCameraZSpeed_ = 0;
    bool isUpAxis_ = false;
    double upAxisAngle_ = 0, destUpAxisAngle_ = 0, upAxisAngleSpeed_ = 0, destMoveY_ = 0, moveYSpeed_ = 0;
};

} // namespace game::world
