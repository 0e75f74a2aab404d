/*
 * Builds a content sprite and places it in a scroll area or, for panels without one, directly in
 * the panel. The setup methods store the size and then show the panel, which builds the display
 * from it. Changes of size come together in refreshItemSize, which works out the limits and places
 * the content at reference_, the position that code has asked for last. Without a scroll area,
 * area_ stays empty and the switches do nothing.
 */
#include "component/scroll/KivScrollUiBase.h"

namespace game {

// --- Steps

void KivScrollUiBase::setScrollBase(double scrollW, double scrollH, bool isZDir)
{
    if (!isScrollExist()) throw rt::Error("如果此显示类不包含ScrollArea,请调用 setNoScrollBase 方法");
    if (running()) return;
    scrollW_ = scrollW;
    scrollH_ = scrollH;
    isZDir_ = isZDir;
    // After the fields above, since building the display reads the size and the axis.
    show();
}

void KivScrollUiBase::setNoScrollBase()
{
    if (isScrollExist()) throw rt::Error("如果此显示类包含ScrollArea,请调用 setScrollBase 方法");
    if (!running()) show();
}

void KivScrollUiBase::initFun()
{
    // Until refreshItemSize is told otherwise, the content counts as large as the view.
    itemWidth_ = scrollW_;
    itemHeight_ = scrollH_;
}

void KivScrollUiBase::initUiFun()
{
    content_ = rt::make<rt::Sprite>();
    contentBack_ = rt::make<rt::Quad>(scrollW_, scrollH_);
    contentBack_->setAlpha(0);
    content_->addChild(contentBack_);
    if (!isScrollExist()) return addChild(content_);
    area_ = ScrollArea::borrow();
    styleArea();
    area_->setNoOutside(true);
    // Set after the styling, so that a move reported by that does not reach onViewMoved while the
    // panel is still being built.
    area_->setPosChangeHandler(rt::handler(this, &KivScrollUiBase::onViewMoved));
    addChild(area_.ref());
}

void KivScrollUiBase::styleArea()
{
    area_->setStyle(scrollW_, scrollH_, content_, isZDir_ ? ScrollType::VERTICAL : ScrollType::HORIZONTAL);
}

void KivScrollUiBase::showFun()
{
    PooledDisplay::showFun();
    refreshUi();
}

void KivScrollUiBase::disposeEvtFun()
{
    // A delayed position must not reach the panel once it has been given back.
    DelayCall::dlt(std::exchange(delayKey_, 0));
    PooledDisplay::disposeEvtFun();
}

void KivScrollUiBase::disposeUiFun()
{
    area_.reset();
    // content_ is already null while the sprite is cleared, so a removeFromItemSpr called
    // meanwhile does nothing.
    std::exchange(content_, nullptr)->sclear();
    contentBack_ = nullptr;
    bottomDisplay_ = nullptr;
    extSize_ = reference_ = {};
}

// --- Sizes

void KivScrollUiBase::resetScrollWH(double width, double height)
{
    if (!showing() || !area_) return;
    scrollW_ = width;
    scrollH_ = height;
    styleArea();
    refreshSize();
}

void KivScrollUiBase::resetScrollExtSize(double extWidth, double extHeight, double rfItemX, double rfItemY)
{
    extSize_ = {extWidth, extHeight};
    reference_ = {rfItemX, rfItemY};
    refreshSize();
}

void KivScrollUiBase::refreshItemSize(double width, double height)
{
    if (!showing()) return;
    itemWidth_ = width;
    itemHeight_ = height;
    const rt::Point size{std::max(width + extSize_.x, 0.0), std::max(height + extSize_.y, 0.0)};
    contentBack_->resize(size.x, size.y);
    sizeBottomDisplay();
    if (!area_) return;

    // Content that has shrunk is not put beyond its new end, where the view would be empty.
    const auto within = [&](double position, double room) {
        // With a view of 300 and content of 500 the room is -200, so a reference of -350 becomes
        // -200. Content of 200 leaves a room of 100, capped at 0, and stays at the start. A locked
        // position is taken as it is.
        return area_->lock() ? position : std::max(position, std::min(room, 0.0));
    };
    const bool isShort = isZDir_ ? size.y < scrollH_ : size.x < scrollW_;
    // Decided anew with each size: only content shorter than the view is held fast, and not while
    // it is locked or may be dragged.
    area_->setNoOutside(isShort && !dragEnable_ && !area_->lock());
    area_->setItemSize(within(reference_.x, scrollW_ - size.x), within(reference_.y, scrollH_ - size.y), size.x,
                       size.y);
}

void KivScrollUiBase::sizeBottomDisplay()
{
    if (!bottomDisplay_) return;
    // In a scroll area it covers at least the view, even when the content is shorter.
    bottomDisplay_->setWidth(area_ ? std::max(itemWidth_, scrollW_) : itemWidth_);
    bottomDisplay_->setHeight(area_ ? std::max(itemHeight_, scrollH_) : itemHeight_);
}

// --- The content

void KivScrollUiBase::addToItemSpr(const rt::Ref<rt::Node2D>& display, double x, double y, bool bottom)
{
    display->moveTo(x, y);
    // Index 0 puts it beneath everything, contentBack_ included.
    content_->insertChild(display, bottom ? 0 : -1);
}

void KivScrollUiBase::removeFromItemSpr(const rt::Ref<rt::Node2D>& display)
{
    if (content_) content_->removeChild(display);
}

void KivScrollUiBase::setBottomDisplay(const rt::Ref<rt::Node2D>& display)
{
    // The old display goes first; passing null therefore just removes it.
    removeFromItemSpr(std::exchange(bottomDisplay_, display));
    if (display) addToItemSpr(display, 0, 0, true);
    sizeBottomDisplay();
}

// --- Its place

void KivScrollUiBase::setItemX(double x)
{
    // A view of 300 on content of 500 allows -200 to 0. For shorter content the inner min makes
    // the lower limit 0, as std::clamp needs limits in order. The clamped value is stored, so the
    // next new size starts from a place that was reachable.
    reference_.x = area_ ? std::clamp(x, std::min(area_->showWidth() - area_->itemWidth(), 0.0), 0.0) : x;
    if (area_) area_->setItemX(reference_.x);
}

void KivScrollUiBase::setItemY(double y)
{
    reference_.y = area_ ? std::clamp(y, std::min(area_->showHeight() - area_->itemHeight(), 0.0), 0.0) : y;
    if (area_) area_->setItemY(reference_.y);
}

void KivScrollUiBase::delaySetScrollItemVal(double position)
{
    // Only the last position asked for counts; one still waiting is dropped.
    DelayCall::dlt(delayKey_);
    delayKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &KivScrollUiBase::setItemVal), 1, 1, 1, {position});
}

void KivScrollUiBase::setLockPst(double position)
{
    if (!area_) return;
    // While the lock is on, refreshItemSize leaves the position unclamped, so a new size does not
    // pull the content back from beyond an end.
    area_->setLock(true);
    area_->setNoOutside(false);
    (isZDir_ ? reference_.y : reference_.x) = position;
    isZDir_ ? area_->setItemY(position) : area_->setItemX(position);
}

void KivScrollUiBase::unsetLockPst()
{
    if (!area_) return;
    // Before the refresh that setScrollEnable starts, which clamps only an unlocked area. The
    // present place becomes the reference, so the content stays there unless it lies beyond an
    // end.
    area_->setLock(false);
    (isZDir_ ? reference_.y : reference_.x) = itemVal();
    setScrollEnable(true);
}

// --- Switches

void KivScrollUiBase::setScrollEnable(bool isOn)
{
    // Not simply setNoOutside(false): short content may have to stay held, which refreshItemSize
    // decides.
    if (isOn)
        refreshSize();
    else if (area_)
        area_->setNoOutside(true);
}

void KivScrollUiBase::setStopEvt(bool isOn)
{
    if (area_) area_->setStopEvt(isOn);
}

void KivScrollUiBase::setLockDirection(bool isOn)
{
    if (area_) area_->setLockDirection(isOn);
}

void KivScrollUiBase::setThumbVisible(bool isVisible)
{
    if (area_) area_->setThumbVisible(isVisible);
}

} // namespace game
