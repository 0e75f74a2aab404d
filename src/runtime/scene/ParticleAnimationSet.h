// How the particles of a mesh behave: when they live, and the nodes that move them.
#pragma once

#include "runtime/scene/ParticleGeometry.h"
#include "runtime/scene/ParticleNode.h"
#include "runtime/scene/ParticleSetter.h"
#include "runtime/scene/ParticleValues.h"

namespace rt::scene {

class ParticleAnimationSet final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    explicit ParticleAnimationSet(bool usesDuration = false, bool usesLooping = false, bool usesDelay = false)
        : usesDuration(usesDuration),
          usesLooping(usesLooping),
          usesDelay(usesDelay)
    {}
    const bool usesDuration, usesLooping, usesDelay;

    void addNode(const Ref<ParticleNode>& node);
    Ref<ParticleNode> node(std::string_view name) const; // empty if absent
    const std::vector<Ref<ParticleNode>>& nodes() const { return nodes_; }

    std::vector<Ref<ParticleSetter>> setters; // run in this order for each particle
    bool hasUVNode = false;                   // some node writes code for texture coordinates

    Ref<ParticleValues> valuesFor(const Ref<ParticleGeometry>& geometry, bool shared);
    ParticleMoment moment(const ParticleValues& values, int particle, double seconds) const;

private:
    Ref<ParticleValues> generate(const ParticleGeometry& geometry) const;

    std::vector<Ref<ParticleNode>> nodes_;
    std::vector<std::pair<Weak<ParticleGeometry>, Ref<ParticleValues>>> shared_;
};

} // namespace rt::scene
