// The beginning of a row in an event's list of players: his place, his head and his name on a card.
#pragma once

#include "sections/atvList/AtvPage.h"

namespace game {

// Gives the room below the name. The player's own row is marked.
rt::Rect putPlayerRow(AtvPage& page, const rt::Rect& row, int place, const std::string& uid);

} // namespace game
