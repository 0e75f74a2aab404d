#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/atvList/AtvListWindow.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

namespace {

void runUsrMission(const rt::Key& missId) { AtvRunning::runUsrMission(missId); }

} // namespace

void fillActivitySeams()
{
    GameShell::runUsrMission = rt::handler(&runUsrMission);
    MainBtn::add({.key = "newActList",
                  .param = [] { return AtvListWindow::createParam(); },
                  .redPoint = [] { return AtvListWindow::isAtvLingjiang() || AtvListWindow::isFuLiRwding(); }});
}

} // namespace game
