/*
 * Guards the reading of a section's data: a missing key or a number that isn't finite throws at
 * once, while a missing file is logged and registered as a dependency, and the caller goes on with
 * null.
 */
#include "particle/parsers/Section.h"

#include "utils/Log.h"

namespace game::particle {

rt::Value Section::need(const rt::Value& record, const char* key)
{
    const rt::Value value = record[key];
    if (value.isNothing()) throw rt::Error(rt::textOf("\"", key, "\" is missing"));
    return value;
}

double Section::number(const char* key) const
{
    const double number = rt::toNumber(need(key));
    if (!std::isfinite(number)) throw rt::Error(rt::textOf("\"", key, "\" is no number"));
    return number;
}

const Section::Assets* Section::findAssets(const std::string& url)
{
    if (const auto* assets = getAssets(url)) return assets;
    Log::print("ParticleGroupParser", "这个粒子素材找不到..................... " + url);
    addDependency("default1", url);
    return nullptr;
}

} // namespace game::particle
