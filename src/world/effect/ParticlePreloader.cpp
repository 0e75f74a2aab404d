#include "world/effect/ParticlePreloader.h"

#include "particle/ParticlePlayer.h"
#include "world/constant/EquipPerforJudge.h"

namespace game::world {

void ParticlePreloader::preload(const ParticlePreload& request)
{
    auto& player = particle::ParticlePlayer::instance();
    particle::ParticlePlayer::Load load{.names = {},
                                        .urlStatic = request.urls.empty() ? request.url : "",
                                        .initPostion = request.position.value_or(rt::scene::Vec3()),
                                        .otherParam = request.extendsObj};
    for (std::size_t i = 0; i < request.names.size(); ++i) {
        const auto& name = request.names[i];
        const bool isLoaded = allParticle_.contains(name) && player.HasParticle(name); // others empty that cache too
        if (isLoaded || !EquipPerforJudge::ParticleCouldPlay(name)) continue;
        load.names.push_back(name);
        if (!request.urls.empty()) load.urlArr.push_back(i < request.urls.size() ? request.urls[i] : request.url);
    }
    const auto answer = [callBack = request.callBack, id = request.callBackID] { callBack(id); };
    if (load.names.empty()) return answer();

    load.errorFun = rt::handler(this, answer);
    load.okFun = rt::handler(this, [this, answer, names = load.names] {
        allParticle_.insert(names.begin(), names.end());
        answer();
    });
    player.LoadList(load);
}

void ParticlePreloader::clearPlayer(const std::vector<std::string>& kept, bool withInstances)
{
    particle::ParticlePlayer::instance().Clear(kept, withInstances);
    loadsEnded().call();
}

rt::Subscribers<>& ParticlePreloader::loadsEnded()
{
    static rt::Subscribers<> listeners("ParticlePreloader");
    return listeners;
}

} // namespace game::world
