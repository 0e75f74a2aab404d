#include "basic/component/text/TextBox.h"

#include "component/UiBaseConfig.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

std::string dotsFor(std::string_view text)
{
    return rt::fromCodePoints(std::u32string(rt::toCodePoints(text).size(), U'•'));
}

} // namespace

// --- Life

TextBox::~TextBox()
{
    if (hasField_) InputText::hide();
}

void TextBox::resetBox(const rt::Key& module, const rt::Key& style, double width, double height,
                       const TextBoxOptions& options)
{
    stopInput();
    options_ = options;
    size_ = {width, height};
    removeAll();
    setClipRect(contentBounds());
    back_ = QmImage::borrow(options.back, module);
    const double scale = UiBaseConfig::standardScale();
    back_->setScaleX(scale); // its corners, too
    back_->setScaleY(scale);
    back_->setWidth(width / scale);
    back_->setHeight(height / scale);
    addChild(back_.ref());

    shown_ = QmTextfield::borrow(style);
    shown_->setMultiLine(options.multiline);
    textColor_ = shown_->color();
    face_ = rt::make<rt::Sprite>();
    face_->addChild(shown_.ref());
    addChild(face_);
    TouchObjects::add(face_.get(), module, options.key, contentBounds(), rt::handler(this, &TextBox::onTouch));
    refresh();
}

void TextBox::sclear()
{
    options_ = {}; // its owner wants to hear no more
    stopInput();
    shown_.reset();
    back_.reset();
    face_ = nullptr;
    Sprite::sclear();
}

// --- The text

void TextBox::setText(std::string_view text)
{
    text_ = text;
    if (hasField_) InputText::setText(text_);
    refresh();
}

void TextBox::setIsPassword(bool isPassword)
{
    if (isPassword == options_.isPassword) return;
    stopInput();
    options_.isPassword = isPassword;
    refresh();
}

double TextBox::textWidth() const { return textArea().width; }

void TextBox::setTextWidth(double width)
{
    options_.textWidth = width;
    refresh();
}

rt::Rect TextBox::textArea() const
{
    const double left = options_.textOffset.value_or(UiBaseConfig::leftGap3()), top = options_.multiline ? left : 0;
    return {left, top, options_.textWidth > 0 ? options_.textWidth : size_.x - 2 * left, size_.y - 2 * top};
}

void TextBox::refresh()
{
    if (!shown_) return;
    const rt::Rect area = textArea();
    const std::uint32_t hintColor = options_.hintColor ? options_.hintColor : UiBaseConfig::fontColor9();
    shown_->setColor(text_.empty() ? hintColor : textColor_);
    shown_->setText(text_.empty() ? options_.hint : options_.isPassword ? dotsFor(text_) : rt::plainText(text_));
    shown_->setAsTyped(!text_.empty());
    shown_->setWidth(area.width);
    shown_->moveTo(area.x, options_.multiline ? area.y : (area.height - shown_->height()) / 2);
    shown_->setVisible(!hasField_);
    face_->setClipRect(area);
}

// --- Typing

void TextBox::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) startInput();
}

void TextBox::startInput()
{
    if (inputState() || !shown_) return;
    frameKey_ = DelayCall::add(NAME, rt::function(this, &TextBox::followPlace));
    followPlace();
    if (const auto onFocus = options_.onFocus) onFocus(true);
}

// The field stands on the stage itself, so it has to follow a window that slides, and to go with one that is hidden.
void TextBox::followPlace()
{
    if (!isShown()) return hasField_ ? stopInput() : void();
    const rt::Rect area = textArea();
    const rt::Point from = localToStage(area.x, area.y), to = localToStage(area.right(), area.bottom());
    const bool isOpen =
        InputText::show(rt::handler(this, &TextBox::onClosed), {from.x, from.y, to.x - from.x, to.y - from.y},
                        {.changeHandler = rt::handler(this, &TextBox::onTyped),
                         .color = textColor_,
                         .fontSize = shown_->fontSize(),
                         .text = text_,
                         .multiline = options_.multiline,
                         .onlyReadable = options_.onlyReadable,
                         .displayAsPassword = options_.isPassword,
                         .args = rt::record({{"maxChars", options_.maxChars}}), // its own limit counts bytes
                         .attachH = attachH_});
    if (isOpen && !std::exchange(hasField_, true)) refresh();
}

void TextBox::stopInput() { hasField_ ? InputText::hide() : onClosed(); }

// The text as it was typed: what the field gives at its end has gone through the filter for chats.
void TextBox::onTyped(const std::string& text)
{
    text_ = text;
    if (const auto onChange = options_.onChange) onChange();
}

void TextBox::onClosed()
{
    if (!DelayCall::dlt(std::exchange(frameKey_, 0))) return;
    hasField_ = false;
    refresh();
    if (const auto onFocus = options_.onFocus) onFocus(false);
}

} // namespace game
