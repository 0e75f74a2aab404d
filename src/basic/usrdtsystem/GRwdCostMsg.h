// Tells the player what he lacks most, and leads him to where it is got.
#pragma once

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class GRwdCostMsg final : public UDtBase
{
public:
    static constexpr auto NAME = "GRwdCostMsg";
    static GRwdCostMsg& instance() { return rt::singleton<GRwdCostMsg>(); }

    // What "lackInfo" has words for comes first; then wealth, items, generals, pieces; among equals the earlier one.
    void reportWealthLackMsg(const std::vector<GRwdCost::Lack>& lackArr) const;

private:
    friend GRwdCostMsg& rt::singleton<GRwdCostMsg>();
    GRwdCostMsg() = default;
};

} // namespace game
