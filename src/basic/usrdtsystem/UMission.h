// The missions of the player's own world. Only the server starts and closes them; this store judges the same terms to
// know when it is worth asking, and runs the mission that waits for the player on the world map.
//
//     UMission::instance().isMissStart("mz_Chengchi1")
//     UMission::instance().getTaskStOrEdTime(missId, UMission::END, 0, true) - now      // the time that is left
//
// Subscribers hear of every change of a mission's record. A moment of 0 is now.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

namespace rules {
struct MissionChecks;
}

// Which missions start and close by their terms; made once for each version of their table.
struct AreaMissCache
{
    static constexpr auto NAME = "AreaMissCache";
    static const rules::MissionChecks& getCacheMissCheck(int areaType = 0);
};

class UMission final : public UDtBase
{
    using Id = const rt::Key&;

public:
    static constexpr auto NAME = "UMissionList";
    static UMission& instance() { return rt::singleton<UMission>(); }

    // --- One mission. What is missing is false, 0 or null.
    bool isMissStart(Id missId) const;
    bool isMissComplete(Id missId) const;
    bool isMissAborted(Id missId) const;
    std::int64_t getMissStartLastTime(Id missId) const;
    std::int64_t getMissFinishLastTime(Id missId) const;
    std::int64_t getMissCloseLastTime(Id missId) const;
    std::int64_t getMissLastTime(Id missId) const; // when it was finished, or else closed
    int getMissFinishTimes(Id missId) const;
    rt::Key getMissCityKey(Id missId) const;
    rt::Value getMissKeyVal(Id missId, const rt::Key& valKey) const;
    rt::Value getMissObj(Id missId) const; // makes an empty record where there is none
    std::string getMissStEdDurIntro(Id missId) const;

    bool canMissStart(Id missId, std::int64_t inCustTs = 0) const;
    bool canMissShow(Id missId, std::int64_t inCustTs = 0) const;
    bool canMissClose(Id missId, std::int64_t inCustTs = 0) const;
    bool canMissFinish(Id missId, std::int64_t inCustTs = 0) const;
    std::string getMissTermsResult(Id missId, std::int64_t inCustTs = 0) const;

    int getGpRunningMissNum(const rt::Key& gpKey) const;
    int getGpCompleteMissNum(const rt::Key& gpKey) const;

    // --- The last second before a started mission can close, or be finished; or the first in which it could start.
    // 0 unless it is started, or unless the rule's start terms hold now.
    static constexpr int END = 1, BEGINNING = -1;
    std::int64_t getTaskStOrEdTime(Id taskId, int type = END, std::int64_t time = 0, bool isDaily = false,
                                   bool isFinish = false) const;
    std::int64_t getRuleStOrEdTime(const rt::Value& ruleObj, int type = END, std::int64_t time = 0,
                                   bool isDaily = false) const;

    // --- Missions that belong to a screen: they stand in a city that is on no map
    rt::Key getCustCityKey(const rt::Key& modKeyName) const;       // none for a screen without one
    rt::Value getCustCityKeyMissArr(const rt::Key& cityKey) const; // or null
    void tryRunSectionMiss(const rt::Key& custMissId = {});
    bool isStoryForced(const rt::Key& storyId) const; // it ran by itself, so a tap beside it does not end it

    // --- Asking the server
    bool canPveMissStateRefresh(const rt::Key& gpKeyLmt = {}) const; // something would start or close now
    void doPveCityMissListRefreshCmd(bool force = false);

    static constexpr int AUTO_CHECK_MISS_INTERVAL_NORMAL = 60, AUTO_CHECK_MISS_INTERVAL_NEWPLAYER = 15,
                         NORMAL_RF_MISS_INTERVAL = 600;

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UMission& rt::singleton<UMission>();
    UMission();

    void onFrame();
    void onSectionsChanged();
    void onGuideHidden() { tryRunSectionMiss(); }
    void refreshOnTime();
    void refreshNewPlayer();
    void setAutoRfPveMissNextSecond(const rt::Key& gpKeyLmt = {}, int delaySecond = 1);
    void forceStoryOf(Id missId);

    struct Policy
    {
        std::int64_t lastRfAutoTimeStamp = 0, lastRfNormalTimeStamp = 0;
        rt::Key nextCustGpKey;
        std::int64_t nextCustGpKeyRfTimeStamp = 0;
        bool missChgRunningAutoRunGuideBol = false;
    } policy_;
    int autoCheckInterval_ = AUTO_CHECK_MISS_INTERVAL_NORMAL;
    const int checkHourDelaySecond_; // so that not all clients ask in the hour's first second
    std::vector<rt::Key> forcedStories_;
};

} // namespace game
