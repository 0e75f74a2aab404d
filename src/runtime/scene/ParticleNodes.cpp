/*
 * Works out what behaviours do to a particle straight from its age or the share of its life that
 * is over, so a moment needs none of those before it. The apply() methods fold their parts into
 * one ParticleMoment: places, velocities and colour offsets add up, while scales and colour
 * factors multiply. What moves the place here also adds its rate of change to the velocity, and
 * the two formulas must change together. Only the follow state remembers something between calls:
 * where its target was when a particle was born.
 */
#include "runtime/scene/ParticleNodes.h"

namespace rt::scene {

namespace {

double share(double value) { return value - std::floor(value); }

// A cycle of 0 stands still instead of dividing by zero; a negative one turns the other way.
double radiansPerSecond(double cycle) { return cycle != 0 ? glm::radians(360.0) / cycle : 0; }

// The two neighbours of a life among points, and how far it is between them.
template <class Point, class LifeOf>
std::tuple<const Point&, const Point&, double> around(const std::vector<Point>& points, double life, LifeOf lifeOf)
{
    // Needs at least two points, in rising order of life. With points at 0, 0.5 and 1, a life of
    // 0.75 gives the last two and a part of 0.5. Two points at the same life give the later one.
    std::size_t next = 1;
    while (next + 1 < points.size() && lifeOf(points[next]) < life)
        ++next;
    const auto &a = points[next - 1], &b = points[next];
    const double length = lifeOf(b) - lifeOf(a);
    return {a, b, length > 0 ? std::clamp((life - lifeOf(a)) / length, 0.0, 1.0) : 1};
}

} // namespace

const ClassInfo& ParticleNode::classInfo()
{
    static const auto info = describe<ParticleNode>("ParticleNode").property("name", &ParticleNode::name);
    return info;
}

const Key& ParticleNode::property() const
{
    static const Key none;
    return none;
}

const Vec3& ParticleNode::value() const
{
    static const Vec3 none;
    return none;
}

void ParticleOscillatorNode::apply(ParticleMoment& moment, const Vec3& swing) const
{
    const double pace = radiansPerSecond(swing.w);
    moment.place += swing * std::sin(pace * moment.age);
    moment.velocity += swing * (pace * std::cos(pace * moment.age));
}

void ParticleOrbitNode::apply(ParticleMoment& moment, const Vec3& orbit) const
{
    const double pace = radiansPerSecond(orbit.y), angle = glm::radians(orbit.z) + pace * moment.age;
    const double radius = orbit.x + orbit.w * moment.age, cos = std::cos(angle), sin = std::sin(angle);
    // onward is the derivative of outward by the angle. A radius of 10 and a round of 4 seconds
    // from 0 degrees put the particle at z = -10 after one second.
    const glm::dvec3 outward(cos, 0, -sin), onward(-sin, 0, -cos);
    moment.place += Vec3(tilt_ * (outward * radius));
    moment.velocity += Vec3(tilt_ * (onward * (radius * pace) + outward * orbit.w));
}

void ParticleCurveControlNode::apply(ParticleMoment& moment, const Vec3& control) const
{
    // With the end node this is a quadratic Bezier curve from the particle's place: halfway it
    // adds half of the control and a quarter of the end, at a life of 1 nothing of the control and
    // all of the end.
    moment.place += control * (2 * moment.life * (1 - moment.life));
    moment.velocity += control * ((2 - 4 * moment.life) * moment.lifePerSecond);
}

void ParticleCurveEndNode::apply(ParticleMoment& moment, const Vec3& end) const
{
    moment.place += end * (moment.life * moment.life);
    moment.velocity += end * (2 * moment.life * moment.lifePerSecond);
}

void ParticleScaleNode::apply(ParticleMoment& moment, const Vec3& scale) const
{
    double part = moment.life;
    if (usesCycle_) {
        const double turn = scale.z ? 360 * moment.age / scale.z : 0;
        // The wave starts in the middle: sizes 1 and 3 without a phase give 2 at birth and 3 after
        // a quarter of the cycle.
        part = (1 + std::sin(glm::radians(turn + (usesPhase_ ? scale.w : 0)))) / 2;
    }
    moment.scale *= scale.x + (scale.y - scale.x) * part;
}

void ParticleSpriteSheetNode::apply(ParticleMoment& moment, const Vec3& cycle) const
{
    double part = moment.life;
    if (usesCycle_) part = share((cycle.x ? moment.age / cycle.x : 0) + (usesPhase_ ? cycle.y / 360 : 0));
    // The clamp keeps a life of 1 on the last frame. On a sheet of 4 by 2 with 8 frames, a part of
    // 0.7 is frame 5: column 1, row 1, so the cell moves by 0.25 and 0.5.
    const int frame = std::clamp(int(part * frames_), 0, frames_ - 1);
    const double width = 1.0 / columns_, height = 1.0 / rows_;
    moment.cell = {moment.cell.x + frame % columns_ * width, moment.cell.y + frame / columns_ * height, width, height};
}

// Static, as the constructor calls it for the base class before half_ is set. Alpha travels in w.
Vec3 ParticleInitialColorNode::halfOf(const ColorTransform& color, Half half)
{
    const auto& [red, green, blue, alpha] = half == factors ? color.factors : color.offsets;
    return {red, green, blue, alpha};
}

void ParticleInitialColorNode::apply(ParticleMoment& moment, const Vec3& color) const
{
    const std::array parts{color.x, color.y, color.z, color.w};
    for (std::size_t i = 0; i < parts.size(); ++i)
        half_ == factors ? moment.color.factors[i] *= parts[i] : moment.color.offsets[i] += parts[i];
}

ParticleSegmentedColorNode::ParticleSegmentedColorNode(bool usesMultiplier, bool usesOffset,
                                                       const ColorTransform& start, const ColorTransform& end,
                                                       std::vector<ParticleColorPoint> points)
    : ParticleNode("ParticleSegmentedColor"),
      usesMultiplier_(usesMultiplier),
      usesOffset_(usesOffset),
      points_(std::move(points))
{
    // The two ends ensure that around() has a pair to choose; the points between must come sorted.
    points_.insert(points_.begin(), {0, start});
    points_.push_back({1, end});
}

void ParticleSegmentedColorNode::apply(ParticleMoment& moment, const Vec3&) const
{
    const auto& [a, b, part] = around(points_, moment.life, [](auto& point) { return point.life; });
    for (std::size_t i = 0; i < 4; ++i) {
        if (usesMultiplier_) moment.color.factors[i] *= std::lerp(a.color.factors[i], b.color.factors[i], part);
        if (usesOffset_) moment.color.offsets[i] += std::lerp(a.color.offsets[i], b.color.offsets[i], part);
    }
}

ParticleSegmentedScaleNode::ParticleSegmentedScaleNode(const Vec3& start, const Vec3& end, std::vector<Vec3> points)
    : ParticleNode("ParticleSegmentedScale"),
      points_(std::move(points))
{
    points_.insert(points_.begin(), {start.x, start.y, start.z, 0});
    points_.push_back({end.x, end.y, end.z, 1});
}

void ParticleSegmentedScaleNode::apply(ParticleMoment& moment, const Vec3&) const
{
    const auto& [a, b, part] = around(points_, moment.life, [](auto& point) { return point.w; });
    const Vec3 scale = a + (b - a) * part;
    // Only x, y and z count here, since w carries the life.
    moment.scale.set(moment.scale.x * scale.x, moment.scale.y * scale.y, moment.scale.z * scale.z);
}

Ref<ParticleState> ParticleFollowNode::makeState(ParticleAnimator&) { return make<ParticleFollowState>(usesPosition); }

void ParticleFollowState::update(int particle, int birth, const glm::dmat3& toMesh)
{
    const auto i = std::size_t(particle);
    if (births_.size() <= i) {
        births_.resize(i + 1, -1);
        places_.resize(i + 1);
    }
    // The place is taken once for each birth, so later moves of the target leave a living particle
    // where it is.
    if (births_[i] == birth) return;
    // Noted even without a target, so one that is set later counts only from the next birth or
    // after forget().
    births_[i] = birth;
    if (birth >= 0 && followTarget && usesPosition_) places_[i] = Vec3(toMesh * followTarget->position().xyz());
}

Vec3 ParticleFollowState::placeOf(int particle) const
{
    const auto i = std::size_t(particle);
    return i < places_.size() ? places_[i] : Vec3();
}

} // namespace rt::scene
