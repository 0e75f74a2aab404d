#include "sections/user/mod/ModifyNickNameWin.h"

#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/rules/Identity.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/display/Spelling.h"
#include "runtime/value/Text.h"

namespace game {

void ModifyNickNameWin::initEvtFun()
{
    SheetBox::initEvtFun();
    listen(Logic87Editor::EVENT, rt::handler(this, [this](const rt::Key&, const rt::Value& proposal) {
               if (const auto field = field_.lock(); field && proposal["data"].isText())
                   field->setText(rt::respelled(proposal["data"].text())); // as he would type it
           }));
}

SheetBox::Look ModifyNickNameWin::draw(Sheet& sheet)
{
    sheet.text(say("nickName_des"));
    const auto dice = sheet.add(QmButton::borrow(QmButtonStyle::iconBtnRefreshgang, "ModifyNickNameWin_random"));
    dice->setMouseEvtFun(rt::handler(&DoUsrAction::dispatchGetNickNameCommand));
    field_ = sheet.field(NAME, {.key = "name", .maxChars = rules::longestNickName(clientTables())}, dice);
    sheet.line();
    if (UAny::instance().getNormalAny(rules::renameCounter) >= 1) {
        sheet.costOf(rules::keyOf(clientTables().settings("user")["changeNickCost"]));
    } else {
        sheet.text(say("nickName_firstFree"));
        sheet.price = rt::array();
    }
    return {.title = say("nickName_set"), .buttons = ownButtons()};
}

void ModifyNickNameWin::confirm()
{
    const auto field = field_.lock();
    if (!rules::isPlainName(field->text())) return refuse("user_invalidchar");
    const auto wanted = decentWords(*field, rt::trim(field->text()), "nickName_invalidName");
    if (!wanted) return;
    if (wanted->empty()) return refuse("nickName_des");
    DoUsrAction::dispatchSetNickNameCommand(*wanted, 0, price());
    close();
}

} // namespace game
