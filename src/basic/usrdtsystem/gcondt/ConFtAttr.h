// The enemies of activities: prepared fighters, made stronger or weaker for each fight.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINroleAttribute.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConFtAttr final : public ConTable<ConFtAttr>
{
public:
    static constexpr ConAbout about{"ConFtAttr", {"roleAttribute", &BINroleAttribute::reset, false, true}};

    // A new record of all that the fighter has: attributes times the basic ratio, life times the other, both cut. Empty
    // for an id without a fighter.
    rt::Value createOneObj(const rt::Key& ftAttrId, double basicRatio, double hpRatio) const;
    rt::Value createOneObjFromObjCfg(const rt::Value& fighter, double basicRatio, double hpRatio) const;
};

} // namespace game
