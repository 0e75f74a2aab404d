// The rules of a city, for client and server alike. `city` is its record, `row` what the tables say of it, and
// `settings` the general settings "city"; `lianji` are those of attacks on resource cities in the shared world.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "runtime/value/Value.h"

namespace game::rules {

// --- Its place
enum CityType
{
    CITY_ORDINARY,
    CITY_MINE, // this and the next are never conquered: they yield something to whoever attacks them
    CITY_FOREST,
    CITY_ARENA
};
inline bool yieldsDropOuts(int type) { return type == CITY_MINE || type == CITY_FOREST; }
std::vector<rt::Key> roadsFrom(const rt::Value& row); // the keys of its neighbours, each of whom lists it too

// --- Its level
enum CityUp
{
    CITY_UP_LEGAL = 0,
    CITY_UP_CITY_NOT_EXIST = -1,
    CITY_UP_CITY_ERROR = -2,
    CITY_UP_CITY_NOT_MINE = -3,
    CITY_UP_IS_TOP_LV = -4,
    CITY_UP_PVE_CITY_NUM_MIN = -5
};
// Only in his own world does the next level take a number of cities: then `owned` tells how many he has.
CityUp canRise(const rt::Value& settings, const rt::Value& city, std::string_view uid, int topLv,
               std::optional<int> owned);
int generalLimit(const rt::Value& settings, int level, bool isPvp); // 0: none

// --- Its tax
enum class Tax
{
    gameMoney, // raised by the secretary of business
    food       // and of agriculture
};
double taxBonus(const rt::Value& settings, Tax tax, std::optional<int> secretaryLv);
int taxOf(const rt::Value& settings, Tax tax, int level, std::optional<int> secretaryLv);
int soulTaxOf(const rt::Value& pvpSettings, int level);
int taxWait(const rt::Value& settings, const rt::Value& city, std::int64_t now); // seconds; 0 or less: none

int moraleOf(const rt::Value& city, std::int64_t now); // it returns to 0 by a point each half hour

// --- How much of its reward a resource city still gives, from 0 to 1
// In a player's own world it is full again at midnight, and as often in between as he has extra refreshes.
double ownDropShare(const rt::Value& city, int extraRefreshes, std::int64_t now, const Calendar& calendar);

// In the shared world the prize changes on Monday, Wednesday and Friday, and grows step by step.
std::int64_t prizePeriodStart(std::int64_t now, const Calendar& calendar);
bool isAttackedInPeriod(const rt::Value& city, std::int64_t now, const Calendar& calendar);
double sharedDropShare(const rt::Value& lianji, const rt::Value& city, std::int64_t now, const Calendar& calendar);
int secondsToNextDropStep(const rt::Value& lianji, std::int64_t now, const Calendar& calendar);

// --- Its owner's truce, by his record under "users" or his "pvpData": the seconds that are left of it
int truceLeft(const rt::Value& pvpSettings, const rt::Value& record, std::int64_t now);

} // namespace game::rules
