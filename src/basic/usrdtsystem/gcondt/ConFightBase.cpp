#include "basic/usrdtsystem/gcondt/ConFightBase.h"

#include "basic/verifying/BanHaoVerifying.h"

namespace game {

void ConFightBase::initFun()
{
    ConTable::initFun();
    const rt::Value all = show();
    const auto get = [&](const char* key) { return all[key].orElse(nullptr); };
    start_ = {.weaponData = all["weaponData1"].orElse(get("weaponData")),
              .arpgWeaponData = get("arpgWeaponData"),
              .flagCfg = get("flagCfg"),
              .flagHeightCfg = get("flagHeightCfg"),
              .flagPvpHeightCfg = get("flagPvpHeightCfg"),
              .pvpCityPian = get("pvpCityPian"),
              .canWomen =
                  BanHaoVerifying::isFightCanWomen() && !ConPart{"basicPub", "auditingOpen"}("noFightskPic").truthy()};
}

} // namespace game
