/*
 * Answers questions about one kingdom from its record, the city list and the clock. resetKingdom()
 * must come first, as owner and area select the cities that are summed. No totals are kept here,
 * so taxes and truces are worked out again on each call.
 */
#include "basic/usrdtsystem/kingdom/Kingdom.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"

namespace game {

namespace {

// The getter is a parameter so that both taxes use the same selection of cities; no cities give 0.
int sumOverCities(const Kingdom& kingdom, int (CityTax::*tax)() const)
{
    int sum = 0;
    for (const auto& city :
         UCityList::instance().getCityVecMatchTerm(CitySltTerm::getTermAreaKingdom(kingdom.area(), kingdom.masterId())))
        sum += (city->cityTax().*tax)();
    return sum;
}

} // namespace

void Kingdom::resetKingdom(const rt::Value& record, const std::string& masterId, const rt::Key& area)
{
    record_ = record;
    masterId_ = masterId;
    area_ = area;
    init();
}

rt::Key Kingdom::mainCityKey() const { return record_.mainCity(); }
int Kingdom::flag() const { return record_.flag(); }

int Kingdom::getKingdomTaxGameMoney() const { return sumOverCities(*this, &CityTax::getTaxGameMoney); }
int Kingdom::getKingdomTaxFood() const { return sumOverCities(*this, &CityTax::getTaxFood); }

int Kingdom::mianZhanTime() const
{
    return rules::truceLeft(ConPvpBase::instance().getPvpConfig(), record_, gTimerBase->getTimeStamp());
}

bool Kingdom::hasDeclared(const std::string& uid) const
{
    // The stored value is an end time, so a war that ends at 500 no longer counts at 500.
    return rt::toInt64(xzUsers()[uid]) > gTimerBase->getTimeStamp();
}

std::int64_t Kingdom::getSpyCityTime(const rt::Key& cityKey) const { return rt::toInt64(getSpyCitys()[cityKey]); }

} // namespace game
