// A box along the axes.
#pragma once

#include "runtime/scene/Matrix3D.h"

namespace rt::scene {

struct Bounds
{
    Vec3 min, max;

    Vec3 center() const { return (min + max) * 0.5; }
    bool operator==(const Bounds&) const = default;
    Bounds transformed(const Matrix3D& matrix) const // the box around this one after the change
    {
        const auto& m = matrix.glm();
        const glm::dvec3 half = (max - min).xyz() * 0.5;
        const glm::dvec3 middle(m * glm::dvec4(center().xyz(), 1));
        const glm::dvec3 reach = glm::abs(glm::dvec3(m[0])) * half.x + glm::abs(glm::dvec3(m[1])) * half.y +
                                 glm::abs(glm::dvec3(m[2])) * half.z;
        return {Vec3(middle - reach), Vec3(middle + reach)};
    }
};

// The box around all that was added; none of it gives a box of size 0 at the origin.
class BoundsSum
{
public:
    void add(const Vec3& point) { add({point, point}); }
    void add(const Bounds& box)
    {
        const auto& [a, b] = box;
        if (!any_) sum_ = box;
        any_ = true;
        sum_.min.set(std::min(sum_.min.x, a.x), std::min(sum_.min.y, a.y), std::min(sum_.min.z, a.z));
        sum_.max.set(std::max(sum_.max.x, b.x), std::max(sum_.max.y, b.y), std::max(sum_.max.z, b.z));
    }
    const Bounds& box() const { return sum_; }
    bool isEmpty() const { return !any_; }

private:
    Bounds sum_;
    bool any_ = false;
};

} // namespace rt::scene
