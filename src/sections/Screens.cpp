#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillAuctionSeams();
    fillChannelSeams();
    fillChapterSeams();
    fillChatSeams();
    fillCollectionSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillHelpSeams();
    fillIngotDrawSeams();
    fillKingSeams();
    fillLoginSeams();
    fillMailSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillRosterSeams();
    fillPackSeams();
    fillPropSeams();
    fillRwdBoxSeams();
    fillWorkshopSeams();
    fillStarSeams();
    fillTransformationSeams();
    fillWorldMapSeams();
}

} // namespace game
