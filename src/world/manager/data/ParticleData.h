// A role whose body is an effect. The effect itself lies in the cache of particles.
#pragma once

#include "world/manager/data/CacheDataBase.h"

namespace game::world {

class ParticleData final : public CacheDataBase
{
public:
    rt::Ref<ModelCopy> Clone(bool) override { return rt::make<ModelCopy>(ANIMATION_PARTICLE, totalData); }

    // The descriptor's "mesh" is the effect's name, "//", and the path of its file.
    struct Effect
    {
        std::string name, path;
    };
    static std::optional<Effect> effectOf(const rt::Value& descriptor)
    {
        const auto mesh = descriptor["mesh"].text();
        const auto place = mesh.find("//");
        if (place == mesh.npos) return {};
        return Effect{mesh.substr(0, place), mesh.substr(place + 2)};
    }
};

} // namespace game::world
