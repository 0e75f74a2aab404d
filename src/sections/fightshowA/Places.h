// Places and directions on the battlefield. Angles are degrees from +x towards -z.
#pragma once

#include "runtime/scene/Vec3.h"
#include "utils/math/MathEx.h"

namespace game::field {

using Vec3 = rt::scene::Vec3;

inline Vec3 pointOf(const rt::Value& point) // a record {x, y, z} or a list of three
{
    if (point.isArray()) return {point[0].number(), point[1].number(), point[2].number()};
    return {point["x"].number(), point["y"].number(), point["z"].number()};
}
inline Vec3 pointOr(const rt::Value& point, const Vec3& otherwise)
{
    return point.truthy() ? pointOf(point) : otherwise;
}

inline Vec3 between(const Vec3& from, const Vec3& to, double share) { return from + (to - from) * share; }

inline Vec3 ahead(double angle)
{
    return {std::cos(angle * MathEx::ANGLE_TO_RADIAN), 0, -std::sin(angle * MathEx::ANGLE_TO_RADIAN)};
}
inline double angleTo(const Vec3& from, const Vec3& to)
{
    return std::atan2(from.z - to.z, to.x - from.x) * MathEx::RADIAN_TO_ANGLE;
}

struct Shot // of the camera
{
    Vec3 position, lookAt;

    double distanceTo(const Shot& other) const
    {
        return (position - other.position).length() + (lookAt - other.lookAt).length();
    }
    Shot towards(const Shot& other, double share) const
    {
        return {between(position, other.position, share), between(lookAt, other.lookAt, share)};
    }
};

} // namespace game::field
