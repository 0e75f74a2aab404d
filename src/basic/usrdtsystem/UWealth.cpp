/*
 * Tells whether the player can pay a cost, given as a list or as the id of a package, which is
 * first turned into its list.
 */
#include "basic/usrdtsystem/UWealth.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

namespace game {

bool UWealth::tryRemoveIndexCostToUsrWealth(const rt::Key& costId) const
{
    const rt::Value cost = conRwdListBase->getRealRwdList(costId);
    // The message is all that is done here for an unknown id; the call below then gives false.
    if (cost.isNull()) GameShell::showMsg(ConLanguageBase::getLanguage("rwdCost_IdError") + costId.text(), NAME, {});
    return tryRemoveCostFromUsrWealth(cost);
}

bool UWealth::tryRemoveCostFromUsrWealth(const rt::Value& costArr) const
{
    return !costArr.isNothing() && GRwdCost::isUsrWealthEnough(costArr, true);
}

} // namespace game
