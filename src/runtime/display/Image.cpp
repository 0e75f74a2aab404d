#include "runtime/display/Image.h"

#include "runtime/display/Renderer2D.h"

namespace rt {

const ClassInfo& Image::classInfo()
{
    static const auto info = describe<Image>("Image", Node2D::classInfo());
    return info;
}

Image::~Image()
{
    if (texture_) texture_->dltImage(this);
}

void Image::setTexture(const Ref<Texture>& texture)
{
    const Ref<Texture> old = texture_;
    texture_ = texture; // it may be the image's own
    if (old) old->dltImage(this);
    isNoted_ = false;
    if (!texture_) return;
    texture_->addImage(this);
    resetTexture();
}

void Image::resetTexture()
{
    if (!texture_ || isSized_) return;
    write(width_, texture_->width());
    write(height_, texture_->height());
    isSized_ = width_ > 0 && height_ > 0;
}

void Image::fitToTexture()
{
    isSized_ = false;
    scaleX_ = scaleY_ = 1;
    resetTexture();
}

void Image::reImage(const Ref<Texture>& texture)
{
    corners_ = wholePicture;
    setTexture(texture);
    fitToTexture();
}

void Image::setCorner(int corner, double u, double v)
{
    Point& place = corners_.at(std::size_t(corner));
    write(place.x, u);
    write(place.y, v);
}

GpuTexture* Image::picture()
{
    if (!texture_) return nullptr;
    GpuTexture* root = texture_->root();
    if (!root && !std::exchange(isNoted_, true)) note("Image", "an image still shows a texture that was disposed");
    return root;
}

void Image::draw(Renderer2D& renderer)
{
    const GpuTexture* root = picture();
    if (!root) return;
    const auto region = texture_->region();
    const Rect part = region.shareOfFrame();
    const Rect where{part.x * width_, part.y * height_, part.width * width_, part.height * height_};
    std::array<Point, 4> corners;
    for (std::size_t i = 0; i < 4; ++i)
        corners[i] = region.at(corners_[i].x, corners_[i].y);
    renderer.picture(*root, where, corners, color_, texture_->repeat());
}

void Image::sclear()
{
    Node2D::sclear();
    setTexture({});
}

} // namespace rt
