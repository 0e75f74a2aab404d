// One line on a ribbon as wide as the bottom bar: what the flying messages are made of.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class QmFlyBar final : public rt::Sprite
{
public:
    static constexpr auto NAME = "QmFlyBar";
    static rt::Ref<QmFlyBar> getQmFlyBar();
    static void disQmFlyBar(const rt::Ref<QmFlyBar>& bar);
    static rt::Borrowed<QmFlyBar> borrow();

    void reset(std::string_view text);
    std::string text() const { return text_ ? text_->text() : ""; }
    double barWidth() const { return back_ ? back_->width() : 0; } // without its scale
    double barHeight() const { return back_ ? back_->height() : 0; }

    void sclear() override;

private:
    rt::Borrowed<QmImage> back_;
    rt::Borrowed<QmTextfield> text_;
};

} // namespace game
