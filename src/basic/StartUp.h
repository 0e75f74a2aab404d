// Brings the client from its first turn to the "Login" screen: a chain of stages, each of which begins when what it
// needs has answered.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct StartUp
{
    // Once. The chain begins with the program's first "invoke" and an open window, whichever comes last.
    static void begin();
    static bool isDone(); // the login screen was asked for
};

} // namespace game
