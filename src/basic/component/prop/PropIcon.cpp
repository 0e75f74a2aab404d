/*
 * Dresses the common icon with what an item has to show. resetPropIcon stores the item before it
 * resets the base, because refreshUi draws from prop_.
 */
#include "basic/component/prop/PropIcon.h"

#include "basic/usrdtsystem/prop/Prop.h"
#include "component/Placing.h"

namespace game {

void PropIcon::resetPropIcon(const rt::Ref<Prop>& prop, int sizeType)
{
    prop_ = prop;
    resetIconBase(sizeType);
}

void PropIcon::refreshUi()
{
    IconBase::refreshUi();
    // Comes before the check for an item, so that an emptied icon loses its old picture.
    unsetIconImg();
    if (!prop_) return;
    setIconImg(prop_->iconUrl());
    if (prop_->num() > 1) setNum(prop_->num());
    if (prop_->isEquip() || prop_->isEquipDrawing() || prop_->isEquipMat()) setPropQlt(prop_->quality());
    if (!prop_->isEquip()) return;
    // Levels are shown one higher than they are stored: 0 reads as 1.
    setLv(prop_->lv() + 1, prop_->getEquipRoleTypeLmt());
    if (prop_->equGY().isEquipGY()) setGYSign();
    if (prop_->equStatus()->isExtStExist()) setYLSign();
    if (prop_->equStatus()->isSldWorked()) setSLDSign();
}

void PropIcon::setLeftUpVTF(std::string_view text)
{
    put("leftUp", MIDDLE, makeColumn(QmTFStyle::GenName_TF, text))->moveTo(0.1 * backWidth(), 0.1 * backHeight());
}

} // namespace game
