// The cameras that are put in their place in each step, without a glide.
#pragma once

#include "world/camera/CameraOffset.h"

namespace game::world {

// Stands at "fixDest" of its record and looks at "fixLook". It sends "camerachange" with the way between the two.
class CameraFix : public Camera
{
public:
    using Camera::Camera;
    void Init(const rt::Value& record) override;
    void Update(const Vec3& point, bool moving = false, bool init = false) override;

    Vec3 fixdest, fixlook;

protected:
    void follow(const DisplayObject& target) override;
};

// Frames the target shifted by "offx" and "offy", from the offset of its record. With "noff" it only makes the moves
// that it is given.
class CameraFollow : public CameraFix
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    using CameraFix::CameraFix;
    void Init(const rt::Value& record) override;
    void Update(const Vec3& point, bool moving = false, bool init = false) override;

    void SetOffset(const OffsetChange& change); // sends "camerachange"

    // A move of its place and of the point that it looks at. Without a time a point is only stored.
    struct EyeMove
    {
        std::optional<Vec3> seat{}, see{}, fromseat{}, fromsee{};
        double timeseat = 0, timesee = 0;
        std::string seeObject{};       // in place of that point: the one of this id, as it would be framed
        std::optional<Vec3> offseta{}; // then it goes to that point less this
    };
    void setEye(EyeMove move);

    CameraOffset offset;
    bool noff = true, ismoving = false;
    int offx = 200, offy = 150;

protected:
    virtual void place(const Vec3& point);
    Vec3 framed(const Vec3& point) const { return point + Vec3(offx, offy, 0); }

private:
    struct TimedMove
    {
        Vec3 from, to;
        double frames;
        int step = 1;
    };
    static bool advance(std::optional<TimedMove>& move, Vec3& point);

    std::optional<TimedMove> moveseat_, movesee_;
};

} // namespace game::world
