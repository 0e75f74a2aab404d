// The goods of a shop as a scrolling grid of cards. CardGrid.h shows the use.
#pragma once

#include "basic/component/card/CardGrid.h"
#include "basic/component/good/GoodCard.h"
#include "component/UiBaseConfig.h"

namespace game {

class GoodIconMultiGroup final : public PooledDisplay<GoodIconMultiGroup, CardGrid>
{
public:
    static constexpr auto NAME = "GoodIconMultiGroup";

    void resetGoodIconGroup(const std::vector<rt::Ref<Good>>& goods)
    {
        resetGroups(rt::array({listOf(goods)}), UiBaseConfig::verSpace1());
    }

private:
    Drawn drawCard(const rt::Value& item) const override
    {
        const auto goodCard = GoodCard::getGoodCard();
        goodCard->resetGoodCard(item.as<Good>());
        return {goodCard, goodCard->good() ? goodCard->good()->id() : rt::Key()};
    }
};

} // namespace game
