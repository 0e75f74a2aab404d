// A rectangle of one colour.
#pragma once

#include "runtime/display/Node2D.h"

namespace rt {

class Quad : public Node2D
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    Quad(double width, double height, std::uint32_t color = 0xFFFFFF);
    void reQuad(double width, double height, std::uint32_t color = 0xFFFFFF); // as newly made
    void resize(double width, double height);                                 // its own size, before any scale

    Rect contentBounds() const override { return {0, 0, width_, height_}; }

protected:
    void draw(Renderer2D& renderer) override;

    double width_ = 0, height_ = 0;
};

} // namespace rt
