#include "basic/usrdtsystem/UAny.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr int curPyDtIndex = 9;
const Key any{"any"}, day{"day"}, dayLastTime{"dayLastTime"};

} // namespace

rules::Deeds UAny::deeds()
{
    return {uDtBase->getIndexDt(curPyDtIndex), clientTables(), gTimerBase->calendar(), gTimerBase->getTimeStamp(),
            &noteChange};
}

void UAny::noteChange(const Value& value, std::span<const Key> path)
{
    setValueAt(uDtBase->getDtIndexChanged(curPyDtIndex), copyObject(value), path);
    uDtBase->recUsrDtChgTimeStamp(curPyDtIndex);
}

void UAny::doPropCostAny(std::string_view propId, std::int64_t plusNum)
{
    if (rules::Deeds::isCurrency(propId)) doAny(rt::textOf(propId, "Cost"), plusNum);
}

void UAny::createUsrMissAnytics(const Key& id)
{
    if (!deeds().hasRule(id)) return;
    refreshUsrMissAnyValue(id);
    refreshUsrMissAnyTermList(id);
}

// --- Changes

void UAny::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool UAny::doUsrChangeIfRelated(const DataChange& change)
{
    const bool isHere = changesMainBlock(change) && (change.childKey.text().empty() || change.childKey == any);
    const Value counters = change.value[any];
    return isHere && (counters[day].isRecord() || counters[dayLastTime].truthy());
}

} // namespace game
