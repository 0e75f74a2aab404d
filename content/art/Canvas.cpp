#include "content/art/Canvas.h"

#include "runtime/value/Error.h"

namespace content::art {

namespace {

double channel(std::uint32_t pixel, int shift) { return (pixel >> shift & 255) / 255.0; }

std::uint32_t packed(double alpha, double red, double green, double blue)
{
    const auto byte = [](double part) { return std::uint32_t(std::clamp(part, 0.0, 1.0) * 255 + 0.5); };
    return byte(alpha) << 24 | byte(red) << 16 | byte(green) << 8 | byte(blue);
}

} // namespace

Dice::Dice(std::string_view seed) : state_(0xCBF29CE484222325)
{
    for (const char sign : seed)
        state_ = (state_ ^ std::uint8_t(sign)) * 0x100000001B3;
}

std::uint64_t Dice::next() // splitmix64
{
    auto mixed = state_ += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
    return mixed ^ mixed >> 31;
}

Canvas::Canvas(int width, int height, std::string_view name)
    : dice(name),
      width_(width),
      height_(height),
      surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
      context_(cairo_create(surface_.get()))
{
    if (cairo_status(context_.get()) != CAIRO_STATUS_SUCCESS)
        throw rt::Error("no canvas for the picture " + std::string(name));
}

std::uint32_t* Canvas::beginPixels() const
{
    cairo_surface_flush(surface_.get());
    return reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface_.get())); // 4-byte rows have no gap
}

void Canvas::lay(std::uint32_t* pixel, const Color& color)
{
    if (color.alpha <= 0) return;
    const double alpha = std::min(color.alpha, 1.0), keep = 1 - alpha;
    *pixel = packed(alpha + channel(*pixel, 24) * keep, color.red * alpha + channel(*pixel, 16) * keep,
                    color.green * alpha + channel(*pixel, 8) * keep, color.blue * alpha + channel(*pixel, 0) * keep);
}

void Canvas::weaken(std::uint32_t* pixel, double keep)
{
    if (keep >= 1 || *pixel == 0) return;
    *pixel = packed(channel(*pixel, 24) * keep, channel(*pixel, 16) * keep, channel(*pixel, 8) * keep,
                    channel(*pixel, 0) * keep);
}

double Canvas::coverAt(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    return channel(beginPixels()[std::size_t(y) * std::size_t(width_) + std::size_t(x)], 24);
}

void Canvas::put(const Canvas& other, double x, double y, double alpha, bool spread)
{
    const Saved saved(*this);
    cairo_set_source_surface(*this, other.surface_.get(), x, y);
    if (spread) cairo_pattern_set_extend(cairo_get_source(*this), CAIRO_EXTEND_PAD);
    cairo_paint_with_alpha(*this, alpha);
}

rt::Bytes Canvas::pixels() const
{
    const auto* from = beginPixels();
    rt::Bytes bytes(std::size_t(width_) * std::size_t(height_) * 4);
    for (auto* to = bytes.data(); to != bytes.data() + bytes.size(); to += 4, ++from) {
        const std::uint32_t alpha = *from >> 24;
        if (!alpha) continue;
        for (int i = 0; i < 3; ++i)
            to[i] = std::uint8_t(std::min(((*from >> (16 - 8 * i) & 255) * 255 + alpha / 2) / alpha, 255U));
        to[3] = std::uint8_t(alpha);
    }
    return bytes;
}

} // namespace content::art
