#include "world/object/fighter/Grip.h"

#include "world/lib/Collision.h"
#include "world/lib/MathFun.h"
#include "world/object/SceneObject.h"

namespace game::world {

NamedFields<Grip> Grip::named()
{
    static constexpr NamedField<Grip> fields[] = {{"catchOffsetX", &Grip::catchOffsetX_},
                                                  {"catchOffsetY", &Grip::catchOffsetY_},
                                                  {"catchOffsetZ", &Grip::catchOffsetZ_}};
    return fields;
}

void Grip::BeCatch(const rt::Ref<SceneObject>& catcher, const Vec3& offset)
{
    if (const auto last = catchMaster(); last && last != catcher) last->grip.catchSlave_ = {};
    catchMaster_ = catcher;
    const auto held = offset + Collision::pointOf(fighter_.totalData()["fight"]["beCatchOffset"]);
    catchOffsetX_ = held.x;
    catchOffsetY_ = held.y;
    catchOffsetZ_ = held.z;
    fighter_.journey.StopAutoMove();
    fighter_.hold(SceneObject::CAUGHT);
    fighter_.dispatchEvent(WorldEvent::BE_CATCH);
}

void Grip::Drop()
{
    const auto caught = std::exchange(catchSlave_, {}).lock();
    if (!caught) return;
    caught->grip.catchMaster_ = {};
    caught->motion.JumpVec({.speed = 0, .weight = -5});
    if (caught->isAlive()) caught->PlayAction(Actions::ACTION_PICKUP_THROW);
    caught->hold(SceneObject::CAUGHT, false);
    if (fighter_.isStanding() || fighter_.isRunning())
        fighter_.PlayAction(fighter_.isStanding() ? Actions::ACTION_READY : Actions::ACTION_RUN);
}

void Grip::letGo()
{
    if (const auto caught = std::exchange(catchSlave_, {}).lock()) {
        caught->grip.catchMaster_ = {};
        caught->hold(SceneObject::CAUGHT, false);
    }
    if (const auto catcher = std::exchange(catchMaster_, {}).lock()) catcher->grip.catchSlave_ = {};
}

// --- Each step

void Grip::moveCaught() const
{
    static constexpr std::tuple<const char*, const char*, double Grip::*> offsets[] = {
        {"catchOffsetX", "x", &Grip::catchOffsetX_},
        {"catchOffsetY", "y", &Grip::catchOffsetY_},
        {"catchOffsetZ", "z", &Grip::catchOffsetZ_}};
    const auto caught = catchSlave();
    if (!caught) return;
    for (const auto& [key, axis, field] : offsets)
        if (const auto offset = fighter_.currentData()[key]; !offset.isNothing())
            caught->grip.*field = rt::toNumber(offset) + caught->totalData()["fight"]["beCatchOffset"][axis].number();
}

void Grip::follow(const SceneObject& catcher) const
{
    const double facing = fighter_.actionAngle();
    const auto offset = MathFun::ahead(facing, catchOffsetX_) + MathFun::ahead(facing - 90, catchOffsetZ_);
    if (facing != catcher.actionAngle()) fighter_.turnTo(catcher.actionAngle());
    fighter_.SetPosition(catcher.position() + offset + Vec3(0, catchOffsetY_, 0));
}

} // namespace game::world
