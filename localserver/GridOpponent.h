// The best order for the side whose turn it is in a fight on a grid. The server plays its own side by it, and tests
// play the other.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"

namespace server {

game::rules::GridFight::Order bestOrder(const game::rules::GridFight& fight);

} // namespace server
