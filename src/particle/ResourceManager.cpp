/*
 * Loads effects group by group and hands out counted instances of them. LoadResource appends a
 * group and runs loadNext, which starts one loader at a time and reports a group once it is
 * through; onLoaded stores the result or notes the failed path and keeps the queue moving.
 * CreateParticle and DeleteParticle move the count on the effect's node, which Delete and Clear
 * look at.
 */
#include "particle/ResourceManager.h"

#include "runtime/value/Convert.h"
#include "utils/Log.h"

namespace game::particle {

namespace {

void warn(const auto&... words) { Log::print(ResourceManager::NAME, rt::textOf("［警告］：", words...)); }

} // namespace

// --- The queue

void ResourceManager::LoadResource(std::vector<ResourceInfo> source, const rt::Handler<void()>& callBack,
                                   const ErrorBack& errorBack)
{
    loadVec_.push_back({std::move(source), callBack, errorBack});
    loadNext();
}

void ResourceManager::loadNext()
{
    // A loop instead of recursion: names already loaded, and loads that finish inside start(), are
    // passed one after the other without the stack growing.
    while (!loading_ && !loadVec_.empty()) {
        auto& group = loadVec_.front();
        if (group.currentLoad == group.source.size()) {
            // The group leaves the queue before its handler runs, because the handler may call
            // LoadResource, which enters loadNext again and must not find it still in front.
            const auto done = std::move(group);
            loadVec_.pop_front();
            rt::guarded(NAME, [&] { done.failedSource.empty() ? done.callBack() : done.errorBack(done.failedSource); });
        } else if (const auto& info = group.source[group.currentLoad]; Has(info.name())) {
            ++group.currentLoad;
        } else {
            // The local reference keeps the loader alive if it finishes at once: onLoaded then
            // clears loading_ while start() is still running.
            const auto single = loading_ =
                rt::make<LoadSingleParticle>(info, rt::handler(this, &ResourceManager::onLoaded));
            isStarting_ = true;
            single->start();
            isStarting_ = false;
        }
    }
}

void ResourceManager::onLoaded(const rt::Ref<ResourceParticleData>& effect)
{
    loading_ = nullptr;
    auto& group = loadVec_.front();
    const auto& info = group.source[group.currentLoad++];
    effect ? Set(info.name(), effect) : group.failedSource.push_back(info.url);
    if (!isStarting_) loadNext(); // else the loop that started it goes on
}

// Whoever waits is told, or he would wait for ever.
void ResourceManager::dropLoads()
{
    loading_ = nullptr;
    // The queue is emptied first, so a group that a handler adds now goes into the new one and is
    // not dropped with the rest.
    for (const auto& group : std::exchange(loadVec_, {})) {
        std::vector<std::string> missing;
        for (const auto& info : group.source)
            if (!Has(info.name())) missing.push_back(info.url);
        rt::guarded(NAME, [&] { group.errorBack(missing); });
    }
}

// --- Effects

int ResourceManager::refCount(const std::string& id) const
{
    const auto node = find(id);
    return node ? node->refCount : 0;
}

void ResourceManager::Set(const std::string& id, const rt::Ref<ResourceParticleData>& data)
{
    if (Has(id)) return warn("Set() 该id已经存在 ", id);
    (resources_[id] = rt::make<ResourceNode>())->data = data;
}

void ResourceManager::Put(const std::string& id)
{
    const auto node = find(id);
    if (node && --node->refCount < 0)
        warn("ResourceManager.Put() 粒子资源引用计数错误，不能小于0，当前是 ", id, " ", node->refCount);
}

void ResourceManager::Delete(const std::string& id)
{
    // An unknown id counts 0, and erasing it changes nothing. A count below 0 refuses as well.
    if (const int count = refCount(id))
        return warn("ResourceManager.Delete() 拒绝删除一个其他人还在引用的粒子资源 ", id, " ", count);
    resources_.erase(id);
}

void ResourceManager::Clear(const std::vector<std::string>& saveResource)
{
    // The table starts anew and takes back only the saved nodes. A dropped node with instances
    // lives on through their resource reference.
    for (const auto& [id, node] : std::exchange(resources_, {})) {
        if (std::ranges::find(saveResource, id) == saveResource.end()) {
            if (node->refCount != 0) warn("Release() 粒子资源释放时 引用计数不为0 ", node->refCount, " ", id);
            continue;
        }
        resources_[id] = node;
        if (cacheGPUMemory) continue;
        Log::print(NAME, "缓存，释放GPU内存 " + id);
        node->data->ReleaseTextureGPU();
    }
    // Comes last, since dropLoads reports what is not in the table by then: an effect dropped
    // above counts as missing, a saved one does not.
    dropLoads();
}

rt::Ref<ResourceManager::ResourceNode> ResourceManager::find(const std::string& id) const
{
    const auto found = resources_.find(id);
    return found == resources_.end() ? nullptr : found->second;
}

// --- Instances

rt::Ref<Particle> ResourceManager::CreateParticle(const std::string& id)
{
    const auto node = find(id);
    if (!node) return {};
    const auto particle = rt::make<Particle>(id, node->data->CreateMesh(), node->data->facts());
    particle->resource = node;
    ++node->refCount;
    return particle;
}

// It counts for the effect that it was made from, not for one that was loaded under the same name since.
void ResourceManager::DeleteParticle(const rt::Ref<Particle>& particle)
{
    if (const auto node = rt::refCast<ResourceNode>(particle->resource)) --node->refCount;
    particle->dispose();
}

} // namespace game::particle
