#include "sections/mainWindow/MainWindow.h"

#include "core/Sections.h"
#include "utils/Notice.h"

namespace game {

const rt::Key MainWindow::NAME{"MainWindow"};
const rt::Key MainWindow::EVT_MAIN_WINDOW_SHOWING{"EVT_MAIN_WINDOW_SHOWING"};

void MainWindow::resetMainWindow()
{
    if (Sections::isJumpBackExist("worldMap")) {
        Sections::clearWaitSecParamList();
        Sections::backToCustSection("worldMap");
    } else {
        Sections::clearSectionList(true);
        Sections::prepareSection("TopBar", {}, NAME);
        Sections::actSection("worldMap", {}, NAME);
    }
    Notice::dispatchEvent(EVT_MAIN_WINDOW_SHOWING);
}

void MainWindow::clearMainWindow() { Sections::clearPreparedSectionList(true); }

} // namespace game
