#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"

#include "basic/usrdtsystem/gcondt/ConGenBase.h"

namespace game {

using rt::Key;
using rt::Value;

Value ConGenEquBase::getGenCellEquTypeList(const Key& genId, const Key& cellKey, const Value& custCfg) const
{
    return rules::typesForCell(clientTables(), conGenBase->getGenCfg(genId, custCfg), cellKey);
}

std::vector<std::string> ConGenEquBase::getGenCellEquTypeListNameStr(const Key& genId, const Key& cellKey,
                                                                     const Value& custCfg) const
{
    const Value all = getEquTypeNameArr(cellKey);
    std::vector<std::string> names;
    for (const Value type : getGenCellEquTypeList(genId, cellKey, custCfg).items())
        names.push_back(textOrEmpty(all[type]));
    return names;
}

bool ConGenEquBase::isGenCellEquLegal(const Key& genId, const Key& cellKey, const Key& propId,
                                      const Value& custCfg) const
{
    return rules::fitsCell(clientTables(), conGenBase->getGenCfg(genId, custCfg), cellKey, propId);
}

} // namespace game
