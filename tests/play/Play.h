// The program itself with all its content, beside a local server of its own, on the player's folder of this test.
//
//     const Play game;
//     EXPECT_EQ(game.play("enter\nback\nuntil screen GameSetting\ncheck"), 0) << game.output();
//
// basic/play/PlayScript.h and PlayVerbs.h tell what lines there are; `./play --script -` tries them out.
#pragma once

#include "localserver/ServerProcess.h"
#include "tests/runtime/io/Folders.h"

struct Play : Folders
{
    // The server may hand out something else than what the program came with.
    explicit Play(const std::filesystem::path& served = content());

    // With the realm and the player's folder as these lines have left them. They are played once for all tests that
    // name the same lines, so this is the place for a long way that many tests begin with.
    struct After
    {
        std::string lines;
    };
    explicit Play(const After& past);

    // Beside a server that takes the same ports each time that it starts, so that a running client finds it again.
    struct OnFixedPorts
    {};
    explicit Play(OnFixedPorts);

    // Options for the two shapes that every screen has to fit. On the phone every tap is a touch.
    static constexpr auto wide = "--size 1280x720", tall = "--size 720x1280 --as android";

    // 0: all held, no error was reported, and the client could load what it needed.
    int play(std::string_view lines, const std::string& options = {}) const;
    std::string output() const;
    std::vector<std::string> told(std::string_view begin) const; // the lines of the output that begin so

    // The server's web side, "http://127.0.0.1:8080", and what it answers. It may take a minute on a busy disk.
    std::string web() const;
    std::string ask(const std::string& path, std::optional<std::string> sent = {}) const; // posts it, if any
    rt::Value log() const;                                                                // since it has last started

    std::string command(const std::string& script, const std::string& options) const; // that starts the program
    // The game's files with these keys written over those of the channel's configuration: a folder for --content.
    std::filesystem::path appWith(const rt::Value& channel) const;

    static std::string inQuotes(const std::filesystem::path& file); // for the shell, between two blanks
    static std::filesystem::path built() { return std::filesystem::canonical("/proc/self/exe").parent_path(); }
    static std::filesystem::path content() { return built().parent_path() / "release/data"; }

    server::ServerProcess server;

protected:
    // Begins the client's note about a file of levels, roles or scenes that is missing or spoilt. A player sees an
    // empty place there, and the game goes on.
    static constexpr std::string_view unloadable = "加载资源错误";
};
