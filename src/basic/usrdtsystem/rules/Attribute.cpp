#include "basic/usrdtsystem/rules/Attribute.h"

namespace game::rules {

namespace {

const rt::Key keys[] = {"cmd", "frc", "iq", "agi", "str", "dfs", "ats", "adf", "dex", "agl"};
const rt::Key bonusKeys[] = {"bnsCmd", "bnsFrc", "bnsIq",  "bnsAgi", "bnsStr",
                             "bnsDfs", "bnsAts", "bnsAdf", "bnsDex", "bnsAgl"};

} // namespace

const rt::Key& attributeKey(Attribute attribute) { return keys[attribute]; }

const rt::Key& bonusKey(Attribute attribute) { return bonusKeys[attribute]; }

std::optional<Attribute> attributeOf(const rt::Key& key)
{
    const auto found = std::ranges::find(keys, key);
    return found == std::end(keys) ? std::nullopt : std::optional(Attribute(found - keys));
}

} // namespace game::rules
