// A player who recharges and comes back every day.
#pragma once

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "tests/play/production/Producer.h"

struct Patron : Producer
{
    static std::int64_t counted(const char* key) { return game::UAny::instance().getNormalAny(key); }

    void waitUntil(std::int64_t time)
    {
        sync(); // frames that are stepped put the client's clock ahead of the server's
        act(rt::textOf(R"(control {"clock": ")", time - game::now() + 3, R"("})"));
        sync();
        act("frames 20");
    }
    void nextWeek() { waitUntil(game::GTimer::instance().getCustTimeStamp(game::GTimer::TSTYPE_WEEK_END) + 10 * 3600); }
    void daysLater(int days) { waitUntil(game::now() + days * 86400); }

    void recharge(const std::string& key)
    {
        const auto before = counted("payTotal");
        act(R"(control {"recharge": {"uid": "@", "key": ")" + key + R"("}})");
        until([&] { return counted("payTotal") > before; });
    }
    static bool hasRedPoint(const rt::Node2D& node)
    {
        if (const auto* image = dynamic_cast<const game::QmImage*>(&node);
            image && image->textureName().text() == "red_point")
            return true;
        const auto* sprite = dynamic_cast<const rt::Sprite*>(&node);
        return sprite && std::ranges::any_of(sprite->children(), [](const auto& child) { return hasRedPoint(*child); });
    }
    void tapUntil(const std::string& taps, const std::function<bool()>& isDone)
    {
        act(taps);
        until(isDone);
        act("frames 8");
    }
};
