// How a camera sees: how wide, from where to where.
#pragma once

#include "runtime/scene/Matrix3D.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

class Lens final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    double fieldOfView() const { return fieldOfView_; } // degrees over the height of the view
    void setFieldOfView(double degrees) { set(fieldOfView_, degrees); }
    double near() const { return near_; }
    void setNear(double distance) { set(near_, distance); }
    double far() const { return far_; }
    void setFar(double distance) { set(far_, distance); }
    double aspectRatio() const { return aspectRatio_; } // width by height; the view writes it
    void setAspectRatio(double ratio) { set(aspectRatio_, ratio); }

    double focalLength() const; // the distance at which the view is 2 units high

    // x, y, z of the near plane's corners and then the far plane's, in camera space; each plane from its upper left
    // corner clockwise.
    std::array<double, 24> frustumCorners() const;
    glm::dmat4 projection() const;

private:
    static void set(double& field, double value)
    {
        if (std::isfinite(value) && value > 0) field = value;
    }

    double fieldOfView_ = 45, near_ = 20, far_ = 10000, aspectRatio_ = 1;
};

} // namespace rt::scene
