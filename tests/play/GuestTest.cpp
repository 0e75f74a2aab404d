// A guest has nothing but his device to lead him back to his realm.
#include "Play.h"

#include "runtime/value/Convert.h"

#include <random>

namespace fs = std::filesystem;

namespace {

constexpr auto tapEnter = "until screen Login\nframes 20\ntap LoginMainUI_quick\n",
               tellWho = "until screen worldMap\nexpect personal@.9.vipIntegral 0\nprint data personal@.9.nickName\n";

std::string answer(int button)
{
    return rt::textOf("until screen MsgBox\nframes 3\ntap ButtonBase::MsgBox_", button, "_buttonBk\nframes 3\n");
}

std::string whoPlays(const Play& game, const std::string& lines)
{
    EXPECT_EQ(game.play(lines + tellWho), 0) << game.output();
    const auto output = game.output();
    const auto line = output.find("personal@");
    return line == output.npos ? "" : output.substr(line, output.find('\n', line) - line);
}

void cutInHalf(const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); }

} // namespace

TEST(Guest, OutlivesDamagedSettingsAndBeginsAnewOnlyWhenHeAgrees)
{
    Play game;
    const auto first = whoPlays(game, tapEnter);
    for (const char* damaged : {"player/kiv.settings", "player/secrets.key"}) {
        cutInHalf(game.path / damaged);
        EXPECT_EQ(whoPlays(game, tapEnter), first) << damaged;
    }

    for (const char* key : {"player/secrets.key", "player/secrets.key.copy"})
        fs::resize_file(game.path / key, 10);
    const auto second = whoPlays(game, tapEnter + answer(0) + tapEnter + answer(1));
    EXPECT_NE(second, first);
    for (const char* kept : {"kiv.settings", "secrets.key", "secrets"})
        EXPECT_TRUE(fs::exists(game.path / "player" / rt::textOf(kept, ".damaged1"))) << kept;

    game.server.stop();
    fs::remove(game.path / "realm/accounts.json"); // the server no longer knows him
    game.server.start();
    EXPECT_NE(whoPlays(game, tapEnter + answer(1)), second);
}

TEST(Guest, OfARealmThatBeginsAnewInheritsNothingWithHisUid)
{
    Play game;
    const auto conquest = R"(until screen worldMap
control {"conquer": {"uid": "@", "num": 1}}
expect qmPve@.citys.cC4_6.masterId AA1f10000001
)";
    const auto first = whoPlays(game, tapEnter + std::string(conquest));
    game.server.stop();
    for (const char* file : {"accounts.json", "server1.json"})
        fs::remove(game.path / "realm" / file);
    game.server.start();
    EXPECT_EQ(
        whoPlays(game, tapEnter + answer(1) + "until screen worldMap\nexpect qmPve@.citys.cC4_6.masterId uG1001\n"),
        first);
}

TEST(Guest, WhoClosesTheWindowOnHisWayInHasNotCrashed)
{
    const Play game;
    const auto stall = R"(control {"fault": {"where": "/s1", "kind": "stall"}})";
    ASSERT_EQ(game.play(rt::textOf("until screen Login\n", stall, "\n", tapEnter,
                                   "until screen none\nframes 20\nclose\nframes 1\n")),
              0)
        << game.output();
    whoPlays(game, tapEnter);
}

TEST(Guest, KeysDoNotPassThroughAQuestion)
{
    const Play game;
    const auto lines = "until screen Login\nframes 20\nkey 16777238\nuntil screen MsgBox\nkey 13\nframes 60\n";
    EXPECT_EQ(game.play(lines + answer(0) + "until screen Login 1\n"), 0) << game.output();
    EXPECT_FALSE(fs::exists(game.path / "realm/accounts.json")) << "Enter has made a guest";
}

TEST(GuestLong, IsNotLostByKillsOrByAnyDamagedFile)
{
    Play game;
    const auto first = whoPlays(game, tapEnter);
    std::mt19937 dice(3);
    for (int i = 0; i < 12; ++i) {
        game.play(rt::textOf(tapEnter, "frames ", 1 + dice() % 60, "\nkill\n"));
        game.server.kill();
        game.server.start();
        const bool isAsked = game.play("until screen MsgBox 60\n") == 0;
        ASSERT_EQ(whoPlays(game, (isAsked ? answer(0) : "") + tapEnter), first) << i;
    }

    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(game.path / "player"))
        if (entry.is_regular_file() && entry.file_size() > 1) files.push_back(entry);
    for (const auto& file : files) {
        const auto good = game.path / "good";
        fs::copy_file(file, good, fs::copy_options::overwrite_existing);
        cutInHalf(file);
        if (file.filename().string().starts_with("secrets")) { // nothing can stand in for these but their copy
            EXPECT_EQ(game.play(tapEnter + answer(0)), 0) << game.output();
            fs::copy_file(good, file, fs::copy_options::overwrite_existing);
        }
        ASSERT_EQ(whoPlays(game, tapEnter), first) << file;
    }
}
