#include "finiteStateMachine/arcadeFight/acdCtrl/AcdFight.h"

namespace game::finiteStateMachine {

namespace {

constexpr std::pair<std::string_view, ActionKey> actionBeginnings[] = {{"hit", ActionKey::beaten},
                                                                       {"pickUp", ActionKey::beThrown},
                                                                       {"die", ActionKey::canDoNothing},
                                                                       {"lie", ActionKey::canDoNothing},
                                                                       {"stun", ActionKey::canDoNothing}};

// One name for every signature: a role never forgets the values of other names, and would swallow their return.
const rt::Key signatureKey{"FS"}, orderKey{"order"};

// It also lets go of the attack: a blow may have come before the release, and a key that stays down goes on striking.
rt::Value stick(const Vec3& way, const rt::Value& signature)
{
    const auto pushed = [](double value) { return rt::record({{"isPressed", value > 0}, {"value", value}}); };
    return rt::record({{signatureKey, rt::record({{orderKey, signature}})},
                       {"right", pushed(way.x)},
                       {"left", pushed(-way.x)},
                       {"up", pushed(way.z)},
                       {"down", pushed(-way.z)},
                       {"attack", rt::record({{"isPressed", false}})}});
}

} // namespace

void AcdFightCoef::resetAcdFightCoef(double difficulty)
{
    const double degree = std::clamp(difficulty, 0.0, 5.0);
    reActRateCoef = 1 + 0.1 * degree;
    braveryCoef = 1 + 0.25 * degree;
    bDShieldCoef = 0.02 * degree;
    bDAttBackCoef = 0.1 * degree;
    mostAttackers = degree < 1 ? 2 : 3;
}

ActionKey getActionKeyFromActName(std::string_view action)
{
    if (SceneObject::isIn(world::Actions::READY_ACTIONS, action)) return ActionKey::ready;
    if (SceneObject::isIn(world::Actions::RUN_ACTIONS, action)) return ActionKey::move;
    for (const auto& [beginning, key] : actionBeginnings)
        if (action.starts_with(beginning)) return key;
    return ActionKey::other;
}

rt::Value KeyBoardCtrl::getDoNothingCtrl() { return stick({}, "rest"); }

rt::Value KeyBoardCtrl::moving(double angle, double power)
{
    const double whole = std::round(angle);
    return stick(MathFun::ahead(whole, power), 1000 * (whole + 1) + power);
}

rt::Value KeyBoardCtrl::withKey(const rt::Value& ctrl, const std::string& key, bool isPressed)
{
    ctrl.set(key, rt::record({{"isPressed", isPressed}}));
    ctrl[signatureKey].set(orderKey, rt::textOf(key, " ", AcdFightTimer::gameRTime));
    return ctrl;
}

} // namespace game::finiteStateMachine
