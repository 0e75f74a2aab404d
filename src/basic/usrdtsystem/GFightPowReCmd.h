// The fight power that the server recommends for each battle of the biographies, asked for once a day.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class GFightPowReCmd final : public UDtBase
{
public:
    static constexpr auto NAME = "GFightPowReCmd", BIOGRAPHY_FIGHT = "biographyFight";
    static GFightPowReCmd& instance() { return rt::singleton<GFightPowReCmd>(); }

    int getBioFightPowReCmd(const rt::Key& battleId) const; // 0 when there is none
    void tryReqBioFightPowReCmd(bool force = false);
    void refreshTotalFightPowReCmd(const rt::Value& byMode); // the server's answer; it is left empty

protected:
    void disposeFun() override;

private:
    friend GFightPowReCmd& rt::singleton<GFightPowReCmd>();
    GFightPowReCmd() = default;

    rt::Value byMode_ = rt::record();
    std::int64_t askedAt_ = 0;
};

} // namespace game
