// A new player on the world map of the running game, for the tests of pages, mail and chat.
#pragma once

#include "basic/play/Sight.h"
#include "core/Sections.h"
#include "runtime/value/Text.h"
#include "tests/play/LiveGame.h"

struct AtHome : testing::Test, LiveGame
{
    void SetUp() override
    {
        start();
        act("enter");
    }

    void control(std::string_view verb, std::string_view fields) // for this player
    {
        act(rt::textOf("control {\"", verb, R"(": {"uid": "@", )", fields, "}}"));
    }

    static bool reads(std::string_view words)
    {
        return std::ranges::any_of(game::play::look(), [&](const game::play::Seen& one) {
            return one.isReadable() && rt::replaceAll(one.text, " ", "").find(words) != std::string::npos;
        });
    }

    // Once all that was sent has arrived: how many entries of the server's log hold these words.
    int logged(std::string_view words)
    {
        control("push", R"("number": 91, "values": {})");
        driver.step(3);
        int count = 0;
        for (const rt::Value entry : log().items())
            count += rt::replaceAll(rt::json::write(entry), "\"", "").find(words) != std::string::npos;
        return count;
    }
};
