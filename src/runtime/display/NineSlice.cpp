#include "runtime/display/NineSlice.h"

#include "runtime/display/Renderer2D.h"

namespace rt {

const ClassInfo& NineSlice::classInfo()
{
    static const auto info = describe<NineSlice>("NineSlice", Image::classInfo());
    return info;
}

void NineSlice::setExtent(Axis axis, double extent)
{
    (axis == Axis::x ? width_ : height_) = boxSize(axis, extent);
    isSized_ = true;
}

void NineSlice::draw(Renderer2D& renderer)
{
    const GpuTexture* root = picture();
    const double fullWidth = texture_ ? texture_->width() : 0, fullHeight = texture_ ? texture_->height() : 0;
    if (!root || !(fullWidth > 0) || !(fullHeight > 0)) return;

    const double left = std::clamp(grid_.x, 0.0, fullWidth), right = std::clamp(grid_.right(), left, fullWidth);
    const double top = std::clamp(grid_.y, 0.0, fullHeight), bottom = std::clamp(grid_.bottom(), top, fullHeight);
    const double cornersWide = left + fullWidth - right, cornersHigh = top + fullHeight - bottom;
    // Corners shrink together, and only in a box that is smaller than they are.
    const double shrink = std::min({1.0, width_ / cornersWide, height_ / cornersHigh});

    const std::array<double, 4> x{0, left * shrink, width_ - (fullWidth - right) * shrink, width_};
    const std::array<double, 4> y{0, top * shrink, height_ - (fullHeight - bottom) * shrink, height_};
    const std::array<double, 4> u{0, left / fullWidth, right / fullWidth, 1};
    const std::array<double, 4> v{0, top / fullHeight, bottom / fullHeight, 1};
    const auto region = texture_->region();
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column) {
            const Rect where{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            renderer.picture(*root, where,
                             {region.at(u[column], v[row]), region.at(u[column + 1], v[row]),
                              region.at(u[column], v[row + 1]), region.at(u[column + 1], v[row + 1])},
                             color_);
        }
}

} // namespace rt
