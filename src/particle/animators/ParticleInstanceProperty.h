// Where one mesh stands in its effect, and how its time runs.
#pragma once

#include "runtime/scene/Mesh.h"

namespace game::particle {

using rt::scene::Vec3;

struct ParticleInstanceProperty
{
    Vec3 position = {}, rotation = {}, scale = {1, 1, 1};
    double timeOffset = 0; // seconds
    double playSpeed = 1;

    void apply(rt::scene::Mesh& mesh) const
    {
        mesh.setPosition(position);
        mesh.setRotation(rotation);
        mesh.setScale(scale.x, scale.y, scale.z);
        mesh.animator()->setPlaySpeed(playSpeed);
    }
};

} // namespace game::particle
