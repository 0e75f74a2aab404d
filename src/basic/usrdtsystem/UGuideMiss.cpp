#include "basic/usrdtsystem/UGuideMiss.h"

#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "utils/Cookie.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Today = UMissTimeStamp::Today;

namespace {

const Key stored{"dayFightMissRdObj"}, timeStamp{"timeStamp"};
const Key state{"state"}, startTimeStamp{"startTimeStamp"}, endTimeStamp{"endTimeStamp"};

// The hours that an earlier login has worked out, if that was today.
Value storedToday()
{
    const Value copy = Cookie::user()[stored];
    return GTimer::instance().isTimeStampToday(rt::toInt64(copy[timeStamp])) ? copy : Value();
}

} // namespace

// --- The hours of a fight

bool UMissTimeStamp::isDayFightingMiss(const Key& missId)
{
    const Value config = ConMissionBase::instance().getMissCfg(missId);
    const auto isHourly = [&](const Key& key) { return config["ruleObj"][key]["handleMode"] == "nowTimeComp"; };
    return ConMissionBase::isFight(rt::toInt(config["actionType"])) &&
           std::ranges::any_of(rules::termKeys(rules::TermKind::START), isHourly);
}

// Minute by minute through the day, and second by second at the two ends.
void UMissTimeStamp::resetFightingMissTodayKeyTimes(const Key& missId, Today& record)
{
    constexpr std::int64_t minute = rules::Calendar::minute;
    const AreaMission::Present missions(AreaMission::instance().getAreaKey(missId));
    const std::int64_t first = GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START);
    const std::int64_t last = first + GTimer::TOTAL_DAY_SECONDS - 1;
    const auto isOn = [&](std::int64_t ts) {
        return ts >= first && ts <= last && missions->can(rules::TermKind::START, missId, ts);
    };

    std::int64_t start = first;
    while (start <= last && !isOn(start))
        start += minute;
    if (start > last) {
        record = {Today::OFF};
        return;
    }
    std::int64_t end = start;
    while (isOn(start - 1))
        --start;
    for (const std::int64_t step : {minute, std::int64_t(1)})
        while (isOn(end + step))
            end += step;
    record = {Today::ON, start, end};
}

// --- Guide missions

std::vector<Key> UGuideMiss::getTotalMissList() const
{
    const std::string guideCity = conMissionBase->getGuideMissCityKey();
    std::vector<Key> ids;
    for (const auto& [id, record] : AreaMission::instance().getMissions(UserData::pveKey()).entries()) {
        const bool isGuide = record["cityKey"] == guideCity || ConGuideMiss::instance().getMissCfg(id).truthy();
        if (isGuide && conMissionBase->isMissIdLegal(id)) ids.push_back(id);
    }
    return ids;
}

bool UGuideMiss::isGuideMissComplete(const Key& missId) const
{
    return AreaMission::Present(UserData::pveKey())->isGuideComplete(missId);
}

bool UGuideMiss::isSmallRwdGot(const Key& missId) const
{
    return AreaMission::Present(UserData::pveKey())->isSmallRewardTaken(missId);
}

// The mark names the time at which the mission had ended: a daily one ends anew, and then has another prize.
void UGuideMiss::setLitterMissPrize(const Key& missId)
{
    litterMissPrize_.set(missId, UMission::instance().getMissLastTime(missId));
}

bool UGuideMiss::getLitterMissPrize(const Key& missId) const
{
    return litterMissPrize_[missId] == UMission::instance().getMissLastTime(missId);
}

// --- Today's fights

std::vector<rt::Ref<Mission>> UGuideMiss::getFightingMissList()
{
    const std::int64_t now = gTimerBase->getTimeStamp();
    const std::int64_t day = gTimerBase->getCustTimeStamp(GTimer::TSTYPE_DAY_START, now);
    if (std::exchange(dayOfHours_, day) != day) findHours(now);
    std::vector<rt::Ref<Mission>> missions;
    for (auto& [id, today, mission] : fights_) {
        if (today.state != Today::ON) continue;
        if (!mission) {
            mission = Mission::getObject(NAME);
            mission->resetMission(id);
        }
        mission->setDayMissKeyTimeStamp(today.startTimeStamp, today.endTimeStamp);
        missions.push_back(mission);
    }
    return missions;
}

// Those that an earlier login has not stored are worked out, and all are stored for the next one.
void UGuideMiss::findHours(std::int64_t now)
{
    if (fights_.empty())
        for (const auto& [id, config] : conMissionBase->getTotalMissionCfg().entries())
            if (UMissTimeStamp::isDayFightingMiss(id)) fights_.push_back({id});

    const Value known = storedToday(), copy = rt::record({{timeStamp, now}});
    for (auto& [id, today, mission] : fights_) {
        const Value hours = known[id];
        today = {rt::toInt(hours[state]), rt::toInt64(hours[startTimeStamp]), rt::toInt64(hours[endTimeStamp])};
        if (today.state == Today::UNKNOWN) UMissTimeStamp::resetFightingMissTodayKeyTimes(id, today);
        copy.set(id, rt::record({{state, today.state},
                                 {startTimeStamp, today.startTimeStamp},
                                 {endTimeStamp, today.endTimeStamp}}));
    }
    Cookie::user().set(stored, copy);
    Cookie::flush();
}

void UGuideMiss::disposeFun()
{
    for (const Fight& fight : std::exchange(fights_, {}))
        Mission::disObject(NAME, fight.mission);
    dayOfHours_ = 0;
    litterMissPrize_.clear();
    UDtBase::disposeFun();
}

} // namespace game
