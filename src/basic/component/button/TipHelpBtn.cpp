#include "basic/component/button/TipHelpBtn.h"

#include "core/Sections.h"

namespace game {

void TipHelpBtn::resetHelpTipBtn(const rt::Key& helpId, int style)
{
    show();
    helpId_ = helpId;
    button_ =
        QmButton::borrow(style == SMALL ? QmButtonStyle::iconBtnSmallHelp : QmButtonStyle::iconBtnHelp, helpId.text());
    button_->setMouseEvtFun(rt::handler(this, &TipHelpBtn::onClick));
    addChild(button_.ref());
}

void TipHelpBtn::onClick()
{
    Sections::actSection("HelpView", rt::record({{"showID", helpId_.text()}, {"searchStr", ""}}), NAME);
}

} // namespace game
