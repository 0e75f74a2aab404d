#include "finiteStateMachine/arcadeFight/object/BaseObject.h"

#include "finiteStateMachine/arcadeFight/map/WarGroundMap.h"
#include "runtime/value/Text.h"
#include "world/lib/Collision.h"
#include "world/object/Master.h"

namespace game::finiteStateMachine {

namespace {

constexpr int stepsLookedAhead = 5, stepsBetweenLooksAhead = 15, stepsBetweenCameraTests = 30;
constexpr double noRole = 999999999, aroundPost = 250;

} // namespace

BaseObject::BaseObject(const rt::Ref<SceneObject>& fighter)
    : roleClass(fighter),
      roleTag(fighter->id),
      firstPlace_(fighter->position())
{}

void BaseObject::runCFrameRBDClass()
{
    const auto& fighter = *roleClass;
    // A rider may keep one pose in the saddle, whatever he has his horse do.
    const auto& doer = fighter.horse() && fighter.riding.rideOnlyReady() ? *fighter.horse() : fighter;
    const int time = AcdFightTimer::gameRTime;
    const auto* before = curRDClass().caseAcitve ? &curRDClass() : nullptr;
    auto& record = ring_[current_ = (current_ + 1) % ring_.size()];
    caseFirstRecord = !before;
    if (time % stepsBetweenCameraTests == 0) roleInCamara_ = fighter.isInFrustum();

    const auto follow = [&](auto member, const auto& now) {
        (record.*member).follow(now, before ? &(before->*member) : nullptr);
    };
    record = {.caseAcitve = true,
              .curZoneIndex = time,
              .curSpeedV3d = before ? fighter.position() - before->curVector3d.value : Vec3(),
              .life = rt::toInt(fighter.life()),
              .maxLife = rt::toInt(fighter.maxLife()),
              .speed = fighter.motion.speed(),
              .maxSpeed = fighter.motion.maxSpeed()};
    follow(&RRecordClass::curVector3d, fighter.position());
    follow(&RRecordClass::hitTimes, fighter.hitTimes());
    follow(&RRecordClass::beatenTimes, fighter.tally.hitedTimes());
    follow(&RRecordClass::curDirect, fighter.angle());
    follow(&RRecordClass::curActionKey, getActionKeyFromActName(doer.action()));
    follow(&RRecordClass::caseInAtvArea, caseInvadeDomain(fighter.position()));
    follow(&RRecordClass::caseInCamara, roleInCamara_);

    // Of the ground alone: the map's own test would have a heavy fighter push others by a step that he never takes.
    if (time % stepsBetweenLooksAhead == 0)
        nextV3dState = fighter.motion.ignoreMapHeight ||
                       WarGroundMap::isClear(place(), place() + record.curSpeedV3d * stepsLookedAhead);
    teamId = fighter.groupID().empty() ? "neutrality" : fighter.groupID();
    acceptCtrl = fighter.totalData().truthy() &&
                 (fighter.playerControlMove() || fighter.isBreakOff() || fighter.isSkillBreakOff());
    canBeAtked = fighter.isBeAttacked;
    bodyScale = rt::finiteOr(fighter.boundScale, 1);
    caseUMaster = SceneObject::master.lock() == roleClass;
    if (WarGroundMap::reachNextGuideCd(nextGuideCdIndex, place())) ++nextGuideCdIndex;
}

const RRecordClass* BaseObject::getOffsetTimeRecord(int offset) const
{
    if (offset < 0 || offset > MAX_RDCLASS_NUM) return nullptr;
    const auto& record = ring_[(current_ + 1 + ring_.size() - std::size_t(offset)) % ring_.size()];
    return record.caseAcitve ? &record : nullptr;
}

double BaseObject::getDistance2FromRole(const BaseObject* role) const
{
    return role ? MathFun::distance2(place(), role->place()) : noRole;
}

Vec3 BaseObject::myInitV3d() const
{
    return roleClass->mind.markV3d.truthy() ? world::Collision::pointOf(roleClass->mind.markV3d) : firstPlace_;
}

bool BaseObject::caseInvadeDomain(const Vec3& where) const
{
    for (const auto& area : roleClass->mind.activeAreas.items())
        if (world::SimpleGeometry::CasePointInRect(where.x, where.z, area["x"].number(), area["z"].number(),
                                                   area["width"].number(), area["depth"].number()))
            return true;
    return roleClass->mind.activeAreas.size() == 0 && MathFun::groundDistance(where, myInitV3d()) < aroundPost;
}

// --- Its fighter

rt::Value BaseObject::getSceneObjectData(const std::string& path)
{
    if (path.empty() || failedPaths_.contains(path)) return nullptr;
    rt::Value reached = roleClass;
    for (const auto& name : rt::split(path, ".")) {
        const auto object = reached.as<rt::Object>();
        reached = object ? object->get(name) : reached[name];
    }
    if (reached.isNothing() && path.find('.') != path.npos) failedPaths_.insert(path);
    return reached.orElse(nullptr);
}

void BaseObject::reportDoCCtrl(const rt::Value& mark) const
{
    if (mark.truthy()) roleClass->SetFutureShowState(mark);
}

void BaseObject::setDirectArrow(int angle, bool show) const
{
    if (const auto hero = rt::refCast<world::Master>(roleClass); hero && show) hero->ShowMoveAngle(angle);
}

} // namespace game::finiteStateMachine
