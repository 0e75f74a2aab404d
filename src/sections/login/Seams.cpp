#include "ane/IDFAManager.h"
#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/account/Account.h"
#include "basic/account/SessionShell.h"
#include "basic/stream/StreamWrapper.h"
#include "sections/Screens.h"
#include "sections/login/ProgressBar.h"

namespace game {

namespace {

bool isProgressShown() { return ProgressBar::instance().show(); }
void refreshProgressMsg(const std::string& text) { ProgressBar::instance().refreshMsg(text); }
void showProgress(double percent, const std::string& text, int frames)
{
    ProgressBar::showProgress(Application::NAME, percent, text, frames);
}
void hideProgress(const rt::Handler<void()>& hidden) { ProgressBar::hideProgress(Application::NAME, true, 5, hidden); }

void reconnect() { StreamWrapper::instance().Reconnect(); }

} // namespace

void fillLoginSeams()
{
    ApplicationShell::isProgressShown = rt::handler(&isProgressShown);
    ApplicationShell::showProgress = rt::handler(&showProgress);
    ApplicationShell::refreshProgressMsg = rt::handler(&refreshProgressMsg);
    ApplicationShell::hideProgress = rt::handler(&hideProgress);
    ApplicationShell::clearAccount = rt::handler(&Account::clear);
    ApplicationShell::reconnect = rt::handler(&reconnect);
    SessionShell::getIDFA = rt::handler(&IDFAManager::getIDFA);
}

} // namespace game
