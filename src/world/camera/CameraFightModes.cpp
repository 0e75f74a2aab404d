// How the fight camera frames the hero together with somebody else.
#include "world/camera/CameraFight.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;

constexpr double angleMax = 0.1; // so near to its angle it does not turn
constexpr double tooNearForSide = 50;
constexpr int looksAtWhomHeFaces = 2;
constexpr double affectDis = 750, affectAngle = 60;

constexpr double BIGMAXANGLE = 90, SMALLMAXANGLE = 150, MINANGLE = 165, MAXSPEEDDIS = 5500, pvpNoPoint = 250 * 250;
constexpr int swingSteps = 40;

Vec3 flat(const Vec3& vector) { return {vector.x, 0, vector.z}; }

// By so many degrees the second one has to be turned to point where the first one does.
double GetPlaneAngle(const Vec3& from, const Vec3& to)
{
    return std::fmod(glm::degrees(std::atan2(to.z, to.x) - std::atan2(from.z, from.x)) + 360, 360);
}

Vec3 directionOf(const Vec3& way, double turn)
{
    auto direction = turned(flat(way), turn);
    direction.normalize();
    return direction.length() == 0 ? Vec3(0, 0, -1) : direction;
}

bool isThere(const DisplayObject* model)
{
    const auto* fighter = dynamic_cast<const SceneObject*>(model);
    return model && model->currentData().truthy() && model->visible() && (!fighter || fighter->isAlive());
}

// Who runs away from a rival that is far off already is slowed down.
void slowRunaway(DisplayObject& model, const DisplayObject& rival)
{
    auto* fighter = dynamic_cast<SceneObject*>(&model);
    if (!fighter) return;
    const double apart2 = MathFun::groundDistance2(model.position(), rival.position());
    const bool flees = MathFun::angleGap(model.angle(), MathFun::bearing(rival.position(), model.position())) < 90;
    fighter->motion.setSpeedFactor(flees && apart2 > MAXSPEEDDIS * MAXSPEEDDIS ? 0.5 + MAXSPEEDDIS / 2 / apart2 : 1);
}

} // namespace

// --- Along the line through the two

void CameraFight::frame(const rt::Ref<DisplayObject>& object, const Framing& how)
{
    another_ = object;
    anotherMinOffset_ = how.minOffset;
    if (!std::isnan(how.offsetY)) SetOffset({{notGiven, how.offsetY, notGiven}, how.offsetSpeed});
}

void CameraFight::SetOnlineMode(const rt::Ref<DisplayObject>& object, const Framing& how)
{
    frame(object, how);
    lineAngle_ = std::fmod(how.angle + 360, 360);
    if (object && target()) placeOnLine(target()->position(), true);
    nowOffsetDis_ = rt::finiteOr(how.offsetDis, nowOffsetDis_);
    moveType = object ? MOVETYPE_DIRECT : MOVETYPE_UNIFORM;
    mode_ = object ? MODE_ONLINE : MODE_NORMAL;
}

void CameraFight::SetDynamic(const Framing& how)
{
    SetMasterLook(looksAtWhomHeFaces);
    SetOnlineMode(target(), how);
}

void CameraFight::SetDistanceAdd(double distance, double angle)
{
    distanceAdd_ = rt::finiteOr(distance, distanceAdd_);
    angleAdd_ = rt::finiteOr(angle, angleAdd_);
}

void CameraFight::placeOnLine(const Vec3& point, bool force)
{
    const auto other = another_.lock();
    const auto away = other ? flat(point - other->position()) : Vec3();
    const auto toHero = away * (1 - nowOffsetDis_), look = point - toHero + Vec3(0, LookAtOffset, 0);

    double wanted = lineAngle_ + (lineAngle_ > 180 ? -1 : 1) * away.length() / angleAdd_;
    if (wanted > 90 && wanted < 270) wanted = wanted < 180 ? 90 : 270;
    const double now = GetPlaneAngle(nowPosition() - look, toHero);
    const double gap = std::abs(now - wanted) > angleMax ? std::remainder(wanted - now, 360) : 0;

    const double distance = flat(offset.now).length() + away.length() * distanceAdd_;
    auto place = look + directionOf(toHero, force ? lineAngle_ : now + gap * angleMoveSpeed) * distance;
    place.y = point.y + rt::finiteOr(distance * std::tan(glm::radians(offsetYAngle_)), moveY_ - offset.now.y);
    send(place, look);
}

// --- Whom the hero faces

void CameraFight::UpdateMasterLook()
{
    const auto hero = rt::refCast<SceneObject>(target());
    if (lookType_ == 0 || !hero) return;
    if (!hero->isStanding()) return void(masterFrontObj_ = {});

    const bool isDynamic = lookType_ == looksAtWhomHeFaces;
    if (isDynamic && !isThere(another_.lock().get())) another_ = target();
    auto faced = masterFrontObj_.lock();
    if (faced && MathFun::groundDistance(hero->position(), faced->position()) >= affectDis) faced = nullptr;
    auto anybody = faced;
    if (!faced) {
        anybody = findEnemyAhead(*hero);
        faced = masterFrontObj_.lock();
    }
    if (isDynamic && another_.lock() == target()) {
        if (!anybody) return;
        another_ = anybody;
    }
    if (!faced) faced = another_.lock();
    if (faced) hero->turnTo(MathFun::bearing(hero->position(), faced->position()));
}

// The nearest enemy ahead of the hero, or else any enemy near him. The one ahead is remembered.
rt::Ref<DisplayObject> CameraFight::findEnemyAhead(const SceneObject& hero)
{
    rt::Ref<DisplayObject> found;
    double nearest = affectDis;
    masterFrontObj_ = {};
    for (const auto& other : SceneManager::instance().fighters()) {
        if (!other->isBeAttacked || !isThere(other.get()) || other->currentGroupID == hero.currentGroupID) continue;
        if (!found) found = other;
        const double distance = MathFun::groundDistance(hero.position(), other->position());
        const double aside = MathFun::bearing(hero.position(), other->position()) - hero.actionAngle();
        if (std::abs(aside) > affectAngle || distance >= nearest) continue;
        found = other;
        masterFrontObj_ = found;
        nearest = distance;
    }
    return found;
}

// --- From the side

void CameraFight::SetFightMode(const rt::Ref<DisplayObject>& object, const Framing& how)
{
    frame(object, how);
    moveType = MOVETYPE_UNIFORM;
    mode_ = object ? MODE_VERTICAL : MODE_NORMAL;
}

void CameraFight::UpdatePosVertical(const Vec3& point)
{
    const auto other = another_.lock();
    const auto there = other ? other->position() : point, away = flat(point - there);
    auto look = (point + there) * 0.5 + Vec3(0, LookAtOffset, 0);
    double height = point.y - offset.now.y + moveY_;

    if (away.length() >= tooNearForSide) {
        const auto& lens = *camera3D().lens();
        const double distance = std::max(lens.focalLength() * away.length() * 0.6, anotherMinOffset_);
        const auto aside = Vec3(-away.z, 0, away.x) * (distance / away.length());
        const bool isMirrored = lastSide_ && MathFun::groundDistance2(look - aside, *lastSide_) <
                                                 MathFun::groundDistance2(look + aside, *lastSide_);
        lastSide_ = isMirrored ? look - aside : look + aside;
        if (distance > anotherMinOffset_) { // it rises as it backs off, so that the ground stays in view
            const double slope = std::tan(std::atan(1 / lens.aspectRatio() / lens.focalLength()) +
                                          std::atan2(-offset.now.y - LookAtOffset, anotherMinOffset_));
            height = (distance - anotherMinOffset_) * slope - offset.now.y;
            look.y = height + offset.now.y + LookAtOffset;
        }
    }
    if (lastSide_) send({lastSide_->x, height, lastSide_->z}, look);
}

// --- Through the hero's eyes

void CameraFight::SetFirstPersonMode(const Vec3& goal, double offsetSpeed)
{
    mode_ = MODE_FIRSTPERSON;
    SetOffset({goal, offsetSpeed});
}

void CameraFight::UpdateFirstPerson(const Vec3& point)
{
    SetPosition(point + turned(offset.now, target()->actionAngle()), true);
    SetLookAt(point, true);
}

// --- With a boss

void CameraFight::SetBossMode(const rt::Ref<DisplayObject>& boss, const BossFraming& how)
{
    another_ = boss;
    boss_ = how;
    moveType = MOVETYPE_UNIFORM;
    mode_ = MODE_BOSSVER;
}

void CameraFight::UpDateBossVer(const Vec3& point)
{
    auto look = point, away = offset.now;
    if (const auto boss = another_.lock(); boss && boss->valid()) {
        const auto toBoss = boss->position() - point;
        look += flat(toBoss) * boss_.lookXZScale;
        look.y += std::clamp(toBoss.y, -boss_.height, boss_.height) * boss_.lookYScale;
        const double apart = (boss_.lookYScale != 0 ? toBoss : flat(toBoss)).length();
        away *= std::max(boss_.minOffset, std::min(apart / away.length() / 0.8, boss_.maxOffset));
    }
    tweenPos_.initXYZ(point); // the end of this mode begins its movement here
    send(look - away, look + Vec3(0, LookAtOffset, 0), false);
}

// --- Two players

void CameraFight::SetPvpCameraMode(double length, const rt::Ref<DisplayObject>& rival, double noScaleDis, bool allowHit,
                                   int extHeight)
{
    for (const auto& fighter : {target(), rival})
        if (fighter && allowHit)
            fighter->addEventListener(WorldEvent::HITED, rt::handler(this, &CameraFight::OnHitSelf));
    pvpCameraLen_ = length;
    another_ = rival;
    pvpNoScaleDis_ = noScaleDis * noScaleDis;
    pvpExtHei_ = extHeight;
    mode_ = MODE_PVP;
}

void CameraFight::UpdatePvpCamera(const Vec3& point)
{
    const auto hero = target(), rival = another_.lock();
    if (!rival || !rival->valid()) return;
    slowRunaway(*hero, *rival);
    slowRunaway(*rival, *hero);

    auto near = point, far = rival->position();
    const auto eye = posTmp_.value_or(Vec3());
    if (MathFun::groundDistance2(eye, near) > MathFun::groundDistance2(eye, far)) std::swap(near, far);
    auto look = (near + far) * 0.5;
    look.y += 50 * (rival->scaleY() + hero->scaleY() - 2) + pvpExtHei_ + LookAtOffset;

    const double apart2 = MathFun::groundDistance2(near, far);
    const double share = apart2 > pvpNoScaleDis_ ? 1 : (apart2 - pvpNoPoint) / (pvpNoScaleDis_ - pvpNoPoint);
    if (apart2 > std::min(pvpNoPoint, pvpNoScaleDis_))
        pvpOffset_ = flat(behindNearer(near, look, std::lerp(BIGMAXANGLE, SMALLMAXANGLE, share)) - look);
    else if (pvpHitId_)
        pvpOffset_ = swungAside(far, look);
    SetPosition(look + pvpOffset_ + Vec3(0, 200, 0), true);
    SetLookAt(look, true);
}

// A place behind the nearer fighter. From straight behind he would hide the other one, so the camera drifts aside.
Vec3 CameraFight::behindNearer(const Vec3& near, const Vec3& middle, double limit) const
{
    const auto toEye = flat(posTmp_.value_or(Vec3()) - near);
    double angle = GetPlaneAngle(toEye, middle - near);
    if (angle > 360 - limit || angle < limit)
        angle = std::clamp(angle, limit, 360 - limit);
    else if (angle > MINANGLE && angle < 360 - MINANGLE)
        angle += angle > 180 ? 0.2 : -0.2;

    const double distance = std::clamp(toEye.length(), pvpCameraLen_ - 300, pvpCameraLen_ + 300);
    return near + directionOf(middle - near, angle) * GetNextStep(distance, pvpCameraLen_, 25);
}

// Until it sees the two from the side.
Vec3 CameraFight::swungAside(const Vec3& far, const Vec3& middle)
{
    double angle = GetPlaneAngle(posTmp_.value_or(Vec3()) - middle, far - middle);
    const double side = angle > 180 ? 270 : 90;
    if (angle == 0 || std::abs(angle - side) <= 10)
        ClearPvpHit();
    else
        angle += angle < side ? 5 : -5;
    return directionOf(far - middle, angle) * pvpCameraLen_;
}

void CameraFight::OnHitSelf(const rt::Event& event)
{
    const auto attacker = event.data["attacker"].as<SceneObject>();
    if (!attacker || !attacker->IsAttacking()) return;
    ClearPvpHit();
    pvpHitId_ = DelayExec::DelayCall(swingSteps, rt::handler(this, [this] { pvpHitId_ = 0; }));
}

void CameraFight::ClearPvpHit() { DelayExec::DeleteDelayAction(std::exchange(pvpHitId_, 0)); }

} // namespace game::world
