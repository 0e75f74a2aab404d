// An auction by its settings: a day of rounds, each with a lot, a currency and three steps by which a bid may rise.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "runtime/value/Convert.h"

namespace game::rules {

struct Auction
{
    static constexpr auto EVENT = "AuctionAtv";
    enum Action
    {
        INFO,
        BID
    };

    rt::Value config;

    std::int64_t opensAt() const { return secondsOf("stTime"); } // of the day
    std::int64_t length() const { return secondsOf("edTime") - opensAt(); }
    std::int64_t roundTime() const { return rt::toInt64(config["roundTime"]); }
    int rounds() const { return roundTime() > 0 ? int(length() / roundTime()) : 0; }
    bool isInGold(int round) const { return config["priceTypeArr"][round] == "userMoney"; }
    rt::Value steps(int round) const { return config["bidPriceArr"][round]; }

    // --- Of what the server tells: {atvTime, round, ...}
    std::int64_t startOfRound(const rt::Value& info) const
    {
        return rt::toInt64(info["atvTime"]) + rt::toInt(info["round"]) * roundTime();
    }
    std::int64_t endOfRound(const rt::Value& info) const { return startOfRound(info) + roundTime(); }
    bool isRunning(const rt::Value& info, std::int64_t now) const
    {
        const std::int64_t passed = now - rt::toInt64(info["atvTime"]);
        return passed >= 0 && passed <= length();
    }

private:
    std::int64_t secondsOf(const char* hour) const
    {
        return rt::toInt64(rt::toNumber(config[hour]) * double(Calendar::hour));
    }
};

} // namespace game::rules
