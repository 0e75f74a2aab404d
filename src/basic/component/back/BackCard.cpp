#include "basic/component/back/BackCard.h"

namespace game {

void BackCard::resetBackCard(int style, double width, double height)
{
    show();
    style_ = style;
    image_ = QmImage::borrow(style == NAME_PLATE ? "fk_card16" : "fk_card13", NAME);
    insertChild(image_.ref(), 0);
    if (width > 0) setWidth(width);
    if (height > 0) setHeight(height);
}

void BackCard::setCard13CentreEmpty()
{
    if (image_ && style_ == FRAMED) image_->setTextureName("fk_card13_empty");
}

void BackCard::setWidth(double width)
{
    if (image_) image_->setWidth(width);
}

void BackCard::setHeight(double height)
{
    if (image_) image_->setHeight(height);
}

} // namespace game
