/*
 * Keeps counts per item in the player's tree and passes on the changes that touch its section.
 * Reading goes straight down the path and makes nothing, while raise() makes missing records,
 * counts in place and then reports the record.
 */
#include "basic/usrdtsystem/base/UTallyBase.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UsrDtSystem.h"

namespace game {

using rt::Key;
using rt::Value;

rules::Day UTallyBase::today() { return {gTimerBase->getTimeStamp(), gTimerBase->calendar()}; }

void UTallyBase::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool UTallyBase::doUsrChangeIfRelated(const DataChange& change)
{
    return changesMainBlock(change) && (change.childKey.text().empty() || change.childKey == section_) &&
           change.value.has(section_);
}

Value UTallyBase::tallies(const Key& table) const { return mainBlock().orElse(rt::record()).ensure(section_, table); }

int UTallyBase::tally(const Key& table, const Key& id, std::string_view numType) const
{
    const Value record = mainBlock()[section_][table][id];
    if (numType == NUM_TYPE_TODAY) return rules::countedToday(record, today());
    // An unknown numType reads as 0.
    return numType == NUM_TYPE_TOTAL ? rt::toInt(record[numType]) : 0;
}

void UTallyBase::raise(const Key& table, const Key& id, std::string_view numType, int plusNum)
{
    const Value record = tallies(table).ensure(id);
    if (numType == NUM_TYPE_TODAY) rules::countToday(record, plusNum, today());
    if (numType == NUM_TYPE_TOTAL) rules::countForGood(record, plusNum);
    // Comes after the counting, since recordChange() reads the record from the tree again and
    // reports it as it then stands.
    recordChange(table, id);
}

void UTallyBase::recordChange(const Key& table, const Key& id) const
{
    uDtBase->setDtChanged(9, tallies(table)[id], section_, table, id);
}

} // namespace game
