/*
 * Ties a geometry to materials and an animator, and answers where the mesh is and whether it is
 * seen. The sub-meshes follow the ranges of the geometry; while there are some, sub-mesh 0 holds
 * the mesh's material, otherwise material_ does. The animator is told which mesh it moves, so each
 * change of it goes through setAnimator(), which also keeps the two typed pointers right. Bounds,
 * drawing, cloning and clearing treat the mesh first and then pass on to Container for the
 * children.
 */
#include "runtime/scene/Mesh.h"

#include "runtime/scene/DrawList.h"
#include "runtime/scene/Fields.h"

namespace rt::scene {

const ClassInfo& Mesh::classInfo()
{
    static const auto info = describe<Mesh>("Mesh", Container::classInfo())
                                 .property("castsShadows", &Mesh::castsShadows, write<&Mesh::castsShadows>)
                                 .property("showBounds", &Mesh::showBounds, write<&Mesh::showBounds>)
                                 .property("material", &Mesh::material, &Mesh::setMaterial);
    return info;
}

Mesh::Mesh(const Ref<Geometry>& geometry, const Ref<Material>& material, std::string drawStyle)
    : drawStyle(std::move(drawStyle))
{
    setGeometry(geometry);
    setMaterial(material);
}

Mesh::~Mesh()
{
    // Others may hold the animator longer than the mesh lives; it must not keep pointing to it.
    if (animator_) animator_->attach(nullptr);
}

void Mesh::setGeometry(const Ref<Geometry>& geometry)
{
    geometry_ = geometry;
    fitSubMeshes();
}

// With an equal count the sub-meshes stay, along with their materials. Going from 3 ranges to 2
// keeps the first two. Going to none saves the material of sub-mesh 0 in material_, from where the
// next geometry's first sub-mesh gets it back.
void Mesh::fitSubMeshes()
{
    const auto wanted = geometry_ ? geometry_->data().subMeshes.size() : 0;
    if (wanted == subMeshes_.size()) return;
    if (!subMeshes_.empty()) material_ = subMeshes_[0]->material;
    const bool isNew = subMeshes_.empty();
    subMeshes_.resize(wanted);
    for (auto& subMesh : subMeshes_)
        if (!subMesh) subMesh = make<SubMesh>();
    if (isNew && wanted > 0) subMeshes_[0]->material = material_;
}

void Mesh::setMaterial(const Ref<Material>& material)
{
    material_ = material;
    if (!subMeshes_.empty()) subMeshes_[0]->material = material;
}

void Mesh::setAnimator(const Ref<Animator>& animator)
{
    if (animator == animator_) return;
    if (animator_) animator_->attach(nullptr);
    animator_ = animator;
    // These don't own the animator; animator_ keeps it alive, so they must change whenever it
    // does. At most one of them is set, or neither for a null.
    skeletonAnimator_ = dynamic_cast<SkeletonAnimator*>(animator.get());
    particleAnimator_ = dynamic_cast<ParticleAnimator*>(animator.get());
    if (animator_) animator_->attach(this);
}

Bounds Mesh::bounds() const { return geometry_ ? geometry_->box() : Bounds(); }

void Mesh::addBounds(BoundsSum& sum, const Matrix3D& toSum) const
{
    // A particle mesh or one without points adds no box of its own, but its children are still
    // counted.
    if (geometry_ && !particleAnimator_ && geometry_->data().points() > 0) sum.add(geometry_->box().transformed(toSum));
    Container::addBounds(sum, toSum);
}

Bounds Mesh::worldBounds() const
{
    Bounds box = bounds();
    if (skeletonAnimator_ && skeletonAnimator_->poseJoints() > 0 && geometry_ && geometry_->isSkinned()) {
        // The pose box is widened by the reach on every side, before the transform, so that the
        // reach is scaled with the mesh.
        const double reach = geometry_->data().reach;
        box = skeletonAnimator_->poseBox();
        box.min -= {reach, reach, reach};
        box.max += {reach, reach, reach};
    }
    return box.transformed(sceneTransform());
}

bool Mesh::isInView(const Frustum& frustum) const
{
    if (drawStyle == "particle" || (particleAnimator_ && !boundingSphere)) return true;
    if (!boundingSphere) return meets(frustum, worldBounds());
    const auto& matrix = sceneTransform();
    const Vec3 center = matrix.transform(boundingSphere->center);
    // The largest stretch of the three axes is taken, so the sphere is never too small. With
    // radius 10 and a scale of (1, 3, 1) it counts as 30, and the mesh is out of view once its
    // centre is more than 30 behind a plane.
    const double scale =
        std::max({matrix.transformDirection({1, 0, 0}).length(), matrix.transformDirection({0, 1, 0}).length(),
                  matrix.transformDirection({0, 0, 1}).length()});
    return std::ranges::all_of(frustum,
                               [&](auto& plane) { return plane.distance(center) >= -boundingSphere->radius * scale; });
}

void Mesh::addTo(DrawList& list)
{
    // A mesh whose geometry is missing or disposed is left out, yet its children are still offered
    // to the list.
    if (geometry_ && !subMeshes_.empty() && !geometry_->isDisposed()) list.add(*this);
    Container::addTo(list);
}

Ref<Node> Mesh::clone() const
{
    const auto copy = make<Mesh>(geometry_, Ref<Material>(), drawStyle);
    copyTo(*copy);
    copy->material_ = material_;
    for (std::size_t i = 0; i < subMeshes_.size(); ++i) {
        // The copy shares geometry and materials with this mesh; the sub-meshes, the bounding
        // sphere and the animator are its own.
        copy->subMeshes_[i]->material = subMeshes_[i]->material;
        copy->subMeshes_[i]->visible = subMeshes_[i]->visible;
    }
    copy->renderLayer = renderLayer;
    copy->castsShadows = castsShadows;
    copy->uvRect = uvRect;
    if (boundingSphere) copy->boundingSphere = make<BoundingSphere>(boundingSphere->center, boundingSphere->radius);
    copy->showBounds = showBounds;
    copy->shareAnimationGeometry = shareAnimationGeometry;
    // An animator is attached to one mesh at a time, so sharing it would take it away from this
    // one.
    if (animator_) copy->setAnimator(animator_->clone());
    copyChildrenTo(*copy);
    return copy;
}

void Mesh::clear()
{
    setAnimator(nullptr);
    setGeometry(nullptr);
    // Must come after setGeometry(nullptr), which saves the material of sub-mesh 0 in material_
    // and would otherwise keep it alive.
    material_ = nullptr;
    drawStyle.clear();
    renderLayer.clear();
    castsShadows = shareAnimationGeometry = true;
    uvRect = {0, 0, 1, 1};
    boundingSphere = nullptr;
    showBounds = false;
    cacheID = -1;
    Container::clear();
}

void Mesh::dispose()
{
    setAnimator(nullptr);
    setGeometry(nullptr);
    material_ = nullptr;
    Container::dispose();
}

} // namespace rt::scene
