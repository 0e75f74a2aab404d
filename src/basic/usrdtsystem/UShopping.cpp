/*
 * Looks up the offer behind a good's id and has the rules judge or count it against the main block
 * and the day. The full answer also weighs the run day, VIP level and number of cities, while the
 * limit alone needs none of these.
 */
#include "basic/usrdtsystem/UShopping.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"

namespace game {

rules::BuyState UShopping::getUsrBuyGoodState(const rt::Key& goodId, int times) const
{
    return rules::buyState(conGoodBase->getOffer(goodId), times,
                           {.main = mainBlock(),
                            .day = today(),
                            .runDay = gTimerBase->getGameRealRunDayIndex(),
                            .vipLevel = uVipBase->getUsrVipLv(),
                            .cities = uCityBase->getUsrCityNum()});
}

rules::BuyState UShopping::getGoodSellLmtState(const rt::Key& goodId, int times) const
{
    return rules::limitState(conGoodBase->getOffer(goodId), times, mainBlock(), today());
}

int UShopping::getGoodBuyRecordNum(const rt::Key& goodId) const
{
    return rules::boughtSoFar(conGoodBase->getOffer(goodId), mainBlock(), today());
}

void UShopping::recordUsrPurchaseHistory(const rt::Key& goodId, int times)
{
    const rules::Offer offer = conGoodBase->getOffer(goodId);
    // If the rules count nothing, no change is recorded. Otherwise the tally of the same offer
    // names the table and id to record.
    if (!rules::countPurchase(offer, times, mainBlock(), today())) return;
    const rules::Tally counted = rules::tallyOf(offer);
    recordChange(counted.table, counted.id);
}

} // namespace game
