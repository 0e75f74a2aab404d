// The verbs of play scripts that look into the running game.
//
//     until screen worldMap 900          # waits until it is the current one; 600 frames unless it is told
//     print stack                        # the open screens, the lowest first
#pragma once

namespace game {

void enterPlayVerbs();

} // namespace game
