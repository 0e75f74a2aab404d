// What the player has been granted beyond his VIP level: each a count, or 1 for a right.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/base/UDtBase.h"
#include "runtime/value/Convert.h"

namespace game {

class UPrivilege final : public UDtBase
{
public:
    static constexpr auto NAME = "UPrivilege";
    static UPrivilege& instance() { return rt::singleton<UPrivilege>(); }

    static constexpr auto BIOGRAPHY_EXT_COMP_NUM = "biographyExtCompNum", COFFER_EXT_LMT = "cofferExtLmt",
                          BARN_EXT_LMT = "barnExtLmt", FHT_FUHUO_EXT_TIMES_LMT = "fhtFuHuoExtTimesLmt",
                          QIUXIAN_YB_HALF_PRICE = "qiuXianYBHalfPrice", DYQC_EXT_NUM_LMT = "dyqcExtNumLmt",
                          JPSX_200YB = "jpsx200YB", DM_RWD_DOUBLE = "dmRwdDouble",
                          YDP_PINGJIA_RWD_DOUBLE = "ydpPingJiaRwdDouble";

    int getPrivilege(const rt::Key& key) const { return rt::toInt(mainBlock().privilege(key)); }

private:
    friend UPrivilege& rt::singleton<UPrivilege>();
    UPrivilege() = default;
};

} // namespace game
