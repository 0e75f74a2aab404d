// Requests about the fights on a grid.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoQmSLGFight
{
    enum Type
    {
        LIST,
        DEMONSTRATION,
        ORDER,
        TYPES
    };

    static void getSLGFights(const rt::Key& area); // all of the area
    static void createDebugFight(const rt::Key& area, const std::vector<std::string>& skills);
    // The order is one of rules/GridFight.h, and the number says how many of the fight the player has seen before.
    static void giveOrder(const rt::Key& area, const rt::Key& fightId, int number, const rt::Value& order);
};

} // namespace game
