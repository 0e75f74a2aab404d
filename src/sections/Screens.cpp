#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillChapterSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
    fillWorldMapSeams();
}

} // namespace game
