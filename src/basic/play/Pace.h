// How time passes in a play script. After each frame the game's clock stands still until the local server has answered
// all that it was asked, so a script goes the same way on a busy machine as on a quiet one, and never sleeps for
// nothing.
#pragma once

#include "runtime/app/Driver.h"
#include "runtime/io/Http.h"

namespace game::play {

constexpr int patience = 600; // frames

void keepPace(); // from now on
bool waitFor(rt::Driver& driver, const std::function<bool()>& condition, int frames = patience);

// Speaks to the tests' door of the local server; none when it does not answer.
std::optional<rt::HttpReply> control(std::string_view verbs);

// From now on the server's chance comes from that seed, and its clock goes with the frames, no longer by itself. So the
// same lines are the same run, however busy the machine is.
void throwDice(int seed);
bool areDiceThrown();

} // namespace game::play
