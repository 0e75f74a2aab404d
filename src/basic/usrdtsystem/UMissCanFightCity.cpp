#include "basic/usrdtsystem/UMissCanFightCity.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/general/General.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

bool UMissCanFightCity::canFightCity(const Key& area, const Key& cityKey) const
{
    const auto city = area == UserData::pveKey() ? uCityBase->getCity(area, cityKey) : nullptr;
    if (!city) return true;
    const auto lord = city->masterGen();
    const Value gate = AreaMission::Present(area)->closedGate(cityKey, lord ? lord->id() : Key());
    if (gate.isRecord()) GameShell::showMsg(rules::textOrEmpty(gate["msg"]), NAME, rules::keyOf(gate["genId"]));
    return !gate.isRecord();
}

} // namespace game
