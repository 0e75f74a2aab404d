// The five ways to recruit: what each costs, and how often a day it may be taken. "main" is the player's block 9.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Tables.h"

#include <array>

namespace game::rules {

struct RecruitKind
{
    enum Type
    {
        COPPER,
        GOLD,
        VOUCHER
    }; // with what it is paid

    const char *key, *counter;
    Type type;
    const char* vipKey;        // how often a day; none: usualRecruits
    std::array<int, 3> prices; // by today's count
};
inline constexpr int usualRecruits = 3;
inline constexpr std::string_view recruitVoucherId = "prop1023";

// The place of each is its "act".
inline constexpr RecruitKind recruitKinds[] = {
    {"tqz", "tqz", RecruitKind::COPPER, nullptr, {2000, 5000, 10'000}},
    {"tqcjz", "tqcjz", RecruitKind::COPPER, "sGMoneyZhaoXianNum", {200'000, 200'000, 200'000}},
    {"ybz", "ybz", RecruitKind::GOLD, nullptr, {99, 499, 999}},
    {"ybcjz", "ybcjz", RecruitKind::GOLD, "sUMoneyZhaoXianNum", {4999, 4999, 4999}},
    {"zxq", "zxqz", RecruitKind::VOUCHER, "sVoucherZhaoXianNum", {1, 1, 1}},
};

int recruitsADay(const RecruitKind& kind, int vipLevel, const rt::Value& vipInfo);
int recruitsToday(const RecruitKind& kind, const rt::Value& main, const Calendar& calendar, std::int64_t now);
rt::Value recruitCost(const RecruitKind& kind, const rt::Value& main, int today); // a list of GRwdCost

// The places for generals that so many lit entries of the handbook add.
int placesByHandbook(const Tables& tables, int litEntries);

} // namespace game::rules
