// A player who trades, at a time of the day at which nothing renews by chance.
#pragma once

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "tests/play/production/Producer.h"

struct Trader : Producer
{
    void wait(std::int64_t seconds)
    {
        act(rt::textOf(R"(control {"clock": ")", seconds, R"("})"));
        sync();
    }
    static std::int64_t untilMidnight()
    {
        return game::GTimer::instance().getCustTimeStamp(game::GTimer::TSTYPE_DAY_END) - game::now();
    }
    void tomorrow()
    {
        wait(untilMidnight() + 10 * 3600 + 5);
        // The server's next second brings the new day's things, and screens are drawn anew under a tap.
        act("frames 40");
    }
    void visit(const char* event) { act(rt::textOf("home\nevent ", event, "\npick ", event)); }

    static int pieces(const std::string& genId)
    {
        return game::GRwdCost::getStockNum(game::GRwdCost::TYPE_GEN_PIECE, genId);
    }
    static rt::Value record(const char* event) { return own("atvList")[event]; }
};
