#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/account/SessionShell.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainWindow.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

void playSound(const std::string& name) { SoundManager::instance().PlaySound(name); }
void openGates() { playSound("sou_luosheng"); } // this main window does not move yet

} // namespace

void fillMainWindowSeams()
{
    ApplicationShell::resetMainWindow = rt::handler(&MainWindow::resetMainWindow);
    ApplicationShell::clearMainWindow = rt::handler(&MainWindow::clearMainWindow);
    ApplicationShell::playSound = rt::handler(&playSound);
    ApplicationShell::showEnterGameMove = rt::handler(&openGates);
    SessionShell::backToGameMainWindow = rt::handler(&Application::backToGameMainWindow);
}

} // namespace game
