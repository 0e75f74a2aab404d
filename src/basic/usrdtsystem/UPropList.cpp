/*
 * Ties the item records in the player's data to the views lent out for them. Reads start from the
 * current records, and a view is bound to its record when it is lent and again when a change
 * arrives. A listing queues the keys of illegal records, which a handler run each frame reports
 * one by one. Changes of the client's copy go through a rules::Bag laid over the records, and the
 * block's time stamp is recorded with them.
 */
#include "basic/usrdtsystem/UPropList.h"

#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/constdt/ConUsrKey.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Must name the same block as data3() in bagToChange, or changes would be stamped for one block
// and made in another.
constexpr int block = 3;

} // namespace

void UPropList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    eachFrame(rt::handler(this, &UPropList::reportOne));
}

void UPropList::disposeFun()
{
    UDtBase::disposeFun();
    views_.clear();
    illegalKeys_.clear();
}

bool UPropList::doUsrChangeIfRelated(const DataChange& change)
{
    const Value changed = change.value[ConUsrKey::PROPS];
    if (change.rootKey != ConUsrKey::PROPS_AND_GEN_PIECES || !changed.isRecord()) return false;
    if (!change.childKey.text().empty() && change.childKey != ConUsrKey::PROPS) return false;
    const Value bag = getPropList();
    // The change only tells which keys are concerned; the bag as it stands now tells what became
    // of them. A key without a view needs nothing, since lend binds the record later.
    for (const auto& [key, ignored] : changed.entries()) {
        if (bag[key].isNothing())
            views_.retire(key);
        else if (const auto view = views_.find(key))
            view->resetProp({}, bag[key], key);
    }
    return true;
}

// --- Views

rt::Ref<Prop> UPropList::lend(const Key& propKey, const Value& record, bool create)
{
    const auto bind = [&](Prop& view) { view.resetProp({}, record, propKey); };
    const auto view = views_.lend(propKey, create, bind);
    if (view && !(view->propObj() == record)) bind(*view); // the client has used the key anew
    return view;
}

rt::Ref<Prop> UPropList::getProp(const Key&, const Key& propKey, bool createIfNull)
{
    const Value record = getPropObj(propKey);
    // getPropObj turns a missing record into null, so this one test stops a view from being made
    // for an unknown key, even with createIfNull.
    return record.isNull() ? nullptr : lend(propKey, record, createIfNull);
}

UPropList::Props UPropList::getPropVecMatchTerm(const Key&, const PropSltTerm& term)
{
    const auto now = gTimerBase->getTimeStamp();
    Props found;
    for (const auto& [key, record] : getPropList().entries()) {
        if (!rules::isItemLegal(clientTables(), record, now)) {
            // Each key is queued once, and none while conPropBase has no items, so an empty item
            // table cannot get records deleted.
            if (!std::ranges::count(illegalKeys_, key) && conPropBase->hasItems()) illegalKeys_.push_back(key);
        } else if (term.isPropObjMatchSltTerm(key, record)) {
            found.push_back(lend(key, record));
        }
    }
    PropSltTerm::getSortedPropVec(found, term.sortType);
    return found;
}

void UPropList::reportOne()
{
    if (illegalKeys_.empty()) return;
    const Key key = illegalKeys_.back();
    // The key leaves the queue before the command goes out; if the record is still there at the
    // next listing, it is queued again.
    illegalKeys_.pop_back();
    DelErrPropKey::delErrorPropKey(key);
}

// --- Records

Value UPropList::getPropList() const { return uDtBase->getUsrPathData(block, ConUsrKey::PROPS); }

bool UPropList::isPropObjLegal(const Value& propObj) const
{
    return rules::isItemLegal(clientTables(), propObj, gTimerBase->getTimeStamp());
}

rules::Bag UPropList::bagOf(const Value& pack, const Value& changed)
{
    return {clientTables(), pack, gTimerBase->getTimeStamp(), changed};
}

bool UPropList::isPropObjSameKey(const Value& propObj, const Key& propId, const Value& extras)
{
    return isPropObjEqual(propObj, propId, extras) && !conPropBase->isEquProp(propId);
}

Key UPropList::getInsertKeyMatched(const Value& pack, const Key& propId, const Value& extras, bool newKeyIfNull)
{
    // A prop for which isEquProp holds never joins an existing key, so it gets a new one, or an
    // empty key when newKeyIfNull is false.
    const Key heap = conPropBase->isEquProp(propId) ? Key() : getDeleteKeyMatched(pack, propId, extras);
    return heap || !newKeyIfNull ? heap : getNewPropKey(pack);
}

// --- Changes

rules::Bag UPropList::bagToChange() const
{
    const Value changed = uDtBase->getDtIndexChanged(block);
    return bagOf(uDtBase->data3().orElse(rt::record()).ensure(ConUsrKey::PROPS),
                 changed.isRecord() ? changed.ensure(ConUsrKey::PROPS) : Value());
}

int UPropList::changePropNum(const Key& propId, int offset, const Value& extras)
{
    const int change = bagToChange().change(propId, offset, extras);
    uDtBase->recUsrDtChgTimeStamp(block);
    return change;
}

int UPropList::changePropKeyNum(const Key& propKey, int offset)
{
    // Leaves before the time stamp is recorded, so a call that changes nothing does not mark the
    // block.
    if (offset == 0 || getPropObj(propKey).isNull()) return 0;
    uDtBase->recUsrDtChgTimeStamp(block);
    return bagToChange().changeAt(propKey, offset);
}

} // namespace game
