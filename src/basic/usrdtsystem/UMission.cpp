#include "basic/usrdtsystem/UMission.h"

#include "BaseFun.h"
#include "basic/GameShell.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/shells/MapShell.h"
#include "basic/shells/MissionShell.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "runtime/value/Random.h"
#include "utils/configure/Configures.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using rules::MissionChecks;
using rules::TermKind;

namespace {

// The screens that have missions of their own, and their keys in the setting "sectionMissCityKey".
constexpr std::pair<std::string_view, std::string_view> CUST_MISS_CITY_KEY[] = {
    {"worldMap", "worldMap"},           {"DianJiangTai", "dianJiangTai"}, {"RecruitEntry", "recruitEntry"},
    {"DrugWineEntry", "drugWineEntry"}, {"PropEntry", "propEntry"},       {"GangMainWindow", "gangEntry"},
};

const Key worldMap{"worldMap"}, runningKey{"running"};

AreaMission::Present own() { return AreaMission::Present(UserData::pveKey()); }

bool isInOwnWorld() { return UserData::getCurAreaKey() == UserData::pveKey(); }

} // namespace

const MissionChecks& AreaMissCache::getCacheMissCheck(int areaType)
{
    static Value ver;
    static std::vector<MissionChecks> areaTypes;
    const Value present = ConMissionBase::instance().getTotalMissionCfg()["ver"];
    if (areaTypes.empty() || !(present == ver)) {
        ver = present;
        areaTypes.clear();
        for (const int type : {MissionChecks::PVE, MissionChecks::PVP}) {
            areaTypes.emplace_back(clientTables(), type);
            Configures::dltConfigure(MissionChecks::citiesOf(type), NAME);
        }
    }
    return areaTypes.at(std::size_t(areaType));
}

UMission::UMission() : checkHourDelaySecond_(rt::randomIndex(5)) {}

// --- One mission

bool UMission::isMissStart(Id missId) const { return own()->isStarted(missId); }

bool UMission::isMissComplete(Id missId) const { return own()->isComplete(missId); }

bool UMission::isMissAborted(Id missId) const { return own()->isAborted(missId); }

std::int64_t UMission::getMissStartLastTime(Id missId) const { return own()->startTime(missId); }

std::int64_t UMission::getMissFinishLastTime(Id missId) const { return own()->finishTime(missId); }

std::int64_t UMission::getMissCloseLastTime(Id missId) const { return own()->closeTime(missId); }

std::int64_t UMission::getMissLastTime(Id missId) const
{
    const std::int64_t finished = getMissFinishLastTime(missId);
    return finished ? finished : getMissCloseLastTime(missId);
}

int UMission::getMissFinishTimes(Id missId) const { return own()->finishTimes(missId); }

Key UMission::getMissCityKey(Id missId) const { return own()->cityKey(missId); }

Value UMission::getMissKeyVal(Id missId, const Key& valKey) const
{
    return AreaMission::instance().getMissKeysVal(UserData::pveKey(), missId, valKey);
}

Value UMission::getMissObj(Id missId) const
{
    return AreaMission::instance().getMissions(UserData::pveKey()).ensure(missId);
}

std::string UMission::getMissStEdDurIntro(Id missId) const
{
    return rt::toText(conMissionBase->getMissCfgKeyVal(missId, "durIntro", ""));
}

bool UMission::canMissStart(Id missId, std::int64_t ts) const { return own()->can(TermKind::START, missId, ts); }

bool UMission::canMissShow(Id missId, std::int64_t ts) const { return own()->can(TermKind::SHOW, missId, ts); }

bool UMission::canMissClose(Id missId, std::int64_t ts) const { return own()->can(TermKind::CLOSE, missId, ts); }

bool UMission::canMissFinish(Id missId, std::int64_t ts) const { return own()->can(TermKind::FINISH, missId, ts); }

std::string UMission::getMissTermsResult(Id missId, std::int64_t ts) const
{
    return AreaMissU::instance().getMissTermsResult(UserData::pveKey(), missId, ts);
}

int UMission::getGpRunningMissNum(const Key& gpKey) const { return own()->runningIn(gpKey.text()); }

int UMission::getGpCompleteMissNum(const Key& gpKey) const { return own()->completeIn(gpKey.text()); }

std::int64_t UMission::getTaskStOrEdTime(Id taskId, int type, std::int64_t time, bool isDaily, bool isFinish) const
{
    return own()->searchTime(taskId, {type, time, isDaily, isFinish});
}

std::int64_t UMission::getRuleStOrEdTime(const Value& ruleObj, int type, std::int64_t time, bool isDaily) const
{
    return rules::searchTime(MissCondition::standing(), ruleObj, {type, time, isDaily});
}

// --- Missions that belong to a screen

Key UMission::getCustCityKey(const Key& modKeyName) const
{
    for (const auto& [screen, key] : CUST_MISS_CITY_KEY)
        if (screen == modKeyName.text())
            return rules::keyOf(conMissionBase->getMissBasicKeyVal("sectionMissCityKey")[key]);
    return {};
}

Value UMission::getCustCityKeyMissArr(const Key& cityKey) const
{
    return uDtBase->data9()["custCityKeyMiss"][cityKey].orElse(nullptr);
}

void UMission::tryRunSectionMiss(const Key& custMissId)
{
    if (!isInOwnWorld() || GameShell::curSectionName() != worldMap || !MissionShell::createWindowShowed()) return;
    if (MissionShell::isWaitingListExist()) { // then others speak first
        policy_.missChgRunningAutoRunGuideBol = true;
        return;
    }
    const Key cityKey = getCustCityKey(worldMap);
    if (cityKey.text().empty() || TouchGuideManager::isGuide || MapShell::isNormalFightExist()) return;
    const Value ids = getCustCityKeyMissArr(cityKey);
    if (custMissId && ids.indexOf(custMissId) < 0) return;
    for (const Value listed : ids.items()) {
        const Key id = rules::keyOf(listed);
        if (!conMissionBase->isMissIdLegal(id) || !isMissStart(id)) continue;
        if (!(getMissKeyVal(id, "cityKey") == cityKey.text())) continue;
        forceStoryOf(id);
        MissionShell::runUsrMission(id);
        return;
    }
}

void UMission::forceStoryOf(Id missId)
{
    const Value config = conMissionBase->getMissCfg(missId);
    const int action = rt::toInt(config["actionType"]);
    const Key data = rules::keyOf(config["actionData"]);
    Key story;
    if (action == ConMissionBase::ACTION_TYPE_STORY) story = data;
    if (ConMissionBase::isFight(action)) story = ConAtiveFightBase::instance().getFightStoryId(data);
    if (!story.text().empty() && !isStoryForced(story)) forcedStories_.push_back(story);
}

// The list of the settings is not written to: a refresh of the table would store what was added.
bool UMission::isStoryForced(const Key& storyId) const
{
    const Value listed = conBasicPubBase->getBasicPubKeyVal("story")["forcePlayIds"];
    if (!listed.isArray()) return false;
    return BaseFun::indexOf(listed, storyId) >= 0 || std::ranges::count(forcedStories_, storyId);
}

// --- Asking the server

bool UMission::canPveMissStateRefresh(const Key& gpKeyLmt) const
{
    return uDtBase->data9().isRecord() && own()->isAnyDue(AreaMissCache::getCacheMissCheck(), gpKeyLmt);
}

void UMission::doPveCityMissListRefreshCmd(bool force)
{
    if (!isInOwnWorld()) return;
    policy_.lastRfAutoTimeStamp = now();
    if (!force && !canPveMissStateRefresh()) return;
    policy_.lastRfNormalTimeStamp = policy_.lastRfAutoTimeStamp;
    DoMissionAction::dispatchCityRfMissListCommand();
}

void UMission::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    policy_ = {};
    eachFrame(rt::handler(this, &UMission::onFrame));
    listen("SECTIONS_CHANGED", rt::handler(this, &UMission::onSectionsChanged));
    listen("hideTouchGuide", rt::handler(this, &UMission::onGuideHidden));
    refreshNewPlayer();
    doPveCityMissListRefreshCmd(true);
}

void UMission::onFrame()
{
    if (!isInOwnWorld()) return;
    if (std::exchange(policy_.missChgRunningAutoRunGuideBol, false)) {
        tryRunSectionMiss();
        if (!policy_.missChgRunningAutoRunGuideBol) return; // else others speak first, and only the mission waits
    }
    if (policy_.nextCustGpKey && now() > policy_.nextCustGpKeyRfTimeStamp)
        DoMissionAction::dispatchCityRfMissListCommand(std::exchange(policy_.nextCustGpKey, {}));
    refreshOnTime();
}

// A newcomer who is back on the map has probably done what a mission was waiting for.
void UMission::onSectionsChanged()
{
    if (!isInOwnWorld()) return;
    if (GameShell::curSectionName() == worldMap && autoCheckInterval_ == AUTO_CHECK_MISS_INTERVAL_NEWPLAYER) {
        refreshNewPlayer();
        setAutoRfPveMissNextSecond();
    }
    tryRunSectionMiss();
}

// At most one request a frame: for a new hour on any screen, else the check or the whole list on those that show them.
void UMission::refreshOnTime()
{
    constexpr std::int64_t hour = rules::Calendar::hour;
    const std::int64_t time = now(), checked = policy_.lastRfAutoTimeStamp, asked = policy_.lastRfNormalTimeStamp;
    if (checked && time / hour != checked / hour && time % hour > checkHourDelaySecond_)
        return doPveCityMissListRefreshCmd(true);
    const Key screen = GameShell::curSectionName();
    if (!screen || !conMissionBase->isModKeyRfPveMissList(screen)) return;
    if (!checked || time >= checked + autoCheckInterval_) return doPveCityMissListRefreshCmd();
    if (!asked || time >= asked + NORMAL_RF_MISS_INTERVAL) doPveCityMissListRefreshCmd(true);
}

void UMission::refreshNewPlayer()
{
    const bool isNew = MissConditionFun::instance().ownCityNumFun() <= conBasicPubBase->getNewPlayerMaxCityNum();
    autoCheckInterval_ = isNew ? AUTO_CHECK_MISS_INTERVAL_NEWPLAYER : AUTO_CHECK_MISS_INTERVAL_NORMAL;
}

void UMission::setAutoRfPveMissNextSecond(const Key& gpKeyLmt, int delaySecond)
{
    if (gpKeyLmt) {
        policy_.nextCustGpKey = gpKeyLmt;
        policy_.nextCustGpKeyRfTimeStamp = now() + delaySecond;
    } else {
        policy_.lastRfAutoTimeStamp = std::min(policy_.lastRfAutoTimeStamp, now() - autoCheckInterval_ - delaySecond);
    }
}

// One mission's start or end often lets the next of its group begin.
bool UMission::doUsrChangeIfRelated(const DataChange& change)
{
    if (!changesMainBlock(change)) return false;
    const Value records = change.value["mission"];
    if (!records.isRecord()) return false;

    const Key mapCity = getCustCityKey(worldMap);
    std::optional<std::string> firstGroup;
    for (const auto& [id, record] : records.entries()) {
        if (!record.has(runningKey)) continue;
        if (!firstGroup) firstGroup = conMissionBase->getMissionGroupKey(id);
        if (record[runningKey] == 1 && mapCity && conMissionBase->getMissCityKey(id) == mapCity.text())
            policy_.missChgRunningAutoRunGuideBol = true;
    }
    if (firstGroup)
        setAutoRfPveMissNextSecond(!firstGroup->empty() && canPveMissStateRefresh(*firstGroup) ? Key(*firstGroup)
                                                                                               : Key());
    return true;
}

} // namespace game
