// A privilege at the player's VIP level.
#pragma once

#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "utils/user/UserData.h"

namespace game {

inline rt::Value usrVipValue(const rt::Key& privilege)
{
    const auto& vip = ConVipBase::instance();
    return vip.getKeyValDtIndexVal(
        privilege, vip.getVipLvFromVipIntergral(rt::toInt(UserData::getPersonalData("9")["vipIntegral"])));
}

} // namespace game
