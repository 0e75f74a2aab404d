// What each particle of a mesh got once, before it was first seen.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/Counted.h"

namespace rt::scene {

class ParticleValues final : public Counted // the same for all meshes of one geometry and animation set
{
public:
    struct Times // seconds
    {
        double start = 0, duration = 0, delay = 0;
    };
    std::vector<Times> times;
    std::vector<std::vector<Vec3>> own; // by node; empty where one value serves all
};

class ParticleAnimationData final : public Counted // of one mesh, on its first sub-mesh
{
public:
    double previousUpdateTime = -std::numeric_limits<double>::infinity(); // so written, followers take their place anew
    Ref<ParticleValues> values;
    const void* geometry = nullptr; // that they were made for
};

} // namespace rt::scene
