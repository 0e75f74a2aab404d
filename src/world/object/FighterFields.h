// The plain fields of a fighter. Buffs, conditions and formulas reach them by these names, through the table in
// SceneObjectNames.cpp. Times are steps of the scene, and an empty text is none.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/Value.h"
#include "world/object/Actions.h"

namespace game::world {

struct FighterFields
{
    // --- Who it is
    std::string name, classID;
    std::string masterID;       // whose bullet or helper it is: he has the credit
    std::string currentGroupID; // the side that counts for blows; it follows groupID
    rt::Value noAttackGroupID;
    int level = 1, online = 0;
    bool isBoss = false, interest = false; // the second one: it shows its poses for the village

    // --- Flags that buffs change and that go back to the values that end in "Org"
    int isBeAttackedOrg = 1, breakOffEnemyOrg = 1;
    double attackAreaFactor = 1, defenceAreaFactor = 1;

    // --- Whom it strikes, and how it takes blows
    int isAttack = 1, isBeAttacked = 1, isBeCatch = 1;
    int isHit = 1; // 0: its blows and its poisons do no harm
    int breakOffEnemy = 1, hasHitAction = 1;
    double breakOffEnemyWeight = 1, hitPacent = 1; // the chances that its blows shake others, and that it is shaken
    bool beAimed = true, isBeAttackFly = true, attackBoss = false;
    int stepState = 0;
    int isInFrustumActive = 0, isInFrustumCash = 0; // it fights only while it is seen; it was seen last time
    rt::Value immune;                               // by "r" and a role's id: {weaponImmune}
    std::string enemyTargetID, igBufferType;

    double dieNowUpLife = 0; // the share of his life with which he gets up again, once

    // --- Counts
    int flySoulNum = 0, nowDieIndex = 0, isNowActionCrit = 0;

    // --- For its mind. Distances but guardDis are squared.
    rt::Value charCfg, activeAreas; // the areas: {x, z, width, depth} from their lowest corner
    rt::Value markV3d;              // where the level put it
    double guardDis = 0, warnDis = 400 * 400, attackDis = 1800 * 1800, showradius = 3000 * 3000;
    double minSuperEnemyDis = notGiven, minMasterDis = notGiven;
    bool ignoMonsterWarn = false;
    std::string sGangId;
    rt::Value comGangArr; // the gangs that wake with it
    int isGangAttack = 0; // how many have woken its own

    // --- Looks
    int showLifeTime = 0, extensionSpY = 0, bodyExtY = 0;
    double soundScale = 1;
    bool frameTrigger = false, hitednored = false, revealEnable = true;
};

} // namespace game::world
