#include "runtime/media/Bitmap.h"

namespace rt {

namespace {

using Pixel = std::array<double, 4>; // red, green, blue with alpha multiplied in, alpha; 0 to 255

Pixel read(const Bitmap& bitmap, int x, int y)
{
    x = std::clamp(x, 0, bitmap.width() - 1);
    y = std::clamp(y, 0, bitmap.height() - 1);
    const auto* from = &bitmap.pixels()[std::size_t(y * bitmap.width() + x) * 4];
    const double alpha = from[3] / 255.0;
    return {from[0] * alpha, from[1] * alpha, from[2] * alpha, double(from[3])};
}

Pixel mix(const Pixel& a, const Pixel& b, double share)
{
    Pixel mixed;
    for (std::size_t i = 0; i < 4; ++i)
        mixed[i] = a[i] + (b[i] - a[i]) * share;
    return mixed;
}

Pixel readBetween(const Bitmap& bitmap, double x, double y)
{
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const Pixel upper = mix(read(bitmap, left, top), read(bitmap, left + 1, top), x - left);
    const Pixel lower = mix(read(bitmap, left, top + 1), read(bitmap, left + 1, top + 1), x - left);
    return mix(upper, lower, y - top);
}

void blend(std::uint8_t* under, const Pixel& over)
{
    const double keep = 1 - over[3] / 255, alpha = over[3] + under[3] * keep;
    if (alpha <= 0) return;
    for (std::size_t i = 0; i < 3; ++i) {
        const double color = over[i] + under[i] * (under[3] / 255.0) * keep;
        under[i] = std::uint8_t(std::clamp(std::lround(color * 255 / alpha), 0L, 255L));
    }
    under[3] = std::uint8_t(std::min(std::lround(alpha), 255L));
}

} // namespace

Bitmap::Bitmap(int width, int height, std::uint32_t argb) : Bitmap(width, height, Unfilled{}) { clear(argb); }

Bitmap::Bitmap(int width, int height, Unfilled)
    : width_(std::max(width, 0)),
      height_(std::max(height, 0)),
      pixels_(std::make_unique_for_overwrite<std::uint8_t[]>(length()))
{}

std::uint32_t Bitmap::pixel(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    const auto* from = &pixels_[std::size_t(y * width_ + x) * 4];
    return std::uint32_t(from[3]) << 24 | std::uint32_t(from[0]) << 16 | std::uint32_t(from[1]) << 8 | from[2];
}

void Bitmap::setPixel(int x, int y, std::uint32_t argb)
{
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return;
    auto* to = &pixels_[std::size_t(y * width_ + x) * 4];
    to[0] = std::uint8_t(argb >> 16);
    to[1] = std::uint8_t(argb >> 8);
    to[2] = std::uint8_t(argb);
    to[3] = std::uint8_t(argb >> 24);
}

void Bitmap::clear(std::uint32_t argb)
{
    if (!argb) {
        std::ranges::fill(pixels(), std::uint8_t(0));
        return;
    }
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x)
            setPixel(x, y, argb);
}

void Bitmap::free()
{
    pixels_.reset();
    width_ = height_ = 0;
}

void Bitmap::draw(const Bitmap& source, double scaleX, double scaleY, double x, double y, bool smooth,
                  std::optional<Rect> clip)
{
    if (!source.width() || !source.height() || !(scaleX > 0) || !(scaleY > 0)) return;
    const Rect all{0, 0, double(width_), double(height_)};
    const Rect room = clip.value_or(all);
    const auto from = [](double edge, double limit) { return int(std::ceil(std::max({edge, limit, 0.0}) - 0.5)); };
    const int left = from(x, room.x), top = from(y, room.y);
    const int right = int(std::ceil(std::min({x + source.width() * scaleX, room.right(), all.right()}) - 0.5));
    const int bottom = int(std::ceil(std::min({y + source.height() * scaleY, room.bottom(), all.bottom()}) - 0.5));

    for (int row = top; row < bottom; ++row) {
        for (int column = left; column < right; ++column) {
            const double sourceX = (column + 0.5 - x) / scaleX, sourceY = (row + 0.5 - y) / scaleY;
            const Pixel pixel =
                smooth ? readBetween(source, sourceX - 0.5, sourceY - 0.5) : read(source, int(sourceX), int(sourceY));
            blend(&pixels_[std::size_t(row * width_ + column) * 4], pixel);
        }
    }
}

} // namespace rt
