// One effect of the particle player in its place: it is played again and again until its time is used up. The two kinds
// of it differ in how they are described, and in the clock that counts their frames.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/scene/Container.h"
#include "world/effect/IEffect.h"
#include "world/effect/ParticlePreloader.h"
#include "world/object/Actions.h"

namespace game::particle {
class Particle;
}

namespace game::world {

// It sends "complete" each time that it appears.
class PlacedParticle : public IEffect
{
public:
    using Vec3 = rt::scene::Vec3;
    using Container = rt::scene::Container;
    ~PlacedParticle() override;

    static bool CoundPlay(std::string_view name);        // on this device
    static void setParticleAnimationSpeed(double speed); // of all effects

    const std::string& id() const { return id_; }
    bool valid() const { return !config_.isNothing(); }                             // until it has ended
    const rt::Ref<particle::Particle>& particleObj() const { return particleObj_; } // none until it appears
    bool visible() const { return visible_; }
    void setVisible(bool visible); // also of later plays

    // --- Of the present play; nothing while there is none
    double alpha() const;
    void setAlpha(double alpha);
    void setZOffset(double offset);
    void setMouseEnabled(bool enabled);
    void setAnimationSpeed(double speed = 1);
    void SetParticleShadowByName(bool casts);
    void SetxRayNoActive(int flag);
    void SetMeshTop(int flag);
    void SetMeshVisible(std::string_view mesh, bool visible);
    void ResetTextureByName(std::string_view mesh, const rt::Ref<rt::Texture>& texture);
    void AddEventFun(const rt::Key& type, const rt::EventHandler& handler);
    void RemEventFun(const rt::Key& type, const rt::EventHandler& handler);

protected:
    PlacedParticle();

    // Of the config it reads rotationX, rotationZ, and "skeleton": the container follows a joint of the target.
    struct Placing
    {
        rt::Value config, name;
        rt::Value id; // nothing: one is made up
        Vec3 position;
        double angle, scale;
        rt::Value scaleXYZ{};
        rt::Ref<Container> container;
        rt::Weak<DisplayObject> target;
        int isShowAll;
        double time;
    };
    void place(const Placing& placing); // throws without a name
    static Vec3 turned(const Vec3& offset, double angle);
    ParticlePreload loading(); // what it needs; it plays when that is there
    virtual void onLoaded() { play(); }
    void play();
    void hide();
    void takeDown();
    static bool hasEnded(const rt::Ref<Container>& container); // disposed, or given back with its model or joint

    virtual double framesPerSecond() const = 0;
    virtual void replayAfter(double frames) = 0;
    virtual void endAfter(double frames) = 0;

    rt::Value config_;
    std::string name_;
    Vec3 position_;
    rt::Ref<Container> givenContainer_, selfContain3D_; // its own one carries what the effect's own turn cannot
    rt::Weak<DisplayObject> targetObj_;
    double totalTime_ = notGiven, singleTime_ = 0; // frames still to play, and those of one play

private:
    std::string id_;
    rt::Value extendsObj_;
    Vec3 rotation_;
    double scale_ = 1;
    bool visible_ = true;
    rt::Ref<particle::Particle> particleObj_;
    rt::Ref<rt::scene::Node> seat_; // on its joint, which would be given back as empty while nothing is shown
};

} // namespace game::world
