#include "basic/MainShell.h"
#include "basic/account/SessionShell.h"
#include "basic/usrdtsystem/UMail.h"
#include "sections/Screens.h"
#include "sections/mail/MailListWindow.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/showMissList/ShowMissList.h"

namespace game {

namespace {

std::optional<std::string> firstUnreadTitle()
{
    const auto mail = UMail::instance().getFirstUnreadMail();
    return mail ? std::optional(mail->title()) : std::nullopt;
}

} // namespace

void fillMailSeams()
{
    UMail* mails = &UMail::instance();
    SessionShell::forceReqtRefreshMailList = rt::handler(mails, &UMail::forceReqtRefreshMailList);
    MainShell::isMailBtnRedPoint = rt::handler(mails, &UMail::isMailBtnRedPoint);
    MainShell::getFirstUnreadMailTitle = rt::handler(&firstUnreadTitle);
    MainShell::setLitterMailPrize = rt::handler(mails, &UMail::setLitterMailPrize);
    MainBtn::add({.key = "mail",
                  .param = [] { return MailListWindow::createParam(); },
                  .redPoint = [] { return UMail::instance().isMailBtnRedPoint(); }});

    ShowMissList* list = &ShowMissList::instance();
    MainShell::getTipObj = rt::handler(list, &ShowMissList::getTipObj);
    MainShell::getScMissTip = rt::handler(list, &ShowMissList::getScMissTip);
    MainShell::doOutObj = rt::handler(list, &ShowMissList::doOutObj);
    MainShell::setUsrCookieRwdid = rt::handler(&ShowMissList::setUsrCookieRwdid);
    MainBtn::add({.key = "cityMissions", .param = &ShowMissList::createParam, .redPoint = &ShowMissList::hasPrize});
}

} // namespace game
