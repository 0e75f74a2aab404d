// Whether the player has a general already, for the cards of pieces, which ask it whenever they are drawn.
#pragma once

#include "runtime/common.h"

namespace game {

class GenPieceCard;

bool isUserHasGen(const rt::Key& genId); // in any area
void markOwned(GenPieceCard& card);      // its back and the sign of the codex

} // namespace game
