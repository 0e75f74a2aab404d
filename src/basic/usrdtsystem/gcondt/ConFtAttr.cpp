#include "basic/usrdtsystem/gcondt/ConFtAttr.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

Value scaled(const Key& field, const Value& value, double basicRatio, double hpRatio)
{
    static const std::array basic{Key("adf"), Key("agi"), Key("ats"), Key("cmd"), Key("dfs"), Key("frc"), Key("iq")};
    static const std::array life{Key("hp"), Key("maxHp")};
    if (std::ranges::count(basic, field)) return rt::toInt(rt::toNumber(value) * basicRatio);
    return std::ranges::count(life, field) ? Value(rt::toInt(rt::toNumber(value) * hpRatio)) : value;
}

} // namespace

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
    const Value copy = rt::record();
    for (const auto& [field, value] : fighter.entries())
        copy.set(field, scaled(field, value, basicRatio, hpRatio));
    return copy;
}

} // namespace game
