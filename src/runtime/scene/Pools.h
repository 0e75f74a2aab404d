// The engine's pools. What is taken is as new: no parent, children, listeners or name, and in its first place.
#pragma once

#include "runtime/scene/Mesh.h"
#include "runtime/scene/Shapes.h"
#include "runtime/value/Pool.h"

namespace rt::scene {

struct Pools
{
    static Pool<Node>& nodes() { return pool<Node>("3D node"); }
    static Pool<Container>& containers() { return pool<Container>("3D container"); }
    static Pool<Mesh>& meshes() { return pool<Mesh>("mesh"); }
    static Pool<TextureMaterial>& textureMaterials() { return pool<TextureMaterial>("texture material"); }
    static Pool<BoundingSphere>& boundingSpheres() { return pool<BoundingSphere>("bounding sphere"); }
    static Pool<Skeleton>& skeletons() { return pool<Skeleton>("skeleton", nullptr); } // it never changes
    static Pool<SkeletonAnimationSet>& skeletonSets() { return pool<SkeletonAnimationSet>("skeleton set"); }
    static Pool<SkeletonAnimator>& skeletonAnimators() { return pool<SkeletonAnimator>("skeleton animator"); }
    static Pool<ParticleAnimationSet>& particleSets() { return pool<ParticleAnimationSet>("particle set"); }
    static Pool<ParticleAnimator>& particleAnimators() { return pool<ParticleAnimator>("particle animator"); }

    // These end when they are given back.
    static Pool<PlaneGeometry>& planes() { return pool<PlaneGeometry>("plane", &PlaneGeometry::dispose); }
    static Pool<ParticleGeometry>& particleGeometries()
    {
        return pool<ParticleGeometry>("particle geometry", &ParticleGeometry::dispose);
    }
    static Pool<GpuTexture>& textures() { return pool<GpuTexture>("3D texture", &GpuTexture::dispose); } // never taken

    // How many poses were made so far, for the warm-up at the start, which fills pools up to these numbers. Poses are
    // not pooled here, so it finds them full.
    static constexpr int skeletonPoseCount = 1500, jointPoseCount = 110000;

private:
    template <class T>
    static Pool<T>& pool(const char* name, void (T::*clear)() = &T::clear)
    {
        static auto& one = *new Pool<T>(name, clear);
        return one;
    }
};

} // namespace rt::scene
