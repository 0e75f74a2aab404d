// One movement of a skeleton: the pose of every joint in every frame. Joints go by their index.
#pragma once

#include "runtime/scene/Skeleton.h"

namespace rt::scene {

class SkeletonClip final : public Object
{
public:
    struct Data
    {
        std::string name;
        int frames = 0, joints = 0;
        double frameMs = 66.6667;
        std::vector<JointPose> poses; // frame by frame
        bool operator==(const Data&) const = default;
    };

    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit SkeletonClip(Data data) : data_(std::move(data)) {}

    const std::string& name() const { return data_.name; }
    double duration() const { return std::max(data_.frames - 1, 0) * data_.frameMs; } // ms
    int frames() const { return data_.frames; }
    int joints() const { return data_.joints; }
    double frameMs() const { return data_.frameMs; }
    const JointPose& pose(int frame, int joint) const
    {
        return data_.poses[std::size_t(frame) * std::size_t(data_.joints) + std::size_t(joint)];
    }

private:
    Data data_;
};

} // namespace rt::scene
