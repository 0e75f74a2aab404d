// A character: a row of "fight/config/monsterChar". Shares and chances run from 0 to 1, times are steps.
//
//     reactionRate, rRateFloatRange   how soon it makes up its mind, and how evenly
//     bravery, reckless               its will to strike; the second one whatever the odds
//     bDShieldPr, bDAttBackPr         the chances that it is shielded, and that it strikes back, after being thrown
//     sneakAtt                        0: as the level says, 1: it strikes from behind, 2: never
//     aiPlusWorked                    0: difficulty does not change it
//     guardAreaScale                  the factor of the distance at which it notices enemies
//     ctrlMode                        "normal": it waits for its turn to strike. "boss": it does not. "hunt": it also
//                                     goes looking for enemies, along the level's target points
//     keepFrom, keepTo                the distances at which it waits
//     maxEnergy, energyRate           what its attacks use up
//     nextChar                        {lifeBelow, name} or {lifeBelow, index}: who it becomes at that share of its life
//     combos                          its attacks: {name, keys, minDis, maxDis, costEnergy, coolDown, weight, minNear,
//                                     condition}. Keys are pairs: a key, and the steps until the next
#pragma once

#include "runtime/value/Value.h"

namespace game::finiteStateMachine {

struct ActCmb
{
    explicit ActCmb(const rt::Value& row);

    std::string curActCmbName;
    std::vector<std::pair<std::string, int>> keys;
    double minDis, maxDis, costEnergy, weight;
    int coolDown, minNear; // the second one: so many enemies must be near
    rt::Value condition;   // on the fighter
};

struct RChar
{
    explicit RChar(const rt::Value& row);
    int goNextChar(double lifeShare) const { return lifeShare < lifeBelow ? nextIndex : -1; }

    double reactionRate, rRateFloatRange, bravery, reckless, intelligent, bDShieldPr, bDAttBackPr, guardAreaScale;
    double keepFrom, keepTo, maxEnergy, energyRate, lifeBelow;
    int sneakAtt, aiPlusWorked, nextIndex;
    std::string ctrlMode;
    std::vector<ActCmb> combos;
};

// The characters of one role: those of {charNum, char0, char1, ...}, or one row with those that it names in turn.
class AcdCharGroup
{
public:
    bool reset(const rt::Value& charObject); // whether that is another one than before
    std::shared_ptr<const RChar> getRoleIndexChar(int index) const;

private:
    rt::Value object_;
    std::vector<std::shared_ptr<RChar>> characters_;
};

} // namespace game::finiteStateMachine
