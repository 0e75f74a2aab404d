// A rectangle of one colour with rounded corners.
#pragma once

#include "runtime/display/Quad.h"

namespace rt {

// A written size keeps the corners as they are.
class Box : public Quad
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    Box(double width, double height, std::uint32_t color, double radius) : Quad(width, height, color)
    {
        setRadius(radius);
    }
    double radius() const { return radius_; }
    void setRadius(double radius) { write(radius_, std::max(radius, 0.0)); }

protected:
    void draw(Renderer2D& renderer) override;
    void setExtent(Axis axis, double extent) override;

private:
    double radius_ = 0;
};

} // namespace rt
