// A point or direction of the 3D space: x to the right, y up, z into the picture. Callers share vectors and change them
// in place, so they are handed on by reference.
#pragma once

#include "runtime/prelude.h"

#include <glm/glm.hpp>

namespace rt::scene {

struct Vec3
{
    double x = 0, y = 0, z = 0, w = 0;

    Vec3() = default;
    Vec3(double x, double y, double z, double w = 0) : x(x), y(y), z(z), w(w) {}
    explicit Vec3(const glm::dvec3& v) : x(v.x), y(v.y), z(v.z) {}
    glm::dvec3 xyz() const { return {x, y, z}; }
    bool operator==(const Vec3&) const = default;

    void set(double newX, double newY, double newZ) { x = newX, y = newY, z = newZ; }
    bool isFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }

    double length() const { return std::sqrt(dot(*this)); }
    double dot(const Vec3& v) const { return x * v.x + y * v.y + z * v.z; }
    Vec3 cross(const Vec3& v) const { return {y * v.z - z * v.y, z * v.x - x * v.z, x * v.y - y * v.x}; }
    void normalize() // a zero vector stays as it is
    {
        const double size = length();
        if (size > 0) *this *= 1 / size;
    }

    Vec3& operator+=(const Vec3& v) { return x += v.x, y += v.y, z += v.z, *this; }
    Vec3& operator-=(const Vec3& v) { return x -= v.x, y -= v.y, z -= v.z, *this; }
    Vec3& operator*=(double factor) { return x *= factor, y *= factor, z *= factor, *this; }
    friend Vec3 operator+(Vec3 a, const Vec3& b) { return a += b; }
    friend Vec3 operator-(Vec3 a, const Vec3& b) { return a -= b; }
    friend Vec3 operator*(Vec3 v, double factor) { return v *= factor; }
};

} // namespace rt::scene
