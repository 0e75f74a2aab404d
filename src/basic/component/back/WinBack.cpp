#include "basic/component/back/WinBack.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr double borderWidth = 17; // in pixels of the design

} // namespace

void WinBack::resetWinBack(double width, double height)
{
    width_ = width;
    height_ = height;
    show();
    const double scale = UiBaseConfig::standardScale(), inset = borderWidth * scale;
    pattern_->resetBackGround(0, width - 2 * inset, height - 2 * inset);
    pattern_->moveTo(inset, inset);
    border_->setWidth(width / scale);
    border_->setHeight(height / scale);
}

void WinBack::initUiFun()
{
    pattern_ = BackGround::borrow();
    addChild(pattern_.ref());
    border_ = QmImage::borrow("win_border", NAME);
    border_->setScaleX(UiBaseConfig::standardScale()); // its corners, too
    border_->setScaleY(UiBaseConfig::standardScale());
    addChild(border_.ref());
}

void WinBack::disposeUiFun()
{
    border_.reset();
    pattern_.reset();
}

} // namespace game
