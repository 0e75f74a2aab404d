/*
 * Answers the questions about biographies that need other tables as well: a daily limit by VIP
 * level, a general's least grade and the cost of entry, the last two worked out by the shared
 * rules.
 */
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"

#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"

namespace game {

using rt::Key;
using rt::Value;

int ConBiographyBase::getBioBatDayComNumLmt(int vipLv) const
{
    return rt::toInt(conVipBase->getKeyValDtIndexVal("liezhuanDayTimes", vipLv));
}

int ConBiographyBase::getGenToBattleMinGdLmt(const Key& genId, const Value& custCfg) const
{
    return rules::gradeForBiography(clientTables(), conGenBase->getGenCfg(genId, custCfg));
}

rules::EntryCost ConBiographyBase::getBioBatEnterCost(const Key& batId, const Key& chiefId,
                                                      const std::vector<Key>& genIds, const std::vector<Value>& genCfgs,
                                                      int fightType) const
{
    std::vector<rules::Entrant> army;
    // Records match generals by position: with three ids and one record, the second and third go
    // in with an empty value.
    for (std::size_t i = 0; i < genIds.size(); ++i)
        army.push_back({genIds[i], i < genCfgs.size() ? genCfgs[i] : Value()});
    return rules::entryCost(clientTables(), batId, chiefId, std::move(army), fightType == 1);
}

} // namespace game
