// The stage's news that the system lets the program run slower or faster.
#pragma once

#include "runtime/value/Value.h"

namespace rt {

extern const Key throttle; // an event of the Stage: data {state}, which is "pause", "throttle" or "resume"

} // namespace rt
