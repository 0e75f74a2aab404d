#include "sections/user/mod/ModifyNickNameWin.h"

#include "basic/StringFilterUtils.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/language/Languages.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/rules/Identity.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/value/Text.h"
#include "sections/message/FlyBox.h"

namespace game {

void ModifyNickNameWin::initEvtFun()
{
    FormWin::initEvtFun();
    listen(Logic87Editor::EVENT, rt::handler(this, [this](const rt::Key&, const rt::Value& proposal) {
               if (const auto field = field_.lock(); field && proposal["data"].isText())
                   field->setText(proposal["data"].text());
           }));
}

void ModifyNickNameWin::draw()
{
    addText("nickName_des");
    const auto dice = keep(QmButton::borrow(QmButtonStyle::iconBtnRefreshgang, "ModifyNickNameWin_random"));
    dice->setMouseEvtFun(rt::handler(&DoUsrAction::dispatchGetNickNameCommand));
    field_ = addField("name", rules::longestNickName(clientTables()), dice);
    addLine();
    UAny::instance().getNormalAny(rules::renameCounter) >= 1 ? addPrice() : addText("nickName_firstFree");
}

void ModifyNickNameWin::addPrice()
{
    const auto cost = keep(CostCmpt::borrow());
    cost->setShowTitle(true);
    cost->resetItemsById(rules::keyOf(clientTables().settings("user")["changeNickCost"]));
    add(cost);
    addLine();
}

void ModifyNickNameWin::confirm()
{
    const auto refuse = [](const char* why) { FlyBox::addFlyMsg(Languages::getLanguage(why), NAME); };
    const auto field = field_.lock();
    if (!rules::isPlainName(field->text())) return refuse("user_invalidchar");
    const std::string wanted = StringFilterUtils::instance().stringFilter(rt::trim(field->text()));
    field->setText(wanted);
    if (wanted.empty() || wanted.find('*') != wanted.npos) return refuse("nickName_invalidName");
    DoUsrAction::dispatchSetNickNameCommand(wanted);
    close();
}

} // namespace game
