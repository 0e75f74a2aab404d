// The rules of the pill furnace, which are the same for everybody so far.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConDrugBase final : public ConTable<ConDrugBase>
{
public:
    static constexpr ConAbout about{"ConDrugBase"};

    int getDanLuLvFromExp(int) const { return 0; }
    int getDanLuTopLv() const { return 16; }
    int getDanLuTopExp() const { return 0; }
    int getDrugLv(const rt::Key&) const { return 0; }
    int getEatDrugTLCost(const rt::Key&) const { return 1; } // stamina
};

} // namespace game
