// Moves the particles of one mesh. Its clock runs in milliseconds.
#pragma once

#include "runtime/scene/Animator.h"
#include "runtime/scene/ParticleAnimationSet.h"
#include "runtime/scene/ParticleNodes.h"

namespace rt::scene {

class Camera;

struct ParticlePoint // as the GPU takes it
{
    glm::vec3 position;
    glm::vec2 uv;
    glm::vec4 factors, offsets; // of its colour
};

class ParticleAnimator final : public Animator
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit ParticleAnimator(const Ref<ParticleAnimationSet>& set = {}) { setUp(set); }
    ~ParticleAnimator() override;

    void setUp(const Ref<ParticleAnimationSet>& set); // anew, on this set
    const Ref<ParticleAnimationSet>& animationSet() const { return set_; }

    // The animator has a time that callers set, and one that advances with it times the play speed. Particles live by
    // the second.
    void update(double ms);
    double time() const { return time_; }
    void resetTime(double ms = 0); // particles begin anew, so many ms from now
    void halt() { isHalted_ = true; }
    bool autoUpdate = true; // off: only update() moves it, however it was started

    Ref<ParticleState> state(std::string_view node); // empty for a node that the set lacks
    int cacheID = -1;                                // for whoever keeps animators in slots

    ParticleMoment particle(int index) const; // now
    // Adds the points of all that are seen, as the camera has them before it, and gives how many particles these are.
    int addPoints(const Camera& camera, std::vector<ParticlePoint>& points);

    void clear() override;
    Ref<Animator> clone() const override { return make<ParticleAnimator>(set_); }

protected:
    void updateDeltaTime(double ms) override;
    void attach(Mesh* mesh) override;

private:
    ParticleAnimationData* data() const;
    double seconds() const { return (absolute_ - zero_) / 1000; }
    void refreshFollowers();
    void writeUvCode();

    Ref<ParticleAnimationSet> set_;
    std::vector<Ref<ParticleState>> states_; // one for each node of the set
    Ref<ParticleFollowState> follow_;
    Mesh* mesh_ = nullptr;
    double time_ = 0, absolute_ = 0, zero_ = 0;
    bool isHalted_ = false, hasUvCode_ = false;

    ParticleRegisters registers_;
    ParticleCode uvCode_;
    std::vector<glm::dvec4> constants_;
};

} // namespace rt::scene
