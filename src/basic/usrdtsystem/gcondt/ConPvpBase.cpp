#include "basic/usrdtsystem/gcondt/ConPvpBase.h"

#include "basic/usrdtsystem/AreaDt.h"
#include "utils/user/RootKey.h"

namespace game {

// Worlds of the new kind say so themselves.
rt::Value ConPvpBase::getPvpStartCity() const
{
    const rt::Value isNew =
        AreaDt::instance().getKeysVal(UserData::pvpKey(), RootKey::BASIC, "pvpPeriodObj", "isNewPvp2");
    return settings(isNew.truthy() ? "startFightCity1" : "startFightCity");
}

} // namespace game
