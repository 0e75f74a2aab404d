// The boxes and balls with which fighters strike and are struck. What touches counts as meeting.
#pragma once

#include "runtime/scene/Bounds.h"
#include "runtime/value/Value.h"

namespace game::world {

struct Collision
{
    using Vec3 = rt::scene::Vec3;

    struct Box
    {
        Vec3 center, size;
        std::array<Vec3, 3> axes{Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)};
    };
    // Of {x, y, z, width, height, depth}: the lowest corner, or the middle of a box with axis1, axis2 and axis3.
    static Box BoundZoom3DNew(const rt::Value& area, double scale, const Vec3& bone = {});
    static bool OBB3D(const Box& a, const Box& b, const Vec3& placeA, const Vec3& placeB);
    static bool AABB3D(const rt::scene::Bounds& a, const rt::scene::Bounds& b, const Vec3& placeA, const Vec3& placeB);

    struct Sphere
    {
        Vec3 center;
        double radius;
    };
    static Sphere SphereZoom3D(const rt::Value& sphere, double scale); // of {x, y, z, radius}; else one without bounds
    static bool SphereIntersect(const Sphere& a, const Sphere& b, const Vec3& placeA, const Vec3& placeB)
    {
        return (placeA + a.center - placeB - b.center).length() <= a.radius + b.radius;
    }

    static Vec3 pointOf(const rt::Value& record); // {x, y, z}; what is missing is 0
    static rt::Value recordOf(const Vec3& point)
    {
        return rt::record({{"x", point.x}, {"y", point.y}, {"z", point.z}});
    }
};

} // namespace game::world
