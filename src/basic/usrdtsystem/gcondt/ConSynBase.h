// The recipes of the forge: {type, power, name, icon, inFun, lowVer, inPackId, outPackId, maxSynNum} by their ids.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConSynBase final : public ConTable<ConSynBase>
{
public:
    static constexpr ConAbout about{"ConSynBase"};

    rt::Value getHechengCfg() const { return ConPart{"synCfg"}(); }
};

} // namespace game
