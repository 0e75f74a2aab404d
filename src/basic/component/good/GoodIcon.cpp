/*
 * Draws a shop good on the common icon: picture, quality frame, the general its pieces belong to,
 * and one sign for its state. resetGoodIcon() stores the good first, since the redraw that follows
 * reads it, also through getBackSytle().
 */
#include "basic/component/good/GoodIcon.h"

#include "basic/TextureID.h"
#include "basic/verifying/Verifying.h"
#include "component/UiBaseConfig.h"

namespace game {

void GoodIcon::resetGoodIcon(const rt::Ref<Good>& good, int sizeType)
{
    good_ = good;
    resetIconBase(sizeType);
}

void GoodIcon::refreshUi()
{
    IconBase::refreshUi();
    // The picture may be left from the good shown before, so it is taken away.
    if (!good_) return unsetIconImg();
    setIconImg(good_->iconUrl());
    if (showsQuality()) setPropQlt(good_->prop()->quality());
    if (const auto general = good_->genPiece() ? good_->genPiece()->general() : nullptr) {
        setPieceSign(general->quality());
        setName(general->name());
    }
    // The preview sign comes first: a good in preview does not get the limited mark here, even if
    // its number is limited.
    if (good_->isPreView())
        setPreView();
    else if (!good_->isUnlimited())
        setLmtEdt();
}

void GoodIcon::setPreView()
{
    const auto sign = put("preview", MIDDLE, IconPreViewSign::borrow());
    sign->resetIconPreViewSign();
    sign->moveTo(UiBaseConfig::iconPreViewXScale() * backWidth(), UiBaseConfig::iconPreViewYScale() * backHeight());
}

std::string GoodIcon::getBackSytle() const { return showsQuality() ? TextureID::Equip_PropBack_Square() : DEF_QLT_KEY; }

// Decides both the back and the frame, so the two change together. It also checks prop(), which
// refreshUi() then uses without a check of its own.
bool GoodIcon::showsQuality() const
{
    return good_ && good_->prop() && good_->prop()->isEquip() && Verifying::isGoodIconBorderColorEnable();
}

} // namespace game
