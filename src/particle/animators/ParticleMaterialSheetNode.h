// Shows one region of an atlas on every particle, in place of the whole texture.
#pragma once

#include "runtime/scene/ParticleNode.h"

namespace game::particle {

class ParticleMaterialSheetNode final : public rt::scene::ParticleNode
{
public:
    static constexpr int UV_INDEX_0 = 0; // the slot under which its state finds its constant

    // The region's left and top edge and its size, as shares of the atlas.
    ParticleMaterialSheetNode(double xRate, double yRate, double widthRate, double heightRate)
        : ParticleNode("ParticleMaterialSheet", global, 10),
          xRate(xRate),
          yRate(yRate),
          widthRate(widthRate),
          heightRate(heightRate)
    {}
    const double xRate, yRate, widthRate, heightRate;

    void processAnimationSetting(rt::scene::ParticleAnimationSet& set) override;
    void addUvCode(rt::scene::ParticleRegisters& registers, rt::ByteBuffer& code) override;
    rt::Ref<rt::scene::ParticleState> makeState(rt::scene::ParticleAnimator&) override;
};

} // namespace game::particle
