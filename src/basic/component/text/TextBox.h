// A sunken field in which the player types. While it is empty it says what belongs there.
//
//     name_ = keep(TextBox::borrow());
//     name_->resetBox(NAME, QmTFStyle::Gang_OptTF, width, height, {.maxChars = 6, .hint = hint});
//     ...
//     found(name_->text());
//
// A tap opens it, and a tap beside it ends the typing. Enter and Tab end nothing: they raise the notices of InputText,
// on which the owner acts. The text is what was typed: whoever sends it on checks it for bad words.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledSprite.h"
#include "utils/DelayCall.h"
#include "utils/text/InputText.h"

namespace game {

struct TextBoxOptions
{
    rt::Key key = "textBox"; // of its touch area
    int maxChars = 0;        // characters, Chinese or not; 0: any number
    std::string hint = {};
    std::uint32_t hintColor = 0; // 0: a faint one
    bool isPassword = false;     // dots
    bool onlyReadable = false;   // signs that the font lacks are dropped
    bool multiline = false;
    std::optional<double> textOffset = {}; // from the edges
    double textWidth = 0;                  // 0: what the offset leaves
    rt::Key back = "win_field";            // a picture; none: the text stands on whatever is behind it
    rt::Handler<void(bool isTyping)> onFocus = {};
    rt::Handler<void()> onChange = {}; // by the player
};

class TextBox final : public PooledSprite<TextBox>
{
public:
    static constexpr auto NAME = "TextBox";
    static rt::Ref<TextBox> getTextBox() { return take(); }
    static void disTextBox(const rt::Ref<TextBox>& box) { giveBack(box); }
    ~TextBox() override;

    // Its text stays. The module is that of its touch area.
    void resetBox(const rt::Key& module, const rt::Key& style, double width, double height,
                  const TextBoxOptions& options = {});
    rt::Rect contentBounds() const override { return {0, 0, size_.x, size_.y}; }

    const std::string& text() const { return text_; } // "" while the hint shows
    void setText(std::string_view text);
    bool isPassword() const { return options_.isPassword; }
    void setIsPassword(bool isPassword);
    double textWidth() const; // the room for the text
    void setTextWidth(double width);
    void setAttachH(double height) { attachH_ = height; } // taps so far below it do not end the typing

    void startInput(); // as a tap does; it may be put on the stage and placed afterwards
    void stopInput();
    bool inputState() const { return frameKey_ != 0; }

    void sclear() override;

private:
    rt::Rect textArea() const;
    void refresh();
    void onTouch(const rt::Key& key, const rt::Key& type);
    void followPlace();
    void onTyped(const std::string& text);
    void onClosed();

    TextBoxOptions options_;
    rt::Point size_;
    double attachH_ = 0;
    std::string text_;
    std::uint32_t textColor_ = 0;
    rt::Ref<rt::Sprite> face_; // carries the touch area
    rt::Borrowed<QmImage> back_;
    rt::Borrowed<QmTextfield> shown_;
    DelayCall::Key frameKey_ = 0; // while he types
    bool hasField_ = false;       // the one of InputText
};

} // namespace game
