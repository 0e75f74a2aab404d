/*
 * Shows a good on a card: its icon, its name as the title and the first entry of its cost as the
 * price.
 */
#include "basic/component/good/GoodCard.h"

#include "basic/component/cost/IconItemBase.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"
#include "component/Placing.h"

namespace game {

void GoodCard::resetGoodCard(const rt::Ref<Good>& good)
{
    resetIconCard();
    icon_->resetGoodIcon(good, getIconSizeType());
    icon_->unsetName();
    addIconToCard(icon_.ref());
    if (!good) return;
    // Set after the icon's reset, which redraws it. A portion of one is not counted.
    if (good->portionNum() > 1) icon_->setNum(good->portionNum());
    setTitle(good->name());
    const rules::ThingRecord cost = ConGoodBase::instance().getGoodCost(good->id())[0];
    // A good without a cost record keeps its title and has no price.
    if (!cost.isRecord()) return;
    const auto price = put("price", MIDDLE, IconItemBase::borrow());
    price->resetData(cost.type(), cost.id(), cost.num());
    centreIn(*price, nameBox());
}

} // namespace game
