/*
 * Computes a city's level checks, taxes, morale, reward shares and truce from its record and the
 * settings. Nothing is written: whatever recovers with time is derived from a stored value, its
 * time stamp and `now`. The shares of the shared world all rest on prizePeriodStart(), and those
 * of a player's own world on the local day.
 */
#include "basic/usrdtsystem/rules/Cities.h"

#include "basic/usrdtsystem/rules/Tables.h"
#include "basic/usrdtsystem/rules/records/CityRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key cityLevels{"cityLvCfgArr"}, addObj{"addObj"}, lianjiObj{"lianjiObj"}, remainScale{"remainScale"};

struct TaxKeys
{
    Key amount, bonus;
};
const TaxKeys& keysOf(Tax tax)
{
    // The order has to follow the enumerators of Tax, which serve as the index.
    static const TaxKeys keys[] = {{"gameMoney", "bizTaxGameMoneyScaleEx"}, {"food", "agricTaxFoodScaleEx"}};
    return keys[int(tax)];
}

// In spite of its name, "remainTime" is read as the time stamp of the last attack, and 0 stands
// for none.
std::int64_t lastSharedAttack(const Value& city) { return rt::toInt64(city[addObj][lianjiObj]["remainTime"]); }

} // namespace

std::vector<Key> roadsFrom(const Value& row)
{
    static const Key pathTo{"pathTo"};
    const Value roads = row[pathTo];
    std::vector<Key> keys;
    keys.reserve(std::size_t(roads.size()));
    for (int i = 0; i < roads.size(); ++i)
        keys.emplace_back(roads[i].text());
    return keys;
}

// --- Its level

CityUp canRise(const Value& settings, const Value& city, std::string_view uid, int topLv, std::optional<int> owned)
{
    const int level = CityRecord(city).level();
    if (!CityRecord(city).isOf(uid)) return CITY_UP_CITY_NOT_MINE;
    if (level >= topLv) return CITY_UP_IS_TOP_LV;
    // The number of cities is read from the row of the level to be reached, not the present one.
    // Without `owned` this check is skipped.
    if (owned && *owned < rt::toInt(settings[cityLevels][level + 1]["pveCityNum"])) return CITY_UP_PVE_CITY_NUM_MIN;
    return CITY_UP_LEGAL;
}

int generalLimit(const Value& settings, int level, bool isPvp)
{
    return rt::toInt(atLevel(isPvp ? settings["PvpcityLvCfgArr"] : settings[cityLevels], level)["genNumLmt"]);
}

// --- Its tax

double taxBonus(const Value& settings, Tax tax, std::optional<int> secretaryLv)
{
    constexpr double perLevel = 0.02;
    // A secretary of level 0 already gives 0.02. With 0.1 from the settings and level 4, the bonus
    // is 0.1 + 0.02 * 5 = 0.2.
    return rt::finiteOr(settings[keysOf(tax).bonus], 0) + (secretaryLv ? perLevel * (*secretaryLv + 1) : 0);
}

int taxOf(const Value& settings, Tax tax, int level, std::optional<int> secretaryLv)
{
    static const Key amounts{"tax"};
    const int base = rt::toInt(atLevel(settings[cityLevels], level)[amounts][keysOf(tax).amount]);
    // Without a secretary the base stands alone, and the bonus from the settings is left out too.
    return secretaryLv ? rt::toInt(base * (1 + taxBonus(settings, tax, secretaryLv))) : base;
}

int soulTaxOf(const Value& pvpSettings, int level)
{
    return rt::toInt((level + 1) * rt::toNumber(pvpSettings["pvpTaxScale"]));
}

int taxWait(const Value& settings, const Value& city, std::int64_t now)
{
    const auto last = CityRecord(city).lastTax();
    // A city without a last tax has no wait.
    return last ? rt::toInt(last + rt::toInt(settings["taxCdTime"]) - now) : 0;
}

int moraleOf(const Value& city, std::int64_t now)
{
    constexpr int step = 1800;
    const Value stored = city["cityMorale"], since = city["cityMoraleTs"];
    if (stored.isNothing() || since.isNothing()) return 0;
    const std::int64_t morale = rt::toInt(stored), steps = (now - rt::toInt64(since)) / step;
    // The steps are capped by the distance to 0, so morale does not swing past it. After three
    // hours, 6 steps, a stored 8 has become 2 and a stored -5 is 0.
    return int(morale < 0 ? morale + std::min(steps, -morale) : morale - std::min(steps, morale));
}

// --- Drop-outs

double ownDropShare(const Value& city, int extraRefreshes, std::int64_t now, const Calendar& calendar)
{
    const Value attack = city[addObj][lianjiObj];
    const auto at = rt::toInt64(attack["timeStamp"]);
    const auto windowOf = [&](std::int64_t ts) {
        // The day is cut into extraRefreshes + 1 equal windows. With one extra refresh the second
        // begins at noon, so an attack at 11:00 no longer counts at 13:00.
        return calendar.secondOfDay(ts) * (extraRefreshes + 1) / Calendar::day;
    };
    if (!at || !calendar.isSameDay(at, now) || windowOf(at) != windowOf(now)) return 1;
    // An attack in the present window without a recorded rest counts as having taken everything.
    return rt::finiteOr(attack[remainScale], 0);
}

std::int64_t prizePeriodStart(std::int64_t now, const Calendar& calendar)
{
    // Days back to the last Monday, Wednesday or Friday: a Tuesday goes back 1, a Sunday 2.
    constexpr int daysSinceStart[] = {0, 1, 0, 1, 0, 1, 2}; // from Monday to Sunday
    return calendar.startOfDay(now) - daysSinceStart[calendar.weekDayIndex(now)] * Calendar::day;
}

bool isAttackedInPeriod(const Value& city, std::int64_t now, const Calendar& calendar)
{
    const auto at = lastSharedAttack(city);
    return at && prizePeriodStart(at, calendar) == prizePeriodStart(now, calendar);
}

double sharedDropShare(const Value& lianji, const Value& city, std::int64_t now, const Calendar& calendar)
{
    const int steps = rt::toInt(lianji["maxUpTimes"]), seconds = rt::toInt(lianji["upSecTime"]);
    if (steps <= 0 || seconds <= 0) return 1;
    // Whole steps since the period began; the division is done on integers before the result
    // becomes a double.
    const auto stepOf = [&](std::int64_t ts) { return double((ts - prizePeriodStart(now, calendar)) / seconds); };
    // With 10 steps of 3600 seconds, two hours into the period give (2 + 1) / 10 = 0.3.
    if (!isAttackedInPeriod(city, now, calendar)) return std::min((stepOf(now) + 1) / steps, 1.0);
    const double left = rt::finiteOr(city[addObj][lianjiObj][remainScale], 1);
    // After an attack the share grows from what was left: 0.1 left at step 2 has become 0.4 at
    // step 5. The period is the same for both stamps, so their steps can be subtracted.
    return left < 1 ? std::min(left + (stepOf(now) - stepOf(lastSharedAttack(city))) / steps, 1.0) : 1;
}

int secondsToNextDropStep(const Value& lianji, std::int64_t now, const Calendar& calendar)
{
    const int seconds = rt::toInt(lianji["upSecTime"]);
    if (seconds <= 0 || rt::toInt(lianji["maxUpTimes"]) <= 0) return 0;
    // Exactly on a step the whole length is given, not 0, so 0 only means that there are no steps.
    // With 3600 seconds a step, 4000 seconds into the period leave 3200.
    return seconds - int((now - prizePeriodStart(now, calendar)) % seconds);
}

int truceLeft(const Value& pvpSettings, const Value& record, std::int64_t now)
{
    constexpr int firstStamp = 10; // smaller numbers are marks that there is none
    const auto begun = rt::toInt64(record["fightMZTs"]);
    if (begun < firstStamp) return 0;
    // A truce that is over gives 0, not a negative number.
    return rt::toInt(std::max<std::int64_t>(begun + rt::toInt(pvpSettings["mianZhanTime"]) - now, 0));
}

} // namespace game::rules
