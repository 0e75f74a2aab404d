#include "basic/usrdtsystem/UMail.h"
#include "sections/Screens.h"
#include "sections/mail/MailListWindow.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/showMissList/ShowMissList.h"

namespace game {

void fillMailSeams()
{
    MainBtn::add({.key = "mail",
                  .param = [] { return MailListWindow::createParam(); },
                  .redPoint = [] { return UMail::instance().isMailBtnRedPoint(); }});
    MainBtn::add({.key = "cityMissions", .param = &ShowMissList::createParam, .redPoint = &ShowMissList::hasPrize});
}

} // namespace game
