// Has effects loaded by their names, and remembers which of them it has loaded.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/Subscribers.h"
#include "runtime/value/Value.h"

#include <set>

namespace game::world {

struct ParticlePreload
{
    static constexpr auto DefaultPath = "fight/particle/@particleName@/particle.awp";

    std::vector<std::string> names{};
    std::string callBackID{};
    rt::Handler<void(const std::string& callBackID)> callBack{}; // also after a failure; at once if nothing is lacking
    std::string url = DefaultPath;                               // the pattern of all paths,
    std::vector<std::string> urls{};                             // unless each name has its own here
    std::optional<rt::scene::Vec3> position{};                   // where fresh effects are drawn unseen
    rt::Value extendsObj{};                                      // by name: {isShowAll}
};

class ParticlePreloader final : public rt::Counted
{
public:
    template <class Kind>
    static ParticlePreloader& of() // each kind of effect has one of its own
    {
        static const auto own = rt::make<ParticlePreloader>();
        return *own;
    }

    void preload(const ParticlePreload& request);
    void dropCallbacks() { endLife(); }

    // Empties the player's cache but for these names, which ends all its loads. Who cannot do without an answer hears
    // of that, and asks again.
    static void clearPlayer(const std::vector<std::string>& kept, bool withInstances);
    static rt::Subscribers<>& loadsEnded();

    std::vector<std::string> loadedNames() const { return {allParticle_.begin(), allParticle_.end()}; }
    void forget(const std::string& name) { allParticle_.erase(name); }
    void forgetAll() { allParticle_.clear(); }

private:
    std::set<std::string> allParticle_;
};

} // namespace game::world
