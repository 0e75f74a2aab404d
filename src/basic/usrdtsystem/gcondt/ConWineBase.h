// The brewery, which has no levels to climb yet: every answer is fixed.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConWineBase final : public ConTable<ConWineBase>
{
public:
    static constexpr ConAbout about{"ConWineBase"};

    int getJiuFangLvFromExp(int /*exp*/) const { return 0; }
    int getJiuFangTopLv() const { return 16; }
    int getJiuFangTopExp() const { return 0; }
    int getWineLv(const rt::Key& /*propId*/) const { return 0; }
    int getDrinkWineTLCost(const rt::Key& /*propId*/) const { return 1; } // stamina
};

} // namespace game
