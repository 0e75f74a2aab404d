// The card of a good in a shop, with its name and its price.
//
//     const auto card = keep(GoodCard::borrow());
//     card->resetGoodCard(good);
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/good/GoodIcon.h"

namespace game {

class GoodCard final : public PooledDisplay<GoodCard, IconCard>
{
public:
    static constexpr auto NAME = "GoodCard";
    static rt::Ref<GoodCard> getGoodCard() { return getObject(); }
    static void disGoodCard(const rt::Ref<GoodCard>& card) { disObject(card); }

    void resetGoodCard(const rt::Ref<Good>& good);
    const rt::Ref<Good>& good() const { return icon_->good(); }

private:
    const rt::Borrowed<GoodIcon> icon_ = GoodIcon::borrow();
};

} // namespace game
