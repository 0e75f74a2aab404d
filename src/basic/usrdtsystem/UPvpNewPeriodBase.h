// The season of the player's shared world, as it stands now: see rules/Season.h.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Season.h"

namespace game {

class UPvpNewPeriodBase final : public UDtBase
{
public:
    static constexpr auto NAME = "UPvpNewPeriodBase";
    static UPvpNewPeriodBase& instance() { return rt::singleton<UPvpNewPeriodBase>(); }

    static constexpr auto NPVP_STATE_FIGHT = rules::Season::FIGHT,
                          NPVP_STATE_NO_LIMIT_FIGHT = rules::Season::NO_LIMIT_FIGHT,
                          NPVP_STATE_REWARD = rules::Season::REWARD, NPVP_STATE_OUT = rules::Season::OUT;

    rt::Value getPvpPeriodData() const;                                           // null until the server has sent it
    bool getIsNewPvp() const { return getPvpPeriodData()["isNewPvp2"].truthy(); } // it is played on the new tables
    std::int64_t getPvpPeriodStartTs() const { return season().start(); }

    // --- Periods and days. There is one shared world at a time, so the area says nothing; a stamp of 0 is now.
    int getPeriodIndex() const { return season().periodsPassed(); }
    int getPvpPeriodIndex(const rt::Key& /*area*/, std::int64_t ts = 0) const { return season(ts).periodIndex(); }
    int getPvpCurPeriodDayIndex(const rt::Key& /*area*/, std::int64_t ts = 0) const { return season(ts).dayIndex(); }
    int getPrizeDay() const { return season().daysToPrize(); }
    std::string getPvpPeriodTip() const;

    // --- What may be done
    rules::Season::State getNewPvpPeriodState() const { return season().state(); }
    rules::Season::State getNewPvpTimePeriodState() const { return season().periodState(); }
    bool isCanXuanZhan() const { return season().canDeclareWar(); }
    int getLeftXuanzhanTime() const { return season().secondsToDeclareWar(); }
    bool isPvpPushTime() const; // today's hour of declaring war is still to come, and worth a reminder
    bool isCanNomalFight() const { return season().canFight(); }

private:
    friend UPvpNewPeriodBase& rt::singleton<UPvpNewPeriodBase>();
    UPvpNewPeriodBase() = default;

    rules::Season season(std::int64_t ts = 0) const;
};

} // namespace game
