/*
 * Finds cities by key and coordinates, and fetches prices and limits that depend on a city's level
 * or on VIP. onConfigRefresh keeps the index from key to id that isCityLegal reads, so no key is
 * legal before the first refresh. For the shared world each call asks which kind of season it is
 * and picks the table by that, so a table fetched earlier may belong to the other kind.
 */
#include "basic/usrdtsystem/gcondt/ConCityBase.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Government.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

bool isNewSeason() { return UPvpNewPeriodBase::instance().getIsNewPvp(); }

int coordinateIn(std::string_view text)
{
    // The flag counts as 1 in substr, so it also skips the sign: "@4" gives -4.
    const bool isNegative = text.starts_with('@');
    return rt::toInt(rt::toNumber(text.substr(isNegative)) * (isNegative ? -1 : 1));
}

// Made positive as a double, since the lowest int has no positive counterpart in int.
std::string written(int coordinate) { return rt::textOf(coordinate < 0 ? "@" : "", std::abs(double(coordinate))); }

} // namespace

void ConCityBase::onConfigRefresh(const Key& notice, const Value& names)
{
    // Built at the first refresh, and again only when cityData is among the names.
    if (!idByKey_.isRecord() || names.has("cityData")) {
        idByKey_ = rt::record();
        for (const auto& [key, city] : ConPart{"cityData"}().entries())
            if (city.isRecord()) idByKey_.set(key, city["id"].orElse(nullptr));
    }
    ConTable::onConfigRefresh(notice, names);
}

// --- Spies

Value ConCityBase::getCitySpyCost(int cityLv) const
{
    const auto price = rules::spyPriceOf(settings(), cityLv);
    return GRwdCost::getMoneyFoodParam(price.gameMoney, price.userMoney, price.food);
}

int ConCityBase::getSpyCityExtHoursFromVipLv(int vipIndex) const
{
    return rt::toInt(conVipBase->getKeyValDtIndexVal("spyTimeDelay", vipIndex));
}

int ConCityBase::getSpyCityMustSucceed(int vipIndex) const
{
    return rt::toInt(conVipBase->getKeyValDtIndexVal("spyMustSucceed", vipIndex));
}

// --- The shared world

Value ConCityBase::getPvpTotalCityConfig() const { return ConPart{isNewSeason() ? "pvpCityCon_new" : "pvpCityCon"}(); }

Value ConCityBase::getPvpTotalCityInitConfig() const
{
    return ConPart{isNewSeason() ? "pvpCityData_new" : "pvpCityData"}();
}

std::string ConCityBase::getPvpCityName(const Key& inPvpCityKey, int type) const
{
    const auto [x, y] = cutCityPoint(inPvpCityKey.text());
    return getPvpCityNameXY(x, y, type);
}

std::string ConCityBase::getPvpCityNameXY(int x, int y, int type) const
{
    std::string name;
    const auto add = [&](const char* part, std::int64_t number) {
        const Value characters = settings("pvpCityName", part);
        // The max keeps an empty list from causing a division by zero. The sign is dropped, so
        // with 5 characters both -7 and 7 take place 2.
        const auto place = std::abs(number) % std::max(characters.size(), 1);
        name += textOrEmpty(characters[place]);
        return place;
    };
    // The order matters, as each call appends to the name. The places found here, not the
    // coordinates, are summed for the third character.
    const auto first = add("first", x), second = add("second", y);
    if (type) add("third", first + second);
    return name;
}

// --- Keys

ConCityBase::Place ConCityBase::cutCityPoint(std::string_view cityKey)
{
    // A key that is too short or has no underscore after the prefix gives 0, 0; "cC@4_5" gives -4,
    // 5.
    const auto line = cityKey.find('_', SERPERCITY.size());
    if (line == cityKey.npos) return {};
    return {coordinateIn(cityKey.substr(SERPERCITY.size(), line - SERPERCITY.size())),
            coordinateIn(cityKey.substr(line + 1))};
}

std::string ConCityBase::getCityByXuHao(int x, int y) { return rt::textOf(SERPERCITY, written(x), "_", written(y)); }

} // namespace game
