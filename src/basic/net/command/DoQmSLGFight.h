// Requests about the fights on a grid.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoQmSLGFight
{
    enum Type
    {
        LIST,
        DEMONSTRATION
    };

    static void getSLGFights(const rt::Key& area); // all of the area
    static void createDebugFight(const rt::Key& area, const std::vector<std::string>& skills);
};

} // namespace game
