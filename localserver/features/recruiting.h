// Who comes to a player when he calls.
#pragma once

#include "localserver/Player.h"

namespace server {

// Nobody stands on both sides: whom the story has yet to bring answers no call, and no lord who still holds a city.
bool answersCalls(const Player& player, const rt::Key& genId);

} // namespace server
