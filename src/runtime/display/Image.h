// A node that shows a texture.
#pragma once

#include "runtime/display/Node2D.h"
#include "runtime/display/Texture.h"

namespace rt {

// It begins with the texture's natural size, and keeps the size in which it is displayed when the texture changes.
// Place and region of the texture are read at each drawing, so a handle may change what it stands for at any time.
class Image : public Node2D
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    explicit Image(const Ref<Texture>& texture = {}) { setTexture(texture); }
    ~Image() override;

    // The same texture again counts as a new one: handles are pooled, and the old object may stand for another picture.
    void setTexture(const Ref<Texture>& texture);
    const Ref<Texture>& texture() const { return texture_; }
    void resetTexture(); // for handles that moved to another texture: an image that had no size yet takes its size
    void fitToTexture(); // the natural size at scale 1
    void reImage(const Ref<Texture>& texture); // shows it in its natural size; place and look stay

    // The corners' places in the texture, 0 to 1 over the picture and beyond for tiling: 0 is top left, 1 top right,
    // 2 bottom left, 3 bottom right.
    void setCorner(int corner, double u, double v);

    Rect contentBounds() const override { return {0, 0, width_, height_}; }
    void sclear() override;

protected:
    void draw(Renderer2D& renderer) override;
    GpuTexture* picture(); // none when there is nothing to draw

    Ref<Texture> texture_;
    double width_ = 0, height_ = 0;
    bool isSized_ = false; // a size of 0 may be meant

private:
    static constexpr std::array<Point, 4> wholePicture{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    std::array<Point, 4> corners_ = wholePicture;
    bool isNoted_ = false;
};

} // namespace rt
