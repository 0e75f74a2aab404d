/*
 * Borrows a help button in one of two styles for each reset and, on a click, opens the bubble at
 * the middle of the button's top edge, in stage coordinates.
 */
#include "basic/component/button/TipHelpBtn.h"

#include "basic/component/msg/SmallHelp.h"
#include "basic/language/Say.h"

namespace game {

void TipHelpBtn::resetHelpTipBtn(const rt::Key& helpId, int style)
{
    show();
    helpId_ = helpId;
    button_ =
        QmButton::borrow(style == SMALL ? QmButtonStyle::iconBtnSmallHelp : QmButtonStyle::iconBtnHelp, helpId.text());
    button_->setMouseEvtFun(rt::handler(this, &TipHelpBtn::onClick));
    // The flag is kept here, so a choice made while there was no button still reaches the new one.
    button_->setClickEnabled(clickEnabled_);
    addChild(button_.ref());
}

void TipHelpBtn::setClickEnabled(bool isEnabled)
{
    clickEnabled_ = isEnabled;
    if (button_) button_->setClickEnabled(isEnabled);
}

void TipHelpBtn::onClick()
{
    const rt::Point top = localToStage(width() / 2, 0);
    SmallHelp::showLongSmallTipHelp(say(rt::textOf("smallHelp_", helpId_.text())), top.x, top.y);
}

} // namespace game
