// What a picture is drawn on: a Cairo surface, its own dice, and passes that work out a colour for every pixel.
#pragma once

#include "runtime/value/Bytes.h"

#include <cairo.h>

namespace content::art {

struct Color
{
    double red = 0, green = 0, blue = 0, alpha = 1;

    constexpr Color faded(double share) const { return {red, green, blue, alpha * share}; }
};
constexpr Color rgb(std::uint32_t code, double alpha = 1)
{
    return {(code >> 16 & 255) / 255.0, (code >> 8 & 255) / 255.0, (code & 255) / 255.0, alpha};
}
constexpr Color mix(const Color& a, const Color& b, double share)
{
    const double keep = 1 - share;
    return {a.red * keep + b.red * share, a.green * keep + b.green * share, a.blue * keep + b.blue * share,
            a.alpha * keep + b.alpha * share};
}

struct Spot
{
    double x = 0, y = 0;
};

struct Box
{
    double x = 0, y = 0, width = 0, height = 0;

    constexpr double right() const { return x + width; }
    constexpr double bottom() const { return y + height; }
    constexpr Spot middle() const { return {x + width / 2, y + height / 2}; }
    constexpr Box inset(double by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
};

// Chance that is the same on every machine and in every run. Draw only once among the arguments of a call or the
// operands of a sum: compilers work those out in different orders.
class Dice
{
public:
    explicit Dice(std::string_view seed);

    std::uint64_t next();
    double unit() { return double(next() >> 11) * 0x1p-53; } // in [0, 1)
    double between(double low, double high) { return low + (high - low) * unit(); }
    int below(int count) { return int(unit() * count); }

private:
    std::uint64_t state_;
};

class Canvas
{
public:
    // The name seeds the dice, so that a picture looks the same until its name or its drawing changes.
    Canvas(int width, int height, std::string_view name);

    int width() const { return width_; }
    int height() const { return height_; }
    Box box() const { return {0, 0, double(width_), double(height_)}; }
    operator cairo_t*() const { return context_.get(); }
    void use(const Color& color) { cairo_set_source_rgba(*this, color.red, color.green, color.blue, color.alpha); }

    Dice dice;

    // Lays a colour over every pixel of the box: colorAt(x, y) is asked at pixel centres. The clip does not count.
    template <class ColorAt>
    void shade(const Box& box, ColorAt colorAt)
    {
        const int left = std::max(int(std::floor(box.x)), 0), right = std::min(int(std::ceil(box.right())), width_);
        const int top = std::max(int(std::floor(box.y)), 0), bottom = std::min(int(std::ceil(box.bottom())), height_);
        const auto rows = beginPixels();
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x)
                lay(rows + std::size_t(y) * std::size_t(width_) + x, colorAt(x + 0.5, y + 0.5));
        endPixels();
    }

    // How much of a pixel is covered, 0 to 1.
    double coverAt(int x, int y) const;

    // Multiplies what is there, colour and cover alike, by keepAt(x, y).
    template <class KeepAt>
    void thin(const Box& box, KeepAt keepAt)
    {
        const int left = std::max(int(std::floor(box.x)), 0), right = std::min(int(std::ceil(box.right())), width_);
        const int top = std::max(int(std::floor(box.y)), 0), bottom = std::min(int(std::ceil(box.bottom())), height_);
        const auto rows = beginPixels();
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x)
                weaken(rows + std::size_t(y) * std::size_t(width_) + x, keepAt(x + 0.5, y + 0.5));
        endPixels();
    }

    // Puts another canvas on this one; the clip and the transformation count. Spread: its edge goes on around it.
    void put(const Canvas& other, double x = 0, double y = 0, double alpha = 1, bool spread = false);

    // Red, green, blue and alpha, a byte each, alpha not multiplied in; the top row first.
    rt::Bytes pixels() const;

private:
    struct Free
    {
        void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
        void operator()(cairo_t* context) const { cairo_destroy(context); }
    };
    std::uint32_t* beginPixels() const;
    void endPixels() const { cairo_surface_mark_dirty(surface_.get()); }
    static void lay(std::uint32_t* pixel, const Color& color);
    static void weaken(std::uint32_t* pixel, double keep);

    int width_, height_;
    std::unique_ptr<cairo_surface_t, Free> surface_;
    std::unique_ptr<cairo_t, Free> context_;
};

// Everything drawn while it lives is undone in colour, clip and transformation at its end.
class Saved
{
public:
    explicit Saved(cairo_t* context) : context_(context) { cairo_save(context_); }
    ~Saved() { cairo_restore(context_); }
    Saved(const Saved&) = delete;
    Saved& operator=(const Saved&) = delete;

private:
    cairo_t* context_;
};

} // namespace content::art
