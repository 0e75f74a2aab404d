// One shown effect. ParticlePlayer makes and deletes it; its owner moves, hides and fades it.
//
// An effect that leaves a trail cannot hang in the container that moves, or the trail would move along. It stands at
// the root of the scene and works out each frame where that container is.
#pragma once

#include "particle/entities/ParticleGroup.h"
#include "runtime/scene/View.h"

namespace game::particle {

class Particle final : public ParticleGroup
{
public:
    static constexpr auto NAME = "Particle";
    static inline double nowPlayerSpeed = 1;             // of all effects; only the player writes it
    static inline rt::Ref<rt::scene::View> bottomView3D; // takes trails whose container is in no scene

    Particle(std::string className, Meshes meshes, Facts facts); // plays at once
    ~Particle() override;

    const std::string& className() const { return className_; } // the effect's name; empty once deleted
    rt::Weak<rt::Object> targetObj; // its owner, whose property "actionAngle" turns the point that a trail follows
    rt::Ref<rt::Counted> resource;  // of the cache: the effect stays whole while it is shown

    // --- Place and look, of its linked copies too
    void AddTo(const rt::Ref<Container>& container); // none: takes it off
    void AddLinkParticle(const rt::Ref<Particle>& link);
    void setPosition(const Vec3& position) override;
    void scale(double factor);          // times the scale that its file gives
    void rotation(const Vec3& degrees); // added to the turn that its file gives
    void setVisible(bool visible) override;
    void setAlpha(double alpha) override;
    void setCastsShadows(bool casts) override;

    // --- Time
    double GetParticleTotalTime() const { return getMaxDurationTime() / nowPlayerSpeed; } // seconds; below 0: it loops
    void setAnimationSpeed(double speed = 1);
    void startAgainAfter(double ms);
    void halt(); // with its linked copies
    void goOn();

    void clear() override;

private:
    void readInitialData();
    void findFollowMeshes();
    void ChangeContainerForFollow();
    void OnEnterFrame();
    void stopFollowing();
    Node& placed() { return linkContainer_ ? *linkContainer_ : static_cast<Node&>(*this); }

    std::string className_;
    Vec3 initialRotation_, initialScale_{1, 1, 1};
    double initialSpeed_ = 1;

    std::vector<rt::Ref<Particle>> links_;
    rt::Ref<Container> linkContainer_; // holds it and its links
    std::uint32_t startTimer_ = 0;
    double startsAt_ = 0, startsIn_ = 0; // of a start that is waited for: on the clock, and while halted

    struct FollowInfo // a mesh that leaves no trail, and moves with the point that the others follow
    {
        rt::Ref<rt::scene::Mesh> mesh;
        Vec3 position;
    };
    std::vector<FollowInfo> carried_;
    rt::Ref<Node> followTarget_; // none without a trail
    // The container that moves, the one at the scene's root in which the effect stands, and what stands for the effect
    // in the first
    rt::Weak<Container> requested_;
    rt::Ref<Container> groupContainer_, placeholder_;
    std::uint32_t followUpdate_ = 0;
};

} // namespace game::particle
