// How a general's troops have come out of his fights.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

// He has hardly any left, until he takes pills.
inline bool isBeaten(const General& general) { return 10 * general.hp() < general.maxHp(); }

// He would fight, but not as his power promises.
inline bool isWounded(const General& general) { return 3 * general.hp() < 2 * general.maxHp(); }

} // namespace game
