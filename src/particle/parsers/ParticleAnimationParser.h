// Reads one entry of an effect into one mesh: {material, nodes, geometry: {embed, data: {assembler}}, bounds, name}.
// The first node says when the particles live.
#pragma once

#include "particle/parsers/AllSubParsers.h"

namespace game::particle {

class ParticleAnimationParser final : public Section
{
public:
    const rt::Ref<rt::scene::Mesh>& particleMesh() const { return mesh_; } // none when a file is missing
    const ParticleTimes& getTimeNode() const { return times_; }

private:
    void read() override;
    rt::Ref<rt::scene::ParticleAnimationSet> readAnimation();
    rt::Ref<rt::scene::Geometry> readGeometry();

    rt::Ref<rt::scene::Mesh> mesh_;
    ParticleTimes times_;
};

} // namespace game::particle
