// Horse and rider. Either may be any fighter: a rider has a horse, and a horse its human. They go together, and an
// action that the rider is asked for is divided between the two.
#pragma once

#include "runtime/scene/Container.h"
#include "world/object/Actions.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

class Riding
{
public:
    explicit Riding(SceneObject& fighter) : fighter_(fighter) {}
    static NamedFields<Riding> named();
    void Release();

    const rt::Ref<SceneObject>& horse() const { return horse_; } // none on foot
    void setHorse(const rt::Ref<SceneObject>& horse);
    rt::Ref<SceneObject> human() const { return human_.lock(); } // his rider
    bool canBeRide() const { return canBeRide_ && !human(); }
    void setCanBeRide(bool can);
    bool canRide() const { return canRide_; }
    bool rideOnlyReady() const { return rideOnlyReady_; } // he keeps one pose in the saddle

    // --- Actions
    bool PlayOnHorseback(const std::string& action, const ActionPlay& how = {}); // of which the horse knows nothing
    std::string lead(const std::string& wanted, ActionPlay& how); // the others play their parts; what is left for him
    void noteTurn(const std::string& action) { zdhorseaction_ = action; } // which the horse is then to play

    void takeBody(); // a new one: he may have come together with the other before it was there

private:
    std::string leadHorse(std::string action, ActionPlay& how);
    void leadRider(SceneObject& rider, const std::string& action) const;
    void setHuman(const rt::Ref<SceneObject>& rider);
    void letDown(SceneObject& rider) const;
    void seat(SceneObject& rider);

    SceneObject& fighter_;
    rt::Ref<SceneObject> horse_;
    rt::Weak<SceneObject> human_;
    rt::Ref<rt::scene::Container> saddleScale_;
    std::string groupBeforeRide_, zdhorseaction_;
    bool canBeRide_ = false, isSuiHorse_ = false;

    bool canRide_ = false, isCanOutRide_ = true; // the second one: he can be thrown off
    bool rideOnlyReady_ = false, rideNoScale_ = false;
    std::string rideHorseReady_; // his pose in the saddle
};

} // namespace game::world
