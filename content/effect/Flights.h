// The way of each particle of a layer, worked out here so that an effect looks the same at every load.
#pragma once

#include "content/effect/Effect.h"

namespace content::effect {

using rt::scene::Vec3;

struct Flight
{
    double start = 0, life = 0;
    Vec3 position = {}, velocity = {}, acceleration = {};
    Vec3 orbit = {}; // radius, seconds a round, degrees at its birth
    Vec3 sway = {};  // its farthest; w: seconds a swing
    double size = 0;
    double angle = 0, turns = 0; // of the sprite, clockwise
    bool isMirrored = false;
};

std::vector<Flight> flightsOf(const Layer& layer, const Playing& playing, art::Dice& dice);

} // namespace content::effect
