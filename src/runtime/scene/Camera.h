// The eye of a view. It looks along its own z axis, with x to the right and y up.
#pragma once

#include "runtime/scene/Lens.h"
#include "runtime/scene/Node.h"

namespace rt::scene {

struct Plane
{
    double a, b, c, d;
    double distance(const Vec3& point) const { return a * point.x + b * point.y + c * point.z - d; }
};

// Inside means a x + b y + c z - d >= 0 for all six: left, right, bottom, top, near, far.
using Frustum = std::array<Plane, 6>;
Frustum frustumOf(const Matrix3D& viewProjection);
bool meets(const Frustum& planes, const Bounds& box); // whether any of the box may lie inside

class Camera : public Node
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    const Ref<Lens>& lens() const { return lens_; }

    // Turns toward the point and keeps position and scale. A view along "up" has +x on its right all the same.
    void lookAt(const Vec3& point, const Vec3& up = {0, 1, 0});

    // Where a point of the world is seen: x and y from -1 to 1 with y DOWN, z and w the distance along the view axis,
    // negative behind the eye.
    Vec3 project(const Vec3& point) const;
    // The other way round: the distance counts along the view axis, 0 is the eye itself.
    Vec3 unproject(double x, double y, double distance) const;

    Matrix3D viewProjection() const; // from the world to the picture, with y UP

    Frustum frustumPlanes() const { return frustumOf(viewProjection()); }
    bool sees(const Bounds& worldBounds) const;

    Ref<Node> clone() const override;

private:
    Ref<Lens> lens_ = make<Lens>();
};

} // namespace rt::scene
