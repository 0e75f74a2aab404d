// How far a camera keeps from what it frames: it stands at that point less the offset, which eases toward a goal.
#pragma once

#include "utils/math/MathEx.h"
#include "world/camera/Camera.h"

namespace game::world {

// As ActionPlay's angles turn: from +x towards -z.
inline rt::scene::Vec3 turned(const rt::scene::Vec3& vector, double degrees)
{
    const auto onGround = MathEx::Rotation(vector.x, vector.z, -degrees);
    return {onGround.x, vector.y, onGround.y};
}

struct OffsetChange
{
    rt::scene::Vec3 goal; // what is no number keeps its present goal
    double speed = 30;    // on each axis; with isFix along the way, so that all arrive together
    bool isFix = false;
    double time = 0; // steps, in place of a speed

    rt::Value record() const { return rt::record({{"x", goal.x}, {"y", goal.y}, {"z", goal.z}}); }
};

struct CameraOffset
{
    using Vec3 = rt::scene::Vec3;

    void init(const rt::Value& record)
    {
        goal = now = {rt::finiteOr(record["offsetX"], 162), rt::finiteOr(record["offsetY"], -340),
                      rt::finiteOr(record["offsetZ"], 629)};
    }

    void change(const OffsetChange& to)
    {
        goal = {rt::finiteOr(to.goal.x, goal.x), rt::finiteOr(to.goal.y, goal.y), rt::finiteOr(to.goal.z, goal.z)};
        const auto way = goal - now;
        const double total = to.time > 0 ? way.length() / to.time : rt::finiteOr(to.speed, 30);
        speed = to.isFix || to.time > 0 ? MathEx::GetComponent(way.x, way.y, way.z, total) : Vec3(total, total, total);
    }

    bool isSettled() const { return now == goal; }

    void step()
    {
        constexpr double dust = 1e-9; // so that equal steps do not end a hair short
        for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
            now.*axis = Camera::GetNextStep(now.*axis, goal.*axis, std::abs(speed.*axis) + dust);
    }

    Vec3 effective() const { return (now + chaUpdate) * cameraBili; }

    Vec3 now, goal, speed;
    Vec3 chaUpdate;        // added to it,
    double cameraBili = 1; // and the factor of both
};

} // namespace game::world
