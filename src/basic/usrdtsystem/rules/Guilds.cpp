/*
 * Holds the rules of guilds: who may do what, when a level is reached, what things cost, and which
 * names and emblems are accepted. The functions work on the settings and numbers handed to them
 * and store nothing. Levels lead through rowAt to a row of "lvIndexCfg", on which scoreToRise and
 * then isReadyToRise build.
 */
#include "basic/usrdtsystem/rules/Guilds.h"

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace game::rules::guilds {

using rt::Value;

namespace {
// Taken where the settings give no price or 0, so none of the three prices can be made free by a
// 0.
constexpr int usualPrice = 99;
Value rowAt(const Value& settings, int level) { return atLevel(settings["lvIndexCfg"], level); }
} // namespace

// --- Rights

bool allows(const Value& settings, const rt::Key& right, int position)
{
    // A right with no list, or an empty one, is open to every position.
    return settings[right].size() == 0 || settings[right].indexOf(position) >= 0;
}

int foundingVipLevel(const Value& settings, const Value& allowedByVipLevel)
{
    if (!allowedByVipLevel.isArray()) return rt::toInt(settings["creatVipLimit"]);
    // Finds the first level whose entry is set: 2 for [0, 0, 1]. If none is, the result is the
    // length of the list, one past its last level.
    int level = 0;
    while (level < allowedByVipLevel.size() && !allowedByVipLevel[level].truthy())
        ++level;
    return level;
}

bool hasStayedAway(std::int64_t login, std::int64_t logout, std::int64_t now)
{
    // A logout before the last login means that he is back, however long ago it was.
    return logout > 0 && logout >= login && now - logout >= daysUntilRetake * Calendar::day;
}

// --- Levels

int memberLimit(const Value& settings, int level) { return rt::toInt(rowAt(settings, level)["genNumLmt"]); }

int expelLimit(const Value& settings, int level)
{
    // The entries may come in any order, as the largest that applies wins: with 2 from level 1 and
    // 4 from level 5, level 4 gets 2. Below the first entry it is 0.
    int most = 0;
    for (const auto& [from, allowed] : settings["expelLmtObj"].entries())
        if (rt::toInt(rt::toNumber(std::string_view(from.text()))) <= level) most = std::max(most, rt::toInt(allowed));
    return most;
}

std::int64_t scoreToRise(const Value& settings, int level)
{
    return rt::toUint(rowAt(settings, level + 1)["totalExp"]);
}

bool isReadyToRise(const Value& settings, int level, std::int64_t score)
{
    // Rows count from 0, so with 10 of them level 9 is the last and no score lifts it.
    return score >= scoreToRise(settings, level) && level < settings["lvIndexCfg"].size() - 1;
}

// --- Prices and donations

int renamingPrice(const Value& settings) { return rt::toInt(settings["changeNamePrice"].orFalsy(usualPrice)); }
int risingPrice(const Value& settings) { return rt::toInt(settings["levelUpPrice"].orFalsy(usualPrice)); }
int mailPrice(const Value& settings) { return rt::toInt(settings["mailMemPrice"].orFalsy(usualPrice)); }

int donationsADay(const Tables& tables, int vipLevel)
{
    return rt::toInt(tables.settings("gang")["donateDayBasicTimes"]) +
           rt::toInt(vipValue(tables, "gangDonationTimesAddNum", vipLevel));
}

// --- What players write and choose

bool isNameWidthRight(const Value& settings, std::string_view trimmedName)
{
    // A character of three bytes and one unit is 1 + 2 / 2 = 2 wide, an ASCII letter 1.
    const int units = rt::unitCount(trimmedName), width = units + (int(trimmedName.size()) - units) / 2;
    return width >= rt::toInt(settings["gangNmMinChar"]) && width <= rt::toInt(settings["gangNmMaxChar"]);
}

std::optional<Emblem> Emblem::read(std::string_view id)
{
    const auto parts = rt::split(id, "_");
    if (parts.size() != 2) return {};
    const Emblem emblem{rt::plainIndex(parts[0]), rt::plainIndex(parts[1])};
    // Both numbers must lie from 0 to kinds - 1; one bad half refuses the whole id.
    if (std::min(emblem.device, emblem.banner) < 0 || std::max(emblem.device, emblem.banner) >= kinds) return {};
    return emblem;
}

Emblem Emblem::draw()
{
    const int device = rt::randomIndex(kinds);
    return {device, rt::randomIndex(kinds)};
}

} // namespace game::rules::guilds
