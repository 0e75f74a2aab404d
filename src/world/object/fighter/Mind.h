// What a fighter's mind goes by (see finiteStateMachine/): his character, and where he watches, keeps and follows.
// Level data set most of it by name. All distances but guardDis are squared.
#pragma once

#include "runtime/value/Value.h"
#include "world/object/Actions.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

class Mind
{
public:
    explicit Mind(SceneObject& fighter) : fighter_(fighter) {}
    static NamedFields<Mind> named();

    rt::Value charCfg;     // his character; without one he has no mind
    rt::Value activeAreas; // {x, z, width, depth} from their lowest corner
    rt::Value markV3d;     // where the level put him
    double guardDis = 0, warnDis = 400 * 400, attackDis = 1800 * 1800, showradius = 3000 * 3000;

    // --- Gangs wake together
    std::string sGangId;
    rt::Value comGangArr;                                                                // those that wake with him
    bool isWoken() const { return isGangAttack_ != 0; }                                  // by others
    void countWoken(int change) { isGangAttack_ = std::max(isGangAttack_ + change, 0); } // he may have come later

    // Each frame. Far from the player's side he rests, and nearer to it he gives the alarm.
    void lookAround(int frame);

    static constexpr double noDistance = 1e10;
    double getDistance();                                  // to the nearest of the player's side
    double getSuperEnemyDistance();                        // to the enemy whom he is after
    bool measuresOnly() const { return ignoMonsterWarn_; } // he gives no alarm

private:
    SceneObject& fighter_;
    std::vector<rt::Weak<SceneObject>> masterObjTmpArr_; // the player's side, as long as somebody of them lives
    double minSuperEnemyDis_ = notGiven, minMasterDis_ = notGiven;
    int isGangAttack_ = 0; // how many have woken his gang
    bool ignoMonsterWarn_ = false;
};

} // namespace game::world
