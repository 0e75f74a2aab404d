/*
 * Tells whether the item table holds anything, and gives an item's icon path and selling reward.
 */
#include "basic/usrdtsystem/gcondt/ConPropBase.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/GRwdCost.h"

namespace game {

bool ConPropBase::hasItems() const
{
    // One record is enough; entries of another kind do not count.
    for (const auto& [id, row] : items().entries())
        if (row.isRecord()) return true;
    return false;
}

std::string ConPropBase::getPropIconUrl(const rt::Key& propId) const
{
    return LocalResPath::getPropIconPath(getPropIconId(propId));
}

rt::Value ConPropBase::getPropBaseRwd(const rt::Key& propId) const
{
    return GRwdCost::getMoneyFoodParam(getPropSellPrize(propId));
}

} // namespace game
