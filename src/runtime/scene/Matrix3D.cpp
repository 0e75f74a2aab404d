/*
 * Builds, joins, inverts and takes apart changes of place in 3D. The matrices are glm's, stored by
 * columns: the first three say where the x, y and z axes go, the fourth holds the position.
 * compose() and decompose() lean on turnBy() and anglesOf(), which must agree on the order and the
 * signs of the turns; whoever changes one must change the other.
 */
#include "runtime/scene/Matrix3D.h"

#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

namespace {

glm::dmat4 rotation(double degrees, const Vec3& axis, const Vec3& pivot)
{
    // An axis without length has no direction, and normalizing it would divide by zero and fill
    // the matrix with NaN.
    if (axis.length() == 0) return glm::dmat4(1);
    const auto there = glm::translate(glm::dmat4(1), pivot.xyz());
    // Read from the right: the pivot is moved to the origin, the turn is made, and the pivot is
    // moved back, so the pivot itself stays where it is.
    return glm::translate(glm::rotate(there, glm::radians(degrees), axis.xyz()), -pivot.xyz());
}

// Directions of three columns, at right angles also where some have shrunk to nothing.
glm::dmat3 directionsOf(const glm::dmat3& columns, const glm::dvec3& sizes)
{
    glm::dmat3 result(1);
    int missing = 0, gap = 0;
    for (int i = 0; i < 3; ++i) {
        if (sizes[i] != 0)
            result[i] = columns[i] / sizes[i];
        else
            ++missing, gap = i;
    }
    // The cyclic order keeps the result right-handed: if y is missing, it is z cross x. With two
    // or three missing there is too little to go by, and no turn is assumed.
    if (missing == 1) result[gap] = glm::cross(result[(gap + 1) % 3], result[(gap + 2) % 3]);
    return missing > 1 ? glm::dmat3(1) : result;
}

} // namespace

glm::dmat3 turnBy(const Vec3& degrees)
{
    const double x = glm::radians(degrees.x), y = glm::radians(degrees.y), z = glm::radians(degrees.z);
    const double cx = std::cos(x), sx = std::sin(x), cy = std::cos(y), sy = std::sin(y), cz = std::cos(z),
                 sz = std::sin(z);
    // This is the turn about z times that about y times that about x, written column by column.
    // For 90 degrees about y the first column is (0, 0, -1), so +x goes to -z.
    return {cy * cz,
            cy * sz,
            -sy, // where x goes
            sx * sy * cz - cx * sz,
            sx * sy * sz + cx * cz,
            sx * cy, // y
            cx * sy * cz + sx * sz,
            cx * sy * sz - sx * cz,
            cx * cy};
}

Vec3 anglesOf(const glm::dmat3& turn)
{
    // Rounding can push the sine slightly past 1. The cosine below is a length and so never
    // negative, which keeps y between -90 and 90.
    const double sinY = std::clamp(-turn[0][2], -1.0, 1.0);
    const double cosY = std::hypot(turn[0][0], turn[0][1]);
    const double y = std::atan2(sinY, cosY);
    // With the x axis upright, turns about x and z are the same.
    if (cosY < 1e-9) return {glm::degrees(std::atan2(-turn[2][1], turn[1][1])), glm::degrees(y), 0};
    return {glm::degrees(std::atan2(turn[1][2], turn[2][2])), glm::degrees(y),
            glm::degrees(std::atan2(turn[0][1], turn[0][0]))};
}

Matrix3D Matrix3D::compose(const Parts& parts)
{
    const auto turn = turnBy(parts.rotation);
    return Matrix3D({glm::dvec4(turn[0] * parts.scale.x, 0), glm::dvec4(turn[1] * parts.scale.y, 0),
                     glm::dvec4(turn[2] * parts.scale.z, 0), glm::dvec4(parts.position.xyz(), 1)});
}

Matrix3D::Parts Matrix3D::decompose() const
{
    const glm::dmat3 columns(matrix_);
    glm::dvec3 sizes(glm::length(columns[0]), glm::length(columns[1]), glm::length(columns[2]));
    // A turn alone can't mirror, so one size must be negative. A scale of (-1, 1, 1) comes back as
    // (1, 1, -1) with the rotation (180, 0, 180), which makes the same matrix.
    if (glm::determinant(columns) < 0) sizes.z = -sizes.z;
    return {position(), anglesOf(directionsOf(columns, sizes)), Vec3(sizes)};
}

Matrix3D Matrix3D::inverse() const
{
    // A determinant of zero leaves infinities or NaN in the result, so each element is looked at.
    const auto inverted = glm::inverse(matrix_);
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j)
            if (!std::isfinite(inverted[i][j])) return {};
    return Matrix3D(inverted);
}

void Matrix3D::appendTranslation(double x, double y, double z)
{
    append(Matrix3D(glm::translate(glm::dmat4(1), glm::dvec3(x, y, z))));
}

void Matrix3D::appendScale(double x, double y, double z)
{
    append(Matrix3D(glm::scale(glm::dmat4(1), glm::dvec3(x, y, z))));
}

void Matrix3D::appendRotation(double degrees, const Vec3& axis, const Vec3& pivot)
{
    matrix_ = rotation(degrees, axis, pivot) * matrix_;
}

void Matrix3D::prependRotation(double degrees, const Vec3& axis, const Vec3& pivot)
{
    matrix_ = matrix_ * rotation(degrees, axis, pivot);
}

Vec3 Matrix3D::transform(const Vec3& point) const { return Vec3(glm::dvec3(matrix_ * glm::dvec4(point.xyz(), 1))); }

Vec3 Matrix3D::transformDirection(const Vec3& direction) const { return Vec3(glm::dmat3(matrix_) * direction.xyz()); }

// With a Lens's projection w is the distance in front of the camera, so a negative one tells that
// the point lies behind it.
Vec3 Matrix3D::project(const Vec3& point) const
{
    const auto p = matrix_ * glm::dvec4(point.xyz(), 1);
    return {p.x / p.w, p.y / p.w, p.z / p.w, p.w};
}

} // namespace rt::scene
