/*
 * Serves the choices for a king out of one copy of the createGen table, held in first_ and filled
 * by get on first use. getRandomInfo takes its sentence from the language table and fills it with
 * random picks from that copy.
 */
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace game {

using rt::Key;
using rt::Value;

Value ConCreateGen::get(const Key& field) const
{
    // Until the table is there each call tries again, so a call that comes too early does not fix
    // an empty answer.
    if (!first_.isRecord()) first_ = ConPart{"createGen"}();
    return first_[field].orElse(nullptr);
}

Value ConCreateGen::choices(int sex, int roleType, const Key& field) const
{
    constexpr std::array roles{"wu", "wen"};
    if (roleType < 0 || roleType >= int(roles.size())) return nullptr;
    return get(roles[std::size_t(roleType)])[sex == 0 ? "nan" : "nv"][field].orElse(nullptr);
}

std::string ConCreateGen::texture(const Key& headId, const Key& field) const
{
    const Value name = get("head")[headId][field];
    return name.truthy() ? rt::textOf("fight/texture/", name, ".atf") : "";
}

std::string ConCreateGen::getRandomInfo() const
{
    std::string text = ConLanguageBase::getLanguage("createGen_detail");
    for (const auto* part : {"chusheng", "diming", "xingge", "shiji", "chuohao"}) {
        const Value all = get(part);
        // An empty list leaves its mark, such as "[diming]", standing in the text. Only the first
        // mark of each name is replaced.
        if (all.size())
            text = rt::replaceFirst(text, rt::textOf("[", part, "]"), rt::toText(all[rt::randomIndex(all.size())]));
    }
    return text;
}

} // namespace game
