// The life of a model: loading, changing its body, its place, and its end.
#include "world/object/DisplayObject.h"

#include "runtime/scene/Fields.h"
#include "runtime/scene/Pools.h"
#include "world/World.h"
#include "world/effect/ObjectAttri.h"
#include "world/effect/SuperParticle.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/SceneManager.h"
#include "world/manager/data/ParticleData.h"
#include "world/map/Map.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr std::pair<const char*, int> fightDefaults[] = {
    {"speed", 13}, {"attackedTime", 50}, {"operateDifficult", 1}, {"hideTime", 20}};
constexpr const char* actionsWithoutBuffs[] = {"K0", "K_special"}; // of the player's character
constexpr std::string_view unbrokenActions[] = {"dodge",   "defense", "pickUp",  "hit",    "hitFlyOut",
                                                "attack0", "attack1", "attack2", "attack3"}; // of particle models

// Frames are shared with other descriptors, so one that must change is copied first.
void writeParticleFrames(const rt::Value& frames, bool isUnbroken)
{
    for (int i = 0; i < frames.size(); ++i) {
        const auto logic = frames[i]["fight"];
        const bool lacksRule = isUnbroken && logic["breakoff_self"].isUndefined();
        // Skips frames that need no change, so a second run over the same list alters nothing. A
        // frame without a "fight" record is not skipped: it gets one. A breakoff_self that is
        // already given is kept, whatever its value.
        if (!frames[i].isRecord() || (logic.isRecord() && !lacksRule && !logic.has("breakoff_enmy"))) continue;
        const auto frame = rt::deepCopy(frames[i]);
        frame.ensure("fight").erase("breakoff_enmy");
        if (lacksRule) frame["fight"].set("breakoff_self", 0);
        frames.set(i, frame);
    }
}

// Builds a box from its lowest corner and its size, both scaled: x 2 and width 4 at scale 2 reach
// from 4 to 12. Anything but a record gives no box, so that callers can fall back on another.
std::optional<rt::scene::Bounds> boxOf(const rt::Value& box, const rt::scene::Vec3& scale = {1, 1, 1})
{
    if (!box.isRecord()) return {};
    const auto scaled = [&](const char* x, const char* y, const char* z) {
        return rt::scene::Vec3(box[x].number() * scale.x, box[y].number() * scale.y, box[z].number() * scale.z);
    };
    const auto corner = scaled("x", "y", "z");
    return rt::scene::Bounds{corner, corner + scaled("width", "height", "depth")};
}

rt::Ref<rt::scene::Mesh> makeDebugShape(const rt::Ref<rt::scene::Geometry>& shape, std::uint32_t color)
{
    const auto mesh = rt::make<rt::scene::Mesh>(shape, rt::make<rt::scene::ColorMaterial>(color, 0.5));
    // Without a default view the mesh is still made and returned, but it stands in no scene.
    if (World::defaultView) World::defaultView->scene()->addChild(mesh);
    return mesh;
}

bool isPointerEvent(const rt::Key& type) { return type.text().find("3d") != std::string::npos; }

} // namespace

const rt::ClassInfo& DisplayObject::classInfo()
{
    using Self = DisplayObject;
    using rt::scene::write;
    // Built once, at the first call. Writing "url" by name starts a load with the default
    // ModelLoad, since its setter goes through SetURL.
    static const auto info = rt::describe<Self>("DisplayObject")
                                 .property("id", &Self::id)
                                 .property("url", &Self::url, [](Self& self, std::string url) { self.SetURL(url); })
                                 .property("x", &Self::x, &Self::setX)
                                 .property("y", &Self::y, &Self::setY)
                                 .property("z", &Self::z, &Self::setZ)
                                 .property("scaleX", &Self::scaleX, &Self::setScaleX)
                                 .property("scaleY", &Self::scaleY, &Self::setScaleY)
                                 .property("scaleZ", &Self::scaleZ, &Self::setScaleZ)
                                 .property("rotationX", &Self::rotationX, &Self::setRotationX)
                                 .property("rotationY", &Self::rotationY, &Self::setRotationY)
                                 .property("rotationZ", &Self::rotationZ, &Self::setRotationZ)
                                 .property("billboard", &Self::billboard, write<&Self::billboard>)
                                 .property("visible", &Self::visible, &Self::setVisible)
                                 .property("zOffset", &Self::zOffset, &Self::setZOffset)
                                 .property("action", &Self::action)
                                 .property("angle", &Self::angle)
                                 .property("actionAngle", &Self::actionAngle)
                                 .property("angleMode", &Self::angleMode, write<&Self::angleMode>)
                                 .property("pause", &Self::pause, &Self::setPause)
                                 .property("fixedBody", &Self::fixedBody, write<&Self::fixedBody>)
                                 .property("frameRate", &Self::frameRate, &Self::setFrameRate)
                                 .property("alpha", &Self::alpha, &Self::setAlpha)
                                 .property("alphaRadius", &Self::alphaRadius, &Self::setAlphaRadius)
                                 .property("blendMode", &Self::blendMode, &Self::setBlendMode)
                                 .property("cartoon", &Self::cartoon, &Self::setCartoon)
                                 .property("useShadow", &Self::useShadow, &Self::setUseShadow)
                                 .property("highLightShadow", &Self::highLightShadow, &Self::setHighLightShadow)
                                 .property("reveal", &Self::reveal, &Self::setReveal)
                                 .property("revealState", &Self::revealState, &Self::setRevealState);
    return info;
}

DisplayObject::DisplayObject()
    : pointer_(rt::scene::Pools::containers().take()),
      bodyContainer_(rt::scene::Pools::containers().take()),
      shadowContain_(rt::scene::Pools::containers().take())
{
    // The body hangs under the pointer, so it takes on the place, turn and scale set there. The
    // shadow container is left outside, which is why it has to be moved and scaled separately.
    pointer_->addChild(bodyContainer_);
    if (World::defaultView) SetParentContain(World::defaultView->scene());
}

// The class is named because the subclass part is already destroyed here and a virtual call could
// not reach it. After an earlier Release this does nothing.
DisplayObject::~DisplayObject() { DisplayObject::Release(0); }

void DisplayObject::SetParentContain(const rt::Ref<Container>& container)
{
    if (release_) return;
    container->addChild(pointer_);
    container->addChild(shadowContain_);
}

// --- Loading

void DisplayObject::SetURL(const std::string& url, const ModelLoad& how)
{
    if (url.empty()) throw rt::Error("val = null");
    if (release_) return;
    auto& manager = ResourceManager::instance();
    const LoadItem::OkFun loaded = rt::handler(this, &DisplayObject::LoadBodyOK);
    // The manager is asked by the key under which the load began. If id has changed since, the old
    // load would otherwise still arrive and replace the newer model.
    if (loading_ && loadId_ != id) manager.DelOwnLoad(loadId_, loaded);
    url_ = url;
    load_ = how;
    // id is public and may change while the load runs, so the key is kept here for cancelling it
    // later, in SetURL or Release.
    loadId_ = id;
    // Set before Load, so that a callback from inside that call can clear it and have the last
    // word.
    loading_ = true;
    manager.Load({.id = id,
                  .url = url,
                  .baseURL = how.zipURL,
                  .okFun = loaded,
                  .errorFun = rt::handler(this, &DisplayObject::onLoadError),
                  .syn = how.syn,
                  .head = how.head,
                  .isOnlyLoad = how.onlyLoad,
                  .param = loadParam,
                  .meshType = how.meshType});
}

// Swaps the old body for the loaded one: it gives the old one back, takes over the descriptor,
// builds meshes or a particle, then lets carried things and looks settle on it before
// ParseResourcePlayOK starts the action. A load that ends after Release, or brings no copy, is
// ignored.
void DisplayObject::LoadBodyOK(const std::string&, const rt::Ref<ModelCopy>& copy, CacheUse& use)
{
    if (release_ || !copy) return;
    // Must come before the new values are stored, since it gives back use_ and empties totalData_.
    // Until this point the old body stayed in view.
    DoRemoveBody(load_.keepTime, true);
    use_ = std::move(use);
    totalData_ = copy->totalData;
    animatorType_ = copy->type;
    pointer_->id = pointer_->name = id;
    // Milliseconds for each frame: a dataFrameRate of 20 gives 50. A missing rate or 0 falls back
    // on the standard one.
    actionDataFrameScale_ = 1000 / rt::toNumber(totalData_["dataFrameRate"].orFalsy(DefResObj::standFrameRate));
    if (load_.onlyLoad) {
        ResourceData::ReleaseCopy(copy); // a cached role comes whole
        loading_ = false;
        // dataCopy_ is not set on this path, so bodyList() stays empty and no action is started.
        return dispatchEvent(WorldEvent::COMPLETE, rt::record({{"onlyLoad", 1}}));
    }

    dataCopy_ = copy;
    remote = rt::toInt(totalData_["remote"]);
    // A remote model gets canXuLi 1 whatever its descriptor says.
    canXuLi = remote ? 1 : rt::toInt(totalData_["canXuLi"]);
    if (animatorType_ == ANIMATION_PARTICLE) {
        hasAnimation_ = true;
        createBodyParticle(rt::toInt(totalData_["extendId"]));
    } else {
        setUpMeshes();
        setUpAnimator();
    }
    // A model without this joint keeps the index that was there before.
    if (const int hip = GetSkeletonIndex(BIP001); hip >= 0) shadowSkeletonIndex_ = hip;
    carried.takeBody();
    applyLooks();
    // Comes last because it is virtual and overrides, such as that of Bullet, expect a finished
    // body.
    ParseResourcePlayOK();
}

void DisplayObject::setUpMeshes()
{
    const auto fight = totalData_["fight"];
    const double meshScale = rt::toNumber(fight["playerScale"].orFalsy(1));
    textureScale = rt::toNumber(totalData_["textureScale"].orFalsy(1));
    for (const auto& mesh : bodyList()) {
        bodyContainer_->addChild(mesh);
        mesh->castsShadows = false;
        // playerScale goes on each mesh, while pointerScale below goes on the pointer and so
        // multiplies with it.
        mesh->setScale(meshScale, meshScale, meshScale);
        mesh->setZOffset(zOffset_);
    }
    pointerScale_ = rt::toNumber(fight["pointerScale"].orFalsy(1));
    // Multiplies the scale that the owner has set: 2 with a pointerScale of 1.5 becomes 3.
    // DoRemoveBody divides by the same factor, so the next body starts from 2 again.
    scaleBy(pointerScale_);
    if (body() && mouseEnabled()) body()->setMouseEnabled(true);
}

void DisplayObject::setUpAnimator()
{
    hasAnimation_ = body() && body()->animator();
    if (auto* animator = skeleton()) {
        // The clip has to follow the frames counted by this model, so the animator must not
        // advance by itself.
        animator->autoUpdate = false;
        animator->smooth = totalData_["skeletonSmooth"].truthy();
    }
    const auto moves = totalData_["hasAnimation"];
    // Only a sheet whose descriptor names hasAnimation and gives it a false value comes here; a
    // missing entry leaves it animated. Its first picture is shown before the model is marked as
    // having no animation.
    if (animatorType_ == ANIMATION_SPRITE_SHEET && !moves.isUndefined() && !moves.truthy()) {
        PlayAction(ACTION_READY, {.beginFrame = 0, .forcePlay = true});
        hasAnimation_ = false;
    }
}

void DisplayObject::ParseResourcePlayOK()
{
    if (release_) return;
    // Cleared before anybody is told, so a listener that loads another model gets isFirst 0 for
    // that one.
    const bool isFirst = std::exchange(firstLoad_, false);
    writeDefaults();
    // Comes before the action and the event, so that their listeners already see loading() as
    // false.
    loading_ = false;
    resumeAction();
    if (release_) return; // by whoever heard of the action
    carried.makeWeapons();
    // The place is the same, but going through the setters brings the height areas into line and
    // marks the shadow for renewal under the new body.
    moveTo(position());
    dispatchEvent(WorldEvent::COMPLETE, rt::record({{"isFirst", int(isFirst)}}));
}

void DisplayObject::writeDefaults() const
{
    const auto fight = totalData_.ensure("fight"), actions = totalData_["baseAct"];
    // Only undefined entries are filled; a value that the descriptor gives, even 0, stands.
    for (const auto& [name, value] : fightDefaults)
        if (fight[name].isUndefined()) fight.set(name, value);
    if (isMaster())
        for (const auto* name : actionsWithoutBuffs)
            if (actions[name].isRecord()) actions[name].set("buffImmune", 1);
    if (animatorType_ == ANIMATION_PARTICLE)
        for (const auto& [name, record] : actions.entries())
            writeParticleFrames(record["show"], std::ranges::count(unbrokenActions, name.text()));
}

bool DisplayObject::isMaster() const { return SceneObject::master.lock().get() == this; }

void DisplayObject::LoadAnimation(const std::vector<std::string>& actions)
{
    for (const auto& action : actions) {
        const auto key = id + ":" + action; // others may be loading an action of this name
        // Nothing is loaded without a skeleton, for a clip that the set already holds, or while a
        // load with this key is still listed, so repeated calls are harmless.
        if (!skeleton() || skeleton()->animationSet()->find(action) || std::ranges::count(loadAnimations_, key))
            continue;
        const auto file = totalData_["baseAct"][action]["url"];
        // An action that names no file is reported as an error at once, and the remaining ones are
        // still tried.
        if (!file.truthy()) {
            onClipError();
            continue;
        }
        loadAnimations_.push_back(key);
        ResourceManager::instance().Load({.id = key,
                                          .url = rt::toText(file),
                                          .okFun = rt::handler(this, &DisplayObject::onClipLoaded),
                                          .errorFun = rt::handler(this, &DisplayObject::onClipError),
                                          .resource = orgData()});
    }
}

void DisplayObject::onClipLoaded(const std::string& key)
{
    // A key that is no longer listed sends no event, so a body that has been replaced does not
    // announce clips of its own.
    if (std::erase(loadAnimations_, key)) dispatchEvent(WorldEvent::LOAD_ANIMATION_OK);
}

// --- The end of a body, and of all

void DisplayObject::DoRemoveBody(double resourceKeepTime, bool)
{
    releaseBodyParticle();
    carried.dropOwn();
    // The list is emptied before the loads are cancelled, so a late callback finds no key to
    // report.
    for (const auto& key : std::exchange(loadAnimations_, {}))
        ResourceManager::instance().DelOwnLoad(key, rt::handler(this, &DisplayObject::onClipLoaded));
    removeOwnMethods();
    // The exchange leaves 1 behind, so a second removal without a new body in between scales by 1
    // and changes nothing.
    scaleBy(1 / std::exchange(pointerScale_, 1));
    bodyContainer_->setTransform({}); // sprite sheets and particle models move it
    // dataCopy_ is null before the copy is handed back, so bodyList() is empty from here on. Work
    // that needs the old meshes has to stand above this line.
    ResourceData::ReleaseCopy(std::exchange(dataCopy_, nullptr));
    skin.dropTmpTxt();
    oldBump_ = nullptr;
    // The keep time decides how long the cached data outlives this user; orgData() can no longer
    // rely on it afterwards.
    use_.giveBack(resourceKeepTime);
    totalData_ = {};
    hasAnimation_ = false;
}

void DisplayObject::Release(double resourceKeepTime)
{
    // The flag is set first, so a nested or second call returns here, and SetURL, LoadBodyOK and
    // setVisible do nothing from now on.
    if (std::exchange(release_, true)) return;
    // Listeners and managers may drop their references during the clean-up; this one keeps the
    // object until the method ends.
    const rt::Ref<DisplayObject> alive(this);
    if (std::exchange(loading_, false))
        ResourceManager::instance().DelOwnLoad(loadId_, rt::handler(this, &DisplayObject::LoadBodyOK));
    dropFade();
    carried.Release();
    heightAreas.Release();
    for (auto* shape : {&debugArea_, &debugBall_})
        if (*shape) std::exchange(*shape, nullptr)->dispose();
    // Has to run while the containers are still held, because DoRemoveBody resets the body
    // container's transform and the pointer's scale.
    RemoveBody(resourceKeepTime);
    releaseLooks();
    for (auto* container : {&shadowContain_, &bodyContainer_, &pointer_})
        rt::scene::Pools::containers().giveBack(std::exchange(*container, nullptr));

    // An empty id is what makes valid() false, and it is cleared before the event, so listeners to
    // RELEASE already see an invalid model.
    id.clear();
    url_.clear();
    action_.clear();
    forNextBody_.reset();
    animationCallback_ = {};
    loadParam = {};
    actionFrameRate_.clear();
    dispatchEvent(WorldEvent::RELEASE);
}

// --- Its parts

std::span<const rt::Ref<rt::scene::Mesh>> DisplayObject::bodyList() const
{
    if (!dataCopy_) return {};
    // The span points into dataCopy_ and must not be kept beyond the removal of this body.
    return dataCopy_->bodyList;
}

std::span<const rt::Ref<rt::scene::Mesh>> DisplayObject::meshes(const std::string& meshID) const
{
    const auto all = bodyList();
    if (meshID.empty()) return all;
    const auto found = std::ranges::find_if(all, [&](const auto& mesh) { return mesh->id == meshID; });
    // An unknown id gives an empty span, so loops over it do nothing; of several meshes with one
    // id only the first is returned.
    return {found, found == all.end() ? found : found + 1};
}

rt::Ref<ResourceData> DisplayObject::orgData() const { return use_.record<ResourceData>(); }

rt::scene::SkeletonAnimator* DisplayObject::skeleton() const
{
    // The first mesh speaks for the whole body; if it has no skeleton animator, the model counts
    // as having none.
    return bodyList().empty() ? nullptr : bodyList()[0]->skeletonAnimator();
}

// --- Place

void DisplayObject::setX(double x)
{
    position_.x = x;
    heightAreas.followX(x);
    followPosition();
}

void DisplayObject::setY(double y)
{
    position_.y = y;
    // Height areas are told of x and z only, so a change of height leaves them alone.
    followPosition();
}

void DisplayObject::setZ(double z)
{
    position_.z = z;
    heightAreas.followZ(z);
    followPosition();
}

void DisplayObject::moveTo(const Vec3& place)
{
    // Uses the virtual setters so that overrides take part. The pointer may move up to three times
    // and pass through places where only some coordinates are new.
    setX(place.x);
    setY(place.y);
    setZ(place.z);
}

void DisplayObject::followPosition()
{
    // Marked before the early return, so the shadow is renewed even when the pointer already
    // stands there or igorePos holds it back.
    shadowDirty_ = true;
    if (igorePos || !pointer_ || pointer_->position() == position_) return;
    pointer_->setPosition(position_);
    carried.followPosition();
}

double DisplayObject::y2() const
{
    if (animatorType_ != ANIMATION_SPRITE_SHEET) return y();
    // The offset belongs to the single frame, so the result can change from picture to picture
    // while y() stays the same.
    return y() + GetActionDataArr(action_)[rt::toInt(currentFrame_)]["extras"]["shadowOffset"]["y"].number();
}

double DisplayObject::GetHeight() const { return Map::instance().GetHeight(x(), y(), z()); }

void DisplayObject::setScale(double x, double y, double z)
{
    if (!pointer_) return;
    pointer_->setScale(x, y, z);
    // The shadow does not hang under the pointer and would otherwise keep its old size.
    scaleShadow();
}

void DisplayObject::setRotation(const Vec3& degrees)
{
    if (pointer_) pointer_->setRotation(degrees);
}

// --- What of it is seen

void DisplayObject::setVisible(bool visible)
{
    if (release_) return;
    visible_ = visible;
    pointer_->setVisible(visible);
    shadowContain_->setVisible(visible);
    // A plane shadow without a picture stays hidden even when the model is shown.
    if (useShadow_ == SHADOW_PLANE && shadow_) shadow_->setVisible(visible && shadow_->material()->picture());
    shadowDirty_ = true; // a hidden one does not follow the model's size
    setParticleVisible(visible);
    carried.setVisible(visible);
    heightAreas.setVisible(visible);
}

void DisplayObject::HideCach()
{
    setVisible(false);
    releaseBodyParticle();
}

void DisplayObject::SetPointValue(const rt::Key& name, const rt::Value& value)
{
    if (!has(name)) return;
    // Must run before set() changes visible_. Hiding a visible model leaves the mark, hiding it
    // again keeps it, and showing it clears it. A model that setVisible had already hidden gets no
    // mark, so its next action does not bring it back.
    if (name.text() == "visible") isTmpVisible_ = !value.truthy() && (visible_ || isTmpVisible_);
    set(name, value);
}

void DisplayObject::setZOffset(double offset)
{
    // Kept as well as applied, because setUpMeshes and createBodyParticle give the stored offset
    // to bodies that come later.
    zOffset_ = offset;
    if (particle_) particle_->setZOffset(offset);
    for (const auto& mesh : bodyList())
        mesh->setZOffset(offset);
}

void DisplayObject::setSubmeshVisible(int index, const std::string& meshID, bool visible)
{
    for (const auto& mesh : meshes(meshID))
        if (std::size_t(index) < mesh->subMeshes().size()) mesh->subMeshes()[std::size_t(index)]->visible = visible;
}

void DisplayObject::SetOneMeshShow(const std::string& name, bool isAlwaysDrawn)
{
    for (const auto& mesh : meshes(name))
        mesh->drawStyle = isAlwaysDrawn ? "particle" : "";
}

bool DisplayObject::isInFrustum() const
{
    // A particle model has no meshes to test, so it counts as in view. For other models one mesh
    // in view is enough, and without a default view the answer is false.
    if (animatorType_ == ANIMATION_PARTICLE) return true;
    if (!World::defaultView) return false;
    const auto planes = World::defaultView->camera()->frustumPlanes();
    return std::ranges::any_of(bodyList(), [&](const auto& mesh) { return mesh->isInView(planes); });
}

std::optional<rt::scene::Bounds> DisplayObject::bound() const
{
    // A particle model takes its box from the first none_area of the first frame of "readySide";
    // without that record it has no bounds.
    if (animatorType_ == ANIMATION_PARTICLE) return boxOf(GetActionDataArr("readySide")[0]["fight"]["none_area"][0]);
    if (animatorType_ == ANIMATION_SPRITE_SHEET || !body()) return {};
    // The scale is applied only to a meshBound of a model without animation. If there is no
    // meshBound, the mesh's own bounds are returned as they are.
    const auto scale = animatorType_ == ANIMATION_NONE ? Vec3(scaleX(), scaleY(), scaleZ()) : Vec3(1, 1, 1);
    return boxOf(totalData_["fight"]["meshBound"], scale).value_or(body()->bounds());
}

// --- The body of a particle model

void DisplayObject::createBodyParticle(int extendId)
{
    const auto effect = ParticleData::effectOf(totalData_);
    // A descriptor without an effect leaves the model without a particle, and a released model
    // must not start one, even when asked to repeat.
    if (!effect || release_) return;
    particle_ = SuperParticle::CreateParticle(rt::record({{"className", effect->name}, {"extendId", extendId}}),
                                              {.contain3D = bodyContainer_, .isShowAll = isShowAll});
    if (!particle_) return;
    // An effect that ends by itself is then made anew by repeatBodyParticle, which uses extendId 0
    // whatever the first one had.
    if (particleRepleat)
        particle_->addEventListener(WorldEvent::RELEASE, rt::handler(this, &DisplayObject::repeatBodyParticle));
    if (mouseEnabled()) particle_->setMouseEnabled(true);
    if (meshTop == 1) particle_->SetMeshTop(1);
    // A new effect knows nothing of what was set on the model earlier, so offset and visibility
    // are handed to it here, also at each repeat.
    if (zOffset_ != 0) particle_->setZOffset(zOffset_);
    particle_->setVisible(visible_);
}

void DisplayObject::releaseBodyParticle()
{
    if (!particle_) return;
    // The listener has to go first, or the RELEASE sent by the call below would create the effect
    // again.
    particle_->removeEventListener(WorldEvent::RELEASE, rt::handler(this, &DisplayObject::repeatBodyParticle));
    std::exchange(particle_, nullptr)->Release();
}

void DisplayObject::setParticleVisible(bool visible)
{
    if (particle_) particle_->setVisible(visible);
}

// --- On the screen

rt::scene::Vec3 DisplayObject::CameraProject(const Vec3& point, const rt::Ref<rt::scene::Camera>& camera) const
{
    const auto& eye = camera ? camera : SceneManager::instance().camera3D;
    if (!eye) return {};
    const auto& stage = DefResObj::instance();
    const Vec3 seen = eye->project(point);
    // Shifts the projected range of -1 to 1 into pixels: -1 lands at 0, 0 at projectX and 1 at
    // twice projectX. Depth and w pass through unchanged.
    return {(seen.x + 1) * stage.projectX, (seen.y + 1) * stage.projectY, seen.z, seen.w};
}

void DisplayObject::setDebugShowHeightArea(bool show)
{
    const auto& area = heightAreas.heightArea();
    // The shape is built at the first call that shows it and afterwards only switched on and off,
    // so it keeps the size that the area had then.
    if (show && !debugArea_ && area)
        debugArea_ = makeDebugShape(rt::make<rt::scene::PlaneGeometry>(area->width, area->height), 0x0000FF);
    if (debugArea_) debugArea_->setVisible(show);
    moveDebugShapes();
}

void DisplayObject::showball(bool show, double radius, std::uint32_t color)
{
    // The old ball is disposed of each time, so a new radius or colour takes effect and hiding it
    // leaves nothing in the scene.
    if (debugBall_) debugBall_->dispose();
    debugBall_ = show ? makeDebugShape(rt::scene::makeSphere(radius), color) : nullptr;
    moveDebugShapes();
}

void DisplayObject::moveDebugShapes() const
{
    for (auto* shape : {debugArea_.get(), debugBall_.get()})
        if (shape) shape->setPosition({x(), 0, z()});
}

void DisplayObject::setMouseEnabled(bool enabled)
{
    if (!pointer_) return;
    pointer_->setMouseEnabled(enabled);
    // The children are switched along with the pointer, since the meshes lie below it.
    pointer_->mouseChildren = enabled;
}

void DisplayObject::addEventListener(const rt::Key& type, const rt::EventHandler& handler, int priority)
{
    EventDispatcher::addEventListener(type, handler, priority);
    // Pointer events are registered twice, here and on the container. removeEventListener has to
    // make the same test, or a handler would stay behind on the pointer.
    if (pointer_ && isPointerEvent(type)) pointer_->addEventListener(type, handler, priority);
}

void DisplayObject::removeEventListener(const rt::Key& type, const rt::EventHandler& handler)
{
    EventDispatcher::removeEventListener(type, handler);
    if (pointer_ && isPointerEvent(type)) pointer_->removeEventListener(type, handler);
}

} // namespace game::world
