/*
 * Works out from the battle counters how far the player has come, and hands out shared views of
 * biographies and battles. Completion is built up in steps: a battle by its counter, a biography
 * by its battles, a main type by its biographies, and the whole by its main types. Nothing of this
 * is cached, so a changed counter shows in the next answer. Views are made at the first request
 * and stay in their maps until disposeFun.
 */
#include "basic/usrdtsystem/UBiography.h"

#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UPrivilege.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr int block = 7;

const ConBiographyBase& table() { return ConBiographyBase::instance(); }

} // namespace

void BiographyStore::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool BiographyStore::doUsrChangeIfRelated(const DataChange& change)
{
    // An empty child key does not rule the change out; the last test then decides whether its
    // value holds biographies at all.
    const std::string& child = change.childKey.text();
    return change.rootKey == RootKey::DATA_INDEX7 && (child.empty() || child == bioSaveKey) &&
           change.value[bioSaveKey].truthy();
}

// --- Views

rt::Ref<Biography> UBiography::getBiography(const Key&, Id bioId)
{
    auto& view = biographies_[bioId];
    if (!view) {
        view = Biography::getObject(NAME);
        view->resetBiography(bioId);
    }
    return view;
}

UBiography::Biographies UBiography::getBioVecMatchTerm(const Key& module, const BioSltTerm& term)
{
    Biographies found;
    // Walks the table and not the records, so biographies the player has not begun are tested too,
    // with a null record. A view is requested only for a match.
    for (const auto& [id, config] : table().getTotalBioConfig().entries())
        if (term.isBioMatchSltTerm(id, getBioObj(id))) found.push_back(getBiography(module, id));
    return BioSltTerm::getSortedVec(std::move(found), term.sortType);
}

UBiography::Biographies UBiography::getBioVecClone(const Key&, const Biographies& bios) const
{
    // The new vector holds the same views, each with its use count raised by one; disposeBioVec
    // lowers it again.
    std::ranges::for_each(bios, &held<Biography>);
    return bios;
}

void UBiography::disposeBioVec(const Key& module, Biographies& bios) const
{
    // The caller's vector is emptied first, so disposing of it twice does not lower the use counts
    // twice.
    for (const auto& bio : std::exchange(bios, {}))
        disposeBiography(module, bio);
}

rt::Ref<BiographyBattle> UBiography::getBiographyBattle(const Key&, Id batId)
{
    auto& view = battles_[batId];
    if (!view) {
        view = BiographyBattle::getObject(NAME);
        view->resetBiographyBattle(batId);
    }
    return view;
}

void UBiography::disposeFun()
{
    // The maps are emptied before the views are given back, so a view that is being disposed of
    // can no longer be found here.
    for (const auto& [id, view] : std::exchange(biographies_, {}))
        Biography::disObject(NAME, view);
    for (const auto& [id, view] : std::exchange(battles_, {}))
        BiographyBattle::disObject(NAME, view);
    BiographyStore::disposeFun();
}

// --- Records

Value UBiography::get(const Key& kind, Id id, const Key& valKey)
{
    return uDtBase->getIndexDtKeyVal(block, bioSaveKey, kind, id, valKey);
}

void UBiography::set(const Key& kind, Id id, const Key& valKey, const Value& val)
{
    // The value stands before the path in this call, not at its end.
    uDtBase->setIndexDtKeyVal(block, val, bioSaveKey, kind, id, valKey);
}

// --- Battles

int UBiography::countOf(Id batId, const Key& field) const { return rt::toInt(getBioBatRdKeyVal(batId, field)); }

void UBiography::setBioBattleComplete(Id batId) const
{
    setBioBatRdKeyVal(batId, "fLastTime", gTimerBase->getTimeStamp());
    // When "f" goes from 0 to 1, isBioBattleComplete becomes true; later calls only raise the
    // count.
    setBioBatRdKeyVal(batId, "f", countOf(batId, "f") + 1);
}

int UBiography::getBioBatCmpNum() const { return rules::Holdings(MissCondition::standing()).biographyBattlesWon(); }

int UBiography::getDayBatComNumLmt() const
{
    const bool isPrivileged = UPrivilege::instance().getPrivilege("biographyExtCompNum") != 0;
    // The privilege adds to the limit of the VIP level: 10 by level and 5 extra make 15, or 10
    // without the privilege.
    return table().getBioBatDayComNumLmt(uVipBase->getUsrVipLv()) + (isPrivileged ? table().getTqExtComNumLmt() : 0);
}

// --- Biographies

UBiography::Progress UBiography::progressOf(Id bioId) const
{
    Progress progress;
    for (const Value battle : table().getBioReleatedId(bioId).items()) {
        ++progress.totalNum;
        // The answer counts as 0 or 1, so finishNum never exceeds totalNum.
        progress.finishNum += isBioBattleComplete(rules::keyOf(battle));
    }
    return progress;
}

bool UBiography::isBioRelatedFtComplete(Id bioId) const
{
    const auto [all, complete] = progressOf(bioId);
    // Without the first test, 0 of 0 battles would pass as complete.
    return all > 0 && complete == all;
}

double UBiography::getBioRelatedFtCompPrc(Id bioId) const
{
    const auto [all, complete] = progressOf(bioId);
    // The cast keeps the fraction, so 3 of 4 gives 0.75. The test avoids dividing by zero.
    return all ? double(complete) / all : 0;
}

Key UBiography::getBioNotComRelatedFtId(Id bioId) const
{
    for (const Value battle : table().getBioReleatedId(bioId).items())
        if (const Key id = rules::keyOf(battle); !isBioBattleComplete(id)) return id;
    // Also reached for a biography without battles, so an empty key does not prove that it is
    // complete.
    return {};
}

// --- Main types

bool UBiography::isMainTypeBioComplete(int mainType) const
{
    // Tells a type whose biographies are all complete from one that has none; both come through
    // the loop without an early return.
    bool hasOne = false;
    for (const auto& [id, config] : table().getTotalBioConfig().entries()) {
        if (table().getBioMainType(id) != mainType) continue;
        if (!isBioRelatedFtComplete(id)) return false;
        hasOne = true;
    }
    return hasOne;
}

bool UBiography::isTotalBioComplete() const
{
    // Main types are numbered from 0 in the order of their names. One type without biographies is
    // enough to make the whole incomplete.
    for (int type = 0; type < table().getMainTypeNames().size(); ++type)
        if (!isMainTypeBioComplete(type)) return false;
    return true;
}

UBiography::Progress UBiography::getMainTypeBioCompValsObj(int mainType) const
{
    Progress sum;
    for (const auto& [id, config] : table().getTotalBioConfig().entries()) {
        // ALL_TYPES skips the comparison. Battles are summed, not biographies: 3 of 5 and 2 of 2
        // give 5 of 7.
        if (mainType != ALL_TYPES && table().getBioMainType(id) != mainType) continue;
        const auto [all, complete] = progressOf(id);
        sum.totalNum += all;
        sum.finishNum += complete;
    }
    return sum;
}

// --- Rewards

Key UBiographyRwd::groupOf(int mainType) { return rt::textOf("m", mainType); }

bool UBiographyRwd::tryGetBioRwd(const Key& bioId) const
{
    // Returns false after showing the message, so that a refusal can serve directly as the result.
    const auto refuse = [](const std::string& why) {
        GameShell::showMsg(why, NAME, {});
        return false;
    };
    // The checks run from the id to the claim to the battles, and only the first that fails is
    // shown.
    if (!table().isBioIdLegal(bioId)) return refuse(Languages::getLanguage("bioIdErrorMsg") + bioId.text());
    if (isBioRwdGot(bioId)) return refuse(Languages::getLanguage("bioRwdIsAlReadyGot"));
    return records().isBioRelatedFtComplete(bioId) || refuse(Languages::getLanguage("bioRelatedBatNotComplete"));
}

} // namespace game
