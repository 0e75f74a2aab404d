// The quiz: how many rounds he has left today, and how far he is from the next box.
//
//     record: {isRun, lastType, questions: [{title, answers}], answers, lastReqTime, roundTimes, totalRightNum,
//              lastGetRwdTotalRightNum}
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"

namespace game::rules {

struct Quiz : EventRecord
{
    static constexpr auto EVENT = "shishuoxinyu", TIERS = "SsxyStateRwd";
    static constexpr int TIMED_OUT = -1;
    enum Action
    {
        ASK,
        ANSWER,
        CLAIM
    };
    enum Mode
    {
        NORMAL,
        SUPER
    };

    Quiz(const Standing& player) : EventRecord(player, EVENT) {}

    int roundsToday() const { return countOfToday("roundTimes", "lastReqTime"); }
    int roundsLeft() const { return rt::toInt(settings()["roundTimes"]) - roundsToday(); }
    bool isUsedUp() const { return isToday("lastReqTime") && roundsLeft() <= 0; }
    std::int64_t deadline() const { return rt::toInt64(record()["lastReqTime"]) + rt::toInt(settings()["overtime"]); }

    int total() const { return rt::toInt(record()["totalRightNum"]); }
    int lastClaimed() const { return rt::toInt(record()["lastGetRwdTotalRightNum"]); }
    rt::Value tiers() const { return player.tables.table("atvRwd")[TIERS]; }
    rt::Value nextTier() const { return tierAbove(tiers(), lastClaimed()); }
    int nextThreshold() const { return rt::toInt(nextTier()["num"].orElse(-1)); }
    bool isReached() const { return total() >= nextThreshold(); } // also when no box is left
    bool hasReachedAll() const { return !tierAbove(tiers(), total()).isRecord(); }
};

} // namespace game::rules
