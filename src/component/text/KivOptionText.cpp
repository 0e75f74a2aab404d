/*
 * Shows a box, a tick and a word as one row. The constructor takes both pictures once and they
 * stay with the object. Changes of the text, the gap or the enabled state store their value and
 * end in refresh(), which places and colours the parts anew, while the tick's visibility is itself
 * the selected state.
 */
#include "component/text/KivOptionText.h"

#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

KivOptionText::KivOptionText()
    : box_(QmImage::borrow(Ui::OptionButtonClsA0(), NAME)),
      tick_(QmImage::borrow(Ui::OptionButtonClsB0(), NAME)),
      label_(rt::make<rt::TextField>(0, 0, "", Ui::bitmapFont(), Ui::fontSize2()))
{
    label_->setAutoSize(true);
    addChild(box_.ref());
    addChild(tick_.ref());
    addChild(label_);
    setSelected(false);
}

void KivOptionText::init(std::string_view text, const rt::Key& key, double fontSize, std::uint32_t color)
{
    key_ = key;
    textColor_ = color;
    label_->setFontSize(fontSize);
    // Comes last, since its refresh() needs the new colour and letter size. The tick, the gap and
    // the enabled state stay as they were.
    setText(text);
}

void KivOptionText::setText(std::string_view text)
{
    label_->setText(text);
    refresh();
}

void KivOptionText::setIsNear(bool isNear)
{
    isNear_ = isNear;
    refresh();
}

void KivOptionText::setClickEnabled(bool isEnabled)
{
    isEnabled_ = isEnabled;
    refresh();
}

void KivOptionText::refresh()
{
    // The taller part sets the row's height and the other is centred in it: a box of 20 beside a
    // label of 30 stands at y 5, the label at 0.
    const double height = std::max(box_->height(), label_->height());
    box_->setY((height - box_->height()) / 2);
    box_->setAlpha(isEnabled_ ? 1 : 0.5);
    tick_->setY(box_->y());
    label_->moveTo(box_->width() + (isNear_ ? Ui::OptionButton_TextGap() : Ui::verSpace2()),
                   (height - label_->height()) / 2);
    label_->setColor(isEnabled_ ? textColor_ : Ui::fontColor9());
}

} // namespace game
