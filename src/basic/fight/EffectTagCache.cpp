/*
 * Finds the entries meant for a figure by trying sixteen tags, from its full name down to "any" in
 * all four places, and stopping at the first entry that fits. entriesFor() does this for each
 * name, with tags that tagsOf() builds once for a set of parts and keeps.
 */
#include "basic/fight/EffectTagCache.h"

#include "runtime/value/Convert.h"

namespace game {

std::vector<rt::Value> EffectTagCache::entriesFor(const rt::Value& table, std::string_view name, const rt::Value& main,
                                                  const Fits& fits)
{
    std::vector<rt::Value> found;
    const auto look = [&](const rt::Value& byTag) {
        if (!byTag.truthy()) return false;
        if (const auto entry = getTagObject(byTag, tagsOf(main), fits); entry.truthy()) found.push_back(entry);
        return true;
    };
    look(table[name]);
    // The numbers must run without a gap: if "atk1" is missing, "atk2" is not looked at.
    for (int more = 0; look(table[rt::textOf(name, more)]);)
        ++more;
    return found;
}

// The bits of a tag's number tell which parts are "any", the highest standing for the weapon.
const EffectTagCache::Tags& EffectTagCache::tagsOf(const rt::Value& main)
{
    using Parts = std::array<std::string, 4>;
    const Parts parts{main["wshow"].text(), main["skeleton"].text(), main["model"].text(), main["texture"].text()};
    const auto [known, isNew] = rt::singleton<std::map<Parts, Tags>>().try_emplace(parts);
    for (unsigned number = 0; isNew && number < known->second.size(); ++number) {
        // Number 5 is 0101 in bits, so skeleton and texture are "any": weapon dao and model b give
        // "dao_any_b_any".
        const auto part = [&](unsigned index) { return number & (8U >> index) ? ANYSTR : parts[index].c_str(); };
        known->second[number] = rt::textOf(part(0), "_", part(1), "_", part(2), "_", part(3));
    }
    return known->second;
}

rt::Value EffectTagCache::getTagObject(const rt::Value& byTag, const Tags& tags, const Fits& fits)
{
    for (const auto& tag : tags) {
        const auto entry = byTag[tag];
        if (!entry.truthy()) continue;
        if (fits(entry)) return entry;
        if (&tag == &tags.front()) break;
    }
    return {};
}

} // namespace game
