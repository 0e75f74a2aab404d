/*
 * Looks up the rules of stars in the table "jiangXing". A general's id leads to his star type and
 * its effects, while his quality picks times and cost packages from their lists through atLevel,
 * which clamps the place. Nothing is kept between calls.
 */
#include "basic/usrdtsystem/rules/Stars.h"

#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

#include <algorithm>

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

Value settings(const Tables& tables) { return tables.table("jiangXing"); }

Value byQuality(const Tables& tables, const char* list, const Key& genId)
{
    return atLevel(settings(tables)[list], rt::toInt(tables.general(genId)["quality"]));
}

} // namespace

Value starTypeOf(const Tables& tables, const Key& genId)
{
    for (const Value star : settings(tables)["stars"].items())
        if (star["genIds"].isArray() && star["genIds"].indexOf(genId) >= 0) return star;
    return {};
}

// A row of effects is {key, seats, percent, perLv}.
std::vector<StarEffect> starEffects(const Tables& tables, const Key& genId, int seat, int level, bool isCleared)
{
    std::vector<StarEffect> all;
    // An effect counts if the seat is among its own or allSeats is asked for; a cleared star drops
    // its losses and keeps its gains.
    for (const Value effect : starTypeOf(tables, genId)["effects"].items()) {
        // Level 1 adds nothing yet, and level 0 counts the same. With percent 10 and perLv 2,
        // level 4 gives 10 + 2 x 3 = 16.
        const int percent = rt::toInt(effect["percent"]) + rt::toInt(effect["perLv"]) * (std::max(level, 1) - 1);
        if ((seat == allSeats || effect["seats"].indexOf(seat) >= 0) && !(percent < 0 && isCleared))
            all.push_back({keyOf(effect["key"]), percent});
    }
    return all;
}

int lightingSeconds(const Tables& tables, const Key& genId, bool isFirst)
{
    return rt::toInt(isFirst ? settings(tables)["firstOpenTime"] : byQuality(tables, "openTime", genId));
}

int clearingSeconds(const Tables& tables, const Key& genId) { return rt::toInt(byQuality(tables, "clearTime", genId)); }
Key lightingCostId(const Tables& tables, const Key& genId) { return keyOf(byQuality(tables, "openCost", genId)); }
Key clearingCostId(const Tables& tables, const Key& genId) { return keyOf(byQuality(tables, "clearCost", genId)); }
Key starRaisingCostId(const Tables& tables, int level)
{
    // The first entry belongs to level 1, hence the step back by one.
    return keyOf(atLevel(settings(tables)["levelUpCost"], level - 1));
}

Key whoseStarWaits(const Value& generals, const Key& field)
{
    // If several wait, the first in the order of the entries is given; if none does, the key is
    // none.
    for (const auto& [key, general] : generals.entries())
        if (GeneralRecord(general).star()[field].truthy()) return key;
    return {};
}

} // namespace game::rules
