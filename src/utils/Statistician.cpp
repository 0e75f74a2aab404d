#include "utils/Statistician.h"

#include "runtime/value/Json.h"

namespace game {

void Statistician::addStatistic(std::string_view module, Type type, std::string_view key)
{
    if (!run || !projectDir || module.empty() || key.empty() || !filter.allows(module)) return;
    static const rt::Value& uses = *new rt::Value(rt::record());
    const rt::Value used = uses.ensure(module), keys = used.ensure(type == TEXTURE ? "textures" : "components");
    if (keys.has(key)) return;
    keys.set(key, 1);
    const std::string json = rt::json::write(used);
    projectDir.resolve("logs/statistic")
        .inside(std::string(module) + ".txt")
        .writeLater(rt::Bytes(json.begin(), json.end()));
}

} // namespace game
