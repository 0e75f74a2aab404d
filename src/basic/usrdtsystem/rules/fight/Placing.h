// Who should face whom: each where he strikes hardest and suffers least.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRules.h"

namespace game::rules {

// What one plain swing of each of that team would do to whomever he faces, less what his own side would suffer.
double exchange(const FightRules& fight, int team);

void drawUp(FightRules& fight, int team); // in the order that is the best against those who stand before it now

} // namespace game::rules
