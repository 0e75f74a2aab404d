// What the other side of a battle on a small map does next.
#pragma once

#include "basic/usrdtsystem/rules/Board.h"

namespace server {

struct Order
{
    rt::Key from, to; // the same for one who stays
};

// For one of its riders who has not acted yet. The generals of the battle carry their "pow".
Order opponentsOrder(const game::rules::Board& board, std::string_view player);

} // namespace server
