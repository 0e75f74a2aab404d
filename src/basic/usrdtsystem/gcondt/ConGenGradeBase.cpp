/*
 * Prices a general's next grade through the shared rule.
 */
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"

#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"

namespace game {

rt::Value ConGenGradeBase::getGenToNextGradeCost(const rt::Key& genId, int grade, const rt::Value& custCfg) const
{
    // The item count is read at each call, so a kept result may go stale.
    return rules::gradeCost(clientTables(), genId, conGenBase->getGenCfg(genId, custCfg), grade,
                            uPropBase->getPropNum(rules::lesserGradeOrderId));
}

} // namespace game
