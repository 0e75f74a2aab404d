// In and out of the game, as players do it.
#include "Play.h"

#include "runtime/value/Convert.h"

namespace {

constexpr auto enter = "enter\n", logOut = "logout\n", whoPlays = "print data personal@.9.nickName\n",
               leave = "close\nframes 1\n", money = "personal@.9.gameMoney ";

// From the first screen, with or without a remembered account, to the dialog.
constexpr auto openDialog = "tap LoginMainUI_login_accountLogin\n", switchAccount = "tap LoginMainUI_switch\n";

std::string registerAs(const char* account, const char* password)
{
    return rt::textOf("tap LoginAccountUI_email\ntap LoginAccountUI::account\nframes 3\ntype ", account,
                      "\nkey 9\nframes 3\ntype ", password, "\nkey 9\nframes 3\ntype ", password,
                      "\nframes 2\nkey 13\nuntil screen worldMap\nhome\n");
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
    const auto lines = rt::textOf("until screen Login\n", openDialog, registerAs("lu@example.org", "redhare"), whoPlays,
                                  logOut, switchAccount, openDialog, registerAs("cao@example.org", "shadow"), whoPlays,
                                  logOut, switchAccount, openDialog,
                                  "tap LoginAccountUI::accounts\ntap ListBoxItem::pick_lu@example.org\ntap "
                                  "LoginAccountUI_main\nuntil screen worldMap\n",
                                  whoPlays);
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
    const auto lines =
        rt::textOf(enter, whoPlays, logOut, switchAccount, openDialog, "until screen MsgBox\ntap 取消\nframes 10\n",
                   openDialog, "until screen MsgBox\ntap 确定\n", registerAs("lu@example.org", "redhare"), whoPlays);
    ASSERT_EQ(game.play(lines), 0) << game.output();
    const auto players = told(game);
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[0], players[1]);
}

TEST(Login, ALostConnectionEndsNeitherTheLoginScreenNorTheGame)
{
    const Play game;
    const auto lines = rt::textOf(
        "until screen Login\n", R"(control {"fault": {"where": "socket", "kind": "drop"}})",
        "\ntap LoginMainUI_quick\nframes 200\nuntil screen Login\n", enter, R"(control {"kick": {"uid": "@"}})",
        "\nuntil screen MsgBox\ntap MsgBox_0\nuntil text 正在联络\nuntil screen worldMap\nframes 60\n",
        R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 5}}})", "\nexpect ", money,
        "20005\nuntil screen worldMap\n");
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
    EXPECT_NE(game.play(rt::textOf("until screen Login\n", stall,
                                   "\ntap LoginMainUI_quick\nuntil screen none\nframes 20\nkill\n")),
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

TEST(Login, RepairingTheClientClearsWhatItStoredButKeepsThePlayer)
{
    const Play game;
    ASSERT_EQ(game.play(rt::textOf(enter, whoPlays, leave)), 0) << game.output();
    const auto first = told(game);
    const auto stored = game.path / "player/storage/userData";
    ASSERT_TRUE(std::filesystem::exists(stored));

    ASSERT_EQ(game.play("until screen Login\ntap LoginMainUI_repair\ntap 确定\nframes 3\n"), 0) << game.output();
    EXPECT_FALSE(std::filesystem::exists(stored));
    ASSERT_EQ(game.play(rt::textOf(enter, whoPlays)), 0) << game.output();
    EXPECT_EQ(told(game), first);
}
