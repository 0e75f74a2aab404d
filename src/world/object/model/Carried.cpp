#include "world/object/model/Carried.h"

#include "runtime/scene/Pools.h"
#include "world/World.h"
#include "world/effect/SuperParticle.h"
#include "world/object/DisplayObject.h"

namespace game::world {

namespace {

constexpr std::string_view ownContainers[] = {"shadow", "pointer", "null", "body"};

void addToDefaultScene(const rt::Ref<rt::scene::Node>& node)
{
    if (World::defaultView) World::defaultView->scene()->addChild(node);
}

} // namespace

Carried::Carried(DisplayObject& model) : model_(model) {}

Carried::~Carried() = default;

void Carried::Release()
{
    DelAllParticle();
    releaseWeapons();
    for (const auto& follower : std::exchange(skeletonSprite_, {}))
        rt::scene::Pools::containers().giveBack(follower.sprite);
    rt::scene::Pools::containers().giveBack(std::exchange(visibleCon_, nullptr));
}

// --- Joints

rt::Ref<rt::scene::Container> Carried::GetSkeletonPoseSprite(const std::string& name, bool add)
{
    if (model_.isReleased() || name == "null") return {};
    if (name == "shadow") return model_.shadowContain();
    if (name == "pointer") return model_.pointer();
    if (name == "body") return model_.body();
    if (name == "visibleCon") {
        if (!visibleCon_) {
            visibleCon_ = rt::scene::Pools::containers().take();
            visibleCon_->setPosition(model_.pointer()->position());
            addToDefaultScene(visibleCon_);
        }
        return visibleCon_;
    }

    const auto known = std::ranges::find(skeletonSprite_, name, &SkeletonSprite::skeletonName);
    if (known != skeletonSprite_.end()) return known->sprite;
    const int index = model_.GetSkeletonIndex(name);
    if (!add || index < 0) return {};
    skeletonSprite_.push_back({name, index, rt::scene::Pools::containers().take()});
    model_.pointer()->addChild(skeletonSprite_.back().sprite);
    move(skeletonSprite_.back());
    return skeletonSprite_.back().sprite;
}

void Carried::PutSkeletonPosSprite(const rt::Ref<Container>& container)
{
    const auto follower = std::ranges::find(skeletonSprite_, container, &SkeletonSprite::sprite);
    if (follower == skeletonSprite_.end() || container->childCount() > 0) return;
    rt::scene::Pools::containers().giveBack(follower->sprite);
    skeletonSprite_.erase(follower);
}

void Carried::move(const SkeletonSprite& follower) const
{
    const auto* animator = model_.skeleton();
    if (!animator || follower.skeletonIndex < 0 || follower.skeletonIndex >= animator->poseJoints()) return;
    auto pose = animator->joint(follower.skeletonIndex);
    pose.appendRotation(model_.bodyAngle(), {0, 1, 0});
    follower.sprite->setTransform(pose);
}

void Carried::HideSkelenSpByName(const std::vector<std::string>& names)
{
    if (names.empty()) return;
    hideSkeletonArr_ = names;
    for (const auto& name : names)
        if (const auto container = GetSkeletonPoseSprite(name, false)) container->setVisible(false);
}

void Carried::ShowSkelenSpByName(std::vector<std::string> names)
{
    hideSkeletonArr_.clear();
    for (const auto& name : names)
        if (const auto container = GetSkeletonPoseSprite(name, false)) container->setVisible(true);
}

// --- Effects

rt::Ref<SuperParticle> Carried::AddParticle(const std::string& contain, const rt::Value& config, const Vec3& position,
                                            double angle, double times)
{
    if (!SuperParticle::CoundPlay(config["className"].text())) return {};
    const auto container = GetSkeletonPoseSprite(contain);
    if (!container) return {};
    const auto effect = rt::make<SuperParticle>(config, ParticlePlay{.position = position,
                                                                     .angle = angle,
                                                                     .contain3D = container,
                                                                     .time = times,
                                                                     .targetObj = &model_,
                                                                     .scaleXYZ = config["scaleXYZ"]});
    particles_.push_back({effect, std::ranges::count(ownContainers, contain) ? nullptr : container});
    return effect;
}

void Carried::DelParticle(rt::Ref<SuperParticle> effect)
{
    if (!effect) return;
    effect->Release();
    const auto attached = std::ranges::find(particles_, effect, &Attached::particle);
    if (attached == particles_.end()) return;
    const auto follower = attached->skeletonSprite;
    particles_.erase(attached);
    PutSkeletonPosSprite(follower);
}

void Carried::DelAllParticle()
{
    while (!particles_.empty())
        DelParticle(particles_.front().particle);
}

// --- Weapons

void Carried::makeWeapons()
{
    releaseWeapons();
    for (const auto& [joint, role] : model_.totalData()["weapon"].entries()) {
        const auto hand = role.truthy() ? GetSkeletonPoseSprite(joint.text()) : nullptr;
        if (!hand) continue;
        const auto weapon = weaponList_.emplace_back(rt::make<DisplayObject>());
        weapon->id = model_.id + joint.text();
        weapon->xRayNoActive = 1; // it is no wall that its bearer should show through
        weapon->SetParentContain(hand);
        weapon->SetURL(rt::toText(role));
        weapon->setVisible(areWeaponsShown_);
    }
}

void Carried::releaseWeapons()
{
    for (const auto& weapon : std::exchange(weaponList_, {}))
        weapon->Release(0);
}

void Carried::setWeapListVisible(bool visible)
{
    areWeaponsShown_ = visible;
    for (const auto& weapon : weaponList_)
        weapon->setVisible(visible);
}

// --- As the model goes on

void Carried::takeBody()
{
    for (auto& follower : skeletonSprite_)
        follower.skeletonIndex = model_.GetSkeletonIndex(follower.skeletonName);
    for (const auto& follower : std::vector(skeletonSprite_))
        if (follower.skeletonIndex < 0) PutSkeletonPosSprite(follower.sprite);
    for (const auto& entry : model_.totalData()["particle"].items())
        meshParticle_.push_back(AddParticle(rt::toText(entry["contain"].orFalsy("pointer")), entry));
}

void Carried::dropOwn()
{
    for (const auto& effect : std::exchange(meshParticle_, {}))
        DelParticle(effect);
}

void Carried::follow() const
{
    for (const auto& follower : skeletonSprite_)
        move(follower);
}

void Carried::followPosition() const
{
    if (visibleCon_) visibleCon_->setPosition(model_.pointer()->position());
}

void Carried::setVisible(bool visible) const
{
    for (const auto& follower : skeletonSprite_)
        follower.sprite->setVisible(visible && !std::ranges::count(hideSkeletonArr_, follower.skeletonName));
    for (const auto& [effect, follower] : particles_)
        if (!follower || follower != visibleCon_) effect->setVisible(visible);
}

void Carried::setAlpha(double alpha) const
{
    for (const auto& attached : particles_)
        attached.particle->setAlpha(alpha);
    for (const auto& weapon : weaponList_)
        weapon->setAlpha(alpha);
}

} // namespace game::world
