/*
 * Pins two numbers drawn from a fixed seed, and checks that secure bytes differ between calls.
 */
#include "runtime/value/Random.h"

using namespace rt;

TEST(Random, SeededNumbersAreTheSameEverywhere)
{
    seedRandom(7);
    const int first = randomIndex(1'000'000), second = randomIndex(1'000'000);
    EXPECT_EQ(first, 754385);
    EXPECT_EQ(second, 949301);
    EXPECT_NE(secureBytes(16), secureBytes(16));
    // As unsigned, a negative index would be huge and fail too.
    for (int i = 0; i < 100; ++i)
        EXPECT_LT(unsigned(secureIndex(3)), 3u);
}
