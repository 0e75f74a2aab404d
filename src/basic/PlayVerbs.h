// The verbs of play scripts that look into the running game.
//
//     until screen worldMap 900          # waits until it is the current one; 600 frames unless it is told
//     print stack                        # the open screens, the lowest first
//     print data qmPve@.citys.cC4_5      # what the client holds of the server's data; @ stands for the player's uid
//     expect personal@.9.food 20000      # waits for it, 600 frames at most
#pragma once

namespace game {

void enterPlayVerbs();

} // namespace game
