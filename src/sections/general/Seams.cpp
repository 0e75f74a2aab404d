#include "ani2d/AniResource.h"
#include "basic/shells/GeneralShell.h"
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
    GeneralShell::hasAniKey = rt::handler(&AniResource::hasAniKey);
    GeneralShell::createGenMsgListParam = rt::handler(&GenMsgListMod::createParam);
    GeneralShell::getWineTl = rt::handler(&staminaOfWine);
}

} // namespace game
