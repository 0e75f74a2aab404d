// Follows from behind at a fixed distance, swings with a target that circles it, and turns aside where walls come
// between them. Beyond what its base reads, its record may have:
//
//     ignorezhangai      it stays at "fixDest" and only looks after the target
//     shake, shakenum    the player's attacks dip or shake it, unless chance gives less than the second one
#pragma once

#include "world/camera/CameraFollow.h"

namespace game::world {

class CameraShake;

class CameraAuto final : public CameraFollow
{
public:
    explicit CameraAuto(const rt::Ref<rt::scene::Camera>& camera3D);
    ~CameraAuto() override;
    void Init(const rt::Value& record) override;
    void Release() override;

    void SetOffset(const OffsetChange& change, int power = 0); // a dip does not break into one of power 1 or less

    enum State
    {
        FREE,
        SIGHT_BLOCKED,
        SIGHT_BLOCKED_NEARING, // and the target comes toward it
        PLACE_BLOCKED,
        PLACE_BLOCKED_NEARING
    };
    State cvamerastate = FREE;
    int ZHUANJIAO = 10; // degrees of one turn aside
    bool ignorezhangai = false, stopshake = false;

private:
    void place(const Vec3& point) override;
    void swing(double degrees);
    void checkdest(const Vec3& at);
    void turnAside(const Vec3& at, double degrees);
    void stayBehind(const Vec3& at);

    void OnGameComplete();
    void attackcamera(const rt::Event& event);
    void dip();

    double basexz_ = 0;
    std::optional<Vec3> lastPlace_;
    Vec3 lastTarget_, next_;
    double bearingChange_ = 0;

    int curpower_ = -1;
    bool isDipping_ = false, isCoolingDown_ = false;
    rt::Ref<CameraShake> curcamerashake_;
};

} // namespace game::world
