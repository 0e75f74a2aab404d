/*
 * Gives the scroll panel a borrowed ground, fetched on the first setBottomType and let go when the
 * panel is disposed.
 */
#include "basic/component/list/ScrollMltUiDisplay.h"

namespace game {

void ScrollMltUiDisplay::setBottomType(int type)
{
    if (!ground_) ground_ = BackGround::borrow();
    ground_->resetBackGround(type);
    KivScrollMltUiBase::setBottomDisplay(ground_.ref());
}

void ScrollMltUiDisplay::disposeUiFun()
{
    KivScrollMltUiBase::disposeUiFun();
    ground_.reset();
}

} // namespace game
