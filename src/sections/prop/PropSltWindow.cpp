#include "sections/prop/PropSltWindow.h"

#include "basic/component/prop/PropCard.h"
#include "component/Placing.h"
#include "core/Sections.h"

namespace game {

namespace {

constexpr auto otherKey = "addSign";

struct Parts
{
    explicit Parts(rt::Sprite& cell)
    {
        cell.addChild(card.ref());
        cell.addChild(plus);
    }
    const rt::Borrowed<PropCard> card = PropCard::borrow();
    const double width = UiBaseConfig::getCardWidth(IconCard::SIZE_TYPE1);
    const rt::Ref<QmImage> plus = makeImage("icon_plusSign", PropSltWindow::NAME, {0, 0, width / 2, width / 2});
};

} // namespace

PropSltWindow::PropSltWindow() : CardPicker(NAME, IconCard::SIZE_TYPE1) {}

rt::Value PropSltWindow::createParam(const Props& propVec, int maxSltNum, const std::string& upTitle,
                                     const std::string& downTitle, const Call& sltChangeFun, const Call& sureClickFun,
                                     const Call& cancelClickFun, const Test& isSltPropLegal, const Call& clickOtherFun)
{
    const rt::Value items = listOf(propVec);
    if (clickOtherFun) items.push(otherKey);
    return rt::make<Param>(Request{items, maxSltNum, upTitle, downTitle, sltChangeFun, sureClickFun, cancelClickFun,
                                   testOf<Prop>(isSltPropLegal), clickOtherFun});
}

void PropSltWindow::close() { Sections::clearSection(NAME, true); }

void PropSltWindow::fillCell(KivChildItem& cell)
{
    const Parts& parts = cell.extraUiObj<Parts>();
    const auto prop = cell.itemDt().as<Prop>();
    PropCard& card = *parts.card;
    card.resetPropCard(prop, IconCard::SIZE_TYPE1);
    if (isSelected(cell.itemDt())) card.setTick();
    parts.plus->setVisible(!prop);
    centreIn(*parts.plus, boxOf(card));
    cell.addTouch(&card, prop ? "icon_" + prop->id().text() : otherKey, 0, 0, card.width(), card.height());
}

} // namespace game
