/*
 * Draws the stored half or quarter once as it is and again mirrored for each missing part; without
 * a picture it draws nothing.
 */
#include "component/image/RollingImg.h"

#include "runtime/display/Renderer2D.h"

namespace game {

namespace {
constexpr double overlap = 0.4; // of two halves, which closes the seam
}

void RollingImg::draw(rt::Renderer2D& renderer)
{
    const rt::GpuTexture* root = picture();
    if (!root) return;
    const auto region = texture_->region();
    const rt::Rect part = region.shareOfFrame();
    const double across = width_ / 2, down = isQuarter_ ? height_ / 2 : height_;
    // Divides the scale out: at width 100 and scale 2 a full mirrored half spans 49.8 to 99.8,
    // overlapping by 0.2.
    const double right = isQuarter_ ? width_ : width_ - overlap / std::abs(scaleX_);

    for (int quarter = 0; quarter < (isQuarter_ ? 4 : 2); ++quarter) {
        rt::Rect where{part.x * across, part.y * down, part.width * across, part.height * down};
        if (quarter & 1) where.x = right - where.right();
        if (quarter & 2) where.y = height_ - where.bottom();
        std::array<rt::Point, 4> corners;
        for (int corner = 0; corner < 4; ++corner) {
            // Bit 0 swaps left and right, bit 1 top and bottom, as above.
            const int mirrored = corner ^ quarter;
            corners[std::size_t(corner)] = region.at(mirrored & 1, mirrored >> 1);
        }
        renderer.picture(*root, where, corners, color_);
    }
}

} // namespace game
