#include "world/object/fighter/Riding.h"

#include "runtime/scene/Pools.h"
#include "runtime/value/Random.h"
#include "world/World.h"
#include "world/manager/HighLightManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr auto SADDLE = "Bone_Saddle", SHANGMA = "shangmaHorse", usualSeat = "readyHorse", horseEnding = "Horse";

} // namespace

NamedFields<Riding> Riding::named()
{
    static constexpr NamedField<Riding> fields[] = {{"canRide", &Riding::canRide_},
                                                    {"isCanOutRide", &Riding::isCanOutRide_},
                                                    {"rideOnlyReady", &Riding::rideOnlyReady_},
                                                    {"rideNoScale", &Riding::rideNoScale_},
                                                    {"rideHorseReady", &Riding::rideHorseReady_}};
    return fields;
}

void Riding::Release()
{
    if (const auto rider = human()) rider->riding.setHorse(nullptr);
    setHorse(nullptr);
    if (saddleScale_) rt::scene::Pools::containers().giveBack(std::exchange(saddleScale_, nullptr));
}

// --- Up and down

void Riding::setHorse(const rt::Ref<SceneObject>& horse)
{
    if (horse == horse_) return;
    const rt::Ref<SceneObject> alive(&fighter_);
    auto next = horse;
    fighter_.journey.StopAutoMove();
    if (const auto old = std::exchange(horse_, nullptr)) {
        if (old->HasMethod(fighter_.xrayMethod())) old->RemoveMethod(fighter_.xrayMethod());
        old->riding.setHuman(nullptr);
        fighter_.SetPosition(old->position(), true, true);
        fighter_.motion.MoveTo(old->motion.destpos());
    }
    if (const auto other = next ? next->human() : nullptr) other->riding.setHorse(nullptr);
    if (next && !(fighter_.valid() && next->valid())) next = nullptr; // a listener has taken one of the two away

    horse_ = next;
    if (next) next->riding.setHuman(alive);
    fighter_.outfit.SetPropVisible(!next, bool(next));
    fighter_.dispatchEvent(WorldEvent::RIDE_HORSE, next);
}

void Riding::setHuman(const rt::Ref<SceneObject>& rider)
{
    if (const auto last = std::exchange(human_, rider).lock()) letDown(*last);
    if (rider) {
        seat(*rider);
        groupBeforeRide_ = fighter_.groupID();
        fighter_.setGroupID(rider->groupID());
        fighter_.setBeAttacked(fighter_.isOnMastersSide());
    }
    fighter_.motion.igoreHeightArea = !rider;
    fighter_.setHighLightShadow(canBeRide() ? HighLightManager::aroundHorse : 0);
    fighter_.dispatchEvent(WorldEvent::RIDE, rider);
}

void Riding::letDown(SceneObject& rider) const
{
    rider.igorePos = false;
    // The rider plays the horse's action if he has one of that name, and else stands ready. He must not stay seated in
    // the air.
    rider.PlayAction(rider.HasAction(fighter_.action()) ? fighter_.action() : Actions::ACTION_READY,
                     {.angle = double(fighter_.angle())});
    if (World::defaultView && rider.pointer()) World::defaultView->scene()->addChild(rider.pointer());
    fighter_.motion.Stop();
    fighter_.setGroupID(groupBeforeRide_);
    fighter_.setBeAttacked(0);
}

void Riding::seat(SceneObject& rider)
{
    if (rider.xrayMethod()) fighter_.AddMethod(rider.xrayMethod()); // or he would count as hidden behind his horse
    const auto seats = fighter_.totalData()["fight"]["humanReadyAction"];
    rider.riding.rideHorseReady_ =
        rt::toText((seats.isArray() ? seats[rt::randomIndex(seats.size())] : seats).orFalsy(usualSeat));
    auto saddle = fighter_.carried.GetSkeletonPoseSprite(SADDLE);
    if (!saddle) saddle = fighter_.pointer();
    if (rider.riding.rideNoScale_) {
        if (!saddleScale_) saddleScale_ = rt::scene::Pools::containers().take();
        saddleScale_->setScale(1 / fighter_.scaleX(), 1 / fighter_.scaleX(), 1 / fighter_.scaleX());
        saddle->addChild(saddleScale_);
        saddle = saddleScale_;
    }
    rider.igorePos = true;
    rider.pointer()->setPosition({});
    saddle->addChild(rider.pointer());
    rider.PlayAction(std::string(rider.action()), {.angle = 0});
    rider.SetPosition(fighter_.position(), true, true);
    if (rider.HasAction(SHANGMA)) rider.riding.PlayOnHorseback(SHANGMA, {.angle = 0, .times = ActionPlay::ONCE});
}

void Riding::setCanBeRide(bool can)
{
    canBeRide_ = can;
    if (!can) return;
    fighter_.setHighLightShadow(human() ? 0 : HighLightManager::aroundHorse);
    fighter_.motion.igoreHeightArea = !human();
}

void Riding::takeBody()
{
    canRide_ = fighter_.HasAction("readySideHorse");
    if (canRide_) rideOnlyReady_ = rideNoScale_ = true;
    if (const auto rider = human()) seat(*rider);
    if (horse_) horse_->riding.seat(fighter_);
}

// --- Actions

std::string Riding::lead(const std::string& wanted, ActionPlay& how)
{
    const auto action = horse_ && !isSuiHorse_ ? leadHorse(wanted, how) : wanted;
    if (const auto rider = human(); rider && rider->riding.rideOnlyReady_) leadRider(*rider, action);
    return action;
}

bool Riding::PlayOnHorseback(const std::string& action, const ActionPlay& how)
{
    const bool was = std::exchange(isSuiHorse_, true), began = fighter_.PlayAction(action, how);
    isSuiHorse_ = was;
    return began;
}

// Has the horse play its part, and gives what is left for the rider.
std::string Riding::leadHorse(std::string action, ActionPlay& how)
{
    const auto horse = horse_;
    action = action.substr(0, action.rfind(horseEnding));
    if (action == Actions::ACTION_WALK && !horse->HasAction(action)) action = Actions::ACTION_RUN;

    auto ofHorse = action;
    if (const auto mounted = fighter_.totalData()["baseAct"][action + horseEnding]; mounted.truthy()) {
        const auto afterTurn = std::exchange(zdhorseaction_, {});
        ofHorse = rt::toText(mounted["horseAction"].orFalsy(afterTurn.empty() ? action : afterTurn));
    }
    if (!horse->HasAction(ofHorse)) ofHorse = horse->action();
    const bool isBusy = rideOnlyReady_ && !horse->isStanding() && !horse->isRunning();
    if (!SceneObject::isIn(Actions::READY_ACTIONS, ofHorse) || !(isBusy || fighter_.motion.IsHorMoving())) {
        auto along = how;
        along.callback = {};
        horse->PlayAction(ofHorse, along);
    }

    if (horse_ && action == SceneObject::ACTION_PICKUP && isCanOutRide_) {
        how.angle = rt::finiteOr(how.angle, horse->angle());
        setHorse(nullptr);
    }
    if (!horse_) return action;
    how.angle = 0; // a rider turns with his saddle
    if (rideOnlyReady_) return rideHorseReady_;
    return fighter_.HasAction(action + horseEnding) ? action + horseEnding : action;
}

void Riding::leadRider(SceneObject& rider, const std::string& action) const
{
    if (action == Actions::ACTION_READY)
        rider.riding.PlayOnHorseback(std::string(rider.riding.rideHorseReady_), {.beginFrame = -1});
    if (action != SceneObject::ACTION_PICKUP || !rider.riding.isCanOutRide_) return;
    const double facing = fighter_.angle();
    rider.riding.setHorse(nullptr); // first, since dismounting has him play what his horse plays
    rider.PlayAction(action, {.angle = facing});
}

} // namespace game::world
