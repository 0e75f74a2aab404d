// A sunken field in which the player types one line. While it is empty it says what belongs there; a password shows as
// dots.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class InputField final : public rt::Sprite
{
public:
    InputField(const rt::Key& module, const rt::Key& key, std::string_view hint, bool isPassword = false);

    void resize(double width, double height);
    double width() const override { return width_; }
    double height() const override { return height_; }

    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    void open(); // as a tap does
    bool isOpen() const { return isOpen_; }

    rt::Handler<void()> onChange; // by the player

private:
    void onTouch(const rt::Key& key, const rt::Key& type);
    void onTyped(const std::string& text);
    void onClosed();
    void refresh();

    const rt::Key module_, key_;
    const std::string hint_;
    const bool isPassword_;
    std::string text_;
    bool isOpen_ = false;
    double width_ = 0, height_ = 0;
    const rt::Borrowed<QmImage> back_;
    const rt::Borrowed<QmTextfield> shown_;
};

} // namespace game
