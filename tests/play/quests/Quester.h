// A player who comes for the events. He begins on a Tuesday morning.
#pragma once

#include "tests/play/recharge/Patron.h"

#include <thread>

struct Quester : Patron
{
    void begin(int width = 720, int height = 1280)
    {
        arrive(width, height);
        waitUntil(game::GTimer::instance().getCustTimeStamp(game::GTimer::TSTYPE_WEEK_END) + 86400 + 10 * 3600);
    }
    void byButton(const char* group, const char* key)
    {
        act(rt::textOf("home\ntap GBtnList_", group, "\nrest\ntap GBtnList_", key));
    }
    void doDeed(const std::string& key, int times)
    {
        act(rt::textOf(R"(control {"deed": {"uid": "@", "key": ")", key, R"(", "num": )", times, "}}"));
    }

    // For what the server does by itself, in seconds of its own: frames take no time here.
    void untilServed(const std::function<bool()>& isSo)
    {
        until([&] { return isSo() || (std::this_thread::sleep_for(std::chrono::milliseconds(10)), false); });
    }

    static rt::Value record(const char* event) { return own("atvList")[event]; }
    void picture(const std::string& name) // of what no stop of the tour shows
    {
        act("check");
        std::filesystem::create_directories("build/pictures/quests");
        driver.savePicture("build/pictures/quests/" + name + ".png");
    }
};
