/*
 * Centres one line on a picture and shrinks it to fit. build() borrows the parts once, then sets
 * width and height before setText(), which lays out from them.
 */
#include "basic/component/bar/TextStrip.h"

#include "component/Placing.h"

namespace game {

void TextStrip::build(const Look& look, std::string_view text, double width, double height)
{
    if (!back_) {
        back_ = QmImage::borrow(look.back, "TextStrip");
        addChild(back_.ref());
        text_ = QmTextfield::borrow(look.style);
        text_->setType(look.variant);
        letters_ = text_->fontSize();
        addChild(text_.ref());
    }
    back_->setWidth(width);
    height_ = height;
    setText(text);
}

void TextStrip::setText(std::string_view text)
{
    if (!text_) return;
    // The full size comes back before each fit, or a short text after a long one would keep its
    // small letters.
    text_->setFontSize(letters_);
    text_->setText(text);
    shrinkTo(*text_, barWidth() - 2 * UiBaseConfig::leftGap3());
    back_->setHeight(height_ > 0 ? height_ : text_->height() + 2 * UiBaseConfig::textVerSpace1());
    text_->moveTo((barWidth() - text_->width()) / 2, (barHeight() - text_->height()) / 2);
}

void TextStrip::changeBack(const rt::Key& picture)
{
    if (back_) back_->setTextureName(picture);
}

void TextStrip::sclear()
{
    text_.reset();
    back_.reset();
    Sprite::sclear();
}

} // namespace game
