// The verbs of play scripts that know the game. Where the wizard bars the way to the map, he gets the default king.
//
//     enter                              # from the start into the game, as the device's guest, until the map is ready;
//                                        # a new player does not hear the first story
//     home                               # presses the back key until he is there again
//     profile                            # goes home, and taps his head
//     logout                             # and there the button that leads to the login screen
//     until screen worldMap 900          # waits until it is the current one, or a bar; 600 frames unless it is told
//     until closed Shop                  # waits until it lies above the map no more
//     until text 购买成功                 # waits until he can read it, alone or within a longer one
//     until online                       # waits until the server knows him again, and has it tried again if asked
//     open Shop {"type": 3}              # by name, for screens to which no player finds a way
//     guide clickZhangjie                # starts a touch guide by its id, or by a list of steps
//     follow                             # taps where the guide points, as soon as it does
//     city cC4_6                         # looks at that city of the map, and taps it
//     hear 开仓赈民                       # a story to its end, with these answers where they are offered
//     event forge                        # moves the clock to the next opening of that row of the calendar
//     pick forge                         # opens the list of activities, and taps that row
//     join                               # shows a fight of his that is going on, as the verb "fight" of control opens
//     fighter 1                          # taps the first general of that side of the fight
//     level village                      # sends his first general into that level, and waits until it has begun
//     rest                               # until nothing moves any more
//     check                              # fails on what is missing, unfilled or outside the stage: Check.h
//     proofread                          # and on texts that overlap
//     watch tap 确定                      # looks at each frame until all rests, and tells of flashes: Watch.h
//     wander 3000 7                      # so many frames of a player without a plan, from a seed: Wanderer.h
//     meanwhile home ; city cC4_5        # one of the things that happen to him on his walks
//     print touches                      # what he could tap now, each as the line that does it
//     print texts                        # what he can read
//     print stack                        # the open screens, the lowest first
//     print screens                      # all that are registered
//     print data qmPve@.citys.cC4_5      # what the client holds of the server's data; @ stands for the player's uid
//     expect personal@.9.food 20000      # waits for it, 600 frames at most
//     control {"clock": "+1d"}           # for the local server: localserver/Control.h
//     dice 7                             # makes all that follows the same in each run: Pace.h
#pragma once

namespace game {

void enterPlayVerbs();

} // namespace game
