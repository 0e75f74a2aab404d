#include "basic/component/back/WinBack.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr std::array borders{"win_border", "win_border_headed", "win_border_golden"};
constexpr double borderWidth = 17; // in pixels of the design

} // namespace

rt::Ref<WinBack> WinBack::getWinBack(int type)
{
    const auto back = getObject();
    back->setType(type);
    return back;
}

void WinBack::resetWinBack(double width, double height)
{
    width_ = width;
    height_ = height;
    show();
    const double scale = UiBaseConfig::standardScale(), inset = borderWidth * scale;
    pattern_->resetBackGround(0, std::max(width - 2 * inset, 1.0), std::max(height - 2 * inset, 1.0));
    pattern_->moveTo(inset, inset);
    border_->setWidth(width / scale);
    border_->setHeight(height / scale);
}

void WinBack::initUiFun()
{
    pattern_ = BackGround::borrow();
    addChild(pattern_.ref());
    border_ = QmImage::borrow(borders.at(std::size_t(type_)), NAME);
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
