// The engine's own behaviours. Mode 0 takes the value given here for all particles, mode 1 each particle's own, which
// the setters stored under the node's property name.
#pragma once

#include "runtime/scene/Node.h"
#include "runtime/scene/ParticleNode.h"

namespace rt::scene {

class ParticleValueNode : public ParticleNode
{
public:
    ParticleValueNode(const char* name, const char* property, int mode, const Vec3& value)
        : ParticleNode(name, mode),
          property_(property),
          value_(value)
    {}
    const Key& property() const override { return property_; }
    const Vec3& value() const override { return value_; }

private:
    Key property_;
    Vec3 value_;
};

class ParticlePositionNode final : public ParticleValueNode
{
public:
    explicit ParticlePositionNode(int mode, const Vec3& position = {})
        : ParticleValueNode("ParticlePosition", "PositionVector3D", mode, position)
    {}
    void apply(ParticleMoment& moment, const Vec3& position) const override { moment.place += position; }
};

class ParticleVelocityNode final : public ParticleValueNode
{
public:
    explicit ParticleVelocityNode(int mode, const Vec3& velocity = {}) // a second
        : ParticleValueNode("ParticleVelocity", "VelocityVector3D", mode, velocity)
    {}
    void apply(ParticleMoment& moment, const Vec3& velocity) const override
    {
        moment.place += velocity * moment.age;
        moment.velocity += velocity;
    }
};

class ParticleAccelerationNode final : public ParticleValueNode
{
public:
    explicit ParticleAccelerationNode(int mode, const Vec3& acceleration = {})
        : ParticleValueNode("ParticleAcceleration", "AccelerationVector3D", mode, acceleration)
    {}
    void apply(ParticleMoment& moment, const Vec3& acceleration) const override
    {
        moment.place += acceleration * (moment.age * moment.age / 2);
        moment.velocity += acceleration * moment.age;
    }
};

class ParticleRotationalVelocityNode final : public ParticleValueNode
{
public:
    explicit ParticleRotationalVelocityNode(int mode, const Vec3& turn = {}) // the axis; w: seconds for a whole turn
        : ParticleValueNode("ParticleRotationalVelocity", "RotationalVelocityVector3D", mode, turn)
    {}
    void apply(ParticleMoment& moment, const Vec3& turn) const override
    {
        moment.spinAxis = turn;
        moment.spin = turn.w ? 360 * moment.age / turn.w : 0;
    }
};

// To and fro around its place.
class ParticleOscillatorNode final : public ParticleValueNode
{
public:
    explicit ParticleOscillatorNode(int mode, const Vec3& swing = {}) // its farthest; w: seconds for a whole swing
        : ParticleValueNode("ParticleOscillator", "OscillatorVector3D", mode, swing)
    {}
    void apply(ParticleMoment& moment, const Vec3& swing) const override;
};

// In a level circle around its place, from +x toward -z, or in one that is tilted by three angles.
class ParticleOrbitNode final : public ParticleValueNode
{
public:
    // x: the radius; y: seconds for a whole round, below 0 the other way; z: degrees at its birth; w: radius a second
    explicit ParticleOrbitNode(int mode, const Vec3& orbit = {}, const Vec3& eulers = {})
        : ParticleValueNode("ParticleOrbit", "OrbitVector3D", mode, orbit),
          tilt_(turnBy(eulers))
    {}
    void apply(ParticleMoment& moment, const Vec3& orbit) const override;

private:
    glm::dmat3 tilt_;
};

// Together, a bow over its life: it sets out toward the control point and arrives at the end.
class ParticleCurveControlNode final : public ParticleValueNode
{
public:
    explicit ParticleCurveControlNode(int mode, const Vec3& control = {})
        : ParticleValueNode("ParticleCurveControl", "BezierControlVector3D", mode, control)
    {}
    void apply(ParticleMoment& moment, const Vec3& control) const override;
};
class ParticleCurveEndNode final : public ParticleValueNode
{
public:
    explicit ParticleCurveEndNode(int mode, const Vec3& end = {})
        : ParticleValueNode("ParticleCurveEnd", "BezierEndVector3D", mode, end)
    {}
    void apply(ParticleMoment& moment, const Vec3& end) const override;
};

// From the first size to the second over its life, or there and back in cycles of so many seconds.
class ParticleScaleNode final : public ParticleValueNode
{
public:
    ParticleScaleNode(int mode, bool usesCycle, bool usesPhase, double minScale = 1, double maxScale = 1,
                      double cycleDuration = 1, double cyclePhase = 0)
        : ParticleValueNode("ParticleScale", "ScaleVector3D", mode, {minScale, maxScale, cycleDuration, cyclePhase}),
          usesCycle_(usesCycle),
          usesPhase_(usesPhase)
    {}
    void apply(ParticleMoment& moment, const Vec3& scale) const override;

private:
    bool usesCycle_, usesPhase_;
};

// Frames of a sheet, row by row from the upper left corner, once in a life or once in a cycle.
class ParticleSpriteSheetNode final : public ParticleValueNode
{
public:
    ParticleSpriteSheetNode(int mode, bool usesCycle, bool usesPhase, int columns, int rows, double cycleDuration = 1,
                            double cyclePhase = 0, int totalFrames = std::numeric_limits<int>::max())
        : ParticleValueNode("ParticleSpriteSheet", "UVVector3D", mode, {cycleDuration, cyclePhase, 0}),
          usesCycle_(usesCycle),
          usesPhase_(usesPhase),
          columns_(std::max(columns, 1)),
          rows_(std::max(rows, 1)),
          frames_(int(std::clamp<std::int64_t>(totalFrames, 1, std::int64_t(columns_) * rows_)))
    {}
    void apply(ParticleMoment& moment, const Vec3& cycle) const override;

private:
    bool usesCycle_, usesPhase_;
    int columns_, rows_, frames_;
};

// The texture slides over the particle, which wants a material that repeats.
class ParticleUVNode final : public ParticleValueNode
{
public:
    explicit ParticleUVNode(int mode, const Vec3& velocity = {}) // whole textures a second, along u and v
        : ParticleValueNode("ParticleUV", "UVVelocityVector3D", mode, velocity)
    {}
    void apply(ParticleMoment& moment, const Vec3& velocity) const override
    {
        moment.cell.x += velocity.x * moment.age;
        moment.cell.y += velocity.y * moment.age;
    }
};

// One half of a colour that a particle has for all its life, on top of those that change.
class ParticleInitialColorNode final : public ParticleValueNode
{
public:
    enum Half
    {
        factors,
        offsets
    };
    ParticleInitialColorNode(int mode, Half half, const ColorTransform& color = {})
        : ParticleValueNode("ParticleInitialColor", "InitialColorTransform", mode, halfOf(color, half)),
          half_(half)
    {}
    Vec3 ownValue(const ParticleProperties& own) const override { return halfOf(own.color(property()), half_); }
    void apply(ParticleMoment& moment, const Vec3& color) const override;

private:
    static Vec3 halfOf(const ColorTransform& color, Half half);
    Half half_;
};

// Straight from point to point over a life.
struct ParticleColorPoint
{
    double life;
    ColorTransform color;
};
class ParticleSegmentedColorNode final : public ParticleNode
{
public:
    ParticleSegmentedColorNode(bool usesMultiplier, bool usesOffset, const ColorTransform& start,
                               const ColorTransform& end, std::vector<ParticleColorPoint> points = {});
    void apply(ParticleMoment& moment, const Vec3&) const override;

private:
    bool usesMultiplier_, usesOffset_;
    std::vector<ParticleColorPoint> points_;
};

class ParticleSegmentedScaleNode final : public ParticleNode
{
public:
    ParticleSegmentedScaleNode(const Vec3& start, const Vec3& end, std::vector<Vec3> points = {}); // w: the life
    void apply(ParticleMoment& moment, const Vec3&) const override;

private:
    std::vector<Vec3> points_;
};

// These two turn the finished particle, so the animator looks for them itself.
class ParticleRotateToHeadingNode final : public ParticleNode // its own +x along the flight
{
public:
    ParticleRotateToHeadingNode() : ParticleNode("ParticleRotateToHeading") {}
};

class ParticleBillboardNode final : public ParticleNode // toward the camera, as a whole or only about an axis
{
public:
    explicit ParticleBillboardNode(const std::optional<Vec3>& axis = {}) : ParticleNode("ParticleBillboard"), axis(axis)
    {
        if (this->axis) this->axis->normalize();
    }
    std::optional<Vec3> axis;
};

// At its birth a particle takes the place of a target and keeps it.
class ParticleFollowNode final : public ParticleNode
{
public:
    static constexpr const char* nodeName = "ParticleFollowLocalDynamic";
    explicit ParticleFollowNode(bool usesPosition = true, bool usesRotation = false)
        : ParticleNode(nodeName, localDynamic),
          usesPosition(usesPosition),
          usesRotation(usesRotation)
    {}
    Ref<ParticleState> makeState(ParticleAnimator&) override;
    bool usesPosition, usesRotation;
};

class ParticleFollowState final : public ParticleState
{
public:
    explicit ParticleFollowState(bool usesPosition) : usesPosition_(usesPosition) {}
    Ref<Node> followTarget; // any node; its position counts in the space in which the mesh stands

    void update(int particle, int birth, const glm::dmat3& toMesh);
    void forget() { births_.clear(); } // all take their place anew
    Vec3 placeOf(int particle) const;

private:
    bool usesPosition_;
    std::vector<int> births_;
    std::vector<Vec3> places_;
};

} // namespace rt::scene
