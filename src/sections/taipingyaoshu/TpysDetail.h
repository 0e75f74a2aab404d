// The detail page of demon power: the final reward above, the slots, and their refresh below.
#pragma once

#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "basic/usrdtsystem/rules/DemonPower.h"
#include "sections/atvList/AtvPage.h"

namespace game {

class TpysDetail final : public AtvPage
{
public:
    static constexpr auto NAME = "TpysDetail";

private:
    void compose() override;
    double drawClaimBar();
    void drawSlots(const rt::Rect& card);
    void drawRefreshBar(const rt::Rect& bar);

    void onSlot(int index);
    void onRefresh();
    using Offer = std::function<void(const rt::Key& genKey)>;
    void pick(rules::DemonPower::Qualities qualities, int sortType, const rt::Key& downText, const Offer& offer);
    void showPrize();
    void takePrize();
};

} // namespace game
