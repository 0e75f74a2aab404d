// Clips that came in one file, for any skeleton with the same order of joints.
#pragma once

#include "world/manager/data/CacheDataBase.h"

namespace game::world {

class AnimationData final : public CacheDataBase
{
public:
    void Copy(rt::scene::SkeletonAnimationSet& to) const
    {
        for (const auto& clip : animations)
            to.add(clip);
    }
    void Release() override { animations.clear(); }

    std::vector<rt::Ref<rt::scene::SkeletonClip>> animations;
};

} // namespace game::world
