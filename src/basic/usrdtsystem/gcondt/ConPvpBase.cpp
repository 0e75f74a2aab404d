#include "basic/usrdtsystem/gcondt/ConPvpBase.h"

#include "basic/usrdtsystem/UPvpNewPeriodBase.h"

namespace game {

rt::Value ConPvpBase::getPvpStartCity() const
{
    return settings(UPvpNewPeriodBase::instance().getIsNewPvp() ? "startFightCity1" : "startFightCity");
}

} // namespace game
