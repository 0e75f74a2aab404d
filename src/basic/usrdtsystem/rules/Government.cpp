/*
 * Answers questions about governing a city from settings, the city's record and a general's: what
 * raising and spying take, who fits or holds a post, and how strong the defence is. Nothing is
 * kept between calls. The post functions share the table postDemands: isFitFor picks one row by
 * the post's number, holdsPost goes through them all.
 */
#include "basic/usrdtsystem/rules/Government.h"

#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/CityRecord.h"

namespace game::rules {

using rt::Value;

bool isRiseFree(const Value& settings, int level, int ownedCities)
{
    constexpr int freeLevels = 3;
    return level < freeLevels && ownedCities < rt::toInt(settings["freeLvUpCityNum"].orElse(12));
}

SpyPrice spyPriceOf(const Value& settings, int level)
{
    const auto part = [&](const char* each) {
        // Level 0 pays the factor once; at level 2 a factor of 50 makes 150.
        return rt::toInt((level + 1) * rt::toNumber(settings["spyCostCfg"][each]));
    };
    return {part("gameMoneyMultiCityLv"), part("userMoneyMultiCityLv"), part("foodMultiCityLv")};
}

double spySuccessRate(const Tables& tables, int vipLevel)
{
    if (rt::toInt(vipValue(tables, "spyMustSucceed", vipLevel)) == 1) return 1;
    return rt::toNumber(tables.settings("city")["spyNormalSuccessRate"]);
}

int spyHours(const Tables& tables, int vipLevel)
{
    return rt::toInt(tables.settings("city")["spyDuration"]) + rt::toInt(vipValue(tables, "spyTimeDelay", vipLevel));
}

// A skill that waits behind a lent one is not his for the time.
bool canHeal(const Value& general) { return skillLevelOf(general, "sk12033").value_or(0) >= 1; }

bool isFitFor(const Tables& tables, Post post, const Value& general)
{
    // The post is the index, so the rows of postDemands must stay in the order of the enum.
    const PostDemands& asked = postDemands[post];
    const Value cfg = configOf(tables, general);
    const auto is = [](int value, int wanted) { return isWithin(value, wanted, wanted); };
    return is(rt::toInt(cfg["roleType"]), asked.roleType) && is(rt::toInt(cfg["quality"]), asked.quality) &&
           is(rt::toInt(cfg["kingSign"]), asked.kingSign) &&
           is(periodOf(tables, general, cfg, Untrained::isZero), asked.period) && (!asked.heals || canHeal(general));
}

bool holdsPost(const rt::Value& city, const rt::Key& genKey)
{
    return std::ranges::any_of(postDemands, [&](const PostDemands& post) {
        const rt::Value holder = city[rt::Key(post.field)];
        // A post's field holds either the general's key itself or a list that begins with it.
        return (holder.isArray() ? holder[0] : holder) == genKey.text();
    });
}

int defendingTeamLimit(const Value& city)
{
    // At level 2 this is 5, or more if the scene already has more entries.
    return std::max(CityRecord(city).battleArray()["scene"].size(), CityRecord(city).level() + 3);
}

double sharedDefenceBonus(const Tables& tables, int level, bool isPass)
{
    return level * tables.settings("pvp")[isPass ? "checkpointPowerUp" : "pvpRoleCityPlus"].number();
}

// In a double 0.29 * 100 is 28.999999999999996, which would be cut to 28 without the small
// addition.
int wholePercent(double share) { return rt::toInt(share * 100 + 1e-6); }

} // namespace game::rules
