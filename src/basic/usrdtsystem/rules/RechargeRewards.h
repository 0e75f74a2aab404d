// The rewards for having recharged so much, and the copper that comes with a recharge.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules::recharge {

// --- Tiers. Each kind is claimed in order: the lifetime ones once, the weekly ones for what was recharged last week.
inline constexpr auto TIERS = "leijichongzhi", WEEKLY_REWARDS = "zhouchongRwd"; // of "basicPub", and of "atvRwd"
inline constexpr auto TIERS_TAKEN = "ljch_lingquTimes", WEEKLY_CLAIMS = "ljch_weeklingquTimes";
inline rt::Key weeklyStampOf(int tier) { return rt::textOf("zhouLingqu", tier); }
enum TierKind
{
    LIFETIME = 2,
    WEEKLY
};
// The server's age on this week's Sunday, so that a weekly reward does not change within the week.
constexpr int ageOnSunday(int ageInDays, int weekDayIndex) { return ageInDays + 6 - weekDayIndex; }

// --- The copper treasure
inline constexpr auto TREASURE = "tongqianbaocang", TREASURES_TODAY = "tongqianBaocangNum";

inline int treasuresADay(const rt::Value& settings)
{
    const int most = rt::toInt(settings["baocangMax"]);
    return most > 0 ? most : 5;
}

// A day that is a threshold belongs to the stage below it. -1 without thresholds.
inline int treasureStage(const rt::Value& settings, int playDays)
{
    const rt::Value gaps = settings["baocangGaps"];
    if (playDays <= 0) return 0;
    for (int stage = 0; stage < gaps.size() - 1; ++stage)
        if (rt::toInt(gaps[stage]) < playDays && playDays <= rt::toInt(gaps[stage + 1])) return stage;
    return gaps.size() - 1;
}

} // namespace game::rules::recharge
