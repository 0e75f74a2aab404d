// A picture in memory: 8 bits each of red, green, blue and alpha, the top row first. Alpha is not multiplied in.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Counted.h"

namespace rt {

class Bitmap final : public Counted
{
public:
    Bitmap(int width, int height, std::uint32_t argb = 0);

    struct Unfilled
    {};
    Bitmap(int width, int height, Unfilled); // for who writes every pixel at once: until then they hold anything

    int width() const { return width_; }
    int height() const { return height_; }
    std::span<std::uint8_t> pixels() { return {pixels_.get(), length()}; }
    std::span<const std::uint8_t> pixels() const { return {pixels_.get(), length()}; }
    std::uint32_t pixel(int x, int y) const; // 0xAARRGGBB; 0 outside
    void setPixel(int x, int y, std::uint32_t argb);

    void clear(std::uint32_t argb = 0);
    void free(); // gives the memory back at once; the bitmap is 0 x 0 then

    // Draws another bitmap into this one at scale and offset, over what is there; the clip is in this one's pixels.
    void draw(const Bitmap& source, double scaleX, double scaleY, double x, double y, bool smooth = true,
              std::optional<Rect> clip = {});

private:
    std::size_t length() const { return std::size_t(width_) * std::size_t(height_) * 4; }

    int width_, height_;
    std::unique_ptr<std::uint8_t[]> pixels_;
};

} // namespace rt
