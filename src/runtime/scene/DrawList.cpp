#include "runtime/scene/DrawList.h"

#include "runtime/scene/View.h"

namespace rt::scene {

void DrawList::collect(View& view)
{
    solid.clear();
    seeThrough.clear();
    places.clear();
    jointRows.clear();
    particlePoints.clear();
    boxed.clear();

    const Camera& camera = *view.camera();
    camera_ = &camera;
    viewProjection_ = camera.viewProjection();
    frustum_ = camera.frustumPlanes();
    eye_ = camera.sceneTransform().position();
    axis_ = camera.sceneTransform().transformDirection({0, 0, 1});
    axis_.normalize();
    Node& scene = *view.scene();
    scene.addTo(*this);

    std::ranges::stable_sort(solid, {}, &Item::distance);
    std::ranges::stable_sort(seeThrough, std::ranges::greater(),
                             [](const Item& item) { return item.distance - item.mesh->zOffset(); });
}

void DrawList::add(Mesh& mesh)
{
    if (!mesh.isInView(frustum_)) return;
    if (mesh.showBounds) boxed.push_back(&mesh);
    const auto first = solid.size() + seeThrough.size();
    const double distance = (mesh.worldBounds().center() - eye_).dot(axis_);
    const auto& ranges = mesh.geometry()->data().subMeshes;
    for (std::size_t i = 0; i < ranges.size() && i < mesh.subMeshes().size(); ++i) {
        const SubMesh& part = *mesh.subMeshes()[i];
        const Material* material = part.material ? part.material.get() : mesh.material().get();
        if (!part.visible || !material || !material->canBeDrawn() || ranges[i].count == 0) continue;
        auto& list = material->isSeeThrough() ? seeThrough : solid;
        list.push_back({&mesh, material, ranges[i], std::uint32_t(places.size()), distance});
    }
    if (solid.size() + seeThrough.size() == first) return;

    const auto& world = mesh.sceneTransform();
    Place place{viewProjection_ * world, world.glm(), world.determinant() < 0};
    place.toWorld[3] -= glm::dvec4(eye_.xyz(), 0);
    if (auto* particles = mesh.particleAnimator()) {
        place.firstParticlePoint = std::uint32_t(particlePoints.size());
        const auto* shape = dynamic_cast<const ParticleGeometry*>(mesh.geometry().get());
        const auto seen = std::size_t(particles->addPoints(*camera_, particlePoints));
        Item& item = seeThrough.empty() || seeThrough.back().mesh != &mesh ? solid.back() : seeThrough.back();
        item.range = {0, shape ? std::uint32_t(seen * shape->indexesEach()) : 0};
    }
    const auto* skeleton = mesh.skeletonAnimator();
    if (skeleton && skeleton->poseJoints() > 0 && mesh.geometry()->isSkinned())
        place.firstJointRow = addJoints(*skeleton);
    places.push_back(place);
}

std::uint32_t DrawList::addJoints(const SkeletonAnimator& animator)
{
    const auto first = (jointRows.size() + jointAlignment - 1) / jointAlignment * jointAlignment;
    const auto& rows = animator.skinningRows();
    jointRows.resize(first);
    jointRows.insert(jointRows.end(), rows.begin(), rows.end());
    return std::uint32_t(first);
}

} // namespace rt::scene
