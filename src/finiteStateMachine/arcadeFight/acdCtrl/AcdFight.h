// What all minds share: their clock, what the level's difficulty does to them, and the words of their orders.
#pragma once

#include "world/lib/MathFun.h"
#include "world/object/SceneObject.h"

namespace game::finiteStateMachine {

using rt::scene::Vec3;
using world::MathFun;
using world::SceneObject;

struct AcdFightTimer
{
    static inline int gameRTime = 0; // steps of the minds in this level
};

struct AcdFightCoef
{
    static void resetAcdFightCoef(double difficulty); // from 0; beyond 5 nothing grows

    static inline double reActRateCoef = 1, braveryCoef = 1, bDShieldCoef = 0, bDAttBackCoef = 0;
    static inline int mostAttackers = 2; // of one kind of weapon, at one enemy
    static inline bool caseCanAttOnBack = true;
};

struct AcdCamara
{
    static inline rt::Point size{800, 1000}; // of the ground that the player sees
};

enum class ActionKey
{
    ready,
    move,
    beaten,
    beThrown,
    canDoNothing,
    other
};
ActionKey getActionKeyFromActName(std::string_view action);

// Each order bears a signature, by which one that repeats the last is known.
struct KeyBoardCtrl
{
    static rt::Value getDoNothingCtrl();
    static rt::Value moving(double angle, double power);
    static rt::Value withKey(const rt::Value& ctrl, const std::string& key, bool isPressed);
};

} // namespace game::finiteStateMachine
