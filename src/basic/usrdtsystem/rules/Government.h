// How cities are governed, for client and server alike: what raising one and spying on one take, who may hold which
// post, and what one may be called. `settings` are the general settings "city".
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// --- Raising a city
inline constexpr std::string_view halfPriceMission = "mz_Chengchi1";    // while it runs
bool isRiseFree(const rt::Value& settings, int level, int ownedCities); // in a young realm of his own world

// --- Spying
struct SpyPrice
{
    int gameMoney, userMoney, food;
};
SpyPrice spyPriceOf(const rt::Value& settings, int level);
double spySuccessRate(const Tables& tables, int vipLevel);
int spyHours(const Tables& tables, int vipLevel); // for which he knows a city of his own world

// --- Posts. What is -1 is not asked of their holders.
enum Post
{
    POST_BUSINESS,
    POST_AGRICULTURE,
    POST_MEDIC, // this and the next two are those of the shared world
    POST_STAR,
    POST_ADVISER
};
struct PostDemands
{
    std::string_view field; // of the city's record
    int roleType = -1, period = -1, quality = -1, kingSign = -1;
    bool heals = false;
};
inline constexpr PostDemands postDemands[]{
    {.field = "bizSec", .roleType = 1},
    {.field = "agricSec", .roleType = 0},
    {.field = "medicGen", .roleType = 1, .period = 3, .heals = true},
    {.field = "starGen", .kingSign = 1},
    {.field = "adviserGen", .roleType = 1, .period = 3, .quality = 4},
};
bool canHeal(const rt::Value& general);
bool isFitFor(const Tables& tables, Post post, const rt::Value& general);
bool holdsPost(const rt::Value& city, const rt::Key& genKey); // any of them

int defendingTeamLimit(const rt::Value& city); // of its battle array

double sharedDefenceBonus(const Tables& tables, int level, bool isPass); // the share by which defenders are stronger
inline constexpr auto cityCharmId = "prop1033"; // while he holds one, the setting "charmPlus" is added to that

int wholePercent(double share); // cut, but 0.29 is 29

} // namespace game::rules
