// A point that follows another one with some lag, and comes to rest on it. Its second height is slower still, so that a
// camera which is placed by it does not jolt at every jump.
#pragma once

#include "runtime/scene/Vec3.h"

namespace game::world {

class TweenPostion
{
public:
    using Vec3 = rt::scene::Vec3;

    void initXYZ(const Vec3& point) { now_ = point, y2_ = point.y; }

    const Vec3& addXYZ(const Vec3& point) // once in each step
    {
        now_ = {follow(now_.x, point.x, onGround), follow(now_.y, point.y, inHeight),
                follow(now_.z, point.z, onGround)};
        y2_ = follow(y2_, point.y, inSecondHeight);
        return now_;
    }

    double xyzReturnY2() const { return y2_; }

private:
    static constexpr double onGround = 0.4, inHeight = 0.25, inSecondHeight = 0.15; // of the gap, in each step

    static double follow(double now, double goal, double share)
    {
        return std::abs(goal - now) < 0.5 ? goal : now + (goal - now) * share;
    }

    Vec3 now_;
    double y2_ = 0;
};

} // namespace game::world
