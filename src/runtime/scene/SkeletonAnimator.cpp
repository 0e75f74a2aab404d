/*
 * Turns a clip and a time into the pose of a figure, and that pose into rows for the GPU. Playing
 * picks the clip and, with autoUpdate, sets the time running; updating reads the clip's frame,
 * chains the joints from parent to child and drops the old rows. The rows are worked out again
 * when next asked for.
 */
#include "runtime/scene/SkeletonAnimator.h"

namespace rt::scene {

namespace {

JointPose between(const JointPose& a, const JointPose& b, float share)
{
    // A quaternion and its negative are the same turn, but mixing across the sign would go the
    // long way round.
    const float side = glm::dot(a.turn, b.turn) < 0 ? -1.0f : 1.0f; // the shorter way round
    return {glm::normalize(a.turn * (1 - share) + b.turn * (share * side)), glm::mix(a.place, b.place, share)};
}

} // namespace

const ClassInfo& SkeletonAnimator::classInfo()
{
    static const auto info = describe<SkeletonAnimator>("SkeletonAnimator", Animator::classInfo());
    return info;
}

SkeletonAnimator::SkeletonAnimator(const Ref<SkeletonAnimationSet>& set, const Ref<Skeleton>& skeleton)
    : set_(set ? set : make<SkeletonAnimationSet>()),
      skeleton_(skeleton ? skeleton : make<Skeleton>())
{}

void SkeletonAnimator::play(std::string_view name)
{
    const auto clip = set_->find(name);
    if (!clip) return note("3D", "there is no clip \"" + std::string(name) + "\" to play");
    clip_ = clip;
    // No frame has this number, so the next update builds the pose even if the old clip stood at
    // the same frame. Without autoUpdate the old pose stays until then.
    shownFrame_ = -1;
    time_ = 0;
    if (autoUpdate) {
        update(0);
        start();
    }
}

void SkeletonAnimator::updateDeltaTime(double ms)
{
    if (autoUpdate) update(time_ + ms);
}

void SkeletonAnimator::update(double ms)
{
    if (!std::isfinite(ms)) return;
    time_ = ms;
    if (!clip_ || clip_->frames() == 0) return;

    // Steps of 66.67 ms would fall just short of the clip's own frames and show the one before.
    double frame = std::clamp(ms / clip_->frameMs() + 0.001, 0.0, double(clip_->frames() - 1));
    if (!smooth) frame = std::floor(frame);
    // Most ticks fall within the frame already shown; then pose and rows stay as they are.
    if (frame == shownFrame_) return;
    shownFrame_ = frame;

    const auto& joints = skeleton_->joints();
    // Frame 2.25 mixes a quarter of frame 3 into frame 2. The last frame has no successor and
    // stands in for it.
    const int first = int(frame), next = std::min(first + 1, clip_->frames() - 1);
    const auto share = float(frame - first);
    pose_.resize(joints.size());
    for (std::size_t i = 0; i < joints.size(); ++i) {
        JointPose pose = joints[i].bind;
        // Joints that the clip does not know keep their bind pose.
        if (int(i) < clip_->joints()) {
            pose = clip_->pose(first, int(i));
            if (share > 0) pose = between(pose, clip_->pose(next, int(i)), share);
        }
        // Parents stand before their children, so the parent's entry is already in the figure's
        // space.
        pose_[i] = joints[i].parent < 0 ? pose : pose_[std::size_t(joints[i].parent)] * pose;
    }
    rows_.clear();
}

Matrix3D SkeletonAnimator::joint(int index) const
{
    if (index < 0 || index >= poseJoints()) return {};
    const auto& pose = pose_[std::size_t(index)];
    glm::dmat4 matrix = glm::mat4_cast(glm::dquat(pose.turn));
    matrix[3] = glm::dvec4(glm::dvec3(pose.place), 1);
    return Matrix3D(matrix);
}

Bounds SkeletonAnimator::poseBox() const
{
    BoundsSum sum;
    for (const auto& pose : pose_)
        sum.add(Vec3(glm::dvec3(pose.place)));
    return sum.box();
}

const std::vector<glm::vec4>& SkeletonAnimator::skinningRows() const
{
    if (!rows_.empty()) return rows_;
    rows_.reserve(3 * pose_.size());
    for (std::size_t i = 0; i < pose_.size(); ++i) {
        // First out of the bind pose into the joint, then out to where the joint is now; a joint
        // still in bind pose gives the identity.
        const JointPose pose = pose_[i] * skeleton_->fromFigure()[i];
        // glm stores columns; transposed, turn[row] is a row, and the place fills its fourth
        // value.
        const auto turn = glm::transpose(glm::mat3_cast(pose.turn));
        for (int row = 0; row < 3; ++row)
            rows_.emplace_back(turn[row], pose.place[row]);
    }
    return rows_;
}

void SkeletonAnimator::clear()
{
    Animator::clear();
    clip_ = nullptr;
    pose_.clear();
    rows_.clear();
    time_ = 0;
    shownFrame_ = -1;
    autoUpdate = true;
    smooth = false;
}

Ref<Animator> SkeletonAnimator::clone() const
{
    // The copy shares set and skeleton but has no clip or pose until it is told to play.
    const auto copy = make<SkeletonAnimator>(set_, skeleton_);
    copy->autoUpdate = autoUpdate;
    copy->smooth = smooth;
    return copy;
}

} // namespace rt::scene
