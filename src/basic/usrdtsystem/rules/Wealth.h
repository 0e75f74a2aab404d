// The caps on what a player holds, and what his VIP points are worth.
#pragma once

#include "basic/usrdtsystem/rules/records/MainBlock.h"

namespace game::rules {

// --- The coffer holds the game money and the barn the food; their levels and a privilege say how much.
struct Storehouse
{
    std::string_view settings, capacities; // in "basicPub", and the list by level there
    std::string_view level, privilege;     // in the main block
};
inline constexpr Storehouse coffer{
    .settings = "coffer", .capacities = "gameMoneyLmtArr", .level = "cofferLv", .privilege = "cofferExtLmt"};
inline constexpr Storehouse barn{
    .settings = "barn", .capacities = "foodLmtArr", .level = "barnLv", .privilege = "barnExtLmt"};

int capacityAt(const Tables& tables, const Storehouse& house, int level);                    // without privileges
int capOf(const Tables& tables, const Storehouse& house, const Purse& main, int level = -1); // -1: his own
inline int gameMoneyCap(const Tables& tables, const Purse& main) { return capOf(tables, coffer, main); }
inline int foodCap(const Tables& tables, const Purse& main) { return capOf(tables, barn, main); }

// --- VIP
int vipTopLevel(const Tables& tables);
int vipLevelAt(const Tables& tables, int points);
int vipLevel(const Tables& tables, const Purse& main);
rt::Value vipValue(const Tables& tables, const rt::Key& privilege, int level);

// --- Free speed-ups: so many a day, counted under this name among the day's counters
inline constexpr std::string_view freeSpeedUpCounter = "freeCdNum";
int freeSpeedUpsADay(const Tables& tables, int vipLevel);
inline constexpr int secondsFinishedForFree = 300; // what has no more left needs none

} // namespace game::rules
