/*
 * Shows a text as it is where it has room, and otherwise inside a scroll area with a fade and an
 * arrow over its lower end. The constructor settles this once, from the measured height. After
 * that the scroll area reports its position to refreshAniFromScroll, which shows or hides the
 * hint. The outside sees box_ as the size, not the bounds of the children.
 */
#include "basic/component/msg/MsgText.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

MsgText::MsgText(const std::string& text, const Look& look)
{
    const auto words = QmTextfield::getQmTextfield(look.isBig ? QmTFStyle::Intro_Big_TF : QmTFStyle::Intro_TF);
    words->setType(2);
    words->setMultiLine(true);
    words->setWidth(Ui::introTF_Width());
    words->setText(text);
    const auto page = rt::make<rt::Sprite>();
    page->addChild(words);

    const double height = text.empty() ? 0 : words->height();
    box_ = {0, 0, Ui::introTF_Width(), std::min(height, look.maxHeight)};
    if (height < look.maxHeight) {
        addChild(page);
        return;
    }
    // Fractions are cut off first: 250.7 in a view of 200.2 gives 50, so the last half pixel does
    // not keep the hint on.
    overflow_ = std::trunc(height) - std::trunc(look.maxHeight); // as far as the view can move
    scroll_ = ScrollArea::borrow();
    scroll_->setStyle(box_.width, box_.height, page);
    scroll_->setItemSize(0, 0, box_.width, height);
    scroll_->setPosChangeHandler(rt::handler(this, &MsgText::refreshAniFromScroll));
    addChild(scroll_.ref());
    addHint(look);
}

double MsgText::fadeHeight() { return Ui::px(64); }

void MsgText::addHint(const Look& look)
{
    fade_ = makeImage("msgBox_textmask", NAME, {0, box_.height - fadeHeight(), box_.width, fadeHeight()});
    fade_->setAlpha(0.8);
    addChild(fade_);

    const double side = Ui::px(40), middle = box_.height - (look.isArrowOnEdge ? 0 : fadeHeight() / 2);
    arrow_ = AniMovie::borrow();
    arrow_->resetAniMovie("arrow");
    const double scale = side / arrow_->realHeight();
    arrow_->moveTo((box_.width - arrow_->realWidth() * scale) / 2, middle - side / 2);
    arrow_->setScaleX(scale);
    arrow_->setScaleY(scale);
    addChild(arrow_.ref());
    // An arrow on the edge hangs below the view by half its side, 20 design pixels, and the box
    // grows by that. In the middle of the fade it ends 12 above the edge and changes nothing.
    box_.height = std::max(box_.height, middle + side / 2);
}

void MsgText::refreshAniFromScroll(double position)
{
    // The handler is set before addHint runs, so a call may come while there is no fade yet.
    if (!fade_) return;
    // The position is negative once the text has moved up: with an overflow of 50 the hint shows
    // at -49 and is gone at -50.
    const bool isMore = -position < overflow_;
    fade_->setVisible(isMore);
    arrow_->setVisible(isMore);
}

} // namespace game
