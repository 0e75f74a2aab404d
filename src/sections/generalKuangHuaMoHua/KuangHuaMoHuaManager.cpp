#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"

#include "basic/fight/manager/MHTextureManager.h"
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

using rt::Key;
using rt::Value;

// --- The settings

int KuangHuaMoHuaManager::getCurShiQi() const
{
    const int day = GTimer::instance().getTmMonthDate(GTimer::NOW) + 1; // the clock counts them from 0
    return rules::transformationPhase(clientTables(), day);
}

Value KuangHuaMoHuaManager::getPropIdWithGid(const Key& genId, int kmType) const
{
    return rules::transformationItems(clientTables(), genId, kmType, false);
}

Value KuangHuaMoHuaManager::getPropIdWithGid3(const Key& genId, int kmType) const
{
    return rules::transformationItems(clientTables(), genId, kmType, true);
}

Key KuangHuaMoHuaManager::getskillIdWithGid(const Key& genId) const
{
    return rules::transformationSkill(clientTables(), genId);
}

std::string KuangHuaMoHuaManager::getMHTextureWithGid(const Key& genId) const
{
    return MHTextureManager::getMHTextureWithGid(genId);
}

Key KuangHuaMoHuaManager::getKmHeChengCost(int kmType, int kmLevel) const
{
    return rules::transformationCostId(clientTables(), kmType, kmLevel);
}

// --- Requests

void KuangHuaMoHuaManager::onBeginKMGenId(const Key& genZhuKey, const Key& genHeKey, const Key& propKey,
                                          int kmType) const
{
    sendHome(
        NetCCmdType::DO_KUANGHUA_MOHUA_ACTION,
        {{"type", BEGIN}, {"kmType", kmType}, {"genZhuKey", genZhuKey}, {"genHeKey", genHeKey}, {"propKey", propKey}});
}

void KuangHuaMoHuaManager::onKMSkillLvUp(const Key& genKey, int kmType, const Value& price) const
{
    sendHome(NetCCmdType::DO_KUANGHUA_MOHUA_ACTION,
             {{"type", RAISE_SKILL}, {"genKey", genKey}, {"kmType", kmType}, {"price", price}});
}

void KuangHuaMoHuaManager::send(Request type, int kmType)
{
    sendHome(NetCCmdType::DO_KUANGHUA_MOHUA_ACTION, {{"type", type}, {"kmType", kmType}});
}

} // namespace game
