#include "sections/user/mod/ModifyPhoneNumWin.h"

#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/rules/Standing.h"

namespace game {

SheetBox::Look ModifyPhoneNumWin::draw(Sheet& sheet)
{
    constexpr int digits = 11;
    sheet.text(say("phoneNum_inputDes"));
    const auto field = sheet.field(NAME, {.key = "number", .maxChars = digits});
    field->setText(UIdentity::instance().getSendMsgPhone());
    field_ = field;
    sheet.line();
    sheet.text(say("sendMsgTip"), 4);
    return {.title = say("phoneNum_set"), .buttons = ownButtons()};
}

void ModifyPhoneNumWin::confirm()
{
    const std::string number = field_.lock()->text();
    if (!rules::isPhoneNumber(number)) return refuse("invalidPhoneNum");
    DoTongjiAction::activateTongji(DoTongjiAction::TYPE_SENDMSG, 1, number);
    close();
}

} // namespace game
