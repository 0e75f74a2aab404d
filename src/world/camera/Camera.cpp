#include "world/camera/Camera.h"

#include "runtime/scene/Fields.h"
#include "runtime/value/ByteBuffer.h"
#include "utils/math/MathEx.h"
#include "world/camera/CameraEffects.h"
#include "world/lib/MathFun.h"
#include "world/lib/ScriptClassManager.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

constexpr double usualFar = 12000, usualNear = 20, fieldOfView = 45;
constexpr double slowTarget = 5, timesAsFast = 3;

constexpr double Camera::Range::* limits[] = {&Camera::Range::minCamera, &Camera::Range::maxCamera,
                                              &Camera::Range::minPlayer, &Camera::Range::maxPlayer};

double between(double least, double most, double share)
{
    const double value = least + rt::finiteOr(share, 0) * (most - least);
    return value < least ? least : std::min(value, most);
}

bool isMoving(const DisplayObject& model)
{
    const auto* fighter = dynamic_cast<const SceneObject*>(&model);
    return fighter && fighter->x() != fighter->motion.destpos().x;
}

} // namespace

const rt::ClassInfo& Camera::classInfo()
{
    using Self = Camera;
    using rt::scene::write;
    static const auto info =
        rt::describe<Self>("Camera")
            .property("target", &Self::target, &Self::setTarget)
            .property("angle", &Self::angle)
            .property("moveType", &Self::moveType, write<&Self::moveType>)
            .property("posMoveSpeed", &Self::posMoveSpeed, write<&Self::posMoveSpeed>)
            .property("lookMoveSpeed", &Self::lookMoveSpeed, write<&Self::lookMoveSpeed>)
            .property("lookAtOffsetX", &Self::lookAtOffsetX, write<&Self::lookAtOffsetX>)
            .method("SetPosition", [](Self& self, double x, double y, double z) { self.SetPosition({x, y, z}); })
            .method("SetLookAt", [](Self& self, double x, double y, double z) { self.SetLookAt({x, y, z}); })
            .method("MoveTo", &Self::MoveTo)
            .method("SetNearLen", &Self::SetNearLen)
            .method("SetMasterLook", &Self::SetMasterLook)
            .method("SetCameraMoveY", &Self::SetCameraMoveY)
            .method("SetUpAxisRotation", &Self::SetUpAxisRotation)
            .forScripts();
    return info;
}

// --- Its life

Camera::Camera(const rt::Ref<rt::scene::Camera>& camera3D) : camera3D_(camera3D)
{
    camera3D_->setScale(1, 1, 1);
    camera3D_->setRotation({});
}

Camera::~Camera() = default;

void Camera::Init(const rt::Value& record)
{
    config_ = record;
    isUpAxis_ = record["isUpAxis"].truthy();
    lookAtOffsetX = record["lookAtOffsetX"].number();
    camera3D_->lens()->setFar(rt::finiteOr(record["far"], usualFar));
    camera3D_->lens()->setNear(rt::finiteOr(record["near"], usualNear));
    camera3D_->lens()->setFieldOfView(fieldOfView);
    SetCameraZMapInfo({rt::toNumber(record["minZ"]), rt::toNumber(record["maxZ"]), rt::toNumber(record["minPlayerZ"]),
                       rt::toNumber(record["maxPlayerZ"])},
                      0);
    depths_ = destDepths_;

    Update({}, false, true);
    SetPosition(camera3D_->position());
    if (record["script"].truthy()) rt::guarded("Camera", [&] { startScript(); });
    SceneManager::instance().eachStep(rt::handler(this, &Camera::OnEnterFrame));
}

// The reader of data files runs a script only as the makers of the game delivered it.
void Camera::startScript()
{
    const auto text = config_["script"].text();
    const auto source = rt::make<rt::ByteBuffer>(rt::Bytes(text.begin(), text.end()));
    script_ = Config::ParserStream(source, config_["scriptID"].text()).as<rt::Object>();
    script_->call("Init", {rt::Ref(this), config_});
}

void Camera::Release()
{
    if (const auto script = std::exchange(script_, nullptr)) {
        ScriptClassManager::instance().DelCode(config_["scriptID"].text());
        rt::guarded("Camera", [&] { script->call("Release", {}); });
    }
    while (!effectArr_.empty())
        rt::Ref(effectArr_.back())->Release();
    endLife();
    target_ = {};
    sceneLineSet.Release();
}

void Camera::ScriptCallFunction(const std::string&, const rt::Value& arguments) const
{
    if (script_) script_->call("SetParam", {arguments[0]});
}

// --- Following

void Camera::setTarget(const rt::Ref<DisplayObject>& target)
{
    target_ = target;
    if (!target || !target->valid()) return;
    ResetTargetXYZ();
    Update(target->position(), isMoving(*target), true);
}

void Camera::ResetTargetXYZ()
{
    if (!target()) return;
    tweenPos_.initXYZ(target()->position());
    tweenPos_back_.initXYZ(destPos_);
}

void Camera::OnEnterFrame()
{
    const auto followed = target();
    if (!followed) return;
    for (const auto& effect : std::vector(effectArr_))
        if (const auto shake = rt::refCast<CameraShake>(effect)) shake->OnEnterFrame();
    if (allowUpdate()) follow(*followed);
}

void Camera::follow(const DisplayObject& followed)
{
    if (!followed.valid()) return;
    Update({followed.x(), followed.y2(), followed.z()}, isMoving(followed));
    if (moveType == MOVETYPE_DIRECT || moveType == MOVETYPE_UNIFORM) {
        camera3D_->setPosition(nowPos_ = glide(nowPos_, destPos_, posMoveSpeed));
        nowLookAt_ = glide(nowLookAt_, destLookAt_, lookMoveSpeed);
        aim();
    }
    UpdateMasterLook();
}

rt::scene::Vec3 Camera::glide(const Vec3& now, const Vec3& goal, double speed) const
{
    if (speed <= 0) {
        const auto fighter = rt::refCast<SceneObject>(target());
        speed = fighter && fighter->motion.maxSpeed() > slowTarget ? timesAsFast * fighter->motion.maxSpeed()
                                                                   : maxCameraSpeed;
    }
    const auto way = goal - now;
    if (moveType == MOVETYPE_DIRECT || way.length() <= speed) return goal;
    return now + MathEx::GetComponent(way.x, way.y, way.z, speed);
}

void Camera::Update(const Vec3& point, bool moving, bool init)
{
    if (script_ && script_->call("Update", {point.x, point.y, point.z, moving, init}).truthy()) return;
    // At first it jumps there, since a camera that must not retreat might else stay where the last scene left it.
    if (init) destPos_.x = destLookAt_.x = point.x;
    for (const auto limit : limits)
        depths_.*limit = GetNextStep(depths_.*limit, destDepths_.*limit, destCameraZSpeed_);

    const double share = (point.z - depths_.minPlayer) / (depths_.maxPlayer - depths_.minPlayer);
    SetDestPosition({point.x, between(config_["minY"].number(), rt::finiteOr(config_["maxY"], 100), share),
                     between(depths_.minCamera, depths_.maxCamera, share)});
    const double lift = point.y < 2 ? 0 : point.y * rt::finiteOr(config_["playerLookScaleY"], 0.7);
    SetDestLookAt({point.x, lift + config_["lookHeight"].number() - point.z / 10, point.z});
}

void Camera::SetCameraZMapInfo(const Range& goal, double step)
{
    for (const auto limit : limits)
        destDepths_.*limit = rt::finiteOr(goal.*limit, depths_.*limit);
    destCameraZSpeed_ = step;
}

double Camera::GetNextStep(double now, double goal, double step)
{
    const double next = goal > now ? now + step : now - step;
    return (next - goal) * (now - goal) <= 0 ? goal : next;
}

// --- Its destination

void Camera::SetDestPosition(Vec3 place, bool force, bool ignoreLines)
{
    place += shakeVec;
    if (!force) holdBack(destPos_, place, ignoreLines, 0);
    destPos_ = place;
    if (!force) return;
    ResetTargetXYZ();
    posTmp_ = place;
}

void Camera::SetDestLookAt(Vec3 point, bool force, bool ignoreLines)
{
    point += shakeLook + Vec3(lookAtOffsetX, 0, 0);
    force ? ResetTargetXYZ() : holdBack(destLookAt_, point, ignoreLines, lookAtOffsetX);
    destLookAt_ = point;
}

void Camera::holdBack(const Vec3& from, Vec3& to, bool ignoreLines, double lineOffset)
{
    if (!ignoreLines) sceneLineSet.ProcessCamera(*this, from, to, lineOffset);
    if (xNoRetreat) to.x = std::max(to.x, from.x);
    if (zNoRetreat) to.z = std::max(to.z, from.z);
}

void Camera::SetPosition(const Vec3& place, bool force)
{
    SetDestPosition(place, force);
    camera3D_->setPosition(nowPos_ = destPos_);
}

void Camera::SetLookAt(const Vec3& point, bool force)
{
    SetDestLookAt(point, force);
    nowLookAt_ = destLookAt_;
    aim();
}

void Camera::MoveTo(double x, double y, double z)
{
    destPos_ = Vec3(x, y, z) + shakeVec;
    camera3D_->setPosition(nowPos_ = destPos_);
    SetLookAt({x, destLookAt_.y, destLookAt_.z});
}

void Camera::snap(bool force)
{
    SetPosition(position(), force);
    SetLookAt(pivot(), force);
}

double Camera::angle() const { return MathFun::bearing(destPos_, destLookAt_); }

// --- Effects

void Camera::AddEffect(const rt::Ref<ICameraEffect>& effect) { effectArr_.push_back(effect); }

void Camera::DelEffect(const rt::Ref<ICameraEffect>& effect) { std::erase(effectArr_, effect); }

bool Camera::allowUpdate() const
{
    return std::ranges::all_of(effectArr_, [](const auto& effect) { return effect->allowUpdate(); });
}

void Camera::UpdateCameraMoveY()
{
    if (isUpAxis_) moveY_ = GetNextStep(moveY_, destMoveY_, moveYSpeed_);
}

void Camera::UpdateAxisRotation()
{
    if (!isUpAxis_ || upAxisAngle_ == destUpAxisAngle_) return;
    upAxisAngle_ = GetNextStep(upAxisAngle_, destUpAxisAngle_, upAxisAngleSpeed_);
    nowUpAxis_ = {std::sin(glm::radians(upAxisAngle_)), std::cos(glm::radians(upAxisAngle_)), 0};
    if (nowPos_ == destPos_ && nowLookAt_ == destLookAt_) aim();
}

// --- What it sees

bool Camera::isInFrustumVec(double x, double y, double z) const
{
    return std::ranges::all_of(camera3D_->frustumPlanes(),
                               [&](const auto& plane) { return plane.distance({x, y, z}) >= 0; });
}

double Camera::leftEdgeAt(double z) const
{
    const auto& lens = *camera3D_->lens();
    const double depth = z - position().z;
    return camera3D_->transform().transform({lens.frustumCorners()[0] / lens.near() * depth, 0, depth}).x;
}

} // namespace game::world
