#include "runtime/display/NineSlice.h"

#include "runtime/display/Renderer2D.h"

namespace rt {

namespace {

struct Slice
{
    double start, size; // in the box
    double from, to;    // 0 to 1 in the texture
};

std::array<Slice, 3> slices(double first, double second, double full, double box, double shrink)
{
    const double start = first * shrink, end = box - (full - second) * shrink;
    // A stretched middle begins and ends at the centres of its pixels, else it smears the corners into itself.
    const double inset = end - start > second - first ? std::min(0.5, (second - first) / 2) : 0;
    return {{{0, start, 0, first / full},
             {start, end - start, (first + inset) / full, (second - inset) / full},
             {end, box - end, second / full, 1}}};
}

} // namespace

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

    const auto columns = slices(left, right, fullWidth, width_, shrink);
    const auto rows = slices(top, bottom, fullHeight, height_, shrink);
    const auto region = texture_->region();
    for (const Slice& row : rows)
        for (const Slice& column : columns)
            renderer.picture(*root, {column.start, row.start, column.size, row.size},
                             {region.at(column.from, row.from), region.at(column.to, row.from),
                              region.at(column.from, row.to), region.at(column.to, row.to)},
                             color_);
}

} // namespace rt
