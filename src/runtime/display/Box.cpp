#include "runtime/display/Box.h"

#include "runtime/display/GlyphPages.h"
#include "runtime/display/Renderer2D.h"

namespace rt {

namespace {

// The upper left quarter of a disc, smooth at its edge. It lies among the glyphs, where it costs no texture of its own.
const GlyphPages::Place& corner(int radius)
{
    static std::unordered_map<int, GlyphPages::Place> corners;
    const auto [entry, isNew] = corners.try_emplace(radius);
    if (!isNew) return entry->second;
    Bytes coverage(std::size_t(radius * radius));
    for (int y = 0; y < radius; ++y)
        for (int x = 0; x < radius; ++x) {
            const double distance = std::hypot(radius - x - 0.5, radius - y - 0.5);
            coverage[std::size_t(y * radius + x)] =
                std::uint8_t(std::lround(std::clamp(radius - distance + 0.5, 0.0, 1.0) * 255));
        }
    return entry->second = GlyphPages::instance().add(radius, radius, coverage);
}

} // namespace

const ClassInfo& Box::classInfo()
{
    static const auto info = describe<Box>("Box", Quad::classInfo()).property("radius", &Box::radius, &Box::setRadius);
    return info;
}

void Box::setExtent(Axis axis, double extent) { (axis == Axis::x ? width_ : height_) = boxSize(axis, extent); }

void Box::draw(Renderer2D& renderer)
{
    const int radius = int(std::min({radius_, width_ / 2, height_ / 2, 512.0}));
    if (radius < 1) return Quad::draw(renderer);

    const double right = width_ - radius, bottom = height_ - radius;
    renderer.fill({double(radius), 0, right - radius, height_}, color_);
    renderer.fill({0, double(radius), double(radius), bottom - radius}, color_);
    renderer.fill({right, double(radius), double(radius), bottom - radius}, color_);

    const auto& [page, source] = corner(radius);
    const auto draw = [&, &page = page, &source = source](double x, double y, bool mirrorX, bool mirrorY) {
        const double left = mirrorX ? source.right() : source.x, top = mirrorY ? source.bottom() : source.y;
        const Rect part{left, top, mirrorX ? -source.width : source.width, mirrorY ? -source.height : source.height};
        renderer.picture(*page, {x, y, double(radius), double(radius)}, cornersOf(part), color_);
    };
    draw(0, 0, false, false);
    draw(right, 0, true, false);
    draw(0, bottom, false, true);
    draw(right, bottom, true, true);
}

} // namespace rt
