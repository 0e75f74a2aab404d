// The few small movements by which a painting lives, each a layer of a clip that starts over after stirLoop frames.
#pragma once

#include "content/make/Clips.h"

#include <cmath>
#include <numbers>

namespace content {

constexpr int stirLoop = 240;

inline double wave(double turns) { return std::sin(turns * 2 * std::numbers::pi); }

inline Layer standing(std::string picture, art::Spot at, double scale = 1)
{
    return {"", std::move(picture), {{0, at.x, at.y, scale, scale}}};
}

// The beats are those of one loop, and what is late begins so much of a beat later.
inline Layer pulsing(std::string picture, art::Spot at, double scale, int beats = 2, double late = 0)
{
    return {"", std::move(picture), along(stirLoop, 6, [=](double share) {
                const double beat = wave(share * beats + late), size = scale * (1 + 0.07 * beat);
                return Pose{.x = at.x, .y = at.y, .scaleX = size, .scaleY = size, .alpha = 0.7 + 0.3 * beat};
            })};
}

inline Layer hovering(std::string picture, art::Spot at, double by = 3, double late = 0)
{
    return {"", std::move(picture),
            along(stirLoop, 8, [=](double share) { return Pose{.x = at.x, .y = at.y + by * wave(2 * share + late)}; })};
}

// It appears, goes its way and fades.
inline Layer drifting(std::string picture, art::Spot from, art::Spot to, double scale, double late, int trips = 1)
{
    return {"", std::move(picture), along(stirLoop, 4, [=](double share) {
                const double way = std::fmod(share * trips + late, 1.0);
                return Pose{.x = std::lerp(from.x, to.x, way),
                            .y = std::lerp(from.y, to.y, way),
                            .scaleX = scale,
                            .scaleY = scale,
                            .alpha = std::pow(wave(way / 2), 2)};
            })};
}

inline Layer turning(std::string picture, art::Spot at, double turns, double scale = 1)
{
    return {"",
            std::move(picture),
            {{0, at.x, at.y, scale, scale}, {stirLoop, at.x, at.y, scale, scale, turns * 2 * std::numbers::pi}}};
}

inline Clip stirring(std::string name, int width, int height, std::vector<Layer> layers)
{
    return {.name = std::move(name), .width = width, .height = height, .loop = stirLoop, .layers = std::move(layers)};
}

} // namespace content
