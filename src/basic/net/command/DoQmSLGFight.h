// Requests about the fights on a grid.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct DoQmSLGFight
{
    static void getSLGFights(const rt::Key& area); // all of the area
};

} // namespace game
