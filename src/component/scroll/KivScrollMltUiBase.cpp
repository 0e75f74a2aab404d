/*
 * Shows one tree of items as the content of the panel and tells it which part is in view.
 * refreshUi puts the root in place, takes its size and clears toldView_, so the next checkView
 * reports even an unchanged view; after that only changes are passed on. Panels without a scroll
 * area run no check and draw the root directly.
 */
#include "component/scroll/KivScrollMltUiBase.h"

namespace game {

namespace {
constexpr int checkInterval = 3; // frames
}

const KivScrollMltUiBase::Node& KivScrollMltUiBase::mulityUiBase()
{
    if (!root_) root_ = KivMltUiItem::borrow();
    return root_.ref();
}

void KivScrollMltUiBase::refreshUi()
{
    if (!showing() || !root_) return;
    // Held here so that the root lasts until its size is read, even if drawing it gives root_
    // back.
    const Node root = root_.ref();
    addToItemSpr(root);
    if (!isScrollExist()) root->doShowFun();
    refreshItemSize(root->width(), root->height());
    toldView_.reset();
}

void KivScrollMltUiBase::checkView()
{
    const rt::Rect view = viewRect();
    if (!root_ || toldView_ == view) return;
    toldView_ = view;
    root_->setParentViewRect(view.x, view.y, view.width, view.height);
}

void KivScrollMltUiBase::disMultiUiAndHide()
{
    root_.reset();
    hide();
}

// --- Steps

void KivScrollMltUiBase::initEvtFun()
{
    KivScrollUiBase::initEvtFun();
    if (!isScrollExist()) return;
    checkKey_ =
        DelayCall::addFrameEvtFun(NAME, rt::function(this, &KivScrollMltUiBase::checkView), 0, 1, checkInterval);
}

void KivScrollMltUiBase::disposeEvtFun()
{
    DelayCall::dlt(std::exchange(checkKey_, 0));
    KivScrollUiBase::disposeEvtFun();
}

void KivScrollMltUiBase::disposeUiFun()
{
    disMultiUiAndHide();
    KivScrollUiBase::disposeUiFun();
}

} // namespace game
