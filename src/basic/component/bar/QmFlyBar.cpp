/*
 * Keeps the flying message bars in a pool of their own and fits each ribbon to its text. reset()
 * borrows the picture and the text field while back_ is empty and later only refills them;
 * sclear() gives both back, so the next reset() begins afresh.
 */
#include "basic/component/bar/QmFlyBar.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

rt::Pool<QmFlyBar>& pool()
{
    static rt::Pool<QmFlyBar> one(QmFlyBar::NAME, &QmFlyBar::sclear);
    return one;
}

} // namespace

rt::Ref<QmFlyBar> QmFlyBar::getQmFlyBar() { return pool().take(); }

void QmFlyBar::disQmFlyBar(const rt::Ref<QmFlyBar>& bar) { pool().giveBack(bar, "有东西重复还给缓存，QmFlyBar"); }

rt::Borrowed<QmFlyBar> QmFlyBar::borrow() { return {pool(), getQmFlyBar()}; }

void QmFlyBar::reset(std::string_view text)
{
    if (!back_) {
        back_ = QmImage::borrow("msgBoxback0", NAME);
        back_->setWidth(UiBaseConfig::bottomBarWid());
        addChild(back_.ref());
        text_ = QmTextfield::borrow(QmTFStyle::Title_TF2);
        text_->setType(2);
        addChild(text_.ref());
    }
    text_->setText(text);
    const double gap = UiBaseConfig::textVerSpace1();
    // A text 30 high with gaps of 8 makes a ribbon 46 high.
    back_->setHeight(text_->height() + 2 * gap);
    text_->moveTo((back_->width() - text_->width()) / 2, gap);
}

void QmFlyBar::sclear()
{
    text_.reset();
    back_.reset();
    Sprite::sclear();
}

} // namespace game
