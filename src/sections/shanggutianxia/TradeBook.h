// What the player knows of the markets, for as long as the program runs, and what his goods have cost him.
#pragma once

#include "basic/usrdtsystem/rules/Trade.h"

namespace game {

class TradeBook
{
public:
    static TradeBook& instance() { return rt::singleton<TradeBook>(); }
    static constexpr auto CITY_CHANGED = "cityTradeInfoChanged", GOOD_CHANGED = "cityCustGoodTradeInfoChanged",
                          WORLD_CHANGED = "worldTradeInfoChanged"; // notices; the first two with the city's key

    // --- Answers of the server
    void refreshCityTradeInfo(const rt::Key& cityKey, const rt::Value& info);
    void refreshCityCustGoodTradeInfo(const rt::Key& cityKey, const rt::Value& goods);
    void refreshWorldTradeInfo(const rt::Value& answer);

    rt::Value cityInfo(const rt::Key& cityKey) const; // {timeStamp, props}; none unless it is his, and of today
    rt::Value worldFigure(std::string_view name, int currency) const;

    // --- Holding costs
    static std::int64_t getGoodMTypeTotalVal(int currency, const rt::Key& goodId);
    static std::int64_t getGoodKeepPrz(const rt::Key& goodId, int currency); // of one unit
    static std::int64_t storeTotal(int currency);
    static std::string getGoodKeepPrzStr(const rt::Key& goodId, std::optional<int> currency = {});

    static std::string signOf(int currency) { return currency == rules::trade::COPPER ? "▽" : "¤"; }
    static std::string getGoodPrzStr(std::int64_t amount, int currency) { return rt::textOf(signOf(currency), amount); }
    static std::string getGoodUnknowPrzStr(int currency) { return signOf(currency) + "??"; }

private:
    bool isHis() const;
    rt::Value citiesToWrite();

    const rt::Value allCitysTradeObj_ = rt::record();
};

} // namespace game
