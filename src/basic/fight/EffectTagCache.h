// Tables that give sounds and particles to actions and skills, each for certain figures only:
//
//     {"atk": {"dao_any_any_any": entry}, "atk0": {"any_any_any_any": a further one}}
//
// The second key is weapon, skeleton, model and texture, as "main" of the figure's descriptor names them, or "any".
#pragma once

#include "runtime/value/Value.h"

namespace game {

class EffectTagCache
{
public:
    static constexpr auto ANYSTR = "any";
    using Fits = std::function<bool(const rt::Value& entry)>;

    // Under the name, and under the name with 0, 1 and so on: of each the entry that is meant most for this figure. One
    // that does not fit is passed over; if it names the figure in full, so are all others under that name.
    static std::vector<rt::Value> entriesFor(const rt::Value& table, std::string_view name, const rt::Value& main,
                                             const Fits& fits);

private:
    using Tags = std::array<rt::Key, 16>; // the most particular first
    static const Tags& tagsOf(const rt::Value& main);
    static rt::Value getTagObject(const rt::Value& byTag, const Tags& tags, const Fits& fits);
};

} // namespace game
