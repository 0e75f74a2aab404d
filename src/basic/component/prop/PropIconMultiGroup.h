// Items as a scrolling grid of cards, in groups that each begin a row. CardGrid.h shows the use.
#pragma once

#include "basic/component/card/CardGrid.h"
#include "basic/component/prop/PropCard.h"

namespace game {

class PropIconMultiGroup final : public PooledDisplay<PropIconMultiGroup, CardGrid>
{
public:
    static constexpr auto NAME = "PropIconMultiGroup";

    void resetPropIconGroup(const std::vector<std::vector<rt::Ref<Prop>>>& groups)
    {
        const auto lists = rt::array();
        for (const auto& group : groups)
            lists.push(listOf(group));
        resetGroups(lists);
    }

private:
    Drawn drawCard(const rt::Value& item) const override
    {
        const auto propCard = PropCard::getPropCard();
        propCard->resetPropCard(item.as<Prop>());
        return {propCard, propCard->prop() ? propCard->prop()->id() : rt::Key()};
    }
};

} // namespace game
