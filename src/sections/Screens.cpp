#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
    fillWorldMapSeams();
}

} // namespace game
