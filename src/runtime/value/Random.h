// Chance: one generator for the game, the same numbers on every machine for the same seed; and the system's own source
// for keys and accounts, which is never seeded.
#pragma once

#include "runtime/value/Bytes.h"

namespace rt {

double random(); // in [0, 1). Draw into named variables: the order of two calls in one argument list is not fixed.
int randomIndex(int count);
void seedRandom(std::uint64_t seed);

// Of the row of numbers that a seed stands for.
std::uint64_t nthNumber(std::uint64_t seed, std::uint64_t n);

// While one lives, all chance comes from the row of its seed, and the game's own generator rests. So what is decided
// meanwhile depends on nothing that is drawn elsewhere.
class OwnChance
{
public:
    explicit OwnChance(std::uint64_t seed);
    ~OwnChance();
    OwnChance(const OwnChance&) = delete;

private:
    friend double random();
    const std::uint64_t seed_;
    std::uint64_t drawn_ = 0;
    OwnChance* const outer_;
};

Bytes secureBytes(std::size_t count);
int secureIndex(int count);

} // namespace rt
