/*
 * Pairs a cost sign with a number and lets derived kinds choose text, style and gap through
 * virtual methods. The first resetData borrows both parts, later ones reuse them, and each ends in
 * refresh, which does nothing before the parts exist.
 */
#include "basic/component/cost/IconItemBase.h"

#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "component/Placing.h"

namespace game {

void IconItemBase::resetData(int type, const std::string& id, std::int64_t num, bool showFullNum)
{
    type_ = type;
    id_ = id;
    num_ = num;
    showFullNum_ = showFullNum;
    if (!icon_) {
        icon_ = QmCostIcon::borrow();
        number_ = QmTextfield::borrow(textStyle());
        addChild(icon_.ref());
        addChild(number_.ref());
        number_->setText(defaultText());
        // The width is measured while the default text stands in the field, before refresh
        // replaces it. From then on width() returns this figure, so neighbours stay in place as
        // the number changes.
        if (*defaultText()) standardW_ = std::trunc(icon_->width() + gap() + number_->width());
    }
    icon_->resetIcon(id, type);
    refresh();
}

void IconItemBase::refresh()
{
    if (!icon_) return;
    number_->setType(textType());
    number_->setText(numberText());
    putRightOf(*number_, *icon_, gap());
}

std::string IconItemBase::numberText() const
{
    return showFullNum_ ? std::to_string(num_) : ConResortUsrValue::getSortedNumTxt(num_);
}

void IconItemBase::setIconPercent(double share)
{
    if (icon_) icon_->setIconPercent(share);
}

double IconItemBase::width() const
{
    if (standardW_ > 0 || !icon_) return standardW_;
    return number_->visible() ? number_->x() + number_->width() : icon_->width();
}

void IconItemBase::sclear()
{
    icon_.reset();
    number_.reset();
    Sprite::sclear();
}

// --- Properties

void ProperItem::setIconPercent(double share)
{
    // The share is stored before the refresh because textType() reads it there.
    curPercent_ = share;
    refresh();
    IconItemBase::setIconPercent(share);
}

std::string ProperItem::numberText() const
{
    // A negative number shows as 0, and 5 under the id SHIQI reads " ×5".
    return (id_ == SHIQI ? " ×" : "") + std::to_string(std::max<std::int64_t>(num_, 0));
}

} // namespace game
