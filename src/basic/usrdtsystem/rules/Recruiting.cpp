/*
 * Works out from the player's block and the tables how often he may still recruit, at what price,
 * and how many places his handbook adds.
 */
#include "basic/usrdtsystem/rules/Recruiting.h"

#include "basic/usrdtsystem/GRwdCost.h"

#include <algorithm>

namespace game::rules {

using rt::Value;

int recruitsADay(const RecruitKind& kind, int vipLevel, const Value& vipInfo)
{
    return kind.vipKey ? rt::toInt(vipInfo[kind.vipKey]["data"][vipLevel]) : usualRecruits;
}

int recruitsToday(const RecruitKind& kind, const Value& main, const Calendar& calendar, std::int64_t now)
{
    const Value counter = main["zhaoxianguan"][kind.counter];
    // The count is worth something only on the day of the last recruiting; on a later day it reads
    // as 0 without being reset.
    return calendar.isSameDay(rt::toInt64(counter["zhaoLastTime"]), now) ? rt::toInt(counter["zhaoTimes"]) : 0;
}

Value recruitCost(const RecruitKind& kind, const Value& main, int today)
{
    // Beyond the third recruiting the last price stays: 2000, 5000, 10000, 10000.
    const int price = kind.prices[std::size_t(std::clamp(today, 0, int(kind.prices.size()) - 1))];
    if (kind.type == RecruitKind::COPPER) return GRwdCost::addGMoneyToParam(price);
    if (kind.type == RecruitKind::VOUCHER) return GRwdCost::addPropToParam(recruitVoucherId, price);
    // Half of an odd price is rounded down, 99 to 49.
    return GRwdCost::addUMoneyToParam(rt::toInt(main["privilege"]["qiuXianYBHalfPrice"]) == 1 ? price / 2 : price);
}

int placesByHandbook(const Tables& tables, int litEntries)
{
    const Value settings = tables.settings("general");
    const int step = rt::toInt(settings["basicGenNum"]);
    // Only full steps count: with a step of 10 and 2 places for each, 25 entries add 4.
    return step ? litEntries / step * rt::toInt(settings["genPlusNum"]) : 0;
}

} // namespace game::rules
