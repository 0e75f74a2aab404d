/*
 * Borrows a picture at the first reset, gives that same one later names until takedown, and
 * ignores sizes while it has none.
 */
#include "basic/component/base/ImgDisplayBase.h"

namespace game {

void ImgDisplayBase::resetImgDisplay(const rt::Key& name)
{
    show();
    if (image_) return image_->resetImgPlan(name);
    image_ = QmImage::borrow(name, NAME);
    insertChild(image_.ref(), 0);
}

void ImgDisplayBase::setWidth(double width)
{
    if (image_) image_->setWidth(width);
}

void ImgDisplayBase::setHeight(double height)
{
    if (image_) image_->setHeight(height);
}

} // namespace game
