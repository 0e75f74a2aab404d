/*
 * Works out the player's standing in the shared world afresh on each call, from his stored
 * records, the settings and the clock; the class keeps no fields of its own. A count of today is
 * the stored number as long as its stamp is of today, and a wait is a stamp plus a pause less the
 * present time. Limits come from the settings or from his VIP privileges. Questions about the
 * kingdom go to the kingdom object, which may be absent and then gives 0, false or an empty
 * record.
 */
#include "basic/usrdtsystem/UPvpArea.h"

#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/rules/records/PvpStanding.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

int setting(const Key& name) { return rt::toInt(ConPvpBase::instance().getPvpConfigByKey(name)); }
int privilege(const Key& name) { return rt::toInt(UVip::instance().getUsrVipKeyIndexVal(name)); }
rules::PvpStanding standing() { return UserData::getPersonalData(RootKey::AREA_DATA_PVP); }
// A missing record becomes an empty one, so the getters can look up a field without testing the
// record first.
Value ownRecord(const Key& name) { return standing()[name].orFalsy(rt::record()); }

// Nothing resets the stored count at midnight here; the stamp decides whether it still holds. A
// count of 4 stamped yesterday reads as 0, and so does one without a stamp.
int today(const Value& record, const Key& count, const Key& day)
{
    const auto counted = rt::toInt64(record[day]);
    return counted && GTimer::instance().isTimeStampToday(counted) ? rt::toInt(record[count]) : 0;
}

// The same rule for the counts that PvpStanding hands out as a pair of number and stamp.
int today(const rules::PvpStanding::Count& count)
{
    return count.last && GTimer::instance().isTimeStampToday(count.last) ? count.times : 0;
}

// With a stamp of 1000 and a pause of 300, the wait is 200 at 1100 and 0 from 1300 on. The sum is
// made in 64 bits and held at 0 before the cast, so a very old stamp cannot give a negative wait.
int waitAfter(std::int64_t stamp, int pause) { return int(std::max<std::int64_t>(stamp + pause - now(), 0)); }

// Adds up one number for each city that the term for the shared world selects; without such cities
// the sum is 0.
template <class Of>
int sumOverOwnCities(Of of)
{
    int sum = 0;
    for (const auto& city : UCityList::instance().getCityVecMatchTerm(CitySltTerm::getPvpUsrKingdom()))
        sum += of(*city);
    return sum;
}

rt::Ref<Kingdom> kingdom() { return UKingdomList::instance().getPvpUserKingdom(); }

} // namespace

Value UPvpArea::getPvpData() const { return ownRecord("pvpData"); }
Value UPvpArea::getNewPvpData() const { return ownRecord("pvpNewData"); }

Key UPvpArea::getPvpAreaName() const
{
    const Value name = getPvpData()["areaName"];
    return name.truthy() ? Key(rt::toText(name)) : Key();
}

// --- Where he stands

int UPvpArea::pvpState() const
{
    const int state = standing().state();
    // The state from the standing is compared with State as a plain number, so the order of that
    // enum has to match the numbers which PvpStanding gives.
    return state == PVPIN && genNum() == 0 ? PVPOUT : state;
}

bool UPvpArea::isInPvpStateTs() const { return waitAfter(standing().atWarSince(), setting("jinru_jinzhan")) > 0; }

std::string UPvpArea::getPvpStateTsStr() const
{
    // This is the wait that isInPvpStateTs tests. Both need the same stamp and setting, or the
    // text and the flag would disagree.
    const int left = waitAfter(standing().atWarSince(), setting("jinru_jinzhan"));
    return left ? GDate::getMiaoStr(left) : "";
}

std::int64_t UPvpArea::pvpRwdTime() const { return rt::toInt64(getNewPvpData()["rewardTs"]); }
bool UPvpArea::hasUnreadLog() const { return standing().hasUnreadLog(); }

// --- His cities and generals

int UPvpArea::cityNum() const { return standing().cities(); }
int UPvpArea::genNum() const { return standing().generals(); }

int UPvpArea::maxGenNum() const
{
    return sumOverOwnCities([](const City& city) { return city.genNumLmt(); });
}

int UPvpArea::GenMoveToNum() const
{
    // Limits of 5 and 4 with 3 and 4 generals leave 2 + 0 = 2 places.
    return sumOverOwnCities([](const City& city) { return city.genNumLmt() - city.getGenNum(); });
}

// Shows a message when it answers false, so it suits a move the player has just tried, not a
// silent test; GenMoveToNum serves for that.
bool UPvpArea::canMoveGen() const
{
    if (GenMoveToNum() > 0) return true;
    GameShell::showMsg(Languages::getLanguage("uPvp_renMan"), NAME, {});
    return false;
}

// --- Today

int UPvpArea::dayFightTimes() const { return today(standing().attacks()); }
int UPvpArea::dayMaxFightTimes() const { return privilege("pvpDayFtNum") + dayExtFightTimes(); }

int UPvpArea::dayExtFightTimes() const
{
    // The extra fights count only during this state. With a privilege of 10 and a setting of 5,
    // the day's limit is 15 then and 10 otherwise.
    const bool isFree =
        UPvpNewPeriodBase::instance().getNewPvpPeriodState() == UPvpNewPeriodBase::NPVP_STATE_NO_LIMIT_FIGHT;
    return isFree ? setting("warTimeFightNumPlus") : 0;
}

int UPvpArea::fightPropTimes() const
{
    // The count and its stamp lie one level deeper than the others, in a record that has the same
    // name as the count.
    return today(getPvpData()["fightPropTimes"], "fightPropTimes", "fightPropTimeTs");
}
// With a most of 3, two used items still allow another and three do not.
bool UPvpArea::canUseFightProp() const { return setting("pvpFightPropMaxTimes") > fightPropTimes(); }
int UPvpArea::dayHelpTimes() const { return today(getPvpData(), "dayHelpTimes", "dayHelpTimeTs"); }
int UPvpArea::dayMaxHelpTimes() const { return privilege("pvpHelpFriendAddNum"); }
int UPvpArea::dayCallTimes() const { return today(getPvpData(), "dayCallTimes", "dayCallTimeTs"); }
int UPvpArea::dayMaxCallTimes() const { return privilege("pvpCallHelpAddNum"); }
int UPvpArea::getFightKTimes() const { return today(standing().attacksOnEmpty()); }
int UPvpArea::getMaxFightKTimes() const { return setting("fightKongDayNum"); }
// The stamp read here also starts the wait in getMoveCityCdTime.
int UPvpArea::getMoveCityTimes() const { return today(getNewPvpData(), "qiangchengNum", "qiangchengTs"); }
int UPvpArea::getMaxMoveCityTimes() const { return privilege("pvpMoveCapTimes"); }
int UPvpArea::getQiXiTimes() const { return today(getNewPvpData(), "fightQXNum", "fightQXTs"); }
int UPvpArea::getMaxQiXiTimes() const { return privilege("pvpRaidTimes"); }

int UPvpArea::getXuanZhanTimes() const
{
    const auto realm = kingdom();
    if (!realm) return 0;
    int wars = 0;
    // An entry alone does not count: hasDeclared has to confirm it, and its answer adds 1 or 0.
    for (const auto& [uid, end] : realm->xzUsers().entries())
        wars += realm->hasDeclared(uid.text());
    return wars;
}

int UPvpArea::getMaxXuanZhanTimes() const { return ConPvpBase::instance().getDeclareWarDayNum(); }

// --- Waiting

int UPvpArea::getFightKongCdTime() const
{
    // This privilege is given in minutes and is turned into seconds here; the settings in the two
    // methods below are used as they stand.
    return waitAfter(standing().attacksOnEmpty().last,
                     privilege("pvpSeizeDesCityCDTime") * int(rules::Calendar::minute));
}

int UPvpArea::getMoveCityCdTime() const
{
    return waitAfter(rt::toInt64(getNewPvpData()["qiangchengTs"]), setting("pvpMoveCityCDTime"));
}

int UPvpArea::getPveFightToPvpCDTime() const
{
    return waitAfter(standing().lastAttackFromOutside(), setting("pveFightToPvpCDTime"));
}

// --- Of his kingdom

Value UPvpArea::getSpyCitys() const
{
    const auto realm = kingdom();
    // Without a kingdom or a list the caller gets an empty record, which it can walk through
    // without a test.
    return (realm ? realm->getSpyCitys() : Value()).orElse(rt::record());
}

std::int64_t UPvpArea::getSpyCityTime(const Key& cityKey) const
{
    const auto realm = kingdom();
    return realm ? realm->getSpyCityTime(cityKey) : 0;
}

bool UPvpArea::hasDeclared(const std::string& uid) const
{
    const auto realm = kingdom();
    return realm && realm->hasDeclared(uid);
}

// --- Changes

void UPvpArea::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool UPvpArea::doUsrChangeIfRelated(const DataChange& change) { return changesMainBlock(change); }

} // namespace game
