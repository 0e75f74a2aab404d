// The lucky draw, for the games in which its prizes are won.
#pragma once

#include "localserver/Player.h"

namespace server {

void tryLuck(Player& player); // with each move and each draw; nothing while no lucky draw runs

} // namespace server
