#include "basic/TextureID.h"

#include "runtime/value/Convert.h"

namespace game {

namespace {

const rt::Value& table()
{
    static const auto& plans = *new rt::Value(rt::record({
#define ID(name) {#name, #name},
#include "basic/TextureID.inc"
    }));
    return plans;
}

} // namespace

void TextureID::setData(const rt::Value& plans)
{
    for (const auto& [name, plan] : plans.entries())
        table().set(name, plan);
}

std::string TextureID::getLanguage(const rt::Key& name) { return rt::toText(table()[name].orElse("")); }

} // namespace game
