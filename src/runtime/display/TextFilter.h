// Light and shadow around drawn texts. As settings carry them, they are records:
//
//     canvasText.setFilters(rt::array({glow(0xFFFFFF, 1, 5, 5, 5, 3), dropShadow(2, 90, 0, 0.71, 2, 2)}));
//
// A blur of 4 with strength 30 is a hard outline of two pixels.
#pragma once

#include "runtime/media/Bitmap.h"
#include "runtime/value/Value.h"

namespace rt {

// Blurs across and down are in pixels; quality is how often the blur is repeated, which makes it rounder.
Value glow(std::uint32_t color, double alpha, double blurX, double blurY, double strength = 1, int quality = 1);
// The angle is in degrees: 0 falls to the right, 90 straight down.
Value dropShadow(double distance, double angle, std::uint32_t color, double alpha, double blurX, double blurY,
                 double strength = 1, int quality = 1);

struct TextFilter
{
    explicit TextFilter(const Value& settings);

    int reach() const;                 // how far from the letters it may show, in pixels
    void apply(Bitmap& picture) const; // beneath what is there

    std::uint32_t color;
    double alpha, blurX, blurY, strength;
    int quality;
    int dx, dy;
};

} // namespace rt
