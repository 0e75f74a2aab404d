// The joints of a figure in the pose in which its points were bound to them.
#pragma once

#include "runtime/value/ClassInfo.h"

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace rt::scene {

struct JointPose // relative to the parent; joints have no scale
{
    glm::quat turn{1, 0, 0, 0};
    glm::vec3 place{0};
    bool operator==(const JointPose&) const = default;

    JointPose operator*(const JointPose& inner) const { return {turn * inner.turn, place + turn * inner.place}; }
    JointPose inverse() const
    {
        const auto back = glm::conjugate(turn);
        return {back, back * -place};
    }
};

class Skeleton final : public Object
{
public:
    struct Joint
    {
        std::string name;
        int parent = -1; // always before the joint itself
        JointPose bind;
        bool operator==(const Joint&) const = default;
    };

    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit Skeleton(std::vector<Joint> joints = {});

    const std::vector<Joint>& joints() const { return joints_; }
    int indexOf(std::string_view name) const; // -1 if absent

    // From the figure's space to that of each joint in bind pose.
    const std::vector<JointPose>& fromFigure() const { return fromFigure_; }

private:
    std::vector<Joint> joints_;
    std::vector<JointPose> fromFigure_;
};

} // namespace rt::scene
