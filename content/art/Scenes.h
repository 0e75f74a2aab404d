// What the large paintings of several features share.
#pragma once

#include "content/art/Brush.h"

namespace content::art {

void sky(Canvas& canvas, Spot sun, double reach); // paper with light around a sun and a little dusk above
double valley(double x, double open);             // the height of mountains that leave the middle open, 0 to 1

// Rocks in front stand on a sheet of their own, so that trees and banners find the ground under them.
double groundAt(const Canvas& rocks, double x);

void fillOutlined(Canvas& canvas, const Color& color, double line);        // fills the path and draws around it
void traveller(Canvas& canvas, Spot foot, double size, const Color& coat); // in a long coat and a hat against the sun

// Fields in rows that widen toward the viewer, with something else on each.
struct Plots
{
    Spot vanishing;
    std::vector<double> rows = {};                 // their edges
    std::vector<std::vector<double>> columns = {}; // blocks of them: how far from the middle, at the canvas's foot
};
void plots(Canvas& canvas, const Plots& land);

void peachBough(Canvas& canvas, const Line& bough, double girth); // in blossom

// The seal of the game, everywhere the same print. Splash and login screen have it in one place, in shares of their
// height, so that one passes into the other.
void emblem(Canvas& canvas, Spot middle, double size);
constexpr double emblemY = 0.21, emblemSize = 0.304;

} // namespace content::art
