// Puts the plan of what is seen into effect, once for each change of the screens: for the map, the masks and the bars.
#pragma once

#include "core/StagePlan.h"

namespace game {

class MainStage
{
public:
    static void init();
    static void dispose();
    static const StagePlan& plan(); // that is in effect
};

} // namespace game
