// For what is made at its first use and then kept while the player is in the game.
#pragma once

#include "runtime/value/Handler.h"

namespace game {

void atNextLogout(const rt::Handler<void()>& work); // once, when all screens are closed

} // namespace game
