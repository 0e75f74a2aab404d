// A touch area made visible for developers: a coloured rectangle in a white frame, with its number in the order of
// delivery.
#pragma once

#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/display/TextField.h"

namespace game {

class TouchAreaView final : public rt::Sprite
{
public:
    static constexpr std::uint32_t COLOR_NOMAL = 0xFF0000, COLOR_NEGATION = 0x00FF00;

    TouchAreaView();
    void setArea(int x, int y, int w, int h, double degrees);
    void setColor(std::uint32_t rgb) override { back_->setColor(rgb); }
    void setText(std::string_view text);

private:
    void centre();

    const rt::Ref<rt::Quad> back_ = rt::make<rt::Quad>(1, 1);
    std::array<rt::Ref<rt::Quad>, 4> lines_; // top, bottom, left, right
    const rt::Ref<rt::TextField> label_ = rt::make<rt::TextField>(50, 50, "0", "", 16, 0xFFFFFF);
    int w_ = 0, h_ = 0;
};

} // namespace game
