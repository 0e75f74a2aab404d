// On which kind of device the client runs, and how much of its memory pictures may take.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct Platform
{
    static void detect(); // fills in PLANT_FORM and PLANT_TYPE, before anything else

    struct Budget
    {
        double textureBytes;
        bool bigMaps; // there is room for the map's effects
        bool operator==(const Budget&) const = default;
    };
    static Budget budget();
};

} // namespace game
