// What differs from server to server: how far generals, cities and VIP levels go, and how well things sell.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConSrvCoreBase final : public ConTable<ConSrvCoreBase>
{
public:
    static constexpr ConAbout about{"ConSrvCoreBase"};

    rt::Value getSrvCoreCfg() const; // with values of its own where the server has none at all
    rt::Value getSrvCoreCfgKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return getSrvCoreCfg()[key].orElse(otherwise);
    }
    int getGenTopLv() const { return rt::toInt(getSrvCoreCfgKeyVal("genTopLv", 19)); }
    int getCityTopLv() const { return rt::toInt(getSrvCoreCfgKeyVal("cityTopLv", 9)); }
    int getVipTopLv() const { return rt::toInt(getSrvCoreCfgKeyVal("vipTopLv", 18)); }
    double getSellTotalCostScale() const { return rt::toNumber(getSrvCoreCfgKeyVal("sellTotalScale", 0.6)); }

protected:
    void disposeFun() override;
    void onConfigRefresh(const rt::Key& notice, const rt::Value& names) override;

private:
    mutable rt::Value present_; // until the next refresh, since a missing table is dear to look for
};

} // namespace game
