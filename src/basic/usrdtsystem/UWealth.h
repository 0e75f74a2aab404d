// The test that a screen makes before it sends a command that costs something. It takes nothing, whatever the names
// say: true when the player can pay, and otherwise he is told what he lacks.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UWealth final : public UDtBase
{
public:
    static constexpr auto NAME = "UWealth";
    static UWealth& instance() { return rt::singleton<UWealth>(); }

    bool tryRemoveIndexCostToUsrWealth(const rt::Key& costId) const; // a package of "consumeCon"
    bool tryRemoveCostFromUsrWealth(const rt::Value& costArr) const; // a list of GRwdCost; false without one

private:
    friend UWealth& rt::singleton<UWealth>();
    UWealth() = default;
};

} // namespace game
