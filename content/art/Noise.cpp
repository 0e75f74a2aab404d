/*
 * Makes gradient noise: each corner of a grid cell gets a direction hashed from the seed and its
 * position, and a point blends the slopes of its four corners. The layered forms add finer copies
 * of the same noise. Nothing is stored between calls, so equal coordinates give equal values.
 */
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

namespace {

const auto directions = [] {
    std::array<Spot, 64> all;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const double angle = double(i) * 2 * std::numbers::pi / double(all.size());
        all[i] = {std::cos(angle), std::sin(angle)};
    }
    return all;
}();

int wrapped(int cell, int period)
{
    if (period <= 0) return cell;
    // The remainder of a negative number is negative in C++: cell -1 with period 4 gives -1, then
    // 3.
    const int rest = cell % period;
    return rest < 0 ? rest + period : rest;
}

} // namespace

double Noise::corner(int cellX, int cellY, double x, double y, int period) const
{
    auto mixed =
        seed_ + std::uint32_t(wrapped(cellX, period)) * 0x9E3779B1 + std::uint32_t(wrapped(cellY, period)) * 0x85EBCA77;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6D;
    mixed = (mixed ^ mixed >> 12) * 0x297A2D39;
    // The mask of 63 fits a table of 64; another size needs a power of two and its own mask.
    const auto& direction = directions[(mixed ^ mixed >> 15) & 63];
    return direction.x * x + direction.y * y;
}

double Noise::at(double x, double y, int period) const
{
    // A cast cuts toward zero, so one is taken off below it: -0.3 gives 0 - 1 = -1, and -2.0 stays
    // -2.
    const int cellX = int(x) - (x < int(x)), cellY = int(y) - (y < int(y)); // std::floor would be a call
    const double inX = x - cellX, inY = y - cellY;
    const auto fade = [](double t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const double shareX = fade(inX), shareY = fade(inY);
    const double upper =
        std::lerp(corner(cellX, cellY, inX, inY, period), corner(cellX + 1, cellY, inX - 1, inY, period), shareX);
    const double lower = std::lerp(corner(cellX, cellY + 1, inX, inY - 1, period),
                                   corner(cellX + 1, cellY + 1, inX - 1, inY - 1, period), shareX);
    // Without the factor the peak is about 0.71, at the middle of a cell whose four directions
    // point there.
    return std::lerp(upper, lower, shareY) * 1.5;
}

double Noise::at(double x, double y) const { return at(x, y, period_); }

double Noise::layers(double x, double y, int count) const
{
    double sum = 0, weight = 1, all = 0;
    // The period doubles with the coordinates, so all layers repeat after the same distance. count
    // has to be at least 1, or the sum is divided by 0.
    for (int i = 0, period = period_; i < count; ++i, period *= 2, x *= 2, y *= 2, weight /= 2) {
        sum += weight * at(x, y, period);
        all += weight;
    }
    return sum / all * 1.25;
}

double Noise::ridges(double x, double y, int count) const
{
    double sum = 0, weight = 1, all = 0;
    for (int i = 0, period = period_; i < count; ++i, period *= 2, x *= 2, y *= 2, weight /= 2) {
        // Highest where the noise crosses 0, and 0 from 0.625 on; 0.25 gives 0.6.
        sum += weight * (1 - std::min(std::abs(at(x, y, period)) * 1.6, 1.0));
        all += weight;
    }
    return sum / all;
}

} // namespace content::art
