// A paper slip that nudges towards what stands to its right:
//
//     hint_ = rt::make<AnimationBarBase>();
//     hint_->show(text, panel, x, y);
//     hint_->hide();                                      and dispose at the end
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class AnimationBarBase final : public rt::Sprite
{
public:
    static constexpr auto NAME = "AnimationBarBase";

    AnimationBarBase() { build(); }

    // The place is that of the animation's box, at whose right edge the slip ends. Nothing without a text.
    void show(std::string_view text, rt::Sprite* container, double x, double y);
    void hide();
    void dispose() override;

    double width() const override { return back_ ? back_->width() : 0; }
    double height() const override { return back_ ? back_->height() : 0; }

private:
    void build();

    rt::Ref<Ani> ani_;
    rt::Ref<rt::Sprite> bubble_;
    rt::Borrowed<QmImage> back_;
    rt::Borrowed<QmTextfield> text_;
};

} // namespace game
