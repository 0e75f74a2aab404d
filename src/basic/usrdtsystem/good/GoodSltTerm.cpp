/*
 * Builds filters for shop goods, tests one good against them and sorts the result. Each factory
 * sets a single criterion and leaves the rest at defaults; getMultiTerm() folds such terms
 * together through add(). The static user and day values are shared by every term, so they must be
 * set before matching.
 */
#include "basic/usrdtsystem/good/GoodSltTerm.h"

#include "runtime/value/Sort.h"

namespace game {

GoodSltTerm GoodSltTerm::getShopType(int shopType)
{
    GoodSltTerm term;
    term.shopType_ = shopType;
    return term;
}

GoodSltTerm GoodSltTerm::getPreShowDays(int days)
{
    GoodSltTerm term;
    term.preShowDays_ = days;
    return term;
}

GoodSltTerm GoodSltTerm::getPropsSltTerm(int mainType, int extType, const rt::Value& equTypes)
{
    GoodSltTerm term;
    term.items_ = PropSltTerm::getMultiTerm(PropSltTerm::getMainAndExtType(mainType, extType),
                                            PropSltTerm::getEquTypeList(equTypes));
    return term;
}

GoodSltTerm GoodSltTerm::getSortTerm(int sortType)
{
    GoodSltTerm term;
    term.sortType = sortType;
    return term;
}

// A field at its default counts as not set, so merging SORT_TYPE_NORMAL over SORT_TYPE_PRICE
// leaves the price order.
void GoodSltTerm::add(const GoodSltTerm& other)
{
    if (other.shopType_ != -1) shopType_ = other.shopType_;
    if (other.preShowDays_) preShowDays_ = other.preShowDays_;
    if (other.items_) items_ = other.items_;
    if (other.sortType != SORT_TYPE_NORMAL) sortType = other.sortType;
}

bool GoodSltTerm::isGoodObjMatchSltTerm(const rt::Key& goodId, const rt::Value& row) const
{
    const rules::Offer offer(clientTables(), goodId);
    const auto currency = std::size_t(rt::toInt(row["prizeType"]));
    // A negative currency has wrapped to a huge index by now and counts as closed.
    const bool isOpen = currency < prizeTypeShopOpen.size() && prizeTypeShopOpen[currency];
    if (offer.row.isNull() || (shopType_ == -1 ? !isOpen : shopType_ != rt::toInt(row["shopType"]))) return false;
    if (curUsrVipLv < offer.vipNeeded || curUsrCityNum < offer.citiesNeeded) return false;
    // On day 5 with preShowDays_ 2, a first day of 7 passes and 8 does not; a negative first day
    // sets no bound.
    if (offer.firstDay >= 0 && curGameRunDayIndex + preShowDays_ < offer.firstDay) return false;
    if (offer.lastDay >= 0 && curGameRunDayIndex > offer.lastDay) return false;
    return !items_ ||
           (offer.type == GRwdCost::TYPE_PROP && items_->isPropObjMatchSltTerm({}, rt::record({{"id", offer.thing}})));
}

std::vector<rt::Ref<Good>>& GoodSltTerm::getSortedGoodVec(std::vector<rt::Ref<Good>>& goods, int sortType)
{
    if (sortType == SORT_TYPE_NONE) return goods;
    rt::sortBy(goods, [&](const rt::Ref<Good>& good) {
        // Currency 2 at 300 gives 20000000300, and no int prize reaches 1e10, so currencies do not
        // mix.
        return sortType == SORT_TYPE_PRICE ? good->prizeType() * 1e10 + good->prize() : -good->pow();
    });
    return goods;
}

} // namespace game
