// The clips that figures of one skeleton can play. More may come while they play.
#pragma once

#include "runtime/scene/SkeletonClip.h"

namespace rt::scene {

class SkeletonAnimationSet final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    explicit SkeletonAnimationSet(int jointsPerPoint = 4) : jointsPerPoint_(std::clamp(jointsPerPoint, 1, 4)) {}

    void add(const Ref<SkeletonClip>& clip); // in place of one with the same name
    Ref<SkeletonClip> find(std::string_view name) const;
    int jointsPerPoint() const { return jointsPerPoint_; } // 1 to 4: the heaviest ones move a point

    void clear() { clips_.clear(); }

private:
    int jointsPerPoint_;
    std::vector<Ref<SkeletonClip>> clips_;
};

} // namespace rt::scene
