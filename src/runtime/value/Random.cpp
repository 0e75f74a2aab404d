/*
 * Draws the game's chance from one shared generator or, while an OwnChance lives, from the
 * numbered row of its seed. Each call of random() looks at a global pointer to decide which. The
 * secure functions use neither and ask the system each time.
 */
#include "runtime/value/Random.h"

#include "runtime/value/Error.h"

#include <random>
#include <sys/random.h>

namespace rt {

namespace {
std::mt19937_64& generator()
{
    static std::mt19937_64 shared{std::random_device{}()};
    return shared;
}

// The innermost living one; each remembers the one outside it, so they must end in reverse order.
OwnChance* ownChance = nullptr;
} // namespace

double random()
{
    const std::uint64_t bits = ownChance ? nthNumber(ownChance->seed_, ++ownChance->drawn_) : generator()();
    // The upper 53 bits are what a double holds exactly, so rounding never yields 1. Bits of 2^63
    // become 2^52 * 2^-53 = 0.5.
    return double(bits >> 11) * 0x1p-53;
}

int randomIndex(int count) { return int(random() * count); }

void seedRandom(std::uint64_t seed) { generator().seed(seed); }

std::uint64_t nthNumber(std::uint64_t seed, std::uint64_t n)
{
    std::uint64_t bits = seed + 0x9E3779B97F4A7C15 * n;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

OwnChance::OwnChance(std::uint64_t seed) : seed_(seed), outer_(std::exchange(ownChance, this)) {}
OwnChance::~OwnChance() { ownChance = outer_; }

Bytes secureBytes(std::size_t count)
{
    Bytes bytes(count);
    for (std::size_t filled = 0; filled < count;) {
        // The system may give fewer bytes than asked for.
        const auto got = getrandom(bytes.data() + filled, count - filled, 0);
        if (got < 0) throw Error("the system gives no random bytes");
        filled += std::size_t(got);
    }
    return bytes;
}

int secureIndex(int count)
{
    if (count <= 1) return 0;
    // For a count of 10, even is 4294967290, and the six numbers from there up are drawn again.
    const std::uint32_t range = std::uint32_t(count), even = std::numeric_limits<std::uint32_t>::max() / range * range;
    while (true) { // numbers beyond the last full range would favour the first indexes
        std::uint32_t number;
        std::memcpy(&number, secureBytes(sizeof number).data(), sizeof number);
        if (number < even) return int(number % range);
    }
}

} // namespace rt
