#include "basic/component/good/GoodCard.h"

#include "basic/component/cost/IconItemBase.h"
#include "component/Placing.h"

namespace game {

void GoodCard::resetGoodCard(const rt::Ref<Good>& good)
{
    resetIconCard();
    icon_->resetGoodIcon(good, getIconSizeType());
    icon_->unsetName();
    addIconToCard(icon_.ref());
    if (!good) return;
    if (good->portionNum() > 1) icon_->setNum(good->portionNum());
    setTitle(good->name());
    const rt::Value cost = ConGoodBase::instance().getGoodCost(good->id())[0];
    if (!cost.isRecord()) return;
    const auto price = put("price", MIDDLE, IconItemBase::borrow());
    price->resetData(rt::toInt(cost["type"]), rt::toText(cost["id"]), rt::toInt64(cost["num"]));
    centreIn(*price, nameBox());
}

} // namespace game
