// The change of places that the story teaches for its hard fights.
#pragma once

#include "basic/usrdtsystem/rules/fight/Placing.h"

namespace test {

// The place of "openPositions" whose general had best change with the next one; -1: all stand well.
inline int bestChange(game::rules::FightRules& fight)
{
    using namespace game::rules;
    std::pair best{exchange(fight, 0), -1};
    for (int place = 0; place + 1 < std::ssize(openPositions); ++place) {
        const int pos = openPositions[std::size_t(place)], next = openPositions[std::size_t(place) + 1];
        if (!fight.holds({0, pos}) && !fight.holds({0, next})) continue;
        fight.swapPositions(0, pos, next);
        best = std::max(best, {exchange(fight, 0), place});
        fight.swapPositions(0, pos, next);
    }
    return best.second;
}

} // namespace test
