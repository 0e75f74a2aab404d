// What the window of the merchants and the server both reckon with.
//
// A player's record holds for each good and currency what his stock of it has cost him, {mTypeRdArr: [{totalVal}]}.
// There, and in the figures of the whole server, copper is written in units of 10,000.
#pragma once

#include "basic/usrdtsystem/GRwdCost.h"

namespace game::rules::trade {

inline constexpr auto EVENT = "shanggutianxia";

enum Action // of requests and their answers
{
    CITY_INFO,
    BUY,
    SELL,
    WORLD_INFO,
    GOODS_CHANGED = 10
};
enum Currency
{
    COPPER,
    GOLD,
    CURRENCIES
};
inline constexpr const char* worldFigures[]{"srvTradeVolume", "srvTradeTimes", "srvBuyVal",
                                            "srvBuyTimes",    "srvSellVal",    "srvSellTimes"}; // each with a currency
inline constexpr int copperUnit = 10000;

inline double written(std::int64_t amount, int currency)
{
    return double(amount) / (currency == COPPER ? copperUnit : 1);
}

inline std::int64_t amountOf(const rt::Value& figure, int currency) // rounded, or 0.0003 would come to two coins
{
    return std::max<std::int64_t>(
        rt::toInt64(std::round(rt::toNumber(figure.orFalsy(0)) * (currency == COPPER ? copperUnit : 1))), 0);
}

inline std::int64_t holdingCost(const rt::Value& good, int currency)
{
    return amountOf(good["mTypeRdArr"][currency]["totalVal"], currency);
}

inline rt::Value price(std::int64_t amount, int currency) // a list of GRwdCost
{
    return GRwdCost::addWealthToParam(currency == COPPER ? GRwdCost::ID_GAME_MONEY : GRwdCost::ID_USER_MONEY,
                                      int(std::min<std::int64_t>(amount, INT32_MAX)));
}

} // namespace game::rules::trade
