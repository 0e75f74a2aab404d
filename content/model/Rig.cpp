/*
 * Poses a skeleton by bone name and turns a motion into a clip of joint poses. A posture starts as
 * the rig's bind pose and keeps, for each bone, a turn and a place against its parent; figure-wide
 * places and turns are found by climbing the parents. So a parent must be posed before a child is
 * aimed, because a later turn of the parent carries the child along. The clip asks the motion for
 * a fresh posture every quarter frame, lets the strands swing on it, and stores the whole frames
 * only.
 */
#include "content/model/Rig.h"

#include "runtime/value/Error.h"

namespace content::model {

namespace {

const Point xAxis{1, 0, 0}, yAxis{0, 1, 0}, zAxis{0, 0, 1};

// The quaternion (1 + cos, axis * sin) points along the half angle once it has length one. For a
// right angle it is (1, axis), which normalizes to a real part of 0.707, the cosine of 45 degrees.
Turn between(const Point& from, const Point& to) // the shortest way
{
    const Point a = glm::normalize(from), b = glm::normalize(to);
    const double along = glm::dot(a, b);
    if (along > 1 - 1e-12) return {1, 0, 0, 0};
    // Opposite directions have no cross product to serve as axis, so any axis square to a will do.
    // The helper axis is chosen so that it is not nearly parallel to a.
    if (along < -1 + 1e-9)
        return glm::angleAxis(glm::radians(180.0), glm::normalize(glm::cross(a, std::abs(a.x) < 0.9 ? xAxis : zAxis)));
    const Point axis = glm::cross(a, b);
    return glm::normalize(Turn(1 + along, axis.x, axis.y, axis.z));
}

// Turned so that one axis lies along the bone and the next on the side toward which it bends.
Turn frame(const Point& along, const Point& bent)
{
    // The bend side loses its share along the bone, which leaves three axes square to each other.
    // It must not be parallel to the bone, or nothing would be left to normalize.
    const Point x = glm::normalize(along), y = glm::normalize(bent - x * glm::dot(bent, x));
    return glm::quat_cast(glm::dmat3(x, y, glm::cross(x, y)));
}

double distanceTo(const Bone& bone, const Point& point)
{
    const Point way = bone.end - bone.at;
    const double length = glm::dot(way, way);
    // The nearest point stays between the bone's two ends; a bone without length counts as its
    // starting point.
    const double share = length > 0 ? std::clamp(glm::dot(point - bone.at, way) / length, 0.0, 1.0) : 0;
    return glm::distance(point, bone.at + way * share);
}

} // namespace

Turn Angles::turn() const
{
    // The rightmost turn acts first: tilt, then forward, then left. Forward and left are negated
    // because positive turns about z and y would lead +x toward +y and -z.
    return glm::angleAxis(glm::radians(-left), yAxis) * glm::angleAxis(glm::radians(-forward), zAxis) *
           glm::angleAxis(glm::radians(tilt), xAxis);
}

int Rig::operator[](std::string_view name) const
{
    for (std::size_t i = 0; i < bones_.size(); ++i)
        if (bones_[i].name == name) return int(i);
    throw rt::Error("no bone is called " + std::string(name));
}

std::vector<rt::scene::Skeleton::Joint> Rig::joints() const
{
    std::vector<rt::scene::Skeleton::Joint> all;
    for (const auto& bone : bones_) {
        // Bind places are given for the whole figure, so the parent's place is taken off; that
        // suffices because no joint is turned in bind pose. The root gets parent -1 and keeps its
        // place.
        const int parent = bone.parent.empty() ? -1 : (*this)[bone.parent];
        const Point place = parent < 0 ? bone.at : bone.at - bones_[std::size_t(parent)].at;
        all.push_back({std::string(bone.name), parent, {{1, 0, 0, 0}, glm::vec3(place)}});
    }
    return all;
}

Follow Rig::follow(const std::vector<std::string_view>& names, double sharpness) const
{
    std::vector<std::pair<int, Bone>> near;
    for (const auto name : names)
        near.emplace_back((*this)[name], bones_[std::size_t((*this)[name])]);
    // The bones are copied into the function, so it may outlive the rig. The added 0.5 keeps the
    // power finite on the bone itself. With sharpness 5, a distance of 0 gives 32 and one of 1.5
    // gives 1/32. The shares are not scaled to a sum here.
    return [near, sharpness](const Point& point) {
        std::vector<std::pair<int, double>> shares;
        for (const auto& [joint, bone] : near)
            shares.emplace_back(joint, std::pow(distanceTo(bone, point) + 0.5, -sharpness));
        return shares;
    };
}

Posture::Posture(const Rig& rig) : rig_(rig), turns_(rig.bones().size(), Turn(1, 0, 0, 0))
{
    for (const auto& joint : rig.joints())
        places_.emplace_back(joint.bind.place);
}

Point Posture::place(std::string_view bone) const
{
    const auto i = std::size_t(rig_[bone]);
    const auto parent = rig_.bones()[i].parent;
    // The bone's own turn is left out: it moves what hangs on the bone, not the place where the
    // bone begins.
    return parent.empty() ? places_[i] : place(parent) + turnOf(parent) * places_[i];
}

Turn Posture::turnOf(std::string_view bone) const
{
    const auto i = std::size_t(rig_[bone]);
    const auto parent = rig_.bones()[i].parent;
    return parent.empty() ? turns_[i] : turnOf(parent) * turns_[i];
}

Point Posture::at(std::string_view bone, const Point& inBind) const
{
    return place(bone) + turnOf(bone) * (inBind - rig_.bones()[std::size_t(rig_[bone])].at);
}

// Moves add up over several calls, while a turn replaces the one before.
void Posture::move(std::string_view bone, const Point& by) { places_[std::size_t(rig_[bone])] += by; }

void Posture::turn(std::string_view bone, const Turn& turn) { turns_[std::size_t(rig_[bone])] = turn; }

void Posture::turnTo(std::string_view bone, const Turn& turn)
{
    const auto i = std::size_t(rig_[bone]);
    const auto parent = rig_.bones()[i].parent;
    // For a turn of length one the conjugate is the inverse, so the parent's present turn is
    // cancelled out of the wanted one.
    turns_[i] = parent.empty() ? turn : glm::conjugate(turnOf(parent)) * turn;
}

void Posture::point(std::string_view bone, const Point& toward)
{
    const auto& [name, parent, at, end] = rig_.bones()[std::size_t(rig_[bone])];
    const Turn above = parent.empty() ? Turn(1, 0, 0, 0) : turnOf(parent);
    // The bone is first carried along by its parent and then takes the shortest way to the
    // direction, so it gets no needless twist.
    turnTo(bone, between(above * (end - at), toward) * above);
}

// The law of cosines finds the middle joint. With both bones 30 long and the goal 48 away, share
// is (900 + 2304 - 900) / 2880 = 0.8, so the joint lies 24 along the way and 18 to the side. The
// goal must not coincide with the start, and the bend side must not be parallel to the way.
void Posture::reach(std::string_view upper, std::string_view lower, const Point& to, const Point& toward,
                    const Point& bent)
{
    const auto &first = rig_.bones()[std::size_t(rig_[upper])], &second = rig_.bones()[std::size_t(rig_[lower])];
    const Point firstWay = second.at - first.at, secondWay = second.end - second.at;
    const double a = glm::length(firstWay), b = glm::length(secondWay);
    const Point from = place(upper), way = to - from;
    // Keeps the triangle from collapsing: the limb never gets quite straight, and a goal out of
    // reach is only approached along its direction.
    const double far = std::clamp(glm::length(way), std::abs(a - b) + 1, (a + b) * 0.9985);
    const Point along = glm::normalize(way), side = glm::normalize(toward - along * glm::dot(toward, along));
    const double share = (a * a + far * far - b * b) / (2 * a * far);
    const Point joint = from + along * (a * share) + side * (a * std::sqrt(std::max(1 - share * share, 0.0)));
    // Undoing the bind frame and applying the new one turns both the bone's direction and its bend
    // side. The upper bone comes first, since turnTo reads the parent's turn for the lower one.
    turnTo(upper, frame(joint - from, side) * glm::conjugate(frame(firstWay, bent)));
    turnTo(lower, frame(from + along * far - joint, side) * glm::conjugate(frame(secondWay, bent)));
}

std::vector<rt::scene::JointPose> Posture::joints() const
{
    std::vector<rt::scene::JointPose> all;
    for (std::size_t i = 0; i < turns_.size(); ++i)
        all.push_back({glm::quat(glm::normalize(turns_[i])), glm::vec3(places_[i])});
    return all;
}

// Chains of points that fall, keep their distance and want back into their shape.
class Strands
{
public:
    // The rig and the strands are held by reference and must outlive this object. Chains start
    // empty and are filled at their first step.
    Strands(const Rig& rig, const std::vector<Strand>& strands, double speed)
        : rig_(rig),
          strands_(strands),
          speed_(speed),
          chains_(strands.size())
    {}

    void step(Posture& pose, double seconds)
    {
        for (std::size_t i = 0; i < strands_.size(); ++i)
            step(pose, strands_[i], chains_[i], seconds);
    }

private:
    struct Bead
    {
        Point at, before;
    };

    void step(Posture& pose, const Strand& strand, std::vector<Bead>& beads, double seconds) const
    {
        const auto bone = [&](std::size_t i) { return rig_.bones()[std::size_t(rig_[strand.bones[i]])]; };
        const auto count = strand.bones.size();
        const auto holder = bone(0).parent;
        const Point root = pose.at(holder, bone(0).at);
        // A bead stands at the end of its bone. Starting with both places equal means starting
        // without speed.
        if (beads.empty())
            for (std::size_t i = 0; i < count; ++i)
                beads.push_back({pose.at(holder, bone(i).end), pose.at(holder, bone(i).end)});

        for (std::size_t i = 0; i < count; ++i) {
            auto& [at, before] = beads[i];
            Point pull(0, -1100 * strand.weight, 0);
            pull += (pose.at(holder, bone(i).end) - at) * strand.stiff;
            pull.x -= speed_ * 4; // the wind
            // Speed is not stored; it is the way since the last step, less what the air takes. The
            // steps must therefore all be equally long.
            const Point next = at + (at - before) * (1 - strand.air) + pull * (seconds * seconds);
            before = std::exchange(at, next);
        }
        // Pushing out and keeping the length disturb each other, so they alternate for a few
        // rounds. Length comes last and is what holds exactly in the end.
        for (int round = 0; round < 4; ++round) {
            Point above = root;
            for (std::size_t i = 0; i < count; ++i) {
                auto& at = beads[i].at;
                if (strand.keepOut) { // what is pushed gains no speed by it
                    const Point free = at;
                    strand.keepOut(at, pose);
                    beads[i].before += at - free;
                }
                at = above + glm::normalize(at - above) * glm::distance(bone(i).at, bone(i).end);
                above = at;
            }
        }
        const Turn held = pose.turnOf(holder);
        Point above = root;
        for (std::size_t i = 0; i < count; ++i) {
            // Beads become turns from the root down, each bone starting from the holder's turn, so
            // that the parent's turn is already set when turnTo cancels it.
            pose.turnTo(strand.bones[i], between(held * (bone(i).end - bone(i).at), beads[i].at - above) * held);
            above = beads[i].at;
        }
    }

    const Rig& rig_;
    const std::vector<Strand>& strands_;
    double speed_;
    std::vector<std::vector<Bead>> chains_;
};

rt::scene::SkeletonClip::Data clip(const Rig& rig, const Motion& motion, const std::vector<Strand>& strands)
{
    constexpr int steps = 4; // of what swings, in each frame
    const double frameSeconds = 1.0 / motion.framesPerSecond;
    const int joints = int(rig.bones().size());
    rt::scene::SkeletonClip::Data data{std::string(motion.name), motion.frames, joints, 66.6667, {}};
    Strands swinging(rig, strands, motion.speed);

    // What swings has settled before the clip begins: by some rounds of a loop, else by standing still.
    const int before = motion.loops ? motion.frames * (1 + 45 / motion.frames) : 45;
    // A loop of 12 frames runs 12 * (1 + 3) = 48 frames ahead, whole rounds, so that frame 0 meets
    // its own phase. Steps below zero wrap: -0.25 becomes 11.75. Without a loop they are held at
    // frame 0.
    for (int step = -before * steps; step <= (motion.frames - 1) * steps; ++step) {
        double frame = double(step) / steps;
        if (motion.loops) frame -= std::floor(frame / motion.frames) * motion.frames;
        Posture pose(rig);
        motion.pose(pose, std::max(frame, 0.0));
        swinging.step(pose, frameSeconds / steps);
        // Only after the strands have moved may a step be dropped, for they need every quarter.
        // What is kept goes in frame by frame, all joints of a frame together.
        if (step < 0 || step % steps) continue;
        const auto now = pose.joints();
        data.poses.insert(data.poses.end(), now.begin(), now.end());
    }
    return data;
}

} // namespace content::model
