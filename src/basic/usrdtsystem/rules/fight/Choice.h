// How the computer chooses: for the lords of the campaign, for auto fight, and for the suggestion that a player asks
// for.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightView.h"

namespace game::rules {

// One input for each general of the side, in the order in which they are to act.
std::vector<Input> chooseInputs(const FightView& fight, int team);
std::vector<Input> plainInputs(const FightView& fight, int team); // without any skill

} // namespace game::rules
