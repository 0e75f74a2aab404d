/*
 * Finds joints by name and works out, once at construction, how to get from the figure's space
 * into each joint's own.
 */
#include "runtime/scene/Skeleton.h"

namespace rt::scene {

const ClassInfo& Skeleton::classInfo()
{
    static const auto info = describe<Skeleton>("Skeleton");
    return info;
}

Skeleton::Skeleton(std::vector<Joint> joints) : joints_(std::move(joints))
{
    std::vector<JointPose> places;
    for (const Joint& joint : joints_) {
        // A parent that does not come earlier makes at() throw. With a root at x 10 and a child 5
        // further, the child's place is 15.
        places.push_back(joint.parent < 0 ? joint.bind : places.at(std::size_t(joint.parent)) * joint.bind);
        fromFigure_.push_back(places.back().inverse());
    }
}

int Skeleton::indexOf(std::string_view name) const
{
    const auto joint = std::ranges::find(joints_, name, &Joint::name);
    return joint == joints_.end() ? -1 : int(joint - joints_.begin());
}

} // namespace rt::scene
