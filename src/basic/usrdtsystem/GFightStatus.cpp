#include "basic/usrdtsystem/GFightStatus.h"

#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Strength.h"

namespace game {

rt::Value GFightStatus::getGenStatusChg(General& target, General& star, const rt::Key& typeKey) const
{
    return rules::starBonus(clientTables(), typeKey, target.genStatus().strength(), star.genStatus().strength());
}

} // namespace game
