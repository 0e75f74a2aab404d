#include "basic/usrdtsystem/prop/Prop.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UsrDtErrorMsg.h"
#include "basic/usrdtsystem/constdt/ConUsrKey.h"
#include "basic/usrdtsystem/general/General.h"
#include "runtime/value/Json.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

void Prop::resetProp(const Key& id, const Value& propObj, const Key& propKey)
{
    static const Key idKey{"id"};
    id_ = propObj[idKey].isNothing() ? id : keyOf(propObj[idKey]);
    propObj_ = propObj.orElse(nullptr);
    propKey_ = propKey;
    propCfg_ = clientTables().item(id_);
    if (propCfg_.isNull())
        UsrDtErrorMsg::reportError(NAME, rt::textOf("propCfg null!!! id = ", id_.text(),
                                                    " _propObj = ", rt::json::write(propObj.orElse(rt::record()))));
    init();
    const bool mayLieInBag = propKey && !std::ranges::count(rules::equipmentCells, propKey);
    if (mayLieInBag && !std::exchange(isWatching_, true)) watch(UPropList::instance(), rt::handler(this, &Prop::onBag));
}

void Prop::disposeFun()
{
    id_ = propKey_ = {};
    propObj_ = propCfg_ = nullptr;
    general_ = {};
    isWatching_ = false;
    PooledView::disposeFun();
}

void Prop::onBag(const DataChange& change)
{
    if (!change.value[ConUsrKey::PROPS].has(propKey_) || change.area != UserData::personalKey()) return;
    if (!change.subKey.text().empty() && change.subKey != propKey_) return;
    if (!uPropBase->getPropObj(propKey_).isNull()) dispatchDtChangedEvt(change);
}

int Prop::getEquipRoleTypeLmt() const
{
    constexpr int both = 2;
    if (extType() < EXT_EQUIP_MAINWPN || extType() > EXT_EQUIP_COLTH) return both;
    const Value byRole = rules::cellRule(clientTables(), rules::equipmentCells[std::size_t(extType())])["roleType"];
    const auto wears = [&](int role) { return byRole[role].isArray() && byRole[role].indexOf(equType()) >= 0; };
    return wears(0) == wears(1) ? both : int(wears(1));
}

std::string Prop::equTypeName() const { return isEquip() ? conPropBase->getEquTypeName(extType(), equType()) : ""; }

std::string Prop::iconUrl() const { return LocalResPath::getPropIconPath(iconId()); }

bool Prop::isEarly() const { return rules::isTooEarly(propObj_, gTimerBase->getTimeStamp()); }

bool Prop::isLate() const { return rules::hasRunOut(propObj_, gTimerBase->getTimeStamp()); }

rt::Ref<General> Prop::general() const { return general_.lock(); }

void Prop::setGeneral(General* general) { general_ = general; }

} // namespace game
