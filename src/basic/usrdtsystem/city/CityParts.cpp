/*
 * Works out the sides of a city: level, roads, tax, officials, spying, fights and drop-outs. A
 * part reads the city's record through cityObj(), takes figures from the settings and leaves most
 * arithmetic to the rules. Parts lean on each other through the city, as the tax asks the
 * officials for a secretary's level. Fights take two steps: getFightListData() sends for their
 * records, and fightList() shows those that have come.
 */
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/AreaDt.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConCityLvBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Called without a key they give the whole part, as settings(); with a key, one entry of it, as
// pvp("lianji").
constexpr ConPart general{"basicPub"}, settings{"basicPub", "city"}, pvp{"basicPub", "pvp"};
const Key bizSec{"bizSec"}, agricSec{"agricSec"}, medicGen{"medicGen"}, adviserGen{"adviserGen"}, starGen{"starGen"};

rules::Calendar calendar() { return GTimer::instance().calendar(); }
bool isOver(const Value& fight) { return fight["status"] == "over"; }

} // namespace

CityExtBase::CityExtBase(const City& city) : curCity(&city) {}
CityExtBase::CityExtBase(const CityExtBase&) = default;
CityExtBase& CityExtBase::operator=(const CityExtBase&) = default;
CityExtBase::~CityExtBase() = default;

const rules::CityRecord& CityExtBase::cityObj() const { return curCity->cityObj(); }
Value CityExtBase::addObj() const { return cityObj()["addObj"]; }

// --- Level

int CityLv::lv() const { return curCity->lv(); }

int CityLv::topLv() const
{
    const int own = curCity->isPvpCity() ? rt::toInt(curCity->cityCfg()["maxLv"]) : 0;
    // A maxLv of 0 or none means that the table sets no top of its own, and the common one holds.
    return own ? own : ConCityLvBase::instance().getCityTopLv();
}

int CityLv::pvpTopLv() const { return rt::toInt(cityObj()["pvpTopLv"]); }

rules::CityUp CityLv::getCanLvUp() const
{
    // The number of the player's cities is handed over only for his own world; in the shared one
    // the rule gets none.
    const auto owned = curCity->isPveCity() ? std::optional(UCityList::instance().getUsrCityNum()) : std::nullopt;
    return rules::canRise(settings(), cityObj(), UserData::uid(), ConCityLvBase::instance().getCityTopLv(), owned);
}

// --- Roads

std::vector<rt::Ref<City>> CityPathTo::getPathToCityVec() const
{
    const auto keys = rules::roadsFrom(curCity->cityCfg());
    // A road whose city has no view is left out, so this list may be shorter than the keys.
    std::vector<rt::Ref<City>> cities;
    cities.reserve(keys.size());
    for (const Key& key : keys)
        if (auto city = UCityList::instance().getCity(curCity->area(), key)) cities.push_back(std::move(city));
    return cities;
}

// --- Tax

int CityTax::getTaxCdLeftTime() const { return rules::taxWait(settings(), cityObj(), now()); }
int CityTax::getTaxWuHun() const { return rules::soulTaxOf(pvp(), curCity->lv()); }
int CityTax::getTaxWuHunNextLv() const { return rules::soulTaxOf(pvp(), curCity->lv() + 1); }

int CityTax::tax(rules::Tax tax, bool ofNextLevel) const
{
    // Held at the top level: with a top of 10, the next level of a city at 10 is 10 again, and
    // both answers agree.
    const int level = ofNextLevel ? std::min(curCity->lv() + 1, curCity->cityLv().topLv()) : curCity->lv();
    return rules::taxOf(settings(), tax, level, secretaryLv(tax));
}

double CityTax::bonus(rules::Tax tax) const { return rules::taxBonus(settings(), tax, secretaryLv(tax)); }

std::optional<int> CityTax::secretaryLv(rules::Tax tax) const
{
    // Only food goes by the agricSec, any other tax by the bizSec. Asking may empty a post, as
    // holderOf() does when the secretary has left.
    const auto secretary = tax == rules::Tax::food ? curCity->citySec().getAgricSec() : curCity->citySec().getBizSec();
    return secretary ? std::optional(secretary->lv()) : std::nullopt;
}

// --- Officials

rt::Ref<General> CitySec::getBizSec() const { return holderOf(bizSec); }
rt::Ref<General> CitySec::getAgricSec() const { return holderOf(agricSec); }
rt::Ref<General> CitySec::getMedicGen() const { return holderOf(medicGen); }
rt::Ref<General> CitySec::getAdviserGen() const { return holderOf(adviserGen); }
rt::Ref<General> CitySec::getStarGen() const { return holderOf(starGen); }

// The post of a secretary is a list, which is emptied when he has left, so that nobody looks for him again.
rt::Ref<General> CitySec::holderOf(const Key& post) const
{
    // A post is either a list with the key in front or the key itself. An emptied list gives no
    // key, which ends the search on the next line.
    const Value entry = cityObj()[post], genKey = entry.isArray() ? entry[0] : entry;
    if (!genKey.truthy()) return {};
    const auto general =
        UGenList::instance().getGeneral(City::NAME, curCity->area(), curCity->masterId(), keyOf(genKey));
    // A general who is not found leaves the post as it is; it is emptied only when he is known to
    // stand in another city.
    if (!general || general->cityKey() == curCity->cityKey()) return general;
    if (entry.isArray()) entry.resize(0);
    return {};
}

// --- Spying

CitySpy::Answer CitySpy::getCanDoSpy() const
{
    if (curCity->isUsrMaster()) return CITY_SPY_CITY_IS_MINE;
    return isSpyEffectRemain() ? CITY_SPY_SPY_EFFECT_REMAIN : CITY_SPY_LEGAL;
}

Value CitySpy::getSpyCost() const { return ConCityBase::instance().getCitySpyCost(curCity->lv()); }

double CitySpy::getSpySuccessRate() const
{
    return rules::spySuccessRate(clientTables(), UVip::instance().getUsrVipLv());
}

int CitySpy::getUsrSpyEffectHours() const { return rules::spyHours(clientTables(), UVip::instance().getUsrVipLv()); }

int CitySpy::getSpyEffectCdLeftTime() const
{
    // The shared world keeps the moment when the effect ends, the player's own world that of the
    // last spying: 5000 with a duration of 3600 leaves 2600 at 6000. Once the effect is over, the
    // result falls below 0.
    if (curCity->isPvpCity()) return rt::toInt(UPvpArea::instance().getSpyCityTime(curCity->cityKey()) - now());
    const auto last = rt::toInt64(cityObj()["spyLastTime"]);
    return last ? rt::toInt(last + getSpyEffectDuration() - now()) : 0;
}

// --- Missions

bool CityMissList::isMissExist() const { return addObj()["storyMissArr"].size() > 0; }

// --- Fights

std::vector<Value> CityFightList::fightList() const
{
    // The setting is in minutes; 0 turns the limit off.
    const auto lockTime = rt::toInt64(rt::toNumber(general("cityLockTimeOut")) * rules::Calendar::minute);
    std::vector<Value> fights;
    for (const auto& [id, entry] : addObj()["fightIds"].entries()) {
        const Value fight = AreaDt::instance().getKeysVal(curCity->area(), RootKey::FIGHTDATAALL, id);
        // Either the entry or the record may say that the fight is over, so both are asked. A
        // record that has not come yet is skipped as well.
        if (isOver(entry) || !fight.truthy() || isOver(fight)) continue;
        // "attacker" is an index into startTeam; a fight whose attacking team bears the player's
        // uid is left out.
        if (fight["startTeam"][rt::toInt(fight["attacker"])]["id"] == UserData::uid()) continue;
        const auto silence = now() - rt::toInt64(fight["inputTime"].orFalsy(fight["startTime"]));
        if (!lockTime || silence <= lockTime) fights.push_back(fight);
    }
    // Story fights go to the end, so witnessNum(), which looks at the first, counts for one of
    // them only when there is no other.
    std::ranges::stable_partition(fights, [](const Value& fight) { return !(fight["fightType"] == "Story"); });
    return fights;
}

int CityFightList::witnessNum() const
{
    const auto fights = fightList();
    return fights.empty() ? 0 : fights.front()["watchUids"].size();
}

void CityFightList::getFightListData() const
{
    // Goes by the entries and not by fightList(), which drops the very fights whose records are
    // still to come.
    for (const auto& [id, entry] : addObj()["fightIds"].entries())
        if (!isOver(entry)) FightCmd::getFightData(curCity->area(), curCity->cityKey(), id);
}

int CityFightList::fightState() const { return rt::toInt(cityObj()["inFightType"]); }
std::int64_t CityFightList::fightEndTime() const { return rt::toInt64(cityObj()["fightEndTime"]); }
std::int64_t CityFightList::fightEndWinTime() const { return rt::toInt64(cityObj()["fightEndWinTime"]); }

// --- Drop-outs

double CityDropOut::getRemainScale() const
{
    if (curCity->isPvpCity()) return rules::sharedDropShare(pvp("lianji"), cityObj(), now(), calendar());
    // In the player's own world the VIP level can add to the times that the share is reckoned by.
    return rules::ownDropShare(cityObj(), rt::toInt(UVip::instance().getUsrVipKeyIndexVal("resReTimesAddNum")), now(),
                               calendar());
}

Value CityDropOut::getRwdArr() const
{
    const auto& rewards = ConRwdListBase::instance();
    if (!curCity->isPvpCity()) return rewards.getRealRwdList("shanshen" + curCity->id().text());
    // In the shared world the reward hangs on an attack in the present period; without one there
    // is none, and remainId is not read.
    if (!rules::isAttackedInPeriod(cityObj(), now(), calendar())) return nullptr;
    return rewards.getRealRwdList(rt::toText(addObj()["lianjiObj"]["remainId"]));
}

int CityDropOut::getPvpNextChangeTime() const { return rules::secondsToNextDropStep(pvp("lianji"), now(), calendar()); }

} // namespace game
