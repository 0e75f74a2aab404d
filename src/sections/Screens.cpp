#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRwdBoxSeams();
}

} // namespace game
