/*
 * Draws a bar from two pictures, a trough and a fill whose width follows cur / max, with two
 * optional texts for the numbers. The setters store their input and then run refresh, which sizes
 * the fill, writes the texts and leaves their position to placeNumbers. resetStyle ends there too,
 * so pictures and texts must be in place before it.
 */
#include "basic/component/processbar/ProcessBar.h"

#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

ProcessBar::ProcessBar(std::string_view style, Numbers numbers)
    : numbers_(numbers),
      back_(QmImage::borrow({}, NAME)),
      fill_(QmImage::borrow({}, NAME))
{
    addChild(back_.ref());
    addChild(fill_.ref());
    resetStyle(style);
}

void ProcessBar::resetStyle(std::string_view name)
{
    const auto& style = ProcessBarStyle::styleObj(name);
    back_->resetImgPlan(style.BackID);
    fill_->resetImgPlan(style.BarID);
    if (givenWidth_ || style.bkW) back_->setWidth(givenWidth_.value_or(Ui::px(style.bkW)));
    if (style.bkH) back_->setHeight(Ui::px(style.bkH));
    if (style.barH) fill_->setHeight(Ui::px(style.barH));
    // Half the difference in height, say (26 - 18) / 2 = 4, serves as the left margin too; refresh
    // reads it back from fill_->x().
    const double inset = (back_->height() - fill_->height()) / 2;
    fill_->moveTo(inset, inset);

    curText_.reset();
    maxText_.reset();
    if (style.curTF && style.maxTF) {
        curText_ = QmTextfield::borrow(style.curTF);
        maxText_ = QmTextfield::borrow(style.maxTF);
        addChild(curText_.ref());
        addChild(maxText_.ref());
    }
    refresh();
}

void ProcessBar::setWidth(double width)
{
    if (!back_ || scaleX() == 0) return;
    // Kept without the scale, since width() multiplies it in again: 200 at scale 2 is stored as
    // 100.
    givenWidth_ = width / std::abs(scaleX());
    back_->setWidth(*givenWidth_);
    refresh();
}

void ProcessBar::setValue(double& own, double value)
{
    if (!fill_) return;
    own = rt::finiteOr(value, 0);
    refresh();
}

void ProcessBar::refresh()
{
    const double share = max_ > 0 ? std::clamp(cur_ / max_, 0.0, 1.0) : 0;
    fill_->setWidth(share * (back_->width() - 2 * fill_->x()));
    if (!curText_) return;
    curText_->setText(rt::toText(cur_));
    maxText_->setText(rt::textOf(split, max_));
    placeNumbers();
}

void ProcessBar::placeNumbers()
{
    const bool isInside = numbers_ == Numbers::inside;
    // Shifting the meeting point centres the pair: on a trough of 320, texts of 40 and 60 meet at
    // 150 and span 110 to 210.
    const double meeting = (back_->width() + (isInside ? curText_->width() - maxText_->width() : 0)) / 2;
    const double y = isInside                     ? (back_->height() - maxText_->height()) / 2
                     : numbers_ == Numbers::above ? -maxText_->height()
                                                  : -Ui::px(2);
    curText_->moveTo(meeting - curText_->width(), y);
    maxText_->moveTo(meeting, y);
}

void ProcessBar::sclear()
{
    curText_.reset();
    maxText_.reset();
    fill_.reset();
    back_.reset();
    cur_ = max_ = 0;
    Sprite::sclear();
}

} // namespace game
