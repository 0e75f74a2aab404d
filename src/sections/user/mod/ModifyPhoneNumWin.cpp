#include "sections/user/mod/ModifyPhoneNumWin.h"

#include "basic/language/Languages.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/rules/Standing.h"
#include "sections/message/FlyBox.h"

namespace game {

void ModifyPhoneNumWin::draw()
{
    constexpr int digits = 11;
    addText("phoneNum_inputDes");
    const auto field = addField("number", digits);
    field->setText(UIdentity::instance().getSendMsgPhone());
    field_ = field;
    addLine();
    addText("sendMsgTip", 4);
}

void ModifyPhoneNumWin::confirm()
{
    const std::string number = field_.lock()->text();
    if (!rules::isPhoneNumber(number)) return FlyBox::addFlyMsg(Languages::getLanguage("invalidPhoneNum"), NAME);
    DoTongjiAction::activateTongji(DoTongjiAction::TYPE_SENDMSG, 1, number);
    close();
}

} // namespace game
