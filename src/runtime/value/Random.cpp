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
} // namespace

double random() { return double(generator()() >> 11) * 0x1p-53; }

int randomIndex(int count) { return int(random() * count); }

void seedRandom(std::uint64_t seed) { generator().seed(seed); }

Bytes secureBytes(std::size_t count)
{
    Bytes bytes(count);
    for (std::size_t filled = 0; filled < count;) {
        const auto got = getrandom(bytes.data() + filled, count - filled, 0);
        if (got < 0) throw Error("the system gives no random bytes");
        filled += std::size_t(got);
    }
    return bytes;
}

int secureIndex(int count)
{
    if (count <= 1) return 0;
    const std::uint32_t range = std::uint32_t(count), even = std::numeric_limits<std::uint32_t>::max() / range * range;
    while (true) { // numbers beyond the last full range would favour the first indexes
        std::uint32_t number;
        std::memcpy(&number, secureBytes(sizeof number).data(), sizeof number);
        if (number < even) return int(number % range);
    }
}

} // namespace rt
