// A player without a plan. He taps what can be tapped, rather what he has not tried yet; he drags, types, waits and
// presses the back key; only he never chooses to leave the game. Each of his steps is a line of a script.
#pragma once

#include "runtime/app/Driver.h"

namespace game::play {

// Throws on a reported error, on a failed check of a screen at rest, and in a dead end. Then, and when the program
// crashes, he prints his last steps; otherwise the screens that he has seen.
void wander(rt::Driver& driver, int frames, int seed);

// These happen to him in turn, one every few hundred frames: lines of a script, with ";" between them. They end at the
// first that does not hold, which is no failure, since he may be anywhere.
void addHappening(const std::string& lines);

} // namespace game::play
