// The bones of a model: what its skin follows, how it is posed, and the clips that come of it.
#pragma once

#include "content/model/Sculpture.h"

#include <glm/gtc/quaternion.hpp>

namespace content::model {

using Turn = glm::dquat;

// Degrees. Forward leans toward +x, left turns and tilts toward +z.
struct Angles
{
    double forward = 0, left = 0, tilt = 0;
    Turn turn() const;
};

// In bind pose no joint is turned; places and ends are those of the whole figure.
struct Bone
{
    std::string_view name, parent; // the parent stands before it; none for the first
    Point at, end;
};

class Rig
{
public:
    explicit Rig(std::vector<Bone> bones) : bones_(std::move(bones)) {}

    const std::vector<Bone>& bones() const { return bones_; }
    int operator[](std::string_view name) const; // throws for an unknown one
    std::vector<rt::scene::Skeleton::Joint> joints() const;

    // Skin that hangs on these bones, on the nearer ones more.
    Follow follow(const std::vector<std::string_view>& names, double sharpness = 5) const;

private:
    std::vector<Bone> bones_;
};

class Posture
{
public:
    explicit Posture(const Rig& rig);

    Point place(std::string_view bone) const; // where it begins, in the whole figure
    Turn turnOf(std::string_view bone) const;
    Point at(std::string_view bone, const Point& inBind) const; // where a point that hangs on it has gone

    void move(std::string_view bone, const Point& by);      // from its bind place, in the parent's directions
    void turn(std::string_view bone, const Turn& turn);     // against its parent
    void turnTo(std::string_view bone, const Turn& turn);   // whatever its parent does
    void point(std::string_view bone, const Point& toward); // its end comes to lie in this direction

    // Two bones, one hanging on the other, stretch until the end of the lower one arrives at a place. The joint between
    // them bends toward a side, in bind pose toward `bent`.
    void reach(std::string_view upper, std::string_view lower, const Point& to, const Point& toward, const Point& bent);

    std::vector<rt::scene::JointPose> joints() const;

private:
    const Rig& rig_;
    std::vector<Turn> turns_; // against the parent
    std::vector<Point> places_;
};

// What hangs and swings: capes, plumes, tails. The bones follow one another; the first hangs on a bone that is posed.
struct Strand
{
    std::vector<std::string_view> bones;
    double stiff = 40; // how strongly it wants back into its bind shape
    double weight = 1; // how strongly it falls
    double air = 0.06; // how much of its speed the air takes in a frame's quarter
    std::function<void(Point&, const Posture&)> keepOut = {}; // moves a point out of the body
};

struct Motion
{
    std::string_view name;
    int frames = 1;
    bool loops = false;
    std::function<void(Posture&, double frame)> pose;
    double speed = 0; // units a second that the figure is meant to run; the wind blows against it
    int framesPerSecond = 15;
};
rt::scene::SkeletonClip::Data clip(const Rig& rig, const Motion& motion, const std::vector<Strand>& strands = {});

} // namespace content::model
