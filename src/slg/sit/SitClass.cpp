/*
 * Builds a moment of a fight from the fight's record and copies it in depth, so that a clone can
 * be changed without touching the members of the original.
 */
#include "slg/sit/SitClass.h"

#include "slg/SLGFtObj.h"

namespace game {

// The counts come from outside, so neither goes beyond what the record holds.
NowTeamClass NowTeamClass::getObject(const rt::Value& record)
{
    NowTeamClass team;
    for (int i = 0; i < std::min(rt::toInt(record["memNum"]), record.size()); ++i)
        team.members.push_back(BINMember::getObject(record[SLGFtObj::getMKey(i)]));
    return team;
}

NowTeamClass NowTeamClass::clone() const
{
    NowTeamClass copy;
    // Copying the refs alone would let both teams share their members.
    for (const auto& member : members)
        copy.members.push_back(member->clone());
    return copy;
}

void SitClass::resetSitClass(const rt::Value& fightObj)
{
    if (fightObj.isNothing()) return;
    atvTeamIndex = rt::toInt(fightObj["atvTeamIndex"]);
    rndIndex = rt::toInt(fightObj["rndIndex"]);
    // A claim of 5 teams with 2 in the record gives 2, and a negative one 0, so the loop below
    // stays within the record.
    nowTeamNum = std::clamp(rt::toInt(fightObj["nowTeamNum"]), 0, fightObj["nowTeams"].size());
    nowTeams.clear();
    for (int i = 0; i < nowTeamNum; ++i)
        nowTeams.push_back(NowTeamClass::getObject(fightObj["nowTeams"][SLGFtObj::getTKey(i)]));
}

SitClass SitClass::clone() const
{
    SitClass copy;
    copy.atvTeamIndex = atvTeamIndex;
    copy.rndIndex = rndIndex;
    copy.nowTeamNum = nowTeamNum;
    for (const NowTeamClass& team : nowTeams)
        copy.nowTeams.push_back(team.clone());
    return copy;
}

} // namespace game
