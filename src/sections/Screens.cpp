#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillChapterSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillHelpSeams();
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
    fillWorldMapSeams();
}

} // namespace game
