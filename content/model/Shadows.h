// The shadows that things throw on the ground of a scene. They are painted there, since scenes have no lamps.
#pragma once

#include "content/art/Brush.h"
#include "content/model/Sculpture.h"

namespace content::model {

// What of a model stops the light. Any thread may use it.
class Caster
{
public:
    Caster() = default;
    Caster(const Sculpture::Result& model, bool isCutOut);

    // The patches for a Meadow, whose y is -z. The sun stands at the left, a little behind.
    std::vector<art::Line> shadow(double x, double z, double scale = 1, double degrees = 0) const;

private:
    std::vector<std::array<Point, 3>> triangles_;
    bool isCutOut_ = false;
};

} // namespace content::model
