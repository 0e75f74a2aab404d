/*
 * Keeps one shared map from key to value: adding under a key that exists replaces the old value,
 * and asking for a missing key logs it and yields null.
 */
#include "particle/ParticleResource.h"

#include "utils/Log.h"

namespace game::particle {

namespace {

// A type of its own, because the singleton is picked by type.
struct FileTable : std::map<std::string, rt::Value>
{};

} // namespace

void ParticleResource::addParticleResourceData(const std::string& key, const rt::Value& data)
{
    rt::singleton<FileTable>()[key] = data;
}

rt::Value ParticleResource::getParticleResourceData(const std::string& key)
{
    const auto& files = rt::singleton<FileTable>();
    if (const auto found = files.find(key); found != files.end()) return found->second;
    Log::print("ParticleResource", "粒子资源缺失 " + key);
    return nullptr;
}

void ParticleResource::deleteParticleResourceData(const std::string& key) { rt::singleton<FileTable>().erase(key); }

} // namespace game::particle
