// Chance: one generator for the game, the same numbers on every machine for the same seed; and the system's own source
// for keys and accounts, which is never seeded.
#pragma once

#include "runtime/value/Bytes.h"

namespace rt {

double random(); // in [0, 1). Draw into named variables: the order of two calls in one argument list is not fixed.
int randomIndex(int count);
void seedRandom(std::uint64_t seed);

Bytes secureBytes(std::size_t count);
int secureIndex(int count);

} // namespace rt
