// An image whose middle stretches while its corners keep their size: frames, buttons, bars.
#pragma once

#include "runtime/display/Image.h"

namespace rt {

class NineSlice : public Image
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    // The grid is the stretching middle, in pixels of the texture.
    explicit NineSlice(const Ref<Texture>& texture = {}, const Rect& grid = {}) : Image(texture), grid_(grid) {}

protected:
    void draw(Renderer2D& renderer) override;
    void setExtent(Axis axis, double extent) override; // slices anew

private:
    const Rect grid_;
};

} // namespace rt
