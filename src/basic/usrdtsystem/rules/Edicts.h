// The secret edicts: which he holds, and what he may do with one.
//
//     record: {missArr, missRwdArr, missArrRfLastTime, getLastTime, missRd: {id: {state, rwdId}}}
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"

namespace game::rules {

struct Edicts : EventRecord
{
    static constexpr auto EVENT = "yidaizhao", TIERS = "YdzRwd";
    static constexpr int YDZ_MISS_STATE_GET = 1, YDZ_MISS_STATE_COMPLETE = 2, YDZ_MISS_STATE_CANCEL = -1;
    enum Action
    {
        ACT_TYPE_REFRESH_MISSLIST,
        ACT_TYPE_GET_MISS,
        ACT_TYPE_CANCEL_MISS,
        ACT_TYPE_GET_MISS_RWD,
        ACT_TYPE_DEL_ERR_MISS_DATA
    };

    Edicts(const Standing& player) : EventRecord(player, EVENT) {}
    rt::Value table() const { return player.tables.table("letterMission"); }

    // --- What he holds. Edicts that the table lacks are not counted.
    bool isTaken(const rt::Key& id) const { return record()["missRd"][id]["state"] == YDZ_MISS_STATE_GET; }
    bool isComplete(const rt::Key& id) const { return record()["missRd"][id]["state"] == YDZ_MISS_STATE_COMPLETE; }
    rt::Key running() const; // the first; or none
    int runningNum() const { return int(inState(YDZ_MISS_STATE_GET).size()); }
    int completeNum() const { return int(inState(YDZ_MISS_STATE_COMPLETE).size()); }
    bool holdsUnknown() const;

    enum Condition
    {
        NONE = -1,
        ON_OFFER,
        UNDER_WAY,
        DONE // its reward waits
    };
    Condition conditionState() const;

    // --- What is on offer
    bool refreshCosts() const;
    rt::Key refreshCostId() const { return keyOf(settings()["missRfCostId"]); }
    rt::Value offeredReward(const rt::Key& id) const
    {
        return record()["missRwdArr"][record()["missArr"].indexOf(id.text())];
    }

    // Why he cannot take it, give it up or claim it, as the key of a text.
    static constexpr std::string_view UNKNOWN = "yidaizhao_missIdError", NO_LIST = "nothing is on offer";
    std::optional<std::string_view> obstacleTo(Action action, const rt::Key& id) const;

private:
    std::vector<rt::Key> inState(int state) const;
    bool isCarriedOut(const rt::Key& id) const;
    bool hasIntervalPassed() const;
};

} // namespace game::rules
