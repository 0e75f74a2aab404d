#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/genMsgCmpt/GenMsgListMod.h"
#include "sections/general/GenCommands.h"

namespace game {

using rt::Key;

namespace {

int staminaOfWine(const Key& propId) { return GenCommands::getWineTlWithLv(GenCommands::getWineLvWithPropId(propId)); }

} // namespace

void fillGeneralSeams()
{
    GameShell::createGenMsgListParam = rt::handler(&GenMsgListMod::createParam);
    GameShell::getWineTl = rt::handler(&staminaOfWine);
}

} // namespace game
