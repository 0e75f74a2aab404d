#include "runtime/display/Quad.h"

#include "runtime/display/Renderer2D.h"

namespace rt {

const ClassInfo& Quad::classInfo()
{
    static const auto info = describe<Quad>("Quad", Node2D::classInfo());
    return info;
}

Quad::Quad(double width, double height, std::uint32_t color)
{
    resize(width, height);
    color_ = color;
}

void Quad::reQuad(double width, double height, std::uint32_t color)
{
    resetPlaceAndLook();
    resize(width, height);
    color_ = color;
}

void Quad::resize(double width, double height)
{
    write(width_, std::max(width, 0.0));
    write(height_, std::max(height, 0.0));
}

void Quad::draw(Renderer2D& renderer) { renderer.fill(contentBounds(), color_); }

} // namespace rt
