/*
 * Stacks a lacquer pattern, a gold border and, for a headed window, hills at the foot. initUiFun()
 * borrows the first two, and resetWinBack() sizes everything anew at each change of width or
 * height. The type must be set before show(), since initUiFun() picks the border's picture by it.
 */
#include "basic/component/back/WinBack.h"

#include "basic/component/back/Scenery.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr std::array borders{"win_border", "win_border_headed", "win_border_golden"};
constexpr double borderWidth = 17, shadowWidth = 90; // in pixels of the design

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
    const double inset = UiBaseConfig::px(borderWidth), shadow = UiBaseConfig::px(shadowWidth);
    // A window narrower than both rims still gets a pattern: 20 wide with an inset of 17 would
    // give -14, and becomes 1.
    pattern_->resetBackGround(0, std::max(width - 2 * inset, 1.0), std::max(height - 2 * inset, 1.0));
    pattern_->moveTo(inset, inset);
    border_->setWidth(width + 2 * shadow);
    border_->setHeight(height + 2 * shadow);
    border_->moveTo(-shadow, -shadow);
    if (type_ != HEADED) return;

    // They stand on the edge of the stage, from which such frames rise.
    if (hills_) hills_->removeFromParent();
    hills_ = Scenery::gilt(Scenery::hills, {inset, 0, width - 2 * inset, height - UiBaseConfig::kivBoxBotGap()});
    addChild(hills_);
}

void WinBack::initUiFun()
{
    pattern_ = BackGround::borrow();
    addChild(pattern_.ref());
    border_ = QmImage::borrow(borders.at(std::size_t(type_)), NAME);
    addChild(border_.ref());
}

void WinBack::disposeUiFun()
{
    // Emptied here so that the next user of the pooled window does not start with these hills.
    if (hills_) std::exchange(hills_, nullptr)->removeFromParent();
    border_.reset();
    pattern_.reset();
}

} // namespace game
