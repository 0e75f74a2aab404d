#include "world/effect/PlacedParticle.h"

#include "particle/ParticlePlayer.h"
#include "runtime/scene/Pools.h"
#include "world/World.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/object/DisplayObject.h"

namespace game::world {

namespace {
int particlesPlaced = 0; // one count for both kinds, whose ids meet in the one player
}

PlacedParticle::PlacedParticle() = default;
PlacedParticle::~PlacedParticle() = default;

bool PlacedParticle::CoundPlay(std::string_view name) { return EquipPerforJudge::ParticleCouldPlay(name); }

void PlacedParticle::setParticleAnimationSpeed(double speed)
{
    particle::ParticlePlayer::instance().UpParticleSystemSpeed(speed);
}

// --- Its life

void PlacedParticle::place(const Placing& placing)
{
    if (!placing.name.truthy()) throw rt::Error("粒子尽然传入null");
    config_ = placing.config;
    name_ = rt::toText(placing.name);
    id_ = placing.id.truthy() ? rt::toText(placing.id) : rt::textOf(name_, "_id_", particlesPlaced++);
    extendsObj_ = rt::record({{name_, rt::record({{"isShowAll", placing.isShowAll}})}});
    givenContainer_ = placing.container;
    targetObj_ = placing.target;
    totalTime_ = placing.time;
    position_ = placing.position;
    scale_ = placing.scale;
    rotation_ = {config_["rotationX"].number(), placing.angle == 180 ? 179 : placing.angle,
                 config_["rotationZ"].number()};
    if (givenContainer_ && config_["skeleton"].truthy()) givenContainer_->addChild(seat_ = rt::make<rt::scene::Node>());
    if (rotation_.x == 0 && rotation_.z == 0 && placing.scaleXYZ.size() == 0) return;

    const double scale = std::exchange(scale_, 1);
    const auto along = [&](int axis) { return rt::finiteOr(placing.scaleXYZ[axis], scale); };
    selfContain3D_ = rt::scene::Pools::containers().take();
    selfContain3D_->setPosition(std::exchange(position_, {}));
    selfContain3D_->setScale(along(0), along(1), along(2));
    selfContain3D_->setRotationY(std::exchange(rotation_.y, 0));
    if (givenContainer_)
        givenContainer_->addChild(selfContain3D_);
    else if (World::defaultView)
        World::defaultView->scene()->addChild(selfContain3D_);
}

rt::scene::Vec3 PlacedParticle::turned(const Vec3& offset, double angle)
{
    return Vec3(rt::scene::turnBy({0, angle, 0}) * offset.xyz());
}

ParticlePreload PlacedParticle::loading()
{
    return {.names = {name_},
            .callBackID = "Particle" + id_,
            .callBack = rt::handler(this,
                                    [this] {
                                        if (valid()) onLoaded();
                                    }),
            .extendsObj = extendsObj_};
}

void PlacedParticle::play()
{
    if (hasEnded(givenContainer_)) return Release(); // a trail would appear in the middle of the scene
    auto& player = particle::ParticlePlayer::instance();
    hide();
    particleObj_ = player.CreateParticle(id_, name_,
                                         {.position = position_,
                                          .scale = scale_,
                                          .rotation = rotation_,
                                          .container = selfContain3D_ ? selfContain3D_ : givenContainer_,
                                          .otherParam = extendsObj_,
                                          .targetObj = targetObj_.lock()});
    if (!particleObj_) return;
    if (!visible_) particleObj_->setVisible(false);
    particleObj_->setCastsShadows(false);

    singleTime_ = framesPerSecond() * particleObj_->GetParticleTotalTime(); // below 0: it has no end
    if (std::isnan(totalTime_) && singleTime_ >= 0) totalTime_ = singleTime_;
    if (singleTime_ >= 1 && totalTime_ > singleTime_) {
        totalTime_ -= singleTime_;
        replayAfter(singleTime_);
    } else if (!std::isnan(totalTime_)) {
        endAfter(totalTime_);
    }
    dispatchEvent(WorldEvent::COMPLETE);
}

void PlacedParticle::hide()
{
    particleObj_ = nullptr;
    particle::ParticlePlayer::instance().DeleteParticle(id_);
}

void PlacedParticle::takeDown()
{
    hide();
    rt::scene::Pools::containers().giveBack(std::exchange(selfContain3D_, nullptr));
    if (seat_) std::exchange(seat_, nullptr)->removeFromParent();
    const auto container = std::exchange(givenContainer_, nullptr);
    const auto target = std::exchange(targetObj_, {}).lock();
    if (target && container && config_["skeleton"].truthy()) target->carried.PutSkeletonPosSprite(container);
    config_ = {};
}

bool PlacedParticle::hasEnded(const rt::Ref<Container>& container)
{
    return container && (container->isDisposed() || rt::scene::Pools::containers().isGivenBack(container));
}

// --- Its look

void PlacedParticle::setVisible(bool visible)
{
    visible_ = visible && CoundPlay(name_);
    if (particleObj_) particleObj_->setVisible(visible_);
}

double PlacedParticle::alpha() const { return particleObj_ ? particleObj_->alpha() : 1; }

void PlacedParticle::setAlpha(double alpha)
{
    if (particleObj_) particleObj_->setAlpha(alpha);
}

void PlacedParticle::setZOffset(double offset)
{
    if (particleObj_) particleObj_->setZOffset(offset);
}

void PlacedParticle::setMouseEnabled(bool enabled)
{
    if (particleObj_) particleObj_->setMouseEnabled(enabled);
}

void PlacedParticle::setAnimationSpeed(double speed)
{
    if (particleObj_) particleObj_->setAnimationSpeed(speed);
}

void PlacedParticle::SetParticleShadowByName(bool casts)
{
    if (particleObj_) particleObj_->setCastsShadows(casts);
}

void PlacedParticle::SetxRayNoActive(int flag)
{
    if (particleObj_) particleObj_->setMeshxRay(flag);
}

void PlacedParticle::SetMeshTop(int flag)
{
    if (particleObj_) particleObj_->setMeshTop(flag);
}

void PlacedParticle::SetMeshVisible(std::string_view mesh, bool visible)
{
    if (particleObj_) particleObj_->SetMeshVisible(mesh, visible);
}

void PlacedParticle::ResetTextureByName(std::string_view mesh, const rt::Ref<rt::Texture>& texture)
{
    if (particleObj_) particleObj_->resetTextureByName(mesh, texture);
}

void PlacedParticle::AddEventFun(const rt::Key& type, const rt::EventHandler& handler)
{
    if (particleObj_) particleObj_->addEventListener(type, handler);
}

void PlacedParticle::RemEventFun(const rt::Key& type, const rt::EventHandler& handler)
{
    if (particleObj_) particleObj_->removeEventListener(type, handler);
}

} // namespace game::world
