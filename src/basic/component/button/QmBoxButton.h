// The reward box of events: closed, open, or ready to be opened, when a mark calls the player.
#pragma once

#include "basic/component/button/QmButton.h"

namespace game {

class QmBoxButton final : public rt::Sprite
{
public:
    static constexpr auto NAME = "QmBoxButton";
    static rt::Ref<QmBoxButton> getQmBoxButton(std::string_view extKey = {});
    static void disQmBoxButton(const rt::Ref<QmBoxButton>& box);
    static rt::Borrowed<QmBoxButton> borrow(std::string_view extKey = {});

    enum State
    {
        CLOSED,
        OPENED, // the only one that is not clicked
        READY,
        GOODS, // 3 and 4 show other pictures
        PAY
    };
    void resetBtn(int boxState = CLOSED, bool showBord = false, int sizeType = 0, int turnType = 0);

    void setTag(const rt::Value& tag); // after the first resetBtn: the label that the callback finds on its button
    void callBackFun(const ButtonBase::Handler& clicked) { clicked_ = clicked; }
    bool clickEnabled() const { return isEnabled_; }
    void setClickEnabled(bool isEnabled);

    // How far the box stands from its border.
    double verDistance() const;
    double horDistance() const;
    double width() const override;
    double height() const override;

    void sclear() override;

private:
    enum Side
    {
        left,
        right,
        top,
        bottom
    };
    void showBorder();
    void showMark(bool isReady);
    void click(ButtonBase& button);

    std::string extKey_;
    int boxState_ = CLOSED, turnType_ = 0;
    bool isEnabled_ = true;
    ButtonBase::Handler clicked_;
    rt::Borrowed<QmButton> button_;
    std::array<rt::Borrowed<QmImage>, 4> border_;
    rt::Ref<Ani> mark_;
};

} // namespace game
