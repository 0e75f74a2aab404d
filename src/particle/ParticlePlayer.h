// The one way to particle effects: loads them by name, shows instances of them under ids, and takes them away.
//
//     player.LoadList({.names = {"heal"}, .okFun = rt::handler(this, &Mark::show), .urlStatic = player.FightSource});
//     player.CreateParticle("heal_1", "heal", {.scale = 1.5, .container = feet});
//     player.DeleteParticle("heal_1");
//
// An instance plays from the moment it is made and stays, also past its end, until its owner deletes it.
#pragma once

#include "particle/Particle.h"

namespace game::particle {

class ParticlePlayer final : public rt::Counted
{
public:
    static ParticlePlayer& instance() { return rt::singleton<ParticlePlayer>(); }

    static constexpr auto NAME = "ParticlePlayer";
    static constexpr auto DefaultSource = "world/Particle/@particleName@/particle.zip";
    static constexpr auto FightSource = "fight/particle/@particleName@/particle.awp"; // where the game's effects lie

    static inline rt::Ref<rt::scene::View> bottomView3D;       // shows what is given no container
    static inline std::map<std::string, int> particleCacheNum; // unseen instances after a load; missing or 0: one
    static inline bool particleNoXmlMode = false;              // a file need not list its sources

    // --- Effects, by name
    struct Load
    {
        std::vector<std::string> names;
        rt::Handler<void(const std::string& callBackArgs)> okFun = {};
        rt::Handler<void(const std::string& callBackArgs, const std::vector<std::string>& failedPaths)> errorFun = {};
        std::string callBackArgs = {};
        std::string urlStatic = {};           // the pattern of all paths,
        std::vector<std::string> urlArr = {}; // or else one for each name
        Vec3 initPostion = {};                // where fresh effects are drawn unseen, to warm up the GPU
        rt::Value otherParam = {};            // {NAME: {isShowAll: 1}}: never culled; {syn: 0}: parsed two frames later
    };
    void LoadList(const Load& load); // may answer before it returns
    bool HasParticle(const std::string& name) const;

    void ReleaseParticles(const std::vector<std::string>& names);              // not those that instances still show
    void Clear(const std::vector<std::string>& save = {}, bool dltpar = true); // dltpar: the instances too
    bool cacheGPUMemory() const;                                               // saved effects keep their textures
    void setCacheGPUMemory(bool isKept);

    // --- Instances, by id. An id that nobody has is harmless.
    struct Placing
    {
        Vec3 position = {};
        double scale = 1;
        Vec3 rotation = {}; // degrees
        rt::Ref<rt::scene::Container> container = {};
        rt::Value otherParam = {};          // as for a load
        rt::Ref<rt::Object> targetObj = {}; // see Particle::targetObj
    };
    // None when the effect is not loaded. An instance that has the id is deleted first.
    rt::Ref<Particle> CreateParticle(const std::string& id, const std::string& name, const Placing& placing);
    rt::Ref<Particle> CreateParticle(const std::string& id, const std::string& name);
    rt::Ref<Particle> GetParticle(const std::string& id) const;
    void DeleteParticle(std::string id); // by value: the text may belong to the instance

    // An instance that was stopped and runs again is deleted by the player when its time is up.
    void stopParticleByName(const std::string& id);
    void resumeParticleByName(const std::string& id); // from where it stood

    void UpParticleSystemSpeed(double speed); // above 0
    static double GetParticleTotalTime(const Particle& particle) { return particle.GetParticleTotalTime(); }

private:
    friend ParticlePlayer& rt::singleton<ParticlePlayer>();
    ParticlePlayer() = default;

    struct Shown
    {
        rt::Ref<Particle> particle;
        std::optional<double> startTime = {}; // of its last start after a stop
        double playedTime = 0;                // ms, when it was stopped
        std::uint32_t deleteTimer = 0;
    };

    void LoadListOK(const Load& load);
    const rt::Ref<rt::scene::Container>& defaultContainer();
    void addLinks(Particle& particle);
    void PlayNow(rt::Event& start);
    void deleteWhenOver(Shown& shown, double playedTime);
    Shown* find(const std::string& id);

    rt::Ref<rt::scene::Container> container_ = rt::make<rt::scene::Container>();
    std::map<std::string, Shown> allParticle_;
};

} // namespace game::particle
