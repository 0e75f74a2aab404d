// One behaviour of particles. Those of the engine are in ParticleNodes.h; the client adds its own.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/scene/ColorTransform.h"
#include "runtime/scene/Matrix3D.h"
#include "runtime/scene/ParticleCode.h"
#include "runtime/scene/ParticleSetter.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

class ParticleAnimationSet;
class ParticleAnimator;

// One particle at one time. The nodes fill it in; what they leave open stays as the shape has it.
struct ParticleMoment
{
    bool isSeen = false;
    double age = 0;  // seconds
    double life = 0; // the share of its life that is over; 0 without a duration
    double lifePerSecond = 0;
    int birth = -1; // how often it began anew before

    Vec3 scale{1, 1, 1};
    Vec3 spinAxis;
    double spin = 0; // degrees
    Vec3 place, velocity;
    ColorTransform color;
    Rect cell{0, 0, 1, 1}; // of the texture
};

// What a node keeps for one animator.
class ParticleState : public Counted
{
public:
    virtual void setConstants(const ParticleRegisters&, std::span<glm::dvec4>) {} // at each drawing
};

class ParticleNode : public Object
{
public:
    enum Mode
    {
        global,      // one value for all particles
        localStatic, // each has its own
        localDynamic // and it changes
    };

    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    // Nodes with a lower priority write their code first.
    explicit ParticleNode(std::string name, int mode = global, int priority = 1)
        : name_(std::move(name)),
          mode_(mode),
          priority_(priority)
    {}

    const std::string& name() const { return name_; }
    int mode() const { return mode_; }
    int priority() const { return priority_; }

    virtual void processAnimationSetting(ParticleAnimationSet&) {} // marks the set with what the node needs
    virtual void addUvCode(ParticleRegisters&, ByteBuffer&) {}     // see ParticleCode.h
    virtual Ref<ParticleState> makeState(ParticleAnimator&) { return make<ParticleState>(); }

    // Under which name each particle has its own value, and what that, or the one for all, does.
    virtual const Key& property() const;
    virtual Vec3 ownValue(const ParticleProperties& properties) const { return properties.vector(property()); }
    virtual void apply(ParticleMoment&, const Vec3&) const {}
    virtual const Vec3& value() const;

private:
    std::string name_;
    int mode_, priority_;
};

} // namespace rt::scene
