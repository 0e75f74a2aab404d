#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillChapterSeams();
    fillGeneralSeams();
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
    fillWorldMapSeams();
}

} // namespace game
