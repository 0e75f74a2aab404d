/*
 * Binds a shop good to the view of what it sells, an item or pieces of a general, and works out
 * its text, stock and preview state.
 */
#include "basic/usrdtsystem/good/Good.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UShopping.h"

namespace game {

void Good::resetGood(const rt::Key& goodId)
{
    id_ = goodId;
    prop_ = isProp() ? Prop::getObject(NAME) : nullptr;
    if (prop_) prop_->resetProp(objectId());
    genPiece_ = isGenPiece() ? GenPiece::getObject(NAME) : nullptr;
    if (genPiece_) genPiece_->resetGenPiece(objectId(), portionNum());
    init();
}

void Good::disposeFun()
{
    id_ = {};
    prop_ = nullptr;
    genPiece_ = nullptr;
    PooledView::disposeFun();
}

std::string Good::intro() const
{
    // The good's own text wins over that of its contents.
    if (const rt::Value own = goodCfg()["intro"]; own.truthy()) return rt::toText(own);
    if (prop_) return prop_->intro();
    return genPiece_ ? genPiece_->intro() : "";
}

// With a limit of 5 and 7 bought, this gives 0 rather than -2.
int Good::stockNum() const { return std::max(0, sellLmtNum() - uShoppingBase->getGoodBuyRecordNum(id_)); }

// A negative start day means no preview; with start day 3, days up to 2 are preview.
bool Good::isPreView() const { return stDayIndex() >= 0 && gTimerBase->getGameRealRunDayIndex() < stDayIndex(); }

} // namespace game
