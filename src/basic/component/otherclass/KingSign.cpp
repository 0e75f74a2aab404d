/*
 * Builds a tag from a background, a label, a circle and a number, and fits the background to the
 * parts that are visible. A reset stores the level and the flag, and refresh() draws from them,
 * called directly if the sign is showing and through showFun() if not.
 */
#include "basic/component/otherclass/KingSign.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/UiBaseConfig.h"

namespace game {

rt::Ref<KingSign> KingSign::getKingSign(const rt::Ref<General>& general)
{
    const auto sign = getObject();
    sign->resetKingSign(general);
    return sign;
}

void KingSign::resetKingSign(const rt::Ref<General>& general)
{
    // Without a general the level is 0, which shows the tag as not learnt.
    resetKingSign(general ? general->genStar().starLv() : 0, general && general->genStar().isClearSkill());
}

void KingSign::resetKingSign(int starLv, bool isClearSkill)
{
    starLv_ = starLv;
    isClearSkill_ = isClearSkill;
    if (showing())
        refresh();
    else
        show();
}

void KingSign::initUiFun()
{
    back_ = QmImage::borrow("biaoqian0", NAME);
    label_ = QmTextfield::borrow(QmTFStyle::JiangXing_TF);
    circle_ = QmImage::borrow("gstar_circle", NAME);
    level_ = QmTextfield::borrow(QmTFStyle::GenFight_TipTF);
    for (const rt::Ref<rt::Node2D>& part :
         std::initializer_list<rt::Ref<rt::Node2D>>{back_.ref(), label_.ref(), circle_.ref(), level_.ref()})
        addChild(part);
}

void KingSign::showFun()
{
    DisplayBase::showFun();
    refresh();
}

void KingSign::refresh()
{
    const double scale = UiBaseConfig::standardScale(), gap = 5 * scale, edge = 10 * scale;
    const bool hasLevel = starLv_ != 0;
    label_->setText(say("jiangxing"));
    label_->moveTo(edge, gap);
    circle_->moveTo(label_->x() + (label_->width() - circle_->width()) / 2, label_->y() + label_->height() + gap);
    // The text is set before the number is centred, since its width depends on it.
    level_->setText(std::to_string(starLv_));
    level_->moveTo(circle_->x() + (circle_->width() - level_->width()) / 2,
                   circle_->y() + (circle_->height() - level_->height()) / 2);
    circle_->setVisible(hasLevel);
    level_->setVisible(hasLevel);

    // At level 0 the clear flag has no effect.
    back_->setTextureName(!hasLevel ? "gstar_unopen" : isClearSkill_ ? "gstar_perfect_open" : "gstar_open");
    back_->setWidth(label_->fontSize() + edge);
    // The circle counts only when it is visible. At scale 1, with a label 40 high and a circle of
    // 24, the circle starts at 5 + 40 + 5 = 50, the bottom is 74 and the background 94 high. At
    // level 0 they are 45 and 65.
    const double bottom = hasLevel ? circle_->y() + circle_->height() : label_->y() + label_->height();
    back_->setHeight(bottom + 20 * scale);
}

void KingSign::disposeUiFun()
{
    back_.reset();
    circle_.reset();
    label_.reset();
    level_.reset();
}

} // namespace game
