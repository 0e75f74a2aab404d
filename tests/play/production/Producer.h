// A player in the running game, with the server's log at hand. In texts that tests hand over, @ stands for his uid.
#pragma once

#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "tests/play/roster/Mustered.h"

struct Producer : Mustered
{
    void arrive(int width = 720, int height = 1280)
    {
        start(width, height);
        act("enter");
    }

    void shootAs(const std::string& name) const // what is gone again when the tour takes its picture
    {
        std::filesystem::create_directories("build/pictures/production");
        driver.savePicture("build/pictures/production/" + name + ".png");
    }

    static rt::Value own(const char* key) { return game::mainBlock()[key]; }
    static int held(const std::string& id)
    {
        using game::GRwdCost;
        return GRwdCost::getStockNum(id.starts_with("prop") ? GRwdCost::TYPE_PROP : GRwdCost::TYPE_WEALTH, id);
    }
    void give(const std::string& id, int num)
    {
        const int before = held(id);
        act(rt::textOf(R"(control {"give": {"uid": "@", "rewards": [{"type": )", id.starts_with("prop") ? 3 : 9,
                       R"(, "id": ")", id, R"(", "num": )", num, "}]}}"));
        until([&] { return held(id) != before; });
    }
    void until(const std::function<bool()>& isSo, int frames = 900, const Place& here = Place::current())
    {
        await(isSo, frames, here);
    }

    // Until all that was sent so far has been answered.
    void sync() { give("prop1317", 1), act("frames 2"), give("prop1317", 1); }

    // The server's log of that kind, "command" or "refusal", as far as it contains the words.
    int logged(std::string_view kind, std::string_view words = "")
    {
        sync();
        int count = 0;
        for (const rt::Value entry : log().items())
            count += entry["what"] == kind &&
                     rt::replaceAll(rt::json::write(entry), "\\", "").find(words) != std::string::npos;
        return count;
    }
    // Whether the server refuses that command, for that reason.
    bool refuses(int command, std::string_view members, std::string_view why)
    {
        const int before = logged("refusal", why);
        send(command, members);
        return logged("refusal", why) == before + 1;
    }
    bool refusesEvent(const char* name, const char* missId, std::string_view data, std::string_view why)
    {
        return refuses(86, rt::textOf(R"({"name": ")", name, R"(", "missId": ")", missId, R"(", "data": )", data, "}"),
                       why);
    }
    static void send(int command, std::string_view members)
    {
        game::NetworkBasic::putCommand(game::UserData::pveKey(), command, rt::json::parse(members));
    }
};
