/*
 * Keeps one shared view for each battle id over the stored records and tells listeners what became
 * of them. A data change updates or drops the view at once but only marks the id; onFrame later
 * turns the marks into notices. The questions about running battles and generals read the records
 * directly and need no view.
 */
#include "basic/usrdtsystem/UBattle.h"

#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/battle/Battle.h"
#include "basic/usrdtsystem/gcondt/ConBattleMapBase.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

const Key UBattle::BAT_CHANGE{"BAT_CHANGE"}, UBattle::BAT_DELETE{"BAT_DELETE"};

namespace {

Value battles() { return UsrDtSystem::instance().data7()[UBattle::batsSaveKey]; }

bool isRunningBiography(const Value& battle)
{
    return battle["batType"] == UBattle::BAT_TYPE_BIOGRAPHY && battle["state"] == int(UBattle::RUNNING);
}

} // namespace

UBattle::UBattle() = default;
UBattle::~UBattle() = default;

UBattle& UBattle::instance() { return rt::singleton<UBattle>(); }

// --- Views

rt::Ref<Battle> UBattle::getBattle(const Key&, const Key& batId)
{
    // A new id gets an empty entry here, which the test below fills. An id without a record gets a
    // view too, reset with null.
    auto& view = views_[batId];
    if (!view) {
        view = Battle::getObject(NAME);
        view->resetBattle(batId, getBattleObj(batId));
    }
    return view;
}

// The clone is the same view with its use count raised by one, so what changes in one is seen in
// the other.
rt::Ref<Battle> UBattle::getBattleClone(const Key&, const rt::Ref<Battle>& battle) const
{
    battle->useCoundAdd();
    return battle;
}

void UBattle::disposeBattle(const Key&, const rt::Ref<Battle>& battle) { dropView(battle->id()); }

void UBattle::dropView(const Key& batId)
{
    // The view leaves the map before it is given back, so the next getBattle for this id builds a
    // new one. An unknown id does nothing.
    if (const auto view = views_.extract(batId)) Battle::disObject(NAME, view.mapped());
}

// --- Records

Value UBattle::getBattleObj(const Key& batId) const { return battles()[batId].orElse(nullptr); }

Value UBattle::getBattleCfg(int batType, const Key& batId) const
{
    return batType == BAT_TYPE_BIOGRAPHY ? ConBiographyBase::instance().getBattleCfg(batId) : nullptr;
}

Key UBattle::getRunningBiographyBattleId() const
{
    // A running record whose battle is not in the biography table is passed over, so the id
    // returned has a config.
    for (const auto& [id, battle] : battles().entries())
        if (isRunningBiography(battle) && getBattleCfg(BAT_TYPE_BIOGRAPHY, id).truthy()) return id;
    return {};
}

bool UBattle::isGenBioFighting(const Key& genKey) const
{
    for (const Value battle : battles().items())
        if (isRunningBiography(battle) && battle["gens"][genKey].truthy()) return true;
    return false;
}

int UBattle::getMoveStepLmt(std::string_view masterId) const
{
    if (masterId == ENEMY) return 1;
    const int steps = ConBattleMapBase::instance().getMoveStepNumLmt();
    // Only the player's own side gets the VIP steps: with a limit of 3 and 2 extra steps he may
    // move 5, another master 3.
    return masterId == UserData::uid() ? steps + conVipBase->getBioExtStepNum(uVipBase->getUsrVipLv()) : steps;
}

// --- Changes

void UBattle::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    eachFrame(rt::handler(this, &UBattle::onFrame));
}

void UBattle::disposeFun()
{
    UDtBase::disposeFun();
    // Marks still waiting are dropped with the views, so they are not told later.
    deleted_.clear();
    changed_.clear();
    for (const auto& [id, view] : std::exchange(views_, {}))
        Battle::disObject(NAME, view);
}

// A battle waits for one notice: that of its latest change.
bool UBattle::doUsrChangeIfRelated(const DataChange& change)
{
    if (change.rootKey != RootKey::DATA_INDEX7) return false;
    const Value touched = change.value[batsSaveKey];
    for (const auto& [id, part] : touched.entries()) {
        // The change only names the ids. Whether a battle is gone is read from the store, which
        // must already hold the new state.
        const Value record = getBattleObj(id);
        const bool isGone = record.isNull();
        if (isGone)
            dropView(id);
        else if (const auto view = views_.find(id); view != views_.end())
            view->second->resetBattle(id, record);
        (isGone ? deleted_ : changed_).set(id, 1);
        (isGone ? changed_ : deleted_).erase(id);
    }
    return touched.size() > 0;
}

// What a listener changes is told in the next frame.
void UBattle::onFrame()
{
    if (!deleted_.size() && !changed_.size()) return;
    // Both lists are swapped for empty ones before the first notice, so a listener that causes new
    // marks does not alter the lists being walked.
    const Value deleted = std::exchange(deleted_, rt::record()), changed = std::exchange(changed_, rt::record());
    for (const auto& [id, mark] : deleted.entries())
        Notice::dispatchEvent(BAT_DELETE, id);
    for (const auto& [id, mark] : changed.entries())
        Notice::dispatchEvent(BAT_CHANGE, id);
}

} // namespace game
