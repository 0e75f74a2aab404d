// Moves the joints of one figure by the clips of its set.
#pragma once

#include "runtime/scene/Animator.h"
#include "runtime/scene/Bounds.h"
#include "runtime/scene/SkeletonAnimationSet.h"

namespace rt::scene {

class SkeletonAnimator final : public Animator
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    SkeletonAnimator(const Ref<SkeletonAnimationSet>& set, const Ref<Skeleton>& skeleton);

    void play(std::string_view clip); // an unknown one is noted, and the pose stays
    void update(double ms);           // the pose at this time of the clip, forwards or back; past the end it holds
    bool autoUpdate = true;           // the clip goes on by itself once it was told to play
    bool smooth = false;              // also between the frames

    const Ref<SkeletonAnimationSet>& animationSet() const { return set_; }
    int indexOf(std::string_view joint) const { return skeleton_->indexOf(joint); } // -1 if absent

    // The pose in the figure's own space: no joints before the first update.
    int poseJoints() const { return int(pose_.size()); }
    Matrix3D joint(int index) const;
    Bounds poseBox() const; // around the places of all joints

    // For drawing: three rows for each joint, from the bind pose to the present one.
    const std::vector<glm::vec4>& skinningRows() const;

    void clear() override;
    Ref<Animator> clone() const override;

protected:
    void updateDeltaTime(double ms) override;

private:
    Ref<SkeletonAnimationSet> set_;
    Ref<Skeleton> skeleton_;
    Ref<SkeletonClip> clip_;
    double time_ = 0, shownFrame_ = -1;
    std::vector<JointPose> pose_;
    mutable std::vector<glm::vec4> rows_; // empty when the pose has changed
};

} // namespace rt::scene
