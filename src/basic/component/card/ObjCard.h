// The card of any record of a reward: its icon and its name.
//
//     const auto card = keep(ObjCard::borrow());
//     card->resetObjCard(rewards[0], IconCard::SIZE_TYPE2);
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/usrdtsystem/GRwdCost.h"

namespace game {

class ObjCard final : public PooledDisplay<ObjCard, IconCard>
{
public:
    static constexpr auto NAME = "ObjCard";
    static rt::Ref<ObjCard> getObjCard() { return getObject(); }
    static void disObjCard(const rt::Ref<ObjCard>& card) { disObject(card); }

    void resetObjCard(const rt::Value& record, int sizeType = 0)
    {
        resetIconCard(sizeType);
        icon_->resetObjIcon(record, getIconSizeType());
        icon_->unsetName();
        addIconToCard(icon_.ref());
        if (record.isRecord()) setName(GRwdCost::getTypeIdName(rt::toInt(record["type"]), rt::toText(record["id"])));
    }
    void setNumVisible(bool isVisible) { icon_->setNumVisible(isVisible); } // until the next reset

    const rt::Value& iconObj() const { return icon_->iconObj(); }
    rt::Ref<GenPieceIcon> genPieceIcon() const { return icon_->genPieceIcon(); } // none unless it shows pieces

private:
    const rt::Borrowed<ObjIcon> icon_ = ObjIcon::borrow();
};

} // namespace game
