/*
 * Splits the container's transform: its children are drawn with the scale alone, while position
 * and turns go to target_, which the follow states of the meshes read. Adding a mesh or
 * invalidating the container runs updateFollowers, which renews both halves and then corrects
 * bounds or positions of the meshes.
 */
#include "particle/entities/FollowParticleContainer.h"

namespace game::particle {

namespace {

rt::Ref<rt::scene::ParticleFollowState> neededFollowState(const rt::scene::Mesh& mesh)
{
    // Must come first, since followStateOf uses the particle animator without asking whether there
    // is one.
    if (!mesh.particleAnimator()) throw rt::Error("not a particle mesh");
    const auto state = followStateOf(mesh);
    if (!state) throw rt::Error("not a follow particle");
    return state;
}

Vec3 divided(const Vec3& point, const Vec3& scale) { return Vec3(point.xyz() / scale.xyz()); }

} // namespace

FollowParticleContainer::FollowParticleContainer() { addChild(target_); }

void FollowParticleContainer::addFollowParticle(const rt::Ref<rt::scene::Mesh>& mesh)
{
    using rt::scene::ParticleFollowNode;
    // Keeps a mesh that is added twice from being listed twice, and throws for an unfit one before
    // anything has changed.
    removeFollowParticle(mesh);
    neededFollowState(*mesh)->followTarget = target_;
    addChild(mesh);
    const auto node = mesh->particleAnimator()->animationSet()->node(ParticleFollowNode::nodeName);
    (rt::refCast<ParticleFollowNode>(node)->usesPosition ? boundFollowing_ : positionFollowing_).push_back(mesh);
    updateFollowers();
}

void FollowParticleContainer::removeFollowParticle(const rt::Ref<rt::scene::Mesh>& mesh)
{
    neededFollowState(*mesh)->followTarget = nullptr;
    removeChild(mesh);
    std::erase(boundFollowing_, mesh);
    std::erase(positionFollowing_, mesh);
}

void FollowParticleContainer::invalidate()
{
    // The base goes first, because updateFollowers reads the base's transform.
    Container::invalidate();
    updateFollowers();
}

void FollowParticleContainer::updateFollowers()
{
    // Not sceneTransform(), which here returns the scaleOnly_ that is about to be computed.
    const auto inWorld = originalSceneTransform().decompose();
    scaleOnly_ = rt::scene::Matrix3D::compose({{}, {}, inWorld.scale});

    Vec3 turns;
    // The angles are added up axis by axis, from this container to the topmost parent.
    for (const Node* each = this; each; each = each->parent())
        turns += {each->rotationX(), each->rotationY(), each->rotationZ()};
    // The scale still applies to the children, so it is divided out: at world x 100 with scale 2
    // the target stands at 50, which is drawn at 100.
    target_->setPosition(divided(inWorld.position, inWorld.scale));
    target_->setRotation(turns);

    const Vec3& specificPos = target_->position();
    // The centre is in the mesh's own space, so the mesh's scale is divided out as well: 50 with a
    // mesh scale of 0.5 gives 100.
    for (const auto& mesh : boundFollowing_)
        if (mesh->boundingSphere)
            mesh->boundingSphere->center = divided(specificPos, {mesh->scaleX(), mesh->scaleY(), mesh->scaleZ()});
    for (const auto& mesh : positionFollowing_)
        mesh->setPosition(specificPos);
}

} // namespace game::particle
