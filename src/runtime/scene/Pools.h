// The engine's pools. What comes back is as new: no parent, children, listeners or name, and in its first place.
#pragma once

#include "runtime/scene/Container.h"
#include "runtime/value/Pool.h"

namespace rt::scene {

struct Pools
{
    static Pool<Node>& nodes();
    static Pool<Container>& containers();

    // How many poses were made so far, for the warm-up at the start, which fills pools up to these numbers. Poses are
    // not pooled here, so it finds them full.
    static constexpr int skeletonPoseCount = 1500, jointPoseCount = 110000;
};

} // namespace rt::scene
