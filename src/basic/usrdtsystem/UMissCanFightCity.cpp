#include "basic/usrdtsystem/UMissCanFightCity.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

bool UMissCanFightCity::canFightCity(const Key& area, const Key& cityKey) const
{
    if (area != UserData::pveKey() || UChapter::instance().isList()) return true;
    const Value gate = conBasicPubBase->getBasicPubKeyVal("canFightCity")[cityKey];
    if (!gate.truthy()) return true;
    const auto city = uCityBase->getCity(area, cityKey);
    return !city || (checkMsgs(gate["msgs"], *city) && checkMsgs(gate["msgs1"], *city));
}

bool UMissCanFightCity::checkMsgs(const Value& entries, City& city) const
{
    for (const Value entry : entries.items()) {
        if (!entry["miss"].truthy() || uMissionBase->isMissComplete(rules::keyOf(entry["miss"]))) continue;
        if (entry["masterId"].truthy()) {
            const auto master = city.masterGen();
            if (!master || master->id() != rules::keyOf(entry["masterId"])) continue;
        }
        GameShell::showMsg(rules::textOrEmpty(entry["msg"]), NAME, rules::keyOf(entry["genId"]));
        return false;
    }
    return true;
}

} // namespace game
