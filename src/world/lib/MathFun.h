// Directions and distances on the ground of a level. Angles are degrees: 0 faces +x and 90 faces -z.
#pragma once

#include "runtime/scene/Vec3.h"
#include "world/lib/SimpleGeometry.h"

namespace game::world {

struct MathFun
{
    using Vec3 = rt::scene::Vec3;

    static rt::Point onGround(const Vec3& place) { return {place.x, place.z}; }
    static double groundDistance2(const Vec3& a, const Vec3& b)
    {
        return (a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z);
    }
    static double groundDistance(const Vec3& a, const Vec3& b) { return std::sqrt(groundDistance2(a, b)); }
    static double distance2(const Vec3& a, const Vec3& b) { return (a - b).dot(a - b); }

    // From 0 to below 360.
    static double angleOf(double dx, double dz) { return std::fmod(glm::degrees(std::atan2(-dz, dx)) + 360, 360); }
    static double bearing(const Vec3& from, const Vec3& to) { return angleOf(to.x - from.x, to.z - from.z); }
    static double angleGap(double a, double b) { return std::abs(std::remainder(a - b, 360)); } // the short way round
    static Vec3 ahead(double angle, double length = 1)
    {
        return {length * std::cos(glm::radians(angle)), 0, -length * std::sin(glm::radians(angle))};
    }

    // Whether the pieces from a to b and from p to q meet; their ends count. Parallel ones never do.
    static bool is_intersect(const rt::Point& a, const rt::Point& b, const rt::Point& p, const rt::Point& q)
    {
        using Plane = SimpleGeometry;
        return Plane::cross(a, b, p, q) != 0 && Plane::cross(a, b, a, p) * Plane::cross(a, b, a, q) <= 0 &&
               Plane::cross(p, q, p, a) * Plane::cross(p, q, p, b) <= 0;
    }
};

} // namespace game::world
