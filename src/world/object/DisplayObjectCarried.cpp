// What a model carries beside its body: containers on its joints, effects, weapons and height areas.
#include "world/object/DisplayObject.h"

#include "runtime/scene/Pools.h"
#include "world/World.h"
#include "world/effect/SuperParticle.h"
#include "world/manager/SceneManager.h"
#include "world/manager/data/ParticleData.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

// GetSkeletonPoseSprite does not answer these names with a joint container. AddParticle notes no
// container for them, so DelParticle has none to give back.
constexpr std::string_view ownContainers[] = {"shadow", "pointer", "null", "body"};

void addToDefaultScene(const rt::Ref<rt::scene::Node>& node)
{
    if (World::defaultView) World::defaultView->scene()->addChild(node);
}

// The caller keeps the mesh and has to dispose of it. Without a default view it is made but
// belongs to no scene.
rt::Ref<rt::scene::Mesh> makeDebugShape(const rt::Ref<rt::scene::Geometry>& shape, std::uint32_t color)
{
    const auto mesh = rt::make<rt::scene::Mesh>(shape, rt::make<rt::scene::ColorMaterial>(color, 0.5));
    addToDefaultScene(mesh);
    return mesh;
}

} // namespace

// --- Joints

rt::Ref<rt::scene::Container> DisplayObject::GetSkeletonPoseSprite(const std::string& name, bool add)
{
    // Callers must expect an empty result: after release, for an unknown joint, or when add is
    // false and the joint has no container yet.
    if (release_ || name == "null") return {};
    if (name == "shadow") return shadowContain_;
    if (name == "pointer") return pointer_;
    if (name == "body") return body();
    // This container hangs in the scene and not under pointer_, whose position it copies once,
    // when it is first asked for. It is made even if add is false.
    if (name == "visibleCon") {
        if (!visibleCon_) {
            visibleCon_ = rt::scene::Pools::containers().take();
            visibleCon_->setPosition(pointer_->position());
            addToDefaultScene(visibleCon_);
        }
        return visibleCon_;
    }

    const auto known = std::ranges::find(skeletonSprite_, name, &SkeletonSprite::skeletonName);
    if (known != skeletonSprite_.end()) return known->sprite;
    const int index = GetSkeletonIndex(name);
    if (!add || index < 0) return {};
    skeletonSprite_.push_back({name, index, rt::scene::Pools::containers().take()});
    pointer_->addChild(skeletonSprite_.back().sprite);
    // The container is placed at once, so that it does not wait at a wrong spot for the next
    // frame.
    moveFollower(skeletonSprite_.back());
    return skeletonSprite_.back().sprite;
}

void DisplayObject::PutSkeletonPosSprite(const rt::Ref<Container>& container)
{
    const auto follower = std::ranges::find(skeletonSprite_, container, &SkeletonSprite::sprite);
    // A container that still has children serves another effect or a weapon and stays. An empty
    // reference matches no follower, so its children are not asked for.
    if (follower == skeletonSprite_.end() || container->childCount() > 0) return;
    rt::scene::Pools::containers().giveBack(follower->sprite);
    skeletonSprite_.erase(follower);
}

void DisplayObject::moveFollower(const SkeletonSprite& follower) const
{
    const auto* animator = skeleton();
    // A joint outside the current pose leaves the container where it was. This also covers an
    // index of -1 and a skeleton that has no pose yet.
    if (!animator || follower.skeletonIndex < 0 || follower.skeletonIndex >= animator->poseJoints()) return;
    auto pose = animator->joint(follower.skeletonIndex);
    // The containers hang under pointer_ and do not inherit the rotation that DisplayFrame gives
    // to the body, so it is added here.
    pose.appendRotation(actionAngle_, {0, 1, 0});
    follower.sprite->setTransform(pose);
}

void DisplayObject::findJointsAnew()
{
    // Indices belong to one skeleton, names outlast it. So each follower keeps its name and looks
    // its index up again.
    for (auto& follower : skeletonSprite_)
        follower.skeletonIndex = GetSkeletonIndex(follower.skeletonName);
    // The loop runs over a copy, because PutSkeletonPosSprite erases from the list. A follower
    // that still has children stays with index -1, which moveFollower skips.
    for (const auto& follower : std::vector(skeletonSprite_))
        if (follower.skeletonIndex < 0) PutSkeletonPosSprite(follower.sprite);
    // If the new skeleton lacks this joint, the shadow keeps its former index.
    if (const int hip = GetSkeletonIndex(BIP001); hip >= 0) shadowSkeletonIndex_ = hip;
}

void DisplayObject::HideSkelenSpByName(const std::vector<std::string>& names)
{
    if (names.empty()) return;
    // The names are kept so that showCarried does not bring these joints back when the whole model
    // is shown.
    hideSkeletonArr_ = names;
    // Joints without a container are passed over, since hiding is no reason to take one from the
    // pool.
    for (const auto& name : names)
        if (const auto container = GetSkeletonPoseSprite(name, false)) container->setVisible(false);
}

// The names come by value, because a caller may pass hideSkeletonArr_ itself, which is cleared
// before the loop.
void DisplayObject::ShowSkelenSpByName(std::vector<std::string> names)
{
    hideSkeletonArr_.clear();
    for (const auto& name : names)
        if (const auto container = GetSkeletonPoseSprite(name, false)) container->setVisible(true);
}

int DisplayObject::GetSkeletonIndex(std::string_view joint) const
{
    return skeleton() ? skeleton()->indexOf(joint) : -1;
}

rt::scene::Vec3 DisplayObject::GetSkeletonPose(int index, const Vec3& position, bool set) const
{
    const auto* animator = skeleton();
    if (!animator || animator->poseJoints() == 0) return position;
    auto pose = animator->joint(index);
    if (set) {
        pose.appendRotation(angle(), {0, 1, 0});
        pose.appendScale(scaleX(), scaleY(), scaleZ());
    }
    return pose.transform(position);
}

rt::scene::Vec3 DisplayObject::GetSkeletonPoseByName(std::string_view joint, bool set) const
{
    const int index = GetSkeletonIndex(joint);
    return index < 0 ? Vec3() : GetSkeletonPose(index, {}, set);
}

void DisplayObject::setAnimatorSmooth(bool on)
{
    if (auto* animator = skeleton()) animator->smooth = on;
}

// --- Effects

rt::Ref<SuperParticle> DisplayObject::AddParticle(const std::string& contain, const rt::Value& config,
                                                  const Vec3& position, double angle, double times)
{
    // This is asked first, so that a refused effect does not leave an unused joint container
    // behind.
    if (!SuperParticle::CoundPlay(config["className"].text())) return {};
    const auto container = GetSkeletonPoseSprite(contain);
    if (!container) return {};
    const auto effect = rt::make<SuperParticle>(config, ParticlePlay{.position = position,
                                                                     .angle = angle,
                                                                     .contain3D = container,
                                                                     .time = times,
                                                                     .targetObj = this,
                                                                     .scaleXYZ = config["scaleXYZ"]});
    // The container is noted only if it may have to go back to the pool with its last effect. One
    // of the model's own nodes is noted as null.
    particles_.push_back({effect, std::ranges::count(ownContainers, contain) ? nullptr : container});
    return effect;
}

// The effect comes by value, as DelAllParticle passes a reference out of the very entry that is
// erased here.
void DisplayObject::DelParticle(rt::Ref<SuperParticle> effect)
{
    if (!effect) return;
    effect->Release();
    // The entry is looked up after Release, so that no change to the list made meanwhile can spoil
    // the iterator. An effect that is not in the list is still released.
    const auto attached = std::ranges::find(particles_, effect, &ParticleData2::particle);
    if (attached == particles_.end()) return;
    // The container is copied out before its entry goes, and offered back only after the effect
    // has left it.
    const auto follower = attached->skeletonSprite;
    particles_.erase(attached);
    PutSkeletonPosSprite(follower);
}

void DisplayObject::DelAllParticle()
{
    // DelParticle erases the entry, so the loop takes the front anew each time instead of holding
    // an iterator.
    while (!particles_.empty())
        DelParticle(particles_.front().particle);
}

void DisplayObject::createBodyParticle(int extendId)
{
    const auto effect = ParticleData::effectOf(totalData_);
    if (!effect || release_) return;
    particle_ = SuperParticle::CreateParticle(rt::record({{"className", effect->name}, {"extendId", extendId}}),
                                              {.contain3D = bodyContainer_, .isShowAll = isShowAll});
    if (!particle_) return;
    if (particleRepleat)
        particle_->addEventListener(WorldEvent::RELEASE, rt::handler(this, &DisplayObject::repeatBodyParticle));
    // A new effect knows nothing of settings made on the model before, so they are handed on here.
    // This also holds for an effect that repeats.
    if (mouseEnabled()) particle_->setMouseEnabled(true);
    if (meshTop == 1) particle_->SetMeshTop(1);
    if (zOffset_ != 0) particle_->setZOffset(zOffset_);
    particle_->setVisible(visible_);
}

void DisplayObject::releaseBodyParticle()
{
    if (!particle_) return;
    // The listener goes first, otherwise releasing the effect on purpose would count as its end
    // and start it again.
    particle_->removeEventListener(WorldEvent::RELEASE, rt::handler(this, &DisplayObject::repeatBodyParticle));
    std::exchange(particle_, nullptr)->Release();
}

void DisplayObject::setParticleVisible(bool visible)
{
    if (particle_) particle_->setVisible(visible);
}

// --- Weapons

void DisplayObject::makeWeapons()
{
    // The weapons of the previous body go first, so calling this again does not double them.
    releaseWeapons();
    for (const auto& [joint, role] : totalData_["weapon"].entries()) {
        // An entry without a role, or for a joint that this skeleton lacks, gives no weapon.
        const auto hand = role.truthy() ? GetSkeletonPoseSprite(joint.text()) : nullptr;
        if (!hand) continue;
        const auto weapon = weaponList_.emplace_back(rt::make<DisplayObject>());
        weapon->id = id + joint.text();
        weapon->xRayNoActive = 1; // it is no wall that its bearer should show through
        weapon->SetParentContain(hand);
        // The URL is set last, when the weapon already has its id and its place on the joint.
        weapon->SetURL(rt::toText(role));
    }
}

void DisplayObject::releaseWeapons()
{
    // The list is emptied before the loop, so nothing that runs during a release finds
    // half-released weapons in it.
    for (const auto& weapon : std::exchange(weaponList_, {}))
        weapon->Release(0);
}

void DisplayObject::setWeapListVisible(bool visible)
{
    for (const auto& weapon : weaponList_)
        weapon->setVisible(visible);
}

// --- All of it

void DisplayObject::showCarried()
{
    setParticleVisible(visible_);
    // Joints hidden by name stay hidden even when the model is shown.
    for (const auto& follower : skeletonSprite_)
        follower.sprite->setVisible(visible_ && !std::ranges::count(hideSkeletonArr_, follower.skeletonName));
    // Effects in visibleCon_ keep their own visibility. The test for an empty follower comes
    // first, because visibleCon_ may be empty too and would then equal it.
    for (const auto& [effect, follower] : particles_)
        if (!follower || follower != visibleCon_) effect->setVisible(visible_);
    // A hidden model must not change the height of the ground, so its areas leave the map. They
    // stay in heightAreas_ and return when it is shown.
    for (const auto& area : heightAreas_)
        visible_ ? Map::instance().AddHeightArea(area) : Map::instance().DelHeightArea(area->id);
}

void DisplayObject::releaseCarried()
{
    // Effects and weapons go before the joint containers they hang in. The containers left over
    // are then given back without asking for children.
    DelAllParticle();
    releaseWeapons();
    for (const auto& follower : std::exchange(skeletonSprite_, {}))
        rt::scene::Pools::containers().giveBack(follower.sprite);
    while (!heightAreas_.empty())
        DelHeightArea(heightAreas_.back()->id);
    // DelHeightArea has already removed the area behind it. If this stayed set, setHeightArea
    // would later try to delete an outdated id.
    heightArea_.reset();
    for (auto* shape : {&debugArea_, &debugBall_})
        if (*shape) std::exchange(*shape, nullptr)->dispose();
}

// --- Height areas

int DisplayObject::AddHeightAreaCircle(const Vec3& offset, double radius, double addHeight)
{
    const auto area = rt::make<AreaData>(AreaData::TYPE_CIRCLE, *this, offset, addHeight);
    area->radius = radius;
    return addHeightArea(area);
}

int DisplayObject::AddHeightAreaRect(const Vec3& offset, const Vec3& size, double addHeight)
{
    const auto area = rt::make<AreaData>(AreaData::TYPE_RECT, *this, offset, addHeight);
    area->width = size.x;
    area->height = size.y;
    area->depth = size.z;
    return addHeightArea(area);
}

// The area is kept both here and in the map, and the returned id is what DelHeightArea needs to
// remove it from both.
int DisplayObject::addHeightArea(const rt::Ref<AreaData>& area)
{
    heightAreas_.push_back(area);
    Map::instance().AddHeightArea(area);
    return area->id;
}

void DisplayObject::DelHeightArea(int id)
{
    const auto area = std::ranges::find_if(heightAreas_, [id](const auto& one) { return one->id == id; });
    if (area == heightAreas_.end()) return;
    (*area)->Release();
    Map::instance().DelHeightArea(id);
    // The entry is erased last, since the iterator is still used for the release. The id is a copy
    // and stays valid even when it was read from this entry.
    heightAreas_.erase(area);
}

rt::Ref<AreaData> DisplayObject::CheckHeightArea(const AreaData& area, const Vec3& place) const
{
    for (const auto& own : heightAreas_)
        if (own->type == AreaData::TYPE_CIRCLE && own->addHeight == 0 && own->Test(area, place)) return own;
    return {};
}

void DisplayObject::setHeightArea(const std::optional<rt::Rect>& area)
{
    // The old area is deleted before heightAreaID_ is overwritten. The id has a meaning only while
    // heightArea_ is set.
    if (heightArea_) DelHeightArea(heightAreaID_);
    heightArea_ = area;
    // The rectangle lies on the ground, so its y becomes z and its height becomes depth: {1, 2, 3,
    // 4} gives the offset {1, 0, 2} and the size {3, 0, 4}.
    if (area) heightAreaID_ = AddHeightAreaRect({area->x, 0, area->y}, {area->width, 0, area->height});
}

// --- On the screen

rt::scene::Vec3 DisplayObject::CameraProject(const Vec3& point, const rt::Ref<rt::scene::Camera>& camera) const
{
    const auto& eye = camera ? camera : SceneManager::instance().camera3D;
    if (!eye) return {};
    const auto& stage = DefResObj::instance();
    const Vec3 seen = eye->project(point);
    // The camera gives -1 to 1 across the view, so -1 becomes 0, 0 becomes projectX and 1 becomes
    // twice projectX. Depth and w pass through unchanged.
    return {(seen.x + 1) * stage.projectX, (seen.y + 1) * stage.projectY, seen.z, seen.w};
}

void DisplayObject::setDebugShowHeightArea(bool show)
{
    // The shape is made when it is first shown, and only if there is an area to show. After that
    // it is merely switched on and off.
    if (show && !debugArea_ && heightArea_)
        debugArea_ =
            makeDebugShape(rt::make<rt::scene::PlaneGeometry>(heightArea_->width, heightArea_->height), 0x0000FF);
    if (debugArea_) debugArea_->setVisible(show);
    moveDebugShapes();
}

void DisplayObject::showball(bool show, double radius, std::uint32_t color)
{
    // The old ball always goes, so each call can bring another radius or colour.
    if (debugBall_) debugBall_->dispose();
    debugBall_ = show ? makeDebugShape(rt::scene::makeSphere(radius), color) : nullptr;
    moveDebugShapes();
}

void DisplayObject::moveDebugShapes() const
{
    // Both shapes stay at height 0, whatever the height of the model. showFrame calls this, so
    // they follow along as frames are shown.
    for (auto* shape : {debugArea_.get(), debugBall_.get()})
        if (shape) shape->setPosition({x(), 0, z()});
}

} // namespace game::world
