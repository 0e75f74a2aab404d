/*
 * Keeps the market answers received so far in one record stamped with a server and a player, and
 * works out from the event's record what the goods in store have cost. City writes pass through
 * citiesToWrite, which first drops the cities of another player; cityInfo then answers only for
 * the present player and for today. After each write a notice goes out, so listeners find the new
 * state already stored.
 */
#include "sections/shanggutianxia/TradeBook.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UPropList.h"

namespace game {

namespace {

namespace trade = rules::trade;
using rt::Value;

Value holdings() { return UAtvList::instance().getUsrAtvObj(trade::EVENT)["props"]; }
int held(const rt::Key& goodId) { return UPropList::instance().getPropNum(goodId); }

} // namespace

// --- The markets

// Stock and demand are each player's own.
bool TradeBook::isHis() const
{
    return allCitysTradeObj_["srvId"] == UserData::serverId() && allCitysTradeObj_["uid"] == UserData::uid();
}

Value TradeBook::citiesToWrite()
{
    // Only the cities are dropped when the player or server changes; the world figures stay until
    // their next answer.
    if (!isHis()) {
        allCitysTradeObj_.set("srvId", UserData::serverId());
        allCitysTradeObj_.set("uid", UserData::uid());
        allCitysTradeObj_.erase("citys");
    }
    return allCitysTradeObj_.ensure("citys");
}

void TradeBook::refreshCityTradeInfo(const rt::Key& cityKey, const Value& info)
{
    citiesToWrite().set(cityKey, rt::deepCopy(info));
    Notice::dispatchEvent(CITY_CHANGED, cityKey);
}

void TradeBook::refreshCityCustGoodTradeInfo(const rt::Key& cityKey, const Value& goods)
{
    // Merges good by good, so goods that the answer leaves out keep their former figures. A city
    // first heard of here has no timeStamp, and cityInfo gives nothing for it until
    // refreshCityTradeInfo brings one.
    const Value known = citiesToWrite().ensure(cityKey).ensure("props");
    for (const auto& [id, good] : goods.entries())
        known.set(id, rt::deepCopy(good));
    Notice::dispatchEvent(GOOD_CHANGED, cityKey);
}

void TradeBook::refreshWorldTradeInfo(const Value& answer)
{
    for (const char* name : trade::worldFigures)
        for (int currency = 0; currency < trade::CURRENCIES; ++currency) {
            const rt::Key field = rt::textOf(name, currency);
            allCitysTradeObj_.set(field, answer[field]);
        }
    Notice::dispatchEvent(WORLD_CHANGED);
}

Value TradeBook::cityInfo(const rt::Key& cityKey) const
{
    const Value info = allCitysTradeObj_["citys"][cityKey];
    const bool isValid =
        isHis() && info["timeStamp"].truthy() && GTimer::instance().isTimeStampToday(rt::toInt64(info["timeStamp"]));
    return isValid ? info : Value();
}

Value TradeBook::worldFigure(std::string_view name, int currency) const
{
    return allCitysTradeObj_[rt::Key(rt::textOf(name, currency))].orFalsy(0);
}

// --- Holding costs

std::int64_t TradeBook::getGoodMTypeTotalVal(int currency, const rt::Key& goodId)
{
    return trade::holdingCost(holdings()[goodId], currency);
}

std::int64_t TradeBook::getGoodKeepPrz(const rt::Key& goodId, int currency)
{
    const int units = held(goodId);
    // Whole division rounds down: a cost of 10 for 3 units gives 3. The test also keeps zero units
    // out of the division.
    return units > 0 ? getGoodMTypeTotalVal(currency, goodId) / units : 0;
}

// Each unit counts with its cost in whole coins of copper, or in as small a share of gold.
std::int64_t TradeBook::storeTotal(int currency)
{
    const int fineness = currency == trade::COPPER ? 1 : trade::copperUnit;
    std::int64_t sum = 0;
    // Dividing before multiplying drops each good's remainder: 10 copper for 3 units counts as 9.
    // Goods no longer held add nothing.
    for (const auto& [id, good] : holdings().entries())
        if (const int units = held(id); units > 0) sum += trade::holdingCost(good, currency) * fineness / units * units;
    return sum / fineness;
}

std::string TradeBook::getGoodKeepPrzStr(const rt::Key& goodId, std::optional<int> currency)
{
    // Without a currency, it calls itself once for each currency that has a cost and joins the
    // parts with "/".
    if (currency) return getGoodPrzStr(getGoodKeepPrz(goodId, *currency), *currency);
    std::string text;
    for (int each = 0; each < trade::CURRENCIES; ++each)
        if (held(goodId) > 0 && getGoodMTypeTotalVal(each, goodId) > 0)
            text += (text.empty() ? "" : "/") + getGoodKeepPrzStr(goodId, each);
    return text.empty() ? getGoodPrzStr(0, trade::COPPER) : text;
}

} // namespace game
