// What the running client holds at this moment, counted by name. Every button has a timer, so a window that is only
// hidden shows too.
#pragma once

#include "utils/Census.h"

game::census::Counts whatIsThere();

std::string soundscape(); // the music, and whether and how far it is held down
