// The store of an area's public data. It has only its life cycle: what reads them stands in AreaDt and AreaMission.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class AreaIDDt final : public UDtBase
{
public:
    static AreaIDDt& instance() { return rt::singleton<AreaIDDt>(); }

private:
    friend AreaIDDt& rt::singleton<AreaIDDt>();
    AreaIDDt() = default;
};

} // namespace game
