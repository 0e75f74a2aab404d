// The player's VIP points, the level that they make, and what the level allows him.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UVip final : public UDtBase
{
public:
    static constexpr auto NAME = "UVip";
    static UVip& instance() { return rt::singleton<UVip>(); }

    int getUsrVipIntegral() const;
    int getUsrVipLv() const;
    int getUsrVipTopLv() const;
    bool isUsrVipTopLv() const { return getUsrVipLv() >= getUsrVipTopLv(); }

    // --- The bar to the next level, which is full at the top
    int getUsrCurVipLvExtVipIntegral() const;
    int getUsrCurVipLvToNextLvMaxIntegral() const;

    // --- Privileges
    rt::Value getUsrVipKeyIndexVal(const rt::Key& valKey) const;
    int getGenNumLimit() const;

    // --- Changing the client's copy. Points stop at 0; it gives the change that was made.
    int changeUsrVipIntegral(int vipIntegralOffset);
    void addToUsrVipIntegral(int addVipIntergral) { changeUsrVipIntegral(std::abs(addVipIntergral)); }

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UVip& rt::singleton<UVip>();
    UVip() = default;
};

} // namespace game
