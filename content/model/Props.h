// What stands about on battlefields, in the size of a man who is 200 high. Fronts look along -z.
#pragma once

#include "content/model/Sculpture.h"

namespace content::model {

enum class Prop
{
    pine,
    snowyPine,
    maple,
    elm,
    peach,
    willow,
    bamboo,
    bush,
    rock,
    snowyRock,
    cliff,
    reeds,
    grass,
    cloud,
    tent,
    palisade,
    lookout,
    brazier,
    warDrum,
    gate,
    boat,
    catapult,
    spikes
};
inline constexpr int propCount = int(Prop::spikes) + 1;

// What grows, stones and clouds are painted cut-outs, which have to be turned toward the camera.
constexpr bool isCutOut(Prop prop) { return prop <= Prop::cloud; }

std::string_view nameOf(Prop prop);
Sculpture::Result modelOf(Prop prop);

// The corners are upper left, upper right, lower left and lower right; the part is that of the texture.
void addQuad(rt::scene::Geometry::Data& data, const std::array<Point, 4>& corners, const art::Box& part);

} // namespace content::model
