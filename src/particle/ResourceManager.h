// The loaded effects by name, each with the count of its instances, and the queue of those that are to be loaded: one
// group at a time, and in a group one effect after the other.
#pragma once

#include "particle/LoadSingleParticle.h"
#include "particle/Particle.h"

#include <deque>

namespace game::particle {

class ResourceManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "particle.ResourceManager";
    static ResourceManager& instance() { return rt::singleton<ResourceManager>(); }

    // One of the two is called, after every path was tried, and perhaps before this returns. What did load stays.
    using ErrorBack = rt::Handler<void(const std::vector<std::string>& failedPaths)>;
    void LoadResource(std::vector<ResourceInfo> source, const rt::Handler<void()>& callBack,
                      const ErrorBack& errorBack);

    // --- Effects
    bool Has(const std::string& id) const { return resources_.contains(id); }
    int refCount(const std::string& id) const;                                  // its instances
    void Set(const std::string& id, const rt::Ref<ResourceParticleData>& data); // the first one stays
    void Put(const std::string& id);                                            // counts one instance less
    void Delete(const std::string& id);                                         // refused while it has instances
    void Clear(const std::vector<std::string>& saveResource = {});              // and all loads fail
    bool cacheGPUMemory = false;                                                // what is saved keeps its textures

    // --- Instances
    rt::Ref<Particle> CreateParticle(const std::string& id); // none when the effect is not loaded
    void DeleteParticle(const rt::Ref<Particle>& particle);

private:
    friend ResourceManager& rt::singleton<ResourceManager>();
    ResourceManager() = default;

    struct ResourceNode : rt::Counted
    {
        rt::Ref<ResourceParticleData> data;
        int refCount = 0;
    };
    struct LoadGroupParticle
    {
        std::vector<ResourceInfo> source;
        rt::Handler<void()> callBack;
        ErrorBack errorBack;
        std::size_t currentLoad = 0;
        std::vector<std::string> failedSource = {};
    };

    void loadNext();
    void onLoaded(const rt::Ref<ResourceParticleData>& effect);
    void dropLoads();
    rt::Ref<ResourceNode> find(const std::string& id) const;

    std::map<std::string, rt::Ref<ResourceNode>> resources_;
    std::deque<LoadGroupParticle> loadVec_;
    rt::Ref<LoadSingleParticle> loading_; // for the first group
    bool isStarting_ = false;
};

} // namespace game::particle
