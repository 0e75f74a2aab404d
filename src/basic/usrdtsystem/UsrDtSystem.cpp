/*
 * Starts and stops the stores of the player's data together, and gives access to his numbered
 * blocks. initGameDtSystem() keeps the callback and calls init(), which leads to initFun():
 * ConGameCtrl comes first, then the stores in the order of the list, the scripts, the callback,
 * and last the script "UserDtInitDY". The stop ends the scripts before the stores they may use,
 * and ConGameCtrl after them. Each store has a guard of its own, so one failure does not end the
 * walk through the list.
 */
#include "basic/usrdtsystem/UsrDtSystem.h"

#include "basic/uextatvsystem/GScripts.h"
#include "basic/usrdtsystem/AreaDt.h"
#include "basic/usrdtsystem/AreaIDDt.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/GFightPowReCmd.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GGoodList.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/GRwdCostMsg.h"
#include "basic/usrdtsystem/GSrvAny.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UAnyPrd.h"
#include "basic/usrdtsystem/UArenas.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UChoujiang.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UCompose.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/UMissCanFightCity.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPrivilege.h"
#include "basic/usrdtsystem/UProduction.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/USelling.h"
#include "basic/usrdtsystem/UShopping.h"
#include "basic/usrdtsystem/USocial.h"
#include "basic/usrdtsystem/UTeach.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UWealth.h"
#include "basic/usrdtsystem/UsrDtErrorMsg.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/constdt/ConGameCtrl.h"
#include "basic/usrdtsystem/constdt/ConIndexKey.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

using rt::Value;

namespace {

// Gives each store a function of the same type, so that the list can hold plain pointers and
// touches no store until an entry is called. A store that is not in the list is neither started
// nor stopped by it.
template <class Store>
UDtBase& one()
{
    return Store::instance();
}

// In the order in which they start, and also stop.
// clang-format off
constexpr UDtBase& (*stores[])() = {
    &one<GTimer>,
    &one<UsrInfoList>,
    &one<GFightPowReCmd>,
    &one<GGangList>,
    &one<GGoodList>,
    &one<GModuleOpen>,
    &one<GSrvAny>,
    &one<AreaDt>,
    &one<AreaIDDt>,
    &one<AreaQmSLGFts>,
    &one<AreaMission>,
    &one<AreaMissG>,
    &one<AreaMissU>,
    &one<USocial>,
    &one<UIdentity>,
    &one<ULogin>,
    &one<UGenList>,
    &one<UPropList>,
    &one<UGenPieceList>,
    &one<UCityList>,
    &one<UGang>,
    &one<UWine>,
    &one<UDrug>,
    &one<UKingdomList>,
    &one<UPvpArea>,
    &one<UPvpNewPeriodBase>,
    &one<CityPowRecommendManager>,
    &one<UMoneyFoodEtc>,
    &one<UVip>,
    &one<UCofferBarn>,
    &one<UShopping>,
    &one<USelling>,
    &one<UAny>,
    &one<UAnyPrd>,
    &one<UMission>,
    &one<MissCondition>,
    &one<UGuideMiss>,
    &one<UChapter>,
    &one<UMail>,
    &one<UMissCanFightCity>,
    &one<UTeach>,
    &one<UAtvList>,
    &one<UChoujiang>,
    &one<UFengHou>,
    &one<UYangWuTai>,
    &one<UBattle>,
    &one<UBiography>,
    &one<UBiographyRwd>,
    &one<UManual>,
    &one<UCompose>,
    &one<UPrivilege>,
    &one<UWealth>,
    &one<GRwdCostMsg>,
};
// clang-format on

} // namespace

UsrDtSystem& UsrDtSystem::instance() { return rt::singleton<UsrDtSystem>(); }

void UsrDtSystem::initGameDtSystem(const rt::Handler<void()>& callback)
{
    // Must be set before init(), because initFun() takes it from here during that call. The system
    // has to be stopped at this point: while it runs, init() does nothing and the callback would
    // not be called.
    whenStarted_ = callback;
    init();
}

// A store that fails must not keep the others from their work, nor with the last player's data.
void UsrDtSystem::initFun()
{
    UDtBase::initFun();
    one<ConGameCtrl>().init();
    for (const auto store : stores)
        rt::guarded(NAME, [&] { store().init(); });
    rt::guarded(NAME, [] { GScripts::instance().init(); });
    // Taken out before the call, so that it runs once for a start and is not kept afterwards. The
    // stores have all had their turn by then, though one that failed may not be ready.
    const auto callback = std::exchange(whenStarted_, {});
    rt::guarded(NAME, [&] { callback(); });
    rt::guarded(NAME, [] { GScripts::instance().runScript("UserDtInitDY"); });
}

void UsrDtSystem::disposeFun()
{
    // A callback that is still kept here would otherwise be called by a later init().
    whenStarted_ = {};
    GScripts::instance().dispose();
    for (const auto store : stores)
        rt::guarded(NAME, [&] { store().dispose(); });
    one<ConGameCtrl>().dispose();
    UDtBase::disposeFun();
}

void UsrDtSystem::doWaitingDisposes()
{
    uGenBase->doWaitingDisposes();
    uPropBase->doWaitingDisposes();
    uGenPieceBase->doWaitingDisposes();
}

Value UsrDtSystem::getIndexDt(int dtIndex) const
{
    if (dtIndex < 0 || dtIndex > 14) throw rt::Error(rt::textOf("there is no block ", dtIndex));
    // Gives the live block and not a copy: setUsrPathData() writes through the value returned
    // here.
    return UserData::getPersonalData(ConIndexKey::getIndexKey(dtIndex));
}

void UsrDtSystem::recUsrDtChgTimeStamp(int dtIndex) const
{
    // Written with setUsrPathData(), so the new stamp is announced to nobody either.
    setUsrPathData(GTimer::instance().getMilliSecondTimeStamp(), dtIndex, "timeStamp");
}

void UsrDtSystem::reportErrorLog(int logic, std::string_view message, const Value& extra) const
{
    // The default of -1 reports nothing, nor does 0, so callers can pass their number on without a
    // test. With 12 the text begins with "logic = 12".
    if (logic > 0) UsrDtErrorMsg::reportError(NAME, rt::textOf("logic = ", logic, " ", message, " ", extra));
}

std::string UsrDtSystem::getDtEncode(const Value& value)
{
    if (value.isNothing()) return "null";
    // Text is given as it stands, without the quotes that JSON would put around it.
    return value.isText() ? std::string(value.text()) : rt::json::write(value);
}

} // namespace game
