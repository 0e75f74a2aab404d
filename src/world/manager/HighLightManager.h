// The rings of brushed gold that point out a model, one for each object.
#pragma once

#include "world/utils/GroundMarks.h"

namespace game::world {

class HighLightManager
{
public:
    static HighLightManager& instance() { return rt::singleton<HighLightManager>(); }

    static constexpr auto ringPath = "fight/atf/highlight.atf";
    static constexpr int aroundHorse = 3; // the other kinds fit a figure

    rt::Ref<rt::scene::Mesh> GetOneHighLightMesh(const std::string& id, int kind)
    {
        const auto ring = rings_[id] = GroundMarks::make(ringPath);
        const double size = kind == aroundHorse ? 1.6 : 0.8;
        ring->setScale(size, 1, size);
        ring->setZOffset(1); // over the shadow
        return ring;
    }

    void BackOneHighLightMesh(const std::string& id)
    {
        rings_.erase(id);
        if (rings_.empty()) GroundMarks::forget(ringPath);
    }

private:
    friend HighLightManager& rt::singleton<HighLightManager>();
    HighLightManager() = default;

    std::map<std::string, rt::Ref<rt::scene::Mesh>> rings_;
};

} // namespace game::world
