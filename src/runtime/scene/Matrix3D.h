// A change of place, direction and size in 3D. "Append" means after what is there: scale by 2, then move by 1, takes
// (1, 0, 0) to (3, 0, 0). Turns are in degrees; +90 about y takes +x to -z.
#pragma once

#include "runtime/scene/Vec3.h"

namespace rt::scene {

class Matrix3D
{
public:
    Matrix3D() = default; // identity
    explicit Matrix3D(const glm::dmat4& matrix) : matrix_(matrix) {}

    // What a node is made of. It turns about x first, then y, then z, always its parent's axes.
    struct Parts
    {
        Vec3 position, rotation, scale{1, 1, 1}; // rotation in degrees
    };
    static Matrix3D compose(const Parts& parts);
    Parts decompose() const; // a mirror goes to z

    void identity() { matrix_ = glm::dmat4(1); }
    Matrix3D operator*(const Matrix3D& inner) const { return Matrix3D(matrix_ * inner.matrix_); } // inner first
    Matrix3D inverse() const; // of a singular matrix: identity

    void append(const Matrix3D& next) { matrix_ = next.matrix_ * matrix_; }
    void appendTranslation(double x, double y, double z);
    void appendScale(double x, double y, double z);
    void appendRotation(double degrees, const Vec3& axis, const Vec3& pivot = {});
    void prependRotation(double degrees, const Vec3& axis, const Vec3& pivot = {});

    Vec3 transform(const Vec3& point) const;
    Vec3 transformDirection(const Vec3& direction) const; // without the translation
    Vec3 project(const Vec3& point) const;                // divided by w, which the result keeps

    Vec3 position() const { return Vec3(glm::dvec3(matrix_[3])); }
    double determinant() const { return glm::determinant(glm::dmat3(matrix_)); }
    const glm::dmat4& glm() const { return matrix_; }
    bool operator==(const Matrix3D& other) const { return matrix_ == other.matrix_; }

private:
    glm::dmat4 matrix_{1};
};

// The turn by angles in degrees, and the angles of a turn.
glm::dmat3 turnBy(const Vec3& degrees);
Vec3 anglesOf(const glm::dmat3& turn);

} // namespace rt::scene
