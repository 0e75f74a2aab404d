// Smooth chance over a plane: what makes paper, clouds, ink and rock uneven.
#pragma once

#include "content/art/Canvas.h"

namespace content::art {

class Noise
{
public:
    // With a period the pattern repeats after so many cells, for tiles without a seam.
    explicit Noise(Dice& dice, int period = 0) : seed_(std::uint32_t(dice.next())), period_(period) {}

    double at(double x, double y) const;                // one layer, about -1 to 1; a cell is 1 wide
    double layers(double x, double y, int count) const; // each twice as fine and half as strong
    double ridges(double x, double y, int count) const; // sharp crests, 0 to 1

private:
    double corner(int cellX, int cellY, double x, double y, int period) const;
    double at(double x, double y, int period) const;

    std::uint32_t seed_;
    int period_;
};

// 0 below the first edge, 1 above the second, smooth between; the edges may fall.
inline double smooth(double from, double to, double x)
{
    const double t = std::clamp((x - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

} // namespace content::art
