// The base of scrolling grids of cards. A card is made when it first comes into view:
//
//     grid_ = keep(GoodIconMultiGroup::borrow());
//     grid_->setScrollBase(width, height);
//     grid_->setIconDyExtCallFun(rt::handler(this, &Shop::mark), {}, rt::handler(this, &Shop::onTouch));
//     grid_->resetGoodIconGroup(goods);
//
// A card's touch key is "icon_" and the id of what it shows. In a callback, cell.itemDt().as<Good>() is that thing, and
// CardGrid::cardOf<GoodCard>(cell) its card.
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/list/ScrollMltUiDisplay.h"

namespace game {

class CardGrid : public ScrollMltUiDisplay
{
public:
    // After a card has been drawn, before it goes, and for touches. Their errors are logged.
    void setIconDyExtCallFun(const MltUiHooks::Hook& refresh = {}, const MltUiHooks::Hook& dispose = {},
                             const MltUiHooks::Touch& touch = {});

    template <class Card = IconCard>
    static rt::Ref<Card> cardOf(const KivMltUiItem& cell) // none while it has not been in view
    {
        const Drawn* drawn = cell.findExtraUiObj<Drawn>();
        return drawn ? rt::refCast<Card>(drawn->card) : nullptr;
    }

protected:
    struct Drawn
    {
        rt::Ref<IconCard> card;
        rt::Key id;
    };
    virtual Drawn drawCard(const rt::Value& item) const = 0;

    // Each group, a list of items, begins a row. Without any item the grid is hidden.
    void resetGroups(const rt::Value& groups, double topGap = 0);
    template <class View>
    static rt::Value listOf(const std::vector<rt::Ref<View>>& views)
    {
        const auto list = rt::array();
        for (const auto& view : views)
            list.push(view);
        return list;
    }

private:
    void refreshCell(KivMltUiItem& cell);
    void releaseCell(KivMltUiItem& cell);
    void touchCell(const rt::Key& key, const rt::Key& type, int x, int y, KivMltUiItem& cell);

    MltUiHooks owner_;
    double totalHeight_ = 0;
};

} // namespace game
