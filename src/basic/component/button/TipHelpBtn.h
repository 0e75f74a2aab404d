// The question mark beside something that needs explaining. A tap shows the text "smallHelp_" + its id in a bubble.
#pragma once

#include "basic/component/button/QmButton.h"
#include "component/base/PooledDisplay.h"

namespace game {

class TipHelpBtn final : public PooledDisplay<TipHelpBtn>
{
public:
    static constexpr auto NAME = "TipHelpBtn";

    enum Style
    {
        NORMAL,
        SMALL // beside a line of text
    };
    void resetHelpTipBtn(const rt::Key& helpId, int style = NORMAL);
    bool clickEnabled() const { return clickEnabled_; }
    void setClickEnabled(bool isEnabled);

    double width() const override { return button_ ? button_->width() : 0; }
    double height() const override { return button_ ? button_->height() : 0; }

protected:
    void disposeUiFun() override { button_.reset(); }

private:
    void onClick();

    rt::Key helpId_;
    bool clickEnabled_ = true;
    rt::Borrowed<QmButton> button_;
};

} // namespace game
