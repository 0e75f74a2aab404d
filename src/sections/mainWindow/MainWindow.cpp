#include "sections/mainWindow/MainWindow.h"

#include "basic/component/back/BackGround.h"
#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "core/Sections.h"
#include "sections/chapter/Chapter.h"
#include "sections/createcustgeneral/CreateCustGeneral.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/mainWindow/MainStage.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/mainWindow/otherclass/EnterGameMove.h"
#include "sections/mainWindow/otherclass/GlobalTouchMovie.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"
#include "sections/mainWindow/otherclass/LeftEvtMask.h"
#include "sections/worldmap/WorldMap.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

const rt::Key MainWindow::NAME{"MainWindow"};
const rt::Key MainWindow::EVT_MAIN_WINDOW_SHOWING{"EVT_MAIN_WINDOW_SHOWING"};

namespace {

const rt::Key map{"worldMap"}, wizard{"CreateCustGeneral"};

// --- The steps

void prepareBars()
{
    Sections::clearSectionList(true);
    if (!BottomBar::instance().running()) Sections::prepareSection(BottomBar::NAME, {}, MainWindow::NAME);
    if (!TopBar::instance().running()) Sections::prepareSection(TopBar::NAME, {}, MainWindow::NAME);
    MainStage::init();
}

void openMap(const rt::Arguments& mapActArr)
{
    WorldMap::backCurrentArea(mapActArr.empty() ? rt::Value() : mapActArr[0]);
}

void announce()
{
    LeftEvtMask::instance().init();
    HalfWinMask::instance().init();
    Sections::tryDispatchEvt(true); // a window may have opened with the map, before them
    Notice::dispatchEvent(MainWindow::EVT_MAIN_WINDOW_SHOWING);
}

void askForKing()
{
    MainWindow::createWindowShowed = true;
    if (Verifying::isShowCreateGen() && !UIdentity::instance().getCustMasterGenKey()) {
        if (BanHaoVerifying::isShowCreateGen()) return void(Sections::show(wizard, MainWindow::NAME, rt::record()));
        CreateCustGeneral::createDefaultMaster();
    }
    UMission::instance().tryRunSectionMiss();
    // For who has left on the way there. A fight that goes on may be that mission's.
    if (!MapShell::isNormalFightExist()) TouchGuideManager::show(Chapter::nextMission());
}

// Most windows and panels stand on one of these two grounds. They are held for the whole run, so that no window has to
// wait for its ground.
void keepWindowGrounds()
{
    auto& backCache = rt::singleton<std::vector<rt::Ref<BackGround>>>();
    if (!backCache.empty()) return;
    for (const int type : {3, 0})
        backCache.emplace_back(BackGround::getObject())->resetBackGround(type);
}

} // namespace

void MainWindow::resetMainWindow(const rt::Value& mapActArr, bool enterGame)
{
    if (Sections::isJumpBackExist(map)) {
        if (Sections::isJumpBackExist(wizard)) return;
        const bool isKingDue = Sections::isWaiting(wizard); // behind a box
        Sections::clearWaitSecParamList(true);
        Sections::backToCustSection(map);
        if (isKingDue) Sections::show(wizard, NAME, rt::record());
        Notice::dispatchEvent(EVT_MAIN_WINDOW_SHOWING);
        return;
    }
    if (enterGame) {
        BattlePlayer::getBattlePlayer({PAniPms::getFunCall(0, rt::handler(&prepareBars)),
                                       PAniPms::getFunCall(1, rt::handler(&openMap), mapActArr),
                                       PAniPms::getFunCall(2, rt::handler(&announce)),
                                       PAniPms::getFunCall(5, rt::handler(&askForKing))},
                                      NAME);
    } else {
        prepareBars();
        WorldMap::backCurrentArea(mapActArr);
        announce();
    }
    keepWindowGrounds();
}

void MainWindow::clearMainWindow()
{
    createWindowShowed = false;
    MainStage::dispose();
    Sections::clearPreparedSectionList(true);
    LeftEvtMask::instance().release();
    HalfWinMask::instance().release();
    BattlePlayer::clearPlayers(NAME);
    hideEnterGameMove();
}

bool MainWindow::isEntering() { return !createWindowShowed || EnterGameMove::instance().isShow(); }

void MainWindow::showEnterGameMove() { EnterGameMove::instance().show(); }

void MainWindow::hideEnterGameMove() { EnterGameMove::instance().hide(); }

void MainWindow::resetGlobalTouchMovie() { GlobalTouchMovie::instance().show(); }

} // namespace game
