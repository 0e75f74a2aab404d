// The goods that the caravans buy and sell in each city. A city without any has no market.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConWorldTradeBase final : public ConTable<ConWorldTradeBase>
{
    static constexpr ConPart markets{"worldTrade"};

public:
    static constexpr ConAbout about{"ConWorldTradeBase"};
    static constexpr int TRADE_TYPE_OUT_PUT = 0, TRADE_TYPE_IN_PUT = 1;

    rt::Value getCityGoodsCfg(const rt::Key& cityKey) const { return markets(cityKey); } // by the good's id
    rt::Value getCitySglGoodCfg(const rt::Key& cityKey, const rt::Key& goodId) const
    {
        return markets(cityKey, goodId);
    }
};

} // namespace game
