// The camera of levels that run along x. It keeps to the hero at the offset of its record, after a lag unless
// "isTweenPoint" is false, or frames him with somebody else in one of its modes. A mode lasts until the next is set.
#pragma once

#include "world/camera/CameraOffset.h"

namespace game::world {

class SceneObject;

class CameraFight final : public Camera
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    enum Mode
    {
        MODE_NORMAL,
        MODE_ONLINE,
        MODE_VERTICAL,
        MODE_FIRSTPERSON,
        MODE_BOSSVER,
        MODE_PVP
    };
    Mode mode() const { return mode_; }

    // === Following (CameraFight.cpp)
    using Camera::Camera;
    void Init(const rt::Value& record) override;
    void Update(const Vec3& point, bool moving = false, bool init = false) override;

    void SetOffset(const OffsetChange& change); // sends "camerachange"
    void refreshnear() const { SetNearLen(10); }

    CameraOffset offset;
    double minOffsetXZ = 1, maxOffsetXZ = 1, minOffsetY = 1, maxOffsetY = 1; // factors between which it may lag
    int LookAtOffset = 50, LookAtOffsetXXX = 0, LookAtOffsetZZZ = 0;         // from the hero to what it looks at
    bool isTweenPoint = true;

    // === With somebody else (CameraFightModes.cpp). Without him the first and the third end their mode.
    struct Framing
    {
        double minOffset = 0; // the least distance of the view from the side
        double offsetY = notGiven, offsetSpeed = 30;
        double angle = 0;            // aside from the line through the two
        double offsetDis = notGiven; // what it looks at: from 0, the other one, to 1, the hero
    };
    void SetOnlineMode(const rt::Ref<DisplayObject>& object, const Framing& how); // along the line through the two
    void SetDynamic(const Framing& how);                                          // the same, with whom he faces
    void SetFightMode(const rt::Ref<DisplayObject>& object, const Framing& how);  // from the side
    void SetDistanceAdd(double distance, double angle = notGiven);
    void SetCameraOffsetYAngle(double degrees) { offsetYAngle_ = degrees; }
    void setAnother(const rt::Ref<DisplayObject>& object) { another_ = object; }
    double angleMoveSpeed = 0.1;

    struct BossFraming
    {
        double minOffset = 1, maxOffset = 1.5; // factors of the offset
        double height = 100;                   // beyond which it does not look up or down to him
        double lookYScale = 0.5, lookXZScale = 0.3;
    };
    void SetBossMode(const rt::Ref<DisplayObject>& boss, const BossFraming& how);
    void SetPvpCameraMode(double length, const rt::Ref<DisplayObject>& rival, double noScaleDis = 700,
                          bool allowHit = true, int extHeight = 0);
    void SetFirstPersonMode(const Vec3& goal, double offsetSpeed = 30);

private:
    void UpdatePosNormal(const Vec3& point);
    double lagging(double wanted, double now, double least, double most) const;
    void send(const Vec3& place, const Vec3& look, bool ignoreLines = true);

    void frame(const rt::Ref<DisplayObject>& object, const Framing& how);
    void UpdatePosOnline(const Vec3& point) { placeOnLine(point, false); }
    void placeOnLine(const Vec3& point, bool force);
    void UpdatePosVertical(const Vec3& point);
    void UpdateFirstPerson(const Vec3& point);
    void UpDateBossVer(const Vec3& point);
    void UpdatePvpCamera(const Vec3& point);
    Vec3 behindNearer(const Vec3& near, const Vec3& middle, double limit) const;
    Vec3 swungAside(const Vec3& far, const Vec3& middle);
    void OnHitSelf(const rt::Event& event);
    void ClearPvpHit();
    void UpdateMasterLook() override;
    rt::Ref<DisplayObject> findEnemyAhead(const SceneObject& hero);

    Mode mode_ = MODE_NORMAL;
    rt::Weak<DisplayObject> another_, masterFrontObj_;
    double anotherMinOffset_ = 0, lineAngle_ = 0, nowOffsetDis_ = 0.8, offsetYAngle_ = notGiven;
    double angleAdd_ = 100, distanceAdd_ = 0.45; // distance for a degree aside, and what it backs off for a unit of it
    std::optional<Vec3> lastSide_;
    BossFraming boss_;
    double pvpCameraLen_ = 0, pvpNoScaleDis_ = 0;
    Vec3 pvpOffset_{400, 0, 400};
    int pvpExtHei_ = 0, pvpHitId_ = 0; // the second one while it swings
};

} // namespace game::world
