// A player without a plan in the whole game. When he fails, the output ends with the lines that lead there.
#include "tests/play/Play.h"

namespace {

std::string walk(const char* shape, int frames, int seed) // gives the screens that he has seen
{
    const Play game(Play::After{"enter"});
    EXPECT_EQ(game.play(rt::textOf("enter\nwander ", frames, " ", seed), shape), 0) << shape << "\n" << game.output();
    const auto seen = game.told("seen ");
    return seen.empty() ? "" : seen.front();
}

} // namespace

TEST(Wanderer, TakesAShortWalk)
{
    for (const char* shape : {Play::wide, Play::tall}) {
        const std::string seen = walk(shape, 1500, 1);
        EXPECT_GE(std::ranges::count(seen, ' '), 2) << "he has not left the map: " << seen;
    }
}

TEST(WandererLong, WalksForHours)
{
    for (int seed = 2; seed < 8; ++seed)
        std::cout << walk(seed % 2 ? Play::wide : Play::tall, 20'000, seed) << '\n';
}
