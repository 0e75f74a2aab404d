/*
 * Builds boxes and balls from records of level data and tests whether two shapes meet. Shapes are
 * scaled when they are built and stay relative to their owner; the tests add the place of each
 * owner. OBB3D handles turned boxes by looking for a line that parts them, while AABB3D only
 * compares the limits along x, y and z.
 */
#include "world/lib/Collision.h"

namespace game::world {

namespace {

const rt::Key xKey{"x"}, yKey{"y"}, zKey{"z"}, radiusKey{"radius"};
constexpr double touching = 1e-7; // turned boxes that touch are apart by a rounding error

// Gives half the length of the box's shadow on the axis. A box of size 2, 4, 6 with the default
// axes reaches 1 along x and 2 along y.
double reachAlong(const Collision::Box& box, const Collision::Vec3& axis)
{
    const auto& [x, y, z] = box.axes;
    return (box.size.x * std::abs(x.dot(axis)) + box.size.y * std::abs(y.dot(axis)) +
            box.size.z * std::abs(z.dot(axis))) /
           2;
}

} // namespace

Collision::Vec3 Collision::pointOf(const rt::Value& record)
{
    return {record[xKey].number(), record[yKey].number(), record[zKey].number()};
}

Collision::Box Collision::BoundZoom3DNew(const rt::Value& area, double scale, const Vec3& bone)
{
    Box box{.center = pointOf(area) * scale + bone,
            .size = Vec3(area["width"].number(), area["height"].number(), area["depth"].number()) * scale};
    // Without axes the record gives the lowest corner, so half the size is added: x 10 and width 4
    // at scale 1 give a centre at 12.
    if (area["axis1"].isNothing())
        box.center += box.size * 0.5;
    else
        box.axes = {pointOf(area["axis1"]), pointOf(area["axis2"]), pointOf(area["axis3"])};
    return box;
}

// Two boxes are apart when their shadows on one of fifteen lines are.
bool Collision::OBB3D(const Box& a, const Box& b, const Vec3& placeA, const Vec3& placeB)
{
    const Vec3 between = placeB + b.center - placeA - a.center;
    const auto parts = [&](const Vec3& axis) {
        return std::abs(between.dot(axis)) > reachAlong(a, axis) + reachAlong(b, axis) + touching;
    };
    // The six face directions come first, as they are cheaper than the nine cross products below.
    if (std::ranges::any_of(a.axes, parts) || std::ranges::any_of(b.axes, parts)) return false;
    for (const auto& one : a.axes)
        for (const auto& other : b.axes)
            if (parts(one.cross(other))) return false;
    return true;
}

bool Collision::AABB3D(const rt::scene::Bounds& a, const rt::scene::Bounds& b, const Vec3& placeA, const Vec3& placeB)
{
    // Each component is a gap on one side, negative where the bounds overlap. With a from 0 to 2
    // and b from 3 to 5 along x, before.x is 1, and one positive gap is enough to part them.
    const Vec3 before = placeB + b.min - placeA - a.max, behind = placeA + a.min - placeB - b.max;
    return std::max({before.x, before.y, before.z, behind.x, behind.y, behind.z}) <= 0;
}

Collision::Sphere Collision::SphereZoom3D(const rt::Value& sphere, double scale)
{
    const auto radius = sphere[radiusKey];
    // An infinite radius makes SphereIntersect true at any finite distance.
    if (!radius.isNumber()) return {{}, std::numeric_limits<double>::infinity()};
    return {pointOf(sphere) * scale, radius.number() * scale};
}

} // namespace game::world
