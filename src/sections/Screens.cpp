#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillRwdBoxSeams();
}

} // namespace game
