// What the star general of a fighting team adds to another general. It works without being started.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class General;

class GFightStatus final : public UDtBase
{
public:
    static constexpr auto NAME = "GFightStatus", ADD_JIANG_XING_V1 = "jiangxingV1";
    static GFightStatus& instance() { return rt::singleton<GFightStatus>(); }

    // The change by attribute; null for a kind of bonus that "genAddInfo" does not have.
    rt::Value getGenStatusChg(General& target, General& star, const rt::Key& typeKey) const;

private:
    friend GFightStatus& rt::singleton<GFightStatus>();
    GFightStatus() = default;
};

} // namespace game
