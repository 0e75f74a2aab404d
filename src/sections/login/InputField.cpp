#include "sections/login/InputField.h"

#include "component/UiBaseConfig.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"
#include "utils/text/InputText.h"

namespace game {

namespace {

constexpr int written = 2, faint = 4; // variants of the text's style
constexpr int maxChars = 64;

double margin() { return UiBaseConfig::leftGap3(); }

} // namespace

InputField::InputField(const rt::Key& module, const rt::Key& key, std::string_view hint, bool isPassword)
    : module_(module),
      key_(key),
      hint_(hint),
      isPassword_(isPassword),
      back_(QmImage::borrow("win_field", module)),
      shown_(QmTextfield::borrow(QmTFStyle::ServerStatus_TF))
{
    addChild(back_.ref());
    addChild(shown_.ref());
    refresh();
}

void InputField::resize(double width, double height)
{
    width_ = width;
    height_ = height;
    const double scale = UiBaseConfig::standardScale();
    back_->setScaleX(scale); // its corners, too
    back_->setScaleY(scale);
    back_->setWidth(width / scale);
    back_->setHeight(height / scale);
    setClipRect(rt::Rect{0, 0, width, height});
    TouchObjects::add(back_.ref().get(), module_, key_, {0, 0, width, height}, rt::handler(this, &InputField::onTouch));
    refresh();
}

void InputField::setText(const std::string& text)
{
    text_ = text;
    refresh();
}

void InputField::refresh()
{
    constexpr auto dot = "•";
    std::string words = rt::plainText(text_);
    if (isPassword_) {
        words.clear();
        for (int i = 0; i < int(rt::toCodePoints(text_).size()); ++i)
            words += dot;
    }
    shown_->setType(text_.empty() ? faint : written);
    shown_->setText(text_.empty() ? hint_ : words);
    shown_->moveTo(margin(), (height_ - shown_->height()) / 2);
    shown_->setVisible(!isOpen_);
}

// --- Typing

void InputField::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) open();
}

void InputField::open()
{
    const auto corner = localToStage(margin(), 0);
    isOpen_ =
        InputText::show(rt::handler(this, &InputField::onClosed), {corner.x, corner.y, width_ - 2 * margin(), height_},
                        {.changeHandler = rt::handler(this, &InputField::onTyped),
                         .color = UiBaseConfig::fontColor21(),
                         .fontSize = UiBaseConfig::fontSize10(),
                         .text = text_,
                         .maxChars = maxChars,
                         .displayAsPassword = isPassword_});
    refresh();
}

// The text as it was typed: what the field gives at its end has gone through the filter for chats.
void InputField::onTyped(const std::string& text)
{
    text_ = text;
    onChange();
}

void InputField::onClosed()
{
    isOpen_ = false;
    refresh();
}

} // namespace game
