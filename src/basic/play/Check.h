// What is wrong with a screen that a machine can see.
#pragma once

#include "runtime/app/Driver.h"

namespace game::play {

// Throws, and names each culprit, when something that the game asked for since the last check was missing, when a text
// shows a key, a hole or what a program makes of a missing value, or when a text or a button stays outside the stage.
void check(rt::Driver& driver);

// The same when a text stays over another one, or is wider than its button. It is for screens as they open: the bubbles
// that a player calls up may lie anywhere.
void proofread(rt::Driver& driver);

} // namespace game::play
