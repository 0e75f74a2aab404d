#include "sections/Screens.h"

#include "ane/IDFAManager.h"
#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/account/Account.h"
#include "basic/account/SessionShell.h"
#include "basic/language/Languages.h"
#include "basic/stream/StreamWrapper.h"
#include "core/Sections.h"
#include "sections/login/ProgressBar.h"
#include "sections/mainWindow/MainWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

const rt::Key application{"Application"};

// --- Messages
void tell(const rt::Key& text) { MsgBox::addMsg(Languages::getLanguage(text), application); }
void ask(const rt::Key& text, const rt::Handler<void()>& confirmed)
{
    MsgBox::addConfirmMsg(Languages::getLanguage(text), application, "", confirmed);
}
void fly(const std::string& text) { FlyBox::addFlyMsg(text, application); }
void addMsg(const std::string& text, std::string_view requester, const rt::Value& buttons,
            const MsgBox::Handler& answer)
{
    MsgBox::addMsg(text, rt::Key(requester), "", buttons, answer);
}

// --- The progress bar
bool isProgressShown() { return ProgressBar::instance().show(); }
void refreshProgressMsg(const std::string& text) { ProgressBar::instance().refreshMsg(text); }
void showProgress(double percent, const std::string& text, int frames)
{
    ProgressBar::showProgress(application, percent, text, frames);
}
void hideProgress(const rt::Handler<void()>& hidden) { ProgressBar::hideProgress(application, true, 5, hidden); }

// --- Services
void reconnect() { StreamWrapper::instance().Reconnect(); }
void playSound(const std::string& name) { SoundManager::instance().PlaySound(name); }
void openGates() { playSound("sou_luosheng"); } // this main window does not move yet

} // namespace

void enterScreens()
{
    using Shell = ApplicationShell;
    Shell::tell = rt::handler(&tell);
    Shell::ask = rt::handler(&ask);
    Shell::addFlyMsg = rt::handler(&fly);
    Shell::isProgressShown = rt::handler(&isProgressShown);
    Shell::showProgress = rt::handler(&showProgress);
    Shell::refreshProgressMsg = rt::handler(&refreshProgressMsg);
    Shell::hideProgress = rt::handler(&hideProgress);
    Shell::resetMainWindow = rt::handler(&MainWindow::resetMainWindow);
    Shell::clearMainWindow = rt::handler(&MainWindow::clearMainWindow);
    Shell::clearAccount = rt::handler(&Account::clear);
    Shell::reconnect = rt::handler(&reconnect);
    Shell::playSound = rt::handler(&playSound);
    Shell::showEnterGameMove = rt::handler(&openGates);
    SessionShell::addMsg = rt::handler(&addMsg);
    SessionShell::getIDFA = rt::handler(&IDFAManager::getIDFA);
    SessionShell::backToGameMainWindow = rt::handler(&Application::backToGameMainWindow);
}

} // namespace game
