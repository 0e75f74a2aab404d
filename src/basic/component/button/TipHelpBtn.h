// The question mark beside something that an entry of the game's help explains.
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

    double width() const override { return button_ ? button_->width() : 0; }
    double height() const override { return button_ ? button_->height() : 0; }

protected:
    void disposeUiFun() override { button_.reset(); }

private:
    void onClick();

    rt::Key helpId_;
    rt::Borrowed<QmButton> button_;
};

} // namespace game
