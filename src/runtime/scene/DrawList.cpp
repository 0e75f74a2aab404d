#include "runtime/scene/DrawList.h"

#include "runtime/scene/View.h"

namespace rt::scene {

namespace {

bool isLand(const Bounds& box, const Vec3& eye)
{
    const Vec3 size = box.max - box.min;
    const bool isAround = box.min.x < eye.x && eye.x < box.max.x && box.min.z < eye.z && eye.z < box.max.z;
    return isAround || size.y < 0.1 * std::max(size.x, size.z);
}

} // namespace

void DrawList::collect(View& view)
{
    areCasters_ = false;
    collect(view, view.camera()->viewProjection());
}

void DrawList::collectCasters(View& view, const Matrix3D& lightProjection)
{
    areCasters_ = true;
    collect(view, lightProjection);
}

void DrawList::collect(View& view, const Matrix3D& viewProjection)
{
    for (auto* list : {&backdrop, &ground, &figures, &seeThrough, &onTop})
        list->clear();
    places.clear();
    jointRows.clear();
    particlePoints.clear();
    boxed.clear();

    camera_ = view.camera().get();
    viewProjection_ = viewProjection;
    frustum_ = frustumOf(viewProjection);
    eye_ = camera_->sceneTransform().position();
    axis_ = camera_->sceneTransform().transformDirection({0, 0, 1});
    axis_.normalize();
    Node& scene = *view.scene();
    scene.addTo(*this);

    for (auto* list : {&ground, &figures})
        std::ranges::stable_sort(*list, {}, &Item::distance);
    for (auto* list : {&backdrop, &seeThrough, &onTop})
        std::ranges::stable_sort(*list, std::ranges::greater(),
                                 [](const Item& item) { return item.distance - item.mesh->zOffset(); });
    std::ranges::stable_partition(backdrop, [](const Item& item) { return !item.material->isSeeThrough(); });
}

std::vector<DrawList::Item>& DrawList::listFor(const Mesh& mesh, const Material& material)
{
    if (mesh.renderLayer == backdropLayer && !mesh.animator()) return backdrop;
    if (material.isOnTop()) return onTop;
    if (material.isSeeThrough()) return seeThrough;
    return material.xrayType == 0 && mesh.renderLayer != "avatar_layer" ? ground : figures;
}

void DrawList::add(Mesh& mesh)
{
    if (areCasters_ && (!mesh.castsShadows || mesh.particleAnimator())) return;
    if (!mesh.isInView(frustum_)) return;
    if (mesh.showBounds) boxed.push_back(&mesh);

    const auto& ranges = mesh.geometry()->data().subMeshes;
    Geometry::Range particles;
    const auto firstParticlePoint = std::uint32_t(particlePoints.size());
    if (mesh.particleAnimator()) particles = addParticles(mesh);

    // The box of particles at rest says nothing. Those of one effect stand at one place, and so keep their order.
    const Bounds box = mesh.worldBounds();
    const Vec3 middle = mesh.particleAnimator() ? mesh.sceneTransform().position() : box.center();
    const double distance = (middle - eye_).dot(axis_);
    bool isAnyDrawn = false;
    for (std::size_t i = 0; i < ranges.size() && i < mesh.subMeshes().size(); ++i) {
        const SubMesh& part = *mesh.subMeshes()[i];
        const Material* material = part.material ? part.material.get() : mesh.material().get();
        const auto range = mesh.particleAnimator() ? particles : ranges[i];
        if (!part.visible || !material || !material->canBeDrawn() || range.count == 0) continue;
        listFor(mesh, *material).push_back({&mesh, material, range, std::uint32_t(places.size()), distance});
        isAnyDrawn = true;
    }
    if (!isAnyDrawn) return;

    const auto& world = mesh.sceneTransform();
    Place place{viewProjection_ * world, world.glm(), world.determinant() < 0};
    place.toWorld[3] -= glm::dvec4(eye_.xyz(), 0);
    place.isThing = !mesh.particleAnimator() && (mesh.skeletonAnimator() || !isLand(box, eye_));
    if (mesh.particleAnimator()) {
        place.firstParticlePoint = firstParticlePoint;
        place.particlePoints = std::uint32_t(particlePoints.size()) - firstParticlePoint;
    }
    const auto* skeleton = mesh.skeletonAnimator();
    if (skeleton && skeleton->poseJoints() > 0 && mesh.geometry()->isSkinned())
        place.firstJointRow = addJoints(*skeleton);
    places.push_back(place);
}

Geometry::Range DrawList::addParticles(Mesh& mesh)
{
    const auto* shape = dynamic_cast<const ParticleGeometry*>(mesh.geometry().get());
    if (!shape) return {};
    const int seen = mesh.particleAnimator()->addPoints(*camera_, particlePoints);
    return {0, std::uint32_t(std::size_t(seen) * shape->indexesEach())};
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
