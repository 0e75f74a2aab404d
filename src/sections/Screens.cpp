#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillChannelSeams();
    fillChapterSeams();
    fillChatSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillHelpSeams();
    fillIngotDrawSeams();
    fillLoginSeams();
    fillMailSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillPropSeams();
    fillRwdBoxSeams();
    fillWorkshopSeams();
    fillWorldMapSeams();
}

} // namespace game
