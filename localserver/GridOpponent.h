// What whoever's turn it is in a fight on a grid does best: for the server's own side, and for tests that play the
// other.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"

namespace server {

game::rules::GridFight::Order bestOrder(const game::rules::GridFight& fight);

} // namespace server
