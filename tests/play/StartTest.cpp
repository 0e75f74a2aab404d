// From the double click to the login screen.
#include "Play.h"

namespace fs = std::filesystem;

TEST(Start, LeadsToTheLoginScreenWithoutAnError)
{
    const Play game;
    const auto storage = game.path / "player/storage";
    for (const char* run : {"the first", "the second, with what the first has stored"}) {
        EXPECT_EQ(game.play("frames 3\nresize 700 1000\nframes 40", "--timings"), 0) << run << game.output();
        EXPECT_NE(game.output().find("login screen"), std::string::npos) << run << game.output();
        EXPECT_EQ(fs::status(storage).permissions(), fs::perms::owner_all) << run;
        fs::permissions(storage, fs::perms(0755)); // as older programs made it
    }
}
