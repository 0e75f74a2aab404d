/*
 * Adds the help button to the main window; it opens the whole book, while MapSwitches decides
 * whether it shows.
 */
#include "sections/Screens.h"
#include "sections/gameSetting/MapSwitches.h"
#include "sections/help/HelpView.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillHelpSeams()
{
    MainBtn::add(
        {.key = "help", .param = [] { return HelpView::createParam("worldMap"); }, .shown = &MapSwitches::showsHelp});
}

} // namespace game
