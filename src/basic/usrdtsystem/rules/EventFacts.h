// What the terms of missions ask of events and other features that keep records of their own. A feature enters its
// function here, once for client and server; until it does, its terms find nothing there.
#pragma once

#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/Edicts.h"
#include "basic/usrdtsystem/rules/Quiz.h"

namespace game::rules {

struct EventFact
{
    int (*measure)(const Standing& player, const rt::Key& missId) = nullptr; // 1 and 0 for yes and no
    int withoutIt = 0;

    int operator()(const Standing& player, const rt::Key& missId = {}) const
    {
        return measure ? measure(player, missId) : withoutIt;
    }
};

int isBossAlive(const Standing& player, const rt::Key& missId); // fight/MissionFights.cpp

// DailyRewards.cpp
int stateOfDivination(const Standing& player, const rt::Key& missId);
int stateOfRelief(const Standing& player, const rt::Key& missId);
int isRollCallDue(const Standing& player, const rt::Key& missId);

struct EventFacts
{
    static constexpr EventFact isMissBossExist{&isBossAlive}; // world boss: that of this mission lives
    static constexpr EventFact isRwdMailWaitingGet{
        [](const Standing& player, const rt::Key&) { return int(player.isRwdMailWaiting); }};

    // --- The secret edict
    static constexpr EventFact isYdzMissGet{
        [](const Standing& player, const rt::Key& id) { return int(Edicts(player).isTaken(id)); }};
    static constexpr EventFact getYdzCompleteMissNum{
        [](const Standing& player, const rt::Key&) { return Edicts(player).completeNum(); }};
    static constexpr EventFact getYdzConditionState{
        [](const Standing& player, const rt::Key&) { return int(Edicts(player).conditionState()); }};

    static constexpr EventFact getShiShuoXinYuConditionState{
        [](const Standing& player, const rt::Key&) { return int(Quiz(player).isUsedUp()); }};

    static constexpr EventFact getZhanbuState{&stateOfDivination}, getQifuState{&stateOfRelief};
    static constexpr EventFact canDianMao{&isRollCallDue};
    static constexpr EventFact isFengHouInBaoMingQi{&isWarInSignUp}, isFengHouBaoMingLe{&isSignedUpForWar};
};

} // namespace game::rules
