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
    // One of rules/GridFight.h, from a player who has seen that many of the fight.
    static void giveOrder(const rt::Key& area, const rt::Key& fightId, int number, const rt::Value& order);
};

} // namespace game
