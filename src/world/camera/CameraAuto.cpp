#include "world/camera/CameraAuto.h"

#include "runtime/value/Random.h"
#include "world/camera/CameraEffects.h"
#include "world/game/GameBase.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;

constexpr double leastMove2 = 1000; // squared: below it nothing is tested
constexpr int samples = 8, mostTrials = 40, slowTurn = 3;
constexpr double shrinking = 0.9;

constexpr int ATTACKOFFSET = 1, dipSteps = 3, shixian = 100;
constexpr double attackbl = 0.1, reactionChance = 0.25;

bool isWalkable(const Vec3& place, const Vec3& from)
{
    return ForbiddenArea::instance()
        .IsCanThrough({from.x, from.z, from.y}, {place.x, place.z, place.y}, {}, Map::TERRAIN, true)
        .can;
}

Vec3 atHeight(Vec3 place, double y) { return place.y = y, place; }

double bearingOnPaper(const Vec3& from, const Vec3& to) { return MathFun::angleOf(to.x - from.x, from.z - to.z); }

} // namespace

CameraAuto::CameraAuto(const rt::Ref<rt::scene::Camera>& camera3D) : CameraFollow(camera3D) {}

CameraAuto::~CameraAuto() = default;

void CameraAuto::Init(const rt::Value& record)
{
    ignorezhangai = record["ignorezhangai"].truthy();
    CameraFollow::Init(record);
    basexz_ = std::hypot(offset.now.x, offset.now.z);
    if (const auto& level = SceneManager::instance().currentGame)
        level->addEventListener(WorldEvent::GAME_READY, rt::handler(this, &CameraAuto::OnGameComplete));
}

void CameraAuto::Release()
{
    curcamerashake_ = nullptr;
    CameraFollow::Release();
}

void CameraAuto::SetOffset(const OffsetChange& change, int power)
{
    curpower_ = power;
    CameraFollow::SetOffset(change);
}

// --- Following

void CameraAuto::place(const Vec3& point)
{
    const auto at = target()->position();
    if (!lastPlace_) {
        lastPlace_ = at + offset.goal;
        lastTarget_ = next_ = at;
    }
    bearingChange_ = bearingOnPaper(*lastPlace_, at) - bearingOnPaper(*lastPlace_, lastTarget_);
    offset.step();

    if (!ignorezhangai) {
        if (cvamerastate != PLACE_BLOCKED_NEARING) {
            swing(-bearingChange_);
            fixdest = framed(point) - offset.goal;
        }
        checkdest(at);
        fixdest = framed(point) - offset.goal;
    }
    if (!isWalkable(atHeight(fixdest, at.y), atHeight(next_, at.y))) fixdest = atHeight(*lastPlace_, fixdest.y);

    lastPlace_ = fixdest = tweenPos_back_.addXYZ(fixdest);
    lastTarget_ = at;
    fixlook = framed(tweenPos_.addXYZ(point));
}

// Turns the camera about the fighter. Its distance on the ground stays what it was at first.
void CameraAuto::swing(double degrees)
{
    const auto swung = turned(offset.goal, degrees);
    const double rest = basexz_ * basexz_ - swung.x * swung.x;
    offset.goal.x = swung.x;
    offset.now.x = rest > 0 ? swung.x : std::copysign(basexz_, swung.x);
    offset.now.z = offset.goal.z = rest > 0 ? std::copysign(std::sqrt(rest), swung.z) : 0;
}

void CameraAuto::checkdest(const Vec3& at)
{
    if (MathFun::groundDistance2(at, lastTarget_) < leastMove2) return;
    if (cvamerastate == PLACE_BLOCKED_NEARING && std::hypot(offset.goal.x, offset.goal.z) < basexz_)
        return stayBehind(at);
    next_ = atHeight(fixdest, at.y);
    if (const auto fighter = rt::refCast<SceneObject>(target()); fighter && fighter->motion.ignoreMapHeight) return;

    const auto moved = at - lastTarget_, sight = at - next_, eye = atHeight(nowPosition(), at.y);
    const bool isNearing = moved.x * sight.x < 0 && moved.z * sight.z < 0;
    if (!isWalkable(next_, eye)) {
        cvamerastate = isNearing ? PLACE_BLOCKED_NEARING : PLACE_BLOCKED;
        turnAside(at, isNearing ? slowTurn : ZHUANJIAO);
        if (isNearing) stayBehind(at);
        return;
    }
    cvamerastate = FREE;
    for (int sample = 1; sample <= samples; ++sample)
        if (!isWalkable(next_ + sight * (double(sample) / samples), eye)) {
            cvamerastate = isNearing ? SIGHT_BLOCKED_NEARING : SIGHT_BLOCKED;
            return turnAside(at, ZHUANJIAO);
        }
}

// Turns the camera, and brings it nearer until it stands over ground. Where there is none, nothing changes.
void CameraAuto::turnAside(const Vec3& at, double degrees)
{
    auto tried = turned(offset.goal, bearingChange_ > 0 ? -degrees : degrees);
    for (int trial = 0; trial < mostTrials; ++trial) {
        if (const auto spot = framed(at) - tried; isWalkable(spot, next_)) {
            offset.now = offset.goal = tried;
            fixdest = spot;
            return;
        }
        tried.x *= shrinking;
        tried.z *= shrinking;
    }
}

void CameraAuto::stayBehind(const Vec3& at)
{
    offset.now.x = offset.goal.x = at.x - fixdest.x;
    offset.now.z = offset.goal.z = at.z - fixdest.z;
}

// --- The player's attacks

void CameraAuto::OnGameComplete()
{
    if (const auto master = SceneObject::master.lock(); master && config_["shake"].truthy())
        master->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &CameraAuto::attackcamera));
}

void CameraAuto::attackcamera(const rt::Event& event)
{
    const auto action = event.data["newAction"].text();
    const bool isAttack = action.find("attack") != action.npos || action.find("tiaofei") != action.npos;
    if (stopshake || !isAttack || isDipping_ || !(rt::random() > rt::toNumber(config_["shakenum"]))) return;

    const bool isAtRest = offset.now.x == offset.goal.x && offset.now.z == offset.goal.z;
    if (rt::random() < reactionChance && !isCoolingDown_ && (isAtRest || curpower_ > ATTACKOFFSET)) return dip();
    if (rt::random() < reactionChance) curcamerashake_ = rt::make<CameraShake>(rt::Ref(this), 5, 100);
}

void CameraAuto::dip()
{
    isDipping_ = isCoolingDown_ = true;
    DelayExec::DelayCall(dipSteps, rt::handler(this, [this, before = offset.now] {
                             SetOffset({before, 500, true});
                             isDipping_ = false;
                         }));
    DelayExec::DelayCall(shixian, rt::handler(this, [this] { isCoolingDown_ = false; }));
    SetOffset({offset.now * attackbl, 1000, true}, ATTACKOFFSET);
}

} // namespace game::world
