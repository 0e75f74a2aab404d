#include "basic/usrdtsystem/gcondt/ConFtAttr.h"

#include "basic/usrdtsystem/rules/fight/Fighters.h"

namespace game {

using rt::Key;
using rt::Value;

Value ConFtAttr::getFtAttrCfg(const Key& ftAttrId) const
{
    return rt::deepCopy(BINroleAttribute::getObject(ftAttrId)).orElse(rt::record());
}

Value ConFtAttr::createOneObj(const Key& ftAttrId, double basicRatio, double hpRatio) const
{
    return createOneObjFromObjCfg(getFtAttrCfg(ftAttrId), basicRatio, hpRatio);
}

Value ConFtAttr::createOneObjFromObjCfg(const Value& fighter, double basicRatio, double hpRatio) const
{
    return rules::scaledFighter(fighter, basicRatio, hpRatio);
}

} // namespace game
