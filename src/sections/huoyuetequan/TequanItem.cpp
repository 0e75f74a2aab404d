#include "sections/huoyuetequan/TequanItem.h"

#include "basic/LocalResPath.h"
#include "basic/component/otherclass/Pennant.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "component/Taps.h"
#include "component/text/CustSignText.h"
#include "runtime/display/Quad.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;

void TequanItem::resetTequanItem(const rt::Value& record, int sizeType)
{
    record_ = record;
    resetIconCard(sizeType);
    setTitle(textOrEmpty(record["name"]));
    if (!record["iconPath"].truthy())
        record.set("iconPath", LocalResPath::getTequanIconPath(textOrEmpty(record["iconUrl"])));
    if (!icon_) icon_ = PayPropIcon::borrow();
    icon_->resetPayPropIcon(record, getIconSizeType());
    addIconToCard(icon_.ref());
    if (rt::toInt(record["levels"]) > 1)
        put("number", TOP, makePennant(rt::textOf(rt::toInt(record["level"]) + 1), NAME))
            ->moveTo(iconBox().x, iconBox().y);

    if (record["isOpen"].truthy())
        addLine(*put("state", TOP, rt::make<rt::Sprite>()), QmTFStyle::Tequan_TF, say("tequan_alreadyValid"), nameBox(),
                OnLacquer::GOLD);
    else
        setPrize(0, rt::toInt64(record["price"]));

    const auto area = put("area", TOP, rt::make<rt::Quad>(cardWidth(), cardHeight()));
    area->setAlpha(0);
    onTap(*area, NAME, rt::textOf(record["key"], record["level"]), [this] { callBackFun(record_); });
}

void TequanItem::setPrize(int priceType, std::int64_t price)
{
    const auto tag = put("price", TOP, rt::make<rt::Sprite>());
    const auto ground = makeImage("fk_card0", NAME,
                                  {0, 0, cardWidth() - 2 * Ui::standardGap1(), std::min(Ui::px(44), nameBox().height)});
    centreIn(*ground, nameBox());
    tag->addChild(ground);
    addLine(*tag, QmTFStyle::Tequan_TF,
            priceType ? rt::textOf("errType ", priceType)
                      : rt::textOf(CustSignText::HUOYUE_MONEY, " ", ConResortUsrValue::getSortedNumTxt(price)),
            boxOf(*ground), OnLacquer::PALE);
}

void TequanItem::disposeUiFun()
{
    PooledDisplay::disposeUiFun();
    icon_.reset();
    record_ = {};
    callBackFun = {};
}

} // namespace game
