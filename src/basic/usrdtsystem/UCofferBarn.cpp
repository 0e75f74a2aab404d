#include "basic/usrdtsystem/UCofferBarn.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConCofferBarn.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Wealth.h"

namespace game {

namespace {
constexpr auto vipBound = "warehouseMaxLvNum"; // counts levels from 1
}

struct UCofferBarn::Building
{
    rules::Storehouse house;
    const char *holds, *setter;

    int topLevel() const { return rt::toInt(clientTables().settings(house.settings)["topLv"]); }
};
const UCofferBarn::Building UCofferBarn::coffer{rules::coffer, "gameMoney", "setUsrCofferLv"};
const UCofferBarn::Building UCofferBarn::barn{rules::barn, "food", "setUsrBarnLv"};

std::string UCofferBarn::getUsrCofferUpLvCost() const { return conCofferBarnBase->getCofferUpLvCost(getUsrCofferLv()); }
std::string UCofferBarn::getUsrBarnUpLvCost() const { return conCofferBarnBase->getBarnUpLvCost(getUsrBarnLv()); }

int UCofferBarn::levelOf(const Building& building) { return rt::toInt(mainBlock()[building.house.level]); }

int UCofferBarn::capOf(const Building& building, int level)
{
    return rules::capOf(clientTables(), building.house, mainBlock(), level);
}

bool UCofferBarn::isFull(const Building& building)
{
    return rt::toInt(mainBlock()[building.holds]) >= capOf(building, OWN_LEVEL);
}

int UCofferBarn::canRise(const Building& building)
{
    const int level = levelOf(building);
    if (level >= rt::toInt(uVipBase->getUsrVipKeyIndexVal(vipBound)) - 1) return UPLV_RST_REACH_VIP_LMT_LV;
    return level >= building.topLevel() ? UPLV_RST_REACH_TOP_LV : UPLV_RST_LEGAL;
}

int UCofferBarn::nextVip(const Building& building)
{
    if (canRise(building) != UPLV_RST_REACH_VIP_LMT_LV) return uVipBase->getUsrVipLv();
    const rt::Value bounds = conVipBase->getVipInfoCfgKeyValDt(vipBound);
    for (int vip = 0; vip < bounds.size(); ++vip)
        if (rt::toInt(bounds[vip]) - 1 > levelOf(building)) return vip;
    return -1;
}

void UCofferBarn::check(const Building& building, int level, int logic)
{
    if (level >= 0 && level <= building.topLevel()) return;
    uDtBase->reportErrorLog(logic, rt::textOf(building.setter, " inlegal !!!"),
                            rt::textOf(building.house.level, " = ", level));
}

} // namespace game
