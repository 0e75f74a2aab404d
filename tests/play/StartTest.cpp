// From the double click to the login screen.
#include "Play.h"

TEST(Start, LeadsToTheLoginScreenWithoutAnError)
{
    const Play game;
    for (const char* run : {"the first", "the second, with what the first has stored"}) {
        EXPECT_EQ(game.play("frames 3\nresize 700 1000\nframes 40", "--timings"), 0) << run << game.output();
        EXPECT_NE(game.output().find("login screen"), std::string::npos) << run << game.output();
    }
}
