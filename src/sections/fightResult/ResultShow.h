// Shows how a fight has ended, and calls when the player has seen enough.
#pragma once

#include "core/Sections.h"
#include "sections/fightResult/FightResult.h"

namespace game {

struct ResultShow
{
    static void show(const rt::Value& fight, const rt::Value& result, const rt::Function& closed)
    {
        Sections::show(FightResult::NAME, FightVerdict::FIGHT,
                       FightResult::createParam(fight, result, closed, FightVerdict::FIGHT));
    }
};

} // namespace game
