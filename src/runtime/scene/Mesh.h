// A geometry with its materials, shown where the node stands. Effects are hung on the body of a figure, so it has
// children like any container.
#pragma once

#include "runtime/scene/Camera.h"
#include "runtime/scene/Container.h"
#include "runtime/scene/Geometry.h"
#include "runtime/scene/Material.h"
#include "runtime/scene/ParticleAnimator.h"
#include "runtime/scene/SkeletonAnimator.h"

namespace rt::scene {

class SubMesh final : public Counted
{
public:
    Ref<Material> material;
    bool visible = true;
    Ref<ParticleAnimationData> animationData; // while a particle animator moves the mesh
};

class BoundingSphere final : public Counted
{
public:
    explicit BoundingSphere(const Vec3& center = {}, double radius = 0) : center(center), radius(radius) {}
    Vec3 center; // in the mesh's space
    double radius;
    void clear() { center = {}, radius = 0; }
};

class Mesh final : public Container
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit Mesh(const Ref<Geometry>& geometry = {}, const Ref<Material>& material = {}, std::string drawStyle = "");
    ~Mesh() override;

    const Ref<Geometry>& geometry() const { return geometry_; }
    void setGeometry(const Ref<Geometry>& geometry);

    // One for each range of the geometry.
    using SubMeshes = std::vector<Ref<SubMesh>>;
    const SubMeshes& subMeshes() const { return subMeshes_; }

    // That of sub-mesh 0, which those without one of their own show too.
    const Ref<Material>& material() const { return subMeshes_.empty() ? material_ : subMeshes_[0]->material; }
    void setMaterial(const Ref<Material>& material);

    const Ref<Animator>& animator() const { return animator_; }
    void setAnimator(const Ref<Animator>& animator);
    SkeletonAnimator* skeletonAnimator() const { return skeletonAnimator_; } // the animator, when it is one
    ParticleAnimator* particleAnimator() const { return particleAnimator_; }

    std::string drawStyle;   // "particle": drawn wherever it is, and counted as in view; or ""
    std::string renderLayer; // "avatar_layer" or ""
    bool castsShadows = true;
    Rect uvRect{0, 0, 1, 1};            // the part of the texture that is shown; negative sizes mirror it
    Ref<BoundingSphere> boundingSphere; // decides in place of the box whether the mesh is in view
    bool showBounds = false;
    int cacheID = -1;                   // for whoever keeps meshes in slots
    bool shareAnimationGeometry = true; // with the other meshes of the same geometry and animation set

    Bounds bounds() const override; // of the bind pose, without what hangs on the mesh
    Bounds worldBounds() const;     // follows the pose
    bool isInView(const Frustum& frustum) const;

    Ref<Node> clone() const override;
    void clear() override;
    void dispose() override;

protected:
    void addBounds(BoundsSum& sum, const Matrix3D& toSum) const override;
    void addTo(DrawList& list) override;

private:
    void fitSubMeshes();

    Ref<Geometry> geometry_;
    Ref<Material> material_; // while there are no sub-meshes
    SubMeshes subMeshes_;
    Ref<Animator> animator_;
    SkeletonAnimator* skeletonAnimator_ = nullptr;
    ParticleAnimator* particleAnimator_ = nullptr;
};

} // namespace rt::scene
