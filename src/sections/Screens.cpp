#include "sections/Screens.h"

namespace game {

void enterScreens()
{
    fillActivitySeams();
    fillAuctionSeams();
    fillArenaSeams();
    fillChannelSeams();
    fillChapterSeams();
    fillChatSeams();
    fillCollectionSeams();
    fillGeneralSeams();
    fillFightSeams();
    fillHelpSeams();
    fillIngotDrawSeams();
    fillLevelSeams();
    fillLoginSeams();
    fillMailSeams();
    fillMainWindowSeams();
    fillMessageSeams();
    fillQuestSeams();
    fillRosterSeams();
    fillPackSeams();
    fillPropSeams();
    fillRechargeSeams();
    fillRwdBoxSeams();
    fillTeachingSeams();
    fillTransformationSeams();
    fillWorldMapSeams();
}

} // namespace game
