// What other features do to the cities of a player's own world.
#pragma once

#include "localserver/Player.h"

namespace server {

void takeCity(Player& player, const rt::Key& cityKey); // it is his, its garrison is gone, its neighbours are seen
void conquer(Player& player, int count);               // the first so many of the campaign

} // namespace server
