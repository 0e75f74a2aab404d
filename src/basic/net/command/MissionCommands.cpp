#include "basic/net/command/MissionCommands.h"

#include "basic/net/command/Send.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// The check of the time repeats the group of the refresh before it.
Value& lastGroup()
{
    static Value& group = *new Value;
    return group;
}

void endMission(DoMissionAction::Type type, const Key& missId, const Value& choices)
{
    sendHome(NetCCmdType::MISSION_ACTION, {{"missId", missId}, {"type", type}, {"extActPms", choices.orElse({})}});
}

} // namespace

// --- Missions

void DoMissionAction::dispatchMissCompleteCmd(const Key& missId, const Value& extActPms)
{
    endMission(TYPE_DO_MISS_COMPLETE, missId, extActPms);
}

void DoMissionAction::dispatchMissAbortCmd(const Key& missId, const Value& extActPms)
{
    endMission(TYPE_DO_MISS_ABORT, missId, extActPms);
}

void DoMissionAction::dispatchCheckMissionTermCmd(const Key& missId, std::int64_t custTs)
{
    sendHome(NetCCmdType::MISSION_ACTION, {{"type", TYPE_CHECK_MISS_TERMLIST}, {"missId", missId}, {"custTs", custTs}});
}

void DoMissionAction::dispatchCityRfMissListCommand(const Key& gpKeyLmt)
{
    lastGroup() = Value(gpKeyLmt).orFalsy({});
    sendHome(NetCCmdType::MISSION_ACTION, {{"type", TYPE_REFRESH_USR_MISSLIST}, {"gpKeyLmt", lastGroup()}});
}

void DoMissionAction::dispatchCheckRFTimeCmd()
{
    sendHome(NetCCmdType::MISSION_ACTION, {{"type", TYPE_CHECK_RF_TIME}, {"gpKeyLmt", lastGroup()}});
}

void DoMissionAction::tryDoAreaMissComplete(const Key& areaKey, const Key& missId)
{
    sendTo(areaKey, NetCCmdType::MISSION_ACTION, {{"missId", missId}, {"type", TYPE_DO_AREA_MISS_COMPLETE}});
}

void DoMissionAction::doCheckAreaMissTermList(const Key& areaKey, const Key& missId, std::int64_t custTs)
{
    sendTo(areaKey, NetCCmdType::MISSION_ACTION,
           {{"type", TYPE_CHECK_AREA_MISS_TERMLIST}, {"missId", missId}, {"custTs", custTs}});
}

// --- Rewards

void DoGuideMissAction::getGuideMissRwd(const Key& missId, const Key& rwdId)
{
    sendHome(NetCCmdType::DO_GUIDE_MISS_ACTION,
             {{"type", GET_GUIDE_MISS_SMALL_RWD}, {"missId", missId}, {"rwdId", rwdId}});
}

void DoGuideMissAction::getGuideMailRwd(const Key& mailId)
{
    sendHome(NetCCmdType::DO_GUIDE_MISS_ACTION, {{"type", GET_GUIDE_MAIL_RWD}, {"mailId", mailId}});
}

void DoGuideMissAction::getGuildAllRwd(const std::vector<std::string>& mailList,
                                       const std::vector<std::string>& missList,
                                       const std::vector<std::string>& missRwdList)
{
    sendHome(NetCCmdType::DO_GUIDE_MISS_ACTION, {{"type", GET_GUIDE_MISS_MAIL_RWD},
                                                 {"mailList", listOfTexts(mailList)},
                                                 {"missList", listOfTexts(missList)},
                                                 {"missRwdList", listOfTexts(missRwdList)}});
}

void DoChapterMiss::getPrize(int index)
{
    sendHome(NetCCmdType::DO_CHAPTER_MISS, {{"type", DO_CHAPTER_MISS}, {"index", index}});
}

} // namespace game
