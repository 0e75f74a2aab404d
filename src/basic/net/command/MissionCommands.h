// Requests about missions, the rewards of guide missions and the prizes of chapters.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoMissionAction
{
    enum Type
    {
        TYPE_DO_MISS_COMPLETE = 0,
        TYPE_DO_MISS_ABORT = 1,
        TYPE_DELETE_INLEGAL_MISSID = 2, // reserved
        TYPE_REFRESH_USR_MISSLIST = 10,
        TYPE_CHECK_MISS_TERMLIST = 11,
        TYPE_DO_AREA_MISS_COMPLETE = 20,
        TYPE_CHECK_RF_TIME = 100,
        TYPE_CHECK_AREA_MISS_TERMLIST = 211
    };

    // The list holds what the player chose in the mission's story: {sId, optIndex} or {sId, optId, optSltKeys}.
    static void dispatchMissCompleteCmd(const rt::Key& missId, const rt::Value& extActPms = {});
    static void dispatchMissAbortCmd(const rt::Key& missId, const rt::Value& extActPms = {});
    static void dispatchCheckMissionTermCmd(const rt::Key& missId, std::int64_t custTs = 0);
    static void dispatchCityRfMissListCommand(const rt::Key& gpKeyLmt = {}); // one group, or all
    static void dispatchCheckRFTimeCmd();

    // --- In a shared area
    static void tryDoAreaMissComplete(const rt::Key& areaKey, const rt::Key& missId);
    static void doCheckAreaMissTermList(const rt::Key& areaKey, const rt::Key& missId, std::int64_t custTs = 0);
};

struct DoGuideMissAction
{
    enum Type
    {
        GET_GUIDE_MISS_SMALL_RWD,
        GET_GUIDE_MAIL_RWD,
        GET_GUIDE_MISS_MAIL_RWD
    };

    static void getGuideMissRwd(const rt::Key& missId, const rt::Key& rwdId);
    static void getGuideMailRwd(const rt::Key& mailId);
    static void getGuildAllRwd(const std::vector<std::string>& mailList, const std::vector<std::string>& missList,
                               const std::vector<std::string>& missRwdList); // one reward for each mission
};

struct DoChapterMiss
{
    static constexpr int DO_CHAPTER_MISS = 0;
    static void getPrize(int index);
};

} // namespace game
