// Lets single meshes leave a trail while they hang in what moves: they are drawn with its scale only, and are told
// where it stands.
#pragma once

#include "particle/entities/ParticleGroup.h"

namespace game::particle {

class FollowParticleContainer final : public rt::scene::Container
{
public:
    FollowParticleContainer();

    void addFollowParticle(const rt::Ref<rt::scene::Mesh>& mesh); // throws for a mesh that leaves no trail
    void removeFollowParticle(const rt::Ref<rt::scene::Mesh>& mesh);

    const rt::scene::Matrix3D& sceneTransform() const override { return scaleOnly_; }
    const rt::scene::Matrix3D& originalSceneTransform() const { return Container::sceneTransform(); }

protected:
    void invalidate() override;

private:
    void updateFollowers();

    rt::Ref<Node> target_ = rt::make<Node>(); // the container's place in the space of its children, and all its turns
    rt::scene::Matrix3D scaleOnly_;
    ParticleGroup::Meshes boundFollowing_, positionFollowing_;
};

} // namespace game::particle
