#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/shells/MissionShell.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "core/Sections.h"
#include "sections/Screens.h"
#include "sections/atvList/WaitingSrvCmd.h"
#include "sections/guide/TouchGuide.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/mainWindow/MainWindow.h"
#include "sections/mainWindow/SmallRwdFly.h"
#include "sections/mainWindow/TipMainBtns.h"
#include "sections/mainWindow/otherclass/GlobalTouchMovie.h"
#include "sections/message/Turns.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "utils/Notice.h"

namespace game {

namespace {

void showSection(const rt::Key& screen, const rt::Value& parameter, const rt::Key& requester)
{
    Sections::show(screen, requester, parameter);
}

// Back on the map, no window shows what was deleted any more.
void onSections()
{
    const auto section = Sections::nearActSection();
    if (section && section == Sections::getSection("worldMap")) UsrDtSystem::instance().doWaitingDisposes();
}

bool doesSomethingComeFirst()
{
    return WaitingSrvCmd::instance().isMoreToCome() || Sections::isWaitingListExist() || !isTurnOf(Turn::STORY) ||
           EffectState::state(); // the map would refuse the story
}

bool isCreateWindowShowed() { return MainWindow::createWindowShowed; }
void tellAnalytics() { Application::talkingDataUpdate(); }

rt::Key curSectionName()
{
    const auto section = Sections::nearActSection();
    return section ? section->name() : rt::Key();
}

} // namespace

void fillMainWindowSeams()
{
    ApplicationShell::resetMainWindow = rt::handler(&MainWindow::resetMainWindow);
    ApplicationShell::clearMainWindow = rt::handler(&MainWindow::clearMainWindow);
    ApplicationShell::showEnterGameMove = rt::handler(&MainWindow::showEnterGameMove);
    ApplicationShell::resetGlobalTouchMovie = rt::handler(&MainWindow::resetGlobalTouchMovie);
    TouchPoints::ignored = rt::handler(&GlobalTouchMovie::instance(), &GlobalTouchMovie::draw);
    MissionShell::createWindowShowed = rt::handler(&isCreateWindowShowed);
    GameShell::refreshBottomOnce = rt::handler(&BottomBar::instance(), &BottomBar::refreshBottomOnce);
    RewardShell::playSmallRwd = rt::handler(&SmallRwdFly::instance(), &SmallRwdFly::playSmallRwd);
    GameShell::talkingDataUpdate = rt::handler(&tellAnalytics);
    GameShell::curSectionName = rt::handler(&curSectionName);
    MissionShell::isWaitingListExist = rt::handler(&doesSomethingComeFirst);
    GameShell::backToGameMainWindow = rt::handler(&Application::backToGameMainWindow);
    GameShell::backToCustSection = rt::handler(&Sections::backToCustSection);
    GameShell::showSection = rt::handler(&showSection);
    Notice::addEventListener(UsrDtSystem::NAME, Sections::SECTIONS_CHANGED, rt::handler(&onSections));
    TipMainBtns::addMainBtns();
    TouchGuide::instance().enter();
}

} // namespace game
