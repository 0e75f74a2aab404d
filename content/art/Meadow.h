// The ground of scenes, which is seen at a slant: grass, trodden earth, paving and water, with the shadows of what
// stands on it. Lengths are those of the scene; y runs toward the viewer.
#pragma once

#include "content/art/Brush.h"

namespace content::art {

struct Meadow
{
    using Measure = std::function<double(Spot)>; // how far inside of something a spot lies; below 0 outside
    struct Glow
    {
        Spot middle;
        double radius;
        Color color;
    };

    std::string name;
    Color earth, growth, mist;
    Measure bare, paved = {}, water = {};
    Measure lost;       // in the mist, from 0 to 1
    double upright = 2; // what stands is drawn so much longer, since the slant shortens it
    bool blooms = true;
    std::vector<Line> ruts = {};
    std::vector<std::vector<Line>> shadows = {}; // each of convex patches
    std::vector<Glow> glows = {};

    static constexpr double period = 6000; // after which its washes repeat along x

    void paint(Canvas& canvas, const Box& part) const; // parts that are painted apart fit together
};

} // namespace content::art
