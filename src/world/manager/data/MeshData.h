// One mesh of a cached model: what all its copies share.
#pragma once

#include "runtime/scene/SpriteSheet.h"
#include "world/manager/data/AnimationData.h"

namespace game::world {

struct MeshData
{
    std::string textureID; // its name, and its key in the descriptor's "mesh_texture"
    AnimationType animationType = ANIMATION_NONE;
    rt::Ref<rt::scene::Geometry> geometry, geometrySimple;
    rt::Ref<rt::scene::SpriteSheet> sheet;
    rt::Ref<rt::scene::Skeleton> skeleton;
    rt::Ref<rt::scene::SkeletonAnimationSet> animationSet;
    rt::Ref<AnimationData> animations = rt::make<AnimationData>(); // of its own file

    // The roles whose clips have become actions of this mesh.
    std::vector<std::string> animationsObj;
    bool hasAnimations(const std::string& url) const { return std::ranges::count(animationsObj, url); }
    void addAnimations(const std::string& url) { animationsObj.push_back(url); }
};

} // namespace game::world
