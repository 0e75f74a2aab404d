#include "sections/login/ui/ServerCard.h"

#include "basic/ApplicationConfigure.h"
#include "basic/account/SessionShell.h"
#include "runtime/display/TextMarkup.h"
#include "sections/login/Login.h"
#include "sections/login/ui/SelectAccount.h"
#include "utils/Channel.h"

namespace game {

void askForServers(const Servers::RefreshHandler& handler)
{
    Servers::refreshServers(Channel::source(), ApplicationConfigure::CLIENT_VER, handler);
}

ServerCard::ServerCard(const rt::Key& module, const rt::Handler<void()>& tapped)
{
    card_->setExtKey(module.text() + "_server");
    card_->resetSvrCardBtn("", rt::handler(this, [tapped] { tapped(); }));
    card_->setIsHuanQu(true);
    card_->resetExtKey();
    addChild(card_.ref());
    Servers::addServerChangeHandler(rt::handler(this, &ServerCard::refresh));
    refresh();
}

void ServerCard::refresh()
{
    const auto& server = Servers::curServer();
    card_->setSvrName(server ? rt::plainText(server->name) : "");
    card_->setSvr_state(server ? server->dotState : ServerDotState::FLUENCY);
    head_.reset();
    card_->setX(-card_->width() / 2);
    if (!server || server->usersObjArr.size() < 2) return;

    head_ = HeadUidIconItem::borrow();
    head_->resetUseIcon(server->usersObjArr[0], rt::handler(this, &ServerCard::chooseRole));
    const double gap = 2 * UiBaseConfig::leftGap4();
    card_->setX(-(card_->width() + gap + head_->btnWidth()) / 2);
    head_->moveTo(card_->x() + card_->width() + gap, (card_->height() - head_->height()) / 2);
    addChild(head_.ref());
}

void ServerCard::chooseRole()
{
    SelectAccount::instance().show(Servers::curServer(), rt::handler(this, &ServerCard::onChosen));
}

void ServerCard::onChosen(int type)
{
    SelectAccount::instance().dispose();
    if (type == SessionShell::CONFIRMED) Login::instance().resetHeadIcon();
}

} // namespace game
