#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/dianjiangtai/RosterShell.h"
#include "sections/genMsgCmpt/GenMsgListMod.h"
#include "sections/general/GenCommands.h"
#include "sections/general/GenDetail.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GeneralDetailNewBox.h"
#include "sections/general/GeneralXiuZhengBox.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Generals = RosterShell::Generals;

// With the roster's list he offers all that can be done with him.
Value forPopUp(const rt::Ref<General>& general, const Generals& pages)
{
    return GenDetail::createParam(general, pages.empty() ? GenDetail::TYPE_SHOW : GenDetail::TYPE_ROSTER, {}, 0, pages);
}

Value forRest(const rt::Ref<General>& general)
{
    return GeneralXiuZhengBox::createParam(general->area(), general->genKey(), general);
}

void completeTasks(const Generals& generals) { GenCommands::taskReqCommands(generals, GenCommands::COMPLETE); }

int staminaOfWine(const Key& propId) { return GenCommands::getWineTlWithLv(GenCommands::getWineLvWithPropId(propId)); }

} // namespace

void fillGeneralSeams()
{
    GameShell::createGenMsgListParam = rt::handler(&GenMsgListMod::createParam);
    GameShell::getWineTl = rt::handler(&staminaOfWine);
    RosterShell::createGenMainDetailWindow2Param = rt::handler(&GenMainDetailWindow2::createParam);
    RosterShell::createGeneralDetailNewBoxParam = rt::handler(&GeneralDetailNewBox::createParam);
    RosterShell::createGenDetailParam = rt::handler(&forPopUp);
    RosterShell::createGeneralXiuZhengBoxParam = rt::handler(&forRest);
    RosterShell::completeTasks = rt::handler(&completeTasks);
    RosterShell::multyTaskStart = rt::handler(&GenCommands::multyTaskStart);
}

} // namespace game
