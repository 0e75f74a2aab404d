#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillChapterSeams();
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
    fillWorldMapSeams();
}

} // namespace game
