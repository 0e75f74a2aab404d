// The engine's pools. What is taken is as new: no parent, children, listeners or name, and in its first place.
#pragma once

#include "runtime/scene/Mesh.h"
#include "runtime/scene/Shapes.h"
#include "runtime/value/Pool.h"

namespace rt::scene {

struct Pools
{
    static Pool<Container>& containers() { return pool<Container>("3D container"); }
    static Pool<Mesh>& meshes() { return pool<Mesh>("mesh"); }
    static Pool<TextureMaterial>& textureMaterials() { return pool<TextureMaterial>("texture material"); }
    static Pool<Skeleton>& skeletons() { return pool<Skeleton>("skeleton", nullptr); } // it never changes
    static Pool<SkeletonAnimationSet>& skeletonSets() { return pool<SkeletonAnimationSet>("skeleton set"); }
    static Pool<SkeletonAnimator>& skeletonAnimators() { return pool<SkeletonAnimator>("skeleton animator"); }
    // Its planes end when they are given back.
    static Pool<PlaneGeometry>& planes() { return pool<PlaneGeometry>("plane", &PlaneGeometry::dispose); }

private:
    template <class T>
    static Pool<T>& pool(const char* name, void (T::*clear)() = &T::clear)
    {
        static auto& one = *new Pool<T>(name, clear);
        return one;
    }
};

} // namespace rt::scene
