/*
 * Keeps clips in a plain list and searches it by name from the front.
 */
#include "runtime/scene/SkeletonAnimationSet.h"

namespace rt::scene {

const ClassInfo& SkeletonAnimationSet::classInfo()
{
    static const auto info = describe<SkeletonAnimationSet>("SkeletonAnimationSet");
    return info;
}

void SkeletonAnimationSet::add(const Ref<SkeletonClip>& clip)
{
    if (!clip) return;
    const auto same = std::ranges::find(clips_, clip->name(), [](auto& c) { return c->name(); });
    // Replacing in the list keeps names unique. An animator that already plays the old clip holds
    // its own reference and goes on with it.
    if (same == clips_.end())
        clips_.push_back(clip);
    else
        *same = clip;
}

Ref<SkeletonClip> SkeletonAnimationSet::find(std::string_view name) const
{
    const auto clip = std::ranges::find(clips_, name, [](auto& c) -> std::string_view { return c->name(); });
    return clip == clips_.end() ? nullptr : *clip;
}

} // namespace rt::scene
