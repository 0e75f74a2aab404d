// The program itself with all its content, beside a local server of its own, on the player's folder of this test.
//
//     const Play game;
//     EXPECT_EQ(game.play("until screen Login\nshot login.png"), 0) << game.output();
#pragma once

#include "localserver/ServerProcess.h"
#include "tests/runtime/io/Folders.h"

struct Play : Folders
{
    // The server may hand out something else than what the program came with.
    explicit Play(const std::filesystem::path& served = content())
        : server({.content = served, .state = path / "realm", .isControlled = true})
    {}

    // 0 when every line held and no error was reported; basic/PlayScript.h tells what lines there are.
    int play(std::string_view lines, const std::string& options = {}) const
    {
        put("script", lines);
        const auto quoted = [](const std::filesystem::path& file) { return " '" + file.string() + "' "; };
        const auto command = quoted(built() / "vermilion") + "--content" + quoted(content() / "app") + "--data" +
                             quoted(path / "player") + "--services" + quoted(path / "realm/services.json") +
                             "--script" + quoted(path / "script") + options + " >" + quoted(path / "output") + "2>&1";
        return std::system(command.c_str());
    }
    std::string output() const
    {
        std::ifstream file(path / "output");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    static std::filesystem::path built() { return std::filesystem::canonical("/proc/self/exe").parent_path(); }

    static std::filesystem::path content() { return built().parent_path() / "release/data"; }

    server::ServerProcess server;
};
