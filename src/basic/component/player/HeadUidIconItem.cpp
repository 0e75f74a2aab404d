/*
 * Builds the login button in one pass: a head, a line of text, and a bubble sized and placed from
 * those two, whose right edge becomes the width of the button.
 */
#include "basic/component/player/HeadUidIconItem.h"

#include "basic/language/Say.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

void HeadUidIconItem::resetUseIcon(const rt::Value& role, const Handler& click)
{
    init();
    head_->resetUseIcon(role, CirIconBase::SIZE_TYPE1);
    head_->removeTouch();
    head_->setY(Ui::verSpace0());
    words_ = QmTextfield::borrow(QmTFStyle::ServerStatus_TF);
    words_->setType(1);
    words_->setText(say("login_selectUID"));
    bubble_ = QmImage::borrow("moji", NAME);
    // The words must have their text by now, since the bubble takes its size from them.
    bubble_->setWidth(words_->width() + 4 * Ui::leftGap3());
    bubble_->setHeight(words_->height() + 3 * Ui::verSpace1());
    // With a head 100 high and a bubble 40 high, 60 >> 1 is 30 and y becomes 22.5, a little above
    // the middle.
    bubble_->moveTo(Ui::cirIconWH1() - 1.4 * Ui::leftGap3(),
                    (rt::toInt(head_->height() - bubble_->height()) >> 1) * 0.75);
    words_->moveTo(bubble_->x() + Ui::leftGap3() + Ui::leftGap4(), bubble_->y() + 1.5 * Ui::verSpace1());
    addChildToBtn(bubble_.ref());
    addChildToBtn(words_.ref());
    addChildToBtn(head_.ref());
    setBkWidth(bubble_->x() + bubble_->width());
    setBkHeight(Ui::cirIconWH1());
    setMouseEvtFun(click);
}

int HeadUidIconItem::btnWidth() const { return int(bubble_ ? bubble_->x() + bubble_->width() : Ui::cirIconWH1()); }

} // namespace game
