// From a player's login into his game: each state that his data report moves the progress bar, one in a frame so that
// every step is seen, and the last one opens the main window. A login that fails leads back to the login screen.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct LoginProgress
{
    static void start(); // listens from now on
    static void clear(); // forgets the states that still wait
};

} // namespace game
