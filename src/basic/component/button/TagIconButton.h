// An icon with a word beneath it, pressed as one:
//
//     const auto news = keep(TagIconButton::borrow("icon_pushmsg", word, QmButtonStyle::mainMsg_TF, "Profile_news"));
//     news->setClick(rt::handler(this, &Profile::openNews));
#pragma once

#include "basic/component/button/QmButton.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "component/base/PooledSprite.h"

namespace game {

// A borrowed button carries both the word and the icon, so a press on either belongs to one
// control. The constructor does all the building, and setClick hands the handler straight to the
// button. After sclear the button is gone, so setClick must not be called any more.
class TagIconButton final : public PooledSprite<TagIconButton>
{
public:
    static constexpr auto NAME = "TagIconButton";

    TagIconButton(const rt::Key& icon, std::string_view word, const rt::Key& style, std::string_view extKey)
        : button_(QmButton::borrow(style, extKey))
    {
        const double side = UiBaseConfig::px(64);
        button_->resetTouchSize(side);
        button_->setText(word);
        button_->setY(side);
        // The icon is placed in the button's coordinates, so -side undoes the shift of the button
        // and brings it to y 0 of this sprite. With a button 100 wide and a side of 64 it begins
        // at x 18.
        button_->addChildToBtn(makeImage(icon, NAME, {(button_->width() - side) / 2, -side, side, side}));
        size_ = {button_->width(), side + button_->height()};
        addChild(button_.ref());
    }

    void setClick(const ButtonBase::Handler& click) { button_->setMouseEvtFun(click); }
    double width() const override { return size_.x; }
    double height() const override { return size_.y; }

    void sclear() override
    {
        button_.reset();
        Sprite::sclear();
    }

private:
    rt::Borrowed<QmButton> button_;
    rt::Point size_;
};

} // namespace game
