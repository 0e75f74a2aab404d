// Rewards as cards with their names.
//
//     const auto cards = keep(RwdCmptCards::borrow());
//     cards->resetItems(list);        of GRwdCost
#pragma once

#include "basic/component/card/ObjCard.h"
#include "basic/component/rwd/RwdRow.h"
#include "component/UiBaseConfig.h"

namespace game {

// Binds the shared reward row to ObjCard cells of one fixed size. RwdRow keeps the list and places
// the cards; the overrides here tell it how large a card is, how to fill one and under which
// module name its taps are registered.
class RwdCmptCards final : public PooledDisplay<RwdCmptCards, RwdRow<ObjCard>>
{
public:
    static constexpr auto NAME = "RwdCmptCards";
    static constexpr int sizeType = IconCard::SIZE_TYPE2;

    static rt::Ref<RwdCmptCards> getRwdCmptCards(int showType = GRID, const rt::Value& rewards = {})
    {
        const auto row = getObject();
        row->resetRwdCmptCards(showType, rewards);
        return row;
    }
    static void disRwdCmptCards(const rt::Ref<RwdCmptCards>& row) { disObject(row); }

    void resetRwdCmptCards(int showType, const rt::Value& rewards = {}) { reset(showType, rewards); }
    // Another name for resetItemsById, which looks the list up by its id and keeps the show type
    // of the last reset.
    void resetIndexItems(const rt::Key& rwdId, double lackAlpha = 1) { resetItemsById(rwdId, lackAlpha); }
    const std::vector<rt::Borrowed<ObjCard>>& objCardVec() const { return cells_; }

private:
    rt::Key module() const override { return NAME; }
    void fill(ObjCard& card, const rt::Value& record) const override { card.resetObjCard(record, sizeType); }
    Measures measures() const override
    {
        const auto& size = UiBaseConfig::cardSize(sizeType);
        // Cards are not treated as square, unlike the icons of RwdCmpt: the height has its own
        // measure and sets the distance between lines.
        return {{size.width, size.height}, size.dis, size.col};
    }
};

} // namespace game
