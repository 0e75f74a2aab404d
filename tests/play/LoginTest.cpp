// In and out of the game, as players do it.
#include "Play.h"

#include "runtime/value/Convert.h"

namespace {

constexpr auto enter = "enter\n", logOut = "home\nback\ntap GameSetting_ExitAccount\nuntil screen Login\n",
               whoPlays = "print data personal@.9.nickName\n", leave = "close\nframes 1\n",
               money = "personal@.9.gameMoney ";

// Writes over whatever the two fields hold, and presses a button.
std::string withAccount(const char* account, const char* password, const char* button, const char* leadsTo = "worldMap")
{
    const auto write = [](const char* text) {
        std::string lines;
        for (int i = 0; i < 30; ++i)
            lines += "key 8\n";
        return rt::textOf(lines, "type ", text, "\nframes 2\n");
    };
    return rt::textOf("tap Login::account\nframes 3\n", write(account), "key 9\nframes 3\n", write(password),
                      "tap Login_", button, "\nuntil screen ", leadsTo, "\n");
}

std::vector<std::string> told(const Play& game) { return game.told("personal@"); }

} // namespace

TEST(Login, ANewPlayerNeedsNoAccountAndComesBackWithOneTap)
{
    const Play game;
    ASSERT_EQ(game.play(rt::textOf(enter, "expect ", money, "20000\n", whoPlays, leave)), 0) << game.output();
    const auto first = told(game);
    ASSERT_EQ(game.play(rt::textOf(enter, whoPlays)), 0) << game.output();
    EXPECT_EQ(told(game), first);
    EXPECT_EQ(first.size(), 1u);
}

TEST(Login, PlayersTakeTurnsOnOneDevice)
{
    const Play game;
    const auto lines = rt::textOf("until screen Login\n", withAccount("lu@example.org", "redhare", "register"),
                                  whoPlays, logOut, withAccount("cao@example.org", "shadow", "register"), whoPlays,
                                  logOut, withAccount("lu@example.org", "redhare", "enter"), whoPlays);
    ASSERT_EQ(game.play(lines), 0) << game.output();
    const auto players = told(game);
    ASSERT_EQ(players.size(), 3u);
    EXPECT_EQ(players[2], players[0]);
    EXPECT_NE(players[1], players[0]);
    EXPECT_EQ(game.output().find("hare"), std::string::npos) << "a password was told";
}

TEST(Login, AGuestDoesNotLoseHisPlayerToAnAccount)
{
    const Play game;
    const auto lines = rt::textOf(enter, whoPlays, logOut, withAccount("lu@example.org", "redhare", "enter", "MsgBox"),
                                  "tap MsgBox_0\nuntil screen Login\n", // cancel
                                  withAccount("lu@example.org", "redhare", "register"), whoPlays);
    ASSERT_EQ(game.play(lines), 0) << game.output();
    const auto players = told(game);
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[0], players[1]);
}

TEST(Login, ALostConnectionEndsNeitherTheLoginScreenNorTheGame)
{
    const Play game;
    const auto lines =
        rt::textOf("until screen Login\n", R"(control {"fault": {"where": "socket", "kind": "drop"}})",
                   "\ntap Login_enter\nframes 200\nuntil screen Login\n", enter, R"(control {"kick": {"uid": "@"}})",
                   "\nuntil screen MsgBox\ntap MsgBox_0\nuntil screen worldMap\nframes 60\n",
                   R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 5}}})",
                   "\nexpect ", money, "20005\nuntil screen worldMap\n");
    EXPECT_EQ(game.play(lines), 0) << game.output();
}

TEST(Login, WhatTheGameKnowsIsSavedWhenItEnds)
{
    const Play game;
    const auto give = R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 7}}})";
    ASSERT_EQ(game.play(rt::textOf(enter, give, "\nexpect ", money, "20007\n")), 0) << game.output();
    // The server says nothing about the player now, so what he sees comes from his own folder.
    const auto silence = R"(control {"fault": {"where": "1000", "kind": "silence", "times": 9}})";
    EXPECT_EQ(game.play(rt::textOf("until screen Login\n", silence, "\n", enter, "expect ", money, "20007\n")), 0)
        << game.output();
}

TEST(Login, AfterACrashOnTheWayInThePlayerMayCleanUpAndComesBack)
{
    const Play game;
    ASSERT_EQ(game.play(rt::textOf(enter, whoPlays, leave)), 0) << game.output();
    const auto first = told(game);
    const auto stall = R"(control {"fault": {"where": "/s1", "kind": "stall"}})";
    EXPECT_NE(
        game.play(rt::textOf("until screen Login\n", stall, "\ntap Login_enter\nuntil screen none\nframes 20\nkill\n")),
        0);

    const auto answer = [](int button) {
        return rt::textOf("until screen MsgBox\ntap MsgBox_", button, "\nframes 3\n");
    };
    EXPECT_EQ(game.play(answer(0)), 0) << "not now" << game.output();
    EXPECT_EQ(game.play(answer(1)), 0) << game.output();
    EXPECT_FALSE(std::filesystem::exists(game.path / "player/storage/userData"));
    ASSERT_EQ(game.play(rt::textOf(enter, whoPlays)), 0) << game.output();
    EXPECT_EQ(told(game), first);
}
