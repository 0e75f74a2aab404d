#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillChannelSeams();
    fillChapterSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillHelpSeams();
    fillLoginSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillPropSeams();
    fillRwdBoxSeams();
    fillWorkshopSeams();
    fillWorldMapSeams();
}

} // namespace game
