// The enemies of activities: prepared fighters, made stronger or weaker for each fight.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINroleAttribute.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConFtAttr final : public ConTable<ConFtAttr>
{
public:
    static constexpr ConAbout about{"ConFtAttr", {"roleAttribute", &BINroleAttribute::reset, false, true}};

    // New records: all that the fighter has, empty for an id without one; and the same with its attributes times the
    // basic ratio and its life times the other, both cut.
    rt::Value getFtAttrCfg(const rt::Key& ftAttrId) const;
    rt::Value createOneObj(const rt::Key& ftAttrId, double basicRatio, double hpRatio) const;
    rt::Value createOneObjFromObjCfg(const rt::Value& fighter, double basicRatio, double hpRatio) const;
};

} // namespace game
