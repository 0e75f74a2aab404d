// How a general's troops have come out of his fights.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

// He has hardly any left, until he takes pills.
inline bool isBeaten(const General& general) { return 10 * general.hp() < general.maxHp(); }

} // namespace game
