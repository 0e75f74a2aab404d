// The shapes that need no file.
#pragma once

#include "runtime/scene/Geometry.h"

namespace rt::scene {

// A flat plane lies in x-z and is seen from above, v growing towards -z; an upright one lies in x-y and is seen from
// -z, v growing towards -y. Its middle is the origin.
class PlaneGeometry final : public Geometry
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    explicit PlaneGeometry(double width = 10, double height = 10, bool upright = false);

    double width() const { return width_; }
    void setWidth(double width) { resize(width, height_); }
    double height() const { return height_; }
    void setHeight(double height) { resize(width_, height); }

private:
    void resize(double width, double height);
    double width_, height_;
    bool upright_;
};

Ref<Geometry> makeBox(double width = 100, double height = 100, double depth = 100);
Ref<Geometry> makeSphere(double radius = 50, int segments = 16, int rings = 12);
Ref<Geometry> makeCylinder(double topRadius, double bottomRadius, double height, int segments = 24); // open at its ends

} // namespace rt::scene
