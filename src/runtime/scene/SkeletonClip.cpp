/*
 * Describes clips for the class system, with getters but no setters for name and duration.
 */
#include "runtime/scene/SkeletonClip.h"

namespace rt::scene {

const ClassInfo& SkeletonClip::classInfo()
{
    static const auto info = describe<SkeletonClip>("SkeletonClip")
                                 .property("name", &SkeletonClip::name)
                                 .property("duration", &SkeletonClip::duration);
    return info;
}

} // namespace rt::scene
