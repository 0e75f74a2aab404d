#include "basic/usrdtsystem/UGenList.h"

#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "basic/usrdtsystem/general/GenResPrepare.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

const Key UGenList::GENERAL_DELETE{"GENERAL_DELETE"}, UGenList::GENERAL_CHANGE{"GENERAL_CHANGE"};

namespace {

constexpr int framesPerEquipment = 30, framesPerGeneral = 40;

void bind(General& view, const Value& record, const Key& area, const Key& ownerKey, const Key& genKey)
{
    view.resetGeneral({}, record, genKey, area, ConKingdomKey::getMasterId(ownerKey));
}

rt::Borrowed<General> passingView(const Key& area, const std::string& masterId, const Key& genKey, const Value& record)
{
    auto view = General::borrow(UGenList::NAME);
    view->resetGeneral({}, record, genKey, area, masterId);
    return view;
}

} // namespace

void UGenList::initFun()
{
    UDtBase::initFun();
    GenResPrepare::instance().init();
}

void UGenList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    eachFrame(rt::handler(this, &UGenList::frameEventFun));
}

void UGenList::disposeFun()
{
    GenResPrepare::instance().release();
    UDtBase::disposeFun();
    views_.clear();
    dltBatKeys_ = chgBatKeys_ = {};
    errEquips_.clear();
    errGens_.clear();
    errGensHandled_ = 0;
}

// --- Records

template <class Visit>
void UGenList::forEach(const Key& areaLmt, const std::string& masterIdLmt, const Visit& visit)
{
    for (const auto& [area, tree] : UserData::allData().entries()) {
        if (!areaLmt.text().empty() && area != areaLmt) continue;
        for (const auto& [ownerKey, generals] : tree[RootKey::ROLES].entries()) {
            const std::string masterId = ConKingdomKey::getMasterId(ownerKey);
            if (!masterIdLmt.empty() && masterId != masterIdLmt) continue;
            for (const auto& [genKey, record] : generals.entries())
                if (record.isRecord()) visit(Address{area, ownerKey, genKey}, masterId, record);
        }
    }
}

Value UGenList::getOwnerObj(const Key& area, const Key& ownerKey) const
{
    if (UserData::state() == UserDataState::LOGOUT) return nullptr;
    return UserData::allData()[area][RootKey::ROLES][ownerKey].orElse(nullptr);
}

Value UGenList::getGenObj(const Key& area, const std::string& masterId, const Key& genKey) const
{
    return getOwnerObj(area, ConKingdomKey::getGenURKey(masterId))[genKey].orElse(nullptr);
}

bool UGenList::isGenIdExist(const Key& genId) const { return getGenNum(genId, {}, UserData::uid()) > 0; }

int UGenList::getGenNum(const Key& genId, const Key& areaLmt, const std::string& masterIdLmt) const
{
    int num = 0;
    forEach(areaLmt, masterIdLmt,
            [&](const Address&, const std::string&, const Value& record) { num += record["id"] == genId.text(); });
    return num;
}

bool UGenList::isGenObjLegal(const Value& genObj)
{
    return rules::isGeneralLegal(clientTables(), genObj, gTimerBase->getTimeStamp());
}

int UGenList::getGenObjPeriodIndex(const Value& genObj)
{
    return rules::periodOf(clientTables(), genObj, rules::configOf(clientTables(), genObj), rules::Untrained::isZero);
}

bool UGenList::canFightMove(const Key& inAreaKey, const std::string& inMasterId, const Key& inGenKey,
                            const Value& genObj)
{
    return passingView(inAreaKey, inMasterId, inGenKey, genObj)->canFightMove();
}

bool UGenList::canXianJi(const Key& inAreaKey, const std::string& inMasterId, const Key& inGenKey, const Value& genObj)
{
    const auto general = passingView(inAreaKey, inMasterId, inGenKey, genObj);
    const auto city = general->city();
    return !general->genTask().isExecuting() && !general->isAgricSec() && !general->isBizSec() &&
           !general->genEquList().isCellEquExist() && !general->genAsstList().isAsstExist() &&
           !(city && city->getGenNum() == 1);
}

// --- Views

rt::Ref<General> UGenList::lend(const Address& address, const Value& record, bool create)
{
    const auto point = [&](General& view) { bind(view, record, address.area, address.ownerKey, address.genKey); };
    const auto view = views_.lend(address, create, point);
    if (view && !(view->genObj() == record)) point(*view); // a shared world that is opened anew tells nobody
    return view;
}

rt::Ref<General> UGenList::getGeneral(const Key&, const Key& area, const std::string& masterId, const Key& genKey,
                                      bool createIfNull)
{
    const Address address{area, ConKingdomKey::getGenURKey(masterId), genKey};
    const Value record = getOwnerObj(area, address.ownerKey)[genKey];
    return isGenObjLegal(record) ? lend(address, record, createIfNull) : nullptr;
}

rt::Ref<General> UGenList::getMyGeneral(const Key& module, const Key& genKey)
{
    const auto atHome = getGeneral(module, UserData::pveKey(), UserData::uid(), genKey);
    return atHome ? atHome : getGeneral(module, UserData::pvpKey(), UserData::uid(), genKey);
}

UGenList::Generals UGenList::getGenVecMatchTerm(const Key&, const GenSltTerm& genTerm)
{
    const auto now = gTimerBase->getTimeStamp();
    const bool hasTable = BINgenCon::getKeysObj().size() > 0; // without it everybody looks illegal
    Generals found;
    forEach(genTerm.area, genTerm.masterId,
            [&](const Address& address, const std::string& masterId, const Value& record) {
                if (!rules::isGeneralLegal(clientTables(), record, now)) {
                    if (hasTable && !std::ranges::count(errGens_, address)) errGens_.push_back(address);
                } else if (genTerm.isGenObjMatchSltTerm(address.genKey, record, address.area, masterId)) {
                    found.push_back(lend(address, record));
                }
            });
    GenSltTerm::getSortedGenVec(found, genTerm.sortType);
    return found;
}

bool UGenList::disposeGenIfNotExist(const Key& area, const std::string& masterId, const Key& genKey)
{
    if (!getGenObj(area, masterId, genKey).isNull()) return false;
    views_.retire({area, ConKingdomKey::getGenURKey(masterId), genKey});
    return true;
}

// --- Changes

bool UGenList::doUsrChangeIfRelated(const DataChange& change)
{
    if (change.rootKey != RootKey::ROLES) return false;
    GenResPrepare::instance().setGensRefreshed();
    uCityBase->dispatchAreaCityGenRefresh(change.area);
    if (!change.subKey.text().empty()) {
        noteChange({change.area, change.childKey, change.subKey});
        return true;
    }

    // All of an owner at once: those who came, and those who may have gone.
    for (const auto& [genKey, record] : change.value.entries())
        if (change.childKey && record.isRecord()) noteChange({change.area, change.childKey, genKey});
    for (const Address& address : views_.ids())
        if (address.area == change.area && (!change.childKey || address.ownerKey == change.childKey))
            noteChange(address);
    return true;
}

void UGenList::noteChange(const Address& address)
{
    const auto& [area, ownerKey, genKey] = address;
    const Value record = getOwnerObj(area, ownerKey)[genKey];
    if (dltBatKeys_.isNothing()) {
        dltBatKeys_ = rt::record();
        chgBatKeys_ = rt::record();
    }
    const Value deleted = dltBatKeys_.ensure(area), changed = chgBatKeys_.ensure(area);
    (record.isNothing() ? deleted : changed).set(genKey, ConKingdomKey::getMasterId(ownerKey));
    (record.isNothing() ? changed : deleted).erase(genKey);

    if (record.isNothing())
        views_.retire(address);
    else if (const auto view = views_.find(address))
        bind(*view, record, area, ownerKey, genKey);
}

// --- Each frame

void UGenList::frameEventFun()
{
    ++frameIndex_;
    sendNotices();
    if (frameIndex_ % framesPerEquipment == 0 && reportEquipment()) return;
    if (frameIndex_ % framesPerGeneral == 0) reportGeneral();
}

// What a listener changes belongs to the next pair.
void UGenList::sendNotices()
{
    if (dltBatKeys_.isNothing()) return;
    const Value deleted = std::exchange(dltBatKeys_, {}), changed = std::exchange(chgBatKeys_, {});
    Notice::dispatchEvent(GENERAL_DELETE, deleted);
    Notice::dispatchEvent(GENERAL_CHANGE, changed);
}

void UGenList::reportGenErrEquip(const Key& genArea, const Key& genKey)
{
    if (!running() || std::ranges::count(errEquips_, genKey, &Address::genKey) || !conPropBase->hasItems()) return;
    errEquips_.push_back({genArea, {}, genKey});
}

bool UGenList::reportEquipment()
{
    if (errEquips_.empty()) return false;
    const Address last = errEquips_.back();
    errEquips_.pop_back();
    DelErrPropKey::delErrEquipFromGeneral(last.area, last.genKey);
    return true;
}

void UGenList::reportGeneral()
{
    if (errGensHandled_ == errGens_.size()) return;
    const Address next = errGens_[errGensHandled_++];
    if (ConKingdomKey::getMasterId(next.ownerKey) == UserData::uid())
        DoGenAction::checkErrGenAndDelete(next.area, next.genKey);
}

} // namespace game
