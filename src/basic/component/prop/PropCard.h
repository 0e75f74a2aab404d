// The card of an item: its icon and its name.
//
//     const auto card = keep(PropCard::borrow());
//     card->resetPropCard(prop, IconCard::SIZE_TYPE1);        none leaves it empty
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/prop/PropIcon.h"
#include "basic/usrdtsystem/prop/Prop.h"

namespace game {

// Puts a PropIcon on an IconCard and writes the item's name beside it. The icon holds the item,
// and prop() reads it from there, so the card keeps no second copy that could differ.
class PropCard final : public PooledDisplay<PropCard, IconCard>
{
public:
    static constexpr auto NAME = "PropCard";
    static rt::Ref<PropCard> getPropCard() { return getObject(); }
    static void disPropCard(const rt::Ref<PropCard>& card) { disObject(card); }

    void resetPropCard(const rt::Ref<Prop>& prop, int sizeType = 0)
    {
        resetIconCard(sizeType);
        icon_->resetPropIcon(prop, getIconSizeType());
        // Without an item the icon is hidden, but it is still reset, so that prop() gives none and
        // not the item before.
        icon_->setVisible(bool(prop));
        addIconToCard(icon_.ref());
        if (!prop) return;
        setName(prop->name());
        // Only the card of type 0 gets the kind as its title.
        if (sizeType == SIZE_TYPE0) setTitle(kindOf(*prop));
    }
    const rt::Ref<Prop>& prop() const { return icon_->prop(); }

private:
    static std::string kindOf(const Prop& prop)
    {
        const rt::Value kinds = ConPropBase::instance().getExtTypeArrNameArrList();
        // The names are nested by main type, then by extended type.
        return textOrEmpty(kinds[prop.mainType()][prop.extType()]);
    }

    const rt::Borrowed<PropIcon> icon_ = PropIcon::borrow();
};

} // namespace game
