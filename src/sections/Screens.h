// Hands the services of the screens to those who need them and stand below. Each family of screens fills the handlers
// of its shells (basic/AnyShell.h) in the Seams.cpp of its folder. Mere news needs none: it is a Notice.
#pragma once

namespace game {

void enterScreens(); // at the start, before the first screen

void fillActivitySeams();
void fillAuctionSeams();
void fillArenaSeams();
void fillChannelSeams();
void fillChapterSeams();
void fillChatSeams();
void fillCollectionSeams();
void fillGeneralSeams();
void fillFightSeams();
void fillHelpSeams();
void fillIngotDrawSeams();
void fillLevelSeams();
void fillLoginSeams();
void fillMailSeams();
void fillMainWindowSeams();
void fillMessageSeams();
void fillQuestSeams();
void fillRosterSeams();
void fillPackSeams();
void fillPropSeams();
void fillRechargeSeams();
void fillRwdBoxSeams();
void fillTeachingSeams();
void fillTransformationSeams();
void fillWorldMapSeams();

} // namespace game
