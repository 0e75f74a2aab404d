// Which action a fighter really plays, what that action allows, and how rider and horse come together.
#include "world/object/SceneObject.h"

#include "runtime/scene/Pools.h"
#include "runtime/value/Random.h"
#include "world/World.h"
#include "world/input/HandleInputBase.h"
#include "world/manager/HighLightManager.h"

namespace game::world {

namespace {

constexpr auto SADDLE = "Bone_Saddle", SHANGMA = "shangmaHorse", usualSeat = "readyHorse", horseEnding = "Horse";
constexpr int attackStance = 2;
constexpr double levelWithin = 20; // an enemy who stands higher or lower than this is aimed at so

bool isZero(const rt::Value& flag) { return !flag.isNothing() && !flag.truthy(); }

std::string eitherPose(const std::string& action, const std::string& standing, const std::string& moving)
{
    if (SceneObject::isIn(Actions::READY_ACTIONS, action)) return standing;
    return SceneObject::isIn(Actions::RUN_ACTIONS, action) ? moving : action;
}

void lendAreas(const rt::Value& logic, const SceneObject::AreaChange& change)
{
    const auto lent = logic[change.srcType];
    if (!logic[change.destType].isArray()) logic.set(change.destType, rt::array());
    if (logic[change.destType].indexOf(lent[lent.size() - 1]) < 0) logic[change.destType].append(lent);
}

void takeAreasBack(const rt::Value& logic, const SceneObject::AreaChange& change)
{
    const auto lent = logic[change.srcType], areas = logic[change.destType];
    int last = areas.size() - 1;
    while (last >= 0 && areas[last] != lent[lent.size() - 1])
        --last;
    for (int i = last; i >= 0 && i > last - lent.size(); --i)
        areas.removeAt(i);
}

} // namespace

// --- The action that fits

bool SceneObject::PlayAction(const std::string& wanted, const ActionPlay& given)
{
    const rt::Ref<SceneObject> alive(this);
    auto how = given;
    auto action = horse_ && !isSuiHorse_ ? leadHorse(wanted, how) : wanted;
    if (const auto rider = human(); rider && rider->rideOnlyReady) leadRider(*rider, action);
    action = inStance(inPose(action));

    if (action != action_) isNowActionCrit = attributes.crit() > rt::random();
    const bool began = DisplayObject::PlayAction(action, how);
    if (began && action == SKILL1) skills.beginWushuang();
    return began;
}

bool SceneObject::PlayOnHorseback(const std::string& action, const ActionPlay& how)
{
    const bool was = std::exchange(isSuiHorse_, true), began = PlayAction(action, how);
    isSuiHorse_ = was;
    return began;
}

// Has the horse play its part, and gives what is left for the rider.
std::string SceneObject::leadHorse(std::string action, ActionPlay& how)
{
    const auto horse = horse_;
    action = action.substr(0, action.rfind(horseEnding));
    if (action == ACTION_WALK && !horse->HasAction(action)) action = ACTION_RUN;

    auto ofHorse = action;
    if (const auto mounted = totalData()["baseAct"][action + horseEnding]; mounted.truthy()) {
        const auto afterTurn = std::exchange(zdhorseaction_, {});
        ofHorse = rt::toText(mounted["horseAction"].orFalsy(afterTurn.empty() ? action : afterTurn));
    }
    if (!horse->HasAction(ofHorse)) ofHorse = horse->action();
    const bool isBusy = rideOnlyReady && !horse->isStanding() && !horse->isRunning();
    if (!isIn(READY_ACTIONS, ofHorse) || !(isBusy || motion.IsHorMoving())) {
        auto along = how;
        along.callback = {};
        horse->PlayAction(ofHorse, along);
    }

    if (horse_ && action == ACTION_PICKUP && isCanOutRide) {
        how.angle = rt::finiteOr(how.angle, horse->angle());
        setHorse(nullptr);
    }
    if (!horse_) return action;
    how.angle = 0; // a rider turns with his saddle
    if (rideOnlyReady) return rideHorseReady;
    return HasAction(action + horseEnding) ? action + horseEnding : action;
}

void SceneObject::leadRider(SceneObject& rider, const std::string& action)
{
    if (action == ACTION_READY) rider.PlayOnHorseback(std::string(rider.rideHorseReady), {.beginFrame = -1});
    if (action != ACTION_PICKUP || !rider.isCanOutRide) return;
    const double facing = angle();
    rider.setHorse(nullptr); // first, since dismounting has him play what his horse plays
    rider.PlayAction(action, {.angle = facing});
}

std::string SceneObject::inPose(const std::string& action) const
{
    if (interest) return eitherPose(action, "K_show_village0_readySide", "K_show_village0_run");
    return catchSlave.lock() ? eitherPose(action, ACTION_READYCATCH, ACTION_WALK_CATCH) : action;
}

std::string SceneObject::inStance(const std::string& action) const
{
    const auto blow = input_ ? input_->GetNowAttactAction() : std::string();
    if (blow.empty() || (attacState != attackStance && currentData()["attacState"] != attackStance)) return action;
    const auto aiming = eitherPose(action, blow + "_readySide", blow + "_walk");
    const auto enemy = handleInput() ? handleInput()->targetEnemy() : nullptr;
    const double above = enemy ? enemy->y() + enemy->bodyExtY - y() : 0;
    const auto slanted = aiming + (above > 0 ? "_up" : "_down");
    return std::abs(above) > levelWithin && HasAction(slanted) ? slanted : aiming;
}

// --- What the action allows. A frame's word counts before that of its action.

bool SceneObject::playerControlMove() const
{
    if (horse_ && rideOnlyReady) return horse_->playerControlMove();
    return currentData()["playerFrameControlMove"].orElse(actionRecord()["playerControlMove"]).truthy();
}

bool SceneObject::isOwnBreakOff() const
{
    return !isZero(currentData()["breakoff_self"].orElse(actionRecord()["breakoff_action_self"]));
}

bool SceneObject::isBreakOff() const { return isOwnBreakOff() && (!horse_ || !rideOnlyReady || horse_->isBreakOff()); }

bool SceneObject::isSkillBreakOff() const
{
    const auto rule = currentData()["breakoff_self_skill"].orElse(actionRecord()["breakoff_action_self_skill"]);
    return rule.isNothing() ? !fixedBody && !motion.IsJumping() && !isIn(PICKUP_ACTIONS, action_) : rule.truthy();
}

bool SceneObject::isSuoDiAngle() const
{
    return !isStanding() && !isRunning() && action_ != SKILL2 && !actionRecord()["noSuoDiAngle"].truthy();
}

bool SceneObject::currentBreakOffEnemy() const
{
    return breakOffEnemy && !isZero(currentData()["breakoff_enmy"]) &&
           !isZero(actionRecord()["breakoff_action_enmy"]) && rt::random() <= breakOffEnemyWeight;
}

void SceneObject::ChangeAreaType(const AreaChange& change) const { forAreaFrames(change, &lendAreas); }

void SceneObject::RestoreAreaType(const AreaChange& change) const { forAreaFrames(change, &takeAreasBack); }

void SceneObject::forAreaFrames(const AreaChange& change, void (*visit)(const rt::Value&, const AreaChange&)) const
{
    const auto record = totalData()["baseAct"][change.action];
    for (const auto& angle : (std::isnan(change.angle) ? record["angleList"] : rt::array({change.angle})).items())
        for (int index = 0; const auto& frame : record[rt::textOf("show_", angle)].items())
            if ((index++ == change.frame || change.frame < 0) && frame["fight"][change.srcType].size() > 0)
                visit(frame["fight"], change);
}

// --- Riding

void SceneObject::setHorse(const rt::Ref<SceneObject>& horse)
{
    if (horse == horse_) return;
    const rt::Ref<SceneObject> alive(this);
    auto next = horse;
    journey.StopAutoMove();
    if (const auto old = std::exchange(horse_, nullptr)) {
        if (old->HasMethod(xrayMethod())) old->RemoveMethod(xrayMethod());
        old->setHuman(nullptr);
        SetPosition(old->position(), true, true);
        motion.MoveTo(old->motion.destpos());
    }
    if (const auto other = next ? next->human() : nullptr) other->setHorse(nullptr);
    if (next && !(valid() && next->valid())) next = nullptr; // a listener has taken one of the two away

    horse_ = next;
    if (next) {
        if (HasMethod(xrayMethod())) next->AddMethod(xrayMethod());
        next->setHuman(alive);
    }
    outfit.SetPropVisible(!next, bool(next));
    dispatchEvent(WorldEvent::RIDE_HORSE, next);
}

void SceneObject::setHuman(const rt::Ref<SceneObject>& rider)
{
    if (const auto last = std::exchange(human_, rider).lock()) letDown(*last);
    if (rider) {
        seat(*rider);
        groupBeforeRide_ = groupID_;
        setGroupID(rider->groupID());
        isBeAttacked = isBeAttackedOrg = isOnMastersSide();
    }
    motion.igoreHeightArea = !rider;
    setHighLightShadow(canBeRide() ? HighLightManager::aroundHorse : 0);
    dispatchEvent(WorldEvent::RIDE, rider);
}

void SceneObject::letDown(SceneObject& rider)
{
    rider.igorePos = false;
    // The rider plays the horse's action if he has one of that name, and else stands ready. He must not stay seated in
    // the air.
    rider.PlayAction(rider.HasAction(action_) ? action_ : ACTION_READY, {.angle = double(angle())});
    if (World::defaultView && rider.pointer()) World::defaultView->scene()->addChild(rider.pointer());
    motion.Stop();
    setGroupID(groupBeforeRide_);
    isBeAttacked = isBeAttackedOrg = 0;
}

void SceneObject::seat(SceneObject& rider)
{
    const auto seats = totalData()["fight"]["humanReadyAction"];
    rider.rideHorseReady =
        rt::toText((seats.isArray() ? seats[rt::randomIndex(seats.size())] : seats).orFalsy(usualSeat));
    auto saddle = GetSkeletonPoseSprite(SADDLE);
    if (!saddle) saddle = pointer();
    if (rider.rideNoScale) {
        if (!saddleScale_) saddleScale_ = rt::scene::Pools::containers().take();
        saddleScale_->setScale(1 / scaleX(), 1 / scaleX(), 1 / scaleX());
        saddle->addChild(saddleScale_);
        saddle = saddleScale_;
    }
    rider.igorePos = true;
    rider.pointer()->setPosition({});
    saddle->addChild(rider.pointer());
    rider.PlayAction(std::string(rider.action()), {.angle = 0});
    rider.SetPosition(position(), true, true);
    if (rider.HasAction(SHANGMA)) rider.PlayOnHorseback(SHANGMA, {.angle = 0, .times = 0});
}

void SceneObject::setCanBeRide(bool can)
{
    canBeRide_ = can;
    if (!can) return;
    setHighLightShadow(human() ? 0 : HighLightManager::aroundHorse);
    motion.igoreHeightArea = !human();
}

} // namespace game::world
